#pragma once

#include "features/race/RaceLounge.h"

namespace features::race {

// One racer on his path: a runner with a tag, who moves from where the player has seen him last to where he
// is now.
class RacerView final : public Component {
    COMPONENT(RacerView)

public:
    void Init(const Ref<TollgroveRaceEvolutionController>& controller, size_t index);
    // Returns how many seconds it takes, or 0 if the racer has not moved.
    double MoveRacer();
    void UpdatePostMovingViews(); // shows the medal and the prize of his place

protected:
    void OnDisabled() override;

private:
    const RacerData& Racer() const { return *m_controller->TryGetRacer(m_index); }
    bool CrossFinishLine() const;
    Vector2 PositionAt(int64_t balance, bool crosses) const;
    void UpdateAmount(int64_t amount) const;
    Routine Move(double moveTime);
    void PlayProgressSound(bool isPlaying);

    // The ends of his path. A racer who wins a prize runs on beyond the line.
    Vector2 m_start;
    Vector2 m_line;
    Vector2 m_finished;
    float m_fullMoveTime = 4; // over the whole path
    std::vector<SpritePointer> m_medals;

    Ref<TollgroveRaceEvolutionController> m_controller;
    size_t m_index = 0;
    bool m_isPlayingProgressSound = false;
};

// The running race: its goal, the time left and the racers.
class RaceEvolutionMainView final : public Component, public IRaceLoungeModule {
    COMPONENT(RaceEvolutionMainView)

public:
    void SetModel(const Ref<TollgroveRaceEvolutionController>& controller) override;

private:
    void UpdateView();
    void ShowGoal(const RaceProgressModel& race);
    Routine MoveRacers();
    Routine CountDown();

    std::vector<Ref<RacerView>> m_racers; // the first is the player's
    Ref<SceneObject> m_gateWord;          // stands there while no race runs
    Ref<TollgroveRaceEvolutionController> m_controller;
    Routine m_moves;
    Routine m_countdown;
};

}
