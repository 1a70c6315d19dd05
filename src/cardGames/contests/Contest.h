#pragma once

#include "common/avatars/MAvatarModel.h"
#include "common/goods/TableFilterData.h"

#include "engine/core/Event.h"
#include "engine/data/DateTime.h"

#include <map>

// Contests: for a limited time, players earn points at certain tables, and the best ones share the prize
// pool.
namespace cardGames {

struct ContestPlayer {
    enum class RankMovement : int32_t { None, Up, Down };

    int32_t id = 0; // below 0 for bots
    std::shared_ptr<MAvatarModel> avatarData;
    int32_t rank = 0;
    int64_t points = 0;
    int64_t prize = 0;
    bool isMe = false;
    RankMovement rankMovement = RankMovement::None; // since the list was last shown
};

struct ContestPaytableLine {
    int32_t minRank = 0;
    int32_t maxRank = 0;
    float prize = 0; // the share of the pool
    bool isLast = false;
};

// The prizes for a number of players.
struct ContestPaytableColumn {
    // A contest starts without players, so the column for one player also covers zero.
    void SetMinPlayers(int32_t players) { minPlayers = players == 1 ? 0 : players; }
    const ContestPaytableLine* LastLine() const { return lines.empty() ? nullptr : &lines.back(); }

    int32_t minPlayers = 0;
    int32_t maxPlayers = 0;
    std::vector<ContestPaytableLine> lines; // the best ranks come first
};

struct ContestPaytable {
    int32_t id = 0;
    std::vector<ContestPaytableColumn> columns;
};

// The prize pool, which views count up from its previous value.
struct ContestJackpot {
    void InitContestJackpot(int64_t prevValue, int64_t currValue);
    void UpdateContestJackpot(int64_t newCurrValue);
    // Counts from the previous value to the present one during the minute after an update.
    int64_t ShownValue() const;

    int64_t currValue = -1; // -1 while unknown, like the other
    int64_t prevValue = -1;
    DateTime dataUpdateTime; // local
};

class Contest {
public:
    enum class ContestStatus : int32_t { Completed, Ongoing, Future };
    using Players = std::vector<ContestPlayer>;

    void UpdateDynamicData(int64_t currJackpotValue, int32_t rank, int32_t totalPlayers);
    void SetContestPlayers(Players players);
    const std::optional<Players>& ContestPlayers() const { return m_contestPlayers; } // once fetched
    int64_t PoolPrize() const { return contestJackpot.currValue; }
    int32_t CoinsPaytableId() const { return paytableIds.empty() ? 0 : paytableIds.front(); }
    // Returns whether the contest is over by the client's clock while the server has not announced the
    // winners.
    bool IsCalculatingResults() const;

    // The prizes at the present number of players, or null until the paytable is known.
    const ContestPaytableColumn* FindActivePaytable() const;
    int64_t CalculatePrize(const ContestPaytableLine& line) const; // in tens, as the server pays it
    int64_t FindPrizeMatch(int32_t rank) const;                    // 0 if the rank wins nothing
    bool IsInTheMoney(int32_t rank) const { return FindPrizeMatch(rank) > 0; }
    // The next better line for a player with this rank, which is 0 for one without points. Null in the best.
    const ContestPaytableLine* FindNextRankAndPrize(int32_t rank) const;

    Event<> OnContestPlayersUpdated;
    Event<> OnContestDynamicDataUpdated;

    int32_t id = 0;
    ContestStatus status{};
    int32_t durationSec = 0;
    DateTime timeToSwitchStatus; // local
    int32_t graceTime = 0;       // seconds from its end to the prizes
    int32_t rank = 0;            // the player's own
    int32_t totalPlayers = 0;
    Players contestPlayersMiniLeaderboardRank; // around the player
    Players contestPlayersMiniLeaderboardTop3;
    std::shared_ptr<const ContestPaytable> contestPaytable; // once loaded
    ContestJackpot contestJackpot;
    std::vector<int32_t> paytableIds; // the first is that of the coins
    int32_t endTime = 0;              // in Unix seconds
    bool remindMe = true;
    float winFactor = 0; // of the points for a match
    float loseFactor = 0;
    std::shared_ptr<TableFilterData> tableFilterData;

private:
    std::optional<Players> m_contestPlayers;
};

// The player's standing in a contest during a match.
struct ActiveContest {
    using Ranks = std::map<int32_t, int32_t>; // by player, as last shown

    int64_t PointsDelta() const
    {
        return currentPlayerInContest ? currentPlayerInContest->points - startGamePoints : 0;
    }

    int32_t startGameRank = 0;
    int64_t startGamePoints = 0;
    std::optional<ContestPlayer> currentPlayerInContest;
    Ranks fullPlayerIdsSnapshot;
    Ranks top3PlayerIdsSnapshot;
    Ranks rankPlayerIdsSnapshot;
};

class ContestsList {
public:
    using ContestPointer = std::shared_ptr<Contest>;
    using Contests = std::vector<ContestPointer>;

    // The active contests are kept: they are identified by id, since each reply brings new objects.
    void SetContests(const Contests& contests);

    const Contests& CompletedContests() const { return m_completedContests; }
    const Contests& OngoingContests() const { return m_ongoingContests; }
    const Contests& FutureContests() const { return m_futureContests; }
    Contests AllContests() const; // the ongoing ones first, then those to come
    ContestPointer GetContestByID(int32_t id) const;
    // Null if there is none.
    ContestPointer HighestPrizeOngoingContest() const;
    ContestPointer HighestPrizeFutureContest() const;

    ActiveContest& GetActiveContest(int32_t id) { return m_activeContests[id]; }
    void ClearActiveContests() { m_activeContests.clear(); }

    Event<> OnContestDataChanged; // raised by the code that refreshes the contests

private:
    void AddContestToList(const ContestPointer& contest);

    Contests m_completedContests;
    Contests m_ongoingContests;
    Contests m_futureContests;
    std::map<int32_t, ActiveContest> m_activeContests;
};

// A prize that waits to be claimed.
struct ClaimContestData {
    int32_t contestId = 0;
    int64_t contestCoinsPrize = 0;
    int32_t contestRank = 0;
};

// What changes while a contest runs.
struct ContestDynamicData {
    int32_t contestId = 0;
    int64_t currJackpotValue = 0;
    int32_t rank = 0;
    int32_t totalPlayers = 0;
};

}
