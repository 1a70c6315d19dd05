/*
 * Converts PNG, JPEG and SVG data to RGBA pixels and back to PNG with SDL_image, and cuts or
 * resizes such pixels. Decoding runs from memory through a stream into a surface, whose rows are
 * copied so that the result does not depend on it. Encoding lends the pixels to a surface instead.
 * Where SDL fails, its message is thrown as an Error.
 */
#include "engine/render/Pixels.h"

#include "engine/core/Error.h"
#include "engine/render/ImageHeader.h"
#include "engine/render/Png.h"

#include <SDL_image.h>

#include <cstring>

namespace engine::render {

namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

SDL_RWops* Open(std::string_view bytes)
{
    // The stream reads the caller's memory without a copy, so the bytes must stay until it is
    // closed.
    return SDL_RWFromConstMem(bytes.data(), int(bytes.size()));
}

// The library keeps an error text for each thread, and a helper thread may be about to end.
std::string TakeError()
{
    // The text is copied first, because the cleanup may free the memory it lies in.
    std::string reason = SDL_GetError();
    SDL_TLSCleanup();
    return reason;
}

Pixels Copy(const SDL_Surface& surface, int width, int height)
{
    Pixels pixels(width, height);
    // What the surface does not cover stays transparent, and what reaches beyond the given size is
    // cut off. Rows are copied singly, since the pitch may include padding.
    int rows = std::min(height, surface.h);
    size_t row = size_t(std::min(width, surface.w)) * 4;
    for (int y = 0; y < rows; ++y)
        std::memcpy(pixels.At(0, y),
                    static_cast<const uint8_t*>(surface.pixels) + ptrdiff_t(y) * surface.pitch, row);
    return pixels;
}

// The surface has three bytes for each pixel.
Pixels CopyOpaque(const SDL_Surface& surface)
{
    Pixels pixels(surface.w, surface.h);
    for (int y = 0; y < pixels.height; ++y) {
        // The pitch can be larger than three times the width: five pixels take 15 bytes, but a row
        // may take 16.
        const uint8_t* from = static_cast<const uint8_t*>(surface.pixels) + ptrdiff_t(y) * surface.pitch;
        uint8_t* to = pixels.At(0, y);
        for (int left = pixels.width; left > 0; --left, from += 3, to += 4) {
            std::memcpy(to, from, 3);
            to[3] = 255;
        }
    }
    return pixels;
}

}

Pixels ReadImage(std::string_view file)
{
    // Left to itself the library starts its decoders on first use, which two threads must not do at once.
    [[maybe_unused]] static const int decoders = IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG);
    // The library must not guess the format: it takes a damaged image that holds "<svg" for SVG.
    const bool isPng = ReadImageHeader(file).format == ImageHeader::Format::Png;
    // This has to live until decoding is over, because the stream points into it.
    const std::string png = isPng ? WithoutMetadata(file) : "";
    SDL_RWops* source = Open(isPng ? png : file);
    Surface read(isPng ? IMG_LoadPNG_RW(source) : IMG_LoadJPG_RW(source), SDL_FreeSurface);
    // These loaders leave the stream open. Closing it before the check releases it after a failure
    // too.
    SDL_RWclose(source);
    if (!read)
        throw Error("A damaged image: " + TakeError());
    if (read->format->format == SDL_PIXELFORMAT_RGBA32)
        return Copy(*read, read->w, read->h);
    // An opaque image is converted straight into the result, which saves a copy of its size.
    if (read->format->format == SDL_PIXELFORMAT_RGB24 && !SDL_HasColorKey(read.get()))
        return CopyOpaque(*read);
    // Other formats, such as palettes or RGB with a transparent colour key, are converted by the
    // library, which turns the key into alpha.
    Surface surface(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
    if (!surface)
        throw Error("An image in an unknown format: " + TakeError());
    return Copy(*surface, surface->w, surface->h);
}

Pixels DrawArt(std::string_view svg, int width, int height)
{
    SDL_RWops* source = Open(svg);
    Surface surface(IMG_LoadSizedSVG_RW(source, width, height), SDL_FreeSurface);
    SDL_RWclose(source);
    if (!surface)
        throw Error("Art that cannot be drawn: " + TakeError());
    // The result has exactly the requested size, even if the surface is smaller or larger.
    return Copy(*surface, width, height);
}

Pixels Crop(const Pixels& pixels, PixelRect part)
{
    int left = std::clamp(part.x, 0, pixels.width);
    int top = std::clamp(part.y, 0, pixels.height);
    // With x = -10 and a width of 30, the columns 0 to 19 remain. The lower bound keeps the width
    // from becoming negative, so a rectangle outside the image gives an empty one.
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
        // The product has 64 bits so that it cannot overflow. Going from 4 rows to 2 reads rows 0
        // and 2, and the result stays below the old height.
        int fromY = int(int64_t(y) * pixels.height / height);
        for (int x = 0; x < width; ++x)
            std::memcpy(result.At(x, y), pixels.At(int(int64_t(x) * pixels.width / width), fromY), 4);
    }
    return result;
}

std::string EncodePng(const Pixels& pixels)
{
    // The surface borrows the pixels, which must therefore outlive it. SDL wants a mutable pointer
    // even for reading.
    const Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(pixels.bytes.data()),
                                                             pixels.width, pixels.height, 32,
                                                             pixels.width * 4, SDL_PIXELFORMAT_RGBA32),
                          SDL_FreeSurface);
    // Enough for data that does not compress, with a filter byte for each row and the file's chunks.
    std::string file(pixels.bytes.size() + pixels.bytes.size() / 2 + 4096, '\0');
    // The stream writes straight into the string and cannot grow it, so the string must not be
    // resized before the image is written.
    const std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> stream(
        SDL_RWFromMem(file.data(), int(file.size())), SDL_RWclose);
    // The last argument keeps the stream open, because its position is needed afterwards.
    if (pixels.IsEmpty() || !surface || IMG_SavePNG_RW(surface.get(), stream.get(), 0) != 0)
        throw Error(std::string("Cannot encode an image: ") + SDL_GetError());
    // The position after writing is the length of the file, so the unused rest is cut off.
    file.resize(size_t(SDL_RWtell(stream.get())));
    return file;
}

void SavePng(const Pixels& pixels, const std::filesystem::path& file)
{
    // Freeing this surface leaves the borrowed pixels alone.
    Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(pixels.bytes.data()),
                                                       pixels.width, pixels.height, 32, pixels.width * 4,
                                                       SDL_PIXELFORMAT_RGBA32),
                    SDL_FreeSurface);
    if (!surface || IMG_SavePNG(surface.get(), file.c_str()) != 0)
        throw Error("Cannot save " + file.string() + ": " + SDL_GetError());
}

}
