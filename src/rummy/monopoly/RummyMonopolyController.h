#pragma once

#include "common/goods/IMSGoodsList.h"
#include "features/monopoly/TollgroveMonopolyController.h"

namespace rummy {

// The board game in this game: its gems are the player's, and it has a place among the popups and offers. It
// exists from the feature's level on.
class RummyMonopolyController final : public Owner, public SingleInstance<RummyMonopolyController> {
public:
    RummyMonopolyController();

    void InitMonopoly(); // asks the server for the plan and the player's progress
    bool IsMonopolyOn() const { return Model().IsOn(); }
    int GetOwnedDice() const { return Model().diceAmount; }
    int64_t remainingSeconds() const;

    void OpenPopup();
    void OpenInfoPopup() { m_board.OpenInfo(); }
    features::monopoly::TollgroveMonopolyController& Board() { return m_board; }

    Event<> OnData; // the answer of a function above may have changed

private:
    const features::monopoly::MonopolyModel& Model() const { return *m_board.Model(); }
    void FollowGems();
    void AddRolls(const IMSGoodsList& goods);
    Task<> Open();
    Task<> OnClosed();

    mutable features::monopoly::TollgroveMonopolyController m_board;
};

}
