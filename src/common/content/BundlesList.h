#pragma once

#include "engine/data/Json.h"

#include <string>
#include <vector>

namespace common {

// A bundle that ships with the game or is on the content server.
struct BundleData {
    std::string id;
    std::string version; // a number
    std::string imageVersion;
    std::string action; // "add", "remove" or "replace"
    bool local = false; // shipped
};

// The available bundles of one kind. The game ships with a list; the server's list adds bundles and raises
// versions, but never lowers one.
class BundlesList {
public:
    void AddShipped(const Json& list);
    void Merge(const Json& list);
    const BundleData* Find(std::string_view id) const; // or null

private:
    std::vector<BundleData> m_bundles;
};

}
