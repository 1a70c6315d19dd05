#pragma once

#include "engine/bundles/Bundle.h"

#include <map>

namespace features::framework {

// The texts of a skin's bundle, one for each language code.
struct BundleTextMap {
    static BundleTextMap Read(const engine::content::Bundle& bundle); // empty if the bundle has none

    std::map<std::string, std::string> texts;
};

}
