#pragma once

#include "engine/net/HttpClient.h"

#include <deque>

namespace engine::net {

// Keeps what has arrived of downloads that broke off, so that the next attempt goes on from there.
class BrokenDownloads {
public:
    struct Beginning {
        std::string body{};
        std::string version{}; // an ETag or a date, by which the server knows whether the rest still fits
    };

    // Without a version the rest might belong to another file, so nothing is kept.
    void Keep(const std::string& url, const HttpResponse& partial);
    Beginning Take(const std::string& url); // is empty for an unknown one

private:
    std::deque<std::pair<std::string, Beginning>> m_beginnings; // the newest first
};

}
