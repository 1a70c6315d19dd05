/*
 * Checks how a lobby world finds its pages and tables, and how table filters decide, compare and
 * are read from letters. The world tests add pages to one empty world and query it before and
 * after, so the answers for an empty world are covered too. The filter tests mostly start from a
 * default filter and change one part at a time. Tests that look for a log line use the fixture
 * even where they leave its world alone.
 */
#include "engine/WorldTest.h"

#include "rummy/models/RummyTableFilterData.h"
#include "rummy/models/RummyWorld.h"

using namespace rummy;
using cardGames::Match;
using cardGames::Page;

class RummyWorldTest : public WorldTest {
protected:
    static std::shared_ptr<Page> MakePage(const std::string& title,
                                          std::vector<std::shared_ptr<Match>> matches)
    {
        auto page = std::make_shared<Page>();
        page->title = title;
        page->matches = std::move(matches);
        return page;
    }

    RummyWorld m_world;
};

TEST_F(RummyWorldTest, FindsPagesByName)
{
    EXPECT_FALSE(m_world.GetPageByName("Gold"));
    EXPECT_FALSE(m_world.GetFirstTable());
    const auto silver = MakePage("Silver", {}), gold = MakePage("Gold", {});
    // Index -1 appends the page and 0 puts it in front, so silver ends up first although gold was
    // added earlier. The fallback below relies on that.
    m_world.AddPage(gold, -1);
    m_world.AddPage(silver, 0);
    m_world.name = "Classic";
    // Names are compared without regard to case. An unknown name yields the first page and a log
    // line, which shows the name in lower case.
    EXPECT_EQ(m_world.GetPageByName("GOLD"), gold);
    EXPECT_EQ(m_world.GetPageByName("Tin"), silver);
    EXPECT_TRUE(Logged("No page named tin found in world Classic. retrieving first page instead."));
}

TEST_F(RummyWorldTest, ListsItsRummyTables)
{
    // Without tables the minimum has nothing to compare, so it stays at the largest value and no
    // player level reaches it by accident.
    EXPECT_EQ(m_world.LowestUnlockLevel(), INT32_MAX);
    const auto high = std::make_shared<RummySitAndGoMatch>(), low = std::make_shared<RummySitAndGoMatch>();
    const auto other = std::make_shared<Match>();
    high->minLevel = 9;
    low->minLevel = 3;
    m_world.AddPage(MakePage("", {other, high}), -1);
    m_world.AddPage(MakePage("", {low}), -1);
    EXPECT_EQ(m_world.GetSingleMatches(), (std::vector{high, low}));
    EXPECT_EQ(m_world.LowestUnlockLevel(), 3);
    // The first table may be of any match type, while the list of single matches above skips those
    // that are not rummy tables.
    EXPECT_EQ(m_world.GetFirstTable(), other);
}

TEST(RummySitAndGoMatch, HasItsIdAsANumber)
{
    // An id that does not start with a number gives 0 instead of an exception, so 0 cannot be told
    // apart from a missing id.
    for (const auto& [id, number] : {std::pair("42", 42), {"", 0}, {"x7", 0}}) {
        RummySitAndGoMatch match;
        match.id = id;
        EXPECT_EQ(match.TableID(), number) << id;
    }
}

TEST(RummyTableFilterData, LetsTablesThrough)
{
    RummyTableFilterData filter;
    // An empty set means no restriction. Once a set holds a value, the variants outside it are
    // refused.
    EXPECT_TRUE(filter.IsVariantContained(Variant::Oklahoma));
    EXPECT_TRUE(filter.IsSubVariantContained(SubVariant::Turbo));
    filter.playingVariants = {Variant::Jokers};
    EXPECT_TRUE(filter.IsVariantContained(Variant::Jokers));
    EXPECT_FALSE(filter.IsVariantContained(Variant::Regular));
    // The game type has no such open state: it was never set here, and Contract is still refused.
    EXPECT_FALSE(filter.IsGameTypeContained(GameType::Contract));
}

// Otherwise, vouchers for different tables would become one kind.
TEST(RummyTableFilterData, IsEqualByAllItsParts)
{
    using Change = void (*)(RummyTableFilterData&);
    // Lambdas without captures convert to plain function pointers, which lets the table hold them.
    // The first changes nothing and proves that two default filters are equal.
    const std::pair<Change, bool> cases[] = {
        {[](auto&) {}, true},
        {[](auto& filter) { filter.playingSubVariants = {SubVariant::C4P}; }, false},
        {[](auto& filter) { filter.playingVariants = {Variant::Jokers}; }, false},
        {[](auto& filter) { filter.gameType = GameType::Contract; }, false},
        {[](auto& filter) { filter.maxBuyIn = 5; }, false},
    };
    for (const auto& [change, isEqual] : cases) {
        RummyTableFilterData filter;
        change(filter);
        // The pointer difference is the index of the case, printed on failure because a function
        // pointer says nothing readable.
        EXPECT_EQ(RummyTableFilterData() == filter, isEqual) << &change - &cases[0].first;
    }
    // The kind of filter counts as well: a default rummy filter differs from a default plain one.
    EXPECT_FALSE(RummyTableFilterData() == common::TableFilterData());
}

TEST_F(RummyWorldTest, ReadsTheLettersOfFilters)
{
    // An unknown letter does not make parsing fail. Among the variants it becomes Missing, among
    // the sub-variants Regular.
    const std::vector<std::string> variants{"K", "S", "?"}, subVariants{"W", "?"};
    const auto filter = RummyTableFilterData::ParseDefilterData(100, 500, variants, subVariants, "5");
    EXPECT_EQ(filter.minBuyIn, 100);
    EXPECT_EQ(filter.maxBuyIn, 500);
    EXPECT_EQ(filter.gameType, GameType::Contract);
    EXPECT_EQ(filter.playingVariants, (std::set{Variant::Regular, Variant::Go7, Variant::Missing}));
    EXPECT_EQ(filter.playingSubVariants, (std::set{SubVariant::C4P, SubVariant::Regular}));
    EXPECT_TRUE(Logged("A table is of the unknown kind ?"));
}
