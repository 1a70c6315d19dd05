#pragma once

#include <string>
#include <vector>

namespace common {

// A post for the social network.
struct FBShare {
    std::string id;
    std::string title;
    std::string description;
    std::vector<std::string> images;
    std::string ogAction;
};

}
