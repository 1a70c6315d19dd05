#pragma once

#include "cardGames/lobby/FeatureService.h"
#include "rummy/bingo/RummyBingoController.h"

namespace rummy {

// Brings bingo into the lobby, and opens it for players who have reached its level.
class BingoService final : public FeatureService, public SingleInstance<BingoService> {
    COMPONENT(BingoService)

public:
    Ref<RummyBingoController> Controller() const { return m_controller.get(); } // null below the level

    bool IsRunning() const override { return m_controller && m_controller->IsActive(); }
    void OpenScreen() override;
    int64_t RemainingSeconds() const override { return m_controller ? m_controller->RemainingSeconds() : 0; }
    int Badge() const override { return IsRunning() ? m_controller->BingoItemsCount() : 0; }
    bool HasPrize() const override { return m_controller && m_controller->Progress().HasPrize(); }
    int ItemsWon() const override { return m_ballsWon; }

protected:
    void OnCreated() override;
    void Open() override;
    void Reset() override;

private:
    std::unique_ptr<RummyBingoController> m_controller;
    int m_ballsWon = 0; // in the last match
};

}
