#include "common/avatars/MAvatarData.h"

#include "common/base/Log.h"
#include "engine/data/Random.h"

namespace common {

using engine::data::Random;

std::vector<MAvatarData::Items*> MAvatarData::GetItemCategories(ItemType type, GenderType gender)
{
    if (type < ItemType::Body || type > ItemType::Costume)
        return {};
    auto& [male, female] = m_items[type];
    // Costumes fit both genders.
    if (type == ItemType::Costume || gender == GenderType::Male)
        return {&male};
    if (gender == GenderType::Female)
        return {&female};
    return {&male, &female};
}

void MAvatarData::AddItemToModel(const MavatarItem& item)
{
    const auto [place, isNew] = m_allAvatarData.try_emplace(item.ID);
    if (!isNew)
        return;
    place->second = std::make_shared<const MavatarItem>(item);
    m_catalogue.push_back(place->second);
    for (Items* items : GetItemCategories(item.ItemType, item.Gender))
        items->push_back(place->second);
    if (!item.InventoryID.empty())
        m_inventoryItems[item.InventoryID].push_back(place->second);
}

void MAvatarData::RemoveItemFromModel(const MavatarItem& item)
{
    const auto isSame = [&](const Item& other) { return other->ID == item.ID; };
    m_allAvatarData.erase(item.ID);
    std::erase_if(m_catalogue, isSame);
    for (Items* items : GetItemCategories(item.ItemType, item.Gender))
        std::erase_if(*items, isSame);
    if (!item.InventoryID.empty())
        m_inventoryItems.erase(item.InventoryID);
}

MAvatarData::Item MAvatarData::GetItemByID(const std::string& id) const
{
    const auto found = m_allAvatarData.find(id);
    return found == m_allAvatarData.end() ? nullptr : found->second;
}

std::optional<std::string> MAvatarData::GetClientIdFromItemId(int32_t itemId) const
{
    const std::string inventoryId = std::to_string(itemId);
    for (const Item& item : m_catalogue) {
        if (item->InventoryID == inventoryId)
            return item->ID;
    }
    return std::nullopt;
}

MAvatarData::Item MAvatarData::GetRandomItem(GenderType genderType, ItemType itemType, bool isBot,
                                             int32_t botLevel)
{
    const auto lists = GetItemCategories(itemType, genderType);
    if (lists.empty())
        return nullptr;
    return GetRandomItemFromList(*lists[Random::Shared().Next(int(lists.size()))], isBot, botLevel);
}

MAvatarData::Item MAvatarData::GetRandomItemFromList(const Items& items, bool isBot, int32_t botLevel)
{
    if (items.empty())
        return std::make_shared<const MavatarItem>();
    if (isBot)
        return GetRandomBotItemFromList(items, botLevel);

    const int32_t level = playerLevel();
    const size_t start = Random::Shared().Next(int(items.size()));
    for (size_t i = 0; i < items.size(); ++i) {
        const Item& item = items[(start + i) % items.size()];
        if (item->MinLevel <= level && (item->InventoryID.empty() || playerOwns(item->InventoryID)))
            return item;
    }
    Log("Could not find random item!. Using first in the list");
    return items.front();
}

MAvatarData::Item MAvatarData::GetRandomBotItemFromList(const Items& items, int32_t botLevel)
{
    Items inventoryItems, freeItems;
    for (const Item& item : items)
        (item->InventoryID.empty() ? freeItems : inventoryItems).push_back(item);

    Shuffle(inventoryItems);
    const int draw = Random::Shared().Next(100);
    for (const Item& item : inventoryItems) {
        if (item->BotRandomPercentage > float(draw) && item->MinLevel <= botLevel)
            return item;
    }
    Shuffle(freeItems);
    for (const Item& item : freeItems) {
        if (item->MinLevel <= botLevel)
            return item;
    }
    return std::make_shared<const MavatarItem>();
}

void MAvatarData::Shuffle(Items& items)
{
    for (size_t i = 0; i < items.size(); ++i)
        std::swap(items[i], items[Random::Shared().Next(int(i) + 1)]);
}

}
