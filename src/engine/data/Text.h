#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine::data {

// The parts between the separators, empty ones included.
std::vector<std::string> Split(std::string_view text, std::string_view separator);
// The parts of a list that people write, without the blanks around them. Empty ones are left out.
std::vector<std::string> SplitList(std::string_view text, char separator);
std::string Trim(std::string_view text);

}
