#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace engine::data {

std::string Gzip(std::string_view data);

// Throws an Error if the data is damaged or would decompress to more than the limit.
std::string Gunzip(std::string_view packed, size_t limit = 64 << 20);
// Decompresses data of a known size directly into the buffer.
void Gunzip(std::string_view packed, std::span<uint8_t> data);

// Decompresses raw deflate data of a known size, as zip archives store it.
std::string Inflate(std::string_view packed, size_t size);
uint32_t Checksum(std::string_view data); // CRC-32

// Returns whether the data begins with the gzip signature.
inline bool IsGzip(std::string_view data)
{
    return data.starts_with("\x1F\x8B");
}

}
