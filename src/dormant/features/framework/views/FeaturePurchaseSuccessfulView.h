#pragma once

#include "engine/ui/Button.h"
#include "features/framework/host/TollgroveBaseFeature.h"

namespace features::framework {

// A panel that shows what the player has bought, and delivers it at the click on its button.
class FeaturePurchaseSuccessfulView final : public Component {
    COMPONENT(FeaturePurchaseSuccessfulView)

public:
    // Ends when the goods are delivered and the panel is hidden again.
    Task<> OnPurchaseSuccessful(TollgroveGoodsList goods, Ref<TollgroveBaseFeature> baseFeature);

private:
    Ref<SceneObject> m_container; // the panel
    Ref<SceneObject> m_goodsContainer;
    Ref<ui::Button> m_accept;
};

}
