#pragma once

#include "server/net/HttpServer.h"

#include <functional>
#include <map>
#include <string>

namespace server {

// The content server: it hands out the files below a folder, and texts that are written for each request.
class ContentFiles {
public:
    explicit ContentFiles(std::string folder) : m_folder(std::move(folder)) {}

    void AddText(const std::string& path, std::function<std::string()> write)
    {
        m_texts[path] = std::move(write);
    }
    // Differs from that of every earlier start if any of the folder's files has changed since.
    std::string Version() const;
    // The path is relative to the folder.
    HttpReply Get(const std::string& path) const;

private:
    std::string m_folder;
    std::map<std::string, std::function<std::string()>> m_texts;
};

}
