/*
 * Fills a free container with the goods, places it at the character and plays its animation. The
 * caller waits only until the goods are in sight; a second task clears the container later, which
 * also makes it free for the next delivery.
 */
#include "kits/boardKit/BaseCharacterGoodsDeliveryView.h"

#include "features/framework/util/FeatureUtils.h"

namespace kits {

using features::FeatureUtils;

REGISTER_COMPONENT(BaseCharacterGoodsDeliveryView, m_goodContainerParentPrefab, m_positionOffset,
                   m_goodsDeliveryWaitDuration, m_waitDurationAfterGoodsDelivery)

Task<> BaseCharacterGoodsDeliveryView::OnTileGoodsReceived(features::TollgroveGoodsList goods)
{
    // A container counts as free while it is empty, so the goods come before any wait.
    const auto parent = GetGoodsContainer();
    const auto container = parent->Child(0);
    m_baseFeature->PopulateGoods(container, goods, features::GoodsPrize::Character);

    const Vector3 character = CharacterTransform()->Position();
    // The container has to be moved before the check, which looks at where it is now. If the
    // offset pushes it over the edge of the canvas, it goes right onto the character.
    parent->SetPosition(character + Vector3(m_positionOffset));
    if (!FeatureUtils::IsUIFullyInsideCanvas(parent))
        parent->SetPosition(character);

    parent->GetBelow<motion::Animator>()->Play("deliver", 0);
    co_await Seconds(m_goodsDeliveryWaitDuration);
    // Not awaited, so the character can go on while the goods are still shown. With the default
    // durations they stay for 0.35 + 1 = 1.35 seconds.
    WaitForDeliveryToEndAndClearGoods(container);
}

Ref<SceneObject> BaseCharacterGoodsDeliveryView::GetGoodsContainer()
{
    // Having no goods is the only mark of a free container. If all are in use, another one is made
    // and joins the children for later deliveries.
    for (const auto& parent : Object()->Children())
        if (parent->Child(0)->ChildCount() == 0)
            return parent;
    return m_goodContainerParentPrefab->Make(Object());
}

Task<> BaseCharacterGoodsDeliveryView::WaitForDeliveryToEndAndClearGoods(Ref<SceneObject> container)
{
    co_await Seconds(m_waitDurationAfterGoodsDelivery);
    FeatureUtils::DestroyChildren(container);
}

}
