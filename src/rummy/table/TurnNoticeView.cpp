/*
 * Chooses a line of advice for the player's turn on each frame and shows or hides it through an
 * animator flag. The state comes from the table model, with two corrections for timing: an
 * opponent's discard in flight still counts as the opponent's turn, and a short wait for an answer
 * leaves the notice alone.
 */
#include "rummy/table/TurnNoticeView.h"

#include "common/popups/ToastManager.h"
#include "rummy/models/RummyTable.h"
#include "rummy/table/BaseTableAnimationView.h"
#include "rummy/table/ShuffleView.h"
#include "rummy/table/gin/PassKnockButtonView.h"
#include "rummy/table/hud/QuitQuestion.h"

namespace rummy {

using enum RummyGameState;

REGISTER_COMPONENT(TurnNoticeView, m_text, m_table, m_givesWayToToasts)

std::string TurnNoticeView::NoticeFor(RummyGameState state) const
{
    const auto& knock = m_table->passKnockView;
    switch (state) {
    case PlayerPass:
        return "Your turn: take the open card, or pass";
    case PlayerTurnDraw:
        return "Your turn: draw a card";
    case PlayerTurnDrawToDiscard:
    case PlayerTurnDiscard:
        // The order matters: going gin is offered ahead of a knock, and a table without a knock
        // view gets the advice about melds.
        return !knock               ? "Your turn: lay melds, or discard a card"
               : knock->OffersGin() ? "Your turn: go gin, or discard a card"
               : knock->IsShown()   ? "Your turn: discard a card, or knock"
                                    : "Your turn: discard a card";
    default:
        return {};
    }
}

void TurnNoticeView::OnFrame()
{
    const auto& model = m_table->GetTableModel();
    if (!model)
        return;
    // The model hands the turn over while the opponent's card is still in the air.
    const RummyGameState state =
        m_table->shuffleView->IsOpponentDiscarding() ? OppoTurnDiscard : model->State();
    // The notice stays until the moved card has landed, and a quick answer then changes it without a blink.
    constexpr double flightAndQuickAnswer = 0.6;
    // If the last frame without a wait was at 10.0, the notice is frozen until 10.6. A longer wait
    // falls through, and the empty notice for WaitingForAck hides the line.
    if (state != WaitingForAck)
        m_lastAnswer = Clock::Now();
    else if (Clock::Now() < m_lastAnswer + flightAndQuickAnswer)
        return;
    const bool isCovered = m_givesWayToToasts && ToastManager::Instance()->IsToastShown();
    const std::string notice = isCovered || IsGoingOut() ? "" : NoticeFor(state);
    Get<motion::Animator>()->SetFlag("shown", !notice.empty());
    // An empty notice leaves the old text on the label, so that the line does not go blank while
    // it is being hidden.
    if (!notice.empty() && m_text->Text() != notice)
        m_text->SetText(notice);
}

}
