/*
 * Tests the socket client against a loopback server, reading and writing the raw bytes at the
 * other end. Each message travels behind a length of two bytes, the higher one first. The client
 * reports what happens as events that the fixture polls for, and Connect takes the first of them
 * away, so a test sees only what follows the connection.
 */
#include "engine/net/SocketClient.h"

#include "support/LoopbackServer.h"

#include <chrono>
#include <thread>

namespace engine::net {

namespace {

using Kind = SocketEvent::Kind;
using namespace std::literals;

class SocketClientTest : public testing::Test {
protected:
    // Polls, since NextEvent returns at once when there is nothing. An event that never comes ends
    // in an exception and not in an endless loop.
    SocketEvent WaitForEvent()
    {
        for (int i = 0; i < 10'000; i++) {
            if (auto event = m_client.NextEvent())
                return *event;
            std::this_thread::sleep_for(1ms);
        }
        throw std::runtime_error("No event");
    }

    LoopbackPeer Connect()
    {
        m_client.Connect("127.0.0.1", m_server.Port());
        LoopbackPeer peer = m_server.Accept();
        EXPECT_EQ(WaitForEvent().kind, Kind::Connected);
        EXPECT_TRUE(m_client.IsConnected());
        return peer;
    }

    void ExpectNoMoreEvents()
    {
        std::this_thread::sleep_for(50ms);
        EXPECT_FALSE(m_client.NextEvent());
    }

    LoopbackServer m_server;
    SocketClient m_client;
};

TEST_F(SocketClientTest, CarriesMessagesOfAnyLengthBothWays)
{
    LoopbackPeer peer = Connect();
    std::string longest(SocketClient::maximumMessageSize, 'x');
    EXPECT_TRUE(m_client.Send("XX{}"));
    EXPECT_TRUE(m_client.Send(""));
    EXPECT_TRUE(m_client.Send(longest));
    // One byte more than the two bytes of length can express, so it is refused.
    EXPECT_FALSE(m_client.Send(longest + "x"));
    // Four bytes of text behind their length, then the empty message, which is a length of zero
    // and nothing else.
    EXPECT_EQ(peer.Read(8), "\0\4XX{}\0\0"s);
    EXPECT_EQ(peer.Read(2 + longest.size()), "\xFF\xFF" + longest);

    std::string stream = "\0\2ab\0\0"s + "\xFF\xFF" + longest + "\0\1c"s;
    peer.Write(stream.substr(0, 1)); // the length itself may come in two pieces
    std::this_thread::sleep_for(5ms);
    peer.Write(stream.substr(1));
    for (const std::string& message : {std::string("ab"), std::string(), longest, std::string("c")}) {
        SocketEvent event = WaitForEvent();
        EXPECT_EQ(event.kind, Kind::Data);
        EXPECT_EQ(event.data, message);
    }
}

TEST_F(SocketClientTest, DropsTheMessageThatBrokeOff)
{
    LoopbackPeer peer = Connect();
    // The second message promises four bytes and brings two. The complete one before it still has
    // to be delivered, ahead of the disconnection.
    peer.Write("\0\2ok\0\4ha"s);
    peer.Close();
    EXPECT_EQ(WaitForEvent().data, "ok");
    SocketEvent end = WaitForEvent();
    EXPECT_EQ(end.kind, Kind::Disconnected);
    EXPECT_FALSE(m_client.IsConnected());
    EXPECT_FALSE(m_client.Send("lost"));
    ExpectNoMoreEvents();
}

TEST_F(SocketClientTest, FailedAttemptsEndInOneEvent)
{
    // The server is gone at the end of this statement, so its port refuses connections.
    int port = LoopbackServer().Port();
    for (const char* host : {"127.0.0.1", "no.such.host.invalid"}) {
        m_client.Connect(host, port);
        // Nothing is queued while the connection is still being made.
        EXPECT_FALSE(m_client.Send("lost"));
        SocketEvent event = WaitForEvent();
        EXPECT_EQ(event.kind, Kind::Disconnected);
        EXPECT_FALSE(event.data.empty());
        ExpectNoMoreEvents();
    }
}

TEST_F(SocketClientTest, ClosingSendsWhatWaitsAndForgetsTheRest)
{
    EXPECT_FALSE(m_client.Send("before the first connection"));
    LoopbackPeer first = Connect();
    // Reaches the client's side but is never fetched, so it must not turn up after the next
    // connection.
    first.Write("\0\3old"s);
    m_client.Send("bye");
    // Close still lets "bye" out, and it leaves no event behind: the next Connect expects
    // Connected as its first one.
    m_client.Close();
    EXPECT_FALSE(m_client.IsConnected());
    EXPECT_EQ(first.Read(6), "\0\3bye"s);

    LoopbackPeer second = Connect();
    second.Write("\0\3new"s);
    EXPECT_EQ(WaitForEvent().data, "new");
}

}

}
