#pragma once

namespace rummy {

// How a row of Rummy 51 melds fits into its width. The gaps between the melds narrow first, then the cards
// move closer until only their indices show, and then they shrink. That is enough for any table that the
// rules allow. Beyond it, the longest melds without a joker are compressed, which hides their inner cards.
struct MeldRowLayout {
    static constexpr float cardWidth = 152;
    static constexpr float cardHeight = 217;
    static constexpr float highlightSpacing = 20; // kept free on both sides of a meld
    static constexpr float maxSpaceBetweenMelds = 40;
    static constexpr float minSpaceBetweenMelds = 30;
    // The steps from card to card are those of cards at full size.
    static constexpr float maxSpaceBetweenCards = 58;
    static constexpr float minSpaceBetweenCards = 46;
    static constexpr float l3ContractionMax = 80; // after the first card of a compressed meld
    static constexpr float l3ContractionMin = 10;
    static constexpr float smallestScale = 0.5F;

    struct Entry {
        int cards = 0;
        bool hasJoker = false;
        bool isCompressed = false;
    };

    MeldRowLayout(std::vector<Entry> entries, float width);

    float Width() const;
    float WidthOf(size_t meld) const;            // with the free space on both sides
    float LeftOf(size_t meld) const;             // from the start of the row
    float OffsetOf(size_t meld, int card) const; // from the meld's first card

    std::vector<Entry> melds;
    float gap = maxSpaceBetweenMelds;
    float step = maxSpaceBetweenCards;
    float scale = 1;
};

}
