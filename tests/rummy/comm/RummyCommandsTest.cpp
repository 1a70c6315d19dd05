#include "rummy/comm/RummyCommands.h"

using engine::data::Json;
using rummy::RummyCommands;

TEST(RummyCommandsTest, AskForAPlayerOrForSomebodyOfALevel)
{
    rummy::RummySitAndGoMatch match;
    match.m_id = "7";
    match.m_buy_in = 100;
    EXPECT_EQ(RummyCommands::RequestUserStats({}, 123, match).RequestData.Write(),
              R"({"uky":123,"tId":"7","bIn":100})");
    const auto query = RummyCommands::RequestUserStats(4, 123, match);
    EXPECT_EQ(query.RequestData.Write(), R"({"lel":4,"tId":"7","bIn":100})");

    const auto beginner = query.Read(Json::Parse(R"({"uSs":null,"lel":1,"cBe":3000000000})"));
    EXPECT_EQ(beginner.user_stats->RoundsPlayed, 0);
    EXPECT_EQ(beginner.coins_balance, 3'000'000'000);
}
