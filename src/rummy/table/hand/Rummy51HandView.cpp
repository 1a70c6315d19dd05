/*
 * Runs the Rummy 51 hand: it prepares the fan, raises cards, and keeps the melds, their highlights
 * and the table's indicators in step with the cards. DetectMelds drives the evaluation: it sets
 * selected cards aside, lets FindMelds fill the two meld lists, has ShowHighlights paint them, and
 * then passes points and deadwood to HandArranger. The selection itself lives in
 * Rummy51SelectedCardController, which sorting and placing update before the base class moves
 * anything.
 */
#include "rummy/table/hand/Rummy51HandView.h"

#include "rummy/match/MatchServices.h"
#include "rummy/rules/CardValue.h"
#include "rummy/rules/Rummy51Melds.h"
#include "rummy/table/hand/HandArranger.h"
#include "rummy/table/rummy51/ContractIndicationPanelView.h"
#include "rummy/table/rummy51/Rummy51MeldManager.h"
#include "rummy/table/rummy51/Rummy51SelectedCardController.h"
#include "rummy/table/rummy51/TableAnimationsViewRummy51.h"

#include <numbers>

namespace rummy {

namespace {

constexpr float raiseDistance = 50;
constexpr double raiseTime = 0.2;

}

REGISTER_COMPONENT(Rummy51HandView)

void Rummy51HandView::OnCreated()
{
    BaseHandView::OnCreated();
    m_placingEase = motion::Ease::Linear;
}

void Rummy51HandView::SetDefaultHandSize()
{
    currNumOfCardsInHand = baseHandSize = GameController::Instance()->rummyRules->DefaultHandSize();
    // Melds can take the hand down to nothing, so the sizes from 0 up to one card above the full
    // hand are prepared.
    for (int size = 0; size <= baseHandSize + 1; ++size)
        SetDefaultPositionsAndRotations(size);
}

// --- placing

void Rummy51HandView::SortHand(const CardsList& sortedOrder, Action sortDone, bool detectMeldsOnDone)
{
    Rummy51SelectedCardController::Instance()->ClearCurrSelectedCards();
    Rummy51MeldManager::Instance()->DisableAllHighlights();
    BaseHandView::SortHand(sortedOrder, std::move(sortDone), detectMeldsOnDone);
}

void Rummy51HandView::MoveCardToPosition(const Ref<SceneObject>& card, int position, Action onMoveDone,
                                         double tweenTime)
{
    if (const auto view = card->Get<CardView>(); view && view->isSelected)
        Rummy51SelectedCardController::Instance()->Forget(view);
    BaseHandView::MoveCardToPosition(card, position, std::move(onMoveDone), tweenTime);
}

// The goal is measured from the slot, so that quick taps cannot push a card further and further.
void Rummy51HandView::RaiseCard(const Ref<CardView>& card, bool raised)
{
    const Ref object = card->Object();
    const FanSlot slot = GetTargetPositionAndRotationForIndex(NumOfCardsInHand(), object->SiblingIndex());
    const float angle = slot.tilt * std::numbers::pi_v<float> / 180;
    // This is the card's own upward direction, so it slides along its tilt. At 0 degrees it moves
    // by (0, 50), at 30 degrees by about (-25, 43).
    const Vector3 up(-std::sin(angle), std::cos(angle));
    motion::Move(object, slot.position + up * (raised ? raiseDistance : 0), raiseTime);
}

// --- melds

void Rummy51HandView::DetectMelds()
{
    // A fan that is still being dealt or rebuilt must not overwrite the hand in the model.
    if (!allowMeldDetection || NumOfCardsInHand() == 0 || LiveTable().State() == RummyGameState::Deal)
        return FindMelds({});
    // Cards leave this list below if they belong to a highlighted meld. Those of a meld that a
    // selected card splits stay in, and so count as deadwood although the meld is in meldList.
    CardsList unmelded = GetCardsInHand(true);
    CardViews unselected = Cards();
    const bool hasSelection =
        std::erase_if(unselected, [](const auto& card) { return card->isSelected; }) > 0;
    FindMelds(unselected);
    ShowHighlights();

    for (const CardViews& meld : m_highlightedMelds)
        for (const auto& card : meld)
            unmelded.Remove(card->cardModel);
    const int deadwood = CalcDeadwood(unmelded, GameType::Contract);
    const int meldsValue = HandArranger::Instance()->GetMeldsInHand(meldList, deadwood, true);

    const auto table = TableAnimationsViewRummy51::Instance();
    // The button needs a card above the full hand and at most one card outside the highlighted
    // melds, which is the one left to discard.
    table->SetHuntButton(NumOfCardsInHand() > baseHandSize && unmelded.size() <= 1);
    if (!hasSelection && NumOfCardsInHand() >= baseHandSize)
        table->GetContractIndicationPanel()->ShowMeldsInHandValue(meldsValue);
}

void Rummy51HandView::FindMelds(const CardViews& cards)
{
    // Both lists are emptied first, so a call without cards is enough to reset them.
    meldList.clear();
    m_highlightedMelds.clear();
    const CardsList faces = Rummy51MeldManager::GetCardListFromCurrentlySelectedView(cards);
    int missing = TableAnimationsViewRummy51::Instance()->MissingPoints();
    const auto& selected = Rummy51SelectedCardController::Instance()->currSelected;
    // A raised meld is not among the given cards, so its points are taken off what the neighbours
    // still have to reach: with 51 missing and 30 raised, 21 remain. The result never drops below
    // 0.
    if (const auto raised =
            Rummy51Melds::FormMeld(Rummy51MeldManager::GetCardListFromCurrentlySelectedView(selected)))
        missing = std::max(missing - Rummy51Melds::CalcMeldsPoints({*raised}), 0);
    for (const auto& [start, meld] : Rummy51Melds::FindNeighbourMelds(faces, missing)) {
        meldList.push_back(meld);
        // The start index refers to the given cards, which is why the faces must match them one to
        // one and in the same order.
        const CardViews views(cards.begin() + start, cards.begin() + start + std::ssize(meld));
        // Sibling indices show whether a card left out of the search stands in between. Cards at
        // 3, 4 and 5 span 3 and are highlighted; cards at 3, 4 and 6 span 4 and are not.
        const int span = views.back()->Object()->SiblingIndex() - views.front()->Object()->SiblingIndex() + 1;
        if (span == std::ssize(views))
            m_highlightedMelds.push_back(views);
    }
}

void Rummy51HandView::ShowHighlights()
{
    const auto melds = Rummy51MeldManager::Instance();
    const bool isMeldSelected = Rummy51SelectedCardController::IsCardsAreAMeld(
        Rummy51SelectedCardController::Instance()->currSelected);
    for (const auto& card : Cards()) {
        // This mark is the fallback: a highlighted meld replaces it below with the sprite of its
        // own index. A card that ends with null has its indication switched off.
        SpritePointer highlight =
            card->isSelected && isMeldSelected ? GetMeldAddingCardMaterial() : melds->UndoMarkOf(card);
        for (size_t meld = 0; meld < m_highlightedMelds.size(); ++meld)
            if (std::ranges::count(m_highlightedMelds[meld], card) > 0)
                highlight = m_meldsIndicationSprites.at(meld);
        card->ShowMeldIndication(highlight != nullptr, highlight);
    }
}

}
