/*
 * Draws the points gap as a bar in which each threshold ends a segment of equal width, however
 * many points it spans. Init rebuilds the dividers and stars and either shows the result at rest
 * or prepares an empty bar with an action for each star. In the second case Fill then runs the bar
 * up to m_endValue, while the counter turns the current fill back into points. Init has to come
 * before Fill, which uses the end value and the actions it set up.
 */
#include "cardGames/endGame/StarsProgressBar.h"

#include "cardGames/endGame/SummaryWidgets.h"
#include "cardGames/services/CardGamesSoundsController.h"

namespace cardGames {

namespace {

constexpr int pointsGapToSlowBeforeThreshold = 5;
constexpr float edgeMaxVisibilityPosition = 0.99F;
constexpr double trailFadeTime = 0.75;
constexpr double edgeFadeTime = 0.15;

// The first segment starts at 0 and later ones at the threshold before them: with 10, 30 and 60,
// segment 1 starts at 10.
int SegmentStart(const std::vector<int>& thresholds, int segment)
{
    return segment > 0 ? thresholds[size_t(segment - 1)] : 0;
}

}

// --- the counter

REGISTER_COMPONENT(PointsGapCounterView, m_text, m_extendedWidthFactor, m_lengthToExtend)

int PointsGapCounterView::GetProportionalPointsAtValue(const std::vector<int>& thresholds, float progress)
{
    // This reverses GetProportionalEndValue. With thresholds 10, 30 and 60 a progress of 0.5 is
    // 1.5 segments, halfway from 10 to 30, so 20 points.
    const float segments = std::clamp(progress, 0.F, 1.F) * float(thresholds.size());
    // A progress of 1 would give an index past the end; held at the last segment, it interpolates
    // with a factor of 1 and yields the last threshold.
    const int segment = std::min(int(segments), int(thresholds.size()) - 1);
    return int(std::lerp(float(SegmentStart(thresholds, segment)), float(thresholds[size_t(segment)]),
                         segments - float(segment)));
}

void PointsGapCounterView::SetThresholds(std::vector<int> thresholds, int gap, float gapFill)
{
    m_thresholds = std::move(thresholds);
    m_gap = gap;
    m_gapFill = gapFill;
    m_text->SetText("0");
}

void PointsGapCounterView::UpdatePoints(float progress)
{
    // The computed points are rounded down and stop at the last threshold. From the final fill on,
    // the true gap is shown instead, such as 75 where the last threshold is 60.
    const int points = progress >= m_gapFill ? m_gap : GetProportionalPointsAtValue(m_thresholds, progress);
    m_text->SetText(std::to_string(points));
    // The exchange lets the width grow just once; otherwise each further update of a long number
    // would multiply it again.
    if (int(m_text->Text().size()) >= m_lengthToExtend && !std::exchange(m_isExtended, true))
        Object()->SetWidth(Object()->Width() * m_extendedWidthFactor);
}

// --- the bar

REGISTER_COMPONENT(StarsProgressBar, m_progressBar, m_loseProgressBar, m_divider, m_star, m_dividerYPosition,
                   m_starYPosition, m_starScaleFactor, m_starBaseScale, m_trail, m_edge, m_tooltipContainer,
                   m_pointsCounter)

int StarsProgressBar::GetSegmentIndex(const std::vector<int>& thresholds, int gap)
{
    // A gap equal to a threshold belongs to the next segment: with 10, 30 and 60, a gap of 10
    // gives 1. A gap of 60 or more finds nothing and is held at 2.
    const auto above = std::ranges::find_if(thresholds, [gap](int threshold) { return gap < threshold; });
    return std::min(int(above - thresholds.begin()), int(thresholds.size()) - 1);
}

float StarsProgressBar::GetProportionalEndValue(const std::vector<int>& thresholds, int gap)
{
    if (gap >= thresholds.back())
        return 1;
    const int segment = GetSegmentIndex(thresholds, gap);
    const int start = SegmentStart(thresholds, segment);
    const int length = thresholds[size_t(segment)] - start;
    // The clamp matters for GetSlowingPoint, which passes a negative gap when a threshold is
    // smaller than its margin; the result is then 0.
    const float part = length > 0 ? std::clamp(float(gap - start) / float(length), 0.F, 1.F) : 0;
    // With thresholds 10, 30 and 60 a gap of 20 lies halfway through segment 1, so the fill is 1.5
    // / 3 = 0.5.
    return (float(segment) + part) / float(thresholds.size());
}

float StarsProgressBar::GetSlowingPoint(const std::vector<int>& thresholds, int gap)
{
    // The last threshold is left out, since reaching it fills the bar. With 10, 30 and 60, a gap
    // of 12 is 2 past the first, so slowing starts at the fill for 5 points, about 0.17; a gap of
    // 16 gives -1.
    for (size_t i = 0; i + 1 < thresholds.size(); ++i)
        if (gap >= thresholds[i] && gap - thresholds[i] <= pointsGapToSlowBeforeThreshold)
            return GetProportionalEndValue(thresholds, thresholds[i] - pointsGapToSlowBeforeThreshold);
    return -1;
}

void StarsProgressBar::Init(bool playerWon, const std::vector<int>& thresholds,
                            const std::vector<float>& multipliers, int gap, bool animate)
{
    const bool fills = playerWon && animate;
    m_endValue = GetProportionalEndValue(thresholds, gap);
    // Old stars and dividers must go before new ones are made, because Init may run again on the
    // same bar.
    ResetData();
    MakeDividers(thresholds);
    // An index of -1 matches no star, so all start dimmed and the fill lights them. At rest the
    // reached star is lit from the start.
    MakeStars(multipliers, playerWon, fills ? -1 : GetSegmentIndex(thresholds, gap));
    m_pointsCounter->SetThresholds(thresholds, gap, m_endValue);
    if (!playerWon)
        m_progressBar->SetSprite(m_loseProgressBar);

    if (fills) {
        ActionsAtPoints lights;
        // Each star lights as the fill enters its share of the bar: three stars light at 0, 1/3
        // and 2/3. These points fall on the dividers when there are as many multipliers as
        // thresholds.
        for (size_t star = 0; star < m_stars.size(); ++star)
            lights.emplace_back(float(star) / float(m_stars.size()), [this, star] { LightStar(star); });
        Setup(0, std::move(lights), GetSlowingPoint(thresholds, gap));
    } else {
        Setup(std::max(m_endValue, m_minimumFill));
    }
    // Passing 1 makes the counter show the full gap. A win that ends within the minimum fill needs
    // this too, as it has no further stretch to count along.
    if (!fills || m_endValue <= m_minimumFill)
        m_pointsCounter->UpdatePoints(1);
}

void StarsProgressBar::ResetData()
{
    for (const auto& child : m_tooltipContainer->Children())
        child->Destroy();
    m_stars.clear();
}

void StarsProgressBar::MakeDividers(const std::vector<int>& thresholds)
{
    const float width = m_fullWidth / float(thresholds.size());
    // Three thresholds give two dividers; the last threshold is the end of the bar and gets no
    // label.
    for (size_t i = 1; i < thresholds.size(); ++i) {
        const auto divider = m_divider->Make(m_tooltipContainer);
        divider->SetAnchoredPosition({width * float(i), m_dividerYPosition});
        divider->GetBelow<ui::LabelBase>(true)->SetText(std::to_string(thresholds[i - 1]));
    }
}

void StarsProgressBar::MakeStars(const std::vector<float>& multipliers, bool isGold, int litStar)
{
    const int count = int(multipliers.size());
    const bool useSmallFont = std::ranges::any_of(multipliers, GoldStarView::NeedsSmallFont);
    for (int i = 0; i < count; ++i) {
        const auto star = m_star->Make<GoldStarView>(m_tooltipContainer);
        star->Object()->SetAnchoredPosition(
            {m_fullWidth * (float(i) + 0.5F) / float(count), m_starYPosition});
        // Stars grow towards the right: with a factor of 0.85 and a base of 1, three stars get
        // 0.7225, 0.85 and 1.
        const float scale = m_starBaseScale * std::pow(m_starScaleFactor, float(count - 1 - i));
        star->Init(multipliers[size_t(i)], scale, isGold, useSmallFont, i != litStar);
        m_stars.push_back(star);
    }
}

void StarsProgressBar::Fill(float segmentTime, float delay, std::function<void()> onDone)
{
    // Builds the callbacks for the trail, which appears once the minimum fill is passed and fades
    // when the last segment starts.
    const auto fadeTrail = [this](float alpha) {
        return [this, alpha] { motion::Fade(m_trail, alpha, trailFadeTime).Ease(motion::Ease::InCirc); };
    };
    motion::Fade(m_edge, 1, edgeFadeTime).Delay(delay);
    StartProgress({.end = m_endValue,
                   .onUpdate = [this](float fill) { m_pointsCounter->UpdatePoints(fill); },
                   .delay = delay,
                   .segmentFillTime = segmentTime,
                   .onPassingMinFill = fadeTrail(1),
                   .onLastSegmentStart = fadeTrail(0),
                   .onDone =
                       [this, onDone = std::move(onDone)] {
                           m_pointsCounter->UpdatePoints(1);
                           motion::Fade(m_trail, 0, edgeFadeTime);
                           FadeEdge();
                           onDone();
                       }});
}

// Stars beyond the number of sounds repeat the last sound. The star before is dimmed, so the
// newest one alone stays lit.
void StarsProgressBar::LightStar(size_t index)
{
    m_stars[index]->LightUp();
    const auto& sounds = CardGamesSoundsController::Instance()->endGameStars;
    sounds[std::min(index, std::size(sounds) - 1)]();
    if (index > 0)
        m_stars[index - 1]->DisableAnim();
}

// The edge stays visible on a partly filled bar and fades where the fill ends at the right border.
void StarsProgressBar::FadeEdge()
{
    if (m_endValue >= edgeMaxVisibilityPosition)
        motion::Fade(m_edge, 0, edgeFadeTime);
}

}
