#include "cardGames/contests/ContestModelParser.h"

#include "cardGames/contests/ContestCommands.h"
#include "engine/WorldTest.h"
#include "support/ErrorText.h"
#include "support/TestModels.h"

using namespace cardGames;
using engine::data::Json;

class ContestModelParserTest : public WorldTest {
protected:
    engine::Ref<testModels::Models> models = engine::SceneObject::Make("Models")->Add<testModels::Models>();
};

TEST_F(ContestModelParserTest, ReadsPaytables)
{
    const auto paytable =
        ContestModelParser::ParsePaytable(Json::Parse(R"({"pOId":3,"place":["1","2-3","4 - 10"],
        "num_pl":{"1-5":[0.7,0.3],"6-10":[0.5,0.3,0.2],"3":[],"10+":[1]}})"));
    std::string columns;
    for (const auto& column : paytable.m_columns) {
        columns += std::to_string(column.m_minPlayers) + ".." + std::to_string(column.m_maxPlayers) + ":";
        for (const auto& line : column.m_lines)
            columns += " " + std::to_string(line.m_minRank) + "-" + std::to_string(line.m_maxRank) +
                       (line.m_isLast ? "!" : "");
        columns += "; ";
    }
    EXPECT_EQ(columns, "0..5: 1-1 2-3!; 6..10: 1-1 2-3 4-10!; 3..3:; -1..-1: 1-1!; ");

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
    models->m_contestList->GetActiveContest(3).m_startGameRank = 8;
    models->m_contestList->SetContests(ContestModelParser::ParseContests(lists));
    models->m_contestList->SetContests(ContestModelParser::ParseContests(lists));

    std::string contests;
    for (const auto& contest : models->m_contestList->AllContests())
        contests += std::to_string(contest->m_id) + ":" +
                    std::to_string(contest->m_contest_jackpot.m_prev_value) + " ";
    EXPECT_EQ(contests, "3:700 2:900 1:5 ");
    EXPECT_EQ(models->m_contestList->GetActiveContest(3).m_startGameRank, 8);
    EXPECT_TRUE(models->m_contestList->GetContestByID(3)->m_tableFilterData->m_specialOnly);

    models->m_user = std::make_shared<testModels::Player>(55);
    const auto contest = ContestModelParser::ParseMiniLeaderBoard(Json::Parse(R"({"ctId":3,
        "pLs":[{"uky":55,"rak":4,"pts":"5000000000"},{"uky":-4,"pts":1}],"tOp3":[{"uky":9,"pts":0}]})"));
    ASSERT_TRUE(contest);
    const auto& players = contest->m_contest_players_mini_leaderboard_rank;
    ASSERT_EQ(players.size(), 2u);
    EXPECT_TRUE(players[0].m_isMe && !players[1].m_isMe);
    EXPECT_EQ(players[0].m_points, 5'000'000'000);
    EXPECT_TRUE(players[1].m_avatar_data);
    EXPECT_EQ(contest->m_contest_players_mini_leaderboard_top3.at(0).m_id, 9);
    EXPECT_FALSE(ContestModelParser::ParseMiniLeaderBoard(Json::Parse(R"({"ctId":8})")));
    EXPECT_EQ(ErrorText([] { ContestModelParser::ParseContestPlayers(Json::Parse(R"([{"pts":"many"}])")); }),
              "JSON: pts is text, which does not fit here");
}

TEST_F(ContestModelParserTest, CountsThePoolOfAContestUp)
{
    Contest contest;
    contest.m_contest_jackpot.InitContestJackpot(300, 400);
    int updates = 0;
    const engine::Owner listener;
    contest.OnContestDynamicDataUpdated.Add(&listener, [&] { ++updates; });
    contest.UpdateDynamicData(500, 2, 30);
    EXPECT_EQ(contest.m_contest_jackpot.m_prev_value, 400);
    EXPECT_EQ(contest.PoolPrize(), 500);
    EXPECT_EQ(contest.m_rank, 2);
    EXPECT_EQ(updates, 1);
}

TEST_F(ContestModelParserTest, WhatMakesNoSenseIsNoAnswer)
{
    const auto ask = [](bool success, const char* reply) {
        std::string answer = "none";
        const engine::Owner owner;
        const auto request = ContestCommands::GetContestsPaytable(5).Then(&owner, [&](const auto& paytable) {
            answer = paytable ? std::to_string(paytable->contestPaytable.m_id) : "nothing";
        });
        request.OnResponse(
            {success ? common::RequestEnd::Succeeded : common::RequestEnd::Refused, Json::Parse(reply)});
        return answer;
    };
    EXPECT_EQ(ask(true, R"({"pOTs":[{"pOId":5,"place":["1"],"num_pl":{"1-5":[1]}}]})"), "5");
    EXPECT_EQ(ask(true, R"({"pOTs":[{"pOId":5,"place":[],"num_pl":{"1-5":[1]}}]})"), "nothing");
    EXPECT_EQ(ask(false, R"({"eNr":1})"), "nothing");
}
