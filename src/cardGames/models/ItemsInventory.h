#pragma once

#include "engine/core/Event.h"

#include <set>
#include <string>

namespace cardGames {

// The things that the player owns, such as clothes for the avatar.
class ItemsInventory {
public:
    void AddItem(const std::string& id)
    {
        if (m_itemIds.insert(id).second)
            OnInventoryUpdate();
    }
    bool HasItem(const std::string& id) const { return m_itemIds.contains(id); }

    std::set<std::string> m_itemIds;
    Event<> OnInventoryUpdate;
};

}
