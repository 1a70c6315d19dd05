/*
 * Parses a reply about the piggy bank and follows it through time, a finished match and a
 * cooldown. The fill decides which range of goods applies, and the clock decides whether the boost
 * is active. Set changes the shared reply itself, so tests undo a change or work on a copy.
 */
#include "engine/WorldTest.h"

#include "cardGames/piggy/PiggyModelParser.h"

using namespace cardGames;
using cardGames::PiggyModelParser;
using engine::data::Json;

class PiggyModelParserTest : public WorldTest {
protected:
    Json m_reply = Json::Parse(R"({"cBe":600,"iCs":100,"cap":1100,"cMr":2,"cMSDe":60,"cMEDe":120,"cOt":"4.99",
        "cRLt":[[10,20],[50]],"pPId":3,"pGDt":[{"mPe":0,"mXPe":49},
        {"mPe":50,"mXPe":99,"pGs":{"gILt":[{"gTe":"PH","quy":1}]}}]})");
};

TEST_F(PiggyModelParserTest, ReadsThePiggyBank)
{
    const auto piggy = PiggyModelParser::ParseUserPiggyData(m_reply);
    // The fill is measured above the initial coins: (600 - 100) / (1100 - 100) is 50 percent,
    // which falls into the second range, 50 to 99.
    EXPECT_EQ(piggy->GetPiggyFillPercentage(), 50);
    EXPECT_EQ(piggy->GetGoods(), piggy->goodsRanges.at(1).goods);
    EXPECT_EQ(piggy->GetGoods()->CoinsValue(), 600);
    EXPECT_TRUE(piggy->GetGoods()->HasNonCoinsItems());
    EXPECT_TRUE(piggy->ShowCapacityReminder());

    EXPECT_EQ(PiggyModelParser::ParseUserPiggyData(m_reply.Set("pSe", 9))->piggyState, PiggyState::Cooldown);
    // Puts the state back, since the line above left the cooldown in m_reply.
    m_reply.Set("pSe", 0);

    EXPECT_FALSE(piggy->IsBoostActive());
    // The boost runs from second 60 to second 120: it is active after 61 seconds and over after
    // 121.
    m_world.Run(61);
    EXPECT_TRUE(piggy->IsBoostActive());
    m_world.Run(60);
    EXPECT_FALSE(piggy->IsBoostActive());
    m_reply.Set("cMSDe", 0);
    // The copy keeps eDe out of m_reply. The bank ends after 30 seconds, before the 120 of the
    // boost, so the boost's end is moved forward.
    const auto sleepsSoon = PiggyModelParser::ParseUserPiggyData(Json(m_reply).Set("eDe", 30));
    EXPECT_EQ(sleepsSoon->coinsMultiplierEndDate, sleepsSoon->endDate) << "the offer ends with the bank";
    // The time window has begun, but a multiplier of 1 is no boost.
    EXPECT_FALSE(
        PiggyModelParser::ParseUserPiggyData(m_reply.Set("cMr", 1).Set("cMSDe", 0))->IsBoostActive());
}

TEST_F(PiggyModelParserTest, FillsItAfterAMatch)
{
    const auto piggy = PiggyModelParser::ParseUserPiggyData(m_reply);
    int delta = 0;
    const engine::Owner listener;
    piggy->OnPiggyUpdated.Add(&listener, [&](int coins) { delta = coins; });
    const auto full =
        PiggyModelParser::ParseEndGamePiggyData(Json::Parse(R"({"pCDa":500,"pTCs":1100,"pSe":1})"));
    // The result is true when this match filled the bank; the same data again gives false. At 100
    // percent the fill is above the last range, which ends at 99.
    EXPECT_TRUE(piggy->UpdateAfterMatch(full));
    EXPECT_EQ(delta, 500);
    EXPECT_FALSE(piggy->UpdateAfterMatch(full)) << "it was full before";
    EXPECT_EQ(piggy->GetGoods()->CoinsValue(), 1100) << "above all ranges there are only coins";

    piggy->OverrideToCooldownStateWhileRefreshing();
    EXPECT_EQ(piggy->piggyState, PiggyState::Cooldown);
    EXPECT_TRUE(piggy->GetGoods()->IsEmpty());
    EXPECT_FALSE(piggy->ShowCapacityReminder());
}
