/*
 * Polls the table state each frame and turns it into a line of text and two animator flags, with
 * the knock button supplying both the table and the choice between the two discard texts.
 */
#include "rummy/table/gin/TurnNoticeView.h"

#include "rummy/table/gin/PassKnockButtonView.h"

#include "rummy/models/RummyTable.h"

namespace rummy {

using enum RummyGameState;

REGISTER_COMPONENT(TurnNoticeView)

void TurnNoticeView::Describe(Members<TurnNoticeView>& members)
{
    members.Field("text", &TurnNoticeView::m_text).Field("knockButton", &TurnNoticeView::m_knockButton);
}

std::optional<std::string_view> TurnNoticeView::Notice() const
{
    switch (m_knockButton->GetTableModel()->State()) {
    case WaitingForAck:
        // Differs from the empty text below: nullopt leaves line and flag untouched, while an
        // empty text hides the line.
        return std::nullopt;
    case PlayerPass:
        return "Your turn: take the open card, or pass";
    case PlayerTurnDraw:
        return "Your turn: draw a card";
    case PlayerTurnDiscard:
        return m_knockButton->IsShown() ? "Your turn: discard a card, or knock" : "Your turn: discard a card";
    default:
        return "";
    }
}

void TurnNoticeView::OnFrame()
{
    const auto& table = m_knockButton->GetTableModel();
    // Has to come before Notice, which uses the table without asking.
    if (!table)
        return;
    const auto animator = Get<motion::Animator>();
    // Set before the early return, so the flag drops as soon as a draw is waiting for its answer.
    animator->SetFlag("draw", table->State() == PlayerTurnDraw);
    const auto notice = Notice();
    if (!notice)
        return;
    animator->SetFlag("shown", !notice->empty());
    // An empty notice clears only the flag, so the label keeps its last words.
    if (!notice->empty() && m_text->Text() != *notice)
        m_text->SetText(std::string(*notice));
}

}
