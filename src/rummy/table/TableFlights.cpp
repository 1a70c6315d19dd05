// The part of BaseTableAnimationView that flies cards.
#include "rummy/table/BaseTableAnimationView.h"

#include "common/base/Log.h"
#include "common/comm/GameServerManager.h"
#include "rummy/match/GameController.h"
#include "rummy/match/PlayerMoves.h"
#include "rummy/match/Reconnection.h"
#include "rummy/services/RummySoundsController.h"
#include "rummy/table/DrawFromDeckButtonView.h"
#include "rummy/table/PickFromDiscardButtonView.h"
#include "rummy/table/ShuffleView.h"
#include "rummy/table/gin/PassKnockButtonView.h"
#include "rummy/table/hand/BaseHandView.h"
#include "rummy/table/hand/HandArranger.h"

namespace rummy {

using motion::Ease;

namespace {

// The action is taken by value, so that the coroutine keeps its own copy while it is suspended. A
// reference could dangle by the next frame.
Routine CallInNextFrame(BaseTableAnimationView&, std::function<void()> action)
{
    co_await NextFrame();
    action();
}

}

// --- the player's moves

void BaseTableAnimationView::TranslateCard(const Ref<SceneObject>& card, const Ref<SceneObject>& toHolder,
                                           const Landing& landing, Action onLanded)
{
    // While this is set, MustWait holds back gestures that begin in the hand.
    cardInTransit = card;
    motion::StopAllOf(card.Get());
    card->SetParent(toHolder); // A card that is there already keeps its place among the others.
    const auto view = card->Get<CardView>();
    if (view)
        view->SetInFlight(true);
    motion::Move(card, landing.position, translationTime).Ease(Ease::InOutSine);
    motion::Rotate(card, landing.tilt, translationTime).Ease(Ease::Linear);
    motion::Scale(card, landing.scale, translationTime).Ease(Ease::Linear);

    // The landing has its own timer, so that a move is sent even if another tween takes the card over.
    const auto land = [this, card, view, onLanded = std::move(onLanded)] {
        // If the card is gone by the time of landing, onLanded is not called either.
        if (!card)
            return;
        // Another flight may have begun meanwhile. Its card then stays marked as the one in
        // transit.
        if (cardInTransit == card)
            cardInTransit = nullptr;
        if (view)
            view->SetInFlight(false);
        if (onLanded)
            onLanded();
    };
    motion::Sequence(this).Pause(translationTime).Then(this, land).Play();
}

void BaseTableAnimationView::MoveCardToHand(const Ref<SceneObject>& card, Action onLanded)
{
    m_attach.Stop();
    GameController::Instance()->WaitForCommand();
    handView->LockHand();

    // The fan makes room while the card is on its way.
    card->SetParent(handView->HandTransform());
    // Can only be read once the card is a child of the hand, because it is the card's place among
    // its siblings there. Both the gap in the fan and the target slot are worked out from it.
    const int place = card->SiblingIndex();
    handView->ArrangeHand(place, {}, false, false);

    const FanSlot slot = handView->GetTargetPositionAndRotationForIndex(handView->NumOfCardsInHand(), place);
    TranslateCard(card, handView->HandTransform(), {slot.position, slot.tilt, handView->CardScale()},
                  [this, view = card->Get<CardView>(), onLanded = std::move(onLanded)] {
                      // Runs before the hand is unlocked, so that a move sent from here goes out
                      // before the player can rearrange the cards.
                      if (onLanded)
                          onLanded();
                      view->EnableRaycasting(true);
                      handView->UnlockHand();
                      handView->DetectMelds();
                      handView->ArrangeHand();
                      m_onMoveCardToHand.Raise();
                  });
}

void BaseTableAnimationView::ShowDrawnCard(Card card, Action shown)
{
    // The extra frame lets the rest of the landing finish first: by the time shown is called, the
    // hand is unlocked, its melds are detected and the fan is arranged.
    MoveCardToHand(deckView->InstantiateCard(card, true),
                   [this, shown = std::move(shown)] { CallInNextFrame(*this, shown); });
}

void BaseTableAnimationView::ThrowCard(const Ref<CardView>& card, bool sendDiscardCommand, Action onLanded)
{
    // With the hand disabled the throw is dropped, and onLanded is never called.
    if (!handView->IsEnabled())
        return;
    // Only one move may be open at a time. Instead of throwing the card, this asks for a reconnect
    // to refresh the game, and onLanded is not called.
    if (IsIn(RummyGameState::WaitingForAck) || !GameServerManager::Instance()->connected) {
        LogError("A card was thrown while the last move is unanswered or the connection is lost");
        return Reconnection::Instance()->ReconnectForRefresh(false);
    }
    GameController::Instance()->WaitForCommand();
    if (passKnockView)
        passKnockView->Hide(false);

    // From here on the card no longer belongs to the hand, so it must not catch the pointer or
    // show a meld during its flight.
    card->EnableRaycasting(false);
    card->ShowMeldIndication(false);
    TranslateCard(card->Object(), pileView->pileHolder, {GetDiscardPileHeight(false), GetDiscardedRotation()},
                  [onLanded = std::move(onLanded)] {
                      if (onLanded)
                          onLanded();
                      RummySoundsController::Instance()->playPlayerPlacingCardOnTable();
                  });
    // The message names the melds of the fan, which the card has to have left by then.
    if (sendDiscardCommand)
        PlayerMoves::Instance()->SendDiscardCard(card->cardModel, HandArranger::Instance()->ReportMelds());
    // The last three calls do not wait for the landing: the card already has the pile as its
    // parent, so the fan closes while it flies.
    HideOldMonopolyItems(card);
    handView->DetectMelds();
    handView->ArrangeHand();
}

void BaseTableAnimationView::ThrowCard(Card card, bool sendDiscardCommand, Action onLanded)
{
    // Comes before the lookup, so that a hand card under the pointer is back in the fan when its
    // view is searched for.
    StopActiveDragging(true);
    ThrowCard(handView->GetCardViewFromCard(card), sendDiscardCommand, std::move(onLanded));
}

void BaseTableAnimationView::ThrowCardFromAnywhere(const Ref<SceneObject>& card, bool autoDiscard,
                                                   Action onThrowDone)
{
    // The flag is inverted: an automatic discard only shows the flight and sends no message.
    ThrowCard(card->Get<CardView>(), !autoDiscard, std::move(onThrowDone));
}

void BaseTableAnimationView::StopAllTweens()
{
    motion::StopAllOf(this);
    motion::StopAllOf(handView.Get());
    // The landing that would clear this belongs to a sequence of this view, which has just been
    // stopped. Left set, it would hold back gestures in the hand.
    cardInTransit = nullptr;
}

// --- the discard pile

Ref<CardView> BaseTableAnimationView::ShowDiscardedCard(Card card)
{
    const auto view = LayOnPile(card, {.animateMark = true});
    HideOldMonopolyItems(view);
    return view;
}

void BaseTableAnimationView::HideOldMonopolyItems(const Ref<CardView>& topCard)
{
    // Only the top card keeps its mark; those beneath it lose theirs.
    for (const auto& card : CardsUnder(*pileView->pileHolder))
        if (card != topCard)
            card->HideMonopolyIndication();
}

void BaseTableAnimationView::PutRealCardInDiscardPile(const Ref<CardView>& card, bool handlePassOwnership)
{
    // The pile gets a new view of the same card, which takes over the rotation of the old one so
    // that the change does not show. It lies there before ownership passes and the game starts.
    ShowDiscardedCard(card->cardModel)->Object()->SetRotation(card->Object()->Rotation());
    if (handlePassOwnership)
        GameController::Instance()->HandlePassOwnershipAndStartGame();
}

// --- the start and the end of a round

void BaseTableAnimationView::PlayStartGameTurnAnimation(Action action)
{
    action();
}

void BaseTableAnimationView::HideDeckAndPile()
{
    handView->SetEnabled(false);
    shuffleView->TurnOffAllAnimations();
    pileView->ClearDiscardPile();
    ShowDeck(false);
}

}
