#include "rummy/table/TurnNoticeView.h"

#include "common/popups/ToastManager.h"
#include "rummy/models/RummyTable.h"
#include "rummy/table/BaseTableAnimationView.h"
#include "rummy/table/ShuffleView.h"

namespace rummy {

using enum RummyGameState;

REGISTER_COMPONENT(TurnNoticeView, m_line, m_text, m_table, m_riseAboveToasts)

void TurnNoticeView::OnCreated()
{
    m_height = m_line->AnchoredPosition().y;
}

std::string TurnNoticeView::NoticeFor(RummyGameState state) const
{
    switch (state) {
    case PlayerPass:
        return "Your turn: take the open card, or pass";
    case PlayerTurnDraw:
        return "Your turn: draw a card";
    case PlayerTurnDrawToDiscard:
    case PlayerTurnDiscard:
        return m_table->DiscardNotice();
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
    const auto animator = Get<motion::Animator>();
    animator->SetFlag("draw", state == PlayerTurnDraw);
    if (state == WaitingForAck)
        return;
    const bool isRaised = ToastManager::Instance()->IsToastShown();
    if (std::exchange(m_isRaised, isRaised) != isRaised)
        motion::MoveAnchored(m_line, motion::Axis::Y, m_height + (isRaised ? m_riseAboveToasts : 0), 0.2);
    const std::string notice = NoticeFor(state);
    animator->SetFlag("shown", !notice.empty());
    if (!notice.empty() && m_text->Text() != notice)
        m_text->SetText(notice);
}

}
