#pragma once

#include "cardGames/lobby/FeatureService.h"
#include "cardGames/match/EndOfMatch.h"
#include "rummy/race/RummyRaceController.h"

namespace rummy {

// Adds the race to the lobby, the tables and the results.
class RaceService final : public FeatureService, public SingleInstance<RaceService> {
    COMPONENT(RaceService)

public:
    Event<> OnLeaderboardEndgamePhase; // the results show the standings now

    bool IsRunning() const override { return m_controller && m_controller->IsFeatureButtonActive(); }
    void OpenScreen() override { Show(false); }
    // After a prize the screen itself asks for the next race.
    bool CanOpenScreen() const override
    {
        return IsRunning() || (m_controller && !m_controller->ActivePlan());
    }
    int64_t RemainingSeconds() const override;
    bool IsComingSoon() const override;   // from one day's race to the next
    bool GoesOnAfterCountdown() override; // The race is over, and the player's prize remains.
    int Badge() const override;
    bool HasPrize() const override;
    // Shows what there is to do, and the player's place.
    void DressButton(SceneObject& button) override;
    std::optional<TableMark> MarkOf(const Match& offer) const override;
    int ItemsWon() const override { return m_controller ? int(*m_controller->wonInMatch) : 0; }

protected:
    void OnCreated() override;

private:
    void Open() override;
    void Reset() override { m_controller.reset(); }
    void Show(bool showJoinScreen);
    void PlanResults(EndOfMatch::Plan& plan);

    std::unique_ptr<RummyRaceController> m_controller;
};

}
