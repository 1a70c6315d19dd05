#pragma once

#include "rummy/rules/Meld.h"
#include "rummy/table/CardView.h"
#include "rummy/table/rummy51/Rummy51Highlight.h"

namespace rummy {

struct MeldRowLayout;

// One meld on the Rummy 51 table: its cards from left to right, and its three drop slots.
class Rummy51MeldView final : public Component {
    COMPONENT(Rummy51MeldView)

public:
    CardViews Cards() const { return CardsUnder(*m_meldHolder); }
    // The cards stay where they are on the screen until the row is laid out again.
    void InsertCards(const CardViews& cards, int index);
    // Takes the place of the meld with this index in its row. The cards fly unless `atOnce` is set.
    void RepositionMeldCards(const MeldRowLayout& row, size_t index, bool atOnce);
    void PlayBurst();

    // --- drop slots
    void ShowSlot(AddToMeldMode mode, int jokerIndex);
    void DisableHighlightSlots();
    std::array<Ref<Rummy51Highlight>, 3> Slots() const
    {
        return {leftHighlight, rightHighlight, jokerHighlight};
    }

    std::string meldId; // the table's own
    Meld::MeldType meldType = Meld::RUN;
    Ref<Rummy51Highlight> leftHighlight;
    Ref<Rummy51Highlight> rightHighlight;
    Ref<Rummy51Highlight> jokerHighlight;

private:
    void MoveCard(const Ref<CardView>& card, Vector3 place, double delay);

    Ref<SceneObject> m_meldHolder;
    CardViews m_arriving;        // since the last layout
    std::vector<float> m_places; // of the cards, from the middle of the meld
    float m_cardScale = 1;
    float m_step = 0;
};

}
