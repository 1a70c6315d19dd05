#include "rummy/table/gin/PassKnockButtonView.h"

#include "cardGames/match/MatchLife.h"
#include "common/base/Log.h"
#include "engine/ui/Effects.h"
#include "rummy/match/GameController.h"
#include "rummy/match/PlayerMoves.h"
#include "rummy/models/RummyPlayer.h"
#include "rummy/models/RummyTable.h"
#include "rummy/services/RummySoundsController.h"
#include "rummy/table/BaseTableContentsView.h"
#include "rummy/table/TableGraphicsManager.h"
#include "rummy/table/TableViews.h"
#include "rummy/table/hand/HandArranger.h"

namespace rummy {

using enum RummyGameState;

REGISTER_COMPONENT(PassKnockButtonView, m_button, m_passFace, m_knockFace, m_ginFace, m_text, m_fadeDuration,
                   OnClick, OnPassOrKnock)

void PassKnockButtonView::OnCreated()
{
    m_shine = m_button->Get<ui::Shine>();
    if (const auto game = GameController::Instance())
        HandArranger::Instance()->OnHandSorted.Add(this, &PassKnockButtonView::OnHandSorted);
}

// --- following the table

void PassKnockButtonView::TableStateEnter(RummyGameState state)
{
    if (state == Deal)
        hasPlayerPassed = false;
    else if (state == PlayerPass)
        Show(true, true, 0);
    else if (state == PlayerTurnDiscard)
        OnHandSorted(m_table->GetPlayer(0)->deadwood);
    else if (IsRoundOver())
        Hide(false);
}

void PassKnockButtonView::TableStateExit(RummyGameState state)
{
    if (state == Deal)
        hasPlayerPassed = false;
    else if (state == PlayerPass || state == PlayerTurnDiscard)
        Hide(false);
}

void PassKnockButtonView::OnHandSorted(int deadwood)
{
    if (!IsIn(PlayerTurnDiscard) || std::exchange(m_drawDiscardOverride, false))
        return;
    Show(deadwood >= 0 && deadwood <= m_table->maximumDeadwood, false, deadwood);
}

void PassKnockButtonView::Refresh()
{
    FollowLiveTable();
    m_drawDiscardOverride = false;
    Hide(true);
    TableStateEnter(m_table->State());
}

void PassKnockButtonView::RematchRefresh()
{
    FollowLiveTable();
    Hide(true);
}

// --- the faces

void PassKnockButtonView::Show(bool show, bool pass, int deadwood)
{
    if (!show || IsRoundOver())
        return Hide(false);
    m_buttonState = pass ? ButtonState::Pass : deadwood == ginValue ? ButtonState::Gin : ButtonState::Knock;
    m_passFace->SetActive(m_buttonState == ButtonState::Pass);
    m_knockFace->SetActive(m_buttonState == ButtonState::Knock);
    m_ginFace->SetActive(m_buttonState == ButtonState::Gin);
    m_text->SetText(Format("with {0}", deadwood));
    m_shine->SetEnabled(pass);
    if (std::exchange(m_isShown, true))
        return;
    TableGraphicsManager::Instance()->FadeOutTableIcon(m_fadeDuration);
    Get<ui::CanvasGroup>()->SetTakesInput(true);
    Get<motion::Animator>()->Play("coming", 0);
}

void PassKnockButtonView::Hide(bool immediately)
{
    if (!std::exchange(m_isShown, false) && !immediately)
        return;
    Get<ui::CanvasGroup>()->SetTakesInput(false);
    Get<motion::Animator>()->Play(immediately ? "away" : "leaving", 0);
    if (!IsRoundOver())
        TableGraphicsManager::Instance()->FadeInTableIcon(immediately ? 0 : m_fadeDuration);
}

// --- the click

void PassKnockButtonView::OnClick()
{
    m_isClicked = m_isShown && !IsIn(WaitingForAck);
    if (!m_isClicked)
        Hide(false);
}

void PassKnockButtonView::OnPassOrKnock()
{
    if (!std::exchange(m_isClicked, false) || IsRoundOver())
        return;
    GameController::Instance()->WaitForCommand();
    RummySoundsController::Instance()->playPassKnockButtonClicked();
    Hide(false);
    m_buttonState == ButtonState::Pass ? PassTurn() : Knock();
}

void PassKnockButtonView::PassTurn()
{
    hasPlayerPassed = true;
    TableView::Instance()->TableContentsView()->PlayerChatPass();
    PlayerMoves::Instance()->SendPassTurn();
}

void PassKnockButtonView::Knock()
{
    const auto arranger = HandArranger::Instance();
    arranger->ArrangeOptimalHand();
    TableView::Instance()->HideUIElements();
    MatchLife::Knocked.Raise(true);
    TableView::Instance()->HeaderView()->CloseMenuIfOpen();
    arranger->ReportMelds();
    arranger->ArrangeHandForKnock([](const GinHand& knock) {
        PlayerMoves::Instance()->SendKnock(knock);
        TableViews::Hand()->LockHand();
    });
}

}
