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

// The files of a zip archive, in the order of its list. An Error tells of damaged data, of names that lead
// out of a folder or come twice, and of an archive that would unpack to more than the limit.
std::vector<PackedFile> Unzip(std::string_view archive, size_t limit = 256 << 20);

}
