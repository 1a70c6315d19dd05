/*
 * Keeps the set of selected hand cards and refuses selections that can't lead to a meld. The set
 * is rebuilt from the cards' own `isSelected` flags at each selection, so it follows the order of
 * the hand, not of the taps. Two cards have to be part of a valid meld and more have to form one,
 * or some are dropped with a message. Changes of the set also refresh the glow of the meld area
 * and the value on the contract panel.
 */
#include "rummy/table/rummy51/Rummy51SelectedCardController.h"

#include "common/popups/ToastManager.h"
#include "rummy/rules/CardValue.h"
#include "rummy/rules/Rummy51Melds.h"
#include "rummy/table/hand/Rummy51HandView.h"
#include "rummy/table/rummy51/ContractIndicationPanelView.h"
#include "rummy/table/rummy51/Rummy51EntireMeldView.h"
#include "rummy/table/rummy51/Rummy51MeldManager.h"
#include "rummy/table/rummy51/TableAnimationsViewRummy51.h"

namespace rummy {

namespace {

void ShowRefusal(const CardViews& cards)
{
    ToastManager::Instance()->ShowInstantToast(
        Rummy51MeldManager::WhyNoMeld(Rummy51MeldManager::GetCardListFromCurrentlySelectedView(cards)));
}

}

REGISTER_COMPONENT(Rummy51SelectedCardController)

// --- selecting

void Rummy51SelectedCardController::SelectCard(const Ref<CardView>& card)
{
    // The flag comes first, because the set is rebuilt from the flags.
    card->isSelected = true;
    ReorganizingCurrSelected();
    if (DeselectOtherCardsIfNeededAfterSelect(card))
        Rummy51HandView::Instance()->RaiseCard(card, true);
    UpdateSelectedCounterView();
    Rummy51HandView::Instance()->DetectMelds();
    // Listeners get a copy, so they may change the selection while they handle it.
    OnCardsSelected.Raise(CardViews(currSelected));
}

// Returns whether the new card stays.
bool Rummy51SelectedCardController::DeselectOtherCardsIfNeededAfterSelect(const Ref<CardView>& card)
{
    if (currSelected.size() < 2 || IsMeldOrPotentialMeld(currSelected))
        return true;
    ShowRefusal(currSelected);
    // A finished meld is worth more than the new card: with 5-6-7 selected, a King is dropped
    // again. With just 5-6 selected, the King stays and the other two go, so the player can start
    // anew from it.
    if (IsCardsAreAMeld(GetCurrSelectedWithoutCard(card)))
        Forget(card);
    else
        DeselectAllCardsExceptOne(card);
    return card->isSelected;
}

void Rummy51SelectedCardController::ReorganizingCurrSelected()
{
    currSelected = Rummy51HandView::Instance()->Cards();
    std::erase_if(currSelected, [](const auto& card) { return !card->isSelected; });
}

CardViews Rummy51SelectedCardController::GetCurrSelectedWithoutCard(const Ref<CardView>& card) const
{
    CardViews others = currSelected;
    std::erase(others, card);
    return others;
}

// --- deselecting

void Rummy51SelectedCardController::DeselectCards(const Ref<CardView>& card)
{
    Forget(card);
    Rummy51HandView::Instance()->RaiseCard(card, false);
    // Taking a card from the middle can break the rest. Without its 6, the run 5-6-7-8 leaves
    // 5-7-8, which is no meld, so all are deselected.
    if (currSelected.size() > 1 && !IsMeldOrPotentialMeld(currSelected)) {
        ShowRefusal(currSelected);
        DeselectAllCardsExceptOne(nullptr);
    }
    Rummy51HandView::Instance()->DetectMelds();
}

void Rummy51SelectedCardController::DeselectAllCards()
{
    DeselectAllCardsExceptOne(nullptr);
    Rummy51HandView::Instance()->DetectMelds();
}

void Rummy51SelectedCardController::DeselectAllCardsExceptOne(const Ref<CardView>& keep)
{
    // The loop runs over a copy, since Forget replaces `currSelected` each time.
    for (const auto& card : GetCurrSelectedWithoutCard(keep)) {
        Forget(card);
        Rummy51HandView::Instance()->RaiseCard(card, false);
    }
}

// Leaves the card at its height. Callers lower it themselves if it had been raised.
void Rummy51SelectedCardController::Forget(const Ref<CardView>& card)
{
    card->isSelected = false;
    currSelected = GetCurrSelectedWithoutCard(card);
    UpdateSelectedCounterView();
}

void Rummy51SelectedCardController::ClearCurrSelectedCards()
{
    if (currSelected.empty())
        return;
    // For cards that are being laid or moved, so none is lowered and no melds are detected. A
    // reference may be null by now.
    for (const auto& card : std::exchange(currSelected, {}))
        if (card)
            card->isSelected = false;
    UpdateSelectedCounterView();
}

// --- judging

bool Rummy51SelectedCardController::IsMeldOrPotentialMeld(const CardViews& cards)
{
    // The only leniency is for a pair. One card or none is judged as a meld.
    return cards.size() == 2 ? Rummy51Melds::IsPartOfValidMeld(cards[0]->cardModel, cards[1]->cardModel)
                             : IsCardsAreAMeld(cards);
}

bool Rummy51SelectedCardController::IsCardsAreAMeld(const CardViews& cards)
{
    return Rummy51MeldManager::IsCurrentSelectedCardsFormMeld(cards).has_value();
}

std::string Rummy51SelectedCardController::ValueOf(const CardsList& cards)
{
    // A low Ace counts as in gin.
    const auto value = [](Card card, bool isAceLow = false) {
        return GetCardValue(card, isAceLow ? GameType::Gin : GameType::Contract);
    };
    if (cards.HasSingleSuit(Card::Joker))
        return "–";
    if (cards.size() == 1)
        return std::to_string(value(cards[0]));
    if (cards.size() > 2)
        return std::to_string(Rummy51Melds::FindMeldScore(cards, Meld::GetMeldType(cards)));
    // A Two after an Ace makes the Ace low, so the pair counts 1 + 2 = 3.
    if (cards.CountSuit(Card::Joker) == 0)
        return std::to_string(value(cards[0], cards[1].rank == Card::Two) + value(cards[1]));
    // Beside a single card, a joker counts as the card above it.
    const Card natural = cards[cards[0].IsJoker() ? 1 : 0];
    // A 7 with a joker counts 7 + 8 = 15. An Ace is taken as low here, so with a joker it counts 1
    // + 2 = 3.
    return std::to_string(value(natural, true) + value(Rummy51Melds::GetXRanksAway(natural, 1)));
}

void Rummy51SelectedCardController::UpdateSelectedCounterView()
{
    Rummy51EntireMeldView::Instance()->SetMeldAreaGlow(IsCardsAreAMeld(currSelected));
    const auto panel = TableAnimationsViewRummy51::Instance()->GetContractIndicationPanel();
    // This return also protects ValueOf, which reads the first card and so needs at least one.
    if (currSelected.empty())
        return panel->ShowLaidValue();
    panel->ShowSelectedCardsValue(
        ValueOf(Rummy51MeldManager::GetCardListFromCurrentlySelectedView(currSelected)));
}

}
