/*
 * Checks the bookkeeping of melds that lie on the table. A meld has a local id, given when it is
 * added, and may later be paired with an id from the server; lookups work in both directions.
 * Removing, changing and clearing melds must not make two of them share a local id.
 */
#include "rummy/models/OnTableMeldsModel.h"
#include "rummy/models/AddOperation.h"

using namespace rummy;

namespace {

Meld AnyRun()
{
    return {CardsList("5H6H7H"), Meld::RUN};
}

}

TEST(OnTableMeldsModel, NeverGivesAnIdThatLiesOnTheTable)
{
    OnTableMeldsModel table;
    EXPECT_EQ(table.AddMeld(AnyRun()), "1");
    EXPECT_EQ(table.AddMeld(AnyRun()), "2");
    EXPECT_EQ(table.AddMeld(AnyRun()), "3");
    table.RemoveMeldById("3");
    EXPECT_EQ(table.AddMeld(AnyRun()), "3");
    table.RemoveMeldById("1");
    // Melds 2 and 3 are left, so counting them and adding one would give 3 a second time. The
    // freed 1 is not reused either.
    EXPECT_EQ(table.AddMeld(AnyRun()), "4");
    table.Clear();
    EXPECT_EQ(table.AddMeld(AnyRun()), "1");
}

TEST(OnTableMeldsModel, AChangedMeldKeepsItsIdAndGoesLast)
{
    OnTableMeldsModel table;
    table.AddMeld(AnyRun());
    table.AddMeld({CardsList("9C9D9S"), Meld::SET});
    // A change is made by removing the meld and adding it again under its old id. It then lies
    // behind the set, at index 1, so an index must not be kept across changes.
    table.RemoveMeldById("1");
    EXPECT_EQ(table.AddMeld({CardsList("4H5H6H7H"), Meld::RUN}, "1"), "1");
    EXPECT_EQ(table.GetMeldIndexById("1"), 1);
    EXPECT_EQ(table.AddToExistingMeld("1", Card("8H")), "1");
    EXPECT_EQ(table.GetMeldById("1")->ToString(), "4H5H6H7H8H");
}

TEST(OnTableMeldsModel, PairsItsIdsWithTheServers)
{
    OnTableMeldsModel table;
    table.AddMeld(AnyRun());
    table.AddMeld(AnyRun());
    table.UpdateMeldID("1", "m7");
    // No meld has the id 9, so this stores nothing, and looking up m8 later finds an empty id.
    table.UpdateMeldID("9", "m8");
    EXPECT_EQ(table.GetMeldIDByRummy51Id("1"), "m7");
    EXPECT_EQ(table.GetRummy51IdByMeldID("m7"), "1");
    EXPECT_EQ(table.GetRummy51IdByMeldID(""), "2") << "the first that the server has not confirmed";
    EXPECT_EQ(table.GetRummy51IdByMeldID("m8"), "");
}

TEST(OnTableMeldsModel, ShrugsAtUnknownIds)
{
    OnTableMeldsModel table;
    table.AddMeld(AnyRun());
    // Unknown ids have quiet answers that callers must test for: an empty string, a null pointer
    // or -1, with the table left as it was.
    table.RemoveMeldById("2");
    EXPECT_EQ(table.AddToExistingMeld("2", Card("8H")), "");
    EXPECT_EQ(table.GetMeldById("2"), nullptr);
    EXPECT_EQ(table.GetMeldIndexById("2"), -1);
    EXPECT_EQ(table.onTableMelds.size(), 1u);
}

TEST(Rummy51AddOperation, PrintsItsCards)
{
    EXPECT_EQ((Rummy51AddOperation{CardsList("5H6H"), "3", false, 0}).ToString(), "5H6H3R0");
}
