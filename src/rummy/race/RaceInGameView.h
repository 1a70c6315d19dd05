#pragma once

#include "rummy/race/RummyRaceController.h"

namespace rummy {

class RaceLeaderboardView;

// The race's banner beside the game and beside the results. It stays away while a contest runs.
class RaceInGameView final : public Component {
    COMPONENT(RaceInGameView)

public:
    void OnClick();
    void PostJoinAnimation(); // for the clip
    void OpenLeaderboard(float duration);

protected:
    void OnCreated() override;
    void OnFirstFrame() override;
    void OnDestroyed() override;

private:
    bool IsShowBanner() const;
    bool HasProgressData() const;
    void UpdateView();
    void ShowProgress();
    Routine CountDown();
    Routine ShowStandingsAfterMatch();
    void Slide(bool isShown);

    TemplatePointer m_leaderboardView;
    bool m_isEndGameBanner = false;
    bool m_isContestRunning = false; // Its panel needs the place until the match ends.

    Ref<SceneObject> m_join;
    Ref<SceneObject> m_notIncluded;
    Ref<SceneObject> m_progress;
    Ref<SceneObject> m_place;
    Ref<SceneObject> m_collect;
    Ref<SceneObject> m_finished;
    Ref<SceneObject> m_coin;
    Ref<SceneObject> m_winners;
    Ref<ui::Image> m_winsFill;
    Ref<ui::Image> m_coinsFill;
    Ref<ui::LabelBase> m_timer;
    Ref<ui::LabelBase> m_progressText;
    Ref<ui::LabelBase> m_placeText;

    Ref<RaceLeaderboardView> m_leaderboard;
    float m_shownAt = 0;
    int64_t m_lastSeenBalance = -1;
    Routine m_countdown;
    Routine m_standingsAfterMatch;
    std::shared_ptr<void> m_voice; // while the standings lie beside the results
};

}
