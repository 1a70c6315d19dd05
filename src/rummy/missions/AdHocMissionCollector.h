#pragma once

#include "cardGames/match/EndOfMatch.h"
#include "cardGames/missions/Mission.h"
#include "rummy/missions/MissionPrize.h"

#include <deque>

namespace rummy {

// Hands out the prizes of ad-hoc missions, one popup after the other: after a match, after a purchase, and
// after signing in. The player has been credited with those of challenges; that of a mission is claimed in
// its popup.
class AdHocMissionCollector final : public Component {
    COMPONENT(AdHocMissionCollector)

protected:
    void OnCreated() override;

private:
    // Returns the prizes of the awarded challenges in their order.
    static std::vector<MissionPrize> PrizesIn(const MissionEndGameExtraData& extra);
    void Credit(const MissionEndGameExtraData& extra);
    void ShowCashierIfNeeded();
    void JoinResults(EndOfMatch::Plan& plan);
    void Collect(const Callback<>& done = {});
    Routine ShowPopups();

    std::deque<MissionPrize> m_prizes;
    Callback<> m_done; // of the phase in the results
    Routine m_collecting;
};

}
