#pragma once

#include "features/miniGame/MiniGamesController.h"

namespace features::miniGame {

// The mini game's screen. It hands the controller to its parts, and plays the sound of the night.
class MiniGameView final : public BaseLounge<MiniGamesController> {
    COMPONENT(MiniGameView)

protected:
    void OnLoungeFinished() override;
    void OnDestroyed() override;

private:
    engine::sound::ClipPointer m_ambient;
    Ref<ISoundsGameAdapter> m_sounds; // plays it
};

}
