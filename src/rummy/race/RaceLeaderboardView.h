#pragma once

#include "rummy/race/RummyRaceController.h"

namespace rummy {

// The standings of the race, which slide in beside the game and out again. Before the race it invites the
// player to join.
class RaceLeaderboardView final : public Component {
    COMPONENT(RaceLeaderboardView)

public:
    void SetData(bool isEndGame);
    // Stays for so many seconds, or for the usual time if it is 0.
    void OpenLeaderBoard(std::function<void()> onClosed, float duration);
    void CloseLeaderboard();
    void OnJoin();
    void PostJoinAnimation(); // for the clip

protected:
    void OnCreated() override;

private:
    void UpdateView();
    void UpdateRows();
    void AddRow(const features::race::RacerData& racer, size_t index);
    Routine ShowForAWhile(float duration);
    Routine SlideOut();
    Routine CountDown();

    TemplatePointer m_racerView;
    TemplatePointer m_playerView;
    Ref<SceneObject> m_join;
    Ref<SceneObject> m_race;
    Ref<SceneObject> m_notIncluded;
    Ref<SceneObject> m_rows;
    Ref<SceneObject> m_prize;
    Ref<ui::LabelBase> m_timer;
    Ref<ui::LabelBase> m_notIncludedTimer;
    bool m_isEndGame = false;
    std::function<void()> m_onClosed;
    Routine m_slide;
    Routine m_countdown;
};

}
