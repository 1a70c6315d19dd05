// Many matches in one run of the program, over a bad network (docs/stress.md).
#include "scenarios/faults/PatientPlayer.h"

#include "common/comm/RestClient.h"
#include "engine/core/Subscriptions.h"
#include "server/Files.h"
#include "server/World.h"
#include "support/WirePlayer.h"

#include <iostream>
#include <malloc.h>

using namespace std::chrono_literals;

using namespace engine::aliases;

namespace {

// What the program holds while it shows the lobby.
struct Census {
    Census()
    {
        // Everything is counted under a key made of its kind and its class or root, so two
        // censuses can be compared key by key and growth in one class cannot hide behind a decline
        // in another.
        for (const auto& component : engine::FindAll<Component>(true))
            ++counts["components of " + ClassOf(component.Get())];
        for (const auto& root : engine::AllRoots())
            CountObjects(*root, "objects in " + root->Name());
        for (const engine::Owner* owner : engine::OwnersOfSubscriptions())
            ++counts["subscriptions of " + ClassOf(owner)];
        for (const engine::Owner* owner : engine::OwnersOfRoutines())
            ++counts["routines of " + ClassOf(owner)];
        // Blocks that malloc maps on their own are missing from uordblks and stand in hblkhd, so
        // it takes the sum of both.
        bytes = int64_t(mallinfo2().uordblks + mallinfo2().hblkhd); // 0 under the sanitizers
    }
    static std::string ClassOf(const engine::Owner* owner)
    {
        // Dereferencing gives the class of the object itself rather than Owner. A null owner has
        // to be caught first, because typeid would throw.
        return owner ? typeid(*owner).name() : "nobody";
    }
    void CountObjects(const SceneObject& object, const std::string& kind)
    {
        // All descendants count under the name of their root: a root with two children, one of
        // which has a child, adds 4.
        ++counts[kind];
        for (const auto& child : object.ChildList())
            CountObjects(*child, kind);
    }
    // Adds up the keys that begin with the given word: "objects" takes in each "objects in ..."
    // key, but no "components of ..." key.
    int Total(std::string_view kind) const
    {
        int total = 0;
        for (const auto& [name, count] : counts)
            total += name.starts_with(kind) ? count : 0;
        return total;
    }

    std::map<std::string, int> counts;
    int64_t bytes;
    int requests = 0; // of an hour in the lobby in which the player does nothing
};

// Plays matches one after the other with PlayMatch, under faults that ChooseFault picks, and in
// between brings the program back to a comparable state for TakeCensus. The random choices here
// come from one generator that starts with the seed.
class Evening {
public:
    explicit Evening(uint64_t seed)
        : m_game("Faults/Evening", {.seed = seed}), m_random(seed), m_player(m_game, seed)
    {
        IgnoreReportsOfInjectedFaults(m_game);
        PlaceServers(m_game, seed);
        m_game.Start({.level = 200, .coins = richBalance, .features = {"contests"}}); // which poll
        m_player.ReachLobby();
        m_server.Access([this](server::World& world) {
            // The shortest table of each kind stands for it.
            std::map<std::string, server::TableOffer> kinds;
            for (const auto& [id, table] : world.rooms.Tables()) {
                const std::string kind{table.isRummy51 ? 'C' : 'G', table.variant, table.subVariant};
                // The test with contains has to come first, since kinds[kind] would insert an
                // empty offer for a kind not seen yet.
                if (table.minLevel >= 0 && (!kinds.contains(kind) || LengthOf(table) < LengthOf(kinds[kind])))
                    kinds[kind] = table;
            }
            for (const auto& [kind, table] : kinds)
                m_tables.push_back(table.id);
        });
        m_server.SetFaultPolicy(
            [this](std::string_view where, std::string_view) { return ChooseFault(where); });
        m_player.betweenLooks = [this] { LetTheOtherPlay(); };
    }
    ~Evening()
    {
        // The policy refers to this object, so it goes before the members do. Problems are
        // collected last to include those of stopping.
        m_server.SetFaultPolicy({});
        m_game.Stop();
        ReportProblems();
    }

    void PlayMatch()
    {
        m_isNetworkBad = true;
        if (!PlayAgain())
            JoinFromLobby();
        m_player.wantsToQuit = false;
        // One match in five is given up after 5 to 60 seconds of the server's time. In the others
        // the hour is meant to be out of reach.
        const auto quitTime = m_server.Now() + (Chance(5) ? 1s * m_random.Next(5, 60) : 1h);
        // The player keeps this function after PlayMatch has returned, so quitTime is copied into
        // it.
        m_player.betweenLooks = [&, quitTime] {
            m_player.wantsToQuit = m_server.Now() > quitTime;
            LetTheOtherPlay();
        };
        m_player.FinishMatch();
        const server::MatchState end = m_player.Match().value();
        const bool isFair = WinnerByScore(end) || m_player.wantsToQuit;
        // The value is settled by now, so there is nothing to wait for: the call serves as a check
        // with a message.
        m_game.WaitUntil([&] { return isFair; }, "a match that is not lost on time", 0);
        m_player.ReachResults();
    }

    Census TakeCensus()
    {
        // From here on no new faults are chosen, and the counts do not depend on what a fault has
        // left half done.
        m_isNetworkBad = false;
        m_other.reset();
        // The lobby shows the room of the last match, so that has to be the same each time.
        m_player.ReachLobby();
        m_player.SitDown(m_tables.front());
        // The function from PlayMatch would set wantsToQuit anew at each look, so it has to go
        // before the flag is set.
        m_player.betweenLooks = {};
        m_player.wantsToQuit = true;
        m_player.FinishMatch();
        m_player.ReachLobby();
        WaitForTheContestsOfTheStart();
        m_player.ReachLobby();
        m_player.CheckLobby();
        // Drops the requests made on the way here, so that only those of the following hour are
        // counted.
        m_server.TakeReceived();
        m_game.Run(3600);
        const size_t requests = m_server.TakeReceived().size();
        m_player.ReachLobby();
        const auto isAsking = [](const engine::Owner* owner) {
            return dynamic_cast<const common::RestClient*>(owner) != nullptr;
        };
        // A request under way has a routine of its own, which would count in one census and not in
        // another.
        m_game.WaitUntil([&] { return std::ranges::none_of(engine::OwnersOfRoutines(), isAsking); },
                         "the answers to the lobby's requests");
        m_game.ClearLog(); // What the test has recorded must not count as the program's memory.
        ReportProblems();
        Census census;
        census.requests = int(requests);
        return census;
    }

    int faults = 0;
    int matchesAgainstAPerson = 0;

private:
    static constexpr int64_t richBalance = 900'000'000;

    // A round weighs as much as 30 points: 3 rounds without a target give 90 and count as shorter
    // than a target of 100.
    static int LengthOf(const server::TableOffer& table) { return table.targetPoints + 30 * table.rounds; }
    bool Chance(int oneIn) { return m_random.Next(oneIn) == 0; }

    // Contests come and go. Without this, their views and requests would be in some counts only.
    void WaitForTheContestsOfTheStart()
    {
        const auto contests = server::ReadData("contests.json");
        // One round of the contests is the time in which all plans have had their turn: 2 hours
        // and 1 of pause with 4 plans make 12 hours.
        const std::chrono::duration<double> round =
            1h * (contests["hours"].Int() + contests["pauseHours"].Int()) * int(contests["plans"].Count());
        const std::chrono::duration<double> since = m_server.Now() - m_start;
        m_game.Minimise();
        // Moves on to a whole number of rounds since the start. With rounds of 12 hours and 30
        // hours gone, 6 are left over and 6 more are skipped.
        m_game.Skip(round.count() - std::fmod(since.count(), round.count()));
        m_game.Restore();
    }

    void ReportProblems()
    {
        // ADD_FAILURE does not end the test, so the evening goes on and the destructor can call
        // this too.
        for (const std::string& problem : m_game.TakeProblems())
            ADD_FAILURE() << problem;
    }

    std::optional<server::Fault> ChooseFault(std::string_view where)
    {
        // The other player would repeat a move that is delayed, so only the answers to it are hit.
        if (!m_isNetworkBad || where.ends_with("XX") || (m_isOtherActing && !where.starts_with('>')) ||
            !Chance(30))
            return std::nullopt;
        // Half of the faults are delays, a quarter of which may last up to 9 s instead of 2 s. The
        // rest is split evenly between the two kinds of cut.
        ++faults;
        if (Chance(2))
            return server::Fault{.delay = 1ms * m_random.Next(100, Chance(4) ? 9000 : 2000)};
        return Chance(2) ? server::Fault{.cut = true} : server::Fault{.cutAfter = true};
    }

    // Returns whether the results have led to another match.
    bool PlayAgain()
    {
        const char* button = Chance(2) ? "Controls/Rematch" : "Controls/NewMatch";
        if (m_other || !Chance(3) || !m_game.CanClick(button))
            return false;
        m_player.wantsToQuit = false;
        // The table has to be read before the click, which leads away from the finished match.
        const server::MatchState last = m_player.Match().value();
        m_game.Click(button);
        m_player.SitDown(last.table.id);
        return true;
    }

    void JoinFromLobby()
    {
        m_player.ReachLobby();
        m_player.CheckLobby();
        m_other.reset();
        if (Chance(3))
            Visit();
        // Takes the tables in turn, so that a long run gets to each kind: with 3 tables the order
        // is 0, 1, 2, 0.
        m_table = m_tables[m_nextTable++ % m_tables.size()];
        m_player.betweenLooks = {};
        if (Chance(5)) {
            ++matchesAgainstAPerson;
            // The other player's requests pass through the same fault policy, so the network is
            // good until it has joined. It sits down first, and the program then joins it at the
            // same table.
            m_isNetworkBad = false;
            m_server.PrepareMatch({.waitsForPerson = true});
            m_other.emplace(m_server, server::AccountSetup{.level = 200, .coins = richBalance});
            m_other->Join(m_table);
            m_isNetworkBad = true;
        }
        m_player.SitDown(m_table);
    }

    void LetTheOtherPlay()
    {
        const auto match = m_other ? m_server.MatchOf(m_other->Id()) : std::nullopt;
        if (!match || match->winner || !Chance(3))
            return;
        // ChooseFault reads this flag while the calls below run, and so knows whose requests it
        // sees.
        m_isOtherActing = true;
        // A player who has lost the connection has to come back before it can move, and that takes
        // up this turn.
        if (match->seats[m_other->OwnSeat()].connection == 0)
            m_other->Reconnect();
        else if (m_other->IsToMove())
            m_other->PlayLikeTheBot();
        m_isOtherActing = false;
    }

    void Visit()
    {
        const std::vector<const char*> visits[] = {
            {"BuyCoins", "CashierItem1/Button", "TestStoreDialog/Buy"},
            {"LobbyHeaderView/Player", "EditAvatar", "Tabs/Hair"},
            {"OpenMenu", "Entries/Settings"},
        };
        // The clicks of a visit build on each other, each one opening what the next one needs.
        for (const char* path : visits[m_random.Next(int(std::size(visits)))])
            m_game.Click(path);
        m_game.Run(2);
        m_player.ReachLobby();
    }

    // The order of these members matters: the server belongs to the game, and the start time and
    // the player need what stands above them.
    TestDriver m_game;
    server::LocalServer& m_server = m_game.Server();
    const server::Time m_start = m_server.Now();
    engine::data::Random m_random;
    PatientPlayer m_player;
    std::optional<server::WirePlayer> m_other;
    std::vector<int> m_tables;
    size_t m_nextTable = 0;
    int m_table = 0;
    bool m_isNetworkBad = false;
    bool m_isOtherActing = false;
};

void Report(int matches, const Evening& evening, const Census& census)
{
    std::cout << Format("after {0} matches ({1} against a person) and {2} faults: {3} objects, {4} "
                        "subscriptions, {5} routines, {6} requests an hour, {7} KB",
                        matches, evening.matchesAgainstAPerson, evening.faults, census.Total("objects"),
                        census.Total("subscriptions"), census.Total("routines"), census.requests,
                        census.bytes / 1024)
              << std::endl;
}

}

TEST(Faults, OfALongEvening)
{
    constexpr int betweenCounts = 20;
    constexpr int64_t toleratedGrowth = 4 << 20; // caches, and the server in this same process
    const int matches = LengthOfRun("STRESS_MATCHES", 4);
    Evening evening(uint64_t(LengthOfRun("STRESS_SEED", 1)));
    std::optional<Census> early;
    for (int match = 1; match <= matches; ++match) {
        SCOPED_TRACE(Format("match {0}", match));
        evening.PlayMatch();
        // Counts after every 20th match at most, and at least twice in a run of two or more: 4
        // matches give a census after 2 and 4, and 5 give one after 2, 4 and 5. The lower bound of
        // 1 keeps a single match from dividing by zero.
        if (match % std::clamp(matches / 2, 1, betweenCounts) != 0 && match != matches)
            continue;
        const Census census = evening.TakeCensus();
        Report(match, evening, census);
        // The first census comes after some matches, so what is loaded once and kept is already in
        // it. It is compared with itself here, which passes.
        if (!early)
            early = census;
        for (const auto& [kind, count] : census.counts) {
            // A routine can be at work for a moment, such as one that counts a prize up.
            const int tolerated = kind.starts_with("routines") ? 1 : 0;
            // A kind that was missing from the first census gets a count of 0 there, so a new
            // class or root fails as well. Fewer than before is fine.
            EXPECT_LE(count, early->counts[kind] + tolerated) << kind;
        }
        // With 40 requests in the first census, up to 52 pass.
        EXPECT_LE(census.requests, early->requests + early->requests / 4 + 2); // Some come at random times.
        EXPECT_LE(census.bytes, early->bytes + toleratedGrowth);
    }
}
