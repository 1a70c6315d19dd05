#pragma once

#include "common/widgets/ProgressBarCheckpoint.h"

namespace engine::motion {
class Animator;
}

namespace rummy {

class TopicalChestRewardLine;

// A chest on the bar of points, with its prize. A click on a reached one collects it.
class RummyTopicalV2Chest final : public Component, public CheckpointView {
    COMPONENT(RummyTopicalV2Chest)

public:
    void Initialize(const ProgressBarCheckpoint& checkpointData) override;
    void OnCollect();

private:
    void ProgressUpdatedHandler();
    void SetChestStateAnimation(ProgressBarCheckpointState state);

    int m_orderId = 0;
    std::string m_chestAssetId;
    std::optional<ProgressBarCheckpointState> m_state;

    Ref<motion::Animator> m_animator;
    Ref<ui::LabelBase> m_amountText;
    Ref<ui::Image> m_chestImage;
    Ref<TopicalChestRewardLine> m_topicalTooltip;
};

}
