/*
 * Feeds JSON as the server sends it to ContestModelParser and compares the resulting models,
 * partly by flattening them into one string. Paytables, contest lists and standings are covered,
 * each with input that cannot be read. ParseContests produces the contests, ContestsList keeps
 * them, and ParseStandings then looks a contest up in that list and fills its leaderboards, so the
 * list has to be set first. The last test goes through a command's response handler instead of
 * calling the parser directly.
 */
#include "cardGames/contests/ContestModelParser.h"

#include "cardGames/contests/ContestCommands.h"
#include "engine/WorldTest.h"
#include "support/ErrorText.h"
#include "support/TestModels.h"

using namespace cardGames;
using engine::data::Json;

class ContestModelParserTest : public WorldTest {
protected:
    engine::Ref<testModels::Models> m_models = engine::SceneObject::Make("Models")->Add<testModels::Models>();
};

TEST_F(ContestModelParserTest, ReadsPaytables)
{
    // The prizes of a column are paired with the places from the front, and the last pair is
    // marked: "1-5" has two prizes and gets 1-1 and 2-3!. Its lower bound of 1 is stored as 0. A
    // single number such as "3" is both bounds, an open "10+" becomes -1..-1, and a column without
    // prizes has no lines.
    const auto paytable =
        ContestModelParser::ParsePaytable(Json::Parse(R"({"pOId":3,"place":["1","2-3","4 - 10"],
        "num_pl":{"1-5":[0.7,0.3],"6-10":[0.5,0.3,0.2],"3":[],"10+":[1]}})"));
    std::string columns;
    for (const auto& column : paytable.columns) {
        columns += std::to_string(column.minPlayers) + ".." + std::to_string(column.maxPlayers) + ":";
        for (const auto& line : column.lines)
            columns += " " + std::to_string(line.minRank) + "-" + std::to_string(line.maxRank) +
                       (line.isLast ? "!" : "");
        columns += "; ";
    }
    EXPECT_EQ(columns, "0..5: 1-1 2-3!; 6..10: 1-1 2-3 4-10!; 3..3:; -1..-1: 1-1!; ");

    // The first element is written as a std::pair to fix the type of the list. In the second row
    // one place faces two prizes, which is refused, while fewer prizes than places are fine.
    for (const auto& [json, error] :
         {std::pair(R"({"place":["1-x"]})", R"("1-x" is no range)"),
          {R"({"place":["1"],"num_pl":{"1":[1,2]}})", "a paytable with more prizes than places"}})
        EXPECT_EQ(ErrorText([&, &json = json] { ContestModelParser::ParsePaytable(Json::Parse(json)); }),
                  error);
}

TEST_F(ContestModelParserTest, ReadsContests)
{
    const Json lists = Json::Parse(R"({"cOd":[{"ctId":1,"tPPl":5}],
        "fUe":[{"ctId":2,"tPPl":900,"pTPPl":700}], "oGg":[{"ctId":3,"tPPl":900,"pTPPl":700,"iSl":"1"}]})");
    ContestsList list;
    // Set before any contest is known, and must still be 8 after the lists have been set twice.
    list.GetActiveContest(3).startGameRank = 8;
    list.SetContests(ContestModelParser::ParseContests(lists));
    // Setting the same contests again must not double them.
    list.SetContests(ContestModelParser::ParseContests(lists));

    std::string contests;
    for (const auto& contest : list.AllContests())
        contests +=
            std::to_string(contest->id) + ":" + std::to_string(contest->contestJackpot.prevValue) + " ";
    // The order is oGg, fUe, cOd, not that of the JSON. Contests 2 and 3 have the same amounts,
    // but only the one in oGg starts from pTPPl, 700; contest 2 starts from its total of 900.
    EXPECT_EQ(contests, "3:700 2:900 1:5 ");
    EXPECT_EQ(list.GetActiveContest(3).startGameRank, 8);
    EXPECT_TRUE(list.GetContestByID(3)->tableFilterData->specialOnly);
    EXPECT_TRUE(ContestModelParser::ParseContests(Json::Object()).empty());

    // Must be set before the standings are parsed, since isMe comes from comparing each uky with
    // this id.
    m_models->user = std::make_shared<testModels::Player>(55);
    const auto contest = ContestModelParser::ParseStandings(
        Json::Parse(R"({"mLBs":[{"ctId":3,"pLs":[{"uky":55,"rak":4,"pts":"5000000000"},{"uky":-4,"pts":1}],
                        "tOp3":[{"uky":9,"pts":0}]}]})"),
        list);
    ASSERT_TRUE(contest);
    // Here the unreadable points do not reach the caller as an error, whereas ParseContestPlayers
    // at the end of the test throws. The reference taken below would show one player if the board
    // had been replaced.
    ContestModelParser::ParseStandings(Json::Parse(R"({"mLBs":[{"ctId":3,"pLs":[{"pts":"x"}]}]})"), list);
    const auto& players = contest->contestPlayersMiniLeaderboardRank;
    ASSERT_EQ(players.size(), 2u) << "the old leaderboard stays if the new one can't be read";
    EXPECT_TRUE(players[0].isMe && !players[1].isMe);
    // The points came as text and are too large for 32 bits.
    EXPECT_EQ(players[0].points, 5'000'000'000);
    EXPECT_TRUE(players[1].avatarData);
    EXPECT_EQ(contest->contestPlayersMiniLeaderboardTop3.at(0).id, 9);
    for (const char* nothing : {R"({"mLBs":[{"ctId":8}]})", "{}"})
        EXPECT_FALSE(ContestModelParser::ParseStandings(Json::Parse(nothing), list));
    EXPECT_EQ(ErrorText([] { ContestModelParser::ParseContestPlayers(Json::Parse(R"([{"pts":"many"}])")); }),
              "JSON: pts is text, which does not fit here");
}

TEST_F(ContestModelParserTest, CountsThePoolOfAContestUp)
{
    Contest contest;
    contest.contestJackpot.InitContestJackpot(300, 400);
    int updates = 0;
    const engine::Owner listener;
    contest.OnContestDynamicDataUpdated.Add(&listener, [&] { ++updates; });
    contest.UpdateDynamicData(500, 2, 30);
    // The update moves the pool from 400 to 500 and keeps 400 as the value to count up from.
    EXPECT_EQ(contest.contestJackpot.prevValue, 400);
    EXPECT_EQ(contest.PoolPrize(), 500);
    EXPECT_EQ(contest.rank, 2);
    EXPECT_EQ(updates, 1);
}

TEST_F(ContestModelParserTest, WhatMakesNoSenseIsNoAnswer)
{
    // Calls the response handler directly, so the answer is there at once and no server is needed.
    // A result of "none" would mean that the callback never ran, which differs from "nothing", an
    // answer without a paytable.
    const auto ask = [](bool success, const char* reply) {
        std::string answer = "none";
        const engine::Owner owner;
        const auto request = ContestCommands::GetContestsPaytable(5).Then(&owner, [&](const auto& paytable) {
            answer = paytable ? std::to_string(paytable->contestPaytable.id) : "nothing";
        });
        request.onResponse(
            {success ? common::RequestEnd::Succeeded : common::RequestEnd::Refused, Json::Parse(reply)});
        return answer;
    };
    EXPECT_EQ(ask(true, R"({"pOTs":[{"pOId":5,"place":["1"],"num_pl":{"1-5":[1]}}]})"), "5");
    // One prize without a place is a parse error, and it ends in the same empty answer as the
    // refused request below.
    EXPECT_EQ(ask(true, R"({"pOTs":[{"pOId":5,"place":[],"num_pl":{"1-5":[1]}}]})"), "nothing");
    EXPECT_EQ(ask(false, R"({"eNr":1})"), "nothing");
}
