/*
 * Gathers the results that the player has not seen, announces them in the lobby and tells the
 * server when they were seen. Reports come from the login's reply, or from a query after the
 * player has left a match before its results. Both ways lead through Take, which sorts out the
 * matches that were already confirmed. Confirm is called when a match returns control to the
 * player, and by the popup when it closes.
 */
#include "cardGames/matchReports/MatchReportsController.h"

#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/match/EndOfMatch.h"
#include "cardGames/match/MatchLife.h"
#include "cardGames/matchReports/MatchReportCommands.h"
#include "cardGames/matchReports/MatchReportsPopup.h"
#include "cardGames/models/ModelManager.h"
#include "common/comm/CommManager.h"
#include "common/popups/MessagePopup.h"
#include "common/popups/PopupManager.h"
#include "engine/data/Numbers.h"

namespace cardGames {

REGISTER_COMPONENT(MatchReportsController)

void MatchReportsController::OnCreated()
{
    LobbyLife::LoginAnswered.Add(
        this, [this](const Json& reply) { m_fromLogin = MatchReportCommands::ParseReports(reply); });
    // The opponent of a confirmed match may sign in here next.
    LobbyLife::PlayerChanged.Add(this, [this] { m_confirmed.clear(); });
    // The exchange empties the stored reply, so a later sign-in cannot bring back its old reports.
    LobbyLife::SignedIn.Add(this, [this] { Take(std::exchange(m_fromLogin, {})); });
    LobbyLife::LobbyEntered.Add(this, &MatchReportsController::Announce);
    LobbyLife::LobbyShown.Add(this, &MatchReportsController::OnLobbyShown);
    MatchLife::RoundStarted.Add(this, [this] { m_isMatchOpen = true; });
    EndOfMatch::ControlReturned.Add(this, [this] {
        m_isMatchOpen = false;
        const auto table = ModelManager::Instance()->table;
        // Without a table, or with an id that is not a number, nothing is confirmed.
        if (const auto id = engine::data::ParseNumber<int>(table ? table->gameId : ""))
            Confirm({*id});
    });
}

void MatchReportsController::Take(const std::vector<MatchReport>& reports)
{
    // The new list replaces the old one. If 7 is confirmed and the server reports 7 and 9, only 9
    // is kept, and the request to drop 7 is sent again.
    m_reports.clear();
    std::vector<int> confirmed;
    for (const MatchReport& report : reports)
        if (m_confirmed.contains(report.matchId))
            confirmed.push_back(report.matchId);
        else
            m_reports.push_back(report);
    if (!confirmed.empty()) // the server has not heard of it
        CommManager::Instance()->SendRequest(MatchReportCommands::DropReports(confirmed));
}

// The player may leave the table before the results, for example after a lost connection.
void MatchReportsController::OnLobbyShown(bool isReconnectFromGame)
{
    // The order matters: a reconnect returns before the exchange, so the match stays marked as
    // open for a later visit to the lobby. Otherwise the mark is cleared, and one match causes one
    // query.
    if (isReconnectFromGame || !std::exchange(m_isMatchOpen, false))
        return;
    const auto answered = [this](const std::optional<std::vector<MatchReport>>& reports) {
        if (!reports)
            return; // The next sign-in tells.
        Take(*reports);
        // They tell more than the message that explains why the player is back.
        const auto popups = PopupManager::Instance();
        if (!m_reports.empty() && popups->IsPopupOfTypeShown<MessagePopup>())
            popups->HidePopup();
        Announce();
    };
    CommManager::Instance()->SendRequest(MatchReportCommands::GetReports().Then(this, answered));
}

void MatchReportsController::Announce()
{
    // The list is tested when this runs, not when it is handed over, so reports that were
    // confirmed in between do not open an empty popup.
    const auto show = [this] {
        if (!m_reports.empty())
            PopupManager::Instance()->Show<MatchReportsPopup>(PopupManager::AddMode::ShowAndRemove);
    };
    PopupManager::Instance()->Tell(PopupManager::AddMode::Prize, {this, show});
}

void MatchReportsController::Confirm(const std::vector<int>& matchIds)
{
    // Remembered before the request goes out, so that Take can filter a reply that still contains
    // these matches.
    m_confirmed.insert(matchIds.begin(), matchIds.end());
    std::erase_if(m_reports, [this](const auto& report) { return m_confirmed.contains(report.matchId); });
    CommManager::Instance()->SendRequest(MatchReportCommands::DropReports(matchIds));
}

}
