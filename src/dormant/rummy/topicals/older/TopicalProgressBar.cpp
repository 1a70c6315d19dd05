/*
 * Shows prizes at equal distances along a bar and converts between points and the part of the bar
 * that they fill. Show() makes a view for each prize, puts the bar where the saved number of
 * points belongs and then calls Update(), which saves the new number and starts the movement. Both
 * conversions give each prize a segment of the same width, however many points it spans. Update()
 * makes no views, so it relies on an earlier Show() for the same prizes.
 */
#include "dormant/rummy/topicals/older/TopicalProgressBar.h"

#include "cardGames/services/ServerPlayerStateController.h"
#include "rummy/topicals/TopicalChestRewardLine.h"

namespace rummy {

REGISTER_COMPONENT(TopicalProgressCheckpointView, m_reward, m_pointThresholdText, m_collectButton,
                   m_awardmark, OnCollect)
REGISTER_COMPONENT(TopicalProgressBar, m_checkpointContainer, m_checkpointPrefab, m_pointsText, m_heart,
                   m_finished)

namespace {

using Status = TopicalProgressCheckpoint::CheckpointStatus;
using Prizes = std::vector<TopicalProgressCheckpoint>;

// The key names no event, so the number carries over to the next one. Show() therefore caps it at
// the present balance.
constexpr const char* shownPoints = "TopicalProgressShown";

// With thresholds of 100 and 300, segment 0 starts at 0 and segment 1 at 100.
int64_t StartOf(const Prizes& prizes, size_t segment)
{
    return segment == 0 ? 0 : prizes[segment - 1].threshold;
}

}

void TopicalProgressCheckpointView::Init(const TopicalProgressCheckpoint& point, Collect collect)
{
    m_id = point.id;
    m_collect = std::move(collect);
    m_pointThresholdText->SetText(std::to_string(point.threshold));
    m_reward->Show(*point.goodsList);
    ChangeState(point.status);
}

void TopicalProgressCheckpointView::ChangeState(Status status)
{
    // In any state other than these two, both objects are hidden.
    m_collectButton->SetActive(status == Status::Completed);
    m_awardmark->SetActive(status == Status::Awarded);
}

void TopicalProgressCheckpointView::OnCollect()
{
    m_collect(m_id);
}

void TopicalProgressBar::Show(const Topical& data, const TopicalProgressCheckpointView::Collect& collect)
{
    m_prizes = data.topicalProgressPoints;
    m_checkpointViewsList.clear();
    for (const auto& former : m_checkpointContainer->Children())
        former->Destroy();
    // With a width of 600 and 3 prizes, the views stand at 200, 400 and 600.
    const float distance = m_checkpointContainer->Width() / float(m_prizes.size());
    for (size_t i = 0; i < m_prizes.size(); ++i) {
        const auto view = m_checkpointPrefab->Make<TopicalProgressCheckpointView>(m_checkpointContainer);
        view->Object()->SetAnchoredPosition({distance * float(i + 1), 0});
        view->Init(m_prizes[i], collect);
        m_checkpointViewsList.push_back(view);
    }
    // This has to be read before Update() overwrites it. The local copy still tells below whether
    // points have come.
    const int64_t seen = ServerPlayerStateController::Instance()->GetInt(shownPoints, 0);
    Setup(GetProportionalEndValue(m_prizes, std::min(seen, data.topicalProgressBarBalance)));
    Update(data);
    if (seen < data.topicalProgressBarBalance)
        motion::Scale(m_heart, 1, 0.8).From(1.5F).Ease(motion::Ease::OutBounce);
    const bool isFinished = std::ranges::all_of(
        m_prizes, [](const TopicalProgressCheckpoint& prize) { return prize.status == Status::Awarded; });
    m_finished->SetActive(isFinished);
    Object()->SetActive(!isFinished);
}

void TopicalProgressBar::Update(const Topical& data)
{
    m_prizes = data.topicalProgressPoints;
    // Prizes beyond the number of views are passed over.
    for (size_t i = 0; i < std::min(m_prizes.size(), m_checkpointViewsList.size()); ++i)
        m_checkpointViewsList[i]->ChangeState(m_prizes[i].status);
    // Saved before the movement starts, so closing the popup halfway doesn't replay it.
    ServerPlayerStateController::Instance()->Set(shownPoints, data.topicalProgressBarBalance);
    // Turns the moving bar's position back into points, so the number counts up along with it.
    const auto write = [this](float part) {
        m_pointsText->SetText(
            Format("{0}/{1}", GetProportionalPointsAtValue(m_prizes, part), m_prizes.back().threshold));
    };
    const float end = GetProportionalEndValue(m_prizes, data.topicalProgressBarBalance);
    write(end);
    StartProgress({.end = end, .onUpdate = write, .segmentFillTime = 1});
}

float TopicalProgressBar::GetProportionalEndValue(const Prizes& prizes, int64_t points)
{
    const auto count = float(prizes.size());
    for (size_t segment = 0; segment < prizes.size(); ++segment) {
        const int64_t start = StartOf(prizes, segment);
        const int64_t end = prizes[segment].threshold;
        // With thresholds of 100, 300 and 600, 200 points lie halfway through segment 1, which
        // gives (1 + 0.5) / 3 = 0.5. The max() keeps negative points at the start of the bar.
        if (points < end)
            return (float(segment) + std::max(0.F, float(points - start) / float(end - start))) / count;
    }
    return 1;
}

int64_t TopicalProgressBar::GetProportionalPointsAtValue(const Prizes& prizes, float part)
{
    const float place = std::clamp(part, 0.F, 1.F) * float(prizes.size());
    // A full bar gives a place one past the last segment, so it counts as the end of the last one.
    // With the thresholds above, 0.5 gives place 1.5 and 100 + 0.5 * 200 = 200 points. An empty
    // list would make size() - 1 wrap around.
    const size_t segment = std::min(size_t(place), prizes.size() - 1);
    const int64_t start = StartOf(prizes, segment);
    // Whole points that the bar has just reached must not be rounded down.
    return start + int64_t((place - float(segment)) * float(prizes[segment].threshold - start) + 0.01F);
}

}
