#include "engine/WorldTest.h"
#include "support/ErrorText.h"

#include "rummy/comm/RummyCommManager.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/models/RummyModelParser.h"

#include "cardGames/contests/ContestModelParser.h"
#include "cardGames/endGame/EndGameExtraData.h"
#include "cardGames/missions/Mission.h"
#include "common/base/GZipCompressor.h"
#include "common/services/LoggerController.h"

using namespace rummy;
using namespace cardGames;
using engine::data::Json;
using rummy::RummyModelParser;

class RummyModelParserTest : public WorldTest {
protected:
    std::shared_ptr<Contest> AddContest(int id)
    {
        auto contest = std::make_shared<Contest>();
        contest->id = id;
        m_models->contestList->SetContests({contest});
        return contest;
    }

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
    EXPECT_EQ(wild->worldId, "1");

    const auto rummy51 = RummyModelParser::ParseRummyMatch(
        Json::Parse(R"({"tId":"4","gId":"G","sGVt":"R","cap":90,"sSTs":[{"td":20,"mr":1.5}]})"));
    EXPECT_EQ(rummy51->gameType, GameType::Contract);
    EXPECT_EQ(rummy51->variant, Variant::Kalooki51);
    EXPECT_EQ(rummy51->starsMultipliers, std::vector{1.5f});
    EXPECT_FALSE(rummy51->IsStarsMatch());
    EXPECT_EQ(rummy51->coins4PointsCap, 0);
    EXPECT_TRUE(Logged("wrong win type for table parsed. using points instead"));

    EXPECT_EQ(ErrorText([] { RummyModelParser::ParseRummyMatch(Json::Object()); }), "JSON: tId is missing");
}

TEST_F(RummyModelParserTest, NamesRoomsByTheirPlace)
{
    const auto worlds = RummyModelParser::ParseLobbyRooms(
        Json::Parse(R"({"rms":[{"wId":"9","nme":"Classic","tbs":[{},{},{},{}]},{}]})"));
    ASSERT_EQ(worlds.size(), 2u);
    EXPECT_EQ(worlds[0]->id + worlds[0]->name + std::to_string(worlds[0]->index), "9Classic0");
    EXPECT_EQ(worlds[1]->id + worlds[1]->name + std::to_string(worlds[1]->index), "222");
    EXPECT_EQ(dynamic_cast<const RummyWorld&>(*worlds[0]).pages.size(), 4u);
}

TEST_F(RummyModelParserTest, FakeStarsDataInventsLevelsAndLimitsPages)
{
    engine::SceneObject::Make("Comm")->Add<RummyCommManager>()->fakeStarsData = true;
    const auto worlds = RummyModelParser::ParseLobbyRooms(
        Json::Parse(R"({"rms":[{},{"tbs":[{"tes":[{"tId":7,"sSTs":[{"td":5,"mr":9}]}]},{},{},{}]}]})"));
    const auto& second = dynamic_cast<const RummyWorld&>(*worlds.at(1));
    EXPECT_EQ(second.pages.size(), 3u);
    EXPECT_EQ(second.GetSingleMatches().at(0)->starsThresholds, (std::vector{20, 40}));
    EXPECT_EQ(second.GetSingleMatches().at(0)->starsMultipliers, (std::vector{1.f, 2.f}));
}

TEST_F(RummyModelParserTest, ReadsASingleWorld)
{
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
        filter.playingVariants = variants;
        filter.playingSubVariants = subVariants;
        EXPECT_EQ(RummyModelParser::HandleVariants(filter), variantNames);
        EXPECT_EQ(RummyModelParser::HandleSubVariants(filter), subVariantNames);
    }
}

TEST_F(RummyModelParserTest, ReadsTheEndOfAMatch)
{
    const auto contest = AddContest(3);
    m_models->user = std::make_shared<RummyUser>();
    m_models->user->SetLevel(4, 100, 0, false);
    const engine::Owner listener;
    std::vector<int> levels;
    RummyModelParser::LevelUp.Add(&listener, [&](int level) { levels.push_back(level); });

    const auto end = RummyModelParser::ParseEndGameExtraData(Json::Parse(R"({"cBe":5000000000,"xPt":30,
        "rGs":[{"gTe":"C","quy":300}],"cGs":9,"lUp":{"lel":5,"xTd":200,"bAd":{"cGs":70}},"pSMRe":1,
        "chs":[{"mId":"1"}],"ims":{"bPe":{"ver":"2"}},"mLBs":[{"ctId":3,"pLs":[{"uky":1,"pts":2}]}]})"));
    EXPECT_EQ(end.newCoinsBalance, 5'000'000'000);
    EXPECT_EQ(end.coinsPayout, 300);
    EXPECT_EQ(end.levelData->levelBonus->goodsList->CoinsValue(), 70);
    EXPECT_TRUE(end.isPenaltyGreaterThanBalance);
    EXPECT_EQ(end.missionUpdate->challengeEndGameDataList.size(), 1u);
    EXPECT_EQ(end.cashier->cashierVersion, "2");
    EXPECT_EQ(end.contest, contest);
    EXPECT_EQ(contest->contestPlayersMiniLeaderboardRank.size(), 1u);
    RummyModelParser::ParseLevelData(Json::Parse(R"({"lel":4})"));
    EXPECT_EQ(levels, std::vector{5});

    const auto nothing = RummyModelParser::ParseEndGameExtraData(nullptr);
    EXPECT_EQ(nothing.newCoinsBalance, -1) << "no balance is not a balance of 0";
    EXPECT_FALSE(nothing.levelData || nothing.missionUpdate || nothing.cashier || nothing.contest);
    EXPECT_EQ(RummyModelParser::ParseEndGameExtraData(Json::Parse(R"({"cGs":300})")).coinsPayout, 300);

    const auto partial = RummyModelParser::ParseEndGameExtraData(Json::Parse(R"({"cBe":7,"rGs":[5],
        "lUp":{"bAd":{"rGs":[5]}},"chs":[{"rGs":[5]}],"ims":{"bPe":{"pks":[5]}},
        "mLBs":[{"ctId":3,"pLs":[{"pts":"x"}]}]})"));
    EXPECT_EQ(partial.newCoinsBalance, 7);
    EXPECT_TRUE(partial.imsGoodsList->IsEmpty());
    EXPECT_FALSE(partial.levelData || partial.missionUpdate);
    EXPECT_TRUE(partial.cashier->cashierPackages.empty());
    EXPECT_EQ(contest->contestPlayersMiniLeaderboardRank.size(), 1u) << "the old leaderboard stays";
}

TEST_F(RummyModelParserTest, ReportsOddBalances)
{
    engine::SceneObject::Make("Log")->Add<common::LoggerController>();
    const auto match = std::make_shared<RummySitAndGoMatch>();
    match->buyIn = 1000;
    m_models->activeMatch = std::make_shared<RummyActiveMatch>(match);
    const struct {
        const char* data;
        int64_t coinsBefore;
        std::string_view reason;
    } cases[] = {
        {R"({})", 0, "did not have the key 'cBe'"},
        {R"({"cBe":0})", 4000, "lost at least 4 times the buy-in"},
        {R"({"cBe":0})", 3999, ""},
        {R"({"cBe":1})", 4000, ""},
    };
    for (const auto& [data, coinsBefore, reason] : cases) {
        m_console.clear();
        m_models->lastProgress.coins = coinsBefore;
        RummyModelParser::ParseEndGameExtraData(Json::Parse(data));
        EXPECT_EQ(Logged("game ended and"), !reason.empty()) << data << coinsBefore;
        EXPECT_TRUE(Logged(reason)) << data;
    }
}

TEST_F(RummyModelParserTest, ReadsWhatComesPackedWithAMatch)
{
    using common::GZipCompressor;
    const auto contest = AddContest(3);
    EXPECT_EQ(ContestModelParser::HandleContests(GZipCompressor::CompressString(R"({"mLBs":[{"ctId":3}]})")),
              contest);
    EXPECT_EQ(RummyModelParser::GetVoucherID(GZipCompressor::CompressString(R"({"vId":"v1"})")), "v1");
    for (const std::string nothing : {"", "R", "{}"}) {
        EXPECT_FALSE(ContestModelParser::HandleContests(nothing));
        EXPECT_FALSE(RummyModelParser::GetVoucherID(nothing));
    }
}
