#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "features/framework/screen/FeaturePart.h"
#include "features/miniGame/MiniGamesController.h"

namespace features::miniGame {

class MiniGamePart : public FeaturePart<MiniGamesController> {
protected:
    // Shows the first sentence in the bubble if it belongs there, and hides the bubble otherwise.
    void SayOnEndPanel(const Ref<SceneObject>& bubble) const;
};

class MiniGameLock final : public FeatureLock<MiniGamesController> {
    COMPONENT(MiniGameLock)
};

}
