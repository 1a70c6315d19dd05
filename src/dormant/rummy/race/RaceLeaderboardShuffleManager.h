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

    std::vector<PlayerData> playersData;
    Ref<SceneObject> userHolder; // the player's own row
    Ref<ui::Image> userProgressBar;
    Ref<SceneObject> impactParticleSystem; // shown when the player reaches the first place
    int maxScore = 15;
    float maxProgressBarFill = 0.8F;
    float leaderboardEnterDelay = 8;
    float delayBeforeShuffle = 5;
    float stayDuration = 3;
    float animationDuration = 0.5F; // of the change of places
    float progressBarFillDuration = 0.5F;
    float finalXPosEntering = -765;
    float outsideScreenXPosition = -1400;
};

}
