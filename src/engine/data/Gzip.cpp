/*
 * Packs and unpacks gzip and raw deflate data in memory through zlib. Unpack grows a string block
 * by block up to a limit and serves both Inflate and the Gunzip that returns text; the other
 * Gunzip writes straight into a buffer that must match the size exactly. Each unpacking ends its
 * stream before it checks the result, so a throw leaks no zlib memory.
 */
#include "engine/data/Gzip.h"

#include "engine/core/Error.h"

#include <zlib.h>

namespace engine::data {

namespace {

// For zlib, 15 is the largest window and adding 16 selects the gzip wrapper.
constexpr int gzipFormat = 15 + 16;

// The stream points into the data without copying it, so the data must outlive the stream.
z_stream StreamOver(std::string_view data)
{
    z_stream stream{};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(data.data()));
    stream.avail_in = static_cast<uInt>(data.size());
    return stream;
}

std::string Unpack(std::string_view packed, int format, size_t limit)
{
    z_stream stream = StreamOver(packed);
    if (inflateInit2(&stream, format) != Z_OK)
        throw Error("Unpacking cannot start.");
    std::string data;
    char block[1 << 16];
    int state;
    do {
        stream.next_out = reinterpret_cast<Bytef*>(block);
        stream.avail_out = sizeof(block);
        // Truncated input ends the loop too: without progress, inflate returns Z_BUF_ERROR instead
        // of Z_OK.
        state = inflate(&stream, Z_NO_FLUSH);
        data.append(block, sizeof(block) - stream.avail_out);
    } while (state == Z_OK && data.size() <= limit);
    inflateEnd(&stream);
    // This comes before the state check because stopping at the limit can leave Z_OK, which would
    // be reported as damage.
    if (data.size() > limit)
        throw Error("Packed data unpacks to more than " + std::to_string(limit) + " bytes.");
    if (state != Z_STREAM_END)
        throw Error("Packed data is damaged.");
    return data;
}

}

std::string Gzip(std::string_view data)
{
    z_stream stream = StreamOver(data);
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, gzipFormat, 8, Z_DEFAULT_STRATEGY) != Z_OK)
        throw Error("Gzip cannot start.");
    // With room for the worst case, a single deflate call can finish the stream.
    std::string packed(deflateBound(&stream, data.size()), '\0');
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = static_cast<uInt>(packed.size());
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

std::string Gunzip(std::string_view packed, size_t limit)
{
    return Unpack(packed, gzipFormat, limit);
}

void Gunzip(std::string_view packed, std::span<uint8_t> data)
{
    z_stream stream = StreamOver(packed);
    if (inflateInit2(&stream, gzipFormat) != Z_OK)
        throw Error("Unpacking cannot start.");
    stream.next_out = data.data();
    stream.avail_out = static_cast<uInt>(data.size());
    const int state = inflate(&stream, Z_FINISH);
    inflateEnd(&stream);
    // Shorter data leaves room in the buffer, and longer data fills it before the stream ends.
    if (state != Z_STREAM_END || stream.avail_out != 0)
        throw Error("Packed data is damaged or of another size.");
}

std::string Inflate(std::string_view packed, size_t size)
{
    // Negative window bits mean raw deflate, without header or checksum.
    return Unpack(packed, -15, size);
}

uint32_t Checksum(std::string_view data)
{
    return uint32_t(crc32_z(0, reinterpret_cast<const Bytef*>(data.data()), data.size()));
}

}
