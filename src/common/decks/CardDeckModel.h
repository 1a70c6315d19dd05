#pragma once

#include <string>

namespace common {

// A design for the backs and faces of the cards. "0" is the default deck, which every player has.
struct CardDeckModel {
    // Returns whether it lacks the data that is needed to show it.
    bool IsNullOrEmpty() const
    {
        return bundleAddress.empty() || goodsViewAddr.empty() || inventoryViewAddr.empty();
    }

    std::string id;
    std::string bundleAddress;
    std::string goodsViewAddr;      // its image in goods lists
    std::string inventoryViewAddr;  // its image in the inventory
    std::string inventoryTitleAddr; // the image of its title there
    std::string backPlayerCards;
    std::string name;
    bool isSelected = false;
};

}
