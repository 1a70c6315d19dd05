#pragma once

#include "common/avatars/MAvatarModel.h"

namespace common {

// The catalogue of everything that avatars can wear.
class MAvatarData : public MAvatarTypes {
public:
    using Item = std::shared_ptr<const MavatarItem>;
    using Items = std::vector<Item>;

    // What the catalogue must know about the signed-in player. The model hub implements it.
    class Player {
    public:
        virtual ~Player() = default;
        virtual int32_t PlayerLevel() const = 0;
        virtual bool PlayerOwns(const std::string& inventoryId) const = 0;
    };

    MAvatarData() = default;
    explicit MAvatarData(const Player* player) : m_player(player) {}

    // An item with a known id is ignored.
    void AddItemToModel(const MavatarItem& item);
    void RemoveItemFromModel(const MavatarItem& item);

    Item GetItemByID(const std::string& id) const;
    std::optional<std::string> GetClientIdFromItemId(int32_t itemId) const; // by the server's inventory id
    // Returns the lists that hold items of a type for a gender, male before female.
    std::vector<Items*> GetItemCategories(ItemType type, GenderType gender);

    // Returns a random item that the player, or a bot of that level, may wear. The result is null if there is
    // no such category, and an item without an id if no item qualifies.
    Item GetRandomItem(GenderType genderType, ItemType itemType, bool isBot, int32_t botLevel);

    // Without a player, these assume one of level 1 who owns nothing.
    int32_t PlayerLevel() const { return m_player ? m_player->PlayerLevel() : 1; }
    bool PlayerOwns(const std::string& inventoryId) const
    {
        return m_player && m_player->PlayerOwns(inventoryId);
    }

    std::map<std::string, Item> allAvatarData;
    std::map<std::string, Items> inventoryItems; // by inventory id

private:
    Item GetRandomItemFromList(const Items& items, bool isBot, int32_t botLevel);
    Item GetRandomBotItemFromList(const Items& items, int32_t botLevel);

    const Player* m_player = nullptr;
    Items m_catalogue;                                // in order of arrival
    std::map<ItemType, std::array<Items, 2>> m_items; // by type: male, female
};

}
