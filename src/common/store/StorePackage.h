#pragma once

#include <string>

namespace common {

// What a view sells: a package, and the store product whose price it shows. A newer store may sell the same
// package as another product, at another price, or with other goods.
struct StorePackage {
    // Two packages may have one product, so that counts only if the package is unknown, as it may be for a
    // purchase of an earlier run.
    bool IsSameAs(const StorePackage& other) const
    {
        return id.empty() || other.id.empty() ? productId == other.productId : id == other.id;
    }

    std::string id;
    std::string productId{};    // empty for the one under which the package is registered
    std::string storeVersion{}; // of the store that shows it; empty for the present one
};

}
