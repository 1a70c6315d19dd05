#pragma once

#include <chrono>
#include <string_view>

namespace server {

// How long a request and its answer travel together, on the server's clock. A message of the game socket
// travels half of its time.
struct Distances {
    std::chrono::milliseconds main{};
    std::chrono::milliseconds second{};
    std::chrono::milliseconds game{};
    std::chrono::milliseconds files{}; // and everything else
    // By which part of its time an answer to a request may come later, so that others overtake it.
    float spread = 0;

    std::chrono::milliseconds To(std::string_view path) const
    {
        return path.starts_with("/api/") ? main : path.starts_with("/services/") ? second : files;
    }
};

}
