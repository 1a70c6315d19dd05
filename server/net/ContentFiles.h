#pragma once

#include "server/net/HttpServer.h"

namespace server {

// The content server: it hands out the files below some folders, and texts that exist only in memory.
class ContentFiles {
public:
    // The first folder that has a file wins.
    explicit ContentFiles(std::vector<std::string> folders) : m_folders(std::move(folders)) {}

    void AddText(const std::string& path, std::string text) { m_texts[path] = std::move(text); }
    // The path is relative to the folders.
    HttpReply Get(const std::string& path) const;

private:
    std::vector<std::string> m_folders;
    std::map<std::string, std::string> m_texts;
};

}
