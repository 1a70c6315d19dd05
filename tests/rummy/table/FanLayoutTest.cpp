/*
 * Checks the geometry of a hand of cards against fixed numbers: where each slot lies and how it
 * tilts under the rules of a game, which slot a dragged card belongs to, and in which order a
 * rebuilt hand is shown. The functions are called directly, without a world or scene.
 */
#include "rummy/table/hand/FanLayout.h"

#include "rummy/rules/GinRulesController.h"
#include "rummy/rules/Rummy51RulesController.h"

namespace rummy {
namespace {

TEST(FanLayout, SlotsLieOnTheArcOfTheRules)
{
    const GinRulesController gin(Variant::Regular);
    const Rummy51RulesController rummy51(Variant::Kalooki51);
    // Under the gin rules the first of 10 cards and the last of 11 mirror each other at 489.47,
    // but two cards lie unevenly, at -445.2 and 408.25. A single card lies level in the middle.
    // Depth falls by 0.2 per slot, so index 4 is at -0.8.
    const struct {
        const IRummyRules& rules;
        int count;
        size_t index;
        FanSlot slot;
    } cases[]{
        {gin, 10, 0, {{-489.47F, -32.08F, 0}, 7.5F}},      {gin, 10, 4, {{-54.54F, -0.4F, -0.8F}, 0.833F}},
        {gin, 11, 10, {{489.47F, -32.08F, -2}, -7.5F}},    {gin, 1, 0, {{0, 0, 0}, 0}},
        {gin, 2, 0, {{-445.2F, -26.52F, 0}, 6.818F}},      {gin, 2, 1, {{408.25F, -22.29F, -0.2F}, -6.25F}},
        {rummy51, 13, 0, {{-518.25F, -16.8F, 0}, 3.714F}},
    };
    for (const auto& [rules, count, index, expected] : cases) {
        const FanSlot slot = MakeFanSlots(rules, count).at(index);
        EXPECT_LT((slot.position - expected.position).Length(), 0.02) << index << " of " << count;
        EXPECT_NEAR(slot.tilt, expected.tilt, 0.002) << index << " of " << count;
    }
}

TEST(FanLayout, ADraggedCardChangesItsSlotHalfwayToTheNext)
{
    // The slots are 100 apart, so the index changes at 50 either side of the middle. The tilt is
    // blended between neighbours, at -51 giving 0.51 * 4 = 2.04, and beyond the ends it stays at
    // that of the last slot.
    const FanSlots slots{{{-100, 0}, 4}, {{0, 0}, 0}, {{100, 0}, -4}};
    for (const auto& [x, index, tilt] : {std::tuple{-900.F, 0, 4.F},
                                         {-51.F, 0, 2.04F},
                                         {-49.F, 1, 1.96F},
                                         {49.F, 1, -1.96F},
                                         {51.F, 2, -2.04F},
                                         {900.F, 2, -4.F}}) {
        EXPECT_EQ(NearestSlot(slots, x), index) << x;
        EXPECT_NEAR(TiltAt(slots, x), tilt, 0.001) << x;
    }
}

TEST(FanLayout, ARebuiltHandKeepsThePlayersOrderWhereItFits)
{
    // The remembered order holds if at most one card left and one came. For 2H9S4H after 4H3H2H,
    // the kept cards stay as 4H2H and the new 9S goes last. Equal cards count singly: one 5H gone
    // and one 6C added is still a single exchange.
    const struct {
        const char* hand;
        const char* remembered;
        const char* expected;
    } cases[]{
        {"2H3H4H", "", "2H3H4H"},         {"2H3H4H", "4H2H3H", "4H2H3H"},
        {"2H9S4H", "4H3H2H", "4H2H9S"},                                   // one card was exchanged
        {"2H3H4H", "4HKS2H3H", "4H2H3H"},                                 // one was discarded
        {"2H3H9S", "4HKS3H2H", "2H3H9S"},                                 // too much has happened
        {"2H3H4H", "4H2H", "2H3H4H"},     {"6C5H6C", "5H5H6C", "5H6C6C"}, // two packs
    };
    for (const auto& [hand, remembered, expected] : cases)
        EXPECT_EQ(InRememberedOrder(CardsList(hand), CardsList(remembered)).ToString(), expected)
            << remembered;
}

}
}
