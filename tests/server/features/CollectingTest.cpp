/*
 * Plays the same forty matches on two servers with equal seeds, for one player who collects prizes
 * at random moments and one who waits, and compares their coins and gems at the end. Life joins a
 * server and its player: it moves the clock, wins a match on demand and sends the collecting
 * requests. Both lives have to get the same pauses and thoughts in the same order, or they would
 * drift apart. After 30 more days a last round lets both collect what is left.
 */
#include "server/match/MatchTest.h"

#include "engine/data/Random.h"
#include "server/Files.h"
#include "server/features/Seasons.h"

namespace server {

namespace {

constexpr int table = 520; // regular gin to 50 points, buy-in 5,000

// A player of a server of its own. Two of them with the same seed live through the same days.
class Life {
public:
    explicit Life(uint64_t seed)
        : m_server({.features = {"missions", "quests", "topicals"},
                    .clock = Clock::Manual(),
                    .seed = seed,
                    .ownThread = false})
    {
    }

    void Advance(Duration duration) { m_server.Advance(duration); }
    // Wins a match, after the player has thought for a while.
    void Win(Duration thought, const std::function<void()>& meanwhile = [] {})
    {
        // A turn lasts far longer than a thought, which stays near five minutes at most, so the
        // match waits for the winning move.
        m_server.PrepareMatch({.firstMover = North, .turnTime = 24h});
        m_player.Join(table);
        m_player.Await("C3");
        Advance(thought);
        // Runs between the thought and the winning move, so prizes can be claimed in the middle of
        // a match.
        meanwhile();
        m_player.Tell("X3", "1,10");
    }

    // Everything that a client can send to collect prizes, most of it in vain.
    void Collect(int command)
    {
        const Json missions = Ask("/api/getChallenges", {});
        switch (command) {
        case 0:
            for (const Json& mission : missions["msns"])
                for (const Json& task : mission["chs"])
                    Ask("/api/claimChallengePrize", {{"mId", mission["mId"]}, {"oId", task["oId"]}});
            break;
        case 1:
            for (const Json& prize : missions["mAGs"])
                Ask("/api/claimMissionPrize", {{"mId", prize["mId"]}});
            break;
        case 2:
            Ask("/services/quests/endGameSingle", {});
            break;
        case 3:
            // Stages count from 1 and stop before nSs: a quest with nSs 4 is asked for 1, 2 and 3.
            for (const Json& quest : Ask("/services/quests/getQuests", {})["uQDa"])
                for (int stage = 1; stage < quest["nSs"].Int(); ++stage)
                    Ask("/services/quests/collectStagePrizes",
                        {{"qId", quest["qId"]}, {"sIds", Json::Array({stage})}});
            break;
        case 4:
            for (int chest = 0; chest < 5; ++chest)
                Ask("/services/topicalactivity/collectStagePrizes", {{"oId", chest}});
            break;
        default:
            for (const Json& bonus : m_player.SignIn()["bDa"])
                if (bonus["bTe"].Int() == 5) // what an ended season owes
                    Ask("/api/claimBonus", {{"bTe", bonus["bTe"]}, {"bTn", bonus["bTn"]}});
        }
    }
    // Has to grow with the switch in Collect, whose default is the sixth command. The last round
    // counts up to it and would leave out a new case.
    static constexpr int commands = 6;
    void SignIn() { m_player.SignIn(); }

    std::pair<int64_t, int64_t> Balances() const
    {
        const Player account = m_server.Account(m_player.Id());
        return {account.coins, account.gems};
    }

private:
    Json Ask(const std::string& path, std::vector<Json::Member> body) const
    {
        return m_player.Rest().Ask(path, Json::Object(std::move(body)));
    }

    LocalServer m_server;
    WirePlayer m_player{m_server, {.level = 60, .coins = 1'000'000, .isTester = true}};
};

}

// One player collects all the time and the other one never, until they have nothing left to collect.
TEST(Collecting, BringsTheSameHoweverOftenAndWhenever)
{
    const Seasons days(ReadData("missions.json")["missions"]["daily"]);
    const Seasons quests(ReadData("quests.json"));
    for (uint64_t seed = 1; seed <= 5; ++seed) {
        SCOPED_TRACE(seed);
        engine::data::Random random(seed);
        Life eager(seed), patient(seed);
        int64_t now = 1'800'000'000;
        const auto collect = [&] {
            eager.SignIn();
            for (int left = random.Next(6); left > 0; --left)
                eager.Collect(random.Next(Life::commands));
        };
        for (int step = 0; step < 40; ++step) {
            const int64_t next = std::min(days.At(now).end, quests.At(now).end);
            // Unless the draw is 0, the pause stops a minute before a daily mission or a quest
            // ends, so a match can run across that end. With 3,600 seconds left the pause is
            // 3,540, and a thought of 200 finishes 140 seconds late. With less than a minute left
            // it is negative and counts as 0 below.
            const int64_t pause = random.Next(3) == 0 ? random.Next(1, 40 * 3600) : next - now - 60;
            const int thought = random.Next(4, 300);
            for (Life* life : {&eager, &patient})
                life->Advance(std::chrono::seconds(std::max<int64_t>(pause, 0)));
            collect();
            patient.SignIn(); // Whoever comes has something to collect already.
            patient.Win(std::chrono::seconds(thought), [&] { patient.SignIn(); });
            eager.Win(std::chrono::seconds(thought), collect);
            collect();
            patient.SignIn();
            // The test follows the time by itself, since Life doesn't tell it: a pause of 3,540
            // and a thought of 200 add 3,745.
            now += std::max<int64_t>(pause, 0) + thought + 5;
        }
        for (Life* life : {&eager, &patient}) {
            life->Advance(24h * 30);
            for (int command = 0; command < Life::commands; ++command)
                life->Collect(command);
        }
        EXPECT_EQ(eager.Balances(), patient.Balances());
    }
}

}
