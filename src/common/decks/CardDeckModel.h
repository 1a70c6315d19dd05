#pragma once

#include <string>

namespace common {

// A design for the backs and faces of the cards. "0" is the default deck, which every player has.
struct CardDeckModel {
    // Returns whether it lacks the data that is needed to show it.
    bool IsNullOrEmpty() const
    {
        return BundleAddress.empty() || GoodsViewAddr.empty() || InventoryViewAddr.empty();
    }

    std::string ID;
    std::string BundleAddress;
    std::string GoodsViewAddr;      // its image in goods lists
    std::string InventoryViewAddr;  // its image in the inventory
    std::string InventoryTitleAddr; // the image of its title there
    std::string BackPlayerCards;
    std::string Name;
    bool IsSelected = false;
};

}
