#include "cardGames/rewards/Balances.h"

#include "engine/WorldTest.h"

#include "cardGames/goods/ReceivedGoods.h"
#include "common/goods/IMSGoodsList.h"
#include "rummy/models/RummyModelManager.h"

using namespace cardGames;

namespace creditTest {

class CreditTest : public WorldTest {
protected:
    CreditTest()
    {
        engine::SceneObject::Make("Models")->Add<rummy::RummyModelManager>()->SetUser(player);
        ReceivedGoods::Added.Add(&listener, [this] { ++received; });
        player->SetCoins(1000);
        player->SetGemsBalance(50);
        goods.m_coins = {3'000'000'000, 20};
        goods.m_additionalCoins.emplace_back().m_value = 7;
        goods.m_gems = {{.Amount = 3}, {.Amount = 4}};
    }

    std::shared_ptr<rummy::RummyUser> player = std::make_shared<rummy::RummyUser>();
    IMSGoodsList goods;
    int received = 0;
    engine::Owner listener;
};

TEST_F(CreditTest, TheServersBalanceCountsAndOtherwiseTheGoods)
{
    struct Case {
        ServerBalances told;
        int64_t coins;
        int64_t gems;
    };
    const Case cases[] = {
        {{}, 3'000'001'027, 57},
        {{.coins = 1500}, 1500, 57},
        {{.coins = 0, .gems = 60}, 0, 60},
        {{.gems = 0}, 3'000'001'027, 0},
    };
    for (const auto& [told, coins, gems] : cases) {
        player->SetCoins(1000);
        player->SetGemsBalance(50);
        const BalanceHold credited = Balances::Credit(goods, told);
        EXPECT_EQ(player->GetCoins(), coins);
        EXPECT_EQ(player->GetGemBalance(), gems);
        EXPECT_EQ(credited.Coins(), coins - 1000) << "the header still shows the old balance";
        EXPECT_EQ(credited.Gems(), gems - 50);
    }
    EXPECT_EQ(received, 4) << "the features are told once each";
}

TEST_F(CreditTest, CoinsOfAnEarlierMessageAreNotAddedAgain)
{
    Balances::Set({.coins = 1500});
    EXPECT_EQ(player->GetGemBalance(), 50);
    EXPECT_EQ(received, 0);
    Balances::AddGoods(goods);
    EXPECT_EQ(player->GetCoins(), 1500);
    EXPECT_EQ(player->GetGemBalance(), 57);
    EXPECT_EQ(received, 1);
}

}
