/*
 * Builds the archive in memory in two strings: one takes the files with their headers, the other
 * the directory, which follows once all files are in.
 */
#pragma once

#include "engine/data/Gzip.h"

#include <string>
#include <utility>
#include <vector>

// A zip archive of these files, without compression.
inline std::string MakeZip(const std::vector<std::pair<std::string, std::string>>& files)
{
    // Gives the lowest bytes of the value, the least significant first: number(300, 2) is 44, 1.
    const auto number = [](size_t value, int size) {
        std::string bytes;
        for (int i = 0; i < size; ++i)
            bytes += char(value >> 8 * i);
        return bytes;
    };
    std::string archive;
    std::string list;
    for (const auto& [name, content] : files) {
        const std::string facts = number(20, 2) + number(0, 2) + number(0, 2) + number(0, 4) +
                                  number(engine::data::Checksum(content), 4) + number(content.size(), 4) +
                                  number(content.size(), 4) + number(name.size(), 2) + number(0, 2);
        // The entry holds the offset at which the file's header begins, so it must be made before
        // the archive grows by this file.
        list += "PK\1\2" + number(20, 2) + facts + std::string(10, '\0') + number(archive.size(), 4) + name;
        archive += "PK\3\4" + facts + name + content;
    }
    const std::string end = "PK\5\6" + number(0, 4) + number(files.size(), 2) + number(files.size(), 2) +
                            number(list.size(), 4) + number(archive.size(), 4) + number(0, 2);
    return archive + list + end;
}
