#pragma once

#include "server/World.h"
#include "server/features/Seasons.h"
#include "server/net/Faults.h"
#include "server/net/GameSocket.h"

#include <functional>
#include <map>

namespace server {

// What has happened to a player. Coins and gems are listed by their source: a feature, "levels" or "gifts". A
// voucher counts as the coins of the buy-in that it pays.
struct Diary {
    std::map<std::string, int64_t> coins{};
    std::map<std::string, int64_t> gems{};
    int matches = 0;
    int64_t staked = 0;
    int64_t lost = 0; // at the tables

    int64_t FreeCoins() const;
};

// Somebody who never pays. The player signs in three times a day, plays some matches against the bot, and
// does everything that the running features offer, through the server's own commands. Each one has a server
// without a network to themselves, so that many can live at once.
class TypicalPlayer {
public:
    struct Habits {
        int matchesADay = 5;
        int percentOfShortMatches = 40; // of one round; the others go to 50 points or more
        int percentOfRummy51 = 20;
        int buyInsInReserve = 20; // that the player wants to have, except for the sake of a task
        bool waitsAtGates = true; // rather than spend rolls on them
        std::vector<std::string> campaigns{"everyday"};
    };

    // A feature that the player uses. Each is one row in Visits.cpp.
    struct Place {
        const char* name; // of the feature
        const char* data;
        const char* part; // of the data that describes the seasons, or ""
        void (TypicalPlayer::*visit)();
        bool hasGoal = true;      // that all can reach in a season, unlike the first place of a competition
        int firstPrizeWithin = 2; // days; 0 promises none
    };
    static const std::vector<Place>& Places();

    // The player arrives at a time in seconds since 1970.
    TypicalPlayer(const AccountSetup& setup, int64_t arrival, uint64_t seed, Habits habits);
    TypicalPlayer(const AccountSetup& setup, int64_t arrival, uint64_t seed)
        : TypicalPlayer(setup, arrival, seed, Habits())
    {
    }

    void LiveADay();
    // Claims, opens and plays all that needs no match. Throws an Error if that never ends.
    void Visit();
    // Buys the entry of a zone that costs gems, or says that it isn't on offer or too dear.
    bool Exchange(const std::string& campaign, const std::string& zone, size_t entry);
    // Pays gems for a night climb, or returns false if there are too few.
    bool ClimbForGems();
    void Grant(const Json& goods) { m_world.wallet.Grant(m_player, goods); }

    const Player& Account() const { return m_player; }
    int64_t Wealth() const; // coins and vouchers
    Diary diary{};

    // A feature's season as the player has lived it, in seconds since 1970.
    struct SeasonSeen {
        Season season;
        int64_t since;
        std::optional<int64_t> finished{}; // when its last goal was reached
    };
    struct FeatureSeen {
        int64_t since = 0; // when the player first found it open
        std::optional<int64_t> firstPrize{};
        std::vector<SeasonSeen> seasons{};
    };
    std::map<std::string, FeatureSeen> features{};

    const TableOffer* ChooseTable();
    int64_t Now() const { return m_world.scheduler.Seconds(); }

private:
    class SettlementWitness;

    // --- the day

    void WaitUntil(int64_t time);
    void SignIn();
    void PlayMatch();
    void Finish(const TableOffer& table);
    int64_t BuyInOfTasks();

    // --- visits (Visits.cpp)

    void Note(const Place& place); // that the player has found it open
    void ClaimGifts();
    void DoMissions();
    void DoQuests();
    void DoHarvest();
    void DoRace();
    void DoContests();
    void DoAlbums();
    bool OpenPacks(int album, const Json& described);
    void DoClimbs();
    void Climb(int mostRevivals, int reviveFromStage);
    void DoMine();
    void DoWalk();
    void DoBingo();
    void UseJoker(const Json& progress);
    void DoRoad();

    // Runs the action and books what it brings under the name.
    void Book(const std::string& name, const std::function<void()>& action);
    Json Ask(const std::string& path, const Json& body = Json::Object());
    bool Do(const std::string& path, const Json& body = Json::Object())
    {
        return Ask(path, body)["sts"].Text() == "S";
    }
    void TakePrize(); // of the feature that is being booked
    void EndSeason(); // of the same: its last goal is reached

    World m_world;
    Faults m_faults;
    GameSocket m_socket;
    Habits m_habits;
    Random m_random;
    Player& m_player;
    std::string m_booked;
    int m_requests = 0; // of the present visit
    int m_matches = 0;
    int64_t m_lastRace = 0;
    int64_t m_wealthAfterSettlement = 0;
};

}
