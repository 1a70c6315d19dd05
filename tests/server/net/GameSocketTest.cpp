/*
 * Checks the text format of messages and then talks to a running server through raw game sockets.
 * A client signs in over HTTP first, because joining a table needs its player number and token.
 * The tests then cover framing, seating, errors, sessions, injected faults and random bytes. Time
 * stands still until a test advances it, so a delayed answer cannot arrive early.
 */
#include "support/WireClient.h"

#include "server/net/Message.h"

#include <random>

namespace server {

using namespace std::chrono_literals;

namespace {

class GameSocketTest : public testing::Test {
protected:
    GameSocketTest() { m_client.SignIn(Json::Object({{"dId", "phone"}})); }

    // Builds the text without sending it. The token is read at each call, so after another sign-in
    // the new one is used.
    std::string Join(int table, const std::string& bots = "{}") const
    {
        return "C1{" + std::to_string(m_client.player) + "," + m_client.token + "," + std::to_string(table) +
               ",0," + bots + "}";
    }

    LocalServer m_server{{.clock = Clock::Manual()}};
    WireClient m_client{m_server};
};

}

TEST(MessageTest, ReadsAndWritesTheSameText)
{
    // Empty fields, spaces, nested braces and text outside ASCII must all survive the round trip.
    for (const char* text : {"XX", "XX{}", "C4{77,{3,AS},{}}", "C4{1,,2}", "C4{,}", "C4{{a},b}",
                             "C4{{{}},{}}", "C100{ a }", "CA{שלום}"}) {
        const auto message = Message::Read(text);
        ASSERT_TRUE(message) << text;
        EXPECT_EQ(message->Write(), text);
    }
    // Refused are codes of the wrong length, unbalanced braces, text after the closing brace and
    // fields that mix text with a nested list.
    for (const std::string text :
         {"", "X", "XXXXX", "C4{", "C4{a", "C4{a,{b}", "C4}", "C4{a}b", "C4{a}{b}", "C4{a{b}}", "C4{{a}b}"})
        EXPECT_FALSE(Message::Read(text)) << text;
    EXPECT_FALSE(Message::Read("C4" + std::string(60'000, '{')));
    // Braces and commas inside a text would break up the message, so Write replaces them with
    // parentheses and a low quotation mark that looks like a comma.
    EXPECT_EQ((Message{"CA", {"a {b}, c"}}.Write()), "CA{a (b)\u201A c}");
}

TEST_F(GameSocketTest, AnswersKeepAlives)
{
    WireSocket socket(m_server);
    EXPECT_EQ(socket.Ask("XX{}"), "XX{}");
    // The network may split and join frames arbitrarily.
    const std::string frames =
        WireSocket::Frame("XX{}") + WireSocket::Frame("XX{}") + WireSocket::Frame("C8{1,1,token,abcde}");
    // A frame is two bytes of length and the text, here 6 bytes. Seven bytes are thus the first
    // frame and half the length of the second, which must wait for the rest.
    socket.SendBytes(frames.substr(0, 7));
    EXPECT_EQ(socket.Read(), "XX{}");
    EXPECT_EQ(socket.Read(50), "silence");
    socket.SendBytes(frames.substr(7));
    EXPECT_EQ(socket.Read(), "XX{}");
    EXPECT_EQ(socket.Read(), "C8{1}");
}

TEST_F(GameSocketTest, SeatsPlayersWhoMaySit)
{
    m_server.Change(m_client.player, [](Player& player) { player.coins = 240; });
    WireSocket socket(m_server);
    EXPECT_EQ(socket.Ask(Join(999)), "C1{1}");   // no such table
    EXPECT_EQ(socket.Ask(Join(13)), "C1{1}");    // for a higher level
    EXPECT_EQ(socket.Ask(Join(11)), "C1{4,10}"); // 10 coins are missing
    // This join takes the seat, so the next two are refused with 3, whether they come over the
    // same connection or a new one.
    EXPECT_EQ(socket.Ask(Join(7, "{{P1,(n:Finn~me:1),3}}")), "C1{0}");
    EXPECT_EQ(socket.Ask(Join(7)), "C1{3}");
    EXPECT_EQ(WireSocket(m_server).Ask(Join(7)), "C1{3}");
}

TEST_F(GameSocketTest, FreesTheSeatOfALostConnection)
{
    // The temporary socket is closed at the end of the statement, which is the loss that this test
    // is about.
    EXPECT_EQ(WireSocket(m_server).Ask(Join(7)), "C1{0}");
    // The server may hear of the end a little later.
    std::string answer;
    for (int tries = 0; tries < 100 && answer != "C1{0}"; ++tries)
        answer = WireSocket(m_server).Ask(Join(7));
    EXPECT_EQ(answer, "C1{0}");
}

TEST_F(GameSocketTest, NamesErrors)
{
    WireSocket socket(m_server);
    // All cases share one socket, so each also shows that the error before it left the connection
    // open. A token is refused both when it is wrong and when it belongs to another player.
    const std::pair<std::string, const char*> cases[] = {
        {"", "E2"},
        {"C1{1001", "E2"},
        {"C1{1001}", "E3"},
        {"C1{me," + m_client.token + ",7,0,{}}", "E3"},
        {"ZZ{}", "E4"},
        {"C1{" + std::to_string(m_client.player) + ",wrong,7,0,{}}", "E5"},
        {"C1{" + std::to_string(m_client.player + 1) + "," + m_client.token + ",7,0,{}}", "E5"},
    };
    for (const auto& [message, error] : cases)
        EXPECT_EQ(socket.Ask(message), error) << message;
    m_server.Change(m_client.player, [](Player& player) { player.isBanned = true; });
    EXPECT_EQ(socket.Ask(Join(7)), "E8");
    m_server.SetMaintenance(true);
    // The start of maintenance is told without being asked.
    EXPECT_EQ(socket.Read(), "E7");
}

TEST_F(GameSocketTest, TellsOfASignInElsewhere)
{
    WireSocket socket(m_server);
    // Ties the phone's account to a social id, through which the tablet below reaches the same
    // account and ends this session.
    m_client.SignIn(Json::Object({{"dId", "phone"}, {"eUy", "friendly"}}));
    EXPECT_EQ(socket.Ask(Join(7)), "C1{0}");
    WireClient(m_server).SignIn(Json::Object({{"dId", "tablet"}, {"eUy", "friendly"}}));
    EXPECT_EQ(socket.Read(), "RH{1}");
    EXPECT_EQ(WireSocket(m_server).Ask(Join(7)), "E5");
}

TEST_F(GameSocketTest, ActsOnInjectedFaults)
{
    WireSocket socket(m_server);
    // Each fault serves one message, and faults for the same code are used in the order of their
    // injection: the first keep-alive is swallowed, the second delayed.
    m_server.Inject({.where = "XX", .reply = ""});
    m_server.Inject({.where = "XX", .delay = 100ms});
    m_server.Inject({.where = "C1", .reply = "C1{2,7,42}"});
    m_server.Inject({.where = "C1", .cut = true});
    socket.Send("XX{}");
    EXPECT_EQ(socket.Read(50), "silence");
    socket.Send("XX{}");
    EXPECT_TRUE(socket.ReadAll().empty());
    m_server.Advance(100ms);
    EXPECT_EQ(socket.Read(), "XX{}");
    EXPECT_EQ(socket.Ask(Join(7)), "C1{2,7,42}");
    EXPECT_EQ(socket.Ask(Join(7)), "closed");

    WireSocket another(m_server);
    m_server.SendToAll("E9");
    EXPECT_EQ(another.Read(), "E9");
    m_server.DropConnections();
    EXPECT_EQ(another.Read(), "closed");
}

TEST_F(GameSocketTest, SurvivesAnyBytes)
{
    // The fixed seed gives the same bytes in every run, so a failure can be repeated.
    std::mt19937 random(7);
    constexpr std::string_view letters = "{{}},,XC14\0\xFF\n";
    for (int round = 0; round < 200; ++round) {
        WireSocket socket(m_server);
        std::string bytes;
        for (size_t length = random() % 300; length > 0; --length)
            bytes += letters[random() % letters.size()];
        // Odd rounds send the bytes bare, so their first two pass for a length. Even rounds put
        // them into a proper frame, so that they reach the reader of messages.
        socket.SendBytes(round % 2 ? bytes : WireSocket::Frame(bytes));
    }
    EXPECT_EQ(WireSocket(m_server).Ask("XX{}"), "XX{}");
}

}
