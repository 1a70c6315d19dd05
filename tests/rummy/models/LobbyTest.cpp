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
        page->Title = title;
        page->Matches = std::move(matches);
        return page;
    }

    RummyWorld world;
};

TEST_F(RummyWorldTest, FindsPagesByName)
{
    EXPECT_FALSE(world.GetPageByName("Gold"));
    EXPECT_FALSE(world.GetFirstTable());
    const auto silver = MakePage("Silver", {}), gold = MakePage("Gold", {});
    world.AddPage(gold, -1);
    world.AddPage(silver, 0);
    world.m_name = "Classic";
    EXPECT_EQ(world.GetPageByName("GOLD"), gold);
    EXPECT_EQ(world.GetPageByName("Tin"), silver);
    EXPECT_TRUE(Logged("No page named tin found in world Classic. retrieving first page instead."));
}

TEST_F(RummyWorldTest, ListsItsRummyTables)
{
    EXPECT_EQ(world.LowestUnlockLevel(), INT32_MAX);
    const auto high = std::make_shared<RummySitAndGoMatch>(), low = std::make_shared<RummySitAndGoMatch>();
    const auto other = std::make_shared<Match>();
    high->m_min_level = 9;
    low->m_min_level = 3;
    world.AddPage(MakePage("", {other, high}), -1);
    world.AddPage(MakePage("", {low}), -1);
    EXPECT_EQ(world.GetSingleMatches(), (std::vector{high, low}));
    EXPECT_EQ(world.LowestUnlockLevel(), 3);
    EXPECT_EQ(world.GetFirstTable(), other);
}

TEST(RummySitAndGoMatch, HasItsIdAsANumber)
{
    for (const auto& [id, number] : {std::pair("42", 42), {"", 0}, {"x7", 0}}) {
        RummySitAndGoMatch match;
        match.m_id = id;
        EXPECT_EQ(match.TableID(), number) << id;
    }
}

TEST(RummyTableFilterData, LetsTablesThrough)
{
    RummyTableFilterData filter;
    EXPECT_TRUE(filter.IsVariantContained(Variant::Oklahoma));
    EXPECT_TRUE(filter.IsSubVariantContained(SubVariant::Turbo));
    filter.m_playingVariants = {Variant::Jokers};
    EXPECT_TRUE(filter.IsVariantContained(Variant::Jokers));
    EXPECT_FALSE(filter.IsVariantContained(Variant::Regular));
    EXPECT_FALSE(filter.IsGameTypeContained(GameType::Contract));
}

TEST(RummyTableFilterData, IsEqualByAllButItsSubVariants)
{
    using Change = void (*)(RummyTableFilterData&);
    const std::pair<Change, bool> cases[] = {
        {[](auto&) {}, true},
        {[](auto& filter) { filter.m_playingSubVariants = {SubVariant::C4P}; }, true},
        {[](auto& filter) { filter.m_playingVariants = {Variant::Jokers}; }, false},
        {[](auto& filter) { filter.m_gameType = GameType::Contract; }, false},
        {[](auto& filter) { filter.m_maxBuyIn = 5; }, false},
    };
    for (const auto& [change, isEqual] : cases) {
        RummyTableFilterData filter;
        change(filter);
        EXPECT_EQ(RummyTableFilterData() == filter, isEqual) << &change - &cases[0].first;
    }
    EXPECT_FALSE(RummyTableFilterData() == common::TableFilterData());
}

TEST_F(RummyWorldTest, ReadsTheLettersOfFilters)
{
    const std::vector<std::string> variants{"K", "S", "?"}, subVariants{"W", "?"};
    const auto filter = RummyTableFilterData::ParseDefilterData(100, 500, variants, subVariants, "5");
    EXPECT_EQ(filter.m_minBuyIn, 100);
    EXPECT_EQ(filter.m_maxBuyIn, 500);
    EXPECT_EQ(filter.m_gameType, GameType::Contract);
    EXPECT_EQ(filter.m_playingVariants, (std::set{Variant::Regular, Variant::Go7, Variant::MISSING}));
    EXPECT_EQ(filter.m_playingSubVariants, (std::set{SubVariant::C4P, SubVariant::Regular}));
    EXPECT_TRUE(Logged("no sub variant implemented for variant letter ?"));
}
