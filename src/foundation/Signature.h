#pragma once

#include <string>

namespace foundation {

// Signs a request to a backend, which checks the signature with the same key. The time stamp is sent beside
// it.
std::string CreateSignature(const std::string& body, const std::string& key, const std::string& timeStamp);

}
