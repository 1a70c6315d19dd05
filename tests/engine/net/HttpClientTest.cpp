/*
 * Tests the HTTP client against a server on the loopback address, with the test playing the server
 * by hand. A request is sent through the fixture, the test accepts the connection and writes the
 * raw answer, and NextAnswer steps the world until the callback has put the response into
 * m_answers. That order matters, since all of this happens on the test's own thread: waiting for
 * an answer before the server has given one would only run into the time limit. The client works
 * on beside it, so progress can be watched without stepping the world, while answers are expected
 * only after a step.
 */
#include "engine/net/HttpClient.h"
#include "engine/data/Gzip.h"

#include "engine/WorldTest.h"
#include "engine/core/JobQueue.h"
#include "support/LoopbackServer.h"

#include <chrono>
#include <thread>

namespace engine::net {

namespace {

using Outcome = HttpResponse::Outcome;
using namespace std::literals;

class HttpClientTest : public WorldTest {
protected:
    // Collects the answer in m_answers and returns the call, for tests that cancel it or watch its
    // progress. Answers are kept in the order in which they come, which need not be the order of
    // sending.
    std::shared_ptr<HttpCall> Send(HttpRequest request)
    {
        return m_client->Send(std::move(request),
                              [this](HttpResponse response) { m_answers.push_back(std::move(response)); });
    }

    // Steps the world until an answer is there and takes it out of the list. It gives up after
    // 10,000 rounds of at least a millisecond each, so a lost answer fails the test and does not
    // hang it.
    HttpResponse NextAnswer()
    {
        for (int i = 0; i < 10'000 && m_answers.empty(); i++) {
            std::this_thread::sleep_for(1ms);
            m_world.Step();
        }
        if (m_answers.empty())
            throw std::runtime_error("No answer");
        HttpResponse answer = std::move(m_answers.front());
        m_answers.erase(m_answers.begin());
        return answer;
    }

    // Gives a surplus answer 50 ms to arrive and one step to be delivered.
    void ExpectNoMoreAnswers()
    {
        std::this_thread::sleep_for(50ms);
        m_world.Step();
        EXPECT_TRUE(m_answers.empty());
    }

    LoopbackServer m_server;
    // Held by pointer so that a test can end the client while requests are under way. Declared
    // after the server, so it is also destroyed before it.
    std::unique_ptr<HttpClient> m_client = std::make_unique<HttpClient>();
    std::vector<HttpResponse> m_answers;
};

TEST_F(HttpClientTest, SendsExactlyWhatItWasGiven)
{
    HttpRequest request{.method = HttpRequest::Method::Post, .url = m_server.Address("/api/log in")};
    request.headers = {{"Content-Type", "application/json"},
                       {"Auth-Token", "t1"},
                       {"Accept-Encoding", "gzip"},
                       {"Empty", ""}};
    // The suffix s keeps the zero byte and the x behind it. A body handled as a C string would end
    // before them.
    request.body = "{\"a\":1}\0x"s;
    Send(request);
    request.headers[1].second = "t2"; // too late for the request under way

    std::string seen = m_server.Accept().ReadHttpRequest();
    // The space in the path has to be escaped, or it would end the address within the request
    // line.
    EXPECT_TRUE(seen.starts_with("POST /api/log%20in HTTP/1.1\r\n")) << seen;
    EXPECT_TRUE(seen.ends_with("\r\n\r\n" + request.body)) << seen;
    // A header with an empty value must be sent too, and not be taken for one to leave out.
    for (const char* header :
         {"Content-Type: application/json", "Auth-Token: t1", "Accept-Encoding: gzip", "Empty:"})
        EXPECT_NE(seen.find("\r\n" + std::string(header) + "\r\n"), std::string::npos)
            << header << " in " << seen;
    // With an Expect header the client would hold the body back until the server agrees, which
    // costs a round trip. The next check is that no content type for forms is added.
    EXPECT_EQ(seen.find("Expect"), std::string::npos);
    EXPECT_EQ(seen.find("urlencoded"), std::string::npos);
}

TEST_F(HttpClientTest, HandsOverStatusHeadersAndBytesUntouched)
{
    // Announced as gzip below, but it cannot be unpacked. The bytes then have to reach the caller
    // as they came, with the zero byte and line breaks among them.
    std::string packed = "\x1F\x8B\0\r\n\xFF not really gzip"s;
    // The second round would show a cookie kept from the first.
    for (int round = 0; round < 2; round++) {
        Send({.url = m_server.Address("/")});
        const std::string request = m_server.AnswerHttp(
            "HTTP/1.1 801 Elsewhere\r\nContent-Encoding: gzip\r\nSet-Cookie: lt=1\r\nX-Note:  a b \r\n"
            "Content-Length: " +
            std::to_string(packed.size()) + "\r\n\r\n" + packed);
        EXPECT_EQ(request.find("Cookie"), std::string::npos);

        HttpResponse response = NextAnswer();
        EXPECT_EQ(response.outcome, Outcome::Answered);
        // Not a standard status, and still passed on as it is.
        EXPECT_EQ(response.status, 801);
        EXPECT_EQ(response.body, packed);
        // Names are found whatever their case, and blanks around a value are cut while those
        // inside stay. The name must match as a whole: "x-not" does not find "x-note".
        EXPECT_EQ(response.Header("content-encoding"), "gzip");
        EXPECT_EQ(response.Header("x-note"), "a b");
        EXPECT_EQ(response.Header("x-not"), "");
    }
}

TEST_F(HttpClientTest, UnpacksWhatAServerHasPacked)
{
    // The counterpart of the test above: what really is gzip reaches the caller unpacked.
    const std::string packed = engine::data::Gzip("[1]");
    Send({.url = m_server.Address("/")});
    m_server.AnswerHttp("HTTP/1.1 200 OK\r\nContent-Encoding: gzip\r\nContent-Length: " +
                        std::to_string(packed.size()) + "\r\n\r\n" + packed);
    EXPECT_EQ(NextAnswer().body, "[1]");
}

TEST_F(HttpClientTest, AnswersOnceAndLaterWhenNobodyListens)
{
    std::string address;
    {
        // Lives just long enough to give an address at which nobody listens afterwards.
        LoopbackServer gone;
        address = gone.Address("/");
    }
    // A refused connection, a scheme other than HTTP and an unusable address all end in the same
    // way, with one failed answer.
    for (const std::string& url : {address, std::string("file:///etc/passwd"), std::string("nonsense::")}) {
        Send({.url = url});
        // Even a failure known at once is not reported from within Send, so callers need not
        // expect their callback before Send returns.
        EXPECT_TRUE(m_answers.empty());
        HttpResponse response = NextAnswer();
        EXPECT_EQ(response.outcome, Outcome::Failed) << url;
        EXPECT_EQ(response.status, 0);
        EXPECT_FALSE(response.error.empty());
    }
    ExpectNoMoreAnswers();
}

TEST_F(HttpClientTest, TellsWhetherAFailedRequestCanHaveArrived)
{
    // A server of its own, so that it can vanish in the middle of the test.
    auto server = std::make_unique<LoopbackServer>();
    const HttpRequest claim{
        .method = HttpRequest::Method::Post, .url = server->Address("/"), .body = "claim"};
    {
        Send(claim);
        LoopbackPeer peer = server->Accept();
        peer.ReadHttpRequest();
        peer.Write("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\n{}");
        EXPECT_EQ(NextAnswer().outcome, Outcome::Answered);
        Send(claim); // on the same connection; the client tries a new one when that breaks
        // The second claim has been read before the server goes. It may have been carried out, so
        // the failure must not be called unsent.
        peer.ReadHttpRequest();
        server.reset();
    }
    EXPECT_FALSE(NextAnswer().isUnsent);
    Send(claim);
    // Now there is no connection at all, so the claim cannot have arrived and may be sent again
    // without being made twice.
    EXPECT_TRUE(NextAnswer().isUnsent);
}

TEST_F(HttpClientTest, FailsOnTimeOutsBrokenAndOverlongAnswers)
{
    Send({.url = m_server.Address("/"), .timeout = 1});
    // Accepts the connection and never answers. It is kept in a variable so that the request ends
    // by its time limit and not by a closed connection.
    LoopbackPeer silent = m_server.Accept();
    EXPECT_EQ(NextAnswer().outcome, Outcome::Failed);

    Send({.url = m_server.Address("/")});
    // Ten bytes are promised and four come. The caller gets a failure with an empty body, not the
    // part that did arrive.
    m_server.AnswerHttp("HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\nhalf");
    HttpResponse broken = NextAnswer();
    EXPECT_EQ(broken.outcome, Outcome::Failed);
    EXPECT_EQ(broken.body, "");

    // The limit is inclusive: four bytes pass a limit of 4 and fail one of 3. The answer names no
    // length, so the client has to count what arrives.
    for (size_t limit : {4, 3}) {
        Send({.url = m_server.Address("/"), .sizeLimit = limit});
        m_server.AnswerHttp("HTTP/1.1 200 OK\r\n\r\nfour");
        EXPECT_EQ(NextAnswer().outcome, limit == 4 ? Outcome::Answered : Outcome::Failed);
    }
}

TEST_F(HttpClientTest, ADownloadThatMovesIsNotCut)
{
    Send({.url = m_server.Address("/"), .timeout = 1});
    LoopbackPeer slow = m_server.Accept();
    slow.ReadHttpRequest();
    slow.Write("HTTP/1.1 200 OK\r\nContent-Length: 3\r\n\r\n");
    // Three pauses of 0.6 s make 1.8 s, more than the timeout of 1, but no single pause reaches
    // it. The limit is for silence, not for the whole download.
    for (const char* byte : {"a", "b", "c"}) {
        std::this_thread::sleep_for(600ms);
        slow.Write(byte);
    }
    EXPECT_EQ(NextAnswer().body, "abc");
}

TEST_F(HttpClientTest, AfterAFailureNoOlderConnectionIsUsed)
{
    // Two connections are open and idle.
    Send({.url = m_server.Address("/1")});
    Send({.url = m_server.Address("/2")});
    // The first peer is still unanswered when the second is accepted, which gives two separate
    // connections.
    LoopbackPeer first = m_server.Accept();
    LoopbackPeer second = m_server.Accept();
    for (LoopbackPeer* peer : {&first, &second}) {
        peer->ReadHttpRequest();
        peer->Write("HTTP/1.1 204 Fine\r\n\r\n");
        EXPECT_EQ(NextAnswer().status, 204);
    }
    // The network has changed, so that both are dead.
    Send({.url = m_server.Address("/3"), .timeout = 1});
    // Both peers are still open, but nobody reads from them any more, so the request can only time
    // out.
    EXPECT_EQ(NextAnswer().outcome, Outcome::Failed);
    Send({.url = m_server.Address("/3")});
    // Answers a new caller. Had the client tried the other idle connection, nobody would come
    // here.
    m_server.AnswerHttp("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n");
    EXPECT_EQ(NextAnswer().status, 200);
}

TEST_F(HttpClientTest, ADownloadGoesOnWhereItBrokeOff)
{
    // One broken download and the answer to the second attempt. An empty expected body means that
    // this attempt has to fail.
    struct Case {
        const char* version; // of the first answer
        const char* rest;
        std::string expected;
    };
    // Five bytes are there from the first attempt. In turn: the server sends the rest, which is
    // appended; the file has changed and replaces them; the part begins at 7 and leaves a gap, so
    // it fails; without an ETag the download starts afresh.
    const Case cases[] = {
        {"ETag: \"1\"", "206 Part\r\nContent-Range: bytes 5-9/10\r\nContent-Length: 5\r\n\r\nworld",
         "helloworld"},
        {"ETag: \"1\"", "200 Changed\r\nContent-Length: 3\r\n\r\nnew", "new"},
        {"ETag: \"1\"", "206 Part\r\nContent-Range: bytes 7-9/10\r\nContent-Length: 3\r\n\r\nrld", ""},
        {"X: 1", "200 OK\r\nContent-Length: 3\r\n\r\nnew", "new"}};
    for (const auto& [version, rest, expected] : cases) {
        Send({.url = m_server.Address("/file")});
        m_server.AnswerHttp("HTTP/1.1 200 OK\r\n" + std::string(version) +
                            "\r\nContent-Length: 10\r\n\r\nhello");
        EXPECT_EQ(NextAnswer().outcome, Outcome::Failed);

        Send({.url = m_server.Address("/file")});
        const std::string request = m_server.AnswerHttp("HTTP/1.1 " + std::string(rest));
        // The client asks for the rest only if it can name the version it has, which here are the
        // cases whose header begins with E.
        EXPECT_EQ(request.find("Range: bytes=5-\r\nIf-Range: \"1\"\r\n") != request.npos, version[0] == 'E')
            << request;
        const HttpResponse response = NextAnswer();
        EXPECT_EQ(response.body, expected);
        // A joined download is reported as 200 and not as 206, because the caller gets the whole
        // file.
        EXPECT_EQ(response.status, expected.empty() ? 0 : 200);
    }
}

TEST_F(HttpClientTest, AQuestionWithoutAnAnswerHoldsUpNobody)
{
    Send({.method = HttpRequest::Method::Post, .url = m_server.Address("/poll"), .body = "{}"});
    LoopbackPeer silent = m_server.Accept();
    silent.ReadHttpRequest();
    Send({.url = m_server.Address("/file")});
    // The file waits behind the unanswered POST at first, but goes out on its own after a while.
    // Without that limit, a long poll would block all downloads.
    EXPECT_FALSE(m_server.HasCaller(200));
    EXPECT_TRUE(m_server.HasCaller(4000));
    EXPECT_TRUE(m_server.AnswerHttp(Http("")).starts_with("GET /file "));
}

TEST_F(HttpClientTest, WhatThePlayerWaitsForGoesFirst)
{
    Send({.method = HttpRequest::Method::Post, .url = m_server.Address("/login"), .body = "{}"});
    LoopbackPeer login = m_server.Accept();
    login.ReadHttpRequest();
    // Sent before the picture and the file, and yet they have to come last: the kind decides, not
    // the order of sending.
    for (int i = 0; i < 2; ++i)
        Send({.kind = HttpRequest::Kind::Extra, .url = m_server.Address("/report")});
    Send({.kind = HttpRequest::Kind::Picture, .url = m_server.Address("/picture")});
    Send({.url = m_server.Address("/file")});
    // While the login is unanswered, nothing else may reach the server.
    EXPECT_FALSE(m_server.HasCaller(200));

    login.Write(Http(""));
    EXPECT_TRUE(m_server.AnswerHttp(Http("")).starts_with("GET /file "));
    EXPECT_TRUE(m_server.AnswerHttp(Http("")).starts_with("GET /picture "));
    // Accepted but not answered, so the second report has to wait for this one.
    const LoopbackPeer report = m_server.Accept();
    EXPECT_FALSE(m_server.HasCaller(200)) << "one at a time";
}

TEST_F(HttpClientTest, CancelledRequestsSaySoOnce)
{
    auto waiting = Send({.url = m_server.Address("/")});
    LoopbackPeer peer = m_server.Accept();
    waiting->Cancel();
    // The second Cancel must not lead to a second answer, and neither of them calls back from
    // within.
    waiting->Cancel();
    EXPECT_TRUE(m_answers.empty());
    EXPECT_EQ(NextAnswer().outcome, Outcome::Cancelled);

    // The answer has arrived, but the game hasn't seen it yet.
    auto answered = Send({.url = m_server.Address("/")});
    m_server.AnswerHttp("HTTP/1.1 204 Fine\r\n\r\n");
    // Waits without stepping the world, so the answer is complete but not yet delivered.
    while (answered->Progress() < 1)
        std::this_thread::sleep_for(1ms);
    answered->Cancel();
    HttpResponse late = NextAnswer();
    // Cancelling wins over the answer that has arrived, and its status of 204 is not passed on.
    EXPECT_EQ(late.outcome, Outcome::Cancelled);
    EXPECT_EQ(late.status, 0);
    ExpectNoMoreAnswers();
}

TEST_F(HttpClientTest, RunsManyAtOnceAndTellsProgress)
{
    auto first = Send({.url = m_server.Address("/1")});
    LoopbackPeer slow = m_server.Accept();
    slow.ReadHttpRequest();
    // Two of four bytes, so the progress stays at 0.5 for as long as the test holds back the rest.
    slow.Write("HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\nha");

    Send({.url = m_server.Address("/2")});
    // Served while the first download is still open, so one slow answer does not block the next
    // request.
    m_server.AnswerHttp("HTTP/1.1 201 OK\r\nContent-Length: 0\r\n\r\n");
    EXPECT_EQ(NextAnswer().status, 201);

    while (first->Progress() == 0)
        std::this_thread::sleep_for(1ms);
    EXPECT_FLOAT_EQ(first->Progress(), 0.5f);
    slow.Write("lf");
    EXPECT_EQ(NextAnswer().body, "half");
    EXPECT_FLOAT_EQ(first->Progress(), 1);
}

TEST_F(HttpClientTest, FollowsRedirectsOnlyWhenAsked)
{
    for (bool follow : {false, true}) {
        Send({.url = m_server.Address("/old"), .followRedirects = follow});
        m_server.AnswerHttp(
            "HTTP/1.1 302 Moved\r\nX-Old: 1\r\nContent-Length: 3\r\nLocation: /new\r\n\r\nold");
        if (follow)
            m_server.AnswerHttp("HTTP/1.1 200 OK\r\nContent-Length: 3\r\n\r\nnew");
        HttpResponse response = NextAnswer();
        EXPECT_EQ(response.status, follow ? 200 : 302);
        EXPECT_EQ(response.body, follow ? "new" : "old");
        // Only the headers of the last answer count. Those of the redirect must not be mixed in
        // when it was followed.
        EXPECT_EQ(response.Header("X-Old"), follow ? "" : "1");
    }
}

TEST_F(HttpClientTest, NeverSendsAPostTwice)
{
    HttpRequest request{
        .method = HttpRequest::Method::Post, .url = m_server.Address("/claim"), .body = "bonus"};
    Send(request);
    LoopbackPeer peer = m_server.Accept();
    peer.ReadHttpRequest();
    peer.Write("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n");
    EXPECT_EQ(NextAnswer().status, 200);

    // On the reused connection the server receives the claim and dies before it answers.
    Send(request);
    // Read from the old peer, which proves that the connection was used again.
    EXPECT_TRUE(peer.ReadHttpRequest().ends_with("bonus"));
    peer.Close();
    EXPECT_EQ(NextAnswer().outcome, Outcome::Failed);
    Send({.url = m_server.Address("/next")});
    std::string next;
    while (next.empty()) // Some versions of the library connect again, and send nothing.
        next = m_server.Accept().ReadHttpRequest();
    // Whatever arrives next has to be the new request. A repeated claim would show up here first.
    EXPECT_TRUE(next.starts_with("GET /next")) << next;
}

TEST_F(HttpClientTest, RefusesHeadersThatWouldSmuggleInOthers)
{
    // A line break in a value would begin another header. Send throws before anything is under
    // way, so no answer follows either.
    EXPECT_THROW(Send({.url = m_server.Address("/"), .headers = {{"Auth-Token", "t\r\nX: y"}}}),
                 ArgumentError);
    ExpectNoMoreAnswers();
}

TEST_F(HttpClientTest, EndsAtOnceWithRequestsUnderWay)
{
    auto call = Send({.url = m_server.Address("/")});
    LoopbackPeer peer = m_server.Accept();
    peer.ReadHttpRequest();
    m_client.reset();
    // An empty read means that the client has closed its end without waiting for the answer.
    EXPECT_EQ(peer.Read(1), "");
    // The handle outlives its client, and cancelling must then have no effect.
    call->Cancel();
    ExpectNoMoreAnswers();
}

TEST_F(HttpClientTest, APostStillLeavesWhenTheGameEnds)
{
    Send({.method = HttpRequest::Method::Post, .url = m_server.Address("/delete"), .body = "{\"a\":1}"});
    // Nobody has accepted the request yet when the client goes. The body must still arrive,
    // although its answer will not be delivered.
    m_client.reset();
    EXPECT_TRUE(m_server.Accept().ReadHttpRequest().ends_with("{\"a\":1}"));
    ExpectNoMoreAnswers();
}

TEST_F(HttpClientTest, AnswersThatNobodyTakesAreFreed)
{
    // The callback holds a pointer to the very call that it belongs to. If the client did not let
    // go of the callback, the two would keep each other alive.
    const auto held = std::make_shared<std::shared_ptr<HttpCall>>();
    *held = m_client->Send({.url = m_server.Address("/")}, [held](const HttpResponse&) {});
    m_server.AnswerHttp("HTTP/1.1 204 Fine\r\n\r\n");
    while ((*held)->Progress() < 1)
        std::this_thread::sleep_for(1ms);
    m_client.reset();
    // The answer has arrived but the world has not stepped. Dropping the waiting jobs must release
    // the callback too, which leaves the test's own reference as the only one.
    DropJobs();
    EXPECT_EQ(held.use_count(), 1);
}

}

}
