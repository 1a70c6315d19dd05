#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace engine::data {

struct PackedFile {
    std::string name; // its path in the archive, with "/" between the parts
    std::string content;
};

// Returns the files of a zip archive in directory order. Throws an Error for damaged data, for duplicate
// names, for names that leave their folder, and for an archive that would decompress to more than the limit.
std::vector<PackedFile> Unzip(std::string_view archive, size_t limit = 256 << 20);

}
