/*
 * Feeds QuestModelParser with JSON and checks the quests, match results and awards it builds.
 * QuestJson gives a complete quest, and the tests replace single fields of it to see what the
 * parser accepts. A quest that cannot be read is left out of the list without harming its
 * neighbours, whereas awards need a parsed quest beside the reply.
 */
#include "engine/WorldTest.h"

#include "cardGames/quests/QuestModelParser.h"

using namespace cardGames;
using engine::data::Json;

class QuestModelParserTest : public WorldTest {
protected:
    // Of three stages, with a prize of 10, 20 and 30 coins.
    static Json QuestJson()
    {
        Json prizes;
        for (const int coins : {10, 20, 30}) {
            const Json entry = Json::Object({{"gTe", "C"}, {"quy", coins}});
            prizes.Add(Json::Object({{"gILt", Json::Array({entry})}}));
        }
        // The same prizes go under three keys, with one entry for each of the nSs stages; changing
        // nSs alone breaks that match.
        return Json::Parse(R"({"qId":9,"nSs":3,"qCTe":"I","cSDa":{"cSNm":2,"sDp":100,"cDp":150.9,"tDp":200},
            "cMDa":{"fAr":2.7,"eDe":99999999999},"cQSDa":[{"sId":1,"sTe":"A"}],"tIDs":["4",7],"sDTs":[100,200,300],
            "uIGQDa":[{"dFr":{"min":500},"bgDt":{"bId":3,"qty":2}}]})")
            .Set("gLt", prizes)
            .Set("mGLt", prizes)
            .Set("sGLt", prizes);
    }
};

TEST_F(QuestModelParserTest, PutsTheCurrentStageAmongTheStages)
{
    const auto quest = QuestModelParser::ParseQuest(QuestJson());
    ASSERT_EQ(quest->stages.size(), 3u);
    EXPECT_EQ(quest->stages[1], quest->currentStageData);
    // cSNm counts from one, so 2 becomes index 1.
    EXPECT_EQ(quest->currStageIndex, 1);
    // 150.9 is a little over half way from 100 to 200, and the fraction of 50.9 is dropped.
    EXPECT_EQ(quest->stages[1]->StageProgressPercent(), 50);
    EXPECT_EQ(quest->stages[2]->StageProgressPercent(), 100) << "only the current stage has points";
    EXPECT_EQ(quest->stages[2]->secondaryImsGoodsList->CoinsValue(), 30);
    EXPECT_EQ(quest->questVersion, QuestVersion::Boost);
    EXPECT_EQ(quest->completedStages.at(0).stageState, QuestStageState::Awarded);
    EXPECT_EQ(quest->tableIds, (std::vector{4, 7}));
    EXPECT_EQ(quest->questBoostDefilterList.at(0).tableFilterData->minBuyIn, 500);
}

TEST_F(QuestModelParserTest, LeavesOutAQuestThatCannotBeRead)
{
    // Three prizes do not cover four stages, so the middle quest is dropped and the two around it
    // stay.
    const auto list =
        QuestModelParser::ParseQuestsData(Json::Array({QuestJson(), QuestJson().Set("nSs", 4), QuestJson()}));
    EXPECT_EQ(list.size(), 2u);
    EXPECT_TRUE(Logged("a quest without a prize for each stage"));
    EXPECT_TRUE(QuestModelParser::ParseQuestsData(Json::Array({QuestJson().Set("nSs", 0)})).empty());
    EXPECT_TRUE(QuestModelParser::ParseQuestsData({}).empty());
    EXPECT_TRUE(QuestModelParser::ParseQuestsData(Json::Array({QuestJson().Set("cSDa", {})})).empty());
    // An empty cSDa is accepted once sTe is 2, the value that the end of a match reads as
    // Complete.
    const Json complete = QuestJson().Set("sTe", 2).Set("cSDa", {});
    EXPECT_EQ(QuestModelParser::ParseQuestsData(Json::Array({complete})).size(), 1u)
        << "has prizes to collect";
}

TEST_F(QuestModelParserTest, ReadsAMatchsEnd)
{
    EXPECT_TRUE(QuestModelParser::ParseEndGameQuestData(Json::Parse(R"({"tBe":5})")).completedStages.empty());
    const auto end = QuestModelParser::ParseEndGameQuestData(Json::Parse(
        R"({"qId":9,"tBe":5000000000,"sDa":{"cSNm":2},"sTe":2,"gLt":[{"gILt":[{"gTe":"C","quy":7}]}]})"));
    // 5,000,000,000 does not fit in 32 bits, so the balance needs a wider type.
    EXPECT_EQ(end.newBalance, 5'000'000'000);
    EXPECT_EQ(end.stageData.currStageNumber, 2);
    EXPECT_EQ(end.state, QuestState::Complete);
    EXPECT_EQ(end.imsGoodsList->CoinsValue(), 7);
}

TEST_F(QuestModelParserTest, AwardsWithTheMomentumOfTheActiveQuest)
{
    const Json reply = Json::Parse(R"({"qDADa":[{"bId":1,"tNm":3}]})");
    const auto awards =
        QuestModelParser::ParseQuestForGame(reply, *QuestModelParser::ParseQuest(QuestJson()));
    ASSERT_EQ(awards.size(), 1u);
    // The reply holds just 1 and 3, so the 2 has to come from the quest passed along with it.
    EXPECT_EQ(awards[0].momentum, 2);
    EXPECT_EQ(awards[0].turnNumber, 3);
}
