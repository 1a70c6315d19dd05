/*
 * Checks how server replies in JSON become tables, worlds, users and voucher ids, and how filters
 * become words. The parser functions are static, yet some depend on the model manager, such as its
 * switch for fake star data, so the fixture provides one. Much of the input is deliberately
 * incomplete: the tests fix which gaps get a default, which drop one table and which raise an
 * error. Table ids may come as numbers or strings.
 */
#include "engine/WorldTest.h"
#include "support/ErrorText.h"

#include "rummy/models/RummyModelManager.h"
#include "rummy/models/RummyModelParser.h"

#include "common/base/GZipCompressor.h"

using namespace rummy;
using namespace cardGames;
using engine::data::Json;
using rummy::RummyModelParser;

class RummyModelParserTest : public WorldTest {
protected:
    engine::Ref<RummyModelManager> m_models = engine::SceneObject::Make("Models")->Add<RummyModelManager>();
};

TEST_F(RummyModelParserTest, ReadsTables)
{
    const auto wild = RummyModelParser::ParseRummyMatch(
        Json::Parse(R"({"tId":7,"gId":"G","gVt":"O","sGVt":"W","wTe":"B","c4Ps":5,"cap":90,"pPs":20})"));
    EXPECT_EQ(wild->variant, Variant::Oklahoma);
    EXPECT_EQ(wild->subVariant, SubVariant::C4P);
    EXPECT_EQ(wild->winType, WinType::Both);
    EXPECT_EQ(wild->coins4PointsCap, 90);
    // The reply names no world, so the table gets world 1. Tables parsed as part of a world take
    // the id of that world instead.
    EXPECT_EQ(wild->worldId, "1");

    const auto rummy51 = RummyModelParser::ParseRummyMatch(
        Json::Parse(R"({"tId":"4","gId":"G","sGVt":"R","cap":90,"sSTs":[{"td":20,"mr":1.5}]})"));
    // The sub-variant R overrules the game id: G alone would not make this a Contract table. The
    // cap of 90 is not taken over here, unlike for the C4P table above.
    EXPECT_EQ(rummy51->gameType, GameType::Contract);
    EXPECT_EQ(rummy51->variant, Variant::Kalooki51);
    EXPECT_EQ(rummy51->starsMultipliers, std::vector{1.5f});
    // One star level is not enough for a stars match, although its multiplier is stored.
    EXPECT_FALSE(rummy51->IsStarsMatch());
    EXPECT_EQ(rummy51->coins4PointsCap, 0);
    // The reply has no win type. That is logged and the table is still returned, whereas a missing
    // tId is an error.
    EXPECT_TRUE(Logged("A table is won by the unknown type"));

    EXPECT_EQ(ErrorText([] { RummyModelParser::ParseRummyMatch(Json::Object()); }), "JSON: tId is missing");
}

TEST_F(RummyModelParserTest, LeavesOutTablesOfAnUnknownVariant)
{
    // One table with an unreadable variant must not cost the player the whole lobby, so just that
    // table is dropped.
    const auto worlds = RummyModelParser::ParseLobbyRooms(
        Json::Parse(R"({"rms":[{"tbs":[{"tes":[{"tId":7,"gVt":"Z"},{"tId":8,"gVt":"O"}]}]}]})"));
    const auto tables = dynamic_cast<const RummyWorld&>(*worlds.at(0)).GetSingleMatches();
    ASSERT_EQ(tables.size(), 1u);
    EXPECT_EQ(tables[0]->id, "8");
}

TEST_F(RummyModelParserTest, NamesRoomsByTheirPlace)
{
    const auto worlds = RummyModelParser::ParseLobbyRooms(
        Json::Parse(R"({"rms":[{"wId":"9","nme":"Classic","tbs":[{},{},{},{}]},{}]})"));
    ASSERT_EQ(worlds.size(), 2u);
    EXPECT_EQ(worlds[0]->id + worlds[0]->name + std::to_string(worlds[0]->index), "9Classic0");
    // The second room says nothing about itself, so its place counted from one, 2, fills in for
    // the id, the name and the index. An empty room is kept, not skipped.
    EXPECT_EQ(worlds[1]->id + worlds[1]->name + std::to_string(worlds[1]->index), "222");
    EXPECT_EQ(dynamic_cast<const RummyWorld&>(*worlds[0]).pages.size(), 4u);
}

TEST_F(RummyModelParserTest, FakeStarsDataInventsLevelsAndLimitsPages)
{
    m_models->fakeStarsData = true;
    // The table brings a star level of its own, 5 with multiplier 9, to show that the invented
    // levels replace real ones. Its room has four pages, of which three remain; without the switch
    // all four are kept, as the test above shows.
    const auto worlds = RummyModelParser::ParseLobbyRooms(
        Json::Parse(R"({"rms":[{},{"tbs":[{"tes":[{"tId":7,"sSTs":[{"td":5,"mr":9}]}]},{},{},{}]}]})"));
    const auto& second = dynamic_cast<const RummyWorld&>(*worlds.at(1));
    EXPECT_EQ(second.pages.size(), 3u);
    EXPECT_EQ(second.GetSingleMatches().at(0)->starsThresholds, (std::vector{20, 40}));
    EXPECT_EQ(second.GetSingleMatches().at(0)->starsMultipliers, (std::vector{1.f, 2.f}));
}

TEST_F(RummyModelParserTest, ReadsASingleWorld)
{
    // A single world uses other keys than a room of the lobby: wNe and pAe in place of nme and
    // tbs.
    const auto world =
        RummyModelParser::ParseWorld(Json::Parse(R"({"wId":"3","wNe":"Fell","pAe":[{"tes":[{"tId":7}]}]})"));
    EXPECT_EQ(world->name, "Fell");
    EXPECT_EQ(world->GetSingleMatches().at(0)->worldId, "3");
}

TEST_F(RummyModelParserTest, TakesNobodyForABeginnerByMistake)
{
    const struct {
        const char* player;
        int gin, contract;
    } cases[] = {
        {R"({"gSs":[{"gId":"G","nGs":5},{"gId":"C","nGs":0}]})", 5, 0},
        {R"({"gSs":[{"gId":"G","nGs":5}]})", 0, 0},
        {R"({"gSs":[]})", 999, 999},
        {R"({})", 999, 999},
    };
    for (const auto& [player, gin, contract] : cases) {
        const auto played = RummyModelParser::ParseUser(Json::Parse(player))->gamesPlayed;
        EXPECT_EQ(played.ginGamesPlayed, gin) << player;
        EXPECT_EQ(played.contractGamesPlayed, contract) << player;
    }
}

TEST_F(RummyModelParserTest, PutsFiltersIntoWords)
{
    const struct {
        std::set<Variant> variants;
        std::set<SubVariant> subVariants;
        std::string variantNames, subVariantNames;
    } cases[] = {
        {{}, {}, "", ""},
        {{Variant::Regular}, {SubVariant::Regular, SubVariant::C4P}, "Regular", "Go Wild"},
        {{Variant::Oklahoma, Variant::GinOnly, Variant::Go7},
         {SubVariant::C4P, SubVariant::C4P2, SubVariant::C4P3},
         "Oklahoma, Gin Only and 7 Go",
         "Go Wild, Go Wilder and Go Wildest"},
        {{Variant::Regular, Variant::Jokers}, {SubVariant::Regular}, "Regular, Jokers", ""},
    };
    for (const auto& [variants, subVariants, variantNames, subVariantNames] : cases) {
        RummyTableFilterData filter;
        // A std::set is walked in the order of the enum values, not as written in the cases, so
        // reordering the enum could change the expected texts.
        filter.playingVariants = variants;
        filter.playingSubVariants = subVariants;
        EXPECT_EQ(RummyModelParser::HandleVariants(filter), variantNames);
        EXPECT_EQ(RummyModelParser::HandleSubVariants(filter), subVariantNames);
    }
}

TEST_F(RummyModelParserTest, ReadsWhatComesPackedWithAMatch)
{
    using common::GZipCompressor;
    // The voucher id travels in compressed JSON, so the input has to be packed first.
    EXPECT_EQ(RummyModelParser::GetVoucherID(GZipCompressor::CompressString(R"({"vId":"v1"})")), "v1");
    // Input that is empty or was never packed gives no id and no exception, so a match without a
    // voucher can pass through the same call.
    for (const std::string nothing : {"", "R", "{}"})
        EXPECT_FALSE(RummyModelParser::GetVoucherID(nothing));
}
