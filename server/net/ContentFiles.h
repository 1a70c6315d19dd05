#pragma once

#include "server/net/HttpServer.h"

namespace server {

// The content server: it hands out the files below a folder, and texts that exist only in memory.
class ContentFiles {
public:
    explicit ContentFiles(std::string folder) : m_folder(std::move(folder)) {}

    void AddText(const std::string& path, std::string text) { m_texts[path] = std::move(text); }
    // Differs from that of every earlier start if any of the folder's files has changed since.
    std::string Version() const;
    // The path is relative to the folder.
    HttpReply Get(const std::string& path) const;

private:
    std::string m_folder;
    std::map<std::string, std::string> m_texts;
};

}
