/*
 * Drives the mission controller through the lobby's login events and through parsed end-of-match
 * updates, then reads the outcome from its model. Signing in takes two steps in a fixed order:
 * LoginAnswered carries the reply with the missions or prizes, and SignedIn follows. Expiry is
 * tested by stepping the world's clock. Where the last viewed progress matters, a state controller
 * supplies the id of the player it is kept for.
 */
#include "cardGames/missions/MissionController.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/missions/MissionModelParser.h"
#include "cardGames/services/CardGamesStateController.h"
#include "engine/WorldTest.h"
#include "support/TestModels.h"

using namespace cardGames;
using engine::data::Json;

class MissionControllerTest : public WorldTest {
protected:
    // Takes just the array of missions and wraps it under "msns", as the login reply carries it.
    void SignIn(const char* missions)
    {
        LobbyLife::LoginAnswered.Raise(Json::Object({{"msns", Json::Parse(missions)}}));
        LobbyLife::SignedIn.Raise(false);
    }
    void Update(const char* update)
    {
        m_controller->UpdateMissionEndGame(MissionModelParser::ParseMissionUpdate(Json::Parse(update)));
    }
    // The index counts from 0 while oId in the JSON counts from 1, so oId 2 is ChallengeAt(1).
    // Mission 1 must exist, since its pointer is used unchecked.
    std::shared_ptr<Challenge> ChallengeAt(int index)
    {
        return m_controller->model.GetMission(1)->GetChallenge(index);
    }

    Ref<testModels::Models> m_models = engine::SceneObject::Make("Models")->Add<testModels::Models>();
    Ref<MissionController> m_controller = engine::SceneObject::Make("Missions")->Add<MissionController>();
};

TEST_F(MissionControllerTest, AMatchAdvancesOneChallengeAndOpensTheNext)
{
    SignIn(R"([{"mId":1,"mTe":1,"eDIl":60,"chs":[
        {"oId":1,"cSs":"I","thd":[2],"pre":70,"cBr":"S"},{"oId":2,"cSs":"L","thd":[3]},{"oId":3,"cSs":"C","thd":[4]}]}])");
    EXPECT_EQ(m_controller->model.GetMission(1)->ActiveChallengeIndex(), 0);
    // The update carries neither the prize nor the super mark. Both come from the sign-in and have
    // to survive it, while progress 2 meets the threshold of 2 and challenge 2 changes from locked
    // to in progress.
    Update(R"([{"mId":1,"mTe":1,"mSs":"I","oId":1,"uCPs":2,"sts":"C"}])");
    EXPECT_TRUE(ChallengeAt(0)->super);
    EXPECT_EQ(ChallengeAt(0)->TotalProgress(), 2);
    EXPECT_EQ(ChallengeAt(0)->prize, 70);
    EXPECT_EQ(m_controller->model.DailyMissionChallenges()[0], ChallengeAt(0));
    EXPECT_EQ(m_controller->LastAdvancedChallenge(), ChallengeAt(0));
    EXPECT_EQ(ChallengeAt(1)->status, ChallengeStatus::InProgress);
    EXPECT_EQ(m_controller->model.GetMission(1)->ActiveChallengeIndex(), 1);

    // Challenge 3 was already completed at sign-in, so finishing challenge 2 must not set it back
    // to in progress.
    Update(R"([{"mId":1,"mTe":1,"mSs":"C","oId":2,"uCPs":3,"sts":"C"}])");
    EXPECT_EQ(ChallengeAt(2)->status, ChallengeStatus::Completed) << "what is done is not opened again";
    EXPECT_EQ(m_controller->model.GetMission(1)->Status(), MissionStatus::Completed);
}

TEST_F(MissionControllerTest, AnUpdateForAnotherMissionChangesNothing)
{
    SignIn(R"([{"mId":1,"mTe":1,"eDIl":60,"chs":[{"oId":1,"cSs":"I","thd":[2]}]}])");
    // Each update misses in one respect: an unknown mission, the wrong type for mission 1, a
    // challenge after the last one, and number 0, which lies before the first.
    for (const char* update : {R"([{"mId":7,"mTe":1,"oId":1,"uCPs":2,"sts":"C"}])",
                               R"([{"mId":1,"mTe":5,"oId":1,"uCPs":2,"sts":"C"}])",
                               R"([{"mId":1,"mTe":1,"oId":2,"uCPs":2,"sts":"C"}])",
                               R"([{"mId":1,"mTe":1,"oId":0,"uCPs":2,"sts":"C"}])"}) {
        // The log is emptied so that each update has to produce its own message.
        m_console.clear();
        Update(update);
        EXPECT_EQ(ChallengeAt(0)->progress, 0) << update;
        EXPECT_TRUE(Logged("a challenge that the player does not have")) << update;
    }
}

TEST_F(MissionControllerTest, AMissionExpiresUnlessItIsFinished)
{
    // The event is raised in both cases, but just the mission in progress changes its status; an
    // awarded one stays awarded.
    for (const auto& [letter, status] :
         {std::pair("I", MissionStatus::Expired), {"A", MissionStatus::Awarded}}) {
        SignIn(
            engine::data::Format(R"([{{"mId":1,"mTe":1,"mSs":"{0}","eDIl":60,"chs":[]}}])", letter).c_str());
        int expired = 0;
        engine::Owner listener;
        m_controller->DailyMissionExpired.Add(&listener, [&] { ++expired; });
        // The mission has 60 seconds: after 59 nothing has happened, and after 61 the event has
        // come exactly once.
        m_world.Run(59);
        EXPECT_EQ(expired, 0);
        m_world.Run(2);
        EXPECT_EQ(expired, 1);
        EXPECT_EQ(m_controller->model.GetMission(1)->Status(), status);
    }
}

TEST_F(MissionControllerTest, ThePrizesOfDailyMissionsWaitOnTheirBoardAlone)
{
    // Both missions bring a prize, but the one of type 1 is never offered as a claim: mission 2 is
    // returned first, and once it is removed nothing is left.
    const char* prizes = R"({"mAGs":[{"mId":1,"mTe":1,"gLt":[{"gTe":"C","quy":500}]},
                                     {"mId":2,"mTe":5,"gLt":[{"gTe":"C","quy":900}]}]})";
    LobbyLife::LoginAnswered.Raise(Json::Parse(prizes));
    LobbyLife::SignedIn.Raise(false);
    EXPECT_EQ(m_controller->GetMissionClaim().missionId, 2);
    m_controller->RemoveMissionClaim(2);
    EXPECT_FALSE(m_controller->HasMissionToClaim());
}

TEST_F(MissionControllerTest, EachPlayerOfADeviceHasSeenTheirOwnProgress)
{
    const auto state = engine::SceneObject::Make("State")->Add<CardGamesStateController>();
    const auto shown = [this] {
        return m_controller->GetLastViewedAdHocMission(*m_controller->GetAdHocMission())
            ->GetChallenge(0)
            ->progress;
    };
    SignIn(R"([{"mId":1,"mTe":3,"eDIl":60,"chs":[{"oId":1,"cSs":"I","thd":[5],"uCPs":4}]}])");
    // Player 11 views the mission at progress 4. For player 12 the same mission counts as unseen,
    // so the viewed copy starts at 0.
    state->SetUserId(11);
    m_controller->SetLastViewedAdHocMission(*m_controller->GetAdHocMission());
    EXPECT_EQ(shown(), 4);
    state->SetUserId(12);
    EXPECT_EQ(shown(), 0);
}

TEST_F(MissionControllerTest, AMissionThatRunsOnceMoreIsNew)
{
    engine::SceneObject::Make("State")->Add<CardGamesStateController>()->SetUserId(11);
    SignIn(R"([{"mId":1,"mTe":5,"mSs":"A","eDIl":60,"chs":[{"oId":1,"cSs":"A","thd":[5],"uCPs":5}]}])");
    m_controller->SetLastViewedAdHocMission(*m_controller->GetAdHocMission());
    // The mission returns with the same id after it was viewed as awarded with 5 of 5. The viewed
    // copy must not bring back the old status, or the new run would look finished.
    SignIn(R"([{"mId":1,"mTe":5,"mSs":"I","eDIl":60,"chs":[{"oId":1,"cSs":"I","thd":[5],"uCPs":0}]}])");
    const auto seen = m_controller->GetLastViewedAdHocMission(*m_controller->GetAdHocMission());
    EXPECT_EQ(seen->Status(), MissionStatus::InProgress);
    EXPECT_EQ(seen->GetChallenge(0)->status, ChallengeStatus::InProgress);
}
