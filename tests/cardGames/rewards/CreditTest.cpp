/*
 * Checks how a prize and the balances named by the server change the player's coins and gems. Each
 * currency is settled by itself: a balance that was told replaces the old one, and one that was
 * not told is raised by the goods. Credit gives back the part that is still to fly to the header.
 */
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
        engine::SceneObject::Make("Models")->Add<rummy::RummyModelManager>()->SetUser(m_player);
        ReceivedGoods::Added.Add(&m_listener, [this] { ++m_received; });
        m_player->SetCoins(1000);
        m_player->SetGemsBalance(50);
        // The coins come to 3,000,000,000 + 20 + 7 and the gems to 3 + 4; on top of 1000 and 50
        // they give the 3,000,001,027 and 57 below.
        m_goods.coins = {3'000'000'000, 20};
        m_goods.additionalCoins.emplace_back().value = 7;
        m_goods.gems = {{.amount = 3}, {.amount = 4}};
    }

    std::shared_ptr<rummy::RummyUser> m_player = std::make_shared<rummy::RummyUser>();
    IMSGoodsList m_goods;
    int m_received = 0;
    engine::Owner m_listener;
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
        m_player->SetCoins(1000);
        m_player->SetGemsBalance(50);
        const BalanceHold credited = Balances::Credit(m_goods, told);
        EXPECT_EQ(m_player->GetCoins(), coins);
        EXPECT_EQ(m_player->GetGemBalance(), gems);
        // A balance that fell leaves no coins to fly: 0 - 1000 counts as 0. Gems have no such
        // floor, so the last case expects -50.
        EXPECT_EQ(credited.Coins(), std::max<int64_t>(0, coins - 1000))
            << "what is still to fly to the header";
        EXPECT_EQ(credited.Gems(), gems - 50);
    }
    EXPECT_EQ(m_received, 4) << "the features are told once each";
}

TEST_F(CreditTest, CoinsOfAnEarlierMessageAreNotAddedAgain)
{
    Balances::Set({.coins = 1500});
    EXPECT_EQ(m_player->GetGemBalance(), 50);
    EXPECT_EQ(m_received, 0);
    // Set told the coins but not the gems, so just the gems are added, 50 + 7.
    Balances::AddGoods(m_goods);
    EXPECT_EQ(m_player->GetCoins(), 1500);
    EXPECT_EQ(m_player->GetGemBalance(), 57);
    EXPECT_EQ(m_received, 1);
}

}
