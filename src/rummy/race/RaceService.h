#pragma once

#include "cardGames/endGame/EndOfMatch.h"
#include "cardGames/lobby/FeatureService.h"
#include "cardGames/match/MatchLife.h"
#include "rummy/race/RummyRaceController.h"

namespace rummy {

// Adds the race to the lobby, the tables and the results.
class RaceService final : public FeatureService, public SingleInstance<RaceService> {
    COMPONENT(RaceService)

public:
    static int GetMinLevel();
    Event<> OnLeaderboardEndgamePhase; // the results show the standings now

protected:
    void OnCreated() override;

private:
    int MinLevel() const override { return GetMinLevel(); }
    void Open() override;
    void PlanResults(EndOfMatch::Plan& plan);
    void Reset() override { m_controller.reset(); }

    std::unique_ptr<RummyRaceController> m_controller;
};

}
