/*
 * Sends a server oversized, endless, unfinished and forged input over game sockets and HTTP and
 * checks that the damage stays with the sender. The server runs without a thread of its own, so
 * tests that pile up bytes or connections call Serve between their steps. Several tests end by
 * proving that a well-behaved player still gets answers. The last test reopens an account file to
 * see what reached it.
 */
#include "support/WirePlayer.h"

#include "support/TemporaryFolder.h"

#include <fcntl.h>
#include <sys/resource.h>
#include <unistd.h>

#include <list>

namespace server {

namespace {

class BadInputTest : public testing::Test {
protected:
    // The port is the number after the last colon of the address; stoi stops at the first
    // character that is no digit.
    int HttpPort() const
    {
        const std::string url = m_server.Deployment()["main"]["url"].Text();
        return std::stoi(url.substr(url.rfind(':') + 1));
    }
    // Tries both ways in, the game socket with a keep-alive and HTTP with a login, since either
    // could be blocked alone.
    void ExpectOthersAreServed()
    {
        EXPECT_EQ(m_player.Ask("XX{}"), "XX{}");
        EXPECT_TRUE(m_player.SignIn().Has("plr"));
    }

    // The server must be declared before its clients: they are built with it and destroyed before
    // it.
    LocalServer m_server{{.clock = Clock::Manual(), .ownThread = false}};
    WirePlayer m_player{m_server};
    WireClient m_client{m_server};
};

}

TEST_F(BadInputTest, TheLongestFrameIsNotEchoed)
{
    WireSocket socket(m_server);
    // Code and braces add 4 bytes to the 65,531, which makes 65,535, the most a length of two
    // bytes can tell. An answer that quoted the text could not be this short.
    for (const std::string code : {"C7", "CI", "C4", "C8"})
        EXPECT_LT(socket.Ask(code + "{" + std::string(65'531, '7') + "}").size(), 10u) << code;
    EXPECT_EQ(socket.Ask("XX{}"), "XX{}");
}

TEST_F(BadInputTest, AClientThatNeverReadsOnlyStallsItself)
{
    // Every two zeros are an empty frame, and each gets an error.
    const std::string zeros(64 << 10, '\0');
    WireSocket flooding(m_server);
    size_t sent = 0;
    // A count of 0 means that the connection takes no more bytes, which is the expected end. The
    // limit of 256 MiB stops the loop if the server never ceases to read.
    for (size_t count = 1; count > 0 && sent < (256 << 20); sent += count) {
        m_server.Serve();
        count = flooding.SendBytes(zeros);
    }
    EXPECT_LT(sent, 256u << 20) << "the server goes on reading and piles up its answers";
    ExpectOthersAreServed();
}

TEST_F(BadInputTest, IdleConnectionsMakeRoom)
{
    std::list<WireSocket> idle;
    for (int i = 0; i < 500; ++i) {
        // The head lacks its closing empty line, so the request stays unfinished and the
        // connection waits.
        idle.emplace_back(m_server, HttpPort()).SendBytes("POST /api/login HTTP/1.1\r\n");
        m_server.Serve();
    }
    ExpectOthersAreServed();
    EXPECT_EQ(idle.front().Read(), "closed");
}

TEST_F(BadInputTest, APlayerAtATableMakesNoRoomForIdleConnections)
{
    // The seat is what protects this connection: it is older than the 300 others and silent while
    // they arrive.
    m_player.Join(7);
    std::list<WireSocket> idle;
    for (int i = 0; i < 300; ++i) {
        idle.emplace_back(m_server).Send("XX{}");
        m_server.Serve();
    }
    // The answer sent before the connection was closed must still arrive, and the end comes after
    // it.
    EXPECT_EQ(idle.front().Read(), "XX{}");
    EXPECT_EQ(idle.front().Read(), "closed");
    EXPECT_EQ(m_player.Ask("XX{}"), "XX{}");
}

TEST_F(BadInputTest, WithoutDescriptorsTheLongestIdleConnectionMakesRoom)
{
    // The order matters: this connection speaks before the player's, so it is the one idle for
    // longest.
    WireSocket idle(m_server);
    idle.Ask("XX{}");
    m_player.Ask("XX{}");
    WireSocket late(m_server);
    late.Send("XX{}");

    rlimit usual{};
    getrlimit(RLIMIT_NOFILE, &usual);
    // open returns the lowest free number, and the limit is one above the highest number allowed.
    // If 40 is free, a limit of 40 permits 0 to 39, so nothing new can be opened while open
    // descriptors go on working.
    const int lowestFree = open("/dev/null", O_RDONLY);
    close(lowestFree);
    const rlimit exhausted{rlim_t(lowestFree), usual.rlim_max};
    setrlimit(RLIMIT_NOFILE, &exhausted);
    const std::string answer = late.Read();
    // The limit holds for the whole process, so it is lifted before anything else needs a
    // descriptor.
    setrlimit(RLIMIT_NOFILE, &usual);

    EXPECT_EQ(answer, "XX{}");
    EXPECT_EQ(idle.Read(), "closed");
    ExpectOthersAreServed();
}

TEST_F(BadInputTest, RequestsAreRefusedByTheirHead)
{
    const std::string login = R"({"dId":"phone"})";
    // The second host merely begins like the local address, so comparing prefixes would not do.
    // The huge length is refused by its number alone, as the body sent is short.
    const std::pair<std::string, int> cases[] = {
        {"Host: example.org", 403},
        {"Host: 127.0.0.1.example.org:" + std::to_string(HttpPort()), 403},
        {"Origin: http://example.org", 403},
        {"Origin: null", 403},
        {"Content-Encoding: gzip", 415},
        {"Transfer-Encoding: chunked", 411},
        {"Content-Length: -5", 411},
        {"Content-Length: 99999999999", 413},
        {"Host: localhost:" + std::to_string(HttpPort()), 200},
    };
    for (const auto& [header, status] : cases)
        EXPECT_EQ(m_client.Post("/api/login", login, {header}).status, status) << header;
    EXPECT_NE(m_client.Post("/api/login", login, {"Padding: " + std::string(20'000, 'x')}).status, 200);
    // The first path hides two dots behind percent signs, and the last one exists for POST but not
    // for GET.
    for (const char* path :
         {"/content/%2e%2e/CMakeCache.txt", "/content//etc/passwd", "/content/%00", "/api/login"})
        EXPECT_EQ(m_client.Get(path).status, 404) << path;
    ExpectOthersAreServed();
}

TEST(BadAccountDataTest, NeverReachesTheFile)
{
    const TemporaryFolder folder;
    const LocalServer::Options options{.accounts = folder.path + "/accounts.json"};
    const auto nested = [](size_t depth) { return std::string(depth, '[') + std::string(depth, ']'); };
    {
        LocalServer server(options);
        WireClient client(server);
        client.SignIn(Json::Object({{"dId", "phone"}}));
        const auto post = [&](const char* path, const std::string& body) {
            return client.Post(path, body, client.Signature(body)).status;
        };
        // Two objects around 197 arrays, and one object around 198 in the next request, both make
        // 199 levels.
        EXPECT_EQ(post("/api/updateUserInfo", R"({"avr":{"me":)" + nested(197) + "}}"), 400);
        EXPECT_EQ(post("/services/clientcache/set", R"({"key":"a","value":)" + nested(198) + "}"), 400);
        EXPECT_EQ(post("/api/claimBonus", R"({"bTe":8,"sId":[")" + std::string(70'000, 'x') + R"("]})"), 413);
        EXPECT_EQ(post("/api/updateUserInfo", R"({"avr":{"me":1,"d":[[]],"other":"x"}})"), 200);
    }
    // The block above has ended the first server, so this one knows the account from the file
    // alone. Of the accepted avatar just the plain field is left.
    EXPECT_EQ(LocalServer(options).Account(1001).avatar.Write(), R"({"me":1})");
}

}
