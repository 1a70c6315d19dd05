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
        if (itemIds.insert(id).second)
            OnInventoryUpdate.Raise();
    }
    bool HasItem(const std::string& id) const { return itemIds.contains(id); }

    std::set<std::string> itemIds;
    Event<> OnInventoryUpdate;
};

}
