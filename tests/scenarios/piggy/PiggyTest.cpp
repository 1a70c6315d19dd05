// The piggy bank, from the lobby's header to the coins.
#include "support/MatchScenario.h"

#include "cardGames/store/CashierController.h"
#include "common/base/FormatUtils.h"
#include "server/Files.h"

namespace {

constexpr int table = 110;
constexpr double hour = 3600;
constexpr const char* pig = "Header/PiggyHeaderView";

class Piggy : public MatchScenario {
protected:
    void Start(int level = 9) { StartInLobby({.level = level, .isTester = true, .features = {"piggy"}}); }
    void Fill(int64_t coins)
    {
        server.Change(app::Driver::PlayerId,
                      [=](server::Player& account) { account.records["piggy"].Set("coins", coins); });
    }
    void WinMatch()
    {
        Join(table);
        EndMatch();
    }

    const engine::data::Json offer = server::ReadData("piggy.json")["offers"][size_t(0)];
    const int64_t initialCoins = offer["initialCoins"].Long();
    const int64_t cap = offer["cap"].Long();
};

TEST_F(Piggy, IsLockedBelowItsLevelAndThenAnnouncedOnce)
{
    Start(8);
    EXPECT_EQ(game.Text(pig), "lvl 9");
    Save("locked");
    game.Click(pig);
    game.Wait("Message", "CONTENT LOCKED*Level 9!");
    game.Click("[OK]");
    game.WaitGone("Message");

    ApproachNextLevel();
    WinMatch();
    game.Wait("PiggyUnlockedPopup", 60);
    Save("unlocked");
    game.Click("PiggyUnlockedPopup");
    game.WaitGone("PiggyUnlockedPopup");
    BackToLobby();
    EXPECT_EQ(game.Text(pig), "");
    game.Click(pig);
    game.Wait("PiggyPopup/Offer");
    game.Click("PiggyPopup/CloseButton");
    WinMatch();
    BackToLobby(); // A second announcement would be in the way.
}

TEST_F(Piggy, IsBoughtAndBrokenAndSleepsUntilItsTime)
{
    Start();
    Save("header");
    const int64_t before = Account().coins;
    game.Click(pig);
    game.Wait("PiggyPopup/Offer/Goods", common::FormatUtils::FormatBalance(initialCoins));
    game.Wait("PiggyPopup/Fill/Text", std::to_string(initialCoins * 100 / cap) + "% full");
    Save("offer");
    game.Click("PiggyPopup/Info");
    game.Wait("PiggyInfoPopup");
    Save("info");
    game.Click("PiggyInfoPopup/CloseButton");

    game.Click("PiggyPopup/Break");
    game.Click("TestStoreDialog/Buy");
    game.Run(1.3);
    game.Screenshot("breaking");
    game.Wait("PiggyPopup/Bought/Goods", common::FormatUtils::FormatBalance(initialCoins));
    Save("broken");
    game.Click("PiggyPopup/CloseButton");
    game.WaitGone("PiggyPopup");
    EXPECT_EQ(Account().coins, before + initialCoins);
    game.Wait("Header/CoinBox/CoinsText", common::FormatUtils::FormatBalance(before + initialCoins), 1);

    game.Click(pig);
    game.Wait("PiggyPopup/Sleeping");
    EXPECT_FALSE(game.IsVisible("PiggyPopup/Break"));
    Save("asleep");
    game.Click("PiggyPopup/CloseButton");
    ComeBackAfter(21 * hour);
    game.Click(pig);
    game.Wait("PiggyPopup/Break", "break for $1.99");
}

TEST_F(Piggy, TakesTheCoinsOfAMatchUntilItIsFull)
{
    Start();
    WinMatch();
    game.WaitUntil([this] { return game.IsVisible("Results/Header/PiggyHeaderView/Coin"); }, "a coin", 60);
    game.Run(0.25);
    game.Screenshot("deposit");
    BackToLobby();
    game.Click(pig);
    const int64_t inside = Account().records["piggy"]["coins"].Long();
    EXPECT_GT(inside, initialCoins);
    game.Wait("PiggyPopup/Offer/Goods", common::FormatUtils::FormatBalance(inside));
    game.Click("PiggyPopup/CloseButton");

    ComeBackAfter(0, [this] { Fill(cap - 100); });
    WinMatch();
    game.Click("Results/Skip", 60);
    BackToLobby();
    game.Click(pig);
    game.Wait("PiggyPopup/Offer/Full");
    game.Wait("PiggyPopup/Offer/Goods", common::FormatUtils::FormatBalance(cap) + "*");
    game.Wait("PiggyPopup/Timer", "47:59:*");
    Save("full");
    game.Click("PiggyPopup/CloseButton");

    WinMatch();
    game.WaitUntil([this] { return game.IsVisible("Results/Header/PiggyHeaderView/Coin"); }, "a coin", 60);
    game.Run(0.6);
    game.Screenshot("refused");
    BackToLobby();
    EXPECT_EQ(Account().records["piggy"]["coins"].Int(), cap);
}

TEST_F(Piggy, CountsDownInItsLastHoursAndOffersMoreDuringABoost)
{
    Start();
    EXPECT_FALSE(game.IsVisible("PiggyHeaderView/Timer/Left"));
    ComeBackAfter(13 * hour, [this] { Fill(40'000); }); // from Friday noon
    game.Wait("PiggyHeaderView/Boost");
    game.Click(pig);
    game.Wait("PiggyPopup/Boost/Goods", "60,000");
    game.Wait("PiggyPopup/Boost/Saved", "*40,000*");
    game.Wait("PiggyPopup/Boost/Timer", "The offer ends in 46:5*");
    Save("boost");
    game.Click("PiggyPopup/CloseButton");

    ComeBackAfter(147 * hour);
    game.Wait("PiggyHeaderView/Timer", "07:5*");
    game.Click("PiggyPopup/CloseButton"); // The campaign reminds the player.
    Save("last-hours");
}

TEST_F(Piggy, LetsThePlayerGoIfThePurchaseFails)
{
    Start();
    for (const char* way : {"Cancel", "Decline", "LeavePending"}) {
        SCOPED_TRACE(way);
        game.Click(pig);
        game.Click("PiggyPopup/Break");
        game.Wait("TestStoreDialog");
        // The late answer to another purchase changes nothing.
        cardGames::CashierController::Instance()->PurchaseCompleted("another", {});
        game.Click(std::string("TestStoreDialog/") + way);
        game.WaitGone("TestStoreDialog");
        game.Run(2);
        game.Key(Key::Back);
        game.Run(1);
        if (game.IsVisible("PiggyPopup"))
            game.Click("PiggyPopup/CloseButton");
        game.WaitGone("PiggyPopup");
        game.Run(1);
    }
}

TEST_F(Piggy, IsAskedForAgainAfterALostAnswer)
{
    game.IgnoreErrors("MultiRequest failed");
    server.Inject({.where = "/services/multirequests/getMultiRequests", .times = 3, .status = 503});
    Start();
    game.Click("MessagePopup/OK"); // the network error
    game.WaitGone("MessagePopup");
    server.Inject({.where = "/services/piggy/getPiggy", .times = 3, .status = 503});
    game.Click(pig);
    game.Wait("MessagePopup/OK", "TRY AGAIN");
    game.Click("MessagePopup/OK");
    game.WaitGone("MessagePopup");
    game.Run(1);
    game.Click(pig);
    game.Wait("PiggyPopup/Offer");
}

TEST_F(Piggy, OpensWithWhatTheServerKnows)
{
    game.IgnoreErrors("MultiRequest failed");
    server.Inject({.where = "/services/multirequests/getMultiRequests", .times = 3, .status = 503});
    Start();
    game.Click("MessagePopup/OK"); // the network error
    game.WaitGone("MessagePopup");
    for (const int64_t coins : {30'000, 40'000}) { // also if another device has changed it
        server.Change(app::Driver::PlayerId,
                      [&](server::Player& account) { account.records["piggy"].Set("coins", coins); });
        game.Click(pig);
        game.Wait("PiggyPopup/Offer/Goods", common::FormatUtils::FormatBalance(coins));
        game.Click("PiggyPopup/CloseButton");
        game.WaitGone("PiggyPopup");
    }
}

TEST_F(Piggy, StaysAwayWithoutItsBannerOrItsPlan)
{
    StartInLobby({.level = 9});
    EXPECT_FALSE(game.IsVisible(pig));
    server.AddCampaign("piggy-banner", engine::data::Json::Parse(
                                           R"({"zones": {"piggy": {"lon": "PG", "acn": {"id": 37}}}})"));
    game.Restart();
    WaitForLobby();
    game.Run(2);
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown());
    game.Click(pig);
    game.Wait("Message", "Piggy bank is currently not available*");
}

}
