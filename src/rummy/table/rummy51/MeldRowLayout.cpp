/*
 * Settles the gap, step and scale of a row in its constructor, which measures each trial with the
 * same methods that callers later use to place the cards.
 */
#include "rummy/table/rummy51/MeldRowLayout.h"

namespace rummy {

MeldRowLayout::MeldRowLayout(std::vector<Entry> entries, float width) : melds(std::move(entries))
{
    // The row's width is linear in each measure, so one trial at the limit tells how far it has to give way.
    const auto narrow = [&](float& measure, float limit) {
        const float wide = Width();
        if (wide <= width)
            return;
        const float start = std::exchange(measure, limit);
        // Two melds of three cards take 656. For a width of 650, the trial gap of 30 gives 646, so
        // the gap becomes lerp(40, 30, 6 / 10) = 34. If even the limit is too wide, the measure
        // stays there and the next one gives way.
        if (const float tight = Width(); tight < width)
            measure = std::lerp(start, limit, (wide - width) / (wide - tight));
    };
    narrow(gap, minSpaceBetweenMelds);
    narrow(step, minSpaceBetweenCards);
    narrow(scale, smallestScale);

    const auto compressibleCards = [](const Entry& meld) {
        return meld.hasJoker || meld.isCompressed ? 0 : meld.cards;
    };
    while (scale == smallestScale && Width() > width) {
        Entry& longest = *std::ranges::max_element(melds, {}, compressibleCards);
        if (compressibleCards(longest) == 0)
            break;
        longest.isCompressed = true;
    }
}

float MeldRowLayout::Width() const
{
    return melds.empty() ? 0 : LeftOf(melds.size()) - gap;
}

float MeldRowLayout::WidthOf(size_t meld) const
{
    return OffsetOf(meld, melds[meld].cards - 1) + scale * cardWidth + 2 * highlightSpacing;
}

float MeldRowLayout::LeftOf(size_t meld) const
{
    float left = 0;
    for (size_t before = 0; before < meld; ++before)
        left += WidthOf(before) + gap;
    return left;
}

float MeldRowLayout::OffsetOf(size_t meld, int card) const
{
    // The fifth card at half size lies at 0.5 * (80 + 3 * 10) = 55 instead of 0.5 * 46 * 4 = 92.
    if (melds[meld].isCompressed && card > 0)
        return scale * (l3ContractionMax + l3ContractionMin * float(card - 1));
    return scale * step * float(card);
}

}
