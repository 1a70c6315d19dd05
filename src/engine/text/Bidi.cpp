/*
 * Adapts the FriBidi library to UTF-32 texts, which it changes in place without changing their
 * length, so that indices stay valid. Bidi reads the types of the letters, derives their levels
 * and mirrors brackets; Order then arranges one line at a time from the stored types and levels.
 * JoinLetters has to run before a Bidi is made from the text, because it replaces letters whose
 * types Bidi stores.
 */
#include "engine/text/Bidi.h"

#include <fribidi.h>

#include <algorithm>
#include <new>
#include <numeric>

namespace engine::text {

namespace {

FriBidiChar* TextOf(std::u32string& letters)
{
    return reinterpret_cast<FriBidiChar*>(letters.data());
}

}

bool HasLeftwardLetters(const std::u32string& letters)
{
    return std::ranges::any_of(letters, [](char32_t letter) {
        // Letters below the Hebrew block need no lookup. Controls that merely set a direction
        // don't count as letters.
        return letter >= 0x590 && FRIBIDI_IS_RTL(fribidi_get_bidi_type(letter)) &&
               FRIBIDI_IS_LETTER(fribidi_get_bidi_type(letter));
    });
}

void JoinLetters(std::u32string& letters)
{
    const auto length = FriBidiStrIndex(letters.size());
    std::vector<FriBidiCharType> types(letters.size());
    std::vector<FriBidiArabicProp> forms(letters.size());
    // The real levels are not known yet. One odd level for the whole text marks it as running to
    // the left, with no change of level that would keep neighbours from joining.
    const std::vector<FriBidiLevel> levels(letters.size(), 1);
    fribidi_get_bidi_types(TextOf(letters), length, types.data());
    fribidi_get_joining_types(TextOf(letters), length, forms.data());
    fribidi_join_arabic(types.data(), length, levels.data(), forms.data());
    fribidi_shape_arabic(FRIBIDI_FLAGS_ARABIC, levels.data(), length, forms.data(), TextOf(letters));
    // Where two letters become one, the library leaves a filler, which has no direction and would split the
    // word.
    constexpr char32_t rightToLeftMark = 0x200F;
    std::ranges::replace(letters, char32_t(FRIBIDI_CHAR_FILL), rightToLeftMark);
}

Bidi::Bidi(std::u32string& letters, bool rightToLeft)
    : m_direction(rightToLeft ? FRIBIDI_PAR_RTL : FRIBIDI_PAR_LTR),
      m_types(letters.size()),
      m_levels(letters.size())
{
    if (letters.empty())
        return;
    auto* text = TextOf(letters);
    const auto length = FriBidiStrIndex(letters.size());
    std::vector<FriBidiBracketType> brackets(letters.size());
    fribidi_get_bidi_types(text, length, m_types.data());
    fribidi_get_bracket_types(text, length, m_types.data(), brackets.data());
    FriBidiParType base = m_direction;
    // The library writes the direction it has used back into `base`, hence the copy.
    if (!fribidi_get_par_embedding_levels_ex(m_types.data(), brackets.data(), length, &base, m_levels.data()))
        throw std::bad_alloc();
    fribidi_shape_mirroring(m_levels.data(), length, text);
}

std::vector<size_t> Bidi::Order(size_t begin, size_t end) const
{
    // The library counts from the start of the text, so the map covers all of it, though only the
    // line's part is rearranged. Three Hebrew letters at 3 to 5 yield 5, 4, 3.
    std::vector<FriBidiStrIndex> order(m_levels.size());
    std::iota(order.begin(), order.end(), 0);
    if (!fribidi_reorder_line(0, m_types.data(), FriBidiStrIndex(end - begin), FriBidiStrIndex(begin),
                              m_direction, m_levels.data(), nullptr, order.data()) &&
        end > begin)
        throw std::bad_alloc();
    return {order.begin() + ptrdiff_t(begin), order.begin() + ptrdiff_t(end)};
}

}
