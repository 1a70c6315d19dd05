#pragma once

#include "cardGames/match/MatchLife.h"
#include "cardGames/table/MarkedCards.h"
#include "common/goods/IMSGoodsList.h"
#include "features/monopoly/TollgroveMonopolyTester.h"

namespace rummy {

class RummySitAndGoMatch;

// The board game in this game: its gems are the player's, and it has a place among the popups and offers. It
// exists from the feature's level on.
class RummyMonopolyController final : public Owner,
                                      public SingleInstance<RummyMonopolyController>,
                                      public CardMarker {
public:
    static constexpr int meldWithCardGin = 13; // the event at the table that brings items

    RummyMonopolyController();

    void InitMonopoly(); // asks the server for the plan and the player's progress
    bool IsMonopolyOn() const { return Model().IsOn(); }
    int GetOwnedDice() const { return Model().diceAmount; }
    int GetNumberOfAwarded() const { return Model().diceAmountToBeAwarded; }
    int64_t RemainingSeconds() const;

    void OpenPopup();
    void OpenInfoPopup() { m_board.OpenInfo(); }
    features::monopoly::TollgroveMonopolyController& Board() { return m_board; }

    Event<> OnData; // the answer of a function above may have changed

    // --- matches
    int inGameItemBalance = 0; // towards the next roll
    int inGameItemThreshold = 0;
    int WonRolls() const { return *m_wonRolls; }

    void SetItems(int balance, int threshold);
    void SetMarkedCards(const CardsList& cards);
    void AddWonRolls(int rolls);
    // Returns null for a table that brings no items.
    const features::TableConfigData* IsGameActive(const RummySitAndGoMatch& match) const;
    SpritePointer MarkOf(Card card) const override;
    CardsList UsedIn(const std::vector<CardsList>& melds) override;

private:
    const features::monopoly::MonopolyModel& Model() const { return *m_board.Model(); }
    void AddRolls(int64_t rolls);
    Ref<SceneObject> CounterOf(GoodsListType kind); // on the open screen, or null
    void GoodsExchangeReceived(const GoodsPointer& goods);
    Task<> Open();
    void OnClosed();

    OfMatch<CardsList> m_markedCards; // a melded card leaves it
    OfMatch<int> m_wonRolls;
    mutable features::monopoly::TollgroveMonopolyController m_board;
    features::monopoly::TollgroveMonopolyTester m_tester{&m_board};
};

}
