#include "server/Files.h"

#include "engine/core/Error.h"

#include <fcntl.h>
#include <unistd.h>

#include <cstdio>
#include <fstream>
#include <sstream>

namespace server {

std::string ContentFolder()
{
    return MADE_CONTENT;
}

std::string ServerFolder()
{
    return SERVER_FOLDER;
}

std::string ReadFile(const std::string& path)
{
    std::ifstream file(path, std::ios::binary);
    if (!file)
        throw engine::Error("Cannot read " + path);
    std::ostringstream text;
    text << file.rdbuf();
    return std::move(text).str();
}

Json ReadData(const std::string& name)
{
    const std::string text = ReadFile(ServerFolder() + "/data/" + name);
    try {
        return Json::Parse(text);
    } catch (const engine::Error& error) {
        throw engine::Error(name + ": " + error.what());
    }
}

void WritePrivateFile(const std::string& path, const std::string& text)
{
    const std::string fresh = path + ".new";
    unlink(fresh.c_str());
    const int file = open(fresh.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    if (file < 0)
        throw engine::Error("Cannot create " + fresh);
    const bool isWritten = write(file, text.data(), text.size()) == ssize_t(text.size()) && fsync(file) == 0;
    if (close(file) != 0 || !isWritten || std::rename(fresh.c_str(), path.c_str()) != 0)
        throw engine::Error("Cannot write " + path);
}

}
