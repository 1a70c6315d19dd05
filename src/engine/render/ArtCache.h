#pragma once

#include "engine/render/Pixels.h"

#include <filesystem>
#include <optional>

namespace engine::render {

// Drawn art on disk, so that only the first start has to draw it. Files that are missing, damaged or
// of another size read as nothing. All operations may run on several threads at once.
class ArtCache {
public:
    // Without a folder nothing is kept.
    explicit ArtCache(std::filesystem::path folder) : m_folder(std::move(folder)) {}

    std::optional<Pixels> Read(uint64_t fingerprint, int width, int height) const;
    void Write(uint64_t fingerprint, const Pixels& pixels) const;
    // Deletes the files that were not read for longest, until the others take at most so many bytes.
    void Trim(uint64_t largest) const;

private:
    std::filesystem::path FileOf(uint64_t fingerprint, int width, int height) const;

    std::filesystem::path m_folder;
};

}
