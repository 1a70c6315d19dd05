#include "rummy/table/hud/GameMenuView.h"

#include "rummy/match/MatchServices.h"
#include "rummy/table/TableViews.h"
#include "rummy/table/hud/QuitQuestion.h"

#include "common/services/AndroidBackButtonListener.h"
#include "common/services/BackgroundController.h"
#include "engine/scene/Closing.h"
#include "engine/scene/World.h"

namespace rummy {

namespace {

RummyGameState TableState()
{
    const auto table = Models().GetTable();
    return table ? table->State() : RummyGameState::Initial;
}

// The question about closing would name a loss to somebody who is about to win, or would be hidden by the
// table's refresh after the window was minimised.
bool IsUnsettled()
{
    return !Ending().IsDecided() && ((IsGoingOut() && !IsRoundOver()) || Reconnecting().IsInReconnect());
}

}

REGISTER_COMPONENT(GameMenuView, m_clearCloseButton, m_quitButton, OnQuit)

void GameMenuView::OnFirstFrame()
{
    BaseMenuView::OnFirstFrame();
    EnableClearCloseButton(false);
    if (const auto backKey = AndroidBackButtonListener::Instance())
        backKey->BackButtonClicked.Add(this, &GameMenuView::OnBack);
    if (const auto background = BackgroundController::Instance())
        background->OnBackFromBackground.Add(this, &GameMenuView::ForceCloseMenuBackFromBackGround);
    engine::Closing::Requested.Add(this, &GameMenuView::OnCloseRequested);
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
    if (!sessionTimeOut)
        CloseMenuPanel(true);
}

// --- quitting

void GameMenuView::OnBack()
{
    const auto table = Models().GetTable();
    if (!Popups().IsPopupShown() && table && table->IsPlayerTurn())
        Quit(false);
}

void GameMenuView::Quit(bool immediateMenuClose)
{
    if (AskBeforeQuitting({this, &GameMenuView::StayInMatch}, {this, &GameMenuView::QuitMatch}))
        CloseMenuPanel(immediateMenuClose);
}

void GameMenuView::OnCloseRequested(bool& isHeld)
{
    const bool isUnsettled = IsUnsettled();
    if (isUnsettled)
        m_closing = CloseWhenSettled();
    isHeld = isUnsettled || AskAboutClosing();
}

bool GameMenuView::AskAboutClosing()
{
    return AskBeforeClosing({this, &GameMenuView::StayInMatch},
                            {this, [this] { m_closing = QuitMatchAndGame(); }});
}

Routine GameMenuView::CloseWhenSettled()
{
    constexpr double longestWait = 10;
    co_await Until([] { return !IsUnsettled(); }, longestWait);
    if (!AskAboutClosing())
        engine::World::Current().Quit();
}

// Without an answer, the server counts the player as away, and tells the rest at the next start.
Routine GameMenuView::QuitMatchAndGame()
{
    constexpr double longestWait = 3;
    if (GameServer().connected) {
        QuitMatch();
        co_await Until([] { return bool(Ending().Result()); }, longestWait);
    }
    engine::World::Current().Quit();
}

void GameMenuView::StayInMatch()
{
    Sounds().playStayButton();
    Popups().HidePopup();
}

void GameMenuView::QuitMatch()
{
    Sounds().playQuitButton();
    Ending().SendQuitGameCommand();
    Popups().HidePopup();
    if (const auto timers = TableViews::Timers()) {
        timers->StopTimer();
        timers->SetMatchQuit(true);
    }
}

}
