/*
 * Drives the table screen: it clears and deals a round, rebuilds the views after a reconnect, and
 * runs a queue of steps at a round's end. A refresh follows the live table first, then picks what
 * to rebuild by the game state. The queue is a list of callbacks with an index to the current one.
 * A step is started by PlayNextAnimationEvent and must report through AnimationEventDone, which
 * moves the index on and starts the next. Tearing down a table abandons the queue, so that its
 * steps do not run on the new one.
 */
#include "rummy/table/TableView.h"

#include "cardGames/table/TableBannerView.h"
#include "common/base/Log.h"
#include "common/comm/GameServerManager.h"
#include "common/popups/PopupManager.h"
#include "common/startup/BaseAsyncSceneLoader.h"
#include "common/widgets/PanelSlider.h"
#include "rummy/match/GameController.h"
#include "rummy/match/MatchEnding.h"
#include "rummy/match/Reconnection.h"
#include "rummy/match/chat/ChatController.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/models/RummyPlayer.h"
#include "rummy/popups/RummyPopupManager.h"
#include "rummy/table/BaseTableAnimationView.h"
#include "rummy/table/BaseTableContentsView.h"
#include "rummy/table/OppoHandCardsInfo.h"
#include "rummy/table/PickFromDiscardButtonView.h"
#include "rummy/table/RoundEndView.h"
#include "rummy/table/RummyGTFactory.h"
#include "rummy/table/ShuffleView.h"
#include "rummy/table/TableGraphicsManager.h"
#include "rummy/table/hand/BaseHandView.h"
#include "rummy/table/hud/HeaderView.h"
#include "rummy/table/hud/TableTimers.h"

namespace rummy {

namespace {

constexpr double endedGameMessageTime = 5;

Ref<BaseTableAnimationView> AnimationView()
{
    return RummyGTFactory::Instance()->GetAnimationView();
}

}

REGISTER_COMPONENT(TableView, m_headerView, m_tableContentsView, m_leaderboardContainer, m_gameIdText,
                   SimulateDisconnectEditor)

void TableView::TableStateEnter(RummyGameState state)
{
    // Only the deal and the end of a round change anything here; the turns in between leave the
    // rules and the stars status as they are.
    if (state != RummyGameState::Deal && !IsRoundOver())
        return;
    if (IsRoundOver())
        m_headerView->CloseMenuIfOpen();
    m_tableContentsView->ShowGameRules(!IsRoundOver());
    m_headerView->ShowOrHideStarsStatus(!IsRoundOver());
}

void TableView::StopListeningToTable()
{
    StopListeningToTableEvents();
    m_tableContentsView->StopListeningToTableEvents();
}

void TableView::SimulateDisconnectEditor()
{
    GameServerManager::Instance()->SimulateDisconnectEditor();
}

// --- a new round

void TableView::LoadWorldGraphics()
{
    TableGraphicsManager::Instance()->UpdateTableGraphics();
}

void TableView::ShowMatch(bool refreshEverything)
{
    m_headerView->UpdateMatchInfo(refreshEverything);
    m_gameIdText->SetText("Match " + RummyModelManager::Instance()->lastGameID);
    m_tableContentsView->SetUpTable(refreshEverything);
}

void TableView::ResetTable(bool refreshEverything)
{
    PopupManager::Instance()->HidePopup();
    ShowMatch(refreshEverything);
    const auto hand = AnimationView()->handView;
    hand->TopSortingOrder();
    hand->OverrideCurrentHand({});
}

void TableView::ResetCards(bool withAnimation)
{
    const auto view = AnimationView();
    // Dragging ends before the hand is emptied, so that no drag still holds a card that is being
    // cleared.
    view->CancelAllDragging();
    view->handView->ClearHand(true);
    view->pileView->ClearDiscardPile();
    OppoHandCardsInfo::Instance()->UpdateOppoCurrentCardsLabel(0);
    if (withAnimation)
        OnClearCards.Raise();
    // DeadwoodView listens to this event to destroy its cards and shadows, so it is raised with
    // and without animation.
    OnCardsFolded.Raise();
}

void TableView::ResetTableScale()
{
    AnimationView()->Get<RoundEndView>()->SnapTableToNormal();
}

void TableView::RealDealFlow()
{
    Log("The cards are dealt", Module::Game);
    const auto view = AnimationView();
    // The callback is set before the animation starts, so that the first dealt card already
    // reaches the hand. It captures the hand itself and does not depend on this method's locals.
    view->shuffleView->cardDealtPlayback = [hand = view->handView] { hand->GiveCardToClient(); };
    view->shuffleView->PlayDealAnimation();
}

void TableView::HideUIElements()
{
    m_tableContentsView->HideUIElements();
}

// --- another match, or the same one after a reconnect

void TableView::RematchRefresh()
{
    FollowLiveTable();
    // This leaves the queue run out and not held, so a step that is added for the new match plays
    // at once.
    AbandonAnimationSequence();
    m_tableContentsView->RematchRefresh();
    if (const auto chat = ChatController::Instance())
        chat->EnableChatControls();
    m_headerView->RematchRefresh();
}

void TableView::RefreshViews()
{
    const auto game = GameController::Instance();
    const bool refreshEverything = Reconnection::Instance()->isFullReconnect;
    // The state is read once, so the switch below acts on the value from the start of the refresh
    // even if a call in between changes the game.
    const GameState gameState = game->gameState;
    // The live table must be followed before m_table is read, in the log line below and in the
    // Refresh methods.
    FollowLiveTable();
    Log(Format("refresh table with Game State of: {0}  and table state of: {1}", gameState,
               m_table->State()));

    RummyPopupManager::Instance()->UncoverTable();
    if (refreshEverything)
        LoadWorldGraphics();
    AnimationView()->HideAndDestroyToRefresh(refreshEverything);
    ShowMatch(refreshEverything);
    if (const auto banner = TableBannerView::Instance()) {
        // Turning the banner off comes before switching its object on again, so it reappears with
        // its panels at rest.
        banner->TurnOff(); // which ends what its panels are doing
        banner->Object()->SetActive(true);
        banner->CloseAllTooltips();
    }

    switch (gameState) {
    case GameState::Deal:
        m_tableContentsView->timers->ShowTimelessTimer("The round begins in a moment");
        // The table is rebuilt before the game is started, so that the start finds the cards in
        // place.
        RefreshRound(refreshEverything);
        game->HandlePassOwnershipAndStartGame();
        break;
    case GameState::Pass:
    case GameState::Play:
        RefreshRound(refreshEverything);
        m_tableContentsView->timers->StartTimer(true);
        break;
    case GameState::BetweenRounds:
        RefreshBetweenRounds(refreshEverything);
        break;
    case GameState::GameOver:
        break;
    }

    // A full reconnect skips this; a partial one keeps the screen, so open sliders and the menu
    // must be put back by hand.
    if (!refreshEverything) {
        for (const auto& slider : Object()->GetAllBelow<PanelSlider>(true))
            slider->ForceReset();
        m_headerView->CloseMenuIfOpen();
    }
}

void TableView::RefreshRound(bool refreshEverything)
{
    Log("The table is built again");
    const auto view = AnimationView();
    const CardsList hand = m_table->GetPlayer(0)->hand;
    view->HandleReconnect(hand, m_table->discardPile);
    m_tableContentsView->RefreshViews(refreshEverything);
    // Melds are looked for only when the rebuilt hand holds cards.
    if (view->handView->NumOfCardsInHand() > 0)
        view->handView->DetectMelds();
    m_headerView->UpdateButtonStarsMultiplier();
}

// Between rounds no hand is shown, so it is emptied in either case. An ended game goes back to the
// lobby; any state other than EndRound is then an error and throws.
void TableView::RefreshBetweenRounds(bool refreshEverything)
{
    m_tableContentsView->RefreshViews(refreshEverything);
    AnimationView()->handView->OverrideCurrentHand({});
    if (IsIn(RummyGameState::EndGame)) {
        LogError("game scene loaded during end game and it should not happen");
        return LeaveEndedGame();
    }
    if (!IsIn(RummyGameState::EndRound))
        throw Error("the table is not between rounds");
    m_tableContentsView->timers->StartCountDownToNextRound(int(m_table->timeLeftOnTimer), true);
    MatchEnding::Instance()->roundEndedByHittingTheWallOrOnDisconnection = true;
    AnimationView()->BetweenRoundsReconnect();
    m_headerView->UpdateButtonStarsMultiplier();
}

void TableView::LeaveEndedGame()
{
    m_tableContentsView->timers->ShowTimelessTimer("Back to the lobby");
    // The connection is closed before the message appears; the lobby is loaded by the popup's
    // callback.
    GameServerManager::Instance()->Disconnect();
    PopupManager::Instance()->ShowAutoMessagePopup(
        "The match has ended.", endedGameMessageTime, PopupManager::AddMode::ShowAndRemove,
        {this, [] { BaseAsyncSceneLoader::Instance()->LoadLobbyScene({}, false); }});
}

// --- the steps of a round's end

void TableView::ResetAnimationSequence()
{
    // Held is set after the abandon, which leaves RunOut. Steps added from now on only queue up.
    // With A and B added, PlayNextAnimationEvent starts A at index 0, its report starts B at index
    // 1, and B's report brings the index to 2, the size of the list, so the queue has run out. A
    // step C added later starts at once.
    AbandonAnimationSequence();
    m_sequenceState = SequenceState::Held;
}

void TableView::AbandonAnimationSequence()
{
    // A delay left running would report done later and could end a step of the next sequence too
    // early.
    m_delayStep.Stop();
    m_animTimingManager.clear();
    m_currAnimIndex = 0;
    m_sequenceState = SequenceState::RunOut;
}

void TableView::AddAnimationEvent(Action step)
{
    // The step is stored before the queue is started, because the player reads it from the list.
    m_animTimingManager.push_back(std::move(step));
    if (m_sequenceState == SequenceState::RunOut)
        PlayNextAnimationEvent();
}

void TableView::AddDelayBetweenAnimationEvents(double delay)
{
    // The delay is a step like the others, so it begins when its turn comes and not when it is
    // added.
    AddAnimationEvent([this, delay] { m_delayStep = ReportDoneAfter(delay); });
}

Routine TableView::ReportDoneAfter(double delay)
{
    co_await Seconds(delay);
    AnimationEventDone(Format("{0}delay", delay));
}

void TableView::PlayNextAnimationEvent()
{
    if (m_sequenceState == SequenceState::Playing)
        return;
    if (DidAnimationQueueEnded()) {
        // This also applies to a held queue with no steps: once it is told to play, it no longer
        // waits, and the next step added starts at once.
        m_sequenceState = SequenceState::RunOut;
        return;
    }
    // The state changes before the step is called, because a step may report done before it
    // returns, and a report counts only while the state is Playing.
    m_sequenceState = SequenceState::Playing;
    // The step may add to the list or reset it.
    const Action step = m_animTimingManager[m_currAnimIndex];
    step();
}

void TableView::AnimationEventDone(std::string_view caller)
{
    Log(Format("Step {0} of the round's end is done: {1}", int(m_currAnimIndex), std::string(caller)));
    // A report that comes after the queue was reset or abandoned is dropped here. One that comes
    // twice is not: while the next step plays, it would be taken for that step's own report.
    if (m_sequenceState != SequenceState::Playing)
        return;
    ++m_currAnimIndex;
    // Playing must be left first, or PlayNextAnimationEvent would return without starting
    // anything.
    m_sequenceState = SequenceState::RunOut;
    PlayNextAnimationEvent();
}

}
