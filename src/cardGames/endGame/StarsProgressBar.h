#pragma once

#include "common/widgets/SlidingMaskProgressBar.h"

namespace cardGames {

class GoldStarView;

// The number that rides on the fill of the stars bar.
class PointsGapCounterView final : public Component {
    COMPONENT(PointsGapCounterView)

public:
    static int GetProportionalPointsAtValue(const std::vector<int>& thresholds, float progress);

    // It counts up to the gap, which the last step shows even where the bar ends below it.
    void SetThresholds(std::vector<int> thresholds, int gap, float gapFill);
    void UpdatePoints(float progress);

private:
    Ref<ui::LabelBase> m_text;
    float m_extendedWidthFactor = 1.25F;
    int m_lengthToExtend = 4;

    std::vector<int> m_thresholds;
    int m_gap = 0;
    float m_gapFill = 0;
    bool m_isExtended = false;
};

// A bar with one segment and one star for each multiplier of a stars table. It fills up to the points gap.
class StarsProgressBar final : public SlidingMaskProgressBar {
    COMPONENT(StarsProgressBar)

public:
    // The thresholds ascend, and there is at least one.
    static int GetSegmentIndex(const std::vector<int>& thresholds, int gap); // of the star that is reached
    static float GetProportionalEndValue(const std::vector<int>& thresholds, int gap);
    // The fill slows down shortly before a threshold that the gap has only just passed. Returns -1 otherwise.
    static float GetSlowingPoint(const std::vector<int>& thresholds, int gap);

    // Only a win is animated: it starts empty and waits for Fill.
    void Init(bool playerWon, const std::vector<int>& thresholds, const std::vector<float>& multipliers,
              int gap, bool animate);
    void Fill(float segmentTime, float delay, std::function<void()> onDone);
    void ResetData();

private:
    void MakeDividers(const std::vector<int>& thresholds);
    void MakeStars(const std::vector<float>& multipliers, bool isGold, int litStar);
    void LightStar(size_t index);
    void FadeEdge();

    Ref<ui::Image> m_progressBar;
    SpritePointer m_loseProgressBar;
    TemplatePointer m_divider;
    TemplatePointer m_star;
    float m_dividerYPosition = 0;
    float m_starYPosition = 120;
    float m_starScaleFactor = 0.85F;
    float m_starBaseScale = 1;
    Ref<SceneObject> m_trail;
    Ref<SceneObject> m_edge;
    Ref<SceneObject> m_tooltipContainer; // holds nothing but the stars and dividers
    Ref<PointsGapCounterView> m_pointsCounter;

    std::vector<Ref<GoldStarView>> m_stars;
    float m_endValue = 0;
};

}
