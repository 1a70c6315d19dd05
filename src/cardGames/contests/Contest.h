#pragma once

#include "common/avatars/MAvatarModel.h"
#include "common/models/TableFilterData.h"

#include "engine/core/Event.h"
#include "engine/data/DateTime.h"

#include <map>

// Contests: for a limited time, players earn points at certain tables, and the best ones share the prize
// pool.
namespace cardGames {

struct ContestPlayer {
    enum class RankMovement : int32_t { None, Up, Down };

    int32_t m_id = 0; // below 0 for bots
    std::shared_ptr<MAvatarModel> m_avatar_data;
    int32_t m_rank = 0;
    int64_t m_points = 0;
    int64_t m_prize = 0;
    bool m_isMe = false;
    RankMovement m_rank_movement = RankMovement::None; // since the list was last shown
};

struct ContestPaytableLine {
    int32_t m_minRank = 0;
    int32_t m_maxRank = 0;
    float m_prize = 0; // the share of the pool
    bool m_isLast = false;
};

// The prizes for a number of players.
struct ContestPaytableColumn {
    // A contest starts without players, so the column for one player also covers zero.
    void SetMinPlayers(int32_t players) { m_minPlayers = players == 1 ? 0 : players; }
    const ContestPaytableLine* LastLine() const { return m_lines.empty() ? nullptr : &m_lines.back(); }

    int32_t m_minPlayers = 0;
    int32_t m_maxPlayers = 0;
    std::vector<ContestPaytableLine> m_lines; // the best ranks come first
};

struct ContestPaytable {
    int32_t m_id = 0;
    std::vector<ContestPaytableColumn> m_columns;
};

// The prize pool, which views count up from its previous value.
struct ContestJackpot {
    void InitContestJackpot(int64_t prev_value, int64_t curr_value);
    void UpdateContestJackpot(int64_t new_curr_value);
    // Counts from the previous value to the present one during the minute after an update.
    int64_t ShownValue() const;

    int64_t m_curr_value = -1; // -1 while unknown, like the other
    int64_t m_prev_value = -1;
    DateTime m_data_update_time; // local
};

class Contest {
public:
    enum class ContestStatus : int32_t { Completed, Ongoing, Future };
    using Players = std::vector<ContestPlayer>;

    void UpdateDynamicData(int64_t curr_jackpot_value, int32_t rank, int32_t total_players);
    void SetContestPlayers(Players players);
    const std::optional<Players>& ContestPlayers() const { return m_contest_players; } // once fetched
    int64_t PoolPrize() const { return m_contest_jackpot.m_curr_value; }
    int32_t CoinsPaytableId() const { return m_paytable_Ids.empty() ? 0 : m_paytable_Ids.front(); }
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

    int32_t m_id = 0;
    ContestStatus m_status{};
    int32_t m_duration_sec = 0;
    DateTime m_time_to_switch_status; // local
    int32_t m_grace_time = 0;         // seconds from its end to the prizes
    int32_t m_rank = 0;               // the player's own
    int32_t m_total_players = 0;
    Players m_contest_players_mini_leaderboard_rank; // around the player
    Players m_contest_players_mini_leaderboard_top3;
    std::shared_ptr<const ContestPaytable> m_contest_paytable; // once loaded
    ContestJackpot m_contest_jackpot;
    std::vector<int32_t> m_paytable_Ids; // the first is that of the coins
    int32_t m_endTime = 0;               // in Unix seconds
    bool m_remind_me = true;
    float m_winFactor = 0; // of the points for a match
    float m_loseFactor = 0;
    std::map<std::string, std::pair<float, float>> m_tableFactors; // other ones, by the tables' sub-variants
    std::shared_ptr<TableFilterData> m_tableFilterData;

private:
    std::optional<Players> m_contest_players;
};

// The player's standing in a contest during a match.
struct ActiveContest {
    using Ranks = std::map<int32_t, int32_t>; // by player, as last shown

    int64_t PointsDelta() const
    {
        return m_current_player_in_contest ? m_current_player_in_contest->m_points - m_startGamePoints : 0;
    }

    int32_t m_startGameRank = 0;
    int64_t m_startGamePoints = 0;
    std::optional<ContestPlayer> m_current_player_in_contest;
    Ranks m_full_player_ids_snapshot;
    Ranks m_top3_player_ids_snapshot;
    Ranks m_rank_player_ids_snapshot;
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
    int32_t m_contest_id = 0;
    int64_t m_contest_coins_prize = 0;
    int32_t m_contest_rank = 0;
};

// What changes while a contest runs.
struct ContestDynamicData {
    int32_t m_contest_id = 0;
    int64_t m_curr_jackpot_value = 0;
    int32_t m_rank = 0;
    int32_t m_total_players = 0;
};

}
