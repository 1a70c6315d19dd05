#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace common {

// Bytes, held in strings, as they travel on a stream: a length of two bytes, the high one first, and
// so many bytes. The game's own socket frames by itself (engine/net/SocketClient.h).
class ByteUtils {
public:
    static constexpr int Incomplete = 65535;

    static std::string AddLength(std::string_view bytes); // an Error tells of more than fits
    static int GetLength(std::string_view bytes);         // 0 while less than 3 bytes are there
    // Reads on from a place, which stays where it is while less than 3 bytes are there.
    static int ReadLength(std::string_view bytes, size_t& position);

    // Texts as UTF-16, the low byte first.
    static std::string EncodeToBytes(std::string_view text);
    static std::string GetString(std::string_view bytes);
};

}
