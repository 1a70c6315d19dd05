#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine::data {

// Returns the parts between the separators, including empty ones.
std::vector<std::string> Split(std::string_view text, std::string_view separator);
// Splits a hand-written list. The parts are trimmed, and empty ones are left out.
std::vector<std::string> SplitList(std::string_view text, char separator);
std::string Trim(std::string_view text);

}
