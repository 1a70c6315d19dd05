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
    void OnFirstFrame() override;

private:
    bool IsShowBanner() const;
    bool IsTableIncluded() const;
    void UpdateView();
    void ShowProgress();
    Routine CountDown();
    Routine AskForResult();
    void Slide(bool isShown);

    TemplatePointer m_leaderboardView;
    bool isEndGameBanner = false;

    Ref<RaceLeaderboardView> m_leaderboard;
    float m_shownAt = 0;
    int64_t m_lastSeenBalance = -1;
    Routine m_countdown;
    Routine m_result;
};

}
