/*
 * Runs JSON replies through the parsers for missions, bonuses, paytables and contests, including
 * text that has to be refused with an exact error. The contest test also goes through the models:
 * parsed lists are stored in the contest list, and a mini leaderboard is then parsed for a contest
 * that is already there. The last test skips the parsers and follows the jackpot of one contest as
 * new values arrive.
 */
#include "cardGames/models/TestModels.h"
#include "engine/WorldTest.h"
#include "support/ErrorText.h"

#include "cardGames/models/CardGamesModelParser.h"
#include "cardGames/rewards/CardGamesBonusModelParser.h"

using namespace cardGames;
using cardGames::CardGamesBonusModelParser;
using engine::data::Json;
using Parser = cardGames::CardGamesModelParser;

class CardGamesModelParserTest : public WorldTest {
protected:
    // The contest test reaches the contest list and the signed-in player through this object.
    engine::Ref<testModels::Models> models = engine::SceneObject::Make("Models")->Add<testModels::Models>();
};

TEST_F(CardGamesModelParserTest, ReadsMissions)
{
    // The mission has three challenges and the first one's thresholds are 4 and 8, so the two game
    // counts checked below differ: 3 for the mission and 4 for that challenge.
    const auto mission = Parser::ParseMission(Json::Parse(R"({"mId":5,"mSs":"A","mTe":5,"cCId":2,
        "gLt":[{"gTe":"AC","quy":10}],
        "chs":[{"cSs":"L","uCPs":5,"bOr":"M","cBr":"s","thd":[4,8],"gLt":[{"gTe":"AC","quy":10}]},
               {"cSs":"C","uCPs":5,"bOr":"N","cBr":"S"}, {"cSs":"X","bOr":"E"}]})"));
    EXPECT_EQ(mission->m_mission_id, "5");
    EXPECT_EQ(mission->Status(), MissionStatus::Awarded);
    EXPECT_EQ(mission->Active_challenge_index(), 1);
    EXPECT_EQ(mission->goodsList->m_additionalCoins.at(0).m_n_games, 3) << "one for each challenge";

    // One row for each challenge. Progress 5 is dropped for the locked challenge and kept for the
    // completed one, and an upper case "S" is needed for super.
    const struct {
        ChallengeStatus status;
        int progress;
        BetOperator betOperator;
        bool isSuper;
    } challenges[] = {
        {ChallengeStatus::Locked, 0, BetOperator::Max, false},
        {ChallengeStatus::Completed, 5, BetOperator::Min, true},
        {ChallengeStatus::Uninitialized, 0, BetOperator::Exact, false},
    };
    ASSERT_EQ(mission->GetNumChallenges(), 3);
    for (int i = 0; i < 3; ++i) {
        const auto challenge = mission->GetChallenge(i);
        EXPECT_EQ(challenge->m_status, challenges[i].status) << i;
        EXPECT_EQ(challenge->m_progress, challenges[i].progress) << i;
        EXPECT_EQ(challenge->m_bet_operator, challenges[i].betOperator) << i;
        EXPECT_EQ(challenge->m_super, challenges[i].isSuper) << i;
    }
    EXPECT_EQ(mission->GetChallenge(0)->m_goodsList->m_additionalCoins.at(0).m_n_games, 4);
}

TEST_F(CardGamesModelParserTest, ReadsTheProgressOfMissions)
{
    // The first entry gives its mission id as text, and the second has just a status. Both are
    // kept, in the order of the reply.
    const auto update = Parser::ParseMissionUpdate(Json::Parse(
        R"([{"mId":"7","oId":2,"sts":"C","rGs":[{"gTe":"C","eDa":{"oc":1,"ac":50}}]}, {"sts":"I"}])"));
    ASSERT_EQ(update.ChallengeEndGameDataList.size(), 2u);
    EXPECT_EQ(update.ChallengeEndGameDataList[0].MissionId, "7");
    EXPECT_TRUE(update.ChallengeEndGameDataList[0].Goodslist->m_additionalCoins.at(0).m_isValueSet);
    EXPECT_EQ(update.ChallengeEndGameDataList[1].ChallengeStatus, ChallengeStatus::InProgress);
    EXPECT_TRUE(Parser::ParseMissionUpdate(nullptr).ChallengeEndGameDataList.empty());
}

TEST_F(CardGamesModelParserTest, ReadsBonuses)
{
    using Amounts = std::vector<int64_t>;
    // An absent value means that no bonus comes out at all, while an empty list means a bonus
    // without coins. cGs may be one number or a list, and type 5 without it still gives a single
    // 0. Where rGs is present its amount wins, so the fifth case gives 7 and not 300.
    const struct {
        const char* bonus;
        std::optional<Amounts> coins;
    } cases[] = {
        {R"({"bTe":5,"cGs":500})", Amounts{500}},
        {R"({"bTe":5,"cGs":[100,200]})", Amounts{100, 200}},
        {R"({"bTe":5})", Amounts{0}},
        {R"({"bTe":11,"cGs":[300]})", Amounts{300}},
        {R"({"bTe":11,"cGs":[300],"rGs":[{"gTe":"C","quy":7}]})", Amounts{7}},
        {R"({"bTe":12,"cGs":[1,2]})", Amounts{1, 2}},
        {R"({"bTe":20})", Amounts{}},
        {R"({"bTe":6})", {}},
        {R"({"bTe":999})", {}},
    };
    for (const auto& [json, coins] : cases) {
        const auto bonus = CardGamesBonusModelParser::ParseBonus(Json::Parse(json));
        // Types 6 and 999 have to give null; the checks inside the block would otherwise use an
        // empty pointer.
        ASSERT_EQ(bool(bonus), coins.has_value()) << json;
        if (bonus) {
            EXPECT_EQ(bonus->iMSGoodsList->m_coins, *coins) << json;
            EXPECT_EQ(int(bonus->Type()), Json::Parse(json)["bTe"].Int());
        }
    }

    // The second inviter has no avatar data but is still listed under the id 6.
    const auto invite = CardGamesBonusModelParser::ParseBonus(Json::Parse(
        R"({"bTe":10,"iEd":2,"eUD":[{"uky":5,"avr":{"n":"Ann","d":"1|0|0|||||||"}},{"uky":6}]})"));
    const auto& inviters = dynamic_cast<const common::InviteBonus&>(*invite).m_inviters;
    EXPECT_FALSE(invite->isEntitled);
    ASSERT_EQ(inviters.size(), 2u);
    EXPECT_EQ(inviters[0]->Nickname(), "Ann");
    EXPECT_EQ(inviters[1]->m_user_id, 6);
}

TEST_F(CardGamesModelParserTest, ReadsPaytables)
{
    // Places may be written with or without spaces around the dash. The keys of num_pl are numbers
    // of players, and the length of each array tells how many of the places get a prize.
    const auto paytable = Parser::ParsePaytable(Json::Parse(R"({"pOId":3,"place":["1","2-3","4 - 10"],
        "num_pl":{"1-5":[0.7,0.3],"6-10":[0.5,0.3,0.2],"3":[],"10+":[1]}})"));
    // The columns are flattened into one text so that a single comparison covers order, ranges and
    // the mark of the last line, written as "!".
    std::string columns;
    for (const auto& column : paytable.m_columns) {
        columns += std::to_string(column.m_minPlayers) + ".." + std::to_string(column.m_maxPlayers) + ":";
        for (const auto& line : column.m_lines)
            columns += " " + std::to_string(line.m_minRank) + "-" + std::to_string(line.m_maxRank) +
                       (line.m_isLast ? "!" : "");
        columns += "; ";
    }
    // "1-5" is widened down to 0, and its two prizes use the first two places. "3" has no prizes
    // and so no lines, and "10+" is stored as -1 at both ends.
    EXPECT_EQ(columns, "0..5: 1-1 2-3!; 6..10: 1-1 2-3 4-10!; 3..3:; -1..-1: 1-1!; ");

    // The first input has a place that is not a number. The second has two prizes for a single
    // place.
    for (const auto& [json, error] :
         {std::pair(R"({"place":["1-x"]})", R"("1-x" is no range)"),
          {R"({"place":["1"],"num_pl":{"1":[1,2]}})", "a paytable with more prizes than places"}})
        EXPECT_EQ(ErrorText([&, &json = json] { Parser::ParsePaytable(Json::Parse(json)); }), error);
}

TEST_F(CardGamesModelParserTest, ReadsContests)
{
    const Json lists = Json::Parse(R"({"cOd":[{"ctId":1,"tPPl":5}],
        "fUe":[{"ctId":2,"tPPl":900,"pTPPl":700}], "oGg":[{"ctId":3,"tPPl":900,"pTPPl":700,"iSl":"1"}]})");
    // The rank is stored before any contest is known and must survive both calls of SetContests.
    models->m_contestList->GetActiveContest(3).m_startGameRank = 8;
    models->m_contestList->SetContests(Parser::ParseContests(lists));
    // Setting the lists a second time must not duplicate contests or lose what is remembered about
    // them.
    models->m_contestList->SetContests(Parser::ParseContests(lists));

    std::string contests;
    for (const auto& contest : models->m_contestList->AllContests())
        contests += std::to_string(contest->m_id) + ":" +
                    std::to_string(contest->m_contest_jackpot.m_prev_value) + " ";
    // The contests of oGg come first, then fUe, then cOd. Contest 3 starts from its previous pool
    // of 700, whereas contest 2 starts from 900 although it names a previous pool too, and contest
    // 1 has just its 5.
    EXPECT_EQ(contests, "3:700 2:900 1:5 ");
    EXPECT_EQ(models->m_contestList->GetActiveContest(3).m_startGameRank, 8);
    EXPECT_TRUE(models->m_contestList->GetContestByID(3)->m_tableFilterData->m_specialOnly);

    // The player has to be set before parsing, because isMe is found by comparing the ids in the
    // leaderboard with this 55.
    models->m_user = std::make_shared<testModels::Player>(55);
    const auto contest = Parser::ParseMiniLeaderBoard(Json::Parse(R"({"ctId":3,
        "pLs":[{"uky":55,"rak":4,"pts":"5000000000"},{"uky":-4,"pts":1}],"tOp3":[{"uky":9,"pts":0}]})"));
    ASSERT_TRUE(contest);
    const auto& players = contest->m_contest_players_mini_leaderboard_rank;
    ASSERT_EQ(players.size(), 2u);
    EXPECT_TRUE(players[0].m_isMe && !players[1].m_isMe);
    // The points arrive as text and are too large for 32 bits.
    EXPECT_EQ(players[0].m_points, 5'000'000'000);
    EXPECT_TRUE(players[1].m_avatar_data);
    EXPECT_EQ(contest->m_contest_players_mini_leaderboard_top3.at(0).m_id, 9);
    // Contest 8 was in none of the lists, so there is nothing to attach a leaderboard to.
    EXPECT_FALSE(Parser::ParseMiniLeaderBoard(Json::Parse(R"({"ctId":8})")));
    // Text is accepted for points if it is a number, as above; other text raises an error that
    // names the field.
    EXPECT_EQ(ErrorText([] { Parser::ParseContestPlayers(Json::Parse(R"([{"pts":"many"}])")); }),
              "JSON: pts is text, which does not fit here");
}

TEST_F(CardGamesModelParserTest, CountsThePoolOfAContestUp)
{
    Contest contest;
    contest.m_contest_jackpot.InitContestJackpot(300, 400);
    int updates = 0;
    const engine::Owner listener;
    contest.OnContestDynamicDataUpdated.Add(&listener, [&] { ++updates; });
    // The former value 400 becomes the previous one and 500 the current pool, so a display can
    // count from 400 to 500. One call raises one notice, though pool and rank both change.
    contest.UpdateDynamicData(500, 2, 30);
    EXPECT_EQ(contest.m_contest_jackpot.m_prev_value, 400);
    EXPECT_EQ(contest.PoolPrize(), 500);
    EXPECT_EQ(contest.m_rank, 2);
    EXPECT_EQ(updates, 1);
}
