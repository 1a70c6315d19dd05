#pragma once

#include "cardGames/matchReports/MatchReport.h"
#include "engine/scene/Instance.h"

#include <set>

namespace cardGames {

// Sees to it that the player hears how each match has ended. Usually the results tell it. Whoever was away at
// the end finds a popup in the lobby, which covers all such matches.
class MatchReportsController final : public Component, public SingleInstance<MatchReportsController> {
    COMPONENT(MatchReportsController)

public:
    const std::vector<MatchReport>& Reports() const { return m_reports; }
    // The player has seen how these matches ended.
    void Confirm(const std::vector<int>& matchIds);

protected:
    void OnCreated() override;

private:
    void Take(const std::vector<MatchReport>& reports);
    void OnLobbyShown(bool isReconnectFromGame);
    void Announce();

    std::vector<MatchReport> m_fromLogin; // until the session is set up
    std::vector<MatchReport> m_reports;
    std::set<int> m_confirmed;  // The server may have answered before it heard of these.
    bool m_isMatchOpen = false; // its results have not been shown
};

}
