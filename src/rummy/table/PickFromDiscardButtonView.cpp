/*
 * Runs the discard pile, whose order is that of pileHolder's children. Entering and leaving table
 * states switches m_interactable and the shine, and HandleClick lets a card be taken only while
 * that flag is up. The flight to the hand belongs to the table's animation view, which gets the
 * sending of the move as a callback. Other methods judge the open card, to tell whether it is a
 * real choice beside the stock.
 */
#include "rummy/table/PickFromDiscardButtonView.h"

#include "cardGames/table/MarkedCards.h"
#include "common/base/Log.h"
#include "common/popups/ToastManager.h"
#include "rummy/match/GameController.h"
#include "rummy/match/PlayerMoves.h"
#include "rummy/models/RummyTable.h"
#include "rummy/rules/IRummyRules.h"
#include "rummy/services/RummySoundsController.h"
#include "rummy/table/BaseTableAnimationView.h"
#include "rummy/table/RummyGTFactory.h"
#include "rummy/table/gin/PassKnockButtonView.h"

namespace rummy {

using enum RummyGameState;

namespace {

constexpr int cardsInSight = 5;

Ref<BaseTableAnimationView> ViewOfTable()
{
    return RummyGTFactory::Instance()->GetAnimationView();
}

}

REGISTER_COMPONENT(PickFromDiscardButtonView, pileHolder, m_shinyCardPlaceHolder)

void PickFromDiscardButtonView::OnCreated()
{
    MarkedCards::Changed.Add(this, &PickFromDiscardButtonView::RefreshMarks);
}

// Cards far down are hidden: their shadows would add up to a black rim, and they would all have to be drawn.
void PickFromDiscardButtonView::OnFrame()
{
    // The version spares the loop in frames in which no card came or went.
    if (pileHolder->ChildrenVersion() == m_shownVersion)
        return;
    const int count = pileHolder->ChildCount();
    // With 8 cards and 5 in sight, indices 0 to 2 are hidden and 3 to 7 are shown. A pile of 5 or
    // fewer is shown whole.
    for (int i = 0; i < count; ++i)
        pileHolder->Child(i)->SetActive(i >= count - cardsInSight);
    m_shownVersion = pileHolder->ChildrenVersion();
}

// --- following the table

void PickFromDiscardButtonView::TableStateEnter(RummyGameState state)
{
    if (state == PlayerTurnDraw || state == PlayerPass)
        m_interactable = true;
    if (state == PlayerPass)
        AddShineToCard();
}

void PickFromDiscardButtonView::TableStateExit(RummyGameState state)
{
    if (state == PlayerTurnDraw || state == PlayerPass)
        m_interactable = false;
    // The shine goes off on leaving any state, while the flag falls only with the two states that
    // raise it.
    TurnOffShinyCard();
}

void PickFromDiscardButtonView::Refresh()
{
    FollowLiveTable();
    // TableStateEnter can only raise the flag, so it has to be lowered first. Entering the current
    // state by hand then restores flag and shine as if it had just begun.
    m_interactable = false;
    TurnOffShinyCard();
    TableStateEnter(m_table->State());
}

// --- the cards

Ref<SceneObject> PickFromDiscardButtonView::GetTopCard() const
{
    const int count = pileHolder->ChildCount();
    return count > 0 ? pileHolder->Child(count - 1) : nullptr;
}

bool PickFromDiscardButtonView::IsTopCardAJoker() const
{
    const auto top = GetTopCard();
    return top && top->Get<CardView>()->cardModel.IsJoker();
}

bool PickFromDiscardButtonView::IsTopCardPassedOn() const
{
    const auto button = ViewOfTable()->passKnockView;
    const auto top = GetTopCard();
    const Card opening = m_table->firstFacedUpCardInRound; // which a restarted program may not know
    // An untouched stock shows that nobody has drawn yet. If the opening card is unknown, this
    // test stands in for comparing the cards, so a later open card is not taken for the one passed
    // on.
    return IsIn(PlayerTurnDraw) && button && button->hasPlayerPassed && top &&
           (opening.IsNone() || top->Get<CardView>()->cardModel == opening) &&
           m_table->cardsRemainingInDeck == GameController::Instance()->rummyRules->InitialDeckSize();
}

bool PickFromDiscardButtonView::IsAlternativeToStock() const
{
    // A table with a pass and knock button counts as gin here. There a joker on top is no
    // alternative to the stock; at other tables it is.
    const bool isGin = bool(ViewOfTable()->passKnockView);
    return IsIn(PlayerTurnDraw) && GetTopCard() && !IsTopCardPassedOn() && !(isGin && IsTopCardAJoker());
}

Ref<SceneObject> PickFromDiscardButtonView::HandleClick(bool hideKnockButton)
{
    const auto card = GetTopCard();
    if (!m_interactable || !card)
        return nullptr;
    if (IsTopCardPassedOn()) {
        ToastManager::Instance()->ShowOneLinerToast("Draw a card from the stock");
        ShakeCard();
        return nullptr;
    }
    // Lowered before the flight starts, so that a second click during it returns null instead of
    // sending another pick-up.
    m_interactable = false;
    RummySoundsController::Instance()->playDrawingCardFromDeck();
    TurnOffShinyCard();
    const auto view = ViewOfTable();
    if (!hideKnockButton && view->passKnockView)
        view->passKnockView->Hide(false);
    view->MoveCardToHand(card, [] { PlayerMoves::Instance()->SendPickUpCardFromDiscardPile(); });
    return card;
}

void PickFromDiscardButtonView::ShakeCard()
{
    const auto top = GetTopCard();
    // A card in flight is left out, as the shake would disturb its movement.
    if (top && top != ViewOfTable()->cardInTransit)
        Shake(top);
}

void PickFromDiscardButtonView::AddShineToCard()
{
    const auto top = GetTopCard();
    if (!top)
        return LogError("card was not found in pile to add shine effect");
    // The copy takes over the tilt of the open card, so that it lies exactly along it.
    m_shinyCardPlaceHolder->SetLocalRotation(top->LocalRotation());
    m_shinyCardPlaceHolder->SetActive(true);
    // The name has to stay "Card", because RefreshMarks finds the copy by it.
    m_shinyCardPlaceHolder->Need<CardView>("Card")->SetCard(top->Get<CardView>()->cardModel,
                                                            {.changeName = false});
}

// A feature may choose its cards when the open one lies there already.
void PickFromDiscardButtonView::RefreshMarks()
{
    // With an empty pile the first entry is null, hence the test in the loop.
    for (const auto& card : {GetTopCard(), m_shinyCardPlaceHolder->Find("Card")})
        if (card)
            card->Get<CardView>()->RefreshMark();
}

void PickFromDiscardButtonView::TurnOffShinyCard()
{
    m_shinyCardPlaceHolder->SetActive(false);
}

void PickFromDiscardButtonView::ClearDiscardPile()
{
    TurnOffShinyCard();
    for (const auto& card : pileHolder->Children())
        card->Destroy();
}

void PickFromDiscardButtonView::ClearDiscardPileExceptLastCard()
{
    // Child 0 is the lowest card, so the top one survives. The loop ends only because Destroy
    // takes the child out of the count at once.
    while (pileHolder->ChildCount() > 1)
        pileHolder->Child(0)->Destroy();
}

}
