#pragma once

#include <string>

namespace common {

// A design for the backs and faces of the cards. "0" is the deck that everybody has.
struct CardDeckModel {
    // Whether it lacks what is needed to show it.
    bool IsNullOrEmpty() const
    {
        return BundleAddress.empty() || GoodsViewAddr.empty() || InventoryViewAddr.empty();
    }

    std::string ID;
    std::string BundleAddress;
    std::string GoodsViewAddr;      // its picture among goods
    std::string InventoryViewAddr;  // its picture in the inventory
    std::string InventoryTitleAddr; // the picture of its title there
    std::string BackPlayerCards;
    std::string Name;
    bool IsSelected = false;
};

}
