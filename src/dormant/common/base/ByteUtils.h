#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace common {

// Framing for a byte stream: a two-byte big-endian length, followed by that many bytes. Bytes are held in
// strings. The game socket does its own framing (engine/net/SocketClient.h).
class ByteUtils {
public:
    static constexpr int incomplete = 65535;

    static std::string AddLength(std::string_view bytes); // throws if there are too many bytes
    static int GetLength(std::string_view bytes);         // 0 if there are fewer than 3 bytes
    // Reads a length and advances `position`, unless fewer than 3 bytes are left.
    static int ReadLength(std::string_view bytes, size_t& position);

    // These convert texts to and from little-endian UTF-16.
    static std::string EncodeToBytes(std::string_view text);
    static std::string GetString(std::string_view bytes);
};

}
