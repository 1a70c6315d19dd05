#pragma once

#include "server/services/Service.h"

namespace server {

// Returns the features that players can have, which are not those of single tests.
inline std::vector<std::string> AllFeatures()
{
    std::vector<std::string> all;
    for (const auto& [name, registration] : Service::Features())
        if (name != "witness")
            all.push_back(name);
    return all;
}

}
