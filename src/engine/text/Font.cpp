#include "engine/text/Font.h"

#include "engine/core/Error.h"
#include "engine/text/SystemFonts.h"
#include "engine/text/Utf16.h"

#include <SDL2/SDL_ttf.h>

#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

#include <cstdlib>
#include <map>

namespace engine::text {

namespace {

// At this size, one pixel is a thousandth of the font size.
constexpr int measuringSize = 1000;

std::vector<std::filesystem::path> FontFolders()
{
    std::vector<std::filesystem::path> folders{"/usr/share/fonts/truetype/lato",
                                               "/usr/share/fonts/truetype/crosextra",
                                               "/usr/share/fonts/truetype/dejavu", "/usr/local/share/fonts"};
    if (const char* home = std::getenv("HOME"))
        folders.push_back(std::filesystem::path(home) / ".local/share/fonts");
    return folders;
}

// Returns the file's bytes, or an empty text if it cannot be read. They are mapped into memory, because the
// library seeks in them several times for each glyph, and stay there, because few fonts are ever used.
std::string_view BytesOf(const std::filesystem::path& file)
{
    static std::map<std::filesystem::path, std::string_view> mapped;
    std::string_view& bytes = mapped[file];
    std::error_code error;
    const size_t size = bytes.empty() ? std::filesystem::file_size(file, error) : 0;
    const int descriptor = size > 0 && !error ? open(file.c_str(), O_RDONLY | O_CLOEXEC) : -1;
    if (descriptor >= 0) {
        const void* start = mmap(nullptr, size, PROT_READ, MAP_PRIVATE, descriptor, 0);
        close(descriptor);
        if (start != MAP_FAILED)
            bytes = {static_cast<const char*>(start), size};
    }
    return bytes;
}

}

std::filesystem::path FindFontFile(const std::string& file, const std::filesystem::path& folder)
{
    std::error_code ignored;
    if (!folder.empty() && std::filesystem::is_regular_file(folder / file, ignored))
        return folder / file;
    for (const auto& place : FontFolders())
        if (std::filesystem::is_regular_file(place / file, ignored))
            return place / file;
    // On systems other than Debian, search all font folders.
    for (std::filesystem::recursive_directory_iterator entry("/usr/share/fonts", ignored), end; entry != end;
         entry.increment(ignored))
        if (entry->path().filename() == file)
            return entry->path();
    throw Error(
        "The font " + file +
        " is missing: install the packages fonts-lato, fonts-crosextra-caladea and fonts-dejavu-core, "
        "or put the file into assets/fonts.");
}

struct Font::Face {
    Face() { TTF_Init(); } // reference-counted: the last font shuts the library down
    ~Face()
    {
        if (font)
            TTF_CloseFont(font);
        TTF_Quit();
    }

    TTF_Font* font = nullptr;
};

Font::Font(const std::filesystem::path& file, FontPointer bold, FontPointer standIn)
    : m_bold(std::move(bold)), m_standIn(std::move(standIn)), m_face(std::make_unique<Face>())
{
    const std::string_view bytes = BytesOf(file);
    m_face->font = TTF_OpenFontRW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1, measuringSize);
    if (!m_face->font)
        throw Error("The font " + file.string() + " cannot be used: " + TTF_GetError());
    m_pixelSize = measuringSize;
    TTF_SetFontHinting(m_face->font, TTF_HINTING_NONE);
    // Emoji often come as images of one size, which the library returns whatever size it is asked for.
    if (TTF_FontHeight(m_face->font) < measuringSize / 4)
        m_imageSize = TTF_FontHeight(m_face->font);
    const auto unit = float(m_imageSize > 0 ? m_imageSize : measuringSize);
    m_ascent = float(TTF_FontAscent(m_face->font)) / unit;
    m_descent = -float(TTF_FontDescent(m_face->font)) / unit;
}

Font::~Font() = default;

const Font& Font::For(char32_t letter) const
{
    if (Has(letter))
        return *this;
    if (m_standIn && m_standIn->Has(letter))
        return *m_standIn;
    const Font* font = FindSystemFont(letter);
    return font ? *font : *this;
}

bool Font::Has(char32_t letter) const
{
    return IsInvisible(letter) || TTF_GlyphIsProvided32(m_face->font, letter);
}

void Font::SetPixelSize(int size) const
{
    if (m_pixelSize == size)
        return;
    TTF_SetFontSize(m_face->font, size);
    m_pixelSize = size;
}

float Font::Advance(char32_t letter) const
{
    const auto [known, isNew] = m_advances.try_emplace(letter, 0.0F);
    if (isNew && !IsInvisible(letter)) {
        SetPixelSize(measuringSize);
        int advance = 0;
        TTF_GlyphMetrics32(m_face->font, letter, nullptr, nullptr, nullptr, nullptr, &advance);
        known->second = float(advance) / float(m_imageSize > 0 ? m_imageSize : measuringSize);
    }
    return known->second;
}

float Font::Kerning(char32_t first, char32_t second) const
{
    // Only left-to-right scripts are kerned, because the library measures the other pairs in reverse.
    if (first <= U' ' || second <= U' ' || first >= 0x590 || second >= 0x590 || IsInvisible(first) ||
        IsInvisible(second))
        return 0;
    const auto [known, isNew] = m_kerning.try_emplace(uint64_t(first) << 32 | second, 0.0F);
    if (isNew) {
        // Newer fonts expose their kerning only through text shaping. Measure the pair and subtract the two
        // letters, which may extend beyond their own advance.
        SetPixelSize(measuringSize);
        const std::array<uint16_t, 3> pair{uint16_t(first), uint16_t(second), 0};
        int left = 0, right = 0, firstAdvance = 0, secondAdvance = 0, width = 0;
        TTF_GlyphMetrics32(m_face->font, first, &left, nullptr, nullptr, nullptr, &firstAdvance);
        TTF_GlyphMetrics32(m_face->font, second, nullptr, &right, nullptr, nullptr, &secondAdvance);
        TTF_SizeUNICODE(m_face->font, pair.data(), &width, nullptr);
        const int kerning = width + std::min(0, left) - firstAdvance - std::max(secondAdvance, right);
        if (std::abs(kerning) > 3) // the rest is rounding
            known->second = float(kerning) / measuringSize;
    }
    return known->second;
}

GlyphShape Font::Draw(char32_t letter, int pixelSize, int outline) const
{
    GlyphShape shape;
    if (IsInvisible(letter))
        return shape;
    if (m_imageSize > 0)
        return DrawImage(letter, pixelSize, outline);
    SetPixelSize(pixelSize);
    TTF_SetFontOutline(m_face->font, outline);
    int left = 0, top = 0;
    TTF_GlyphMetrics32(m_face->font, letter, &left, nullptr, nullptr, &top, nullptr);
    const int ascent = TTF_FontAscent(m_face->font);
    SDL_Surface* surface = TTF_RenderGlyph32_Blended(m_face->font, letter, {255, 255, 255, 255});
    TTF_SetFontOutline(m_face->font, 0);
    if (!surface)
        return shape;

    const auto cover = [surface](int x, int y) {
        const auto* row = static_cast<const uint8_t*>(surface->pixels) + y * surface->pitch;
        return uint8_t(reinterpret_cast<const uint32_t*>(row)[x] >> 24);
    };
    int begin = surface->w, end = 0, first = surface->h, last = 0;
    for (int y = 0; y < surface->h; ++y)
        for (int x = 0; x < surface->w; ++x)
            if (cover(x, y) > 0) {
                begin = std::min(begin, x);
                end = std::max(end, x + 1);
                first = std::min(first, y);
                last = y + 1;
            }
    if (end > begin) {
        shape.width = end - begin;
        shape.height = last - first;
        // Offset from the library's pen position. An outline grows the bitmap to the right and down.
        shape.left = begin - std::max(0, -left) - outline;
        shape.top = std::max(ascent, top) - outline - first;
        shape.cover.reserve(size_t(shape.width) * size_t(shape.height));
        for (int y = first; y < last; ++y)
            for (int x = begin; x < end; ++x)
                shape.cover.push_back(cover(x, y));
    }
    SDL_FreeSurface(surface);
    return shape;
}

// Scales a coloured image to the size and keeps its bright parts, since a text has one colour.
GlyphShape Font::DrawImage(char32_t letter, int pixelSize, int outline) const
{
    constexpr float belowBaseLine = 0.17F; // of the image's height
    GlyphShape shape;
    SDL_Surface* surface = TTF_RenderGlyph32_Blended(m_face->font, letter, {255, 255, 255, 255});
    if (!surface)
        return shape;
    const float scale = float(surface->h) / float(pixelSize);
    const int width = std::max(1, int(std::lround(float(surface->w) / scale)));
    const auto light = [surface](int x, int y) {
        const auto* row = static_cast<const uint8_t*>(surface->pixels) + y * surface->pitch;
        uint8_t red = 0, green = 0, blue = 0, alpha = 0;
        SDL_GetRGBA(reinterpret_cast<const uint32_t*>(row)[x], surface->format, &red, &green, &blue, &alpha);
        return float(alpha) * float(2 * red + 5 * green + blue) / (8 * 255);
    };
    // Returns the mean of the pixels behind one pixel of the result, which may lie outside the image.
    const auto cover = [&](int x, int y) {
        const auto first = [=](int at, int end) { return std::clamp(int(float(at) * scale), 0, end); };
        float sum = 0;
        int count = 0;
        for (int v = first(y, surface->h); v < first(y + 1, surface->h); ++v)
            for (int u = first(x, surface->w); u < first(x + 1, surface->w); ++u, ++count)
                sum += light(u, v);
        return uint8_t(count > 0 ? sum / float(count) : 0);
    };
    shape.left = -outline;
    shape.width = width + 2 * outline;
    shape.height = pixelSize + 2 * outline;
    shape.top = int(std::lround(float(pixelSize) * (1 - belowBaseLine))) + outline;
    shape.cover.resize(size_t(shape.width) * size_t(shape.height));
    for (int y = 0; y < pixelSize; ++y)
        for (int x = 0; x < width; ++x) {
            const uint8_t value = cover(x, y);
            for (int v = y; v <= y + 2 * outline; ++v)
                for (int u = x; u <= x + 2 * outline; ++u) {
                    uint8_t& covered = shape.cover[size_t(v) * size_t(shape.width) + size_t(u)];
                    covered = std::max(covered, value);
                }
        }
    SDL_FreeSurface(surface);
    return shape;
}

}
