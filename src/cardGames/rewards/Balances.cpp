/*
 * Turns the goods and balances of a reply into the player's new balances and a hold on the
 * difference. Credit works out the balances that the reply lacks, Set writes them and measures the
 * change, and the remaining goods then go to their own controllers.
 */
#include "cardGames/rewards/Balances.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/decks/DeckController.h"
#include "cardGames/goods/ReceivedGoods.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/rewards/CardGamesVoucherController.h"
#include "common/base/Log.h"

namespace cardGames {

namespace {

void AddOtherGoods(const IMSGoodsList& goods)
{
    if (!goods.inventoryItems.empty())
        MAvatarController::Instance()->NewInventoryItemsArrived(goods.inventoryItems);
    if (const auto vouchers = CardGamesVoucherController::Instance())
        vouchers->NewVouchersReceived(goods.vouchers, false);
    if (!goods.decks.empty())
        DeckController::Instance()->NewDeckAwarded(std::make_shared<CardDeckModel>(goods.decks.front()),
                                                   false);
    // Raised last, when the controllers above have already been told.
    ReceivedGoods::Added.Raise(goods);
}

// The goods are copied, so the hold may outlive the caller's list.
BalanceHold Holding(const IMSGoodsList& goods, int64_t coins, int64_t gems)
{
    return BalanceHold(coins, gems, GoodsPointer(std::make_shared<IMSGoodsList>(goods)));
}

}

BalanceHold Balances::Credit(const IMSGoodsList& goods, ServerBalances balances, const BalanceHold& held)
{
    const CommonUser& player = *ModelManager::Instance()->user;
    // With 500 coins and 200 in the goods, a missing balance becomes 700 and Set reports 200. If
    // the reply brings 650, that wins and Set reports 150.
    if (balances.coins < 0)
        balances.coins = player.GetCoins() + goods.AllCoins();
    if (balances.gems < 0)
        balances.gems = player.GetGemBalance() + goods.AllGems();
    const BalanceHold credited = Set(balances);
    if (!goods.additionalCoins.empty())
        Log(Format("With the additional coins the player has {0}", player.GetCoins()));
    // Comes after Set, so that listeners already read the new balances.
    AddOtherGoods(goods);
    // A balance that comes late may be lower than the one before, and then nothing flies.
    return held ? held : Holding(goods, std::max<int64_t>(0, credited.Coins()), credited.Gems());
}

BalanceHold Balances::AddGoods(const IMSGoodsList& goods, const BalanceHold& held)
{
    // Passing the present coins as the new balance makes their change 0, while the gems of the
    // goods are still added.
    return Credit(goods, {.coins = ModelManager::Instance()->user->GetCoins()}, held);
}

BalanceHold Balances::Set(ServerBalances balances)
{
    CommonUser& player = *ModelManager::Instance()->user;
    // Read before any write, because the hold is the difference between old and new. A balance of
    // 0 is valid, and only a negative one is skipped.
    const int64_t coins = player.GetCoins();
    const int64_t gems = player.GetGemBalance();
    if (balances.coins >= 0) {
        if (coins != balances.coins)
            Log(Format("Updating Coins - from {0} to {1}", coins, balances.coins));
        player.SetCoins(balances.coins);
    }
    if (balances.gems >= 0)
        player.SetGemsBalance(balances.gems);
    return BalanceHold(player.GetCoins() - coins, player.GetGemBalance() - gems);
}

// Changes no balance. The hold covers the full amounts of the goods, and can be passed to Credit
// as `held`.
BalanceHold Balances::HoldBack(const IMSGoodsList& goods)
{
    return Holding(goods, goods.AllCoins(), goods.AllGems());
}

}
