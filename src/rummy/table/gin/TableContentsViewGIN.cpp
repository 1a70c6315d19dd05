/*
 * Extends the common table view with the knock button and the deadwood panel, mostly by adding one
 * step to what the base does. The panel has to be given its initial position before it is moved
 * in, because that call stores the place to which the later motion leads.
 */
#include "rummy/table/gin/TableContentsViewGIN.h"

#include "rummy/match/GameController.h"
#include "rummy/table/gin/PassKnockButtonView.h"
#include "rummy/table/hand/HandArranger.h"

namespace rummy {

REGISTER_COMPONENT(TableContentsViewGIN, m_passKnockButtonView, m_sortButton, m_clientDeadwoodPanel,
                   m_startingOffsetPositionAmount)

void TableContentsViewGIN::StartListeningToTableEvents()
{
    BaseTableContentsView::StartListeningToTableEvents();
    m_passKnockButtonView->StartListeningToTableEvents();
}

void TableContentsViewGIN::StopListeningToTableEvents()
{
    BaseTableContentsView::StopListeningToTableEvents();
    m_passKnockButtonView->StopListeningToTableEvents();
}

void TableContentsViewGIN::SetUpTable(bool refreshMAvatar)
{
    BaseTableContentsView::SetUpTable(refreshMAvatar);
    m_passKnockButtonView->Refresh();
}

void TableContentsViewGIN::HideUIElements()
{
    FadeObject(m_clientDeadwoodPanel, false, m_fadeDuration);
    BaseTableContentsView::HideUIElements();
}

void TableContentsViewGIN::AutoSort()
{
    const auto game = GameController::Instance();
    HandArranger::Instance()->ArrangeOptimalHand();
    // Until the cards have moved, the panel would show the deadwood of the last match.
    HandArranger::Instance()->GetMeldsInHand(game->GetPlayerHand(), false);
}

void TableContentsViewGIN::SetDeadwoodPanelInitialPosition()
{
    // The place found here becomes the target, and the panel then starts away from it. With a y of
    // 40 and the default offset of -100 it waits at -60 and later rises to 40. A second call while
    // it waits would make -60 the target.
    m_deadwoodPanelPlayTimePosition = m_clientDeadwoodPanel->AnchoredPosition();
    m_clientDeadwoodPanel->SetAnchoredPosition(m_deadwoodPanelPlayTimePosition +
                                               Vector2{0, m_startingOffsetPositionAmount});
    ShowHideDeadWoodPanel(false);
}

void TableContentsViewGIN::MoveDeadwoodPanelIn(float duration)
{
    ShowHideDeadWoodPanel(true);
    motion::MoveAnchored(m_clientDeadwoodPanel, m_deadwoodPanelPlayTimePosition, duration)
        .Ease(motion::Ease::InOutSine);
}

}
