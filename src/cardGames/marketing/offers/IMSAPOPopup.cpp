/*
 * Draws a zone's offers of avatar items into the popup's numbered slots and sells them by index.
 * Once the base has built the content, each slot gets the entry at its position, which is parsed,
 * stored, drawn into a panel and wired to the purchase. The goods are then compared with the
 * player's inventory to choose between the price and the "Owned" mark.
 */
#include "cardGames/marketing/offers/IMSAPOPopup.h"

#include "cardGames/marketing/offers/OfferPopup.h"
#include "cardGames/models/ModelManager.h"
#include "common/base/FindDeepChild.h"
#include "common/base/Log.h"
#include "common/marketing/IMSController.h"
#include "common/marketing/OfferParser.h"
#include "common/models/ModelParser.h"

namespace cardGames {

REGISTER_COMPONENT(IMSAPOPopup)

static const OfferPopup<IMSAPOPopup> avatarOffer("APO");

void IMSAPOPopup::InstantiatePrefab()
{
    IMSPopup::InstantiatePrefab();
    HandleInventoryItems();
}

void IMSAPOPopup::HandleInventoryItems()
{
    const auto holder = FindDeepChild(Object(), "ItemsHolder");
    const auto& entries = m_iZone->dynamicContent.content;
    for (int index = 0; holder && index < holder->ChildCount(); ++index) {
        const auto item = FindDeepChild(Object(), Format("Item_{0}", index + 1));
        if (!item)
            continue;
        // Slots count from 1 and entries from 0: with two entries, "Item_3" has index 2 and is
        // hidden.
        if (size_t(index) >= entries.size()) {
            item->SetActive(false);
            continue;
        }
        // The reference holds only until the next emplace_back, which may move the elements, so
        // the click handler captures the index and not the offer.
        const auto& offer =
            m_dynamicContentPOs.emplace_back(OfferParser::ParsePODynamicContent(entries[size_t(index)]));
        if (const auto panel = ShowPanelFor(*offer.imsGoodsList, item)) {
            FillOffer(offer, PackageOf(*m_iZone, size_t(index)), panel);
            WireButton(FindDeepChild(panel, "Button"), [this, index] { OnClick(index); });
            HandleOwnedItems(offer, panel);
        }
    }
}

void IMSAPOPopup::HandleOwnedItems(const IMSPODynamicContent& content, const Ref<SceneObject>& panel)
{
    const IMSGoodsList& goods = *content.imsGoodsList;
    const auto owns = [](int32_t id) {
        return ModelManager::Instance()->inventory.HasItem(std::to_string(id));
    };
    // Goods of these kinds keep an offer on sale: two items the player owns plus a voucher still
    // show the price.
    const bool hasConsumables = !goods.fakeGoods.empty() || !goods.vouchers.empty() || !goods.packs.empty();
    const bool isOwned = !hasConsumables && std::ranges::all_of(goods.inventoryItems, owns);
    SetDeepActive(panel, "Owned", isOwned);
    SetDeepActive(panel, "CostText", !isOwned);
    SetDeepActive(panel, "Button", !isOwned);
}

void IMSAPOPopup::OnClick(int index)
{
    Log(Format("Offer {0} for the avatar was clicked", index), Module::IMS);
    IMSController::Instance()->ExecuteDirectBuyAction(m_iZone, index, true);
}

}
