#include "engine/text/Bidi.h"

#include <fribidi.h>

#include <new>
#include <numeric>

namespace engine::text {

Bidi::Bidi(std::u32string& letters) : m_types(letters.size()), m_levels(letters.size())
{
    if (letters.empty())
        return;
    auto* text = reinterpret_cast<FriBidiChar*>(letters.data());
    const auto length = FriBidiStrIndex(letters.size());
    std::vector<FriBidiBracketType> brackets(letters.size());
    fribidi_get_bidi_types(text, length, m_types.data());
    fribidi_get_bracket_types(text, length, m_types.data(), brackets.data());
    FriBidiParType base = FRIBIDI_PAR_RTL;
    if (!fribidi_get_par_embedding_levels_ex(m_types.data(), brackets.data(), length, &base, m_levels.data()))
        throw std::bad_alloc();
    fribidi_shape_mirroring(m_levels.data(), length, text);
}

std::vector<size_t> Bidi::Order(size_t begin, size_t end) const
{
    std::vector<FriBidiStrIndex> order(m_levels.size());
    std::iota(order.begin(), order.end(), 0);
    if (!fribidi_reorder_line(0, m_types.data(), FriBidiStrIndex(end - begin), FriBidiStrIndex(begin),
                              FRIBIDI_PAR_RTL, m_levels.data(), nullptr, order.data()) &&
        end > begin)
        throw std::bad_alloc();
    return {order.begin() + ptrdiff_t(begin), order.begin() + ptrdiff_t(end)};
}

}
