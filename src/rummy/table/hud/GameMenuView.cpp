#include "rummy/table/hud/GameMenuView.h"

#include "rummy/match/MatchServices.h"
#include "rummy/match/TableViews.h"
#include "rummy/table/hud/OverlayEndRound.h"

#include "common/base/FormatUtils.h"
#include "common/services/AndroidBackButtonListener.h"
#include "common/services/BackgroundController.h"

namespace rummy {

namespace {

RummyGameState TableState()
{
    const auto table = Models().GetTable();
    return table ? table->State() : RummyGameState::Initial;
}

bool IsRoundOver()
{
    return TableState() == RummyGameState::EndRound || TableState() == RummyGameState::EndGame;
}

}

REGISTER_COMPONENT(GameMenuView)

void GameMenuView::Describe(Members<GameMenuView>& members)
{
    members.Field("m_clearCloseButton", &GameMenuView::m_clearCloseButton)
        .Field("m_quitButton", &GameMenuView::m_quitButton)
        .Operation("Btn_Quit", &GameMenuView::Btn_Quit);
}

void GameMenuView::OnFirstFrame()
{
    BaseMenuView::OnFirstFrame();
    EnableClearCloseButton(false);
    if (const auto backKey = AndroidBackButtonListener::Instance())
        backKey->backButtonClicked.Add(this, &GameMenuView::AndroidBackButtonClicked);
    if (const auto background = BackgroundController::Instance())
        background->OnBackFromBackground.Add(this, &GameMenuView::ForceCloseMenuBackFromBackGround);
}

void GameMenuView::OpenMenuPanel(bool immediate)
{
    if (IsRoundOver() || TableState() == RummyGameState::Initial || TableState() == RummyGameState::Deal)
        return CloseMenuPanel(true);
    EnableClearCloseButton(true);
    BaseMenuView::OpenMenuPanel(immediate);
    m_quitButton->SetInteractable(GameServer().m_connected); // opening has switched every entry on
    m_quitButton->Get<ui::CanvasGroup>()->SetAlpha(GameServer().m_connected ? 1 : 0.5F);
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

void GameMenuView::AndroidBackButtonClicked()
{
    const auto table = Models().GetTable();
    if (!Popups().IsPopupShown() && table && table->IsPlayerTurn())
        Quit(false);
}

void GameMenuView::Quit(bool immediateMenuClose)
{
    if (Popups().IsPopupOfTypeShown<OverlayEndRound>() || Game().IsEndOfMatchShown())
        return;
    if (!GameServer().m_connected)
        Game().ForceReconnect();
    else if (IsRoundOver())
        return;
    AskBeforeQuitting();
    CloseMenuPanel(immediateMenuClose);
}

void GameMenuView::AskBeforeQuitting()
{
    const auto match = Models().ActiveRummyMatch;
    const auto table = Models().GetTable();
    if (!match || !table) {
        LogError("could not find active match due to faulty reconnect");
        Commands().ClearCommandsQueues();
        Game().RemtachDeclined();
        return Scenes().LoadLobbyScene({}, false);
    }
    Sounds().PlayDoorButton();
    const Callback<> stay(this, &GameMenuView::StayInMatch);
    const Callback<> quit(this, &GameMenuView::QuitMatch);
    const auto mode = AddMode::ShowAndRemove;
    if (match->IsStarsMatch())
        Popups().ShowStarsQuitPopup(mode, table->QuitPenalty, stay, quit);
    else if (IsCoinsForPoints(match->SubVariant))
        Popups().ShowC4P_QuitPopup(mode, match->m_buy_in, table->QuitPenalty, stay, quit);
    else
        Popups().ShowQuestionPopup(mode, std::nullopt,
                                   "Are you sure you want to quit?\nYou'll lose <sprite=0>" +
                                       FormatUtils::FormatBuyIn(match->m_buy_in) + "!",
                                   "Stay", "Quit", stay, quit);
}

void GameMenuView::StayInMatch()
{
    Sounds().PlayStayButton();
    Popups().HidePopup();
}

void GameMenuView::QuitMatch()
{
    Sounds().PlayQuitButton();
    Game().SendQuitGameCommand();
    Popups().HidePopup();
    if (const auto timers = TableViews::Timers()) {
        timers->StopTimer();
        timers->SetMatchQuited(true);
    }
}

}
