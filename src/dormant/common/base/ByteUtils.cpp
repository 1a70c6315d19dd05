/*
 * Frames bytes with a length prefix and converts texts between the engine's strings and UTF-16.
 * Lengths have their high byte first, while UTF-16 units have their low byte first, so the two
 * halves must not share byte code.
 */
#include "dormant/common/base/ByteUtils.h"

#include "engine/core/Error.h"
#include "engine/text/Utf16.h"

namespace common {

std::string ByteUtils::AddLength(std::string_view bytes)
{
    if (bytes.size() > 0xFFFF)
        throw ArgumentError("a frame holds at most 65535 bytes");
    // A frame of 300 bytes starts with 1 and 44, as 300 is 1 * 256 + 44.
    return std::string{char(bytes.size() >> 8), char(bytes.size())} + std::string(bytes);
}

int ByteUtils::GetLength(std::string_view bytes)
{
    // The casts to uint8_t matter because char may be signed, and a byte from 0x80 up would then
    // spoil the sum.
    return bytes.size() < 3 ? 0 : uint8_t(bytes[0]) << 8 | uint8_t(bytes[1]);
}

int ByteUtils::ReadLength(std::string_view bytes, size_t& position)
{
    if (position + 3 > bytes.size())
        return incomplete;
    const int length = GetLength(bytes.substr(position));
    position += 2;
    return length;
}

std::string ByteUtils::EncodeToBytes(std::string_view text)
{
    std::string bytes;
    const auto add = [&](char32_t unit) { bytes.append({char(unit), char(unit >> 8)}); };
    for (size_t at = 0; at < text.size();) {
        const char32_t letter = engine::text::NextLetter(text, at);
        // Letters from 0x10000 up take two units. 0x1F600 gives 0xD7C0 + 0x7D = 0xD83D and then
        // 0xDC00 | 0x200 = 0xDE00. The constant 0xD7C0 is 0xD800 less the 0x40 that 0x10000
        // contributes after the shift.
        if (letter >= 0x10000)
            add(0xD7C0 + (letter >> 10));
        add(letter < 0x10000 ? letter : 0xDC00 | (letter & 0x3FF));
    }
    return bytes;
}

std::string ByteUtils::GetString(std::string_view bytes)
{
    if (bytes.size() % 2)
        throw ArgumentError("UTF-16 comes in pairs of bytes");
    std::string text;
    char32_t high = 0;
    for (size_t i = 0; i < bytes.size(); i += 2) {
        const char32_t unit = uint8_t(bytes[i]) | uint8_t(bytes[i + 1]) << 8;
        const bool isLow = unit >= 0xDC00 && unit < 0xE000;
        // Reverses the split: 0xD83D and 0xDE00 give 0x1F400 + 0x200 = 0x1F600. A high or low unit
        // without its partner is dropped.
        if (isLow && high)
            engine::text::AppendLetter(text, ((high - 0xD7C0) << 10) + (unit - 0xDC00));
        else if (unit < 0xD800 || unit >= 0xE000)
            engine::text::AppendLetter(text, unit);
        // Remembered for the next unit only, so a pair must be adjacent.
        high = unit >= 0xD800 && unit < 0xDC00 ? unit : 0;
    }
    return text;
}

}
