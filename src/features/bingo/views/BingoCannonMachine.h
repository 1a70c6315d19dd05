#pragma once

#include "features/bingo/views/BingoLoungeModuleBase.h"
#include "features/bingo/views/PlayState.h"

namespace features::bingo {

// Rolls in for a draw and fires what was drawn into a row above the cards.
class BingoCannonMachine final : public BingoLoungeModuleBase {
    COMPONENT(BingoCannonMachine)

public:
    // Bombs are given by their kind. The order of the shots is random.
    Task<> ShowBallsDrawn(std::vector<int> balls, std::vector<int> bombs);

private:
    Task<> Launch(Ref<SceneObject> ball, Vector2 target);

    Ref<SceneObject> m_container; // is shown only during a draw
    Ref<SceneObject> m_tilesContainer;
    Ref<SceneObject> m_spawnPosition; // the muzzle
    Ref<motion::Animator> m_cannonAnim;
    TemplatePointer m_bingoBallTemplate;
};

}
