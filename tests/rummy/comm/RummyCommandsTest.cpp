/*
 * Checks the JSON of the stats requests and how their replies are read, without a connection. An
 * empty first argument asks for the player by id, and a level takes the place of the id.
 */
#include "rummy/comm/RummyCommands.h"

using engine::data::Json;
using rummy::RummyCommands;

TEST(RummyCommandsTest, AskForAPlayerOrForSomebodyOfALevel)
{
    rummy::RummySitAndGoMatch match;
    match.id = "7";
    match.buyIn = 100;
    EXPECT_EQ(RummyCommands::RequestUserStats({}, 123, match).request.requestData.Write(),
              R"({"uky":123,"tId":"7","bIn":100})");
    const auto query = RummyCommands::RequestUserStats(4, 123, match);
    EXPECT_EQ(query.request.requestData.Write(), R"({"lel":4,"tId":"7","bIn":100})");

    const auto beginner = query.read(Json::Parse(R"({"uSs":null,"lel":1,"cBe":3000000000})"));
    EXPECT_EQ(beginner.userStats->roundsPlayed, 0);
    // Three billion does not fit into 32 bits, so the balance must stay a 64-bit number all the
    // way.
    EXPECT_EQ(beginner.coinsBalance, 3'000'000'000);
    EXPECT_LT(query.read(Json::Parse(R"({"lel":1})")).coinsBalance, 0)
        << "not told, so the player has the same";
}
