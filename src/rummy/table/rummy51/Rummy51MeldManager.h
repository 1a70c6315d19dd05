#pragma once

#include "rummy/table/rummy51/Rummy51MeldView.h"

namespace rummy {

class Rummy51EntireMeldView;

// Keeps the model of the table's melds and their views in step, and knows where a card may go. Melds are
// named by the table's own ids, unless an argument is called `serverId`.
class Rummy51MeldManager final : public Component, public SingleInstance<Rummy51MeldManager> {
    COMPONENT(Rummy51MeldManager)

public:
    // --- what is allowed
    static CardsList GetCardListFromCurrentlySelectedView(const CardViews& cardViews);
    static std::optional<Meld> ValidateSelectedCardsForMeld(const CardsList& cards);
    // Cards that form a meld only from right to left come back reversed.
    static std::optional<Meld> IsCurrentSelectedCardsFormMeld(const CardViews& cardViews);
    static std::optional<Meld> MeldCreatedFromAddingOnLeft(const CardsList& cards, const Meld& meld);
    static std::optional<Meld> MeldCreatedFromAddingOnRight(const CardsList& cards, const Meld& meld);
    static int GetJokerIndex(Card card, const Meld& meld); // of the joker that stands for it, or -1
    static std::string WhyNoMeld(CardsList cards);         // tells the player

    // --- finding melds; each returns null or an empty id if there is no such meld
    static Meld* GetMeld(const std::string& id);
    Ref<Rummy51MeldView> GetMeldViewByMeldId(const std::string& id) const;
    static std::string GetMeldIDByRummy51Id(const std::string& id);
    static std::string GetRummy51IdByMeldID(const std::string& serverId);

    // --- changing the table. A change that is not allowed changes nothing, and returns an empty id or false.
    std::string AddMeldOnTable(CardViews cardViews, bool isPlayer, bool atOnce = false);
    bool AddOnLeftOfMeld(const CardViews& cardViews, const std::string& id);
    bool AddOnRightOfMeld(const CardViews& cardViews, const std::string& id);
    // Returns the card that was at this index, and moves it under `holder`. A second call reverts the first.
    Ref<CardView> ReplaceJokerV2(const Ref<CardView>& card, const std::string& id, int jokerIndex,
                                 const Ref<SceneObject>& holder);
    void RemoveCardsFromMeld(const CardViews& cardViews, const std::string& id,
                             const Ref<SceneObject>& holder);
    // Gives the server's id to the unconfirmed meld of these cards.
    static void UpdateMeldID(const std::string& serverId, const CardsList& cards);
    CardViews TakeAllCards(const Ref<SceneObject>& holder); // and clears the table
    void ClearExistingMelds();

    // --- drop slots
    // Switches on the slots where the card may go. They stay until the table changes.
    void HighlightAllMelds(Card card);
    const std::vector<Ref<Rummy51Highlight>>& GetAllHighlights() const { return m_highlights; }
    void DisableAllHighlights();

    // --- the marks on the cards that an undo would take back
    void UpdateUndoMeldViews(const std::string& serverId, const CardsList& cards);
    void EnableJokerHighlightAfterSwitch(const Ref<CardView>& joker) { MarkForUndo(joker); }
    SpritePointer UndoMarkOf(const Ref<CardView>& card) const; // or null
    void RemoveUndoMeldView();

protected:
    void OnDestroyed() override;

private:
    void CopyViewToModel(const std::string& id);
    void MarkForUndo(const Ref<CardView>& card);

    Ref<Rummy51EntireMeldView> m_area;
    std::vector<Ref<Rummy51Highlight>> m_highlights;
    CardViews m_undoCard;
};

}
