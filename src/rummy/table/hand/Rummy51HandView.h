#pragma once

#include "rummy/table/hand/BaseHandView.h"

namespace rummy {

// The hand at the Rummy 51 table. It shrinks as melds are laid, raises selected cards, and finds the melds
// that lie side by side in it.
class Rummy51HandView final : public BaseHandView, public SingleInstance<Rummy51HandView> {
    COMPONENT(Rummy51HandView)

public:
    void SetDefaultHandSize() override;
    // The selection is emptied even if the hand is locked.
    void SortHand(const CardsList& sortedOrder, Action sortDone, bool detectMeldsOnDone) override;
    // A card that is sent to its slot leaves the selection.
    void MoveCardToPosition(const Ref<SceneObject>& card, int position, Action onMoveDone,
                            double tweenTime) override;
    void RaiseCard(const Ref<CardView>& card, bool raised);

    // Selected cards take no part in melds. It also feeds the hunt button and the contract panel.
    void DetectMelds() override;
    std::vector<Meld> GetMeldList() const override { return meldList; }
    // The cards of each highlighted meld, the longest meld first.
    const std::vector<CardViews>& HighlightedMelds() const { return m_highlightedMelds; }

    std::vector<Meld> meldList; // includes a meld that a selected card splits

protected:
    void OnCreated() override;

private:
    void FindMelds(const CardViews& cards);
    void ShowHighlights();

    std::vector<CardViews> m_highlightedMelds;
};

}
