/*
 * Drives three connector implementations through one set of tests against a loopback server, so
 * that they keep the same contract for connecting, framing, failing and closing. The server's half
 * runs in std::async and speaks raw bytes, while the test thread pumps the connector through
 * OnUpdate. Callbacks and received commands append words to m_events, whose text shows both what
 * happened and in which order. A second suite covers what only WebSocket has: pings, close
 * reasons, a refused or missing handshake, and TLS.
 */
#include "common/comm/CommandsManager.h"
#include "common/comm/SocketConnectorV2.h"
#include "common/services/SettingsTest.h"
#include "dormant/common/comm/SocketConnector.h"
#include "dormant/common/comm/WSConnector.h"
#include "engine/data/Crypto.h"
#include "support/LoopbackServer.h"

#include <future>

using namespace std::literals;
using namespace common;
using engine::net::LoopbackPeer;
using engine::net::LoopbackServer;

namespace connectorTest {

enum class Transport { SocketV2, Socket, WebSocket };

class ConnectorTest : public SettingsTest, public testing::WithParamInterface<Transport> {
protected:
    ConnectorTest()
    {
        m_commands.RegisterCommand("M1", QueueTypes::None, [this](const MMessage& message) {
            m_events += message.GetString(0) + " ";
        });
    }

    static bool IsWebSocket() { return GetParam() == Transport::WebSocket; }

    std::unique_ptr<Connector> Make()
    {
        if (GetParam() == Transport::SocketV2)
            return std::make_unique<SocketConnectorV2>(m_commands);
        if (GetParam() == Transport::Socket)
            return std::make_unique<SocketConnector>(m_commands);
        // The false turns TLS off, because the loopback server answers in plain bytes.
        return std::make_unique<WSConnector>(m_commands, false);
    }
    void Connect(int port, std::function<void()> then = [] {})
    {
        m_connector->ClientConnected.Add(&m_commands, [this] { m_events += "up "; });
        m_connector->Connect("127.0.0.1", port, [this, then](bool success) {
            m_events += success ? "yes " : "no ";
            then();
        });
    }
    // Pumps the connector before checking the condition, as the events arrive through OnUpdate. A
    // failure prints the events gathered so far.
    void WaitUntil(const std::function<bool()>& condition)
    {
        EXPECT_TRUE(RunUntil([&] { return m_connector->OnUpdate(), condition(); }, 0)) << m_events;
    }

    // --- the server's side, which blocks and so runs on a thread of its own
    LoopbackPeer Accept()
    {
        LoopbackPeer peer = m_server.Accept();
        if (IsWebSocket()) {
            const std::string request = peer.ReadHttpRequest();
            // The key is 16 bytes in Base64, hence 24 characters. The proof is the Base64 of the
            // SHA-1 over key and protocol constant; its header name is in lower case, so the
            // client must ignore case.
            const std::string key = request.substr(request.find("Key: ") + 5, 24);
            const auto proof = engine::data::Sha1(key + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11");
            peer.Write("HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
                       "sec-websocket-accept: " +
                       engine::data::ToBase64(proof) + "\r\n\r\n");
        }
        return peer;
    }
    // Wraps a message as the server sends it, with the length's high byte first. "M1{a}" becomes
    // 00 05 plus text on a plain socket and 82 05 plus text as a binary WebSocket frame. From 126
    // bytes on, WebSocket puts 7E before a two-byte length, so 40,004 bytes give 82 7E 9C 44. Two
    // bytes limit a message to 65,535.
    static std::string Frame(const std::string& message)
    {
        const std::string length{char(message.size() >> 8), char(message.size())};
        if (!IsWebSocket())
            return length + message;
        return (message.size() < 126 ? "\x82" + length.substr(1) : "\x82\x7E" + length) + message;
    }
    // Reads one client message of fewer than 126 bytes, as it looks at the low seven bits of the
    // second byte alone. In a WebSocket frame the top bit there marks masking, and the four mask
    // bytes that follow are undone by XOR.
    static std::string ReadShortMessage(LoopbackPeer& peer)
    {
        const size_t length = size_t(peer.Read(2).at(1) & 0x7F);
        const std::string mask = IsWebSocket() ? peer.Read(4) : "\0\0\0\0"s;
        std::string message = peer.Read(length);
        for (size_t i = 0; i < message.size(); ++i)
            message[i] ^= mask.at(i % 4);
        return message;
    }

    LoopbackServer m_server;
    CommandsManager m_commands;
    std::unique_ptr<Connector> m_connector = Make();
    std::string m_events;
};

INSTANTIATE_TEST_SUITE_P(Each, ConnectorTest,
                         testing::Values(Transport::SocketV2, Transport::Socket, Transport::WebSocket));

TEST_P(ConnectorTest, CarriesWholeMessagesBothWays)
{
    const std::string longText(40'000, 'x'); // It takes several reads.
    auto received = std::async(std::launch::async, [&] {
        LoopbackPeer peer = Accept();
        const std::string message = ReadShortMessage(peer);
        // "?" is no command and must be skipped without harming its successors. The last frame has
        // 9 bytes, of which 7 are sent, so "cut" must not be delivered when the connection ends.
        peer.Write(Frame("M1{a}") + Frame("?") + Frame("M1{" + longText + "}") + Frame("M1{b}") +
                   Frame("M1{cut}").substr(0, 7));
        return message;
    });
    // Sent before connecting, this must be dropped, not queued: the server expects C8 as its first
    // message.
    m_connector->Send(MMessage("C7", {"too early"}));
    Connect(m_server.Port());
    WaitUntil([&] { return m_events == "yes up "; });
    EXPECT_TRUE(m_connector->IsConnected());
    m_connector->Send(MMessage("C8", {"G1", SimpleParam::Secret("my-token")}));
    WaitUntil([&] { return !m_connector->IsConnected() && m_events.ends_with("b "); });
    m_connector->OnUpdate();

    EXPECT_EQ(received.get(), "C8{G1,my-token}");
    EXPECT_EQ(m_events, "yes up a " + longText + " b ");
    EXPECT_FALSE(Logged("my-token"));
}

TEST_P(ConnectorTest, ReportsAFailedAttemptOnce)
{
    // The temporary server is gone after this line, which leaves a port where nobody listens.
    const int closedPort = LoopbackServer().Port();
    Connect(closedPort);
    WaitUntil([&] { return !m_events.empty(); });
    m_world.Run(3);
    m_connector->OnUpdate();
    EXPECT_EQ(m_events, "no ");
    EXPECT_FALSE(m_connector->IsConnected());
}

TEST_P(ConnectorTest, ACallbackThatDisconnectsHearsNothingMore)
{
    auto peer = std::async(std::launch::async, [&] {
        LoopbackPeer accepted = Accept();
        accepted.Write(Frame("M1{late}"));
        return accepted;
    });
    Connect(m_server.Port(), [this] { m_connector->Disconnect(); });
    WaitUntil([&] { return !m_events.empty(); });
    // Waits until the late message is written; otherwise the last OnUpdate could pass just because
    // nothing had arrived. The future holds the peer, which keeps the connection open meanwhile.
    peer.wait();
    m_connector->OnUpdate();
    EXPECT_EQ(m_events, "yes ");
}

// A suite of its own, so that these tests run for WebSocket alone.
class WSConnectorTest : public ConnectorTest {};
INSTANTIATE_TEST_SUITE_P(Only, WSConnectorTest, testing::Values(Transport::WebSocket));

TEST_P(WSConnectorTest, AnswersPingsIgnoresTextAndLogsWhyTheServerClosed)
{
    auto pong = std::async(std::launch::async, [&] {
        LoopbackPeer peer = Accept();
        peer.Write("\x89\x02hi");
        const std::string answer = ReadShortMessage(peer);
        // A text frame, which must not reach the M1 handler, then a close frame of 6 bytes: 03 E8
        // is the code 1000, followed by the four letters of the reason.
        peer.Write("\x81\x05M1{t}\x88\x06\x03\xE8gone");
        return answer;
    });
    Connect(m_server.Port());
    WaitUntil([&] { return Logged("WebSocket disconnected: 1000 gone"); });
    EXPECT_EQ(pong.get(), "hi");
    EXPECT_EQ(m_events, "yes up ");
}

TEST_P(WSConnectorTest, RefusesAServerThatSpeaksNoWebSocketOrSaysNothing)
{
    auto answered = std::async(std::launch::async, [&] {
        m_server.AnswerHttp("HTTP/1.1 101 Switching Protocols\r\nSec-WebSocket-Accept: wrong\r\n\r\n");
    });
    Connect(m_server.Port());
    WaitUntil([&] { return Logged("The server did not accept the WebSocket"); });

    // Nobody accepts this time. After 1.9 s there is no second "no" yet, after 2.1 s there is, so
    // the attempt is given up in between.
    Connect(m_server.Port());
    m_world.Run(1.9);
    m_connector->OnUpdate();
    EXPECT_EQ(m_events, "no ");
    m_world.Run(0.2);
    m_connector->OnUpdate();
    EXPECT_EQ(m_events, "no no ");
}

TEST_P(WSConnectorTest, SpeaksTlsUnlessToldOtherwise)
{
    m_connector = std::make_unique<WSConnector>(m_commands);
    auto firstByte = std::async(std::launch::async, [&] { return m_server.Accept().Read(1); });
    Connect(m_server.Port());
    WaitUntil([&] { return m_events == "no "; });
    EXPECT_EQ(firstByte.get(), "\x16") << "a TLS handshake";
}

}
