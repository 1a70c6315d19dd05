#pragma once

#include "rummy/rules/Meld.h"

#include <string>
#include <vector>

// The cards of each meld: "5H6H7H KSKDKC".
inline std::string Codes(const std::vector<rummy::Meld>& melds)
{
    std::string codes;
    for (const auto& meld : melds)
        codes += (codes.empty() ? "" : " ") + meld.ToString();
    return codes;
}
