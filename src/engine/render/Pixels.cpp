#include "engine/render/Pixels.h"

#include "engine/core/Error.h"
#include "engine/render/Png.h"

#include <SDL_image.h>

#include <cstring>

namespace engine::render {

namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

SDL_RWops* Open(std::string_view bytes)
{
    return SDL_RWFromConstMem(bytes.data(), int(bytes.size()));
}

int BigEndian(const uint8_t* bytes, int count)
{
    int value = 0;
    for (int i = 0; i < count; ++i)
        value = value << 8 | bytes[i];
    return value;
}

// Read before anything is unpacked: a small file can claim to be a picture that fills the memory.
PixelRect ClaimedSize(std::string_view file)
{
    const auto* bytes = reinterpret_cast<const uint8_t*>(file.data());
    if (file.starts_with("\x89PNG") && file.size() > 24)
        return {0, 0, BigEndian(bytes + 16, 4), BigEndian(bytes + 20, 4)};

    // JPEG is a row of segments: FF, kind, two bytes of length. The frame's kinds are C0 to CF
    // without C4, C8 and CC, which are tables.
    size_t at = 2;
    while (file.starts_with("\xFF\xD8") && at + 9 < file.size() && bytes[at] == 0xFF) {
        int kind = bytes[at + 1];
        if (kind >= 0xC0 && kind <= 0xCF && kind != 0xC4 && kind != 0xC8 && kind != 0xCC)
            return {0, 0, BigEndian(bytes + at + 7, 2), BigEndian(bytes + at + 5, 2)};
        at += kind == 0xFF ? 1 : 2 + size_t(BigEndian(bytes + at + 2, 2));
    }
    return {};
}

Pixels Copy(const SDL_Surface& surface, int width, int height)
{
    Pixels pixels(width, height);
    int rows = std::min(height, surface.h);
    size_t row = size_t(std::min(width, surface.w)) * 4;
    for (int y = 0; y < rows; ++y)
        std::memcpy(pixels.At(0, y),
                    static_cast<const uint8_t*>(surface.pixels) + ptrdiff_t(y) * surface.pitch, row);
    return pixels;
}

}

Pixels ReadPicture(std::string_view file)
{
    PixelRect size = ClaimedSize(file);
    if (size.width <= 0 || size.height <= 0)
        throw Error("This is neither a PNG nor a JPEG picture");
    if (size.width > largestPicture || size.height > largestPicture)
        throw Error("A picture of " + std::to_string(size.width) + " x " + std::to_string(size.height) +
                    " pixels is too large");

    Surface read(IMG_Load_RW(Open(file), 1), SDL_FreeSurface);
    if (!read)
        throw Error(std::string("A damaged picture: ") + SDL_GetError());
    Surface surface(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
    if (!surface)
        throw Error(std::string("A picture in an unknown format: ") + SDL_GetError());
    return Copy(*surface, surface->w, surface->h);
}

Pixels DrawArt(std::string_view svg, int width, int height)
{
    SDL_RWops* source = Open(svg);
    Surface surface(IMG_LoadSizedSVG_RW(source, width, height), SDL_FreeSurface);
    SDL_RWclose(source);
    if (!surface) {
        std::string reason = SDL_GetError();
        SDL_TLSCleanup(); // the library keeps a text for each thread, and a helper's is about to end
        throw Error("Art that cannot be drawn: " + reason);
    }
    return Copy(*surface, width, height);
}

Pixels Crop(const Pixels& pixels, PixelRect part)
{
    int left = std::clamp(part.x, 0, pixels.width);
    int top = std::clamp(part.y, 0, pixels.height);
    int right = std::clamp(part.x + part.width, left, pixels.width);
    int bottom = std::clamp(part.y + part.height, top, pixels.height);
    Pixels result(right - left, bottom - top);
    for (int y = top; y < bottom && right > left; ++y)
        std::memcpy(result.At(0, y - top), pixels.At(left, y), size_t(result.width) * 4);
    return result;
}

Pixels Scale(const Pixels& pixels, int width, int height)
{
    if (width <= 0 || height <= 0 || pixels.IsEmpty())
        return {};
    Pixels result(width, height);
    for (int y = 0; y < height; ++y) {
        int fromY = int(int64_t(y) * pixels.height / height);
        for (int x = 0; x < width; ++x)
            std::memcpy(result.At(x, y), pixels.At(int(int64_t(x) * pixels.width / width), fromY), 4);
    }
    return result;
}

std::string EncodePng(const Pixels& pixels)
{
    const Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(pixels.bytes.data()),
                                                             pixels.width, pixels.height, 32,
                                                             pixels.width * 4, SDL_PIXELFORMAT_RGBA32),
                          SDL_FreeSurface);
    // Enough for data that does not compress, with a filter byte for each row and the file's chunks.
    std::string file(pixels.bytes.size() + pixels.bytes.size() / 2 + 4096, '\0');
    const std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> stream(
        SDL_RWFromMem(file.data(), int(file.size())), SDL_RWclose);
    if (pixels.IsEmpty() || !surface || IMG_SavePNG_RW(surface.get(), stream.get(), 0) != 0)
        throw Error(std::string("Cannot encode an image: ") + SDL_GetError());
    file.resize(size_t(SDL_RWtell(stream.get())));
    return file;
}

void SavePng(const Pixels& pixels, const std::filesystem::path& file)
{
    Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(pixels.bytes.data()),
                                                       pixels.width, pixels.height, 32, pixels.width * 4,
                                                       SDL_PIXELFORMAT_RGBA32),
                    SDL_FreeSurface);
    if (!surface || IMG_SavePNG(surface.get(), file.c_str()) != 0)
        throw Error("Cannot save " + file.string() + ": " + SDL_GetError());
}

}
