/*
 * Tests GameServerManager with a loopback server that the tests play by hand: the regular question
 * whether the server is there, lost connections, attempts to reconnect, and messages that are
 * malformed or refuse the player. On the wire, a message is a length of two bytes, high byte
 * first, and then its text. Two clocks are at work: WaitUntil waits for the sockets while game
 * time stands still, and m_world.Run advances the game time that the limits go by. The events are
 * collected as words in m_events, so their order can be compared.
 */
#include "common/comm/GameServerManager.h"

#include "common/base/Deployment.h"
#include "common/services/LoggerController.h"
#include "common/services/SettingsTest.h"
#include "engine/net/HttpClient.h"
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
        m_manager = engine::SceneObject::Make("server")->Add<GameServerManager>();
        // M1 marks the end of what Write sends. It has no queue, so closed queues can't hold it
        // back.
        m_manager->GetCommandsManager().RegisterCommand("M1", common::QueueTypes::None,
                                                        [this](const MMessage&) { ++m_marks; });
        m_manager->SlowConnectionEvent.Add(m_manager.Get(), [this] { m_events += "slow "; });
        m_manager->SocketReconnectedEvent.Add(m_manager.Get(), [this] { m_events += "back "; });
        m_manager->SocketDisconnectedEvent.Add(
            m_manager.Get(), [this](bool trying) { m_events += trying ? "lost " : "over "; });
    }

    // Must be called again whenever m_server is replaced, and before Connect, as a new server may
    // listen on another port.
    void TellPort()
    {
        common::Deployment::Current().gameHost = "127.0.0.1";
        common::Deployment::Current().gamePort = m_server->Port();
    }

    // Game time does not advance meanwhile.
    void WaitUntil(const std::function<bool()>& test) { ASSERT_TRUE(RunUntil(test, 0)); }

    void Connect()
    {
        m_manager->Connect([this](bool success) { m_events += success ? "yes " : "no "; });
        Accept();
    }
    void Accept()
    {
        m_peer.emplace(m_server->Accept());
        WaitUntil([this] { return m_manager->connected; });
    }

    std::string ReadMessage()
    {
        const std::string length = m_peer->Read(2);
        // A length that doesn't arrive whole gives an empty text instead of an access beyond the
        // string. The bytes are made unsigned first, since a char from 128 up may be negative and
        // would spoil the sum.
        return length.size() < 2 ? "" : m_peer->Read(size_t(uint8_t(length[0]) << 8 | uint8_t(length[1])));
    }
    // The game has taken all messages when this returns.
    void Write(std::initializer_list<std::string_view> messages)
    {
        std::string stream;
        for (std::string_view message : messages)
            stream += std::string{char(message.size() >> 8), char(message.size())} + std::string(message);
        // The mark travels behind the messages in the same stream, so once its handler has run,
        // they have been taken as well. The literal needs its suffix: it begins with a zero byte,
        // which would end an ordinary C string.
        m_peer->Write(stream + "\0\2M1"s);
        WaitUntil([this, expected = m_marks + 1] { return m_marks == expected; });
    }

    // Both are optional so that a test can take them away: without m_server nobody accepts a new
    // connection, and without m_peer the present one is closed.
    std::optional<LoopbackServer> m_server{std::in_place};
    std::optional<LoopbackPeer> m_peer;
    engine::Ref<GameServerManager> m_manager;
    std::string m_events;
    int m_marks = 0;
};

TEST_F(GameServerManagerTest, AsksEachSecondWhetherTheServerIsThere)
{
    Connect();
    EXPECT_EQ(m_events, "yes ");
    for (int second = 0; second < 10; second++) {
        EXPECT_EQ(ReadMessage(), "XX{}");
        Write({"XX{}"});
        m_world.Run(1.01);
    }
    EXPECT_EQ(ReadMessage(), "XX{}");
    // The question just read stays unanswered for 4.5 seconds. That brings two warnings but no
    // loss, which takes about 7 seconds of silence.
    m_world.Run(4.5); // late, but still there
    Write({"XX"});
    m_world.Run(1);
    EXPECT_EQ(ReadMessage(), "XX{}");
    EXPECT_EQ(m_events, "yes slow slow ");
    EXPECT_TRUE(Logged("code=M1"));
    EXPECT_FALSE(Logged("code=XX")) << "it would fill the log";
}

// A download that runs beside a silent game connection. The test counts rounds of 1.01 seconds of
// game time and accepts a difference of one from lostAfter.
struct DownloadCase {
    const char* description;
    size_t bytesPerSecond;
    int seconds;
    int lostAfter; // seconds
};

TEST_F(GameServerManagerTest, OnASlowLineTheAnswerMayWaitBehindADownload)
{
    // While a slow download keeps moving, the answer may be stuck behind it, so the silence is
    // tolerated for about 31 seconds instead of 7. If the download stops after 15 seconds, that
    // reason is gone and the loss follows at about 16. At 300'000 bytes per second the usual 7
    // seconds apply.
    const DownloadCase cases[] = {
        {"no download", 0, 0, 7},
        {"a download on a slow line", 4000, 60, 31},
        {"a download that ends, or stops as the whole line does", 4000, 15, 16},
        {"on a good line, nothing waits for long", 300'000, 60, 7},
    };
    const engine::net::HttpClient client;
    for (const DownloadCase& each : cases) {
        SCOPED_TRACE(each.description);
        LoopbackServer content;
        engine::net::HttpClient::Instance()->Send({.url = content.Address("/bundle")}, {});
        LoopbackPeer download = content.Accept();
        download.ReadHttpRequest();
        // No length is announced, so the response goes on until the connection closes, and the
        // test can add to it second by second.
        download.Write("HTTP/1.1 200 OK\r\n\r\n");
        m_server.emplace();
        TellPort();
        Connect();
        int second = 0;
        // Clearing the events drops the "yes " from Connect, so only what happens during the
        // silence counts. The limit of 60 ends the loop if the loss never comes.
        for (m_events.clear(); !m_events.ends_with("lost ") && second < 60; ++second) {
            if (second < each.seconds) {
                const int64_t before = engine::net::HttpClient::BytesReceived();
                download.Write(std::string(each.bytesPerSecond, 'x'));
                // The bytes must have arrived before game time moves on, or they would count for a
                // later second.
                WaitUntil([&] {
                    return engine::net::HttpClient::BytesReceived() == before + int64_t(each.bytesPerSecond);
                });
            }
            m_world.Run(1.01);
        }
        EXPECT_NEAR(second, each.lostAfter, 1);
        m_manager->Disconnect();
    }
}

TEST_F(GameServerManagerTest, FindsASilentServerAgain)
{
    Connect();
    m_world.Run(7.1);
    EXPECT_EQ(m_events, "yes slow slow slow lost ") << "and it is being looked for";
    Accept();
    Write({"XX{}"});
    // The first answer from the server ends the attempt, but the event comes about a second later:
    // not yet at 0.9 seconds, but by 1.1.
    EXPECT_FALSE(m_manager->IsAttemptingToReconnect());
    m_world.Run(0.9);
    EXPECT_FALSE(m_events.ends_with("back "));
    m_world.Run(0.2);
    EXPECT_TRUE(m_events.ends_with("lost back "));
    m_manager->Send(MMessage("C7", {"G1"}));
    // Two questions have gone out on the new connection in these 1.1 seconds, and the command
    // keeps its place behind them.
    EXPECT_EQ(ReadMessage(), "XX{}");
    EXPECT_EQ(ReadMessage(), "XX{}");
    EXPECT_EQ(ReadMessage(), "C7{G1}");
}

TEST_F(GameServerManagerTest, LooksForTheServerAtOnceWhenTheConnectionIsClosed)
{
    Connect();
    m_peer.reset();
    // Game time stands still here, so a closed connection is noticed without the 7 seconds that
    // silence takes.
    WaitUntil([this] { return m_events == "yes lost "; });
    Accept();
    Write({"XX{}"});
    m_world.Run(1.1);
    EXPECT_EQ(m_events, "yes lost back ");
}

TEST_F(GameServerManagerTest, GivesUpAfterThreeAttempts)
{
    Connect();
    // The server goes before the connection. The other way round, an attempt to reconnect could
    // still find it listening.
    m_server.reset();
    m_peer.reset();
    m_world.Run(7.1);
    for (int attempt = 1; attempt <= 3; attempt++) {
        WaitUntil([&] {
            return std::ranges::count_if(m_console, [](const std::string& line) {
                       return line.find("The game server can't be reached") != line.npos;
                   }) == attempt;
        });
        // The first two failures lead to another attempt, and only the third ends the search. The
        // step below gives the next attempt time to start.
        EXPECT_EQ(m_events.ends_with("over "), attempt == 3);
        m_world.Run(1.1);
    }
    EXPECT_TRUE(m_events.ends_with("lost over "));
    EXPECT_FALSE(m_manager->IsAttemptingToReconnect());
    EXPECT_FALSE(Logged("attempt 4"));
}

TEST_F(GameServerManagerTest, AServerThatAcceptsButNeverAnswersIsUnreachable)
{
    Connect();
    m_world.Run(7.1);
    for (int attempt = 1; attempt <= 3; attempt++) {
        EXPECT_FALSE(m_events.ends_with("over "));
        Accept();
        // Being accepted isn't enough: without an answer to its question, an attempt fails within
        // these 8.2 seconds. The event for a restored connection must not come in between.
        m_world.Run(8.2);
    }
    EXPECT_TRUE(m_events.ends_with("over "));
    EXPECT_EQ(m_events.find("back"), m_events.npos);
    EXPECT_FALSE(m_manager->connected);
}

TEST_F(GameServerManagerTest, WhoLeavesIsNotBroughtBack)
{
    Connect();
    m_server.reset();
    m_peer.reset();
    m_world.Run(7.1);
    WaitUntil([this] { return Logged("The game server can't be reached"); });
    // The first attempt has failed and the second would follow after about a second, so Disconnect
    // has to cancel it.
    m_manager->Disconnect();
    m_world.Run(5);
    EXPECT_FALSE(Logged("attempt 2"));

    // Nor does it reconnect if a listener disconnects when the connection is lost.
    m_server.emplace();
    TellPort();
    Connect();
    m_manager->SocketDisconnectedEvent.Add(m_manager.Get(), [this](bool) { m_manager->Disconnect(); });
    m_world.Run(8);
    EXPECT_FALSE(m_manager->IsAttemptingToReconnect());
    EXPECT_FALSE(m_server->HasCaller(50));
}

TEST_F(GameServerManagerTest, NonsenseDoesNotHoldUpTheRest)
{
    Connect();
    m_manager->GetCommandsManager().RegisterCommand("C4", common::QueueTypes::Game,
                                                    [](const MMessage& message) { message.GetInt(5); });
    // An empty message, codes that are cut short, lists nested too deep, a handler that throws, an
    // unknown code and a message of the greatest length, 65'535, come in one stream. Write returns
    // only when the mark behind them has been handled, so none of them may stop the reading.
    Write({"", "C", "C4abc", "C4" + std::string(60'000, '{'), "C4{1}", "ZZ{1}", std::string(65'535, ',')});
    EXPECT_TRUE(Logged("has no field 5"));

    m_manager->Send(MMessage("CA", {std::string(70'000, 'x')})); // too long, and lost
    m_manager->Send(MMessage("C8", {"G1", SimpleParam::Secret("my-token")}));
    EXPECT_EQ(ReadMessage(), "XX{}");
    // The 70'000 characters don't fit a length of two bytes. Nothing of that message is sent, so
    // the stream stays in step and C8 can be read next.
    EXPECT_EQ(ReadMessage(), "C8{G1,my-token}");
    EXPECT_FALSE(Logged("my-token"));
}

TEST_F(GameServerManagerTest, TellsThePlayerWhatTheServerRefuses)
{
    // Notices and logged events go into the same string, so the expected texts also fix their
    // order.
    const RecordedNotices notices(m_events);
    const auto logger = engine::SceneObject::Make("logger")->Add<common::LoggerController>();
    common::LoggerController::SendLoggingData.Add(
        logger.Get(), [this](const std::string& type, const auto&...) { m_events += type + ", "; });
    Load({});
    const std::pair<const char*, const char*> cases[] = {
        {"E3", "error E3, SessionTimeOut"},
        {"E5", "ForceDisconnect, SessionTimeOut"},
        {"E7", "ForceDisconnect, SGDFullMaintenance"},
        {"E8", "banned"},
        {"E9", "ForceDisconnect, S2SErrorDisconnected"},
    };
    // Refusals must get through even while the queues are closed.
    m_manager->GetCommandsManager().LockAllQueues();
    for (const auto& [code, expected] : cases) {
        m_events.clear();
        m_manager->GetCommandsManager().ExecuteCommand(MMessage(code));
        EXPECT_EQ(m_events, expected + std::string(" "));
    }
}

TEST_F(GameServerManagerTest, AnswersAboutStoredAvatarsKeepTheirQueueOpen)
{
    m_manager->GetCommandsManager().ExecuteCommand(MMessage("CG", {"3"}));
    m_manager->GetCommandsManager().ExecuteCommand(MMessage("CG", {"0"}));
    // Nobody releases a queue here, so the second answer can be logged only if the first one left
    // the queue open.
    EXPECT_TRUE(Logged("The server has not stored the bots' avatars: 3"));
    EXPECT_TRUE(Logged("avatar(s) stored"));
}

}
