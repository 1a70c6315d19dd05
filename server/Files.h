#pragma once

#include "engine/data/Json.h"

#include <string>

namespace server {

using engine::data::Json;

std::string& ServerFolder(); // server/ in the source tree, unless a test names a copy with other data
std::string ContentFolder(); // what the build has made of server/content/

// These throw an Error that names the file.
std::string ReadFile(const std::string& path);
Json ReadData(const std::string& name); // a file of server/data/
// Replaces the file in one step, so a reader or a crash never sees half of it. Only its owner can read it.
void WritePrivateFile(const std::string& path, const std::string& text);

}
