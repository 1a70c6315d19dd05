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
        contest->m_id = id;
        models->m_contestList->SetContests({contest});
        return contest;
    }

    engine::Ref<RummyModelManager> models = engine::SceneObject::Make("Models")->Add<RummyModelManager>();
};

TEST_F(RummyModelParserTest, ReadsTables)
{
    const auto wild = RummyModelParser::ParseRummyMatch(
        Json::Parse(R"({"tId":7,"gId":"G","gVt":"O","sGVt":"W","wTe":"B","c4Ps":5,"cap":90,"pPs":20})"));
    EXPECT_EQ(wild->Variant, Variant::Oklahoma);
    EXPECT_EQ(wild->SubVariant, SubVariant::C4P);
    EXPECT_EQ(wild->WinType, WinType::Both);
    EXPECT_EQ(wild->Coins4PointsCap, 90);
    EXPECT_EQ(wild->world_id, "1");

    const auto rummy51 = RummyModelParser::ParseRummyMatch(
        Json::Parse(R"({"tId":"4","gId":"G","sGVt":"R","cap":90,"sSTs":[{"td":20,"mr":1.5}]})"));
    EXPECT_EQ(rummy51->GameType, GameType::Contract);
    EXPECT_EQ(rummy51->Variant, Variant::Kalooki51);
    EXPECT_EQ(rummy51->StarsMultipliers, std::vector{1.5f});
    EXPECT_FALSE(rummy51->IsStarsMatch());
    EXPECT_EQ(rummy51->Coins4PointsCap, 0);
    EXPECT_TRUE(Logged("wrong win type for table parsed. using points instead"));

    EXPECT_EQ(ErrorText([] { RummyModelParser::ParseRummyMatch(Json::Object()); }), "JSON: tId is missing");
}

TEST_F(RummyModelParserTest, NamesRoomsByTheirPlace)
{
    const auto worlds = RummyModelParser::ParseLobbyRooms(
        Json::Parse(R"({"rms":[{"wId":"9","nme":"Classic","tbs":[{},{},{},{}]},{}]})"));
    ASSERT_EQ(worlds.size(), 2u);
    EXPECT_EQ(worlds[0]->m_id + worlds[0]->m_name + std::to_string(worlds[0]->m_index), "9Classic0");
    EXPECT_EQ(worlds[1]->m_id + worlds[1]->m_name + std::to_string(worlds[1]->m_index), "222");
    EXPECT_EQ(dynamic_cast<const RummyWorld&>(*worlds[0]).Pages.size(), 4u);
}

TEST_F(RummyModelParserTest, FakeStarsDataInventsLevelsAndLimitsPages)
{
    engine::SceneObject::Make("Comm")->Add<RummyCommManager>()->fakeStarsData = true;
    const auto worlds = RummyModelParser::ParseLobbyRooms(
        Json::Parse(R"({"rms":[{},{"tbs":[{"tes":[{"tId":7,"sSTs":[{"td":5,"mr":9}]}]},{},{},{}]}]})"));
    const auto& second = dynamic_cast<const RummyWorld&>(*worlds.at(1));
    EXPECT_EQ(second.Pages.size(), 3u);
    EXPECT_EQ(second.GetSingleMatches().at(0)->StarsThresholds, (std::vector{20, 40}));
    EXPECT_EQ(second.GetSingleMatches().at(0)->StarsMultipliers, (std::vector{1.f, 2.f}));
}

TEST_F(RummyModelParserTest, ReadsASingleWorld)
{
    const auto world =
        RummyModelParser::ParseWorld(Json::Parse(R"({"wId":"3","wNe":"Fell","pAe":[{"tes":[{"tId":7}]}]})"));
    EXPECT_EQ(world->m_name, "Fell");
    EXPECT_EQ(world->GetSingleMatches().at(0)->world_id, "3");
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
        EXPECT_EQ(played.GinGamesPlayed, gin) << player;
        EXPECT_EQ(played.ContractGamesPlayed, contract) << player;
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
         {SubVariant::C4P, SubVariant::C4P_2, SubVariant::C4P_3},
         "Oklahoma, Gin Only and 7 Go",
         "Go Wild, Go Wilder and Go Wildest"},
        {{Variant::Regular, Variant::Jokers}, {SubVariant::Regular}, "Regular, Jokers", ""},
    };
    for (const auto& [variants, subVariants, variantNames, subVariantNames] : cases) {
        RummyTableFilterData filter;
        filter.m_playingVariants = variants;
        filter.m_playingSubVariants = subVariants;
        EXPECT_EQ(RummyModelParser::HandleVariants(filter), variantNames);
        EXPECT_EQ(RummyModelParser::HandleSubVariants(filter), subVariantNames);
    }
}

TEST_F(RummyModelParserTest, ReadsTheEndOfAMatch)
{
    const auto contest = AddContest(3);
    models->m_user = std::make_shared<RummyUser>();
    models->m_user->SetLevel(4, 100, 0, false);
    const engine::Owner listener;
    std::vector<int> levels;
    RummyModelParser::LevelUp.Add(&listener, [&](int level) { levels.push_back(level); });

    const auto end = RummyModelParser::ParseEndGameExtraData(Json::Parse(R"({"cBe":5000000000,"xPt":30,
        "rGs":[{"gTe":"C","quy":300}],"cGs":9,"lUp":{"lel":5,"xTd":200,"bAd":{"cGs":70}},"pSMRe":1,
        "chs":[{"mId":"1"}],"ims":{"bPe":{"ver":"2"}},"mLBs":[{"ctId":3,"pLs":[{"uky":1,"pts":2}]}]})"));
    EXPECT_EQ(end.m_newCoinsBalance, 5'000'000'000);
    EXPECT_EQ(end.m_coinsPayout, 300);
    EXPECT_EQ(end.m_levelData->levelBonus->goodsList->CoinsValue(), 70);
    EXPECT_TRUE(end.m_isPenaltyGreaterThanBalance);
    EXPECT_EQ(end.m_missionUpdate->ChallengeEndGameDataList.size(), 1u);
    EXPECT_EQ(end.m_cashier->CashierVersion, "2");
    EXPECT_EQ(end.m_contest, contest);
    EXPECT_EQ(contest->m_contest_players_mini_leaderboard_rank.size(), 1u);
    RummyModelParser::ParseLevelData(Json::Parse(R"({"lel":4})"));
    EXPECT_EQ(levels, std::vector{5});

    const auto nothing = RummyModelParser::ParseEndGameExtraData(nullptr);
    EXPECT_EQ(nothing.m_newCoinsBalance, -1) << "no balance is not a balance of 0";
    EXPECT_FALSE(nothing.m_levelData || nothing.m_missionUpdate || nothing.m_cashier || nothing.m_contest);
    EXPECT_EQ(RummyModelParser::ParseEndGameExtraData(Json::Parse(R"({"cGs":300})")).m_coinsPayout, 300);

    const auto partial = RummyModelParser::ParseEndGameExtraData(Json::Parse(R"({"cBe":7,"rGs":[5],
        "lUp":{"bAd":{"rGs":[5]}},"chs":[{"rGs":[5]}],"ims":{"bPe":{"pks":[5]}},
        "mLBs":[{"ctId":3,"pLs":[{"pts":"x"}]}]})"));
    EXPECT_EQ(partial.m_newCoinsBalance, 7);
    EXPECT_TRUE(partial.m_imsgoodsList->IsEmpty());
    EXPECT_FALSE(partial.m_levelData || partial.m_missionUpdate);
    EXPECT_TRUE(partial.m_cashier->m_cashier_packages.empty());
    EXPECT_EQ(contest->m_contest_players_mini_leaderboard_rank.size(), 1u) << "the old leaderboard stays";
}

TEST_F(RummyModelParserTest, ReportsOddBalances)
{
    engine::SceneObject::Make("Log")->Add<common::LoggerController>();
    const auto match = std::make_shared<RummySitAndGoMatch>();
    match->m_buy_in = 1000;
    models->m_active_match = std::make_shared<RummyActiveMatch>(match);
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
        console.clear();
        models->m_last_progress.Coins = coinsBefore;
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
