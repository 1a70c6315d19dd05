/*
 * Keeps the state of contests and works out their jackpots and prizes. New figures enter through
 * UpdateDynamicData and SetContestPlayers, which store them before raising their events, so
 * listeners read the new state. A prize is found by going from the number of players to a paytable
 * column, from the rank to a line in it, and from there to a share of the pool. ContestsList sorts
 * the contests by status.
 */
#include "cardGames/contests/Contest.h"

#include "common/base/Log.h"

#include "engine/data/Format.h"

namespace cardGames {

namespace {

// A contest whose time is over only counts while there is no other one.
ContestsList::ContestPointer HighestPrize(const ContestsList::Contests& contests, std::string_view whenNone)
{
    // Pairs compare their first member first, so a contest with time left and a prize of 500 beats
    // an expired one with 9000. The time is taken once, so that all are judged by the same moment.
    const auto rank = [now = DateTime::LocalNow()](const ContestsList::ContestPointer& contest) {
        return std::pair(contest->timeToSwitchStatus >= now, contest->PoolPrize());
    };
    if (!contests.empty())
        return *std::ranges::max_element(contests, {}, rank);
    Log(whenNone, Module::Contest);
    return nullptr;
}

}

void ContestJackpot::InitContestJackpot(int64_t prevValue, int64_t currValue)
{
    this->prevValue = prevValue;
    this->currValue = currValue;
    dataUpdateTime = DateTime::LocalNow();
}

void ContestJackpot::UpdateContestJackpot(int64_t newCurrValue)
{
    // The old value is passed by copy and becomes the previous one. On the first update that is
    // -1, which makes ShownValue skip the counting.
    InitContestJackpot(currValue, newCurrValue);
    if (prevValue != currValue)
        Log(Format("A contest's jackpot goes from {0} to {1}", prevValue, currValue), Module::Contest);
}

int64_t ContestJackpot::ShownValue() const
{
    constexpr double countTime = 60;
    const double part = (DateTime::LocalNow() - dataUpdateTime).TotalSeconds() / countTime;
    // An unknown previous value, a falling jackpot, a clock that was set back and a finished count
    // all show the present value at once.
    if (prevValue < 0 || prevValue > currValue || part < 0 || part >= 1)
        return currValue;
    // From 1000 to 1600, 15 seconds after the update, the part is 0.25 and the result 1150.
    return prevValue + int64_t(part * double(currValue - prevValue));
}

void Contest::UpdateDynamicData(int64_t currJackpotValue, int32_t rank, int32_t totalPlayers)
{
    this->rank = rank;
    this->totalPlayers = totalPlayers;
    contestJackpot.UpdateContestJackpot(currJackpotValue);
    OnContestDynamicDataUpdated.Raise();
}

void Contest::SetContestPlayers(Players players)
{
    m_contestPlayers = std::move(players);
    OnContestPlayersUpdated.Raise();
}

bool Contest::IsCalculatingResults() const
{
    return status == ContestStatus::Ongoing && timeToSwitchStatus < DateTime::LocalNow();
}

const ContestPaytableColumn* Contest::FindActivePaytable() const
{
    if (!contestPaytable)
        return nullptr;
    const auto& columns = contestPaytable->columns;
    const auto column = std::ranges::find_if(columns, [this](const ContestPaytableColumn& each) {
        // Both limits belong to the column. If no column covers the number of players, the result
        // is null, as it is without a paytable.
        return each.minPlayers <= totalPlayers && totalPlayers <= each.maxPlayers;
    });
    return column == columns.end() ? nullptr : &*column;
}

int64_t Contest::CalculatePrize(const ContestPaytableLine& line) const
{
    // The line's prize is a percentage. A pool of 12345 at 2.5 gives 308 after truncation, which
    // is rounded to 310. An unknown pool of -1 ends up as 0.
    const auto coins = int64_t(double(PoolPrize()) * line.prize / 100);
    return (coins + 5) / 10 * 10;
}

int64_t Contest::FindPrizeMatch(int32_t rank) const
{
    if (const ContestPaytableColumn* column = FindActivePaytable())
        for (const ContestPaytableLine& line : column->lines)
            if (line.minRank <= rank && rank <= line.maxRank)
                return CalculatePrize(line);
    return 0;
}

const ContestPaytableLine* Contest::FindNextRankAndPrize(int32_t rank) const
{
    const ContestPaytableColumn* column = FindActivePaytable();
    if (!column || column->lines.empty() || IsCalculatingResults())
        return nullptr;
    const auto& lines = column->lines;
    const auto own = std::ranges::find_if(lines, [=](const auto& line) { return line.maxRank >= rank; });
    if (rank == 0 || own == lines.end())
        return &lines.back();
    return own == lines.begin() ? nullptr : &own[-1];
}

void ContestsList::SetContests(const Contests& contests)
{
    m_completedContests.clear();
    m_ongoingContests.clear();
    m_futureContests.clear();
    for (const auto& contest : contests)
        AddContestToList(contest);
}

void ContestsList::AddContestToList(const ContestPointer& contest)
{
    // A contest with any other status ends up in none of the lists.
    switch (contest->status) {
    case Contest::ContestStatus::Completed:
        return m_completedContests.push_back(contest);
    case Contest::ContestStatus::Ongoing:
        return m_ongoingContests.push_back(contest);
    case Contest::ContestStatus::Future:
        return m_futureContests.push_back(contest);
    }
}

ContestsList::Contests ContestsList::AllContests() const
{
    // The result is a new list, but its pointers share the contests with the three stored lists.
    Contests all = m_ongoingContests;
    all.insert(all.end(), m_futureContests.begin(), m_futureContests.end());
    all.insert(all.end(), m_completedContests.begin(), m_completedContests.end());
    return all;
}

ContestsList::ContestPointer ContestsList::GetContestByID(int32_t id) const
{
    for (const auto& contest : AllContests()) {
        if (contest->id == id)
            return contest;
    }
    return nullptr;
}

ContestsList::ContestPointer ContestsList::HighestPrizeOngoingContest() const
{
    return HighestPrize(m_ongoingContests,
                        "Highest prize contest was requested, but there are no contests going on");
}

ContestsList::ContestPointer ContestsList::HighestPrizeFutureContest() const
{
    return HighestPrize(m_futureContests,
                        "Highest prize contest was requested, but there are no future contests");
}

}
