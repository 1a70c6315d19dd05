#pragma once

#include "engine/scene/Template.h"
#include "engine/ui/Image.h"

#include <cstdint>

namespace common {

enum class ProgressBarCheckpointState : int32_t { Unreached, ReadyToCollect, Collected };

// A mark on a bar.
struct ProgressBarCheckpoint {
    int32_t progressBarValue = 0;            // the points at which it lies
    float normalizedProgressBarLocation = 0; // along the bar, 0 to 1
    TemplatePointer prefab{};                // the view of the checkpoint
    Ref<SceneObject> checkpointGo{};         // the copy of it on the bar
    ProgressBarCheckpointState state = ProgressBarCheckpointState::Unreached;
    int32_t orderID = 0; // counted from 0

    Ref<ui::Image> GetTopicalSprite() const
    {
        return checkpointGo ? checkpointGo->GetBelow<ui::Image>(true) : nullptr;
    }
};

// The interface of views that show a checkpoint on a bar.
class CheckpointView {
public:
    virtual ~CheckpointView() = default;
    virtual void Initialize(const ProgressBarCheckpoint& checkpointData) = 0;
};

}
