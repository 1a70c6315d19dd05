#pragma once

#include <string>
#include <vector>

namespace common {

// A post for the social network.
struct FBShare {
    std::string m_id;
    std::string m_title;
    std::string m_description;
    std::vector<std::string> m_images;
    std::string m_og_action;
};

}
