/*
 * Checks that a row of melds never grows wider than the space it is given, first over the numbers
 * of melds and cards that a game can reach and then on one row that is too long and has to
 * compress a meld.
 */
#include "rummy/table/rummy51/MeldRowLayout.h"

namespace {

using rummy::MeldRowLayout;

constexpr float rowWidth = 1052;
constexpr float indexWidth = 44;

// A player lays at most four melds, and both players together bring them to at most twenty cards.
TEST(MeldRowLayout, EveryRowThatTheRulesAllowFitsAndShowsEachIndex)
{
    for (int melds = 1; melds <= 4; ++melds) {
        // One meld runs from 3 to 13 cards, while four start at 12 and stop at 20.
        for (int cards = 3 * melds; cards <= std::min(20, 13 * melds); ++cards) {
            std::vector<MeldRowLayout::Entry> entries(melds);
            for (int card = 0; card < cards; ++card)
                ++entries[card % melds].cards;
            const MeldRowLayout row(entries, rowWidth);
            SCOPED_TRACE(testing::Message() << melds << " melds of " << cards << " cards");
            EXPECT_LE(row.Width(), rowWidth + 0.01F);
            EXPECT_GE(row.scale, 0.59F);
            EXPECT_GE(row.OffsetOf(0, 2) - row.OffsetOf(0, 1), indexWidth * row.scale);
            if (row.scale < 1) {
                EXPECT_NEAR(row.Width(), rowWidth, 0.01);
            }
        }
    }
}

TEST(MeldRowLayout, AnOverfullRowCompressesItsLongestMeldWithoutAJoker)
{
    // The nine cards with the joker are passed over, and of the two equal sevens the first, at
    // index 1, is compressed.
    const MeldRowLayout row({{9, true}, {7, false}, {7, false}, {3, false}}, rowWidth);
    EXPECT_LE(row.Width(), rowWidth);
    for (size_t meld = 0; meld < row.melds.size(); ++meld)
        EXPECT_EQ(row.melds[meld].isCompressed, meld == 1) << meld;
}

}
