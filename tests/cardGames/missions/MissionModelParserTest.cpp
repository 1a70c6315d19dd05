/*
 * Feeds short JSON replies to the mission parser and to the reader of a mission command, and
 * checks the missions, updates and prizes that come out. Missing fields, unknown letters and null
 * are covered along with ordinary input. The fixture puts a models object into the world before
 * each test.
 */
#include "cardGames/missions/MissionModelParser.h"

#include "cardGames/missions/MissionCommands.h"
#include "engine/WorldTest.h"
#include "support/TestModels.h"

using namespace cardGames;
using engine::data::Json;

class MissionModelParserTest : public WorldTest {
protected:
    engine::Ref<testModels::Models> m_models = engine::SceneObject::Make("Models")->Add<testModels::Models>();
};

TEST_F(MissionModelParserTest, ReadsMissions)
{
    // Four challenges cover the letters for locked and completed, an unknown letter, and an entry
    // with hardly any fields. With cCId 2 the active index is expected to be 1.
    const auto mission = MissionModelParser::ParseMission(Json::Parse(R"({"mId":5,"mSs":"A","mTe":5,"cCId":2,
        "gLt":[{"gTe":"AC","quy":10}],
        "chs":[{"cSs":"L","uCPs":5,"bet":9,"bOr":"M","cBr":"s","thd":[4,8],"gLt":[{"gTe":"AC","quy":10}]},
               {"cSs":"C","uCPs":5,"bet":9,"bOr":"N","cBr":"S"}, {"cSs":"X","bet":9,"bOr":"E"},
               {"cSs":"X"}]})"));
    EXPECT_EQ(mission->missionId, "5");
    EXPECT_EQ(mission->Status(), MissionStatus::Awarded);
    EXPECT_EQ(mission->ActiveChallengeIndex(), 1);
    EXPECT_EQ(mission->goodsList->additionalCoins.at(0).nGames, 4) << "one for each challenge";

    // One row for each challenge above. The locked one reports progress 0 although the reply says
    // 5, a lower case "s" does not make a challenge super, and a missing bOr gives Min.
    const struct {
        ChallengeStatus status;
        int progress;
        BetOperator betOperator;
        bool isSuper;
    } challenges[] = {
        {ChallengeStatus::Locked, 0, BetOperator::Max, false},
        {ChallengeStatus::Completed, 5, BetOperator::Min, true},
        {ChallengeStatus::Uninitialized, 0, BetOperator::Exact, false},
        {ChallengeStatus::Uninitialized, 0, BetOperator::Min, false}, // every table counts
    };
    ASSERT_EQ(mission->GetNumChallenges(), 4);
    for (int i = 0; i < 4; ++i) {
        const auto challenge = mission->GetChallenge(i);
        EXPECT_EQ(challenge->status, challenges[i].status) << i;
        EXPECT_EQ(challenge->progress, challenges[i].progress) << i;
        EXPECT_EQ(challenge->betOperator, challenges[i].betOperator) << i;
        EXPECT_EQ(challenge->super, challenges[i].isSuper) << i;
    }
    // This 4 belongs to a challenge with the thresholds 4 and 8. It merely equals the mission's
    // own 4, which counts challenges.
    EXPECT_EQ(mission->GetChallenge(0)->goodsList->additionalCoins.at(0).nGames, 4);
}

TEST_F(MissionModelParserTest, ReadsTheProgressOfMissions)
{
    // Here the mission id is text, while it was a number above; both end up as text. The second
    // entry has nothing but a status and is still kept.
    const auto update = MissionModelParser::ParseMissionUpdate(Json::Parse(
        R"([{"mId":"7","oId":2,"sts":"C","rGs":[{"gTe":"C","eDa":{"oc":1,"ac":50}}]}, {"sts":"I"}])"));
    ASSERT_EQ(update.challengeEndGameDataList.size(), 2u);
    EXPECT_EQ(update.challengeEndGameDataList[0].missionId, "7");
    EXPECT_TRUE(update.challengeEndGameDataList[0].goodsList->additionalCoins.at(0).isValueSet);
    EXPECT_EQ(update.challengeEndGameDataList[1].challengeStatus, ChallengeStatus::InProgress);
    EXPECT_TRUE(MissionModelParser::ParseMissionUpdate(nullptr).challengeEndGameDataList.empty());
}

TEST_F(MissionModelParserTest, PrizesArriveWithoutMissions)
{
    // The prize of 0 coins adds nothing to the 50, and a null date gives -1 even though nMDIl is
    // present.
    const auto reply = MissionCommands::GetChallengesMission(false).read(Json::Parse(
        R"({"msns":[],"mAGs":[{"mId":4,"gLt":[{"gTe":"C","quy":0},{"gTe":"C","quy":50}]}],"nMDe":null,"nMDIl":9})"));
    ASSERT_EQ(reply.missionsToClaim.size(), 1u);
    EXPECT_EQ(reply.missionsToClaim[0].missionPrize->CoinsValue(), 50);
    EXPECT_EQ(reply.nextMissionDate, -1);
}
