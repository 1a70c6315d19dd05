/*
 * Keeps each image as a gzip file named after its fingerprint and size. Write finishes a file
 * under a temporary name before it renames it, so Read finds a whole file or none. Read renews the
 * write time of what it finds, which marks the file as recently used for trimming.
 */
#include "engine/render/ArtCache.h"

#include "engine/core/Error.h"
#include "engine/data/Files.h"
#include "engine/data/Gzip.h"

#include <fstream>
#include <thread>

namespace engine::render {

std::optional<Pixels> ArtCache::Read(uint64_t fingerprint, int width, int height) const
{
    if (m_folder.empty())
        return {};
    auto path = FileOf(fingerprint, width, height);
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file)
        return {};
    // The file was opened at its end, so the position is its size. A failed tellg gives -1, which
    // becomes an empty text.
    std::string packed(size_t(std::max<std::streamoff>(0, file.tellg())), '\0');
    file.seekg(0);
    file.read(packed.data(), std::streamsize(packed.size()));

    Pixels pixels(width, height);
    try {
        data::Gunzip(packed, pixels.bytes);
    } catch (const Error&) {
        return {};
    }
    std::error_code ignored;
    std::filesystem::last_write_time(path, std::filesystem::file_time_type::clock::now(), ignored);
    return pixels;
}

void ArtCache::Write(uint64_t fingerprint, const Pixels& pixels) const
{
    if (m_folder.empty())
        return;
    std::string packed =
        data::Gzip({reinterpret_cast<const char*>(pixels.bytes.data()), pixels.bytes.size()});

    // Errors are ignored here: a full disk only costs time.
    std::error_code ignored;
    std::filesystem::create_directories(m_folder, ignored);
    if (!data::MakeRoom(m_folder, packed.size()))
        return;
    auto path = FileOf(fingerprint, pixels.width, pixels.height);
    auto unfinished = path;
    // Two threads that write the same image at once get different temporary files.
    unfinished += "." + std::to_string(std::hash<std::thread::id>()(std::this_thread::get_id()));
    std::ofstream file(unfinished, std::ios::binary);
    file.write(packed.data(), std::streamsize(packed.size()));
    // Closing flushes the last bytes, so a full disk shows in the test below.
    file.close();
    if (file) {
        std::filesystem::rename(unfinished, path, ignored);
    } else {
        std::filesystem::remove(unfinished, ignored);
        data::MakeReserve(m_folder);
    }
}

void ArtCache::Trim(uint64_t largest) const
{
    data::MakeRoom(m_folder, 0, largest);
}

// Fingerprint 0x2a at 64 by 32 gives "000000000000002a-64x32".
std::filesystem::path ArtCache::FileOf(uint64_t fingerprint, int width, int height) const
{
    char name[64];
    std::snprintf(name, sizeof name, "%016llx-%dx%d", static_cast<unsigned long long>(fingerprint), width,
                  height);
    return m_folder / name;
}

}
