#pragma once

#include "cardGames/marketing/offers/IMSGoodsViewPopup.h"

namespace cardGames {

// Sells packages of avatar items. One whose items the player has already shows "Owned" in place of its price.
class IMSAPOPopup final : public IMSGoodsViewPopup {
    COMPONENT(IMSAPOPopup)

private:
    void InstantiatePrefab() override;
    void OnClick(int index) override;
    void HandleInventoryItems();
    static void HandleOwnedItems(const IMSPODynamicContent& content, const Ref<SceneObject>& panel);
};

}
