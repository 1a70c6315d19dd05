/*
 * Plays a timed leaderboard scene from the rows and scores in its template. The first frame ranks
 * the rows, writes their starting scores and starts Play, which moves the board and hands over to
 * Shuffle in the middle. The order of m_playersData is the ranking, and Shuffle relies on it to
 * match the places on screen before it adds the bonuses.
 */
#include "dormant/rummy/race/RaceLeaderboardShuffleManager.h"

#include "engine/data/Numbers.h"
#include "engine/scene/Members.h"
#include "engine/ui/Emitter.h"

namespace rummy {

REGISTER_RECORD(RaceLeaderboardShuffleManager::PlayerData, playerTransform, scoreText, score, bonusScore)
REGISTER_COMPONENT(RaceLeaderboardShuffleManager, m_playersData, m_userHolder, m_userProgressBar,
                   m_impactParticleSystem, m_maxScore, m_maxProgressBarFill, m_leaderboardEnterDelay,
                   m_delayBeforeShuffle, m_stayDuration, m_animationDuration, m_progressBarFillDuration,
                   m_finalXPosEntering, m_outsideScreenXPosition)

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
    // The sort is stable, so other players with equal scores keep their order and do not swap
    // places for nothing.
    std::ranges::stable_sort(m_playersData, [this](const PlayerData& one, const PlayerData& other) {
        return one.score != other.score ? one.score > other.score : one.playerTransform == m_userHolder;
    });
}

void RaceLeaderboardShuffleManager::ShowScore(const PlayerData& player, double score) const
{
    // The count passes through fractions, which are rounded to the nearest whole number, with
    // halves going to the even one: 2.5 shows as 2 and 3.5 as 4.
    player.scoreText->SetText(Format("{0}/{1}", int(engine::data::RoundHalfEven(score)), m_maxScore));
    // A full score fills the bar only up to m_maxProgressBarFill. With the defaults, 12 of 15
    // points give 0.8 * 12 / 15 = 0.64. The lower bound of 1 prevents a division by zero.
    if (player.playerTransform == m_userHolder)
        m_userProgressBar->SetFill(m_maxProgressBarFill * float(score) / float(std::max(m_maxScore, 1)));
}

void RaceLeaderboardShuffleManager::OnFirstFrame()
{
    SortPlayers();
    for (size_t rank = 0; rank < m_playersData.size(); ++rank) {
        m_playersData[rank].playerTransform->SetSiblingIndex(int(rank));
        ShowScore(m_playersData[rank], m_playersData[rank].score);
    }
    Play();
}

Routine RaceLeaderboardShuffleManager::Play()
{
    using motion::Axis, motion::Ease;
    co_await Seconds(m_leaderboardEnterDelay);
    // The move is not awaited itself, so the wait after it must last as long. With the default
    // position it ends at -780, and the next move settles the board at -765.
    motion::MoveAnchored(this, Axis::X, m_finalXPosEntering - overshoot, enterTime).Ease(Ease::OutQuad);
    co_await Seconds(enterTime);
    motion::MoveAnchored(this, Axis::X, m_finalXPosEntering, settleTime).Ease(Ease::OutQuad);
    co_await Seconds(settleTime + m_delayBeforeShuffle);
    co_await Shuffle();
    co_await Seconds(m_stayDuration);
    motion::MoveAnchored(this, Axis::X, m_outsideScreenXPosition, leaveTime).Ease(Ease::InOutQuad);
}

Routine RaceLeaderboardShuffleManager::Shuffle()
{
    using motion::Ease;
    std::vector<Vector3> places;
    for (PlayerData& player : m_playersData) {
        // Places are noted in the old ranking, before the sort, so places[0] is where the first
        // row belongs.
        places.push_back(player.playerTransform->LocalPosition());
        // The bonus cannot lift a score above the maximum: 12 with a bonus of 5 counts from 12 to
        // 15.
        const int before =
            std::exchange(player.score, std::min(player.score + player.bonusScore, m_maxScore));
        // The callback holds a copy of the player, because the later sort moves the elements of
        // the vector and a reference could then mean another row.
        motion::Count(this, before, player.score, m_progressBarFillDuration, [this, player](double score) {
            ShowScore(player, score);
        }).Ease(Ease::Linear);
    }
    motion::Scale(m_userHolder, ownRowScale, pulseTime).Ease(Ease::OutQuad);
    co_await Seconds(m_progressBarFillDuration);

    SortPlayers();
    // Each row moves to the place that its new rank had before. A row whose rank is unchanged
    // moves to where it already is.
    for (size_t rank = 0; rank < m_playersData.size(); ++rank)
        motion::Move(m_playersData[rank].playerTransform, places[rank], m_animationDuration)
            .Ease(Ease::InOutQuad);
    co_await Seconds(m_animationDuration);
    motion::Scale(m_userHolder, impactScale, pulseTime).Ease(Ease::OutQuad);
    co_await Seconds(pulseTime);
    // After the sort the front row is the winner, so the effect plays only if that is the player.
    if (m_playersData.front().playerTransform == m_userHolder) {
        m_impactParticleSystem->SetPosition(m_userHolder->Position());
        m_impactParticleSystem->Get<ui::Emitter>()->Play();
    }
    motion::Scale(m_userHolder, 1, 2 * pulseTime).Ease(Ease::OutQuad);
    co_await Seconds(2 * pulseTime);
}

}
