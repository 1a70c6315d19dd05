#pragma once

#include "engine/render/Pixels.h"

#include <filesystem>
#include <optional>

namespace engine::render {

// A disk cache of rasterised art, so that only the first start has to rasterise it. A file that is missing,
// damaged or of another size is a cache miss. All operations are thread-safe.
class ArtCache {
public:
    // Without a folder nothing is cached.
    explicit ArtCache(std::filesystem::path folder) : m_folder(std::move(folder)) {}

    std::optional<Pixels> Read(uint64_t fingerprint, int width, int height) const;
    void Write(uint64_t fingerprint, const Pixels& pixels) const;
    // Deletes the least recently read files until the rest take at most `largest` bytes.
    void Trim(uint64_t largest) const;

private:
    std::filesystem::path FileOf(uint64_t fingerprint, int width, int height) const;

    std::filesystem::path m_folder;
};

}
