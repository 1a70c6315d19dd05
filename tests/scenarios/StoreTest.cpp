#include "cardGames/marketing/offers/IMSBonusPopup.h"
#include "support/GinPlayer.h"

#include "cardGames/models/ModelManager.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/rewards/BonusController.h"
#include "cardGames/store/CashierController.h"
#include "cardGames/store/InsufficientFundsPopup.h"
#include "cardGames/store/PurchaseController.h"
#include "common/marketing/IMSModelParser.h"
#include "common/store/TestStore.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/device/StandIn.h"
#include "rummy/match/GameController.h"
#include "server/Files.h"
#include "server/net/MakeZip.h"

using namespace cardGames;
using namespace std::chrono_literals;
using AddMode = PopupManager::AddMode;

namespace {

constexpr int64_t startingCoins = 5000;
constexpr int64_t secondPackage = 50'000;
constexpr auto purchasePath = "/api/purchase";

class Store : public Scenario {
protected:
    void Start(int64_t coins = startingCoins)
    {
        StartInLobby({.level = 19, .coins = coins});
        ClosePopups();
        CashierController::Instance()->PurchaseCompleted.Add(nullptr, [this] { events += "completed "; });
        CashierController::Instance()->PurchaseCanceled.Add(
            nullptr, [this](const std::string& id) { events += id + ' '; });
    }
    void ClosePopups()
    {
        do {
            PopupManager::Instance()->RemoveAllPopups();
            game.Run(1);
        } while (PopupManager::Instance()->IsPopupShown());
    }
    void Restart(Exit exit = Exit::Kill)
    {
        game.Restart(exit);
        WaitForLobby();
        game.Run(2);
    }
    // Opens the store and presses a package, so that the dialog of the test store is up.
    void Choose(int item)
    {
        game.Click("BuyCoins");
        game.Click(Format("CashierItem{0}/Button", item));
        game.Wait("TestStoreDialog");
    }
    static int64_t Coins() { return ModelManager::Instance()->m_user->GetCoins(); }
    static int Vouchers()
    {
        int count = 0;
        for (const auto& group : ModelManager::Instance()->m_vouchers)
            count += group->Count();
        return count;
    }
    static Json Unconfirmed()
    {
        return Json::Parse(engine::data::ReadFile(TestStore::PendingFile).value_or("[]"));
    }
    void ExpectCredited(int64_t coins)
    {
        game.WaitUntil([&] { return Unconfirmed().IsEmpty(); }, "the confirmation", 120);
        game.Run(20);
        EXPECT_EQ(Account().coins, startingCoins + coins);
        EXPECT_EQ(Coins(), Account().coins);
    }
    static MarketingData::ZonePointer Zone(const char* json)
    {
        return IMSModelParser::ParseInteractionZone("zone", Json::Parse(json));
    }

    std::string events;
};

}

TEST_F(Store, SellsCoinsFromTheHeader)
{
    Start(3'000'000'000);
    game.Click("BuyCoins");
    game.Wait("CashierItem2/CoinsAmount", "50,000");
    EXPECT_EQ(game.Text("CashierItem2/WasText"), "WAS 40,000");
    EXPECT_EQ(game.Text("LevelGroupText"), "LEVELS 1-19");
    game.Run(1);
    game.Screenshot("coins");
    game.Click("CashierItem2/Button[$1.99]");
    game.Wait("TestStoreDialog/Price", "$1.99");
    game.Screenshot("dialog");
    game.Click("TestStoreDialog/Buy");
    // The coins fly into the box while the popup is still open.
    game.Wait("Header/CoinBox", "3,000,050,000");
    game.Screenshot("received");
    game.Click("GoodsReceivedPopup/OK");
    game.Run(1);
    EXPECT_EQ(Coins(), 3'000'000'000 + secondPackage);
    EXPECT_EQ(Account().coins, Coins());
    EXPECT_TRUE(Unconfirmed().IsEmpty());
    EXPECT_EQ(events, "completed ");
    EXPECT_FALSE(CashierController::Instance()->IsPurchaseLocked());

    // A player who has paid finds the support in the menu.
    Restart(Exit::Quit);
    ClosePopups();
    game.Click("OpenMenu");
    game.Click("Entries/Support");
    game.WaitUntil([&] { return !game.OpenedAddresses().empty(); }, "the support form");
}

TEST_F(Store, OffersAPackageThatCoversTheMissingCoins)
{
    StartInLobby({.level = 1, .coins = 100});
    game.Wait("Table2/BuyIn", "*250");
    game.Click("Table2");
    game.Wait("InsufficientFundsPopup/Missing", "*150*");
    const auto popups = CardGamesPopupManager::Instance();
    // The store recommends its second package. Any other must have more than is missing.
    for (const auto& [missing, offered] :
         {std::pair(100, "50,000"), std::pair(50'000, "50,000"), std::pair(150'000, "400,000"),
          std::pair(900'000'000, "3,000,000")}) {
        popups->Show<InsufficientFundsPopup>(AddMode::ShowAndRemove, {}, missing);
        game.Run(1);
        EXPECT_EQ(game.Text("InsufficientFundsPopup/Coins"), offered);
    }
    game.Screenshot("missing");
    game.Click("InsufficientFundsPopup/Buy");
    game.Click("TestStoreDialog/Buy");
    game.Wait("Header/CoinBox", "3,000,100");
    EXPECT_EQ(Account().coins, 3'000'100);

    ClosePopups();
    popups->Show<AltInsufficientFundsPopup>(AddMode::ShowAndRemove, {}, int64_t(1500), Callback<>());
    game.Wait("AltInsufficientFundsPopup/Missing", "*1,500 more to play!");
    game.Run(1);
    game.Screenshot("other-form");
    game.Click("AltInsufficientFundsPopup/Buy[Only $1.99]");
    game.Wait("TestStoreDialog/Price", "$1.99");
}

TEST_F(Store, TheDeckOfAPackageKeepsItsPictureWhenABonusIsClaimed)
{
    Start();
    BonusController::Instance()->ClaimBonus({.type = Bonus::BonusTypes::Hourly}, {});
    game.WaitUntil([] { return ModelManager::Instance()->m_user->GetCoins() > startingCoins; }, "the bonus");
    const auto& decks = ModelManager::Instance()->m_cashier->m_cashier_packages.at(3)->m_goodsList->m_decks;
    ASSERT_EQ(decks.size(), 1u);
    EXPECT_NE(decks[0].GoodsViewAddr, "");
}

TEST_F(Store, SwitchesBetweenCoinsAndGems)
{
    Start();
    game.Click("BuyGems");
    game.Wait("CashierItem3/GV_Placeholder", "300x");
    EXPECT_EQ(game.Text("CashierItem3/CostText"), "$4.99");
    game.Run(1);
    game.Screenshot("gems");
    game.Click("CoinStore");
    game.Wait("CashierItem3/CoinsAmount", "150,000");
    game.Click("GemStore");
    game.Wait("CashierItem3/GV_Placeholder", "300x");
    EXPECT_EQ(game.Count("CashierItem3/GoodsList"), 1);
    const int64_t gems = Account().gems;
    game.Click("CashierItem3/Button");
    game.Click("TestStoreDialog/Buy");
    game.Wait("GoodsReceivedPopup");
    EXPECT_EQ(Account().gems, gems + 300);
    EXPECT_EQ(ModelManager::Instance()->m_user->GetGemBalance(), gems + 300);

    game.Wait("CometOverlay/Comet");
    game.Key(Key::Back);
    game.WaitGone("GoodsReceivedPopup", 1);
    game.Run(3);
    EXPECT_EQ(game.Text("Header/GemBox/CoinsText"), "350") << "the receipt was closed while the gems flew";
}

TEST_F(Store, ACancelledPurchaseCanBeCompletedUntilTheThirdTime)
{
    Start();
    Choose(2);
    game.Click("TestStoreDialog/Decline");
    game.Wait("PurchaseFailedPopup", "*cannot be completed*");
    game.Click("PurchaseFailedPopup/TryAgain");
    for (int time = 1; time <= 2; ++time) {
        game.Wait("TestStoreDialog/Cancel");
        game.Key(Key::Back); // cancels the dialog, and not the popup behind it
        game.Wait("PurchaseFailedPopup", "Purchase Canceled");
        game.Run(1);
        game.Screenshot("cancelled");
        game.Click("PurchaseFailedPopup/CompletePurchase");
    }
    game.Click("TestStoreDialog/Cancel");
    game.Wait("PurchaseFailedPopup/Help");
    game.Click("PurchaseFailedPopup/OK");
    game.Click("IMSCashierPopup/CloseButton");
    EXPECT_EQ(events, "p2 p2 p2 p2 ");
    Restart();
    ExpectCredited(0);
}

TEST_F(Store, TheSpinnerRestsWhileTheDialogCoversIt)
{
    Start();
    server.Inject({.where = purchasePath, .delay = 3s});
    Choose(2);
    EXPECT_FALSE(game.IsVisible("Waiting/Spinner"));
    game.Click("TestStoreDialog/Buy");
    game.Wait("Waiting/Spinner");
}

TEST_F(Store, APendingPurchaseCompletesAfterTheNextStart)
{
    Start();
    Choose(2);
    game.Click("TestStoreDialog/LeavePending");
    game.Wait("PurchaseFailedPopup", "Purchase Pending");
    game.Run(30);
    game.Screenshot("pending");
    EXPECT_EQ(Account().coins, startingCoins);
    Restart(Exit::Quit);
    ExpectCredited(secondPackage);
}

TEST_F(Store, AKillInTheDialogLeavesNothing)
{
    Start();
    Choose(2);
    Restart();
    ExpectCredited(0);
}

TEST_F(Store, AKillAtAnyFrameAfterThePaymentCreditsOnce)
{
    Start();
    for (int frames = 0; frames <= 4; ++frames) {
        ClosePopups();
        Choose(3);
        game.Press(game.PointOn("TestStoreDialog/Buy"));
        game.Release();
        game.Run(frames * Clock::Step);
        Restart();
        ExpectCredited(150'000 * (frames + 1));
        EXPECT_EQ(Vouchers(), 2 * (frames + 1)) << "killed after " << frames << " frames";
    }
}

TEST_F(Store, AFailedRequestIsRepeatedInThisRunOrTheNext)
{
    Start();
    const server::Fault faults[] = {
        {.where = purchasePath, .status = 503},
        {.where = purchasePath, .cut = true},
        {.where = purchasePath, .delay = 1h},
        {.where = purchasePath, .reply = R"({"purchase": {"sts": "F", "eNr": 1}})"}};
    int64_t bought = 0;
    for (const bool restarts : {false, true}) {
        for (server::Fault fault : faults) {
            fault.times = 99;
            server.Inject(fault);
            ClosePopups();
            Choose(2);
            game.Click("TestStoreDialog/Buy");
            game.Wait("PurchaseFailedPopup", "*problem with your purchase*", 120);
            EXPECT_EQ(Account().coins, startingCoins + bought);
            game.Click("PurchaseFailedPopup/OK");
            server.ClearFaults();
            if (restarts)
                Restart();
            ExpectCredited(bought += secondPackage);
        }
    }
}

TEST_F(Store, AReceiptCountsOnceAndAForgedOneNotAtAll)
{
    Start();
    Choose(3);
    game.Click("TestStoreDialog/LeavePending");
    const Json genuine = Unconfirmed();
    Restart();
    ExpectCredited(150'000);

    const Json forged = Json(genuine[0]).Set("transaction", "forged");
    engine::data::WriteFile(TestStore::PendingFile, Json(genuine).Add(forged).Write());
    Restart();
    game.Run(60);
    EXPECT_EQ(Account().coins, startingCoins + 150'000);
    EXPECT_EQ(Vouchers(), 2);
    ASSERT_EQ(Unconfirmed().Count(), 1u);
    EXPECT_EQ(Unconfirmed()[0]["transaction"].Text(), "forged");
}

TEST_F(Store, APurchaseWithoutAKnownPackageIsCreditedByItsProduct)
{
    Start();
    Choose(2);
    game.Click("TestStoreDialog/LeavePending");
    engine::data::Preferences::Instance().Delete("1001_PurchaseDataExtId" +
                                                 Unconfirmed()[0]["product"].Text());
    Restart(Exit::Quit);
    ExpectCredited(secondPackage);
}

TEST_F(Store, AnUnfinishedPurchaseWaitsForThePlayerWhoHasPaid)
{
    constexpr int64_t othersCoins = 4321;
    StartInLobby({.level = 19, .coins = startingCoins, .testAccounts = true});
    const int other = server.CreateAccount("another device", {.level = 19, .coins = othersCoins});
    server.Change(other, [](server::Player& account) {
        account.identities.push_back("eUy3:" + engine::device::StandInId("Google_user_id.txt"));
    });

    const std::vector<server::Fault> cases[] = {
        {{.where = purchasePath, .times = 99, .status = 503}},
        // After the sign-in comes the third attempt, or the answer to the second one.
        {{.where = purchasePath, .times = 2, .delay = 1h}},
        {{.where = purchasePath, .delay = 1h}, {.where = purchasePath, .delay = 20s}},
    };
    int64_t bought = 0;
    for (const auto& faults : cases) {
        SCOPED_TRACE(&faults - cases);
        ClosePopups();
        for (const server::Fault& fault : faults)
            server.Inject(fault);
        Choose(2);
        game.Click("TestStoreDialog/Buy");
        game.Run(31); // Until then, the player has to wait.
        ClosePopups();
        game.Click("SocialButtons/Google");
        game.Wait("Header/CoinsText", "4,321");
        server.ClearFaults();
        game.Run(70);
        EXPECT_EQ(Coins(), othersCoins);
        Restart(Exit::Quit);
        game.Run(20);
        EXPECT_EQ(Coins(), othersCoins);
        EXPECT_EQ(server.Account(other).coins, othersCoins);

        ClosePopups();
        game.Click("OpenMenu");
        game.Click("Entries/Settings");
        game.Click("GoogleRow/Google");
        game.WaitUntil([] { return ModelManager::Instance()->m_user->m_user_id == app::Driver::PlayerId; },
                       "the first player");
        ExpectCredited(bought += secondPackage);
    }
}

TEST_F(Store, ASecondPackageIsRefusedHoweverLongTheFirstTakes)
{
    Start();
    Choose(2);
    game.Run(40);
    CashierController::Instance()->BuyPackage("p5", {}, false, AddMode::ShowAndRemove);
    EXPECT_EQ(events, "p5 ");
    game.Click("TestStoreDialog/Cancel");
    game.Click("PurchaseFailedPopup/CompletePurchase");
    game.Click("TestStoreDialog/Buy");
    ExpectCredited(secondPackage);
    EXPECT_EQ(events, "p5 p2 completed ");
}

TEST_F(Store, APlatformThatStaysSilentReleasesTheLockAndLosesNothing)
{
    Start();
    Choose(2);
    game.Skip(301);
    game.Run(2);
    EXPECT_EQ(events, "p2 ");
    EXPECT_FALSE(CashierController::Instance()->IsPurchaseLocked());
    game.Click("TestStoreDialog/Buy");
    ExpectCredited(secondPackage);
}

TEST_F(Store, ABannedPlayerAndAnUnknownPackageGetNoDialog)
{
    Start();
    game.ExpectError("does not exists in external packages map");
    CashierController::Instance()->BuyPackage("p99", {}, true, AddMode::ShowAndRemove);
    game.Click("PurchaseFailedPopup/CloseButton");
    game.Run(1);
    ModelManager::Instance()->m_user->m_account_status = CommonUser::AccountStatus::BanFromVideoAndPurchase;
    CashierController::Instance()->BuyPackage("p1", {}, true, AddMode::ShowAndRemove);
    game.Wait("BanUserPopup");
    EXPECT_FALSE(game.IsVisible("TestStoreDialog"));
    EXPECT_EQ(events, "p99 p1 ");
}

TEST_F(Store, ADownloadedStoreClosesIfItFailsOrIsSlowAndOpensAgain)
{
    Start();
    game.IgnoreErrors("harvest.bundle");
    ModelManager::Instance()->m_cashier->custom_bundle_path = "Store/harvest.bundle";
    const auto path = "/content/Store/harvest.bundle";
    for (const server::Fault& fault :
         {server::Fault{.where = path, .status = 404}, {.where = path, .delay = 8s}}) {
        server.Inject(fault);
        game.Click("BuyCoins");
        game.Run(7);
        EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
    }
    Choose(2);
    EXPECT_EQ(game.Text("IMSCashierPopup/Title"), "Harvest Market");
    game.Click("TestStoreDialog/Buy");
    ExpectCredited(secondPackage);
}

TEST_F(Store, ContentOfTheFirstLayoutShowsAndSellsItsPackages)
{
    // The first two items have their panels directly below them, and the third has them in "Panels".
    const std::string price =
        R"(<label name="PriceText"/><object name="BonusBG"><label name="BonusText"/></object>
        <button name="Button" at="0 -200" size="200 80"/>)";
    const std::string coins =
        R"(<label name="CoinsAmount"/><object name="WasLine"><label name="WasText"/></object>)";
    const std::string content = Format(
        R"(<object name="OldStore"><object name="Version"><object name="1"/></object><object name="ItemsHolder">
        <object name="CashierItem1" at="-400 0">{0}<object name="CoinsPanel">{1}</object></object>
        <object name="CashierItem2">{0}<object name="CoinsPanel" active="false">{1}</object>
            <object name="VoucherPanel"/></object>
        <object name="CashierItem3" at="400 0">{0}<object name="Panels"><object name="Coins"/>
            <object name="Coins_Voucher_Item" active="false">{1}<label name="VoucherValueText"/>
                <label name="VoucherQuantityText"/></object></object></object></object></object>)",
        price, coins);
    Start();
    ModelManager::Instance()->m_cashier->custom_bundle_path = "Store/old.bundle";
    server.Inject({.where = "/content/Store/old.bundle", .reply = MakeZip({{"Content.xml", content}})});
    game.Click("BuyCoins");
    game.Wait("OldStore");
    game.Run(1);
    EXPECT_EQ(game.Text("CashierItem1"), "$0.99\n20,000");
    EXPECT_EQ(game.Text("CashierItem2"), "$1.99\n25%\n50,000\nWAS 40,000");
    EXPECT_EQ(game.Text("CashierItem3"), "$4.99\n50%\n150,000\nWAS 100,000\n500\n2");
    EXPECT_FALSE(game.IsVisible("VoucherPanel") || game.IsVisible("Panels/Coins"));
    game.Click("CashierItem3/Button");
    game.Click("TestStoreDialog/Buy");
    ExpectCredited(150'000);
}

TEST_F(Store, RefreshesItselfWhenItsTimeIsUpAndRetriesAfterAFailure)
{
    Start();
    ModelManager::Instance()->m_cashier->intervalTimer = 300;
    PurchaseController::Instance()->UpdatePurchaser();
    EXPECT_NEAR(PurchaseController::Instance()->TimeUntilUpdate(), 332, 22);
    game.Click("BuyCoins");
    game.Wait("BP_Timer/TimerText", "00:05:*");

    server.Inject({.where = "/api/ims", .times = 3, .status = 503});
    server.Inject({.where = "/api/ims", .reply = R"({"ims": {"sts": "S", "ims": {"bPe": {"ver": "2", "pks": [
        {"pId": "new", "cot": "2.99", "aSd": "a_b_c", "gLt": [{"gTe": "C", "quy": 777}]}]}}}})"});
    game.Skip(360);
    game.Wait("MessagePopup", "*network error*");
    game.Click("MessagePopup/OK");
    game.Wait("CashierItem1/CoinsAmount", "777");
    EXPECT_FALSE(game.IsVisible("CashierItem2"));
    game.Click("CashierItem1/Button");
    game.Wait("TestStoreDialog/Price", "$2.99");
}

TEST_F(Store, AnOfferFillsItsNodesAndClosesOnlyItselfWhenItExpires)
{
    Start();
    const auto zone = Zone(R"({"src": "Offers/welcome-back.bundle", "iBe": 1, "uLt": {"cot": 1, "max": 3},
        "dCt": {"cot": [{"gLt": [{"gTe": "C", "quy": 2500}, {"gTe": "G", "quy": 20}]}]}})");
    zone->viewLimit = std::make_shared<IMSViewLimit>(Clock::UnixSeconds() + 26 * 3600 + 30, "", true);
    const auto popups = CardGamesPopupManager::Instance();
    popups->Show<IMSBonusPopup>(AddMode::ShowAndRemove, {}, zone);
    game.Wait("TimerText", "26:00:2*");
    EXPECT_EQ(game.Text("UseLimitText"), "2/3 Available");
    EXPECT_EQ(game.Text("Coins_Goods_Small/CoinsAmount"), "2,500");
    game.Screenshot("bonus");

    popups->ShowMessagePopup("In front", AddMode::ShowAndKeepVisible);
    zone->viewLimit->expires = Clock::UnixSeconds() + 2;
    game.Run(5);
    game.Click("MessagePopup/OK");
    game.WaitGone("IMSBonusPopup");
}

TEST_F(Store, VouchersOfAPackageShowOnTheirTablesUntilTheyExpire)
{
    Start();
    server.Grant(app::Driver::PlayerId,
                 Json::Parse(R"([{"gTe": "V", "vae": 250, "quy": 2, "tLt": 90, "vTe": "C"}])"));
    Restart(Exit::Quit);
    ClosePopups();
    while (game.IsVisible("PreviousRoom")) {
        game.Click("PreviousRoom");
        game.Run(1);
    }
    game.Wait("Voucher/Value", "250");
    game.Screenshot("voucher");
    game.Run(90);
    EXPECT_FALSE(game.IsVisible("Voucher/Value"));
    EXPECT_EQ(Vouchers(), 0);
}

TEST_F(Store, VouchersPayForATableAndARematchThatThePlayerCannotAfford)
{
    constexpr int tableFor250 = 11;
    game.Start({.level = 19, .coins = 100, .isTester = true});
    server.Grant(app::Driver::PlayerId, Json::Parse(R"([{"gTe": "V", "vae": 250, "quy": 2, "vTe": "C"}])"));
    WaitForLobby();
    ClosePopups();
    ASSERT_EQ(Vouchers(), 2);
    GinPlayer player(game);
    player.Join(tableFor250, {.firstMover = server::North});
    for (const int left : {1, 0}) {
        SCOPED_TRACE(left);
        while (player.WaitForTurn() == GinPlayer::Turn::PassOrTake)
            player.Pass();
        EXPECT_EQ(Vouchers(), left);
        EXPECT_EQ(Coins(), 100);
        EXPECT_EQ(Account().coins, 100);

        rummy::GameController::Instance()->SendDebugEndRoundWithGapCommand(false, 30);
        server.PrepareMatch({.firstMover = server::North});
        game.Click("Controls/Rematch");
        if (left > 0)
            game.WaitGone("Results");
    }
    game.Wait("InsufficientFundsPopup/Missing", "*150*");
}
