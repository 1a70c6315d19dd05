#pragma once

#include "server/Files.h"

// Tests take the features' prizes from server/data, so that the economy can change without them.
namespace server {

// Returns the coins of a goods list, or of one of its entries.
inline int64_t CoinsIn(const Json& goods)
{
    if (!goods.IsArray())
        return goods["gTe"].Text() == "C" ? goods["quy"].Long() : 0;
    int64_t coins = 0;
    for (const Json& entry : goods)
        coins += CoinsIn(entry);
    return coins;
}

// Returns the coins for reaching the level.
inline int64_t CoinsForLevel(int level)
{
    return level * ReadData("levels.json")["coinsPerLevel"].Long();
}

// Returns the sheaves that open the second chest of the harvest; the first one is a gift.
inline int SheavesForTheSecondChest()
{
    return ReadData("topicals.json")["bars"][0][1].Int();
}

}
