#pragma once

#include "engine/ui/LabelBase.h"

namespace rummy {

// A scripted scene for advertising and videos: a leaderboard slides in, the scores count up, the rows change
// places, and it slides out. Its template has all players, scores and times.
class RaceLeaderboardShuffleManager final : public Component {
    COMPONENT(RaceLeaderboardShuffleManager)

public:
    struct PlayerData {
        static const engine::MemberLists& Members();

        Ref<SceneObject> playerTransform; // the row
        Ref<ui::LabelBase> scoreText;
        int score = 0;
        int bonusScore = 0;
    };

protected:
    void OnFirstFrame() override;

private:
    void SortPlayers();
    void ShowScore(const PlayerData& player, double score) const;
    Routine Play();
    Routine Shuffle();

    std::vector<PlayerData> m_playersData;
    Ref<SceneObject> m_userHolder; // the player's own row
    Ref<ui::Image> m_userProgressBar;
    Ref<SceneObject> m_impactParticleSystem; // shown when the player reaches the first place
    int m_maxScore = 15;
    float m_maxProgressBarFill = 0.8F;
    float m_leaderboardEnterDelay = 8;
    float m_delayBeforeShuffle = 5;
    float m_stayDuration = 3;
    float m_animationDuration = 0.5F; // of the change of places
    float m_progressBarFillDuration = 0.5F;
    float m_finalXPosEntering = -765;
    float m_outsideScreenXPosition = -1400;
};

}
