/*
 * Fills the panel, waits for the click, delivers the goods and hides the panel, all in one
 * coroutine.
 */
#include "dormant/features/framework/views/FeaturePurchaseSuccessfulView.h"

#include "features/framework/util/FeatureUtils.h"

namespace features::framework {

REGISTER_COMPONENT(FeaturePurchaseSuccessfulView, m_container, m_goodsContainer, m_accept)

Task<> FeaturePurchaseSuccessfulView::OnPurchaseSuccessful(TollgroveGoodsList goods,
                                                           Ref<TollgroveBaseFeature> baseFeature)
{
    // The goods of an earlier purchase would otherwise stay beside the new ones.
    FeatureUtils::DestroyChildren(m_goodsContainer);
    baseFeature->PopulateGoods(m_goodsContainer, goods, "purchaseSuccessful");
    // Needed for each purchase, since the previous one left the button disabled.
    m_accept->SetInteractable(true);
    m_container->SetActive(true);

    const Completion<> accepted;
    FeatureUtils::AddSingleUseListener(m_accept, [accepted] { accepted.Set(); });
    co_await accepted;
    // Blocks further clicks while the delivery runs; the panel stays visible until it ends.
    m_accept->SetInteractable(false);
    co_await baseFeature->DeliverGoods(m_goodsContainer, goods);
    m_container->SetActive(false);
}

}
