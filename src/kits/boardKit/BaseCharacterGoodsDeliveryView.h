#pragma once

#include "features/framework/host/TollgroveBaseFeature.h"

namespace kits {

// Shows what the character wins, beside it and above the board. Deliveries may overlap: each has a container,
// which is used again when its goods have gone.
class BaseCharacterGoodsDeliveryView : public Component, public features::IBaseFeatureReceiver {
    COMPONENT(BaseCharacterGoodsDeliveryView)

public:
    void SetBaseFeature(const Ref<features::TollgroveBaseFeature>& baseFeature) override
    {
        m_baseFeature = baseFeature;
    }
    // The task ends when the goods are in sight. They stay there for a while.
    Task<> OnTileGoodsReceived(features::TollgroveGoodsList goods);

protected:
    virtual Ref<SceneObject> CharacterTransform() const = 0;

private:
    Ref<SceneObject> GetGoodsContainer();
    Task<> WaitForDeliveryToEndAndClearGoods(Ref<SceneObject> container);

    TemplatePointer m_goodContainerParentPrefab; // its first child gets the goods
    Vector2 m_positionOffset;                    // from the character
    double m_goodsDeliveryWaitDuration = 0.35;
    double m_waitDurationAfterGoodsDelivery = 1;
    Ref<features::TollgroveBaseFeature> m_baseFeature;
};

}
