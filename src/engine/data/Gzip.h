#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace engine::data {

std::string Gzip(std::string_view data);

// An Error tells of damaged data and of data that would unpack to more than the limit.
std::string Gunzip(std::string_view packed, size_t limit = 64 << 20);

// Whether the data begins as gzip does.
inline bool IsGzip(std::string_view data)
{
    return data.starts_with("\x1F\x8B");
}

}
