/*
 * Reads whole files and JSON data below a folder that callers can change, and replaces files
 * through a temporary neighbour, turning failures into errors that name the file.
 */
#include "server/Files.h"

#include "engine/core/Error.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <sstream>

namespace server {

namespace {

// A full disk takes a part of the text first, and reports its error for the rest.
bool WriteAll(int file, std::string_view text)
{
    while (!text.empty()) {
        const ssize_t count = write(file, text.data(), text.size());
        if (count < 0)
            return false;
        text.remove_prefix(size_t(count));
    }
    return true;
}

}

std::string ContentFolder()
{
    return MADE_CONTENT;
}

std::string& ServerFolder()
{
    static std::string folder = SERVER_FOLDER;
    return folder;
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
    // A leftover of an interrupted write would make O_EXCL fail. Creating the file anew also makes
    // the mode 0600 count, which an existing file would not take on.
    unlink(fresh.c_str());
    const int file = open(fresh.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    // The text reaches the disk before the rename gives it the final name; a failure on the way
    // leaves the old file in place.
    const bool isWritten = file >= 0 && WriteAll(file, text) && fsync(file) == 0 &&
                           std::rename(fresh.c_str(), path.c_str()) == 0;
    // Saved now, as close and unlink may change errno.
    const int error = errno;
    if (file >= 0)
        close(file);
    if (isWritten)
        return;
    unlink(fresh.c_str());
    throw engine::Error("Cannot write " + path + ": " + std::strerror(error));
}

}
