/*
 * Feeds encoded server messages to the game server manager and checks what the player would
 * notice. The scene loader, the recorded notices and the manager's own events write into one
 * string, so a single comparison covers what happened and in which order. Messages go straight to
 * the commands manager, and no socket is opened. What an answer leads to depends on the current
 * scene and the state of the match, which the tests set beforehand.
 */
#include "rummy/comm/RummyGameServerManager.h"

#include "rummy/match/MatchGate.h"
#include "rummy/match/MatchServices.h"

#include "common/services/SettingsTest.h"
#include "common/startup/BaseAsyncSceneLoader.h"
#include "engine/data/Format.h"
#include "engine/scene/Members.h"
#include "support/RecordedNotices.h"

using common::BaseAsyncSceneLoader;
using common::Decoder;
using engine::data::Format;
using rummy::RummyGameServerManager;
using Scene = BaseAsyncSceneLoader::ActiveScene;

namespace gameServerManagerTest {

// Takes the place of the real scene loader. It notes the way to the lobby and runs the action at
// once, so whatever waits for the lobby follows in the same call.
class Scenes final : public BaseAsyncSceneLoader {
    COMPONENT(Scenes)

public:
    void LoadLobbyScene(Action action, bool) override
    {
        events += "lobby ";
        action();
    }
    void LoadGameScene(Action) override {}

    std::string events;
};
REGISTER_COMPONENT(Scenes)

class RummyGameServerManagerTest : public SettingsTest {
protected:
    RummyGameServerManagerTest()
    {
        m_server->OnStatsDataArrived.Add(m_server.Get(), [this](const auto& stats) {
            // An empty text still leaves its blank: CI{0,3} gives status 3, no xp, no text and no
            // balance, hence "3 0  0 " with two spaces in the middle.
            Events() += Format("{0} {1} {2} {3} ", stats.status, stats.xp, stats.stats, stats.balance);
        });
        m_server->OnRematchAnswer.Add(m_server.Get(), [this](int seat, bool accepts) {
            Events() += Format("{0} {1} ", seat, accepts ? "again" : "no more");
        });
        m_models->table = std::make_shared<rummy::RummyTable>();
        m_models->table->serverToLocalPos = 1;
    }

    std::string& Events() { return m_scenes->events; }

    template <class Part>
    static engine::Ref<Part> Make()
    {
        return engine::SceneObject::Make("part")->Add<Part>();
    }

    // Members are built in the order of their declaration, and m_notices takes a reference to the
    // string inside m_scenes, so m_scenes has to come first.
    engine::Ref<Scenes> m_scenes = Make<Scenes>();
    RecordedNotices m_notices{Events()};
    engine::Ref<rummy::RummyModelManager> m_models = Make<rummy::RummyModelManager>();
    engine::Ref<RummyGameServerManager> m_server = Make<RummyGameServerManager>();
};

TEST_F(RummyGameServerManagerTest, TellsWhatTheServerAnswers)
{
    // One message and the log it must leave in each of the two scenes. E5, for example, leads from
    // the table to the lobby before the notice, while E7 only gives its notice.
    struct Case {
        const char* message;
        const char* atTable;
        const char* inLobby;
    };
    // The match decides which answers still count.
    const auto match = engine::SceneObject::Make("match");
    match->Add<rummy::GameController>();
    match->Add<rummy::MatchSearch>();
    match->Add<rummy::MatchEnding>();
    match->Add<rummy::Reconnection>();
    match->Add<rummy::MatchGate>();
    const auto popups = Make<rummy::RummyPopupManager>();
    // Each finds its queue open, whatever came before.
    const Case cases[] = {
        {"C1{4,60}", "", "60 coins missing "},
        {"C1{4}", "", ""},
        {"C1{9}", "", ""},
        {"CI{0,0,7,12.5,100,packed,3000000000}", "0 12 packed 3000000000 ", "0 12 packed 3000000000 "},
        {"CI{0,3}", "3 0  0 ", "3 0  0 "},
        {"CE{0,W,1}", "1 again ", ""},
        {"CE{0,N,0}", "0 no more ", ""},
        {"CE{1}", "0 no more ", ""}, // The request is refused.
        {"E5", "lobby SessionTimeOut ", "SessionTimeOut "},
        {"E7", "SGDFullMaintenance ", "SGDFullMaintenance "},
        {"E9", "lobby S2SErrorDisconnected ", "S2SErrorDisconnected "},
    };
    for (const Case& each : cases) {
        for (const Scene scene : {Scene::Game, Scene::Lobby}) {
            m_scenes->currentScene = scene;
            // Scene and progress are set together so that they agree: a match is being played at
            // the table, and there is none in the lobby.
            rummy::Game().progress =
                scene == Scene::Game ? rummy::MatchProgress::Playing : rummy::MatchProgress::None;
            m_server->GetCommandsManager().ExecuteCommand(Decoder::Decode(each.message));
            // The exchange empties the log even when the comparison fails, so one wrong answer
            // does not spoil the cases after it.
            EXPECT_EQ(std::exchange(Events(), ""), scene == Scene::Game ? each.atTable : each.inLobby)
                << each.message;
        }
    }
}

TEST_F(RummyGameServerManagerTest, TellsOfALostSessionWhileTheTableIsBeingLaid)
{
    m_scenes->currentScene = Scene::Game;
    // With the scene still loading, the same E5 that leads to the lobby from a finished table
    // gives only the notice.
    m_scenes->isLoading = true;
    m_server->GetCommandsManager().ExecuteCommand(Decoder::Decode("E5"));
    EXPECT_EQ(Events(), "SessionTimeOut ");
}

TEST_F(RummyGameServerManagerTest, RemembersTheMatchInWhichThePlayerStillSits)
{
    // The second answer names 8 but no game, and it must not replace the 7 and 4711 remembered
    // from the first.
    for (const char* answer : {"C1{2,7,4711}", "C1{2,8}"})
        m_server->GetCommandsManager().ExecuteCommand(Decoder::Decode(answer));
    EXPECT_EQ(m_models->lastTableID, "7");
    EXPECT_EQ(m_models->lastGameID, "4711");
}

}
