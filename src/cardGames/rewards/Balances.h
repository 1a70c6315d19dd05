#pragma once

#include "foundation/BalanceHold.h"

namespace common {
class IMSGoodsList;
}

namespace cardGames {

// The balances that a reply brings. A negative number stands for none.
struct ServerBalances {
    int64_t coins = -1;
    int64_t gems = -1;
};

// Owns the coins and gems of the signed-in player. Whatever the player wins, buys or spends is credited here,
// and only a login replaces the balances by itself (docs/rewards.md).
//
//     m_won = Balances::Credit(*reply.goods, {.coins = reply.newBalance});
//     ...
//     PrizeFlight::standard.Fly(m_chest, m_won, {this, &Chest::Close});
//
// Each operation returns a hold on the coins and gems that it has changed. The header shows them when the
// hold is dropped: at once if the caller ignores it, and at the landing if a flight gets it. The hold also
// brings the other goods to that flight.
class Balances {
public:
    // Credits the goods of a reply, and tells the features. A balance that the reply brings is the new one.
    // Without it, all coins or gems of the list are added. A balance may also contain other prizes: `held`
    // then comes from HoldBack, and is returned.
    static BalanceHold Credit(const IMSGoodsList& goods, ServerBalances balances = {},
                              const BalanceHold& held = {});
    // The same without coins, for goods whose coins another message brings.
    static BalanceHold AddGoods(const IMSGoodsList& goods, const BalanceHold& held = {});
    // For a reply without goods.
    static BalanceHold Set(ServerBalances balances);
    // Holds back what other code credits, such as exchanged goods that a feature's screen shows itself.
    static BalanceHold HoldBack(const IMSGoodsList& goods);
};

}
