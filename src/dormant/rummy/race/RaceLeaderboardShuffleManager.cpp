#include "dormant/rummy/race/RaceLeaderboardShuffleManager.h"

#include "engine/data/Numbers.h"
#include "engine/scene/Members.h"
#include "engine/ui/Emitter.h"

namespace rummy {

REGISTER_RECORD(RaceLeaderboardShuffleManager::PlayerData, playerTransform, scoreText, score, bonusScore)
REGISTER_COMPONENT(RaceLeaderboardShuffleManager, playersData, userHolder, userProgressBar,
                   impactParticleSystem, maxScore, maxProgressBarFill, leaderboardEnterDelay,
                   delayBeforeShuffle, stayDuration, animationDuration, progressBarFillDuration,
                   finalXPosEntering, outsideScreenXPosition)

namespace {

constexpr float overshoot = 15;
constexpr float enterTime = 0.5F;
constexpr float settleTime = 0.25F;
constexpr float leaveTime = 0.3F;
constexpr float ownRowScale = 1.3F;
constexpr float impactScale = 0.9F;
constexpr float pulseTime = 0.1F;

}

// The player's row comes first among equal scores.
void RaceLeaderboardShuffleManager::SortPlayers()
{
    std::ranges::stable_sort(playersData, [this](const PlayerData& one, const PlayerData& other) {
        return one.score != other.score ? one.score > other.score : one.playerTransform == userHolder;
    });
}

void RaceLeaderboardShuffleManager::ShowScore(const PlayerData& player, double score) const
{
    player.scoreText->SetText(Format("{0}/{1}", int(engine::data::RoundHalfEven(score)), maxScore));
    if (player.playerTransform == userHolder)
        userProgressBar->SetFill(maxProgressBarFill * float(score) / float(std::max(maxScore, 1)));
}

void RaceLeaderboardShuffleManager::OnFirstFrame()
{
    SortPlayers();
    for (size_t rank = 0; rank < playersData.size(); ++rank) {
        playersData[rank].playerTransform->SetSiblingIndex(int(rank));
        ShowScore(playersData[rank], playersData[rank].score);
    }
    Play();
}

Routine RaceLeaderboardShuffleManager::Play()
{
    using motion::Axis, motion::Ease;
    co_await Seconds(leaderboardEnterDelay);
    motion::MoveAnchored(this, Axis::X, finalXPosEntering - overshoot, enterTime).Ease(Ease::OutQuad);
    co_await Seconds(enterTime);
    motion::MoveAnchored(this, Axis::X, finalXPosEntering, settleTime).Ease(Ease::OutQuad);
    co_await Seconds(settleTime + delayBeforeShuffle);
    co_await Shuffle();
    co_await Seconds(stayDuration);
    motion::MoveAnchored(this, Axis::X, outsideScreenXPosition, leaveTime).Ease(Ease::InOutQuad);
}

Routine RaceLeaderboardShuffleManager::Shuffle()
{
    using motion::Ease;
    std::vector<Vector3> places;
    for (PlayerData& player : playersData) {
        places.push_back(player.playerTransform->LocalPosition());
        const int before = std::exchange(player.score, std::min(player.score + player.bonusScore, maxScore));
        motion::Count(this, before, player.score, progressBarFillDuration, [this, player](double score) {
            ShowScore(player, score);
        }).Ease(Ease::Linear);
    }
    motion::Scale(userHolder, ownRowScale, pulseTime).Ease(Ease::OutQuad);
    co_await Seconds(progressBarFillDuration);

    SortPlayers();
    for (size_t rank = 0; rank < playersData.size(); ++rank)
        motion::Move(playersData[rank].playerTransform, places[rank], animationDuration)
            .Ease(Ease::InOutQuad);
    co_await Seconds(animationDuration);
    motion::Scale(userHolder, impactScale, pulseTime).Ease(Ease::OutQuad);
    co_await Seconds(pulseTime);
    if (playersData.front().playerTransform == userHolder) {
        impactParticleSystem->SetPosition(userHolder->Position());
        impactParticleSystem->Get<ui::Emitter>()->Play();
    }
    motion::Scale(userHolder, 1, 2 * pulseTime).Ease(Ease::OutQuad);
    co_await Seconds(2 * pulseTime);
}

}
