/*
 * Controls the table's menu and the ways to quit from it. Opening depends on the state of the
 * round, and a refused request closes the menu instead. The menu entry and the back key both end
 * in Quit, which puts the question to the player, while a return from the background can close the
 * panel too. The clear close button is switched together with the panel.
 */
#include "rummy/table/hud/GameMenuView.h"

#include "rummy/match/MatchServices.h"
#include "rummy/table/hud/QuitQuestion.h"

#include "common/services/AndroidBackButtonListener.h"
#include "common/services/BackgroundController.h"

namespace rummy {

namespace {

RummyGameState TableState()
{
    const auto table = Models().GetTable();
    // Without a table the state counts as Initial, which keeps the menu shut.
    return table ? table->State() : RummyGameState::Initial;
}

}

REGISTER_COMPONENT(GameMenuView, m_clearCloseButton, m_quitButton, OnQuit)

void GameMenuView::OnFirstFrame()
{
    BaseMenuView::OnFirstFrame();
    EnableClearCloseButton(false);
    // Both services may be absent, so the menu works without a back key or background events.
    if (const auto backKey = AndroidBackButtonListener::Instance())
        backKey->BackButtonClicked.Add(this, &GameMenuView::OnBack);
    if (const auto background = BackgroundController::Instance())
        background->OnBackFromBackground.Add(this, &GameMenuView::ForceCloseMenuBackFromBackGround);
}

void GameMenuView::OpenMenuPanel(bool immediate)
{
    if (IsRoundOver() || TableState() == RummyGameState::Initial || TableState() == RummyGameState::Deal)
        return CloseMenuPanel(true);
    EnableClearCloseButton(true);
    BaseMenuView::OpenMenuPanel(immediate);
    m_quitButton->SetInteractable(GameServer().connected); // opening has switched every entry on
    m_quitButton->Get<ui::CanvasGroup>()->SetAlpha(GameServer().connected ? 1 : 0.5F);
}

void GameMenuView::CloseMenuPanel(bool immediate)
{
    EnableClearCloseButton(false);
    BaseMenuView::CloseMenuPanel(immediate);
}

void GameMenuView::EnableClearCloseButton(bool enable)
{
    m_clearCloseButton->SetActive(enable);
}

void GameMenuView::ForceCloseMenuBackFromBackGround(bool sessionTimeOut, TimeSpan)
{
    // After a session timeout the menu is left as it is.
    if (!sessionTimeOut)
        CloseMenuPanel(true);
}

// --- quitting

void GameMenuView::OnBack()
{
    const auto table = Models().GetTable();
    // The back key does nothing while a popup is shown or outside the player's turn, unlike the
    // menu entry, which goes to Quit directly.
    if (!Popups().IsPopupShown() && table && table->IsPlayerTurn())
        Quit(false);
}

void GameMenuView::Quit(bool immediateMenuClose)
{
    if (AskBeforeQuitting({this, StayInMatch}, {this, QuitMatch}))
        CloseMenuPanel(immediateMenuClose);
}

}
