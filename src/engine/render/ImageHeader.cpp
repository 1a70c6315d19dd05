#include "engine/render/ImageHeader.h"

#include "engine/core/Error.h"
#include "engine/render/Pixels.h"

#include <optional>

namespace engine::render {

namespace {

using namespace std::string_view_literals;

int BigEndian(std::string_view bytes)
{
    uint32_t value = 0;
    for (const char byte : bytes)
        value = value << 8 | uint8_t(byte);
    return int(value);
}

// The size is in the IHDR chunk. The decoder would accept other chunks before it; the format doesn't.
std::optional<ImageHeader> ReadPng(std::string_view file)
{
    if (!file.starts_with("\x89PNG\r\n\x1A\n\0\0\0\rIHDR"sv) || file.size() < 24)
        return std::nullopt;
    return {{ImageHeader::Format::Png, BigEndian(file.substr(16, 4)), BigEndian(file.substr(20, 4))}};
}

// A JPEG file is a sequence of segments: FF, a marker, and two bytes of length. The size is in the frame
// segment, whose markers are C0 to C7 without C4. The frames from C9 on are refused: their arithmetic coding
// makes even empty scans slow to decode.
std::optional<ImageHeader> ReadJpeg(std::string_view file)
{
    if (!file.starts_with("\xFF\xD8"))
        return std::nullopt;
    for (size_t at = 2; at + 9 < file.size() && file[at] == '\xFF';) {
        const int marker = uint8_t(file[at + 1]);
        // These have no length. Skipping one as if it had could hide a frame that the decoder finds.
        if (marker < 0xC0 || (marker >= 0xD0 && marker <= 0xDA))
            break;
        if (marker <= 0xC7 && marker != 0xC4)
            return {{ImageHeader::Format::Jpeg, BigEndian(file.substr(at + 7, 2)),
                     BigEndian(file.substr(at + 5, 2))}};
        at += marker == 0xFF ? 1 : 2 + size_t(BigEndian(file.substr(at + 2, 2)));
    }
    return std::nullopt;
}

// A film behind a photo also holds the marker, by chance once in 64 KB.
bool HasTooManyScans(std::string_view jpeg)
{
    constexpr int mostScans = 1000;
    int scans = 0;
    for (size_t at = 0; (at = jpeg.find("\xFF\xDA", at)) != jpeg.npos; at += 2)
        ++scans;
    return scans > mostScans;
}

}

ImageHeader ReadImageHeader(std::string_view file)
{
    const auto header = file.starts_with('\x89') ? ReadPng(file) : ReadJpeg(file);
    if (!header || header->width <= 0 || header->height <= 0)
        throw Error("This is neither a PNG nor a JPEG image");
    if (header->width > largestImage || header->height > largestImage)
        throw Error("An image of " + std::to_string(header->width) + " x " + std::to_string(header->height) +
                    " pixels is too large");
    // Each scan passes over the whole image, even an empty one of ten bytes.
    if (header->format == ImageHeader::Format::Jpeg && HasTooManyScans(file))
        throw Error("An image with too many scans");
    return *header;
}

// After 8 bytes come chunks: four bytes of length, a name, the content and a checksum of four bytes. The
// names of optional chunks begin with a lower-case letter. Of these, only the transparency changes pixels.
std::string WithoutMetadata(std::string_view png)
{
    std::string kept(png.substr(0, 8));
    for (size_t at = 8; at + 8 <= png.size();) {
        const std::string_view chunk = png.substr(at, 12 + size_t(uint32_t(BigEndian(png.substr(at, 4)))));
        const std::string_view name = chunk.substr(4, 4);
        if ((name[0] >= 'A' && name[0] <= 'Z') || name == "tRNS")
            kept += chunk;
        at += chunk.size();
    }
    return kept;
}

}
