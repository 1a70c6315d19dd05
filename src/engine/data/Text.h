#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine::data {

// The parts between the separators, empty ones included.
std::vector<std::string> Split(std::string_view text, std::string_view separator);

}
