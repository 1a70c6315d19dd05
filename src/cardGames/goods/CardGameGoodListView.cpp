/*
 * Orders the inventory items of a goods list by their type in the avatar catalogue, after removing
 * ids that the catalogue does not know.
 */
#include "cardGames/goods/CardGameGoodListView.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/models/ModelManager.h"
#include "engine/scene/Members.h"

namespace cardGames {

REGISTER_COMPONENT(CardGameGoodListView)

int32_t CardGamesInventoryItemComparer::Compare(const MavatarItem& first, const MavatarItem& second)
{
    const auto rank = [](const MavatarItem& item) {
        constexpr MAvatarTypes::ItemType order[] = {
            MAvatarTypes::ItemType::Costume, MAvatarTypes::ItemType::Hair, MAvatarTypes::ItemType::Outfit,
            MAvatarTypes::ItemType::Accessory};
        // A type that is not in the list gets rank 4 and so sorts after the accessories.
        return std::ranges::find(order, item.itemType) - std::begin(order);
    };
    return int32_t(rank(first) > rank(second)) - int32_t(rank(first) < rank(second));
}

void CardGameGoodListView::SortInventoryItems()
{
    const auto& catalogue = ModelManager::Instance()->avatarData;
    // An unknown id yields a default item, whose empty id marks it for removal below.
    const auto find = [&](int32_t id) {
        const auto item = catalogue.GetItemByID(catalogue.GetClientIdFromItemId(id).value_or(""));
        return item ? *item : MavatarItem();
    };
    const auto avatars = MAvatarController::Instance();
    // While the catalogue is incomplete, a missing item may still arrive, so nothing is removed
    // then.
    if (!avatars || avatars->IsCatalogueComplete())
        std::erase_if(m_imsGoodsList.inventoryItems, [&](int32_t id) { return find(id).id.empty(); });
    // The stable sort keeps items of the same type in their given order.
    std::ranges::stable_sort(m_imsGoodsList.inventoryItems, [&](int32_t first, int32_t second) {
        return CardGamesInventoryItemComparer::Compare(find(first), find(second)) < 0;
    });
}

}
