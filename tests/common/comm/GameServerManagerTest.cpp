#include "common/comm/GameServerManager.h"

#include "common/base/Deployment.h"
#include "common/services/LoggerController.h"
#include "common/services/SettingsTest.h"
#include "support/LoopbackServer.h"
#include "support/RecordedNotices.h"

using namespace std::literals;
using common::Command;
using common::GameServerManager;
using common::MMessage;
using common::SimpleParam;
using engine::net::LoopbackPeer;
using engine::net::LoopbackServer;

namespace {

class GameServerManagerTest : public SettingsTest {
protected:
    GameServerManagerTest()
    {
        TellPort();
        manager = engine::SceneObject::Make("server")->Add<GameServerManager>();
        manager->Commands_manager().RegisterCommand("M1", common::QueueTypes::None,
                                                    [this](const MMessage&) { ++marks; });
        manager->SlowConnection_Event.Add(manager.Get(), [this] { events += "slow "; });
        manager->Socket_Reconnected_Event.Add(manager.Get(), [this] { events += "back "; });
        manager->Socket_Disconnected_Event.Add(manager.Get(),
                                               [this](bool trying) { events += trying ? "lost " : "over "; });
    }

    void TellPort()
    {
        common::Deployment::Current().gameHost = "127.0.0.1";
        common::Deployment::Current().gamePort = server->Port();
    }

    // Game time does not advance meanwhile.
    void WaitUntil(const std::function<bool()>& test) { ASSERT_TRUE(RunUntil(test, 0)); }

    void Connect()
    {
        manager->Connect([this](bool success) { events += success ? "yes " : "no "; });
        Accept();
    }
    void Accept()
    {
        peer.emplace(server->Accept());
        WaitUntil([this] { return manager->m_connected; });
    }

    std::string ReadMessage()
    {
        const std::string length = peer->Read(2);
        return length.size() < 2 ? "" : peer->Read(size_t(uint8_t(length[0]) << 8 | uint8_t(length[1])));
    }
    // The game has taken all messages when this returns.
    void Write(std::initializer_list<std::string_view> messages)
    {
        std::string stream;
        for (std::string_view message : messages)
            stream += std::string{char(message.size() >> 8), char(message.size())} + std::string(message);
        peer->Write(stream + "\0\2M1"s);
        WaitUntil([this, expected = marks + 1] { return marks == expected; });
    }

    std::optional<LoopbackServer> server{std::in_place};
    std::optional<LoopbackPeer> peer;
    engine::Ref<GameServerManager> manager;
    std::string events;
    int marks = 0;
};

TEST_F(GameServerManagerTest, AsksEachSecondWhetherTheServerIsThere)
{
    Connect();
    EXPECT_EQ(events, "yes ");
    for (int second = 0; second < 10; second++) {
        EXPECT_EQ(ReadMessage(), "XX{}");
        Write({"XX{}"});
        world.Run(1.01);
    }
    EXPECT_EQ(ReadMessage(), "XX{}");
    world.Run(4.5); // late, but still there
    Write({"XX"});
    world.Run(1);
    EXPECT_EQ(ReadMessage(), "XX{}");
    EXPECT_EQ(events, "yes slow slow ");
}

TEST_F(GameServerManagerTest, FindsASilentServerAgain)
{
    Connect();
    world.Run(7.1);
    EXPECT_EQ(events, "yes slow slow slow lost ") << "and it is being looked for";
    Accept();
    Write({"XX{}"});
    EXPECT_FALSE(manager->IsAttemptingToReconnect());
    world.Run(0.9);
    EXPECT_FALSE(events.ends_with("back "));
    world.Run(0.2);
    EXPECT_TRUE(events.ends_with("lost back "));
    manager->Send(MMessage("C7", {"G1"}));
    EXPECT_EQ(ReadMessage(), "XX{}");
    EXPECT_EQ(ReadMessage(), "XX{}");
    EXPECT_EQ(ReadMessage(), "C7{G1}");
}

TEST_F(GameServerManagerTest, GivesUpAfterThreeAttempts)
{
    Connect();
    server.reset();
    peer.reset();
    world.Run(7.1);
    for (int attempt = 1; attempt <= 3; attempt++) {
        WaitUntil([&] {
            return std::ranges::count_if(console, [](const std::string& line) {
                       return line.find("Success:False") != line.npos;
                   }) == attempt;
        });
        EXPECT_EQ(events.ends_with("over "), attempt == 3);
        world.Run(1.1);
    }
    EXPECT_TRUE(events.ends_with("lost over "));
    EXPECT_FALSE(manager->IsAttemptingToReconnect());
    EXPECT_FALSE(Logged("Attempt 4"));
}

TEST_F(GameServerManagerTest, AServerThatAcceptsButNeverAnswersIsUnreachable)
{
    Connect();
    world.Run(7.1);
    for (int attempt = 1; attempt <= 3; attempt++) {
        EXPECT_FALSE(events.ends_with("over "));
        Accept();
        world.Run(8.2);
    }
    EXPECT_TRUE(events.ends_with("over "));
    EXPECT_EQ(events.find("back"), events.npos);
    EXPECT_FALSE(manager->m_connected);
}

TEST_F(GameServerManagerTest, WhoLeavesIsNotBroughtBack)
{
    Connect();
    server.reset();
    peer.reset();
    world.Run(7.1);
    WaitUntil([this] { return Logged("Success:False"); });
    manager->Disconnect();
    world.Run(5);
    EXPECT_FALSE(Logged("Attempt 2"));

    // Nor does it reconnect if a listener disconnects when the connection is lost.
    server.emplace();
    TellPort();
    Connect();
    manager->Socket_Disconnected_Event.Add(manager.Get(), [this](bool) { manager->Disconnect(); });
    world.Run(8);
    EXPECT_FALSE(manager->IsAttemptingToReconnect());
    EXPECT_FALSE(server->HasCaller(50));
}

TEST_F(GameServerManagerTest, NonsenseDoesNotHoldUpTheRest)
{
    Connect();
    manager->Commands_manager().RegisterCommand("C4", common::QueueTypes::Game,
                                                [](const MMessage& message) { message.GetInt(5); });
    Write({"", "C", "C4abc", "C4" + std::string(60'000, '{'), "C4{1}", "ZZ{1}", std::string(65'535, ',')});
    EXPECT_TRUE(Logged("has no field 5"));

    manager->Send(MMessage("CA", {std::string(70'000, 'x')})); // too long, and lost
    manager->Send(MMessage("C8", {"G1", SimpleParam::Secret("my-token")}));
    EXPECT_EQ(ReadMessage(), "XX{}");
    EXPECT_EQ(ReadMessage(), "C8{G1,my-token}");
    EXPECT_FALSE(Logged("my-token"));
}

TEST_F(GameServerManagerTest, TellsThePlayerWhatTheServerRefuses)
{
    const RecordedNotices notices(events);
    const auto logger = engine::SceneObject::Make("logger")->Add<common::LoggerController>();
    common::LoggerController::SendLoggingData.Add(
        logger.Get(), [this](const std::string& type, const auto&) { events += type + ", "; });
    Load({});
    const std::pair<const char*, const char*> cases[] = {
        {"E3", "error E3, SessionTimeOut"},
        {"E5", "ForceDisconnect, SessionTimeOut"},
        {"E7", "ForceDisconnect, SGD_FullMaintenance"},
        {"E8", "banned"},
        {"E9", "ForceDisconnect, S2SErrorDisconnected"},
    };
    manager->Commands_manager().LockAllQueues();
    for (const auto& [code, expected] : cases) {
        events.clear();
        manager->Commands_manager().ExecuteCommand(MMessage(code));
        EXPECT_EQ(events, expected + std::string(" "));
    }
}

TEST_F(GameServerManagerTest, AnswersAboutStoredAvatarsKeepTheirQueueOpen)
{
    manager->Commands_manager().ExecuteCommand(MMessage("CG", {"3"}));
    manager->Commands_manager().ExecuteCommand(MMessage("CG", {"0"}));
    EXPECT_TRUE(Logged("store bots avatr reply: 3"));
    EXPECT_TRUE(Logged("avatar(s) stored"));
}

}
