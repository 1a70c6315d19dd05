/*
 * Builds a row for each report that the controller holds, and confirms them when the player closes
 * the popup. The ids are noted while the rows are built, so a report that reaches the controller
 * later is not confirmed unseen.
 */
#include "cardGames/matchReports/MatchReportsPopup.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/avatars/MAvatarView.h"
#include "cardGames/matchReports/MatchReportsController.h"
#include "cardGames/popups/RowsPopup.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "engine/ui/Theme.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(MatchReportRow, m_opponent, m_title, m_text, m_gain, m_loss, m_titles, m_texts)
REGISTER_COMPONENT(MatchReportsPopup, m_match)

void MatchReportRow::Init(const MatchReport& report)
{
    // A win because the opponent quit gives "wonQuit". The titles must contain each key that can
    // occur, since at() throws for a missing one, while a missing text falls back to ReasonOf.
    const std::string key = (report.isWon ? "won" : "lost") + engine::NameOf(report.ending);
    const std::string& title = m_titles.at(key);
    // The flag says whether the name opens the title.
    const std::string name = MAvatarController::OpponentInSentence(MAvatarController::NameIn(report.opponent),
                                                                   title.starts_with("{0}"));
    m_title->SetText(Format(title, name));
    const auto text = m_texts.find(key);
    m_text->SetText(text == m_texts.end() ? ReasonOf(report.ending, report.isWon) + "."
                                          : Format(text->second, name, report.score, report.opponentScore));
    if (report.opponent)
        m_opponent->SetAvatarModel(MAvatarController::DeserializeAvatarData(report.opponent));
    // 300 coins show only the gain, -200 only the loss, and 0 neither.
    m_gain->Object()->SetActive(report.coins > 0);
    m_loss->Object()->SetActive(report.coins < 0);
    m_gain->SetText("<sprite=coin> +" + wording::Amount(report.coins));
    m_loss->SetText("<sprite=coin> " + wording::Amount(report.coins));
}

void MatchReportsPopup::Show(PopupManager* manager)
{
    // Starting from nothing keeps a repeated Show from doubling the rows and the ids.
    m_shown.clear();
    ClearRows();
    int rows = 0;
    bool hasGained = false;
    for (const MatchReport& report : MatchReportsController::Instance()->Reports()) {
        m_shown.push_back(report.matchId);
        m_match->Make(m_rows)->Get<MatchReportRow>()->Init(report);
        ++rows;
        // A new level counts as a gain even if the match has cost coins.
        hasGained |= report.coins > 0 || report.newLevel > 0;
    }
    FitHeight(rows);
    PopupBase::Show(manager);
    if (hasGained)
        CardGamesSoundsController::Instance()->playBonusReceived();
}

void MatchReportsPopup::OnClose()
{
    // A second call during closing would send the confirmation again.
    if (IsClosing())
        return;
    MatchReportsController::Instance()->Confirm(m_shown);
    HideThis();
}

}
