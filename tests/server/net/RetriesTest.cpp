/*
 * Sends claims and their repetitions in different orders and checks that each request is paid
 * once. An attempt carries the time of its sending in its signature and may be marked as a retry;
 * the server has to tell from this, and from the body, whether it knows the request. Seed and
 * clock are fixed, so the runs are alike.
 */
#include "support/WireClient.h"

namespace server {

namespace {

using namespace std::chrono_literals;

// Both bonuses can be claimed several times a day, so only the recognition of a repetition limits them.
const std::string video = R"({"bTe":16})";
const std::string otherVideo = R"({"bTe":20})";
const std::string namedVideo = R"({"bTe":16,"mDa":"videos+video-lobby+7.0"})";
constexpr int videoCoins = 750;
constexpr int otherVideoCoins = 500;

// The time is that of sending; the order of arrival is the order in the list, which may differ.
struct Attempt {
    std::string body;
    int sentAt; // in seconds
    enum { First, Retry } kind = First;
};

class Retries : public testing::Test {
protected:
    void SignIn(const std::string& device) { m_client.SignIn(Json::Object({{"dId", device}})); }
    Json Send(const std::string& command, const Attempt& attempt)
    {
        // The signature takes milliseconds, hence the factor and the wider type.
        auto headers = m_client.Signature(attempt.body, int64_t(attempt.sentAt) * 1000);
        if (attempt.kind == Attempt::Retry)
            headers.push_back("Retry: 1");
        return Json::Parse(m_client.Post("/api/" + command, attempt.body, headers).body)[command];
    }
    Player Account() { return m_server.Account(m_client.player); }

    LocalServer m_server{{.clock = Clock::Manual(86'400 * 20'000), .seed = 7}};
    WireClient m_client{m_server};
};

TEST_F(Retries, EachRequestPaysOnceInWhateverOrderItsAttemptsArrive)
{
    constexpr auto retry = Attempt::Retry;
    // For the retry at 31, a request at 33 and a late attempt from 1, the first and last are one
    // request, so two are paid: 1,500 coins. With the plain body a retry after 199 seconds counts
    // as a new request, while the named body is still recognized after 899.
    const struct {
        const char* name;
        std::vector<Attempt> arrivals;
        int coins;
    } cases[] = {
        {"two answers are lost", {{video, 1}, {video, 31, retry}, {video, 61, retry}}, videoCoins},
        {"another request comes between",
         {{video, 1}, {otherVideo, 2}, {video, 31, retry}},
         videoCoins + otherVideoCoins},
        {"the retry overtakes the first attempt", {{video, 31, retry}, {video, 1}}, videoCoins},
        {"a second request overtakes it too", {{video, 31, retry}, {video, 33}, {video, 1}}, 2 * videoCoins},
        {"the transport repeats an attempt", {{video, 1}, {video, 1}}, videoCoins},
        {"the machine sleeps before the retry", {{namedVideo, 1}, {namedVideo, 900, retry}}, videoCoins},
        {"the player asks twice", {{video, 1}, {video, 2}}, 2 * videoCoins},
        {"the player asks again after a retry", {{video, 1, retry}, {video, 2}}, 2 * videoCoins},
        {"the first attempt of a later request is lost", {{video, 1}, {video, 200, retry}}, 2 * videoCoins},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        // The name of the case serves as the device, so each case begins with a new account.
        SignIn(each.name);
        int now = 0;
        for (const Attempt& attempt : each.arrivals) {
            // The clock moves forward or stands still: arrivals sent at 31, 33 and 1 advance it by
            // 31, 2 and 0 seconds.
            m_server.Advance(std::chrono::seconds(std::max(0, attempt.sentAt - now)));
            now = std::max(now, attempt.sentAt);
            const Json answer = Send("claimBonus", attempt);
            // When another bonus came between, the repeated answer must show 1,250 coins more than
            // at the start, not the 750 of its first sending.
            EXPECT_EQ(answer["cBe"].Long(), Account().coins) << "a repeated answer has the present balance";
        }
        EXPECT_EQ(Account().coins - Player().coins, each.coins);
    }
}

TEST_F(Retries, GoodsThatALoginHasBroughtAreNotAnnouncedAgain)
{
    SignIn("phone");
    Send("claimBonus", {video, 1});
    SignIn("phone");
    // The second login has already brought the new balance, so the retry gets an error that keeps
    // the client from showing the coins twice.
    EXPECT_EQ(Send("claimBonus", {video, 31, Attempt::Retry})["eNr"].Int(), 802);
    EXPECT_EQ(Account().coins - Player().coins, videoCoins);
}

TEST_F(Retries, ARequestThatMovedNothingIsAnsweredAfresh)
{
    SignIn("phone");
    const std::string question = Json::Object({{"uky", m_client.player}}).Write();
    Send("getOpponentStats", {question, 1});
    Send("claimBonus", {video, 2});
    // The question changed no account, so its retry is worked out again and shows the balance
    // after the bonus, not the one from before.
    EXPECT_EQ(Send("getOpponentStats", {question, 3, Attempt::Retry})["cBe"].Long(), Account().coins);
}

}

}
