#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace engine::data {

std::string Gzip(std::string_view data);

// An Error tells of damaged data and of data that would unpack to more than the limit.
std::string Gunzip(std::string_view packed, size_t limit = 64 << 20);
// Data of a known size, right into its place.
void Gunzip(std::string_view packed, std::span<uint8_t> data);

// Packed data without a head, as archives hold it, of which the size is known.
std::string Inflate(std::string_view packed, size_t size);
uint32_t Checksum(std::string_view data); // CRC-32

// Whether the data begins as gzip does.
inline bool IsGzip(std::string_view data)
{
    return data.starts_with("\x1F\x8B");
}

}
