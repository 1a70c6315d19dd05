/*
 * Answers a path with a text written for the request or, if none has that path, with a file below
 * the folder. Whatever is in neither gets 404. A file's reply carries the hash of its bytes as its
 * version, while Version sums up the whole folder.
 */
#include "server/net/ContentFiles.h"

#include "engine/data/Crypto.h"
#include "server/Files.h"

#include <algorithm>
#include <filesystem>
#include <set>

namespace server {

namespace {

namespace fs = std::filesystem;

std::string TypeOf(const fs::path& file)
{
    static const std::map<fs::path, std::string> types = {
        {".json", "application/json"}, {".png", "image/png"}, {".jpg", "image/jpeg"}};
    const auto found = types.find(file.extension());
    return found == types.end() ? "application/octet-stream" : found->second;
}

bool StaysInsideFolder(const fs::path& path)
{
    // An absolute path would replace the folder when joined to it, and system calls would end the
    // name at a zero byte.
    return path.is_relative() && path.native().find('\0') == std::string::npos &&
           std::find(path.begin(), path.end(), "..") == path.end();
}

}

std::string ContentFiles::Version() const
{
    // The set sorts the entries, because a directory is listed in no fixed order and the hash
    // depends on it.
    std::set<std::string> files;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(m_folder))
        if (entry.is_regular_file())
            files.insert(entry.path().native() + ' ' + std::to_string(entry.file_size()) + ' ' +
                         std::to_string(entry.last_write_time().time_since_epoch().count()));
    std::string list;
    for (const std::string& file : files)
        list += file + '\n';
    return engine::data::ToHex(engine::data::Sha1(list)).substr(0, 8);
}

HttpReply ContentFiles::Get(const std::string& path) const
{
    if (const auto text = m_texts.find(path); text != m_texts.end())
        return {text->second()};
    std::error_code ignored;
    fs::path file = fs::path(m_folder) / path;
    if (!file.has_extension())
        file += ".bundle"; // the slot machines' addresses have no ending
    if (!StaysInsideFolder(path) || !fs::is_regular_file(file, ignored))
        return {"", 404};
    std::string bytes = ReadFile(file);
    const std::string version = '"' + engine::data::ToHex(engine::data::Sha1(bytes)) + '"';
    return {std::move(bytes), 200, TypeOf(file), version};
}

}
