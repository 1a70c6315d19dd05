#pragma once

#include "cardGames/contests/Contest.h"
#include "cardGames/lobby/LobbyLife.h"
#include "common/popups/PopupManager.h"
#include "foundation/GrowingPause.h"
#include "foundation/Query.h"

#include "engine/scene/Component.h"
#include "engine/scene/Instance.h"

namespace cardGames {

// Keeps the contests up to date, announces them, and claims the prizes.
class ContestsController : public Component, public SingleInstance<ContestsController> {
    COMPONENT(ContestsController)

public:
    using ContestPointer = ContestsList::ContestPointer;

    ContestsList contests;

    bool UserOverContestMinLevel() const;
    // Shows a lock below the level, or the prizes that wait, or else the contests.
    void ShowContestsPopup(bool openInfoPage = false);

    // Fetches the pools, the player's ranks and the numbers of players, which also come every minute.
    void RequestDynamicData();
    // Fetches the contest's leaderboard unless it is recent. The contest's event tells when it has come, and
    // `done` is called in any case.
    void RefreshLeaderboard(const ContestPointer& contest, const Callback<>& done);
    // The same, but always fetches it.
    void RequestLeaderboard(const ContestPointer& contest, Callback<> done);

    // Without the prize whose claim is under way.
    std::vector<ClaimContestData> ToClaimContests() const;
    // `done` gets what has been credited. After a refusal the server offers the prizes again later, and after
    // any other failure they go on waiting here.
    void ClaimContest(int contestId, const Callback<Outcome<BalanceHold>>& done);

    // Marks how the players have moved since the snapshot, which may be empty, and returns the next one.
    static ActiveContest::Ranks SetPlayersRanksMovement(const ActiveContest::Ranks& snapshot,
                                                        Contest::Players& players, bool newIsUp);

    Event<> OnClaimDataAvailable; // prizes wait, or fewer than before

    static int OpeningLevel(); // the player's level that opens contests

protected:
    void OnCreated() override;
    void GetContests(); // asks the server

private:
    void OnLoginAnswered(const Json& reply);
    void OnSignedIn();
    void Reset();
    void OnContestsDataArrived();
    void PlanRefresh();
    Routine RefreshAfter(double seconds);
    Routine RequestAwardsAfter(double seconds);
    void RequestAwards(); // unless the player can have won nothing
    Routine PollDynamicData();
    void OnDynamicData(const std::vector<ContestDynamicData>& changes);
    void LoadPaytables();
    void RequestPaytable(int id);

    void SetContestsToClaim(std::vector<ClaimContestData> prizes);
    void AddAwards(const std::vector<ClaimContestData>& awards);

    void UpdateContestsLock(PopupManager::AddMode mode);

    bool m_isListOutdated = false;                   // since the login's could not be read
    std::vector<ClaimContestData> m_awardsFromLogin; // until the session is set up
    std::vector<ClaimContestData> m_toClaim;
    std::set<int> m_claiming;                      // contests
    std::map<int, DateTime> m_leaderboardRequests; // by contest
    std::set<int> m_requestedPaytables;
    Routine m_refresh;
    GrowingPause m_untilOverdue{60, 900};
    Routine m_awards;
    bool m_mayHaveWon = false; // in a contest that is over, and that may have left all lists since
    Routine m_dynamicData;
};

}
