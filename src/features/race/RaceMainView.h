#pragma once

#include "features/race/RaceLounge.h"

namespace features::race {

// One racer on his path: a runner who looks like his portrait, and moves from where the player has seen him
// last to where he is now. His tag stays at the start of the path, so that nobody runs in front of it.
class RacerView final : public Component {
    COMPONENT(RacerView)

public:
    void Init(const Ref<TollgroveRaceEvolutionController>& controller, size_t index);
    // Returns how many seconds it takes, or 0 if the racer has not moved.
    double MoveRacer();
    void UpdatePostMovingViews(); // shows the medal and the prize of his place

    // Where his path and what belongs to it lie on the hillside.
    struct Lane {
        Vector2 start;
        Vector2 line;
        Vector2 finished; // A racer who wins a prize runs on beyond the line.
        Vector2 tag;
        Vector2 prize;
    };
    Lane GetLane() const;
    void SetLane(const Lane& lane, float size); // 1 is the usual size
    void DressLike(const RacerView& other) { m_bodies = other.m_bodies; }

protected:
    void OnDisabled() override;

private:
    const RacerData& Racer() const { return *m_controller->TryGetRacer(m_index); }
    bool CrossFinishLine() const;
    Vector2 PositionAt(int64_t balance, bool crosses) const;
    void UpdateAmount(int64_t amount) const;
    Routine Move(double moveTime);
    void PlayProgressSound(bool isPlaying);

    Vector2 m_start;
    Vector2 m_line;
    Vector2 m_finished;
    float m_fullMoveTime = 4; // over the whole path
    float m_size = 1;

    Ref<SceneObject> m_racer;
    Ref<SceneObject> m_tag;
    Ref<ui::Image> m_body;
    std::vector<SpritePointer> m_bodies; // by the colour of the skin
    Ref<SceneObject> m_head;             // an avatar of which only that is seen
    Ref<SceneObject> m_avatar;
    Ref<ui::LabelBase> m_name;
    Ref<ui::LabelBase> m_wins;
    Ref<ui::LabelBase> m_coins;
    Ref<ui::Image> m_medal;
    std::vector<SpritePointer> m_medals;
    Ref<ui::LabelBase> m_place;
    Ref<SceneObject> m_prize;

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
    void ShareLanes(size_t count);
    Routine MoveRacers();
    Routine CountDown();

    std::vector<Ref<RacerView>> m_racers;      // the first is the player's
    TemplatePointer m_racer;                   // of further ones
    std::vector<RacerView::Lane> m_lanes;      // of the hillside, from the back; the player's is in front
    std::vector<Ref<ui::LabelBase>> m_goals;   // get the number of wins or coins
    std::vector<Ref<SceneObject>> m_winGames;  // are shown in races for wins,
    std::vector<Ref<SceneObject>> m_coinGames; // and these in races for coins
    std::vector<Ref<SceneObject>> m_regular;   // the headers of an ordinary race
    std::vector<Ref<SceneObject>> m_winners;   // and of one among winners
    Ref<SceneObject> m_emptyGate;              // is there while no race runs
    Ref<ui::LabelBase> m_timer;
    Ref<SceneObject> m_ownAvatar;
    Ref<ui::Image> m_ownFill;
    Ref<ui::LabelBase> m_ownProgress;

    Ref<TollgroveRaceEvolutionController> m_controller;
    Routine m_moves;
    Routine m_countdown;
};

}
