/*
 * Finds an installed font for a letter through fontconfig and remembers the answer. FindSystemFont
 * asks FindFile for a path once per letter and shares one Font between the letters that lead to
 * the same file. Its static maps drop nothing, which keeps the returned plain pointers valid while
 * the program runs. They have no lock, so calls must not overlap between threads.
 */
#include "engine/text/SystemFonts.h"

#include "engine/core/Console.h"
#include "engine/core/Error.h"

#include <fontconfig/fontconfig.h>

#include <map>

namespace engine::text {

namespace {

template <auto Free>
struct With {
    void operator()(auto* object) const { Free(object); }
};
using Pattern = std::unique_ptr<FcPattern, With<FcPatternDestroy>>;
using CharacterSet = std::unique_ptr<FcCharSet, With<FcCharSetDestroy>>;
using FontSet = std::unique_ptr<FcFontSet, With<FcFontSetDestroy>>;

// Returns the file of the system's first choice for a letter, or an empty path. A plain font is preferred to
// one with coloured images, because texts have the label's colour.
std::filesystem::path FindFile(char32_t letter)
{
    const CharacterSet letters(FcCharSetCreate());
    FcCharSetAddChar(letters.get(), letter);
    const Pattern wanted(FcPatternCreate());
    FcPatternAddCharSet(wanted.get(), FC_CHARSET, letters.get());
    FcPatternAddString(wanted.get(), FC_FAMILY, reinterpret_cast<const FcChar8*>("sans-serif"));
    FcPatternAddInteger(wanted.get(), FC_WEIGHT, FC_WEIGHT_BOLD);
    FcConfigSubstitute(nullptr, wanted.get(), FcMatchPattern);
    FcDefaultSubstitute(wanted.get());
    FcResult result = FcResultNoMatch;
    // FcFalse turns off trimming. A trimmed list would leave out a plain font whose letters an
    // earlier, coloured one already covers.
    const FontSet fonts(FcFontSort(nullptr, wanted.get(), FcFalse, nullptr, &result));

    std::filesystem::path coloured;
    for (int i = 0; fonts && i < fonts->nfont; ++i) {
        FcPattern* font = fonts->fonts[i];
        FcCharSet* has = nullptr;
        FcChar8* file = nullptr;
        FcBool isColoured = FcFalse;
        // The list is sorted by closeness to the pattern, so a font in it may still lack the
        // letter.
        if (FcPatternGetCharSet(font, FC_CHARSET, 0, &has) != FcResultMatch ||
            !FcCharSetHasChar(has, letter) || FcPatternGetString(font, FC_FILE, 0, &file) != FcResultMatch)
            continue;
        const char* path = reinterpret_cast<const char*>(file);
        if (FcPatternGetBool(font, FC_COLOR, 0, &isColoured) != FcResultMatch || !isColoured)
            return path;
        if (coloured.empty())
            coloured = path;
    }
    return coloured;
}

}

const Font* FindSystemFont(char32_t letter)
{
    static std::map<char32_t, const Font*> known;
    static std::map<std::filesystem::path, FontPointer> opened;

    // Null is stored before the search, so a letter without a usable font is remembered as well
    // and is neither searched nor warned about again.
    const auto [found, isNew] = known.try_emplace(letter, nullptr);
    if (!isNew)
        return found->second;
    const auto file = FindFile(letter);
    if (file.empty())
        return nullptr;
    try {
        FontPointer& font = opened[file];
        if (!font)
            font = std::make_shared<Font>(file);
        found->second = font.get();
    } catch (const Error& error) {
        console::Warn(error.what());
    }
    return found->second;
}

}
