#pragma once

#include "features/miniGame/views/MiniGamePart.h"

namespace features::miniGame {

// The goods that were won on this climb, with the button to go home with them.
class MiniGameGoodsInventory final : public MiniGamePart {
    COMPONENT(MiniGameGoodsInventory)

public:
    void OnClaim();

private:
    void OnModelSet() override;
    void UpdateGoods();
    void UpdateButton();

    Ref<SceneObject> m_goodsContainer;
    Ref<ui::Button> m_claimButton;
    engine::sound::ClipPointer m_clipGoodsUpdated;
};

}
