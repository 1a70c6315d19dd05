#pragma once

#include "common/widgets/SlidingMaskProgressBar.h"
#include "dormant/cardGames/topicals/Topical.h"
#include "engine/scene/Template.h"

namespace rummy {

class TopicalChestRewardLine;

// A prize on the bar of hearts. A reached one has a button that collects it.
class TopicalProgressCheckpointView final : public Component {
    COMPONENT(TopicalProgressCheckpointView)

public:
    using Collect = std::function<void(int id)>;
    void Init(const TopicalProgressCheckpoint& point, Collect collect);
    void ChangeState(TopicalProgressCheckpoint::CheckpointStatus status);
    void OnCollect();

private:
    int m_id = 0;
    Collect m_collect;
    Ref<TopicalChestRewardLine> m_reward;
    Ref<ui::LabelBase> m_pointThresholdText;
    Ref<SceneObject> m_collectButton;
    Ref<SceneObject> m_awardmark;
};

// The bar of hearts, with equal distances between its prizes. It moves on from where the player saw it last.
class TopicalProgressBar final : public SlidingMaskProgressBar {
    COMPONENT(TopicalProgressBar)

public:
    // The event has at least one prize there.
    void Show(const Topical& data, const TopicalProgressCheckpointView::Collect& collect);
    void Update(const Topical& data);

    // The part of the bar that these points fill, and the points at a part of it.
    static float GetProportionalEndValue(const std::vector<TopicalProgressCheckpoint>& prizes,
                                         int64_t points);
    static int64_t GetProportionalPointsAtValue(const std::vector<TopicalProgressCheckpoint>& prizes,
                                                float part);

private:
    std::vector<TopicalProgressCheckpoint> m_prizes;
    std::vector<Ref<TopicalProgressCheckpointView>> m_checkpointViewsList;
    Ref<SceneObject> m_checkpointContainer;
    TemplatePointer m_checkpointPrefab;
    Ref<ui::LabelBase> m_pointsText;
    Ref<SceneObject> m_heart;    // beats when points have come
    Ref<SceneObject> m_finished; // takes the bar's place when all its prizes have been collected
};

}
