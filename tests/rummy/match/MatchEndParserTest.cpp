/*
 * Checks how MatchEndParser turns the JSON at the end of a match into a balance, a payout, level
 * data and a cashier, and which balances it reports in the log. The parser also relies on the
 * shared RummyModelManager: the user's level decides about LevelUp, and the active match's buy-in
 * and the last known coins decide whether a loss is odd. Unreadable parts must be dropped without
 * spoiling the rest.
 */
#include "rummy/match/MatchEndParser.h"

#include "common/services/LoggerController.h"
#include "engine/WorldTest.h"
#include "rummy/match/MatchEnding.h"
#include "rummy/models/RummyModelManager.h"

using namespace rummy;
using engine::data::Json;

class MatchEndParserTest : public WorldTest {
protected:
    engine::Ref<RummyModelManager> m_models = engine::SceneObject::Make("Models")->Add<RummyModelManager>();
};

TEST_F(MatchEndParserTest, ReadsTheEndOfAMatch)
{
    m_models->user = std::make_shared<RummyUser>();
    m_models->user->SetLevel(4, 100, 0, false);
    const engine::Owner listener;
    std::vector<int> levels;
    MatchEndParser::LevelUp.Add(&listener, [&](int level) { levels.push_back(level); });

    const auto end = MatchEndParser::ParseEndGameExtraData(Json::Parse(R"({"cBe":5000000000,"xPt":30,
        "rGs":[{"gTe":"C","quy":300}],"cGs":9,"lUp":{"lel":5,"xTd":200,"bAd":{"cGs":70}},"pSMRe":1,
        "chs":[{"mId":"1"}],"ims":{"bPe":{"ver":"2"}}})"));
    // The balance is larger than 32 bits can hold.
    EXPECT_EQ(end.newCoinsBalance, 5'000'000'000);
    // The coins among the "rGs" goods win over the 9 in "cGs". Where those goods are missing or
    // hold no coins, as in the loop below, "cGs" is used.
    EXPECT_EQ(end.coinsPayout, 300);
    EXPECT_EQ(end.levelData->levelBonus->goodsList->CoinsValue(), 70);
    EXPECT_TRUE(end.isPenaltyGreaterThanBalance);
    EXPECT_EQ(end.message["chs"].Count(), 1u) << "for the features";
    EXPECT_EQ(end.cashier->cashierVersion, "2");
    // Level 4 is no step up for this player, so the list keeps just the 5 from the match.
    MatchEndParser::ParseLevelData(Json::Parse(R"({"lel":4})"));
    EXPECT_EQ(levels, std::vector{5});

    const auto nothing = MatchEndParser::ParseEndGameExtraData(nullptr);
    EXPECT_EQ(nothing.newCoinsBalance, -1) << "no balance is not a balance of 0";
    EXPECT_FALSE(nothing.levelData || nothing.cashier);
    for (const char* data : {R"({"cGs":300})", R"({"cGs":300,"rGs":[{"gTe":"G","quy":5}]})"})
        EXPECT_EQ(MatchEndParser::ParseEndGameExtraData(Json::Parse(data)).coinsPayout, 300) << data;

    // Each 5 stands where an object belongs. The lists come out empty, and level data without a
    // "lel" is dropped as a whole.
    const auto partial = MatchEndParser::ParseEndGameExtraData(Json::Parse(R"({"cBe":7,"rGs":[5],
        "lUp":{"bAd":{"rGs":[5]}},"ims":{"bPe":{"pks":[5]}}})"));
    EXPECT_EQ(partial.newCoinsBalance, 7);
    EXPECT_TRUE(partial.imsGoodsList->IsEmpty());
    EXPECT_FALSE(partial.levelData);
    EXPECT_TRUE(partial.cashier->cashierPackages.empty());
}

TEST_F(MatchEndParserTest, ReportsOddBalances)
{
    engine::SceneObject::Make("Log")->Add<common::LoggerController>();
    const auto match = std::make_shared<RummySitAndGoMatch>();
    match->buyIn = 1000;
    m_models->activeMatch = std::make_shared<RummyActiveMatch>(match);
    // With a buy-in of 1000 the limit is a loss of 4000. Going from 4000 to 0 reaches it, while
    // 3999 to 0 and 4000 to 1 both lose 3999 and stay unreported.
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
        // Without this, the message of an earlier case would count for the next one.
        m_console.clear();
        m_models->lastProgress.coins = coinsBefore;
        MatchEndParser::ParseEndGameExtraData(Json::Parse(data));
        EXPECT_EQ(Logged("game ended and"), !reason.empty()) << data << coinsBefore;
        EXPECT_TRUE(Logged(reason)) << data;
    }

    // The same loss of 4000 is not reported when the round ended by hitting the wall or by
    // disconnection.
    engine::SceneObject::Make("Ending")->Add<MatchEnding>()->roundEndedByHittingTheWallOrOnDisconnection =
        true;
    m_console.clear();
    m_models->lastProgress.coins = 4000;
    MatchEndParser::ParseEndGameExtraData(Json::Parse(R"({"cBe":0})"));
    EXPECT_FALSE(Logged("game ended and"));
}
