/*
 * Stores each item once and shares it between several indexes: by id, by inventory id, by type and
 * gender, and in order of arrival. Adding and removing have to keep these in step. A random choice
 * first picks a gender's list, then an item from it, by different rules for players and bots.
 */
#include "common/avatars/MAvatarData.h"

#include "common/base/Log.h"
#include "engine/data/Random.h"

namespace common {

using engine::data::Random;

std::vector<MAvatarData::Items*> MAvatarData::GetItemCategories(ItemType type, GenderType gender)
{
    // The test relies on Body being the first type and Costume the last. It also keeps
    // m_items[type] from creating lists for unknown types.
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
    const auto [place, isNew] = allAvatarData.try_emplace(item.id);
    if (!isNew)
        return;
    place->second = std::make_shared<const MavatarItem>(item);
    m_catalogue.push_back(place->second);
    for (Items* items : GetItemCategories(item.itemType, item.gender))
        items->push_back(place->second);
    if (!item.inventoryID.empty())
        inventoryItems[item.inventoryID].push_back(place->second);
}

void MAvatarData::RemoveItemFromModel(const MavatarItem& item)
{
    const auto isSame = [&](const Item& other) { return other->id == item.id; };
    allAvatarData.erase(item.id);
    std::erase_if(m_catalogue, isSame);
    // The lists are found by the type and gender of the argument, so these must be the same as
    // when the item was added.
    for (Items* items : GetItemCategories(item.itemType, item.gender))
        std::erase_if(*items, isSame);
    if (!item.inventoryID.empty())
        inventoryItems.erase(item.inventoryID);
}

MAvatarData::Item MAvatarData::GetItemByID(const std::string& id) const
{
    const auto found = allAvatarData.find(id);
    return found == allAvatarData.end() ? nullptr : found->second;
}

std::optional<std::string> MAvatarData::GetClientIdFromItemId(int32_t itemId) const
{
    // The ids are compared as text, so 7 matches "7" but not "007". Of several items the first to
    // arrive wins.
    const std::string inventoryId = std::to_string(itemId);
    for (const Item& item : m_catalogue) {
        if (item->inventoryID == inventoryId)
            return item->id;
    }
    return std::nullopt;
}

MAvatarData::Item MAvatarData::GetRandomItem(GenderType genderType, ItemType itemType, bool isBot,
                                             int32_t botLevel)
{
    const auto lists = GetItemCategories(itemType, genderType);
    if (lists.empty())
        return nullptr;
    // The list is drawn before the item, so with both genders each is equally likely, even if one
    // has 10 items and the other 2.
    return GetRandomItemFromList(*lists[Random::Shared().Next(int(lists.size()))], isBot, botLevel);
}

MAvatarData::Item MAvatarData::GetRandomItemFromList(const Items& items, bool isBot, int32_t botLevel)
{
    if (items.empty())
        return std::make_shared<const MavatarItem>();
    if (isBot)
        return GetRandomBotItemFromList(items, botLevel);

    Items usable;
    std::ranges::copy_if(items, std::back_inserter(usable), [this, level = PlayerLevel()](const Item& item) {
        return item->minLevel <= level && (item->inventoryID.empty() || PlayerOwns(item->inventoryID));
    });
    if (!usable.empty())
        return usable[Random::Shared().Next(int(usable.size()))];
    // Unlike for bots, the fallback is a real item, whatever its level or owner.
    Log("No item of this kind can be chosen, so the first one is taken");
    return items.front();
}

MAvatarData::Item MAvatarData::GetRandomBotItemFromList(const Items& items, int32_t botLevel)
{
    Items inventoryItems, freeItems;
    for (const Item& item : items)
        (item->inventoryID.empty() ? freeItems : inventoryItems).push_back(item);

    Random::Shared().Shuffle(inventoryItems);
    // One draw from 0 to 99 serves all items: 30 percent passes for draws 0 to 29. Two such items
    // therefore still give 30 percent together, not 60, and the shuffle decides between them.
    const int draw = Random::Shared().Next(100);
    for (const Item& item : inventoryItems) {
        if (item->botRandomPercentage > float(draw) && item->minLevel <= botLevel)
            return item;
    }
    // Free items have no percentage to pass, only the level.
    Random::Shared().Shuffle(freeItems);
    for (const Item& item : freeItems) {
        if (item->minLevel <= botLevel)
            return item;
    }
    return std::make_shared<const MavatarItem>();
}

}
