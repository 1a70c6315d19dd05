/*
 * Keeps the cards and controls on screen in step with the state of the round, and rebuilds them
 * after an interruption. Entering and leaving a state opens or closes the hand, the stock and the
 * right to discard. For a rebuild the table is cleared first; a reconnect method then restores the
 * hand and piles that suit the moment. State changes may have been missed by then, so flags that
 * normally follow them are set again from the current state.
 */
#include "rummy/table/BaseTableAnimationView.h"

#include "cardGames/popups/OverlaysManager.h"
#include "common/base/Log.h"
#include "common/comm/GameServerManager.h"
#include "common/popups/PopupManager.h"
#include "engine/data/Random.h"
#include "foundation/FastForward.h"
#include "rummy/match/GameController.h"
#include "rummy/match/MatchEnding.h"
#include "rummy/match/Reconnection.h"
#include "rummy/match/chat/ChatController.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/models/RummyPlayer.h"
#include "rummy/rules/IRummyRules.h"
#include "rummy/table/BaseTableContentsView.h"
#include "rummy/table/DrawFromDeckButtonView.h"
#include "rummy/table/DrawOrder.h"
#include "rummy/table/OppoHandCardsInfo.h"
#include "rummy/table/PickFromDiscardButtonView.h"
#include "rummy/table/RoundEndView.h"
#include "rummy/table/ShuffleView.h"
#include "rummy/table/TableGraphicsManager.h"
#include "rummy/table/TableView.h"
#include "rummy/table/gin/MeldManager.h"
#include "rummy/table/gin/PassKnockButtonView.h"
#include "rummy/table/hand/BaseHandView.h"
#include "rummy/table/hud/OverlayEndRound.h"
#include "rummy/table/hud/TableTimers.h"

namespace rummy {

using enum RummyGameState;

namespace {

// No animation of the opponent's discard lasts longer.
constexpr double longestOpponentDiscard = 1.2;

Routine EndOpponentsDiscard(BaseTableAnimationView& view)
{
    co_await Seconds(longestOpponentDiscard);
    view.shuffleView->ResetDiscardAnimationFlag();
}

void EnableChat()
{
    if (const auto chat = ChatController::Instance())
        chat->EnableChatControls();
}

}

REGISTER_COMPONENT(BaseTableAnimationView, m_cardTemplate, opponentHolder)

void BaseTableAnimationView::OnFieldsSet()
{
    deckView = Object()->GetBelow<DrawFromDeckButtonView>(true);
    pileView = Object()->GetBelow<PickFromDiscardButtonView>(true);
    // This view and meldManager stay null at tables other than gin, so later uses test them first.
    passKnockView = Object()->GetBelow<PassKnockButtonView>(true);
    handView = Object()->GetBelow<BaseHandView>(true);
    shuffleView = Object()->GetBelow<rummy::ShuffleView>(true);
    meldManager = Get<rummy::MeldManager>();
    // The condition is passed as a function because its answer changes with the state, popups and
    // countdown.
    Object()->Add<foundation::FastForward>()->Watch([this] { return PlaysByItself(); });
}

bool BaseTableAnimationView::PlaysByItself() const
{
    return (IsIn(Deal) || IsRoundOver()) && !PopupManager::Instance()->IsPopupShown() &&
           !OverlaysManager::Instance()->IsOverlayShown() &&
           !TableView::Instance()->TableContentsView()->timers->IsCountdownShown();
}

// --- following the table

void BaseTableAnimationView::Subscribe()
{
    PopupManager::Instance()->OnPopupShown.Add(this, &BaseTableAnimationView::CancelDragOnPopupShown);
    SetHandNumOfCards();
}

void BaseTableAnimationView::Unsubscribe()
{
    if (const auto popups = PopupManager::Instance())
        popups->OnPopupShown.RemoveAllOf(this);
}

// The stock, pile and pass views listen for themselves, so stopping only this view would leave
// them reacting to the table.
void BaseTableAnimationView::StopListeningToTableEvents()
{
    TableFollower::StopListeningToTableEvents();
    deckView->StopListeningToTableEvents();
    pileView->StopListeningToTableEvents();
    if (passKnockView)
        passKnockView->StopListeningToTableEvents();
}

void BaseTableAnimationView::SetHandNumOfCards()
{
    const auto& rules = GameController::Instance()->rummyRules;
    // The default comes first, and a special size is applied only where the rules differ. With a
    // default of 10 and a hand of 7, the fan is set up for 7.
    handView->SetDefaultHandSize();
    if (rules->HandSize() != rules->DefaultHandSize())
        handView->InitSpecialHandSize(rules->HandSize());
}

void BaseTableAnimationView::TableStateEnter(RummyGameState state)
{
    switch (state) {
    case Initial:
        ShowDeck(false);
        break;
    case Deal:
        TableView::Instance()->TableContentsView()->timers->StopCountDownToNextRound();
        ShowDeck(false);
        handView->AllowMeldDetection(true);
        break;
    case PlayerTurnDraw:
        ValidateNumberOfCardsInHand();
        // This is not awaited, so the player's turn starts at once while the opponent's last
        // discard gets 1.2 seconds to finish.
        EndOpponentsDiscard(*this);
        break;
    case PlayerTurnDiscard:
        m_canDiscardFromHandOnly = true;
        break;
    case EndRound:
        // The drag ends before the hand is emptied. The card is not sent back to its place,
        // because the fan it came from is about to be cleared.
        StopActiveDragging(false);
        handView->SetEnabled(false);
        handView->HideAllMeldIndications();
        handView->OverrideCurrentHand({});
        handView->ResetCardsPositions();
        TableView::Instance()->HideUIElements();
        break;
    case EndGame:
        StopActiveDragging(false);
        SetEnabled(false);
        PopupManager::Instance()->OnPopupShown.RemoveAllOf(this);
        TableView::Instance()->HideUIElements();
        break;
    default:
        break;
    }
}

void BaseTableAnimationView::TableStateExit(RummyGameState state)
{
    switch (state) {
    case Deal:
        ShowDeck(true);
        handView->NormalSortingOrder();
        handView->UnlockHand();
        handView->AllowMeldDetection(true);
        break;
    case PlayerTurnDiscard:
        m_canDiscardFromHandOnly = false;
        // Leaving either side's discard clears the mark of a pass, but only the player's own
        // discard had set the flag above.
        [[fallthrough]];
    case OppoTurnDiscard:
        if (passKnockView)
            passKnockView->hasPlayerPassed = false;
        break;
    case EndRound:
    case EndGame:
        OppoHandCardsInfo::Instance()->Show(false);
        break;
    default:
        break;
    }
}

// Without a game timer the server plays a silent player's turn, which can leave a card too many in the fan.
void BaseTableAnimationView::ValidateNumberOfCardsInHand()
{
    // A draw should begin with baseHandSize cards in the fan. If that is 10, exactly 11 cards lead
    // to a reconnect request.
    if (m_table->globalTimerInitialValue == -1 && handView->NumOfCardsInHand() == handView->baseHandSize + 1)
        Reconnection::Instance()->SendReconnectToGameCommand();
}

// --- rebuilding

void BaseTableAnimationView::RematchRefresh()
{
    // Undoes the disabling done on entering EndGame. The stock, pile and pass views refresh
    // separately.
    SetEnabled(true);
    FollowLiveTable();
    deckView->RematchRefresh();
    pileView->RematchRefresh();
    if (passKnockView)
        passKnockView->RematchRefresh();
}

void BaseTableAnimationView::HideAndDestroyToRefresh(bool hideAndDestroyEverything)
{
    TableGraphicsManager::Instance()->FadeOutTableIcon(0);
    Get<RoundEndView>()->ResetTableAnimator();
    // The hand is locked and animations, flights and drags are stopped before the cards are reset.
    // The tweens end without their completions, so that no landing action runs on a table that is
    // being cleared.
    handView->LockHand();
    shuffleView->StopAnimation();
    StopAllTweens();
    CancelAllDragging();

    const auto screen = TableView::Instance();
    screen->AbandonAnimationSequence();
    screen->ResetCards(false);
    ShowDeck(false);
    deckView->StopShakeAnimation();
    pileView->TurnOffShinyCard();
    const auto contents = screen->TableContentsView();
    contents->SetSortButton(false, 0);
    contents->TurnOffDynamicObjects(hideAndDestroyEverything);
    contents->timers->StopCountDownToNextRound();
    if (const auto chat = ChatController::Instance())
        chat->CloseAndHideChat();
    if (meldManager)
        meldManager->DestroyAllCards();

    // No melds are left to fold away, so the next round has to start its deal itself.
    if (IsIn(EndRound))
        MatchEnding::Instance()->roundEndedByHittingTheWallOrOnDisconnection = true;
    // An end-of-round overlay that is still open when the match is over is made to continue. Other
    // popups are left as they are.
    const auto overlay = PopupManager::Instance()->GetOpenPopup().As<OverlayEndRound>();
    if (overlay && IsIn(EndGame))
        overlay->HideAndContinue();
}

void BaseTableAnimationView::ResumeListening()
{
    SetEnabled(true);
    FollowLiveTable();
    CancelAllDragging();
    // The discard turn may have begun while this view was not listening, so the flag is taken from
    // the current state instead of from TableStateEnter.
    m_canDiscardFromHandOnly = IsIn(PlayerTurnDiscard);
}

void BaseTableAnimationView::HandleReconnect(const CardsList& cards, const CardsList& discardPile)
{
    ResumeListening();
    const int handSize = GameController::Instance()->rummyRules->HandSize();
    // Fewer cards than a full hand mean an incomplete answer, so nothing is rebuilt and another
    // reconnect starts. For a hand of 10, 9 cards are refused, while 11 pass, as after a draw.
    if (std::ssize(cards) < handSize) {
        LogError("reconnect was interrupted, trying to reconnect again");
        return Reconnection::Instance()->ReconnectForRefresh(false);
    }
    RebuildCards(cards, discardPile);
    // The opponent's count is derived from the state: during their discard they hold one card
    // more, so a hand of 10 counts as 11.
    OppoHandCardsInfo::Instance()->UpdateOppoCurrentCards(handSize + (IsIn(OppoTurnDiscard) ? 1 : 0));
}

void BaseTableAnimationView::RebuildCards(const CardsList& cards, const CardsList& discardPile)
{
    if (!IsRoundInPlay())
        handView->OverrideCurrentHand({});
    handView->GiveCardsToClient(cards);
    handView->UnlockHand();
    handView->AllowMeldDetection(true);
    handView->NormalSortingOrder();
    ShowDeck(true);
    SetDiscardPile(discardPile);
    EnableChat();
}

void BaseTableAnimationView::BetweenRoundsReconnect()
{
    ResumeListening();
    handView->NormalSortingOrder();
    EnableChat();
}

// Leaves no hand, drag or card in transit, and then refreshes both piles. Unlike the other
// reconnect methods here, it does not call ResumeListening itself. Clearing cardInTransit only
// drops the reference and does not stop a flight.
void BaseTableAnimationView::HandleEndRoundReconnect()
{
    handView->OverrideCurrentHand({});
    handView->UnlockHand();
    CancelAllDragging();
    m_canDiscardFromHandOnly = false;
    cardInTransit = nullptr;
    pileView->Refresh();
    deckView->Refresh();
}

// --- the tutorial on passing

void BaseTableAnimationView::ShowPassTutorial()
{
    m_table->OnStateEnter.Add(this, &BaseTableAnimationView::StartPassTutorial);
}

void BaseTableAnimationView::StartPassTutorial(RummyGameState state)
{
    // The listener stays subscribed after explaining. It removes itself when the opponent starts
    // to draw or the game ends, and a pass outside round 1 shows nothing.
    if (state == EndGame || state == OppoTurnDraw)
        m_table->OnStateEnter.Remove(this, &BaseTableAnimationView::StartPassTutorial);
    else if (state == PlayerPass && m_table->currRound == 1)
        MatchTutorials::Instance()->ExplainPassing();
}

// --- cards and piles

Card BaseTableAnimationView::GetCardFromModel(int index) const
{
    const CardsList& hand = m_table->GetPlayer(0)->hand;
    // The negative test must come before the conversion to size_t, which would turn -1 into a huge
    // index. Any index outside the hand yields an empty Card.
    return index >= 0 && index < std::ssize(hand) ? hand[size_t(index)] : Card();
}

Ref<CardView> BaseTableAnimationView::MakeCard(const Ref<SceneObject>& parent) const
{
    return m_cardTemplate->Make<CardView>(parent);
}

CardViews BaseTableAnimationView::GetCardsView(const CardsList& cards, const Ref<SceneObject>& parent) const
{
    CardViews views;
    for (const Card card : cards)
        views.emplace_back(MakeCard(parent))->SetCard(card);
    return views;
}

Ref<CardView> BaseTableAnimationView::LayOnPile(Card card, CardView::Options options)
{
    // Measured before the card is made, because the new card becomes a child of the holder and
    // would count itself. On three cards it belongs at z -0.6, not -0.8.
    const Vector3 position = GetDiscardPileHeight(false);
    const auto view = MakeCard(pileView->pileHolder);
    view->SetCard(card, options);
    view->EnableRaycasting(false);
    view->Object()->SetLocalPosition(position);
    return view;
}

void BaseTableAnimationView::SetDiscardPile(const CardsList& pile)
{
    // Cards are added on top of what the holder already contains, so the old pile has to be
    // cleared beforehand. The loop goes by reference because the mark is decided by address: only
    // the last element gets it, even if an equal card lies below. An empty pile never reaches
    // back().
    for (const Card& card : pile) {
        const auto view = LayOnPile(card, {.showMark = &card == &pile.back()});
        view->Object()->SetLocalRotation({0, 0, GetDiscardedRotation()});
    }
}

Vector3 BaseTableAnimationView::GetDiscardPileHeight(bool fromModel) const
{
    // The model's count already includes the card being placed, hence the minus one; the holder's
    // count does not. Four cards in the model mean three below, so z is -0.6. Each further card
    // lies 0.2 more towards negative z.
    const int below = fromModel ? int(m_table->discardPile.size()) - 1 : pileView->pileHolder->ChildCount();
    return {0, 0, -cardThickness * float(below)};
}

float BaseTableAnimationView::GetDiscardedRotation()
{
    return engine::data::Random::Shared().Between(-discardPileMaxRot, discardPileMaxRot);
}

void BaseTableAnimationView::ShowDeck(bool show)
{
    deckView->ShowDeckGraphics(show);
}

}
