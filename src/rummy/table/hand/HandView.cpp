#include "rummy/table/hand/HandView.h"

#include "rummy/match/GameController.h"
#include "rummy/rules/IRummyRules.h"
#include "rummy/table/hand/HandHints.h"

namespace rummy {

REGISTER_COMPONENT(HandView)

void HandView::SetDefaultHandSize()
{
    currNumOfCardsInHand = baseHandSize = GameController::Instance()->rummyRules->DefaultHandSize();
    SetDefaultPositionsAndRotations(baseHandSize);
    SetDefaultPositionsAndRotations(baseHandSize + 1);
}

void HandView::SortHand(const CardsList& sortedOrder, Action sortDone, bool detectMeldsOnDone)
{
    if (HandArrangementAllowed())
        m_keepsPlayersOrder = false;
    BaseHandView::SortHand(sortedOrder, std::move(sortDone), detectMeldsOnDone);
}

void HandView::KeepMeldsTogether(const Ref<SceneObject>& drawnCard)
{
    // The card that kept a meld apart may have been discarded.
    if (m_keepsPlayersOrder && !drawnCard)
        OnCardMovedByPlayer();
    CardsList hand = GetCardsInHand(false);
    if (drawnCard)
        hand = HandHints::PlaceDrawnCard(hand, drawnCard->SiblingIndex());
    SetOrder(m_keepsPlayersOrder ? hand : HandHints::GatherMelds(hand));
}

void HandView::OnCardMovedByPlayer()
{
    m_keepsPlayersOrder = !HandHints::IsWellOrdered(GetCardsInHand(false));
}

// A card may have joined or left the hand meanwhile.
CardsList HandView::OrderForRebuilding(const CardsList& hand) const
{
    return m_keepsPlayersOrder ? hand : HandHints::GatherMelds(hand);
}

}
