/*
 * Drives the coin and gem store through its screens and checks what a purchase leaves behind on
 * both sides: the client's model, the account on the local test server, and the file in which the
 * test store keeps purchases that are not confirmed yet. A typical test signs in with Start,
 * brings up the payment dialog with Choose, answers it, and ends with ExpectCredited, which waits
 * for the confirmation before it compares balances. Faults must be injected before the step that
 * sends the affected request. The completed and canceled events of the cashier are gathered in one
 * string, so a single comparison covers their order as well as their number.
 */
#include "cardGames/marketing/offers/IMSBonusPopup.h"
#include "support/ChangeReply.h"
#include "support/GinPlayer.h"

#include "cardGames/contests/ContestCommands.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/rewards/BonusController.h"
#include "cardGames/store/CashierController.h"
#include "cardGames/store/InsufficientFundsPopup.h"
#include "cardGames/store/PurchaseController.h"
#include "common/comm/CommManager.h"
#include "common/marketing/IMSController.h"
#include "common/marketing/IMSModelParser.h"
#include "common/store/TestStore.h"
#include "engine/data/Crypto.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/device/StandIn.h"
#include "rummy/lobby/rooms/LobbyMainPanelView.h"
#include "rummy/match/GameController.h"
#include "server/Files.h"
#include "server/net/MakeZip.h"
#include "server/net/RestApi.h"

using namespace cardGames;
using namespace std::chrono_literals;
using AddMode = PopupManager::AddMode;

namespace {

constexpr int64_t startingCoins = 5000;
// Coins in the package at the second position, which most tests here buy with Choose(2). It is
// also the one that the popup for missing coins prefers.
constexpr int64_t secondPackage = 50'000;
constexpr auto purchasePath = "/api/purchase";

// A platform's store in another country, which takes its time.
class ForeignStore final : public engine::Owner, public PlatformStore {
public:
    // Takes over as the platform's store from the moment of construction. Tests therefore create
    // it after m_game.Start() and before they wait for the lobby.
    ForeignStore() { ClaimInstance(); }

    // Keeps the listener without reporting readiness; that happens only when a test calls Open().
    // Open() and Deliver() both use m_listener, so they need this call to have come first.
    void Initialize(const Definitions&, Ref<Listener> listener) override { m_listener = listener; }
    void FetchAdditionalProducts(const Definitions&, std::function<void(std::optional<std::string>)>) override
    {
    }
    // Answers any id with the same price of 750 yen and is never empty, which is why StartPurchase
    // can dereference the result unchecked.
    std::optional<Product> FindProduct(const std::string& id) const override
    {
        return Product{{id, "4.99", id}, true, "¥750", "JPY", 750};
    }
    void StartPurchase(const std::string& id, const std::string& account) override
    {
        m_paid = *FindProduct(id);
        m_paid.account = account;
        // The number comes from the clock in whole seconds, so two purchases started within the
        // same second would share it. For one product they would share the receipt too.
        m_paid.transactionId = std::to_string(engine::Clock::UnixSeconds()) + ".1";
        // The receipt is a hash over the product and the transaction number. Whoever changes one
        // of the two must compute it anew, or they no longer belong together.
        m_paid.receipt =
            engine::data::ToHex(engine::data::Sha1("test-store:" + id + ':' + m_paid.transactionId));
        Deliver();
    }
    // Counts every confirmation, including one for a delivery that was confirmed before. Tests
    // wait on this number to know that the client has finished with a delivery.
    void ConfirmPendingPurchase(const Product&) override { ++confirmations; }
    std::string PlatformName() const override { return "Foreign"; }

    void Open() { m_listener->OnInitialized(); }
    // Hands over the last payment, and can be called again to repeat it with the same transaction
    // number and receipt. The call is posted, so the listener hears of it after StartPurchase has
    // returned; WhileAlive drops it if the store, a local variable of a test, is gone by then.
    void Deliver()
    {
        engine::Post(engine::WhileAlive(this, [this] { m_listener->OnPurchaseCompleted(m_paid); }));
    }

    int confirmations = 0;

private:
    Ref<Listener> m_listener;
    Product m_paid;
};

// The fixture for the tests of the store. Its balance checks count from startingCoins, so a test
// that begins with another amount has to compare the balances itself instead of calling
// ExpectCredited.
class Store : public Scenario {
protected:
    // Signs in, clears the lobby and only then subscribes to the cashier, so m_events holds
    // nothing from the sign-in. Both handlers append: a purchase that is canceled and then
    // completed reads "p2 completed ".
    void Start(int64_t coins = startingCoins)
    {
        StartInLobby({.level = 19, .coins = coins, .features = {"bingo"}}); // which takes gems
        ClosePopups();
        CashierController::Instance()->PurchaseCompleted.Add(nullptr, [this] { m_events += "completed "; });
        CashierController::Instance()->PurchaseCanceled.Add(
            nullptr, [this](const std::string& id) { m_events += id + ' '; });
    }
    void ClosePopups()
    {
        // One pass may not be enough, because closing a popup can let another one open. Each pass
        // runs the game for a second and looks again, until nothing is shown.
        do {
            PopupManager::Instance()->Withdraw(PopupManager::Instance()->GetOpenPopup()); // a receipt too
            PopupManager::Instance()->RemoveAllPopups();
            m_game.Run(1);
        } while (PopupManager::Instance()->IsPopupShown());
    }
    // Kills the game by default, which gives it no chance to save anything on the way out.
    // Exit::Quit is for tests that want an orderly end. The two seconds after the lobby appears
    // leave time for what follows a sign-in.
    void Restart(Exit exit = Exit::Kill)
    {
        m_game.Restart(exit);
        WaitForLobby();
        m_game.Run(2);
    }
    // Opens the store and presses a package, so that the dialog of the test store is up.
    void Choose(int item)
    {
        m_game.Click("BuyCoins");
        m_game.Click(Format("CashierItem{0}/Button", item));
        m_game.Wait("TestStoreDialog");
    }
    static int64_t Coins() { return ModelManager::Instance()->user->GetCoins(); }
    // Adds up the vouchers of all groups in the client's model; the server's account is not asked.
    static int Vouchers()
    {
        int count = 0;
        for (const auto& group : ModelManager::Instance()->vouchers)
            count += group->Count();
        return count;
    }
    // Purchases that the test store has on file until they are confirmed. A missing file reads as
    // an empty list, so "nothing pending" and "no file yet" look the same to the callers.
    static Json Unconfirmed()
    {
        return Json::Parse(engine::data::ReadFile(TestStore::pendingFile).value_or("[]"));
    }
    // Expects the sum of everything credited since Start, not the last purchase alone: after two
    // packages of 50,000 the argument is 100,000 and the balance 105,000.
    void ExpectCredited(int64_t coins)
    {
        m_game.WaitUntil([&] { return Unconfirmed().IsEmpty(); }, "the confirmation", 120);
        // An empty file shows only that the purchase was confirmed. The further 20 seconds give a
        // repeated request time to arrive, so that a second credit would show in the balance
        // below.
        m_game.Run(20);
        EXPECT_EQ(Account().coins, startingCoins + coins);
        EXPECT_EQ(Coins(), Account().coins);
    }
    static MarketingData::ZonePointer Zone(const char* json)
    {
        return IMSModelParser::ParseInteractionZone("zone", Json::Parse(json));
    }

    // What the cashier has announced, in order: the package id for a canceled purchase,
    // "completed" for a finished one, each followed by a space.
    std::string m_events;
};

}

TEST_F(Store, SellsCoinsFromTheHeader)
{
    // Three billion is more than a signed 32-bit integer holds, so the balance must stay 64-bit on
    // its way through the model, the server and the header.
    Start(3'000'000'000);
    m_game.Click("BuyCoins");
    m_game.Wait("CashierItem2/CoinsAmount", "50,000");
    // The package has a bonus of 24%, and the struck amount is what the same price would bring
    // without it: 50,000 / 1.24 = 40,322.6, rounded to 40,323.
    EXPECT_EQ(m_game.Text("CashierItem2/WasText"), "was 40,323");

    m_game.Run(1);
    m_game.Screenshot("coins");
    m_game.Click("CashierItem2/Button[$1.99]");
    m_game.Wait("TestStoreDialog/Price", "$1.99");
    m_game.Screenshot("dialog");
    m_game.Click("TestStoreDialog/Buy");
    // The coins fly into the box while the popup is still open.
    m_game.Wait("Header/CoinBox", "3,000,050,000");
    m_game.Screenshot("received");
    m_game.Click("GoodsReceivedPopup/OK");
    m_game.Run(1);
    EXPECT_EQ(Coins(), 3'000'000'000 + secondPackage);
    EXPECT_EQ(Account().coins, Coins());
    EXPECT_TRUE(Unconfirmed().IsEmpty());
    EXPECT_EQ(m_events, "completed ");
    EXPECT_FALSE(CashierController::Instance()->IsPurchaseLocked());

    // A player who has paid finds the support in the menu.
    Restart(Exit::Quit);
    ClosePopups();
    m_game.Click("OpenMenu");
    m_game.Click("Entries/Support");
    m_game.WaitUntil([&] { return !m_game.OpenedAddresses().empty(); }, "the support form");
}

TEST_F(Store, NamesThePricesOfThePlatformAsSoonAsItKnowsThem)
{
    m_game.Start();
    ForeignStore store;
    WaitForLobby();
    m_game.Click("BuyCoins");
    m_game.Wait("CashierItem2/*", "$*");
    // Until now the platform's store has not reported that it is ready, and the page shows prices
    // in dollars. Opening it while the page is up must replace them without the page being opened
    // again.
    store.Open();
    m_game.Wait("CashierItem2/*", "¥750");
    m_game.Run(1);
    EXPECT_FALSE(m_game.IsVisible("CashierItem2/*[$*]"));
}

TEST_F(Store, CreditsAPurchaseOnceThatThePlatformDeliversAgain)
{
    m_game.Start({.level = 19, .features = {"bingo"}});
    ForeignStore store;
    WaitForLobby();
    store.Open();
    ClosePopups();
    m_game.Click("BuyGems");
    m_game.Click("CashierItem3/Button");
    m_game.WaitUntil([&] { return store.confirmations == 1; }, "the confirmation");
    // The same payment once more, with an unchanged transaction number. The client has to confirm
    // it again, or the platform would go on delivering it, but the gems it shows must still equal
    // those of the account.
    store.Deliver();
    m_game.WaitUntil([&] { return store.confirmations == 2; }, "another confirmation");
    m_game.Run(1);
    EXPECT_EQ(ModelManager::Instance()->user->GetGemBalance(), Account().gems);
}

TEST_F(Store, SellsCoinsInPlaceOfAnOutfitThatThePlayerHasJustWon)
{
    StartInLobby({.level = 20, .features = {"battlePass"}, .campaigns = {"none"}});
    // The crowns are set in the server's record, so that the sixth step of the pass can be
    // collected as soon as its paid half is bought.
    ChangeRecord("pass", [](engine::data::Json& record) { record.Set("crowns", 30); });
    m_game.Click("HarvestHome/closeBtn"); // the news of a mission, which belongs to the road
    for (const char* path : {"LeftPanel/BattlePassButton", "Heads/Paid/Activate", "[$9.99]",
                             "TestStoreDialog/Buy", "Step6/Paid/Collect"})
        m_game.Click(path);
    m_game.Run(2);
    m_game.Key(Key::Back);
    m_game.Click("BuyCoins");
    // The third item reads 170,000 here, while the tests at level 19 see 150,000 and an outfit.
    // The page has to notice that the outfit was won after the sign-in.
    m_game.Wait("CashierItem3", "170,000", 5);
}

TEST_F(Store, SellsCoinsInPlaceOfAnOutfitThatWasAGift)
{
    // The campaign gives its goods once through a popup that appears in the lobby. The outfit
    // arrives by another road than in the test above, and the store must show the same amount in
    // its place.
    m_server.AddCampaign("new-coat", engine::data::Json::Parse(R"({
        "events": {"1": [{"id": 1, "iZs": ["new-coat"]}]},
        "zones": {"new-coat": {"tId": "BO", "src": "Offers/welcome-back.bundle", "uses": 1,
                               "acn": {"id": 36, "vas": [{"vae": "new-coat"}]},
                               "dCt": {"cot": [{"gLt": [{"gTe": "I", "id": 503}]}]}}}})"));
    StartInLobby({.level = 20, .campaigns = {"new-coat"}});
    m_game.Click("IMSBonusPopup/Button");
    m_game.Run(4);
    while (PopupManager::Instance()->IsPopupShown()) {
        m_game.Key(Key::Back);
        m_game.Run(1);
    }
    m_game.Click("BuyCoins");
    m_game.Wait("CashierItem3", "170,000", 5);
}

TEST_F(Store, RefusesAPurchaseThatCannotBeSaved)
{
    Start();
    m_game.IgnoreErrors("cannot save its pending purchases");
    // Writing a file below the path of the pending purchases turns that path into a directory, so
    // the store can no longer write its own file there.
    const std::string obstacle =
        std::string(TestStore::pendingFile) + "/in the way"; // in place of a full disk
    engine::data::WriteFile(obstacle, "");
    Choose(2);
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("PurchaseFailedPopup", "Your purchase can't be saved*");
    m_game.Run(1);
    m_game.Screenshot("refused");
    // A payment that could not be recorded on the device must not reach the account, because a
    // crash would then leave nothing to finish it from.
    EXPECT_EQ(Account().coins, startingCoins);

    // With the obstacle gone the path is free again, and the same popup can carry the purchase
    // through without a return to the store.
    engine::data::DeleteFile(TestStore::pendingFile);
    m_game.Click("PurchaseFailedPopup/[Try again]");
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("GoodsReceivedPopup");
    ExpectCredited(secondPackage);
}

TEST_F(Store, ExplainsEachClaimThatTheServerCannotSaveAlsoAfterAPurchase)
{
    Start();
    // Lets the server refuse a command the given number of times with the reply it uses when it
    // cannot save. After that the command is handled normally.
    const auto refuse = [this](const char* command, int times) {
        const Json refusal = Json::Object({{command, server::Refusal(server::Refused::CannotSave)}});
        m_server.Inject({.where = Format("/api/{0}", command), .times = times, .reply = refusal.Write()});
    };
    refuse("purchase", 1);
    refuse("claimBonus", 2);
    Choose(2);
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("PurchaseFailedPopup", "The purchase is not complete yet*");
    ClosePopups();
    // Two claims use up both refusals. The first one meets a game with a purchase still
    // unfinished, and each must bring its own message. Neither may add coins, so the final balance
    // is 5,000 + 50,000.
    for (int claim = 0; claim < 2; ++claim) {
        m_game.Click("Bonuses/DailyBonus/Collect");
        m_game.Click("DailyBonusPopup/Collect");
        m_game.Wait("MessagePopup", "The server can't save your game*");
        ClosePopups();
    }
    ExpectCredited(secondPackage);
}

TEST_F(Store, TellsOfARecoveredPurchaseAlsoIfItBringsNoGoods)
{
    Start();
    m_server.Inject({.where = "/api/purchase", .times = 3, .cut = true});
    Choose(2);
    m_game.Click("TestStoreDialog/Buy");
    m_game.Run(0.2);
    // Empties the list of goods in the server's answer and leaves the rest as it was, so the
    // purchase succeeds but has nothing to show on a receipt.
    const auto takeGoods = [](const std::string& answer) {
        Json reply = Json::Parse(answer);
        return reply.Set("purchase", Json(reply["purchase"]).Set("rGs", Json::Array())).Write();
    };
    // The game has to stop before the faults are cleared. A repeated request could otherwise get
    // through in this run, and there would be nothing left to recover in the next.
    m_game.Stop(Exit::Kill);
    m_server.ClearFaults();
    m_server.Inject({.where = "/api/purchase", .change = takeGoods});
    m_game.Restart();
    m_game.Wait("MessagePopup", "Your purchase is here.*");
}

TEST_F(Store, OffersAPackageThatCoversTheMissingCoins)
{
    StartInLobby({.level = 1, .coins = 100, .features = {"bingo"}});
    m_game.Wait("Table2/BuyIn", "*250");
    m_game.Click("Table2");
    // The table takes 250 and the player owns 100, which leaves 150 missing.
    m_game.Wait("InsufficientFundsPopup/Missing", "*150*");
    const auto popups = CardGamesPopupManager::Instance();
    // The store recommends its second package. Any other must have more than is missing.
    for (const auto& [missing, offered] :
         {std::pair(100, "50,000"), std::pair(50'000, "50,000"), std::pair(150'000, "400,000"),
          std::pair(900'000'000, "3,000,000")}) {
        popups->Show<InsufficientFundsPopup>(AddMode::ShowAndRemove, {}, missing);
        m_game.Run(1);
        EXPECT_EQ(m_game.Text("InsufficientFundsPopup/Coins"), offered);
    }
    m_game.Screenshot("missing");
    m_game.Click("InsufficientFundsPopup/Buy");
    m_game.Click("TestStoreDialog/Buy");
    // The last popup of the loop offered 3,000,000 coins, which join the 100 that the player had.
    m_game.Wait("Header/CoinBox", "3,000,100");
    EXPECT_EQ(Account().coins, 3'000'100);

    ClosePopups();
    popups->Show<AltInsufficientFundsPopup>(AddMode::ShowAndRemove, {}, int64_t(1500), Callback<>());
    m_game.Wait("AltInsufficientFundsPopup/Missing", "*1,500 more for this table.");
    m_game.Run(1);
    m_game.Screenshot("other-form");
    m_game.Click("AltInsufficientFundsPopup/Buy[Only $1.99]");
    m_game.Wait("TestStoreDialog/Price", "$1.99");
}

TEST_F(Store, TheDeckOfAPackageKeepsItsPictureWhenABonusIsClaimed)
{
    Start();
    // The answer to the claim updates the user while the store's packages are in memory. Waiting
    // for the coins makes sure that it has been applied before the deck is examined.
    BonusController::Instance()->ClaimBonus({.type = Bonus::BonusTypes::Hourly}, {});
    m_game.WaitUntil([] { return ModelManager::Instance()->user->GetCoins() > startingCoins; }, "the bonus");
    const auto& decks = ModelManager::Instance()->cashier->cashierPackages.at(3)->goodsList->decks;
    ASSERT_EQ(decks.size(), 1u);
    EXPECT_NE(decks[0].goodsViewAddr, "");
}

TEST_F(Store, NothingElseIsOfferedToWhoeverHasJustPaid)
{
    StartInLobby({.level = 12, .gems = 5, .campaigns = {"everyday", "gem-swap"}});
    ClosePopups();
    // Offers may be held back for a while after a sign-in. Once that time is over, only the
    // purchase itself can be the reason that none appears at the end.
    m_game.Run(150); // the pause after what a sign-in may bring
    Choose(2);
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("GoodsReceivedPopup");
    m_game.Run(3);
    m_game.Key(Key::Back);
    m_game.WaitGone("GoodsReceivedPopup");
    m_game.Run(3);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
}

TEST_F(Store, TheLoginThatBringsAPurchaseComesBeforeFurtherOffers)
{
    StartInLobby({.level = 18, .gems = 2, .features = {"bingo"}, .campaigns = {"gem-swap"}});
    // The faults are used in this order. The first request is handled by the server but its answer
    // is lost; the repeated one is refused with 802. The gems can then reach the client only
    // through a new login, and no offer may get in before it: 2 + 300 = 302.
    m_server.Inject({.where = purchasePath, .cutAfter = true});
    m_server.Inject({.where = purchasePath, .reply = R"({"purchase": {"sts": "F", "eNr": 802}})"});
    m_game.Click("BuyGems");
    m_game.Click("CashierItem3/Button");
    m_game.Click("TestStoreDialog/Buy");
    m_game.Click("MessagePopup/OK");
    m_game.Wait("Header/GemBox/CoinsText", "302");
}

TEST_F(Store, SwitchesBetweenCoinsAndGems)
{
    Start();
    m_game.Click("BuyGems");
    m_game.Wait("CashierItem3/GV_Placeholder", "×300");
    EXPECT_EQ(m_game.Text("CashierItem3/CostText"), "$4.99");
    m_game.Run(1);
    m_game.Screenshot("gems");
    m_game.Click("CoinStore");
    m_game.Wait("CashierItem3/CoinsAmount", "150,000");
    m_game.Click("GemStore");
    m_game.Wait("CashierItem3/GV_Placeholder", "×300");
    // Going to the coins and back must reuse the item or empty it first. A second list of goods
    // would lie on top of the first without changing the text.
    EXPECT_EQ(m_game.Count("CashierItem3/GoodsList"), 1);
    const int64_t gems = Account().gems;
    m_game.Click("CashierItem3/Button");
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("GoodsReceivedPopup");
    EXPECT_EQ(Account().gems, gems + 300);
    EXPECT_EQ(ModelManager::Instance()->user->GetGemBalance(), gems + 300);

    m_game.Wait("CometOverlay/Comet");
    // Closes the receipt while the gems are still flying. The header must nevertheless end at the
    // full amount, the 50 from the start plus 300.
    m_game.Key(Key::Back);
    m_game.WaitGone("GoodsReceivedPopup", 1);
    m_game.Run(3);
    EXPECT_EQ(m_game.Text("Header/GemBox/CoinsText"), "350") << "the receipt was closed while the gems flew";
}

TEST_F(Store, ShowsCoinsIfTheServerSellsNoGems)
{
    Start();
    // Takes the gems out of the client's model after the sign-in. The button for gems must then
    // lead to the coins, and the tab that would switch to gems must be hidden.
    common::IMSController::Instance()->GetMiniGamePoZone()->dynamicContent.content.clear();
    m_game.Click("BuyGems");
    m_game.Wait("CashierItem3/CoinsAmount", "150,000");
    EXPECT_FALSE(m_game.IsVisible("GemStore"));
}

// Declining by the platform and cancelling by the player are told apart. The decline does not
// count towards the three cancellations, after the third of which the test asks for help instead.
// All four end the purchase, so "p2 " appears four times.
TEST_F(Store, ACancelledPurchaseCanBeCompletedUntilTheThirdTime)
{
    Start();
    Choose(2);
    m_game.Click("TestStoreDialog/Decline");
    m_game.Wait("PurchaseFailedPopup", "*did not go through*");
    m_game.Click("PurchaseFailedPopup/TryAgain");
    for (int time = 1; time <= 2; ++time) {
        m_game.Wait("TestStoreDialog/Cancel");
        m_game.Key(Key::Back); // cancels the dialog, and not the popup behind it
        m_game.Wait("PurchaseFailedPopup", "Not bought");
        m_game.Run(1);
        m_game.Screenshot("cancelled");
        m_game.Click("PurchaseFailedPopup/CompletePurchase");
    }
    m_game.Click("TestStoreDialog/Cancel");
    m_game.Click("PurchaseFailedPopup/Help");
    EXPECT_TRUE(m_game.OpenedAddresses().back().starts_with(m_server.Deployment()["helpUrl"].Text() + "?"));
    m_game.Click("PurchaseFailedPopup/OK");
    m_game.Click("IMSCashierPopup/CloseButton");
    EXPECT_EQ(m_events, "p2 p2 p2 p2 ");
    // None of the attempts was paid, so a new start must find nothing to recover.
    Restart();
    ExpectCredited(0);
}

TEST_F(Store, WhoeverHasPaidReadsWhatHappensToThePurchase)
{
    Start();
    // The answer takes long enough for the player to see the notice, leave it and press another
    // package. That second press is canceled at once as "p3 ", while the first purchase still
    // completes.
    m_server.Inject({.where = purchasePath, .delay = 20s});
    Choose(2);
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("WaitingNotice/Text", "*on its way*");
    Save("waiting", 0);
    m_game.Click("WaitingNotice/Leave");
    m_game.Wait("MessagePopup/Message", "*on its way*");
    Save("left");
    m_game.Click("MessagePopup/OK");
    m_game.Click("BuyCoins");
    m_game.Click("CashierItem3/Button"); // The store sells one thing at a time.
    m_game.Wait("MessagePopup/Message", "*on its way*");
    m_game.Wait("GoodsReceivedPopup");
    EXPECT_EQ(Coins(), startingCoins + secondPackage);
    EXPECT_EQ(m_events, "p3 completed ");
}

TEST_F(Store, WhoeverPaysAfterASignInElsewhereReadsOfThatAndGetsTheGoodsAfterwards)
{
    Start();
    // In the first round the purchase request itself discovers that the session has ended. In the
    // second another request does so while the dialog is open, and the popup that is already up
    // must add the news of the payment.
    for (const bool isNoticedFirst : {false, true}) {
        Choose(2);
        m_server.EndSessions();
        if (isNoticedFirst) {
            common::CommManager::Instance()->SendRequest(
                cardGames::ContestCommands::GetContestAwards().request);
            m_game.Wait("DisconnectPopup/Message", "*another device*");
        }
        m_game.Click("TestStoreDialog/Buy");
        m_game.Wait("DisconnectPopup/Message", "*another device*Your purchase is paid*");
        Save(isNoticedFirst ? "paid-afterwards" : "paid-before", 3);
        m_game.Click("DisconnectPopup/[Reconnect]");
        m_game.Click("GoodsReceivedPopup/OK", 20);
        m_game.Run(2);
        EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
    }
    EXPECT_EQ(Coins(), startingCoins + 2 * secondPackage);
    // Each round first cancels the purchase, when the connection is lost, and completes it after
    // the reconnect.
    EXPECT_EQ(m_events, "p2 completed p2 completed ");
}

TEST_F(Store, NobodyIsPromisedThePurchaseOfAnotherPlayer)
{
    StartInLobby({.level = 19, .coins = startingCoins, .testAccounts = true});
    const int other = m_server.CreateAccount("another device", {.level = 19, .coins = 4321});
    // Ties the second account to the identity that the Google button signs in with, so pressing it
    // changes the player instead of linking the current one.
    m_server.Change(other, [](server::Player& account) {
        account.identities.push_back("eUy3:" + engine::device::StandInId("Google_user_id.txt"));
    });
    ClosePopups();
    // Keeps the purchase unfinished for the rest of the test. It still belongs to the first player
    // when the second one loses the session, so the popup must not speak of it.
    m_server.Inject({.where = purchasePath, .times = 99, .status = 503});
    Choose(2);
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("PurchaseFailedPopup");
    ClosePopups();
    m_game.Click("SocialButtons/Google");
    m_game.Click("MessagePopup/OK"); // "You are now playing as ..."
    m_game.Wait("Header/CoinsText", "4,321");
    m_server.EndSessions();
    common::CommManager::Instance()->SendRequest(cardGames::ContestCommands::GetContestAwards().request);
    m_game.Wait("DisconnectPopup");
    EXPECT_EQ(m_game.Text("DisconnectPopup/Message").find("purchase"), std::string::npos);
}

TEST_F(Store, AReceiptIsReadAfterASignInElsewhereWhetherItHadOpenedOrNot)
{
    Start();
    for (const bool hasOpened : {false, true}) {
        // With 6 seconds under way the receipt has not opened when the session ends one second
        // later. It falls due during the 8 seconds behind the disconnect popup and must wait there
        // until the reconnect.
        m_server.Inject({.where = purchasePath, .travel = hasOpened ? 0s : 6s});
        Choose(2);
        m_game.Click("TestStoreDialog/Buy");
        if (hasOpened)
            m_game.Wait("GoodsReceivedPopup");
        m_game.Run(1);
        m_server.EndSessions();
        common::CommManager::Instance()->SendRequest(cardGames::ContestCommands::GetContestAwards().request);
        m_game.Wait("DisconnectPopup");
        m_game.Run(8);
        m_game.Click("DisconnectPopup/[Reconnect]");
        m_game.Click("GoodsReceivedPopup/OK", 20);
        m_game.Run(2);
        // The rounds share one account: after the first it holds one package, after the second
        // two. A receipt that had already opened must not be credited again on reconnecting.
        EXPECT_EQ(Coins(), startingCoins + (hasOpened ? 2 : 1) * secondPackage);
    }
}

TEST_F(Store, TheSpinnerRestsWhileTheDialogCoversItHoweverLongThePaymentTakes)
{
    Start();
    // The delay keeps the request open long enough for the spinner to be seen after the dialog has
    // closed.
    m_server.Inject({.where = purchasePath, .delay = 3s});
    Choose(2);
    EXPECT_FALSE(m_game.IsVisible("Waiting/Spinner"));
    m_game.Run(40);
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("Waiting/Spinner");
}

TEST_F(Store, AReceiptReplacesTheNoticeOfALatePayment)
{
    StartInLobby({.campaigns = {"starter-purse"}});
    m_game.Click("StarterPurse/ActionButton");
    // Longer than the roughly 300 seconds after which the cashier stops waiting for the platform.
    // The dialog is still open, so the payment comes when the game has already given the purchase
    // up.
    m_game.Run(310);
    m_game.Click("TestStoreDialog/Buy");
    m_game.Click("GoodsReceivedPopup/OK");
    m_game.WaitGone("GoodsReceivedPopup");
    m_game.Run(1);
    EXPECT_FALSE(m_game.IsVisible("MessagePopup"));
}

TEST_F(Store, APaymentThatIsCancelledLateIsNotOnItsWay)
{
    Start();
    Choose(2);
    // The wait also runs past the point at which the cashier lets go. Since the player then
    // cancels, closing the popup must not bring a message about a purchase on its way.
    m_game.Run(310);
    m_game.Click("TestStoreDialog/Cancel");
    m_game.Wait("PurchaseFailedPopup", "Not bought");
    m_game.Run(1);
    m_game.Screenshot("cancelled");
    m_game.Click("PurchaseFailedPopup/CloseButton");
    m_game.Run(1);
    EXPECT_FALSE(m_game.IsVisible("MessagePopup"));
}

TEST_F(Store, SupportIsNamedAfterSeveralAttemptsAndTheReceiptReplacesItsNumber)
{
    Start();
    const Json refusal = Json::Object({{"purchase", server::Refusal(server::Refused::CannotSave)}});
    int64_t bought = 0;
    // The refusals outlast both the first run and the restart. The game must stay quiet for the
    // first 10 seconds after the restart and name the number only later, and the receipt must take
    // the place of that question whether or not it was answered.
    for (const bool asksSupport : {false, true}) {
        m_server.Inject({.where = purchasePath, .times = 99, .reply = refusal.Write()});
        Choose(2);
        m_game.Click("TestStoreDialog/Buy");
        m_game.Wait("PurchaseFailedPopup");
        Restart();
        m_game.Run(10);
        EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
        m_game.Wait("QuestionPopup", "An earlier purchase has not arrived yet*", 60);
        Save("number");
        if (asksSupport)
            m_game.Click("QuestionPopup/[Ask support]");
        m_server.ClearFaults();
        m_game.Wait("GoodsReceivedPopup", 60);
        m_game.Key(Key::Back);
        m_game.Run(3);
        EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
        // Only the second round presses the button for support, and it may open one address, not
        // one for every failed attempt.
        EXPECT_EQ(m_game.OpenedAddresses().size(), asksSupport ? 1U : 0U);
        ExpectCredited(bought += secondPackage);
    }
}

TEST_F(Store, APendingPurchaseCompletesAfterTheNextStart)
{
    Start();
    Choose(2);
    m_game.Click("TestStoreDialog/LeavePending");
    m_game.Wait("PurchaseFailedPopup", "On its way");
    // A pending payment must not be credited during this run, however long the player stays. The
    // test store releases it only after the next start.
    m_game.Run(30);
    m_game.Screenshot("pending");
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
    const int64_t coinsForDouble = server::ReadData("levels.json")["coinsForDouble"].Long(); // its outfit
    Start();
    // Each round kills the game one step later, from directly after the payment up to four steps,
    // so the kill falls at different points between saving, sending and confirming.
    for (int frames = 0; frames <= 4; ++frames) {
        ClosePopups();
        Choose(3);
        m_game.Press(m_game.PointOn("TestStoreDialog/Buy"));
        m_game.Release();
        m_game.Run(frames * Clock::step);
        Restart();
        // The first purchase brings the outfit, and each later one pays coins in its place. In the
        // round with frames = 2, three packages are paid: 3 × 150,000 plus 2 × coinsForDouble,
        // with 2 vouchers each, so 6.
        ExpectCredited(150'000 * (frames + 1) + coinsForDouble * frames);
        EXPECT_EQ(Vouchers(), 2 * (frames + 1)) << "killed after " << frames << " frames";
    }
}

TEST_F(Store, AFailedRequestIsRepeatedInThisRunOrTheNext)
{
    Start();
    // Four ways for a request to fail: an error status, a cut connection, an answer that does not
    // come in time, and a refusal with a number that does not settle the purchase. None of them
    // may make the client drop it.
    const server::Fault faults[] = {
        {.where = purchasePath, .status = 503},
        {.where = purchasePath, .cut = true},
        {.where = purchasePath, .delay = 1h},
        {.where = purchasePath, .reply = R"({"purchase": {"sts": "F", "eNr": 1}})"}};
    int64_t bought = 0;
    for (const bool restarts : {false, true}) {
        for (server::Fault fault : faults) {
            // The loop works on a copy, since the array is constant. 99 is more than the attempts
            // made here, so every one fails until the faults are cleared.
            fault.times = 99;
            m_server.Inject(fault);
            ClosePopups();
            Choose(2);
            m_game.Click("TestStoreDialog/Buy");
            m_game.Wait("PurchaseFailedPopup", "*not complete yet*", 120);
            // Nothing may be credited while the requests fail. The amount is the sum of the
            // earlier rounds, which share this account.
            EXPECT_EQ(Account().coins, startingCoins + bought);
            m_game.Click("PurchaseFailedPopup/OK");
            m_server.ClearFaults();
            if (restarts)
                Restart();
            ExpectCredited(bought += secondPackage);
        }
    }
}

TEST_F(Store, ALoginBringsAPurchaseWhoseAnswerWasLostIfTheServerDoesNotRepeatIt)
{
    Start();
    int64_t bought = 0;
    // After the third lost answer, the player reads first that it isn't complete. Servers use either number.
    for (const auto& [lostAnswers, number] : {std::pair(1, 802), std::pair(1, 10101), std::pair(3, 10101)}) {
        SCOPED_TRACE(lostAnswers);
        const Json refusal = Json::Object({{"purchase", Json::Object({{"sts", "F"}, {"eNr", number}})}});
        // The lost answers come first: the server has credited the purchase, but the client does
        // not know. From then on every repetition is refused, which leaves the login as the only
        // way for the goods to reach the client.
        m_server.Inject({.where = purchasePath, .times = lostAnswers, .cutAfter = true});
        m_server.Inject({.where = purchasePath, .times = 99, .reply = refusal.Write()});
        Choose(2);
        m_game.Click("TestStoreDialog/Buy");
        if (lostAnswers == 3)
            m_game.Wait("PurchaseFailedPopup");
        m_game.Wait("MessagePopup/[*on its way*]");
        Save(Format("lost-{0}", lostAnswers));
        m_game.Click("MessagePopup/OK"); // which has closed the store, or the login would wait
        bought += secondPackage;
        m_game.Run(5); // for the login that tells what the player owns
        EXPECT_FALSE(m_game.IsVisible("PurchaseFailedPopup"));
        ClosePopups();
        ExpectCredited(bought);
        m_server.ClearFaults();
    }
}

TEST_F(Store, AReceiptCountsOnceAndAForgedOneNotAtAll)
{
    Start();
    Choose(3);
    m_game.Click("TestStoreDialog/LeavePending");
    // A copy of the file's content taken while the purchase is pending. The restart below confirms
    // it and removes the entry, and the copy is used to put it back.
    const Json genuine = Unconfirmed();
    Restart();
    ExpectCredited(150'000);

    // The transaction number is changed and the receipt is left as it was, so the two no longer
    // match. The genuine entry goes back beside it unchanged.
    const Json forged = Json(genuine[0]).Set("transaction", "forged");
    engine::data::WriteFile(TestStore::pendingFile, Json(genuine).Add(forged).Write());
    Restart();
    m_game.Run(60);
    EXPECT_EQ(Account().coins, startingCoins + 150'000);
    EXPECT_EQ(Vouchers(), 2);
    // The genuine entry is confirmed again without being credited, and the other stays on file.
    // ExpectCredited would not fit here, because it waits for an empty file.
    ASSERT_EQ(Unconfirmed().Count(), 1u);
    EXPECT_EQ(Unconfirmed()[0]["transaction"].Text(), "forged");
}

TEST_F(Store, APurchaseWithoutAKnownPackageIsCreditedByItsProduct)
{
    Start();
    Choose(2);
    m_game.Click("TestStoreDialog/LeavePending");
    // Removes the note that tells which package the product was bought as. After the restart only
    // the product id is left to find the goods by.
    engine::data::Preferences::Instance().Delete("1001_PurchaseDataExtId" +
                                                 Unconfirmed()[0]["product"].Text());
    Restart(Exit::Quit);
    ExpectCredited(secondPackage);
}

TEST_F(Store, AnUnfinishedPurchaseWaitsForThePlayerWhoHasPaid)
{
    constexpr int64_t othersCoins = 4321;
    StartInLobby({.level = 19, .coins = startingCoins, .testAccounts = true});
    const int other = m_server.CreateAccount("another device", {.level = 19, .coins = othersCoins});
    m_server.Change(other, [](server::Player& account) {
        account.identities.push_back("eUy3:" + engine::device::StandInId("Google_user_id.txt"));
    });

    // The first case fails outright, the second runs into the time limit twice, and in the third
    // the answer is due after 20 seconds, later than the 10 that pass before the sign-in begins.
    // Each case is a list because all of its faults are injected together.
    const std::vector<server::Fault> cases[] = {
        {{.where = purchasePath, .times = 99, .status = 503}},
        // After the sign-in comes another attempt, or the answer to the first one.
        {{.where = purchasePath, .times = 2, .delay = 1h}},
        {{.where = purchasePath, .delay = 20s}},
    };
    int64_t bought = 0;
    for (const auto& faults : cases) {
        // The distance from the start of the array gives the index of the case, which names it in
        // a failure.
        SCOPED_TRACE(&faults - cases);
        ClosePopups();
        for (const server::Fault& fault : faults)
            m_server.Inject(fault);
        Choose(2);
        m_game.Click("TestStoreDialog/Buy");
        m_game.Run(10);
        if (m_game.IsVisible("WaitingNotice"))
            m_game.Click("WaitingNotice/Leave");
        ClosePopups();
        m_game.Click("SocialButtons/Google");
        m_game.Click("MessagePopup/OK"); // "You are now playing as ..."
        m_game.Wait("Header/CoinsText", "4,321");
        m_server.ClearFaults();
        // The server would accept the purchase now. The wait lets any repetition happen, and the
        // balance of the second player must not move, neither here nor after the restart.
        m_game.Run(70);
        EXPECT_EQ(Coins(), othersCoins);
        Restart(Exit::Quit);
        m_game.Run(20);
        EXPECT_EQ(Coins(), othersCoins);
        EXPECT_EQ(m_server.Account(other).coins, othersCoins);

        ClosePopups();
        m_game.Click("OpenMenu");
        m_game.Click("Entries/Settings");
        m_game.Click("GoogleRow/Google");
        m_game.Click("QuestionPopup/Yes");
        // Unlinking Google in the settings brings the first player back. The balance may be
        // compared only after that, because ExpectCredited reads whoever is signed in.
        m_game.WaitUntil([] { return ModelManager::Instance()->user->userId == app::Driver::playerId; },
                         "the first player");
        ExpectCredited(bought += secondPackage);
    }
}

TEST_F(Store, ASecondPackageIsRefusedHoweverLongTheFirstTakes)
{
    Start();
    Choose(2);
    m_game.Run(40);
    // Called directly, since the dialog covers the store's buttons. The second package is canceled
    // at once and must leave the first dialog and its lock untouched, even after 40 seconds.
    CashierController::Instance()->BuyPackage({"p5"}, {}, false, AddMode::ShowAndRemove);
    EXPECT_EQ(m_events, "p5 ");
    m_game.Click("TestStoreDialog/Cancel");
    m_game.Click("PurchaseFailedPopup/CompletePurchase");
    m_game.Click("TestStoreDialog/Buy");
    ExpectCredited(secondPackage);
    EXPECT_EQ(m_events, "p5 p2 completed ");
}

TEST_F(Store, APlatformThatStaysSilentReleasesTheLockAndLosesNothing)
{
    Start();
    Choose(2);
    // The cashier gives up after about 300 seconds, cancels the purchase and releases the lock.
    // The dialog is still there, and a payment made in it now must be credited like any other.
    m_game.Skip(301);
    m_game.Run(2);
    EXPECT_EQ(m_events, "p2 ");
    EXPECT_FALSE(CashierController::Instance()->IsPurchaseLocked());
    m_game.Click("TestStoreDialog/Buy");
    ExpectCredited(secondPackage);
}

TEST_F(Store, ABannedPlayerAndAnUnknownPackageGetNoDialog)
{
    Start();
    m_game.ExpectError("No product of the store is known for the package");
    // An unknown package fails with a popup and an error in the log, which the test has to
    // announce beforehand. Both this call and the one for the banned player must raise the
    // canceled event, or their callers would go on waiting.
    CashierController::Instance()->BuyPackage({"p99"}, {}, true, AddMode::ShowAndRemove);
    m_game.Click("PurchaseFailedPopup/CloseButton");
    m_game.Run(1);
    ModelManager::Instance()->user->accountStatus = CommonUser::AccountStatus::BanFromVideoAndPurchase;
    CashierController::Instance()->BuyPackage({"p1"}, {}, true, AddMode::ShowAndRemove);
    m_game.Wait("BanUserPopup");
    EXPECT_FALSE(m_game.IsVisible("TestStoreDialog"));
    EXPECT_EQ(m_events, "p99 p1 ");
}

TEST_F(Store, ADownloadedLookIsWaitedForIfItIsSlowAndNotNeededIfItIsMissing)
{
    Start();
    m_game.IgnoreErrors("harvest.bundle");
    ModelManager::Instance()->cashier->customBundlePath = "Store/harvest.bundle";
    const auto path = "/content/Store/harvest.bundle";
    // The missing file must not keep the store from selling: it opens with its built-in look. The
    // next opening has to ask for the file again, or the slow answer injected further down would
    // go unnoticed.
    m_server.Inject({.where = path, .status = 404});
    m_game.Click("BuyCoins");
    m_game.Wait("IMSCashierPopup/Title", "Store");
    m_game.Wait("CashierItem2/CostText", "$1.99");
    m_game.Click("IMSCashierPopup/CloseButton");
    m_game.WaitGone("IMSCashierPopup");

    m_server.Inject({.where = path, .delay = 8s});
    m_game.Click("BuyCoins");
    m_game.Wait("IMSCashierPopup/Title", "Harvest Market", 10);
    m_game.Click("CashierItem2/Button");
    m_game.Click("TestStoreDialog/Buy");
    ExpectCredited(secondPackage);
}

TEST_F(Store, ARibbonTellsTheBonusOfEachPackageThatHasOne)
{
    Start();
    const auto& packages = ModelManager::Instance()->cashier->cashierPackages;
    // Changes the packages in the model before the page is built. 40 must appear in the ribbon and
    // 0 must hide it. The gems take their bonuses from elsewhere, so their ribbons are not
    // affected by this.
    packages[0]->bonus = 40;
    packages[1]->bonus = 0;
    m_game.Click("BuyCoins");
    m_game.Wait("CashierItem1/BonusBG", "40% more");
    EXPECT_FALSE(m_game.IsVisible("CashierItem2/BonusBG"));
    m_game.Click("GemStore");
    m_game.Wait("CashierItem2/BonusBG", "9% more");
    EXPECT_FALSE(m_game.IsVisible("CashierItem1/BonusBG"));
}

TEST_F(Store, ContentOfTheFirstLayoutShowsAndSellsItsPackages)
{
    // The first two items have their panels directly below them, and the third has them in "Panels".
    const std::string price =
        R"(<label name="PriceText"/><object name="BonusBG"><label name="BonusText"/></object>
        <button name="Button" at="0 -200" size="200 80"/>)";
    const std::string coins =
        R"(<label name="CoinsAmount"/><object name="WasLine"><label name="WasText"/></object>)";
    // {0} stands for the price block and {1} for the coins block of each item. Several panels
    // begin inactive or are of no use for the package, so the page has to choose the right one and
    // switch the others off.
    const std::string content = Format(
        R"(<object name="OldStore"><object name="Version"><object name="1"/></object><label name="LevelGroupText"/>
        <object name="ItemsHolder"><object name="CashierItem1" at="-400 0">{0}<object name="CoinsPanel">{1}</object></object>
        <object name="CashierItem2">{0}<object name="CoinsPanel" active="false">{1}</object>
            <object name="VoucherPanel"/></object>
        <object name="CashierItem3" at="400 0">{0}<object name="Panels"><object name="Coins"/>
            <object name="Coins_Voucher_Item" active="false">{1}<label name="VoucherValueText"/>
                <label name="VoucherQuantityText"/></object></object></object></object></object>)",
        price, coins);
    Start();
    ModelManager::Instance()->cashier->customBundlePath = "Store/old.bundle";
    m_server.Inject({.where = "/content/Store/old.bundle", .reply = MakeZip({{"Content.xml", content}})});
    m_game.Click("BuyCoins");
    m_game.Wait("OldStore");
    m_game.Run(1);
    EXPECT_EQ(m_game.Text("CashierItem1"), "$0.99\n20,000");
    EXPECT_EQ(m_game.Text("CashierItem2"), "$1.99\n24%\n50,000\nwas 40,323");
    // Read from top to bottom: price, bonus, coins, the amount without the bonus (150,000 / 1.48 =
    // 101,351), and then the value and the number of the vouchers.
    EXPECT_EQ(m_game.Text("CashierItem3"), "$4.99\n48%\n150,000\nwas 101,351\n500\n2");
    EXPECT_EQ(m_game.Text("LevelGroupText"), "Levels 1-19");
    EXPECT_FALSE(m_game.IsVisible("VoucherPanel") || m_game.IsVisible("Panels/Coins"));
    m_game.Click("CashierItem3/Button");
    m_game.Click("TestStoreDialog/Buy");
    ExpectCredited(150'000);
}

TEST_F(Store, RefreshesItselfWhenItsTimeIsUpAndRetriesAfterAFailure)
{
    Start();
    ModelManager::Instance()->cashier->intervalTimer = 300;
    PurchaseController::Instance()->UpdatePurchaser();
    // Accepts 310 to 354 seconds for an interval of 300, since the refresh is put off by a varying
    // amount. Each of these still reads as five minutes and some seconds, and the 360 seconds
    // skipped below go past the latest of them.
    EXPECT_NEAR(PurchaseController::Instance()->TimeUntilUpdate(), 332, 22);
    m_game.Click("BuyCoins");
    m_game.Wait("BP_Timer/TimerText", "00:05:*");

    // The three failures are used up first, and the new store answers the request after them. The
    // player who has the page open is told of the failure and then sees the single package.
    m_server.Inject({.where = "/api/ims", .times = 3, .status = 503});
    m_server.Inject(
        {.where = "/api/ims", .reply = R"({"ims": {"sts": "S", "ims": {"bPe": {"ver": "2", "pks": [
        {"pId": "new", "cot": "2.99", "aSd": "a_b_c", "gLt": [{"gTe": "C", "quy": 777}]}]}}}})"});
    m_game.Skip(360);
    m_game.Wait("MessagePopup", "*does not answer*");
    m_game.Click("MessagePopup/OK");
    m_game.Wait("CashierItem1/CoinsAmount", "777");
    EXPECT_FALSE(m_game.IsVisible("CashierItem2"));
    m_game.Click("CashierItem1/Button");
    m_game.Wait("TestStoreDialog/Price", "$2.99");
    while (PopupManager::Instance()->IsPopupShown()) {
        m_game.Key(Key::Back);
        m_game.Run(1);
    }

    // The gems stay in sight.
    m_game.Click("BuyGems");
    const std::string gems = m_game.Text("IMSCashierPopup/ItemsHolder");
    PurchaseController::Instance()->OnStoreRefreshed.Raise();
    m_game.Run(2);
    EXPECT_EQ(m_game.Text("IMSCashierPopup/ItemsHolder"), gems);
    m_game.Key(Key::Back);
    m_game.WaitGone("IMSCashierPopup");

    // Nobody who isn't in the store hears of it.
    ModelManager::Instance()->cashier->intervalTimer = 300;
    PurchaseController::Instance()->UpdatePurchaser();
    m_server.Inject({.where = "/api/ims", .times = 3, .status = 503});
    // Empties the list of requests, so that the count at the end covers only this part.
    m_server.TakeReceived();
    m_game.Skip(360);
    m_game.Run(10);
    EXPECT_EQ(PurchaseController::Instance()->TimeUntilUpdate(), 0)
        << "The next attempt is no time to promise.";
    m_game.Run(60);
    EXPECT_FALSE(m_game.IsVisible("MessagePopup"));
    const auto requests = m_server.TakeReceived();
    // Three failed attempts and at least one more, which shows that the game went on trying
    // without a message.
    EXPECT_GE(std::ranges::count(requests, "/api/ims", &server::LocalServer::Received::path), 4);
}

TEST_F(Store, SellsAlsoIfItCameAfterTheLogin)
{
    const auto leaveOut = ChangeReply([](Json& login) { login.Set("ims", Json::Object()); });
    // Must be in place before Start, which signs in. The login then carries no store, and the one
    // that is parsed afterwards has a single package, found at position 1 although its id is p2.
    m_server.Inject({.where = "/api/login", .change = leaveOut});
    m_game.IgnoreErrors("has brought no store");
    Start();
    IMSController::Instance()->ParseIMSData(Json::Parse(R"({"bPe": {"pks": [{"pId": "p2", "cot": "1.99",
        "aSd": "com.vantrellgames.marrowfell.1.99_coins_2", "gLt": [{"gTe": "C", "quy": 777}]}]}})"),
                                            true);
    Choose(1);
}

TEST_F(Store, SellsWhatItShowsAtThePriceThatItShowsAlsoWhenANewStoreArrives)
{
    Start();
    // Puts a store with one package in the place of the current one. The price also goes into the
    // product id, so a new price means another product. Doubled braces are literal ones for
    // Format.
    const auto arrive = [](const char* price, int coins = 777) {
        const std::string store = Format(R"({{"bPe": {{"ver": "2", "pks": [{{"pId": "p2", "cot": "{0}",
            "aSd": "com.vantrellgames.marrowfell.{0}_coins_2", "gLt": [{{"gTe": "C", "quy": {1}}}]}}]}}}})",
                                         price, coins);
        IMSController::Instance()->ParseIMSData(Json::Parse(store), true);
    };
    m_game.Click("BuyCoins");
    m_game.Wait("CashierItem2/CostText", "$1.99");
    arrive("2.99");
    // The new store has one package, so p2 moves from the second position to the first.
    m_game.Click("CashierItem1/Button[$2.99]");
    m_game.Wait("TestStoreDialog/Price", "$2.99");
    arrive("1.49");
    m_game.Click("TestStoreDialog/Cancel");
    m_game.Click("PurchaseFailedPopup/OK");
    m_game.Wait("CashierItem1/CostText", "$1.49");
    // Only the coins differ this time. The page must be drawn anew even when the price and the
    // product are the same.
    arrive("1.49", 888);
    m_game.Wait("CashierItem1/CoinsAmount", "888");
    m_game.Run(1);
    m_game.Click("IMSCashierPopup/CloseButton");
    // Arrives while the page is closing, when a refresh could open it again.
    arrive("2.99");
    m_game.WaitGone("IMSCashierPopup");
    m_game.Run(1);
    EXPECT_FALSE(m_game.IsVisible("IMSCashierPopup")) << "it has opened again";

    CardGamesPopupManager::Instance()->Show<InsufficientFundsPopup>(AddMode::ShowAndRemove, {}, int64_t(100));
    m_game.Wait("InsufficientFundsPopup", "*$2.99*");
    // The popup does not follow the new store, so its button must sell at the price that is still
    // written on it.
    arrive("3.99");
    m_game.Click("InsufficientFundsPopup/Buy");
    m_game.Wait("TestStoreDialog/Price", "$2.99");
}

TEST_F(Store, APurchaseNamesTheStoreThatThePlayerHasSeenAlsoAfterARestart)
{
    Start();
    for (const bool isRestarted : {false, true}) {
        SCOPED_TRACE(isRestarted);
        ClosePopups();
        Choose(2);
        // A store with number 2 arrives after the package was pressed. In the second round the
        // login after the restart brings number 3 as well. The purchase must name neither.
        IMSController::Instance()->ParseIMSData(Json::Parse(R"({"bPe": {"ver": "2"}})"), true);
        m_server.TakeReceived();
        m_game.Click(isRestarted ? "TestStoreDialog/LeavePending" : "TestStoreDialog/Buy");
        if (isRestarted) {
            const auto renumber = ChangeReply([](Json& login) {
                login.Set("ims", Json(login["ims"]).Set("bPe", Json(login["ims"]["bPe"]).Set("ver", "3")));
            });
            m_server.Inject({.where = "/api/login", .change = renumber});
            m_game.Restart();
        }
        m_game.Wait("GoodsReceivedPopup");
        // The texts of all purchase requests are joined, so the comparison also fails if there is
        // none or more than one.
        std::string sent;
        for (const auto& request : m_server.TakeReceived())
            if (request.path == purchasePath)
                sent += request.body["pId"].Text() + " of store " + request.body["ver"].Text();
        EXPECT_EQ(sent, "p2 of store 1");
    }
}

TEST_F(Store, AnOfferSellsItsProductAlsoIfItsPackageIsKnownByAnotherOne)
{
    Start();
    // Names the package together with a product that differs from the store's own for p2, which
    // costs $1.99. The product given here decides the price.
    CashierController::Instance()->BuyPackage({"p2", "com.vantrellgames.marrowfell.2.49_coins_2"}, {}, true,
                                              AddMode::ShowAndRemove);
    m_game.Wait("TestStoreDialog/Price", "$2.49");
}

TEST_F(Store, AnotherPlayerIsNotOfferedTheLastOnesStore)
{
    StartInLobby({.level = 19, .testAccounts = true});
    const int other = m_server.CreateAccount("another device", {.level = 19, .coins = 4321});
    m_server.Change(other, [](server::Player& account) {
        account.identities.push_back("eUy3:" + engine::device::StandInId("Google_user_id.txt"));
    });
    m_game.IgnoreErrors("has brought no store");
    // Removes the store from the logins that follow, after the first player has already received
    // one. The page must then say that it is missing rather than show the packages left in memory.
    m_server.Inject({.where = "/api/login", .times = 9, .change = ChangeReply([](Json& login) {
                                                            login.Set("ims",
                                                                      Json(login["ims"]).Remove("bPe"));
                                                        })});
    m_game.Click("SocialButtons/Google");
    m_game.Click("MessagePopup/OK");
    m_game.Wait("Header/CoinsText", "4,321");
    m_game.Click("BuyCoins");
    m_game.Wait("IMSCashierPopup/Missing", "This page did not arrive.*");
}

TEST_F(Store, AnOfferFillsItsNodesAndClosesOnlyItselfWhenItExpires)
{
    Start();
    const auto zone = Zone(R"({"src": "Offers/welcome-back.bundle", "iBe": 1, "uLt": {"cot": 1, "max": 3},
        "dCt": {"cot": [{"gLt": [{"gTe": "C", "quy": 2500}, {"gTe": "G", "quy": 20}]}]}})");
    // 26 hours and 30 seconds from now. The timer goes on counting hours beyond 24, and the
    // seconds in the twenties allow for the time the popup takes to open.
    zone->viewLimit = std::make_shared<IMSViewLimit>(Clock::UnixSeconds() + 26 * 3600 + 30, "", true);
    const auto popups = CardGamesPopupManager::Instance();
    popups->Show<IMSBonusPopup>(AddMode::ShowAndRemove, {}, zone);
    m_game.Wait("TimerText", "26:00:2*");
    // One of three uses is spent, which leaves 2.
    EXPECT_EQ(m_game.Text("UseLimitText"), "2 left");
    EXPECT_EQ(m_game.Text("Coins_Goods_Small/CoinsAmount"), "2,500");
    m_game.Screenshot("bonus");

    popups->ShowMessagePopup("In front", AddMode::ShowAndKeepVisible);
    // The offer expires while a message lies in front of it. It must close itself and not the
    // topmost popup, so the message can still be clicked afterwards.
    zone->viewLimit->expires = Clock::UnixSeconds() + 2;
    m_game.Run(5);
    m_game.Click("MessagePopup/OK");
    m_game.WaitGone("IMSBonusPopup");
}

TEST_F(Store, VouchersOfAPackageShowOnTheirTablesUntilTheyExpire)
{
    Start(300'000);
    m_server.Grant(app::Driver::playerId,
                   Json::Parse(R"([{"gTe": "V", "vae": 250, "quy": 2, "tLt": 90, "vTe": "C"}])"));
    // The grant changes the account on the server, and the client learns of it with the next
    // login.
    Restart(Exit::Quit);
    ClosePopups();
    EXPECT_FALSE(m_game.IsVisible("Voucher/Value")) << "in the room of the player's level";
    rummy::LobbyMainPanelView::Instance()->SetInitialWorldView(1);
    m_game.Wait("Voucher/Value", "250");
    m_game.Run(1);
    m_game.Screenshot("voucher");
    // The vouchers last 90 seconds, part of which has passed already. Afterwards they must be gone
    // from the table and from the model, without another login.
    m_game.Run(90);
    EXPECT_FALSE(m_game.IsVisible("Voucher/Value"));
    EXPECT_EQ(Vouchers(), 0);
}

TEST_F(Store, VouchersPayForATableAndARematchThatThePlayerCannotAfford)
{
    constexpr int tableFor250 = 11;
    m_game.Start({.level = 19, .coins = 100, .isTester = true});
    m_server.Grant(app::Driver::playerId, Json::Parse(R"([{"gTe": "V", "vae": 250, "quy": 2, "vTe": "C"}])"));
    WaitForLobby();
    ClosePopups();
    ASSERT_EQ(Vouchers(), 2);
    GinPlayer player(m_game);
    // Joining uses the first voucher and the first rematch the second, so the loop expects 1 and
    // then 0 left while the 100 coins stay untouched on both sides.
    player.Join(tableFor250, {.firstMover = server::North});
    for (const int left : {1, 0}) {
        SCOPED_TRACE(left);
        while (player.WaitForTurn() == GinPlayer::Turn::PassOrTake)
            player.Pass();
        EXPECT_EQ(Vouchers(), left);
        EXPECT_EQ(Coins(), 100);
        EXPECT_EQ(Account().coins, 100);

        // Ends the round at once, so that the rematch can be offered without playing. The next
        // match is prepared before the click that starts it.
        rummy::GameController::Instance()->SendDebugEndRoundWithGapCommand(false, 30);
        m_server.PrepareMatch({.firstMover = server::North});
        m_game.Click("Controls/Rematch");
        // With no voucher left the rematch does not begin and the results stay. The player would
        // need 250 and has 100, hence the 150 in the popup.
        if (left > 0)
            m_game.WaitGone("Results");
    }
    m_game.Wait("InsufficientFundsPopup/Missing", "*150*");
}
