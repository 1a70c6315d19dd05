/*
 * Writes a blank image through SavePng into a temporary folder and reads the file back as raw
 * bytes, since SavePng takes a path.
 */
#pragma once

#include "engine/render/Pixels.h"
#include "support/TemporaryFolder.h"

#include <fstream>
#include <iterator>

// The bytes of a transparent PNG image.
inline std::string MakePng(int width, int height = 9)
{
    const TemporaryFolder folder;
    const auto file = std::filesystem::path(folder.path) / "image.png";
    engine::render::SavePng({width, height}, file);
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}
