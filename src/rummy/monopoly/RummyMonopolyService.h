/*
 * Declares the lobby's side of the board game, which answers from its controller, or with false, 0
 * or no mark while there is none.
 */
#pragma once

#include "cardGames/lobby/FeatureService.h"
#include "rummy/monopoly/RummyMonopolyController.h"

namespace rummy {

// Gives the board game its places in the lobby and among the offers, and creates its controller.
class RummyMonopolyService final : public FeatureService, public SingleInstance<RummyMonopolyService> {
    COMPONENT(RummyMonopolyService)

public:
    bool IsRunning() const override { return m_controller && m_controller->IsMonopolyOn(); }
    void OpenScreen() override;
    int64_t RemainingSeconds() const override;
    int Badge() const override { return m_controller ? m_controller->GetOwnedDice() : 0; }
    bool HasPrize() const override { return m_controller && m_controller->Board().Model()->HasPrize(); }
    std::optional<TableMark> MarkOf(const Match& offer) const override;
    int ItemsWon() const override { return m_controller ? m_controller->WonRolls() : 0; }

protected:
    void OnCreated() override;
    void Open() override;
    // Destroys the controller along with the match counts it holds; the next Open builds a new one
    // and connects it again.
    void Reset() override { m_controller.reset(); }

private:
    void Explain();

    // Null until the first Open and after a Reset, so each use has to check it.
    std::unique_ptr<RummyMonopolyController> m_controller;
};

}
