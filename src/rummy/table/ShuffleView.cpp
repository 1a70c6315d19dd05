/*
 * Plays the shuffle, the deal and the opponent's moves by pairing animator clips, which set the
 * rhythm, with card flights made in code. The clips call the methods that are registered by name.
 * OnShuffleEnd prepares the deal, CardDealtCallback counts it, and the end of the deal and the
 * round banner together lead to RoundAnimationEnd. An opponent's move keeps its queue lock in
 * m_move until the clip's closing call releases it. StopAnimation breaks all of this off and
 * resets the shared flags.
 */
#include "rummy/table/ShuffleView.h"

#include "common/base/Log.h"
#include "common/services/BackgroundController.h"
#include "rummy/match/GameController.h"
#include "rummy/match/Reconnection.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/rules/IRummyRules.h"
#include "rummy/services/RummySoundsController.h"
#include "rummy/table/BaseTableAnimationView.h"
#include "rummy/table/DrawFromDeckButtonView.h"
#include "rummy/table/OppoHandCardsInfo.h"
#include "rummy/table/PickFromDiscardButtonView.h"
#include "rummy/table/hand/BaseHandView.h"
#include "rummy/table/hud/PlayerStartOppoStart.h"

namespace rummy {

using motion::Ease;

namespace {

// Each flight ends before the call of the clip that follows it.
constexpr double dealtFlightTime = 0.26;
constexpr double openCardFlightTime = 0.35;
constexpr double takeFlightTime = 0.5;
constexpr double discardFlightTime = 0.45;
constexpr double turnOverTime = 0.22;
constexpr double contractDealSpeed = 1.35;
constexpr float discardTiltShare = 0.6667F;
// When the opponent takes and discards in one move, the two animations follow each other.
constexpr double untilDiscard = 1.5;
constexpr double discardTime = 0.75;

// Gives a card the position and the size that it would have as a child of `holder`.
void PlaceLike(SceneObject& card, const SceneObject& holder)
{
    // A motion still running would carry the card away from its new place.
    motion::StopAllOf(&card);
    card.SetPosition(holder.Position());
    card.SetLocalRotation({});
    // Turns a size in the world into a local one: a holder scaled 2 under a card's parent scaled
    // 0.5 gives 4. Only x is read, so the scales are taken to be equal on all axes.
    card.SetLocalScale(holder.Scale().x / card.Parent()->Scale().x);
    card.SetActive(true);
}

motion::TweenPlan FlyTo(const Ref<SceneObject>& card, const SceneObject& holder, float tilt, double seconds)
{
    // Turn, scaling and move start together and last equally long. The plan of the move is
    // returned, so that a caller can attach what follows the landing.
    motion::Rotate(card, tilt, seconds).Ease(Ease::InOutSine);
    motion::Scale(card, holder.Scale().x / card->Parent()->Scale().x, seconds).Ease(Ease::InOutSine);
    return motion::MoveInWorld(card, holder.Position(), seconds).Ease(Ease::InOutSine);
}

bool IsContractTable()
{
    return RummyModelManager::Instance()->CurrentGameType() == GameType::Contract;
}

}

REGISTER_COMPONENT(ShuffleView, m_shuffleObject, m_dealObject, m_dealDeckCard, m_oppoPickupCard,
                   m_roundBanner, PlayShuffleSound, SwitchInDealDeck, OnShuffleEnd, CardDealtCallback,
                   DealToOpponent, OpenCardSwitcharoo, OnOpenCardDone, OnDealEnd, DoSwitcharoo,
                   OnOpponentDiscard, OnOpponentAnimationDone)

void ShuffleView::OnCreated()
{
    m_animator = Get<motion::Animator>();
    if (const auto background = BackgroundController::Instance())
        background->OnGoingToBackground.Add(this, &ShuffleView::TurnOffAllAnimations);
}

Ref<BaseTableAnimationView> ShuffleView::Table() const
{
    return Object()->GetAbove<BaseTableAnimationView>();
}

void ShuffleView::StopAnimation()
{
    StopAllRoutines();
    TurnOffAllAnimations();
    // A move that was cut short gets no closing call from the clip, so its lock is let go here.
    m_move = {};
    // At zero, a late call of OnRoundOpeningStepDone does nothing.
    m_roundOpeningSteps = 0;
    m_roundBanner->Cancel();
    inOpponentDiscardAnimation = inForcedOpponentDiscardAnimation = inDealAnimation = false;
}

void ShuffleView::TurnOffAllAnimations()
{
    m_animator->Restart();
    // A deal on a contract table raises the speed, and one that is broken off never reaches
    // OnDealEnd, which would set it back.
    m_animator->SetSpeed(1);
    m_shuffleObject->SetActive(false);
    m_dealDeckCard->Object()->SetActive(false);
    m_oppoPickupCard->Object()->SetActive(false);
    for (const auto& card : m_dealObject->Children())
        card->Destroy();
}

void ShuffleView::HideDeckGraphics()
{
    Table()->ShowDeck(false);
}

// --- the deal

void ShuffleView::PlayDealAnimation()
{
    const auto& table = Table()->GetTableModel();
    // The comparison relies on the order of the states: whatever comes after Deal means that the
    // round is already under way.
    if (!table || table->State() > RummyGameState::Deal || GameController::Instance()->IsInReconnect())
        return;
    if (RefuseToDealIntoAHand())
        return;
    // Comes after the refusals, so a deal that is turned down leaves running animations alone.
    StopAnimation();
    HideDeckGraphics();
    Table()->handView->ResetCurrentHandSize();
    m_shuffleObject->SetActive(true);
    m_animator->Play("shuffle", 0);
}

// Asked before the shuffle and again at its end, because cards may reach the hand in between.
bool ShuffleView::RefuseToDealIntoAHand()
{
    if (Table()->handView->NumOfCardsInHand() == 0)
        return false;
    LogError("New cards were dealt into a hand that has some. Fetching the table again");
    Reconnection::Instance()->ReconnectForRefresh(false);
    return true;
}

void ShuffleView::PlayShuffleSound()
{
    RummySoundsController::Instance()->playDeckShuffle();
}

void ShuffleView::SwitchInDealDeck()
{
    m_shuffleObject->SetActive(false);
    Table()->EnableMeldViewArea(true, true);
    Table()->ShowDeck(true);
}

void ShuffleView::OnShuffleEnd()
{
    if (RefuseToDealIntoAHand())
        return;
    // The counters have to be ready before the "Deal" trigger below, since the clip's calls count
    // against them.
    m_numOfCardsToDeal = GameController::Instance()->rummyRules->HandSize();
    m_numOfCardsDealt = 0;
    inDealAnimation = true;
    m_dealDeckCard->ShowBack();
    // The model must already hold the opening card, as at() throws on an empty pile. The card is
    // set face down, and OpenCardSwitcharoo turns it over later.
    m_dealDeckCard->SetCard(Table()->GetTableModel()->discardPile.at(0),
                            {.changeName = false, .showFace = false});
    ShowRoundAnimation();
    if (IsContractTable())
        m_animator->SetSpeed(contractDealSpeed);
    m_animator->SetTrigger("Deal");
}

void ShuffleView::CardDealtCallback()
{
    if (GameController::Instance()->GameEnded())
        return StopAnimation();
    if (cardDealtPlayback)
        cardDealtPlayback();
    // With a hand of 10, the first nine calls play the usual sound and return. The tenth goes on
    // to the open card.
    if (++m_numOfCardsDealt < m_numOfCardsToDeal) {
        RummySoundsController::Instance()->playDealing();
        return;
    }
    // The callback serves one deal only; the next one has to set it again.
    cardDealtPlayback = nullptr;
    m_animator->SetTrigger("open card");
    RummySoundsController::Instance()->playDealingLastCard();
}

void ShuffleView::DealToOpponent()
{
    FlyToOpponent(Table()->deckView->TopCardHolder(), {}, dealtFlightTime);
}

void ShuffleView::OpenCardSwitcharoo()
{
    const Ref card = m_dealDeckCard->Object();
    PlaceLike(*card, *Table()->deckView->TopCardHolder());
    // The clip runs faster on a contract table, so flight and turn are shortened alike: 0.35 /
    // 1.35 is about 0.26 seconds.
    FlyTo(card, *Table()->pileView->pileHolder, 0, openCardFlightTime / m_animator->Speed());
    m_dealDeckCard->TurnOver(true, openCardFlightTime / m_animator->Speed());
    RummySoundsController::Instance()->cardsFlip();
}

void ShuffleView::OnOpenCardDone()
{
    inDealAnimation = false;
}

void ShuffleView::OnDealEnd()
{
    m_animator->SetSpeed(1);
    OnRoundOpeningStepDone();
}

void ShuffleView::ShowRoundAnimation()
{
    // Two things must finish, in either order: the deal and the banner. The count is set before
    // the banner starts, so that even an immediate callback would find it.
    m_roundOpeningSteps = 2;
    m_roundBanner->InitPlayerStartOppoStartAnim(*Table()->GetTableModel(),
                                                WhileAlive(this, [this] { OnRoundOpeningStepDone(); }));
}

void ShuffleView::OnRoundOpeningStepDone()
{
    // The count goes from 2 to 1 to 0, and only the step that reaches 0 opens the round. If the
    // table has left Deal by then, nothing is opened.
    if (m_roundOpeningSteps > 0 && --m_roundOpeningSteps == 0 && Table()->IsIn(RummyGameState::Deal))
        RoundAnimationEnd();
}

void ShuffleView::RoundAnimationEnd()
{
    const auto table = Table();
    table->ShowDeck(true);
    table->handView->UnlockHand();
    table->handView->AllowMeldDetection(true);
    table->PlayStartGameTurnAnimation([this] {
        // The dealt open card stays visible until the turn animation is over. It is hidden in the
        // same call that puts the real card on the pile, so no gap shows.
        m_dealDeckCard->Object()->SetActive(false);
        Table()->PutRealCardInDiscardPile(m_dealDeckCard, true);
    });
}

// --- the opponent's moves

void ShuffleView::FlyToOpponent(const Ref<SceneObject>& from, Card openCard, double seconds)
{
    const auto view = Table()->MakeCard(m_dealObject);
    const Ref card = view->Object();
    // The flying card must not catch clicks meant for what lies beneath it.
    view->EnableRaycasting(false);
    if (!openCard.IsNone()) {
        view->SetCard(openCard);
        // The turn takes 1.5 times the flight, so with 0.5 seconds it would need 0.75, and the
        // card is destroyed on landing before it is complete.
        view->TurnOver(false, seconds * 1.5);
    }
    PlaceLike(*card, *from);
    // The opponent's count rises only when the card lands, whereas a discard lowers it as the
    // flight starts.
    FlyTo(card, *Table()->opponentHolder, 0, seconds).Then(this, [this, card] {
        card->Destroy();
        AddOpponentCards(1);
    });
}

void ShuffleView::AddOpponentCards(int count)
{
    const auto hand = OppoHandCardsInfo::Instance();
    hand->UpdateOppoCurrentCards(hand->Count() + count);
}

void ShuffleView::OpponentDrawCard(const QueueLock& lock)
{
    // Returns before the lock is stored, so this view holds up no queue during a reconnect.
    if (GameController::Instance()->IsInReconnect())
        return;
    m_move = lock;
    FlyToOpponent(Table()->deckView->TopCardHolder(), {}, takeFlightTime);
    m_animator->Play("Op_Draw", 0);
}

void ShuffleView::OpponentPickupCard(Card topPileCard, const QueueLock& lock)
{
    if (GameController::Instance()->IsInReconnect())
        return;
    m_move = lock;
    FlyToOpponent(Table()->pileView->pileHolder, topPileCard, takeFlightTime);
    // The flight has its own card object, so the one on the pile goes at once. With an empty pile
    // the flight still plays and only a warning is logged.
    if (const auto top = Table()->pileView->GetTopCard())
        top->Destroy();
    else
        LogWarning("tried to pick up card from empty pile, could happen in slow reconnect");
    m_animator->Play("Op_Pickup", 0);
}

void ShuffleView::OnOpponentAnimationDone()
{
    m_move.Release();
}

void ShuffleView::OpponentDiscard(Card discardedCard, const QueueLock& lock)
{
    if (GameController::Instance()->IsInReconnect())
        return;
    m_move = lock;
    inOpponentDiscardAnimation = true;
    m_oppoPickupCard->ShowBack();
    m_oppoPickupCard->SetCard(discardedCard, {.changeName = false, .showFace = false});
    const Ref card = m_oppoPickupCard->Object();
    PlaceLike(*card, *Table()->opponentHolder);
    // The card lands with two thirds of the tilt it is given: 15 would become about 10.
    FlyTo(card, *Table()->pileView->pileHolder,
          discardTiltShare * BaseTableAnimationView::GetDiscardedRotation(), discardFlightTime);
    AddOpponentCards(-1);
    m_animator->Play("Op_Discard", 0);
}

void ShuffleView::DoSwitcharoo()
{
    m_oppoPickupCard->TurnOver(true, turnOverTime);
}

void ShuffleView::OnOpponentDiscard()
{
    // The lock goes last, so that the next move in the queue finds the real card on the pile and
    // the flag lowered.
    inOpponentDiscardAnimation = false;
    m_oppoPickupCard->Object()->SetActive(false);
    Table()->PutRealCardInDiscardPile(m_oppoPickupCard, false);
    m_move.Release();
}

// A reconnect, which lays the table anew, ends this.
Routine ShuffleView::DiscardAfterTaking(std::function<void()> discard)
{
    // The flag stays up for 1.5 + 0.75 = 2.25 seconds. If StopAnimation ends the routine earlier,
    // it lowers the flag itself, as the last line here is then not reached.
    inForcedOpponentDiscardAnimation = true;
    co_await RealSeconds(untilDiscard);
    discard();
    co_await RealSeconds(discardTime);
    inForcedOpponentDiscardAnimation = false;
}

}
