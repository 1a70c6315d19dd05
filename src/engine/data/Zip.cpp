/*
 * Unpacks a zip archive in memory by way of the directory at its end. Unzip finds the end record,
 * which tells the number of entries and where they begin, and walks through them; Unpack follows
 * an entry to the file's own head and its content. Each record and content is cut out by
 * Record::Part, which throws if it would leave the archive. One bad entry fails the whole call.
 */
#include "engine/data/Zip.h"

#include "engine/core/Error.h"
#include "engine/data/Files.h"
#include "engine/data/Gzip.h"

#include <set>

namespace engine::data {

namespace {

constexpr size_t endSize = 22;
constexpr size_t longestRemark = 0xFFFF;
constexpr size_t mostFiles = 10'000;

// A record in the archive. Numbers are little-endian.
class Record {
public:
    Record(std::string_view archive, size_t at, size_t size) : m_bytes(Part(archive, at, size)) {}

    static std::string_view Part(std::string_view archive, size_t at, size_t size)
    {
        // The position is checked first, so the subtraction cannot wrap, and no sum is formed that
        // could overflow.
        if (at > archive.size() || size > archive.size() - at)
            throw Error("The archive is cut off.");
        return archive.substr(at, size);
    }

    bool Is(std::string_view signature) const { return m_bytes.starts_with(signature); }
    // The low byte comes first: 0x34, 0x12 gives 0x1234. Positions are not checked here, and must
    // lie within the record's size.
    size_t Short(size_t at) const { return Byte(at) | Byte(at + 1) << 8; }
    size_t Long(size_t at) const { return Short(at) | Short(at + 2) << 16; }

private:
    size_t Byte(size_t at) const { return uint8_t(m_bytes[at]); }

    std::string_view m_bytes;
};

// Searches backwards for the end-of-directory record, because a comment may follow it.
Record FindEnd(std::string_view archive)
{
    // The comment's length has 16 bits, so the record begins at most 22 + 65,535 bytes before the
    // end. The minimum keeps a shorter archive from going below zero.
    const size_t first = archive.size() - std::min(archive.size(), endSize + longestRemark);
    const size_t at = archive.rfind("PK\5\6");
    if (at == archive.npos || at < first)
        throw Error("This is no zip archive.");
    return {archive, at, endSize};
}

std::string Unpack(std::string_view archive, const Record& entry)
{
    constexpr size_t headSize = 30;
    const size_t at = entry.Long(42);
    const Record head(archive, at, headSize);
    if (!head.Is("PK\3\4"))
        throw Error("The archive's list is wrong.");
    // The head has its own lengths of name and extra data, which can differ from the entry's. With
    // a name of 5 bytes and no extra data, the content begins 35 bytes after the head's start.
    const auto packed =
        Record::Part(archive, at + headSize + head.Short(26) + head.Short(28), entry.Long(20));
    const size_t method = entry.Short(10);
    constexpr size_t stored = 0;
    constexpr size_t deflated = 8;
    const bool isEncrypted = entry.Short(8) & 1;
    if (isEncrypted || (method != stored && method != deflated))
        throw Error("It is packed in an unknown way.");
    std::string content = method == stored ? std::string(packed) : Inflate(packed, entry.Long(24));
    // Checked for both methods, against the size and checksum in the directory.
    if (content.size() != entry.Long(24) || Checksum(content) != entry.Long(16))
        throw Error("It is damaged.");
    return content;
}

}

std::vector<PackedFile> Unzip(std::string_view archive, size_t limit)
{
    const Record end = FindEnd(archive);
    const size_t count = end.Short(10);
    if (count > mostFiles)
        throw Error("The archive holds too many files.");
    std::vector<PackedFile> files;
    // These views point into the archive, so no name is copied for the comparison.
    std::set<std::string_view> names;
    size_t at = end.Long(16);
    for (size_t i = 0; i < count; ++i) {
        constexpr size_t entrySize = 46;
        const Record entry(archive, at, entrySize);
        if (!entry.Is("PK\1\2"))
            throw Error("The archive's list is wrong.");
        const auto name = Record::Part(archive, at + entrySize, entry.Short(28));
        // Name, extra data and comment follow each entry. The step is taken here so that a skipped
        // folder moves on as well.
        at += entrySize + entry.Short(28) + entry.Short(30) + entry.Short(32);
        if (!IsInnerPath(name) || !names.insert(name).second)
            throw Error("The archive holds a file with a wrong name: " + std::string(name));
        if (name.ends_with('/'))
            continue;
        // The limit is what remains for all further files: of 100 bytes, a first file of 60 leaves
        // 40, and a second of 50 is refused before it is unpacked.
        if (entry.Long(24) > limit)
            throw Error("The archive unpacks to too much.");
        limit -= entry.Long(24);
        try {
            files.push_back({std::string(name), Unpack(archive, entry)});
        } catch (const Error& error) {
            // Unpack's messages do not tell which file they are about.
            throw Error(std::string(name) + ": " + error.what());
        }
    }
    return files;
}

}
