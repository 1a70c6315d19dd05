/*
 * Plays the popups in which marketing sells or gives something: purchase offers, exchanges, table
 * lists, a raffle, a wheel after a purchase, pictures and ads. An offer comes from a named
 * campaign, from an event given to Raise, or from a zone that a test builds and shows itself.
 * Payments pass through the store's dialog, and then the server's Account(), the client's Coins()
 * and the amounts on the screen have to agree. Faults and replaced bundles are set up before the
 * request they are meant for, and ClosePopups clears the screen between two steps, since popups
 * wait for one another.
 */
#include "cardGames/marketing/offers/IMSBonusPopup.h"
#include "cardGames/marketing/offers/IMSPOPopup.h"
#include "cardGames/marketing/offers/IMSTemplatePopup.h"
#include "cardGames/marketing/offers/RafflePOPopup.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/store/CashierController.h"
#include "common/base/FindDeepChild.h"
#include "common/comm/ServerNotices.h"
#include "common/marketing/IMSController.h"
#include "common/marketing/IMSModelParser.h"
#include "common/popups/PopupManager.h"
#include "common/services/StateController.h"
#include "common/store/TestStore.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/device/StreamedVideo.h"
#include "foundation/RequestSignature.h"
#include "foundation/Wording.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/startup/TableJoiner.h"
#include "server/Files.h"
#include "server/net/MakeZip.h"
#include "support/Scenario.h"

#include <regex>

using namespace rummy;
using namespace std::chrono_literals;
using Marketing = Scenario;
using AddMode = PopupManager::AddMode;

namespace {

constexpr int64_t startingCoins = 50'000;
// Equal to startingCoins by value alone. The wheel pays multiples of this amount, so tests on the
// wheel divide by it.
constexpr int64_t luckyPurse = 50'000;

// The client's own figure, while Account().coins is the server's. Tests compare the two to see
// that an answer has arrived and was booked.
int64_t Coins()
{
    return ModelManager::Instance()->user->GetCoins();
}

bool IsPopupShown()
{
    return PopupManager::Instance()->IsPopupShown();
}

void Raise(marketing::Event event)
{
    IMSController::Instance()->TriggerEvent(event, false);
}

// The record is emptied by each call. A test that counts in a loop thus finds the requests of the
// current round, and those of other paths are lost to later counts.
int CountRequests(server::LocalServer& server, std::string_view path)
{
    return int(std::ranges::count(server.TakeReceived(), path, &server::LocalServer::Received::path));
}

// Returns when the dialog was confirmed, which is before the server has answered. Callers wait for
// a receipt, a prize or a balance before they check anything.
void Pay(app::Driver& game, const app::Path& button)
{
    game.Click(button);
    game.Click("TestStoreDialog/Buy");
}

// Cancels in the store's dialog, and closes the message about it.
void CancelPayment(app::Driver& game)
{
    game.Click("TestStoreDialog/Cancel");
    game.Wait("PurchaseFailedPopup");
    game.Run(1);
    game.Key(engine::render::Key::Back);
    game.WaitGone("PurchaseFailedPopup");
}

void Look(app::Driver& game, const std::string& name)
{
    game.Run(1.5);
    game.Screenshot(name);
}

void ClosePopups(app::Driver& game)
{
    // Closing one popup can bring up the next in the queue, so this goes on until none comes
    // within the second. RemoveAllPopups by itself does not keep a receipt from being shown, hence
    // the Withdraw before it.
    while (IsPopupShown()) {
        PopupManager::Instance()->Withdraw(PopupManager::Instance()->GetOpenPopup()); // a receipt too
        PopupManager::Instance()->RemoveAllPopups();
        game.Run(1);
    }
}

MarketingData::ZonePointer Zone(const std::string& json)
{
    // Uses the client's own parser, so the text has the form that the server sends. The id is
    // "zone" for every call; NoOfferTrapsThePlayerWhateverIsDownloaded names it in its event.
    return IMSModelParser::ParseInteractionZone("zone", Json::Parse(json));
}

// The next download of the bundle brings this view in place of its content.
void Replace(server::LocalServer& server, const std::string& bundle, const std::string& view,
             const std::string& clip = "<clip/>")
{
    // Serves a single download, so a second one would get the real bundle again. The view can name
    // its animation as "Clip", after the file that is packed beside it.
    server.Inject({.where = "/content/Offers/" + bundle,
                   .reply = MakeZip({{"Content.xml", view}, {"Clip.xml", clip}})});
}

}

// --- purchase offers

TEST_F(Marketing, TooFewCoinsBringAnOfferWhoseUsesAreCounted)
{
    // One purchase of a limited offer: the label falls from "2 left" to "1 left", and the 175,000
    // coins of the third entry turn 10 into 175,010.
    StartInLobby({.coins = 10, .campaigns = {"top-up"}});
    TableJoiner::Instance()->ConnectToTable(RummyModelManager::Instance()->GetSingleRummyMatch("7"));
    m_game.Wait("TopUp/UseLimitText", "2 left");
    EXPECT_EQ(m_game.Text("Item_2/CostText"), "$1.99");
    Look(m_game, "offer");
    EXPECT_EQ(CountRequests(m_server, "/tracking/impressions"), 1);

    // Holding the button down for three seconds must count as one click. The single purchase
    // request below shows that it did not repeat.
    m_game.Press(m_game.PointOn("Item_3/Button"));
    m_game.Run(3);
    m_game.Release();
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("GoodsReceivedPopup");
    EXPECT_EQ(CountRequests(m_server, "/api/purchase"), 1);
    EXPECT_EQ(Account().coins, 175'010);
    EXPECT_EQ(Account().gems, 70);
    EXPECT_EQ(Coins(), 175'010);

    ClosePopups(m_game);
    // Raised by hand, because the player now has enough coins and a join would no longer bring the
    // offer.
    Raise(IMSController::InsufficientBalance);
    m_game.Wait("TopUp/UseLimitText", "1 left");
}

// The third entry brings 175,000 coins. With the 10 that the player has, that covers a table for
// 50,000, so the offer is shown. It doesn't cover 200,000, and selling it would leave the player
// short, so the usual popup appears and names the amount.
TEST_F(Marketing, AnOfferThatCoversNoTableLeavesThePlayerToTheStore)
{
    StartInLobby({.coins = 10, .campaigns = {"top-up"}});
    ServerNotices::Current().ShowInsufficientFunds(50'000);
    m_game.Wait("TopUp/Item_3");
    ClosePopups(m_game);
    ServerNotices::Current().ShowInsufficientFunds(200'000);
    m_game.Wait("InsufficientFundsPopup/Missing", "*200,000*");
}

TEST_F(Marketing, TheBackKeyClosesAnExplanationBeforeItsOffer)
{
    StartInLobby({.campaigns = {"top-up"}});
    Raise(IMSController::InsufficientBalance);
    m_game.Click("TopUp/Item_3/GoodsList");
    m_game.Wait("GoodsTooltip");
    Look(m_game, "explanation");
    m_game.Key(Key::Back);
    m_game.WaitGone("GoodsTooltip");
    // Gives the offer time to vanish in case the same key press had closed it as well. The second
    // press is the one that may do so.
    m_game.Run(1);
    EXPECT_TRUE(m_game.IsVisible("TopUp/Item_3"));
    m_game.Key(Key::Back);
    m_game.WaitGone("TopUp");
}

// An offer opened through OpenType::Action follows a tap, and a second tap could close it unseen.
// The Back key pressed as soon as the offer appears has no effect, and 1.5 seconds later the same
// key closes it.
TEST_F(Marketing, AnOfferThatAnActionHasOpenedIgnoresTheCloseButtonAtFirst)
{
    StartInLobby({.campaigns = {"top-up"}});
    PopupManager::Instance()->Show<IMSPOPopup>(AddMode::ShowAndRemove, {},
                                               IMSController::Instance()->FindIZoneById("top-up"),
                                               PopupManager::OpenType::Action);
    m_game.Wait("TopUp");
    m_game.Key(Key::Back);
    m_game.Run(1.5);
    EXPECT_TRUE(m_game.IsVisible("TopUp"));
    m_game.Key(Key::Back);
    m_game.WaitGone("TopUp", 1);
}

TEST_F(Marketing, AnExchangeTakesThePressedEntryAndOffersGemsForThoseThatCostTooMuch)
{
    // The prices are read from the campaign's own data, so a change of price there does not break
    // the test. Entries count from 0 and buttons from 1: Item_2 belongs to entries[1].
    const Json entries = server::ReadData("campaigns/gem-swap.json")["zones"]["gem-swap"]["dCt"]["cot"];
    const auto priceOf = [&](size_t entry) { return entries[entry]["cGLt"][0]["quy"].Int(); };
    const int left = priceOf(0); // pays the cheapest entry and no other
    // Enough for the second entry, with exactly the price of the first left over. The offer
    // therefore still opens the second time, while its third entry is out of reach.
    StartInLobby({.level = 20, .gems = priceOf(1) + left, .campaigns = {"gem-swap"}});
    Raise(IMSController::CloseCashier);
    m_game.Wait("ViewExchange");
    Look(m_game, "exchange");
    m_game.Click("Item_2/Button");
    m_game.Wait("GoodsReceivedPopup");
    EXPECT_EQ(Account().gems, left);
    EXPECT_EQ(Account().goods[0]["vae"].Int(), 1000);
    EXPECT_EQ(Account().goods[0]["quy"].Int(), 5);

    ClosePopups(m_game);
    Raise(IMSController::CloseCashier);
    // Too dear for the gems that are left, so the exchange gives way to a page that sells gems and
    // still names the price and the goods the player was after.
    m_game.Click("ViewExchange/Item_3/Button");
    m_game.Wait("GemBalance", std::to_string(left));
    m_game.Wait("ExchangeCostText", Format("You need*{0}", priceOf(2)));
    EXPECT_EQ(m_game.Text("ExchangeGoodsText"), "5");
    EXPECT_FALSE(m_game.IsVisible("ViewExchange"));
    Look(m_game, "gems");
    m_game.Click("Item_2/Button");
    m_game.Wait("TestStoreDialog");
    // The gem page closes before the store's dialog opens, so no popup is left under it. The
    // purchase then adds 110 gems to those that were left.
    EXPECT_FALSE(IsPopupShown());
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("GoodsReceivedPopup", "*110*");
    EXPECT_EQ(Account().gems, left + 110);
}

TEST_F(Marketing, AnExchangeIsToldBeforeWhatWaitsBehindItsOffer)
{
    StartInLobby({.level = 20, .gems = 50, .campaigns = {"gem-swap"}});
    Raise(IMSController::CloseCashier);
    // In spite of its mode's name the message is not dropped. It waits behind the offer, and the
    // receipt of the exchange has to go ahead of it, although it was asked for later.
    PopupManager::Instance()->ShowMessagePopup("News", AddMode::DontShowIfPopupShown);
    m_game.Click("ViewExchange/Item_1/Button");
    m_game.Click("GoodsReceivedPopup/OK", 5);
    m_game.Click("MessagePopup/OK");
}

// With 5 gems against a cheapest price of 6 no button of the exchange could work, so the page that
// sells gems comes in its place.
TEST_F(Marketing, WhoCannotPayEvenTheCheapestEntryIsShownGems)
{
    StartInLobby({.level = 20, .gems = 5, .campaigns = {"gem-swap"}});
    Raise(IMSController::CloseCashier);
    m_game.Wait("ExchangeCostText", "You need*6");
}

// The answer to the offer's impression withdraws all further ones, and with them the event that opened it.
TEST_F(Marketing, AnExchangeWorksOnItsDayOfTheCalendar)
{
    StartInLobby({.level = 20, .gems = 100, .campaigns = {"everyday"}});
    ComeBackAfter(10 * 24 * 3600.0);
    ClosePopups(m_game);
    // Closing the store raises the event by the game's own way, in contrast to the tests that call
    // Raise.
    m_game.Click("BuyCoins");
    m_game.Click("IMSCashierPopup/CloseButton");
    m_game.Wait("ViewExchange");
    // Time for the answer to the impression, which takes the zone and its event out of the
    // client's data while the offer is open. The entry must still be sold: 100 gems less 6 leave
    // 94.
    m_game.Run(2);
    m_game.Click("Item_1/Button");
    m_game.Wait("GoodsReceivedPopup");
    EXPECT_EQ(Account().gems, 94);
    EXPECT_EQ(Account().goods[0]["quy"].Int(), 5);
}

TEST_F(Marketing, TheTailorSellsAnItemOnce)
{
    StartInLobby({.campaigns = {"tailor"}});
    Pay(m_game, "Tailor/Item_2/Button");
    m_game.Wait("GoodsReceivedPopup");
    // Ownership has to come from the server, so the program starts anew. The sold item then shows
    // its mark, and two of the buttons remain.
    m_game.Restart();
    m_game.Wait("Tailor/Item_2/Owned");
    EXPECT_EQ(m_game.Count("Tailor/Button"), 2);
    Look(m_game, "tailor");
}

TEST_F(Marketing, WhatSeemedToFailAndCameLateIsNotOfferedAgain)
{
    StartInLobby({.campaigns = {"tailor", "raffle"}});
    for (const bool isRaffle : {false, true}) {
        SCOPED_TRACE(isRaffle);
        if (isRaffle)
            m_game.Click("RaffleBanner/ActionButton");
        // Three lost requests use up the immediate attempts, and the player is told of a failure
        // although the payment was made. A later attempt gets through and brings the receipt,
        // after which the offer must not come back: the item is already owned, the ticket already
        // used.
        m_server.Inject({.where = "/api/purchase", .times = 3, .cut = true});
        Pay(m_game, isRaffle ? "buyBtn_1" : "Tailor/Item_2/Button");
        m_game.Click("PurchaseFailedPopup/OK");
        m_game.Click("GoodsReceivedPopup/OK", 60);
        m_game.Run(2);
        EXPECT_FALSE(IsPopupShown());
    }
}

// A payment is left pending and the program starts again, so the login can show the offer before
// the server has heard of the purchase. Once the receipt has come, the offer has to go. Each round
// runs one campaign; the last one returns to the tailor but uses another item, because the first
// is owned by then.
TEST_F(Marketing, WhatWasPaidInAnEarlierRunIsNotOfferedAgain)
{
    struct Case {
        const char *campaign, *button;
        bool triesAgain;
    };
    StartInLobby();
    for (const auto& [campaign, button, triesAgain] :
         {Case("tailor", "Tailor/Item_2/Button", false), Case("harvest-fair", "Offer2/Buy", false),
          Case("tailor", "Tailor/Item_1/Button", true)}) {
        SCOPED_TRACE(button);
        m_server.RunCampaigns({campaign});
        m_game.Restart();
        m_game.Click(button);
        m_game.Click("TestStoreDialog/LeavePending");
        m_game.Click("PurchaseFailedPopup/OK");
        m_game.WaitGone("PurchaseFailedPopup");
        // Holds the purchase back after the restart, long enough for the offer to open while the
        // server does not know of it yet.
        m_server.Inject({.where = "/api/purchase", .times = 3, .cut = true});
        m_game.Restart();
        m_game.Wait(button);
        // A second click on the same item must not lead to a second payment. The message says that
        // the first one is still waiting.
        if (triesAgain) {
            m_game.Click(button);
            m_game.Wait("PurchaseFailedPopup/[*waiting*]");
        }
        m_game.Click("GoodsReceivedPopup/OK", 60);
        m_game.Run(2);
        EXPECT_FALSE(IsPopupShown());
    }
}

// --- tables

TEST_F(Marketing, AnInvitationJoinsThePressedTable)
{
    StartInLobby({.campaigns = {"invitation"}});
    Raise(IMSController::BackToLobby);
    m_game.Wait("Invitation/Item_1/Target_Points", "50 points");
    Look(m_game, "tables");
    m_game.Click("Invitation/Button_2");
    // The server charges the buy-in when the player sits down, so a changed balance shows that a
    // table was joined. The amount tells which one: 250 coins belong to the second entry.
    m_game.WaitUntil([&] { return Account().coins != startingCoins; }, "the buy-in");
    EXPECT_EQ(Account().coins, startingCoins - 250);
}

TEST_F(Marketing, TheVariantRoomShowsTheTablesOfTheChosenCategory)
{
    StartInLobby({.campaigns = {"variant-room"}});
    m_game.Click("VariantRoomBanner/ActionButton");
    m_game.Wait("OklahomaTables/Item_1/Target_Points", "3 rounds");
    Look(m_game, "room");
    EXPECT_FALSE(m_game.IsVisible("Offer/Loader"));
    // The first category came without a loader left over. This one is slowed down by three seconds
    // so that the loader can be seen before its tables arrive, and its second table costs 3,000.
    m_server.Inject({.where = "/content/Offers/jokers-tables.bundle", .delay = std::chrono::seconds(3)});
    m_game.Click("Categories/jokers-category");
    m_game.Wait("Offer/Loader", 1);
    m_game.Click("JokersTables/Button_2");
    m_game.WaitUntil([&] { return Account().coins != startingCoins; }, "the buy-in");
    EXPECT_EQ(Account().coins, startingCoins - 3000);
}

// The room opens with its first category chosen. Here that category is changed into one that leads
// directly to a table, and choosing it on opening would seat the player and charge a buy-in. The
// room has to pass on to the next category that has a list.
TEST_F(Marketing, OpeningTheVariantRoomJoinsNoTable)
{
    StartInLobby({.campaigns = {"variant-room"}});
    const auto first = IMSController::Instance()->FindIZoneById("oklahoma-category");
    first->action.id = marketing::Action::OpenTable;
    // The content comes from the first child, so it has to be copied before childIds is cleared on
    // the next line.
    first->dynamicContent = IMSController::Instance()->FindIZoneById(first->childIds[0])->dynamicContent;
    first->childIds.clear();
    m_game.Click("VariantRoomBanner/ActionButton");
    m_game.Wait("JokersTables");
    m_game.Run(5);
    EXPECT_EQ(Account().coins, startingCoins);
}

TEST_F(Marketing, TheVariantRoomAsksAgainForTablesThatHaveNotCome)
{
    m_game.IgnoreErrors("oklahoma-tables");
    // Three refusals cover the attempts of one visit, after which the room says that it has no
    // data and hides the loader. Faults are cleared before the category is chosen again, and that
    // choice has to start a new download instead of repeating the old result.
    m_server.Inject({.where = "/content/Offers/oklahoma-tables.bundle", .times = 3, .status = 404});
    StartInLobby({.campaigns = {"variant-room"}});
    m_game.Click("VariantRoomBanner/ActionButton");
    m_game.Wait("Offer/NoData", 20);
    Look(m_game, "missing");
    EXPECT_FALSE(m_game.IsVisible("Offer/Loader"));
    m_server.ClearFaults();
    m_game.Click("Categories/jokers-category");
    m_game.Wait("JokersTables");
    m_game.Click("Categories/oklahoma-category");
    m_game.Wait("OklahomaTables");
    EXPECT_FALSE(m_game.IsVisible("Offer/NoData"));
}

TEST_F(Marketing, TheVariantRoomKeepsNoCategoryWhoseCampaignHasEnded)
{
    StartInLobby({.campaigns = {"variant-room"}});
    m_game.Click("VariantRoomBanner/ActionButton");
    m_game.Wait("OklahomaTables");
    // Sends the client the ids of zones that are no longer offered, as an answer of the server
    // would. Without its chosen category the room moves to the next one; without the last it says
    // so and closes.
    const auto withdraw = [](const char* zones) {
        IMSController::Instance()->ParseIMSData(Json::Object({{"rIZs", Json::Parse(zones)}}), false);
    };
    withdraw(R"(["oklahoma-category"])");
    m_game.Wait("JokersTables");
    EXPECT_FALSE(m_game.IsVisible("Categories/oklahoma-category"));
    withdraw(R"(["jokers-category"])");
    m_game.Wait("AutoMessagePopup", "There are no special tables*");
    m_game.WaitGone("VariantRoomPopup");
}

// --- the raffle

TEST_F(Marketing, TheBackKeyAloneLeavesTheRaffle)
{
    StartInLobby({.campaigns = {"raffle"}});
    m_game.Click("RaffleBanner/ActionButton");
    m_game.Wait("index_3", "60,000");
    m_game.Key(Key::Back);
    m_game.Wait("QuestionWithGoodsPopup");
    // In the question Back means leaving, so two presses lead out of the raffle. Enter means
    // staying, which the next test uses.
    m_game.Key(Key::Back);
    m_game.WaitGone("Raffle");
    m_game.Run(1);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
}

TEST_F(Marketing, TheRaffleShowsThePrizeThatWasCredited)
{
    StartInLobby({.campaigns = {"raffle"}});
    m_game.Click("RaffleBanner/ActionButton");
    m_game.Wait("index_3", "60,000");
    Look(m_game, "offer");
    m_game.Click("Raffle/closeBtn");
    m_game.Wait("QuestionWithGoodsPopup", "*60,000");
    Look(m_game, "question");
    m_game.Key(Key::Enter);
    m_game.WaitGone("QuestionWithGoodsPopup");

    m_game.Click("buyBtn_1");
    m_game.Wait("TestStoreDialog");
    // While the store's dialog is open the raffle can't be closed, as its prize would have nowhere
    // to appear. The button returns when the payment is cancelled.
    EXPECT_FALSE(m_game.IsVisible("Raffle/closeBtn"));
    CancelPayment(m_game);
    m_game.Wait("Raffle/closeBtn");

    m_game.Click("buyBtn_3");
    auto other = std::make_shared<IMSGoodsList>();
    other->coins = {777};
    // Reports another purchase as completed while the raffle waits for its own. The raffle must
    // not take those 777 coins for its prize.
    CashierController::Instance()->PurchaseCompleted.Raise({"a recovered package"}, other);
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("Reward_Amount_Text");
    const int64_t prize = Account().coins - startingCoins;
    m_game.Wait("Reward_Amount_Text", '*' + wording::Amount(prize));
    // Finds the place of the prize by its amount: 20,000 is the first, 30,000 the second, and
    // 60,000 the third. The mark has to stand there, and the card that was bought, the third, has
    // to show the same pile of coins.
    const int drawn = prize == 20'000 ? 1 : prize == 30'000 ? 2 : 3;
    EXPECT_TRUE(m_game.IsVisible(Format("Mark{0}", drawn)));
    EXPECT_EQ(m_game.Find("Card3/Pile")->Get<ui::Image>()->Sprite(),
              m_game.Find(Format("Prize{0}/Pile", drawn))->Get<ui::Image>()->Sprite());
    Look(m_game, "won");
    m_game.Click("collectBtn");
    m_game.WaitGone("RafflePOPopup");
    m_game.Wait("Header/CoinsText", wording::Amount(Account().coins));
    m_game.WaitGone("RaffleBanner");
}

TEST_F(Marketing, APrizeThatTheRaffleHasShownNeedsNoReceipt)
{
    StartInLobby({.campaigns = {"raffle"}});
    m_game.Click("RaffleBanner/ActionButton");
    Pay(m_game, "buyBtn_1");
    // The raffle has told the player of the prize, so a receipt would repeat it. The coins in the
    // header still have to reach the new balance, although the page closes at once.
    m_game.Click("Raffle/collectBtn"); // before the coins fly
    m_game.Run(1);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
    m_game.Wait("Header/CoinsText", wording::Amount(Account().coins));
}

TEST_F(Marketing, ARaffleThatIsGoneBeforeTheAnswerStillShowsItsPrize)
{
    StartInLobby({.campaigns = {"raffle"}});
    m_server.Inject({.where = "/api/purchase", .delay = 4s});
    m_game.Click("RaffleBanner/ActionButton");
    Pay(m_game, "buyBtn_2");
    // Removes the raffle while the answer is still four seconds away. The prize then has no page
    // to appear on, so the general receipt has to tell of it.
    ClosePopups(m_game);
    m_game.Wait("GoodsReceivedPopup");
    EXPECT_GT(Coins(), startingCoins);
}

TEST_F(Marketing, ARaffleWhoseAnswerWasLostMakesWayForTheLoginThatBringsItsPrize)
{
    StartInLobby({.campaigns = {"raffle"}});
    // The server sells the ticket but the answer is lost, and the repeated request learns just
    // that it was done before. The prize is not in that reply, so the client signs in again to get
    // the balance.
    m_server.Inject({.where = "/api/purchase", .cutAfter = true});
    m_server.Inject({.where = "/api/purchase", .reply = R"({"purchase": {"sts": "F", "eNr": 802}})"});
    m_game.Click("RaffleBanner/ActionButton");
    Pay(m_game, "buyBtn_1");
    m_game.Click("MessagePopup/OK");
    // Equal balances alone would not do, since they would also be equal if nothing had been
    // bought. The second condition asks for a prize.
    m_game.WaitUntil([&] { return Coins() == Account().coins && Coins() > startingCoins; }, "the prize");
}

// The message about the failure can't repeat the purchase, because the raffle would not show its prize.
TEST_F(Marketing, ATicketThatCannotBeSavedIsBoughtAgainInTheRaffle)
{
    StartInLobby({.campaigns = {"raffle"}});
    m_game.IgnoreErrors("cannot save its pending purchases");
    const std::string obstacle =
        std::string(common::TestStore::pendingFile) + "/in the way"; // in place of a full disk
    // Writing a file below this path makes a folder where the store wants to write its file, so
    // saving fails. Deleting it clears the way for the second purchase.
    engine::data::WriteFile(obstacle, "");
    m_game.Click("RaffleBanner/ActionButton");
    Pay(m_game, "buyBtn_1");
    m_game.Wait("PurchaseFailedPopup", "Your purchase can't be saved*");
    engine::data::DeleteFile(common::TestStore::pendingFile);
    m_game.Click("PurchaseFailedPopup/OK");
    Pay(m_game, "buyBtn_1");
    m_game.Wait("Reward_Amount_Text", '*' + wording::Amount(Account().coins - startingCoins));
}

TEST_F(Marketing, EachRaffleLayoutFillsItsOwnNodes)
{
    struct Case {
        std::string version, nodes, trigger, slotLabel, slotText;
    };
    const std::string format =
        R"(<object name="Format"><object name="Price" active="false"/><object name="BuyIn"/></object>)";
    const std::string win =
        R"(<object name="Win_Popup"><object name="Panels"><object name="Coins" active="false">
        <rich-label name="Reward_Amount_Text"/></object></object></object>)";
    // Three layouts that name their buttons, labels and animation triggers differently. The
    // expected text also differs in form: 30,000 coins appear as "30,000" in the first and as a
    // coin sign with "30K" in the second, while the third shows the highest prize.
    const Case cases[] = {
        {"1", R"(<button name="buyBtn"/><label name="stopBox_2"/><label name="Reward_Amount_Text"/>)",
         "animTrigger_{0}", "stopBox_2", "30,000"},
        {"3",
         format + win + R"(<rich-label name="index_2" text="&lt;sprite=0&gt;1"/><object name="Info_Popup">
            <object name="Panels"><object name="Coins"><button name="buyBtn_1"/></object></object></object>)",
         "btn1_index{0}_anim1", "index_2", "<sprite=coin>30K"},
        {"4", format + win + R"(<button name="buyBtn_1"/><rich-label name="Max_Win_Coins"/>)",
         "btn1_index{0}_anim1", "Max_Win_Coins", "<sprite=coin>60,000"},
    };
    StartInLobby({.campaigns = {"raffle"}});
    for (const Case& each : cases) {
        SCOPED_TRACE(each.version);
        // The draw can end on each of three slots, so the clip gets a state for each. For slot 2
        // of the first layout the trigger becomes "animTrigger_2".
        std::string clip = R"(<clip><state name="idle"/>)";
        for (int slot = 1; slot <= 3; ++slot)
            clip += Format(R"(<state name="s{0}" on="{1}"/>)", slot, Format(each.trigger, slot));
        Replace(
            m_server, each.version,
            Format(
                R"(<object name="Draw"><Animator clip="Clip"/><object name="Version"><object name="{0}"/></object>{1}</object>)",
                each.version, each.nodes),
            clip + "</clip>");
        // A copy, so that the campaign's own zone keeps its source. Each version has a source of
        // its own, and the replaced bundle is set up before the popup asks for it.
        const auto zone =
            std::make_shared<IMSInteractionZone>(*IMSController::Instance()->FindIZoneById("raffle"));
        zone->source = "Offers/" + each.version;
        PopupManager::Instance()->Show<RafflePOPopup>(AddMode::ShowAndRemove, {}, zone);

        // Taken anew in each round, since the prizes of earlier rounds stay in the balance.
        const int64_t before = Coins();
        Pay(m_game, "Draw/buyBtn*");
        m_game.Run(2);
        EXPECT_EQ(FindDeep<ui::LabelBase>(m_game.Find("Draw"), each.slotLabel)->Text(), each.slotText);
        m_game.Wait("Reward_Amount_Text", '*' + wording::Amount(Coins() - before));
        ClosePopups(m_game);
    }
}

// --- the spin after a purchase

TEST_F(Marketing, TheWheelFollowsItsPurchaseAndPaysWhatItShows)
{
    // Follows a purse and its wheel from the first payment to the joint receipt. A short message
    // confirms the purse and leaves by itself before the wheel opens. The purse's own receipt is
    // put off, so that the last popup can show the sum of both purchases.
    StartInLobby({.campaigns = {"lucky-wheel"}});
    m_game.Wait("LuckyPurse/CoinsText", "*50,000");
    Look(m_game, "purse");
    Pay(m_game, "LuckyPurse/Button_1");
    m_game.Wait("PurchaseAutoMessagePopup");
    m_game.WaitGone("PurchaseAutoMessagePopup");
    m_game.Wait("winUpTo", "*300,000");
    Look(m_game, "offer");

    m_game.Click("Wheel/buyBtn");
    CancelPayment(m_game);
    m_game.WaitUntil([&] { return m_game.CanClick("Wheel/closeBtn"); }, "the close button");
    // While the answer is three seconds away, Back must not even ask whether to leave, since the
    // spin is already paid for.
    m_server.Inject({.where = "/api/purchase", .delay = 3s});
    Pay(m_game, "Wheel/buyBtn");
    m_game.Key(Key::Back);
    m_game.Run(1);
    EXPECT_FALSE(m_game.IsVisible("QuestionWithGoodsPopup"));

    m_game.Wait("Summary/Last_Purchase", "*50,000");
    // What remains after taking off the 50,000 at the start and the 50,000 of the purse. It can't
    // be less than the purse, as the lowest factor is 1.
    const int64_t won = Account().coins - startingCoins - luckyPurse;
    EXPECT_GE(won, luckyPurse);
    m_game.Wait("Summary/Win", '*' + wording::Amount(won));
    Look(m_game, "won");
    // The wheel stops with the drawn field at the top, so the label with the greatest height is
    // the one that the player reads as the result. Winning 100,000 on a purse of 50,000 must leave
    // the factor 2 there.
    const auto fields = m_game.Find("Wheel/Disc")->GetAllBelow<ui::LabelBase>();
    const auto top =
        std::ranges::max(fields, {}, [](const auto& field) { return field->Object()->Position().y; });
    EXPECT_EQ(top->Text(), Format("×{0}", double(won) / luckyPurse));

    m_game.Click("collectBtn");
    m_game.Wait("GoodsReceivedPopup", '*' + wording::Amount(luckyPurse + won));
    EXPECT_EQ(Coins(), Account().coins);
}

TEST_F(Marketing, LeavingTheWheelShowsThePurchaseAndOtherPurchasesBringNoWheel)
{
    StartInLobby({.campaigns = {"lucky-wheel"}});
    Pay(m_game, "LuckyPurse/Button_1");
    m_game.Wait("PurchaseAutoMessagePopup");
    m_game.Click("Wheel/closeBtn");
    m_game.Wait("QuestionWithGoodsPopup", "*300,000");
    // Staying returns to the wheel, which can be left a second time by Back. Declining the spin
    // brings the receipt of the purse alone, which had been held back for the wheel.
    m_game.Click("[Stay]");
    m_game.Key(Key::Back);
    m_game.Wait("QuestionWithGoodsPopup");
    m_game.Key(Key::Back);
    m_game.Wait("GoodsReceivedPopup", "*50,000");

    ClosePopups(m_game);
    m_game.Click("BuyCoins");
    Pay(m_game, "CashierItem1/Button");
    m_game.Wait("GoodsReceivedPopup", "*20,000");
    // One active popup means that no wheel waits behind the receipt of an ordinary package.
    EXPECT_EQ(PopupManager::Instance()->ActivePopupCount(), 1);
}

TEST_F(Marketing, TheWheelFollowsOnlyPurchasesWithItAlsoIfItIsOfferedAfterEach)
{
    Json campaign = server::ReadData("campaigns/lucky-wheel.json");
    Json zones = campaign["zones"];
    // Without "follows" marketing offers the wheel after every purchase. The client then has to
    // hold it back itself for packages that don't contain one, or the coins from the store would
    // bring a wheel too.
    zones.Set("lucky-wheel", Json(zones["lucky-wheel"]).Remove("follows"));
    m_server.AddCampaign("lucky-wheel", campaign.Set("zones", zones));
    StartInLobby();
    Pay(m_game, "LuckyPurse/Button_1");
    Pay(m_game, "Wheel/buyBtn");
    m_game.Click("collectBtn");
    m_game.Click("GoodsReceivedPopup/OK");
    m_game.WaitGone("GoodsReceivedPopup");

    m_game.Click("BuyCoins");
    Pay(m_game, "CashierItem1/Button");
    m_game.Wait("GoodsReceivedPopup", "*20,000");
    m_game.Run(3);
    EXPECT_EQ(PopupManager::Instance()->ActivePopupCount(), 1);
    m_game.Wait("Header/CoinBox", wording::Amount(Account().coins));
}

TEST_F(Marketing, TheWheelComesAlsoWhenItsCampaignHasEndedUnderTheOpenOffer)
{
    StartInLobby({.campaigns = {"lucky-wheel"}});
    m_game.Wait("LuckyPurse/Button_1");
    // Ends the campaign after the purse was opened. The wheel belongs to what the player pays for,
    // so it must still come. The total is at least 50,000 + 2 * 50,000, since the lowest factor
    // doubles the purse.
    m_server.RunCampaigns({"none"});
    Pay(m_game, "LuckyPurse/Button_1");
    Pay(m_game, "Wheel/buyBtn");
    m_game.Wait("Summary/Win");
    EXPECT_GE(Account().coins, startingCoins + 2 * luckyPurse);
}

TEST_F(Marketing, TheWheelAloneTellsOfItsPurchaseAlsoWhenThatComesLate)
{
    StartInLobby({.campaigns = {"lucky-wheel"}});
    m_game.Click("LuckyPurse/Button_1");
    // The payment is left pending and completes after the restart, outside the offer that started
    // it. The wheel has to come first all the same, and the purse's receipt once, after the wheel
    // was left, which makes 100,000.
    m_game.Click("TestStoreDialog/LeavePending");
    m_game.Restart();
    m_game.Wait("winUpTo", "*300,000");
    m_game.Click("Wheel/closeBtn");
    m_game.Click("[Leave]");
    m_game.Click("GoodsReceivedPopup/OK");
    m_game.WaitGone("GoodsReceivedPopup");
    m_game.Run(1);
    EXPECT_FALSE(IsPopupShown());
    m_game.Wait("Header/CoinBox", "100,000");
}

TEST_F(Marketing, APurchaseIsToldIfItsWheelClosesByItself)
{
    StartInLobby({.campaigns = {"lucky-wheel"}});
    const auto expectReceipt = [this](const char* coins) {
        m_game.Wait("GoodsReceivedPopup", coins);
        m_game.Click("GoodsReceivedPopup/OK");
        m_game.WaitGone("GoodsReceivedPopup");
    };
    Pay(m_game, "LuckyPurse/Button_1");
    m_game.Wait("winUpTo", "*300,000");
    m_game.Sleep(400); // The session ends.
    expectReceipt("*50,000");

    // The game is stopped before the clock moves on. After 25 hours the purse is offered again, so
    // the second half can start from a new purchase.
    m_game.Stop();
    m_game.Skip(25 * 3600);
    m_game.Restart();
    Pay(m_game, "LuckyPurse/Button_1");
    m_game.Wait("winUpTo", "*300,000");
    // Long enough for the notice that lets the player leave. The wheel is then gone when the
    // answer comes, and both purchases are still to be told: first the purse, then the spin.
    m_server.Inject({.where = "/api/purchase", .delay = 12s});
    Pay(m_game, "Wheel/buyBtn");
    m_game.Click("WaitingNotice/Leave");
    m_game.Click("MessagePopup/OK");
    expectReceipt("*50,000");
    expectReceipt("*"); // of the spin
    m_game.Run(1);
    EXPECT_FALSE(IsPopupShown());
}

// Another player signs in while the purse is on its way.
void ChangePlayerDuringPurchase(app::Driver& game)
{
    const int other = game.Server().CreateAccount("another device", {.coins = 4321});
    // Links the account to the Google user that the device will report, so the sign-in below leads
    // to this player instead of the present one.
    game.Server().Change(other, [](server::Player& account) {
        account.identities.push_back("eUy3:" + engine::device::StandInId("Google_user_id.txt"));
    });
    game.Server().Inject({.where = "/api/purchase", .delay = 5s});
    Pay(game, "LuckyPurse/Button_1");
    game.Click("WaitingNotice/Leave");
    game.Click("MessagePopup/OK");
    // Both answers are held back for five seconds and the purchase was sent first, so it is due
    // while the login is still under way.
    game.Server().Inject({.where = "/api/login", .delay = 5s});
    game.Click("SocialButtons/Google");
    game.Click("MessagePopup/OK"); // "You are now playing as ..."
    game.Run(5);
}

TEST_F(Marketing, TheNextPlayerSeesNoWheelOfTheLastOne)
{
    StartInLobby({.campaigns = {"lucky-wheel"}, .testAccounts = true});
    ChangePlayerDuringPurchase(m_game);
    EXPECT_FALSE(m_game.IsVisible("Wheel"));
    ClosePopups(m_game);
    // The balance is exactly that of the second account. The purse that arrived during the change
    // must not have been added to it.
    m_game.Wait("Header/CoinsText", "4,321");
}

// A wheel that fails to load is replaced by the receipt of its purchase. If the player has changed
// meanwhile, that receipt belongs to someone else and must not appear.
TEST_F(Marketing, TheNextPlayerSeesNoReceiptInPlaceOfAWheelThatCannotBeLoaded)
{
    StartInLobby({.campaigns = {"lucky-wheel"}, .testAccounts = true});
    m_server.Inject({.where = "/content/Offers/wheel.bundle", .times = 9, .status = 404});
    m_game.IgnoreErrors("wheel");
    ChangePlayerDuringPurchase(m_game);
    PopupManager::Instance()->RemoveAllPopups(); // such as the purse, which is offered to that player too
    m_game.Run(1);
    EXPECT_FALSE(m_game.IsVisible("GoodsReceivedPopup"));
}

// The purse was paid and booked before its wheel was asked for. When the download fails for good,
// its receipt has to come at once, as no wheel will bring it later.
TEST_F(Marketing, AWheelThatCannotBeLoadedLosesNoPurchase)
{
    StartInLobby({.campaigns = {"lucky-wheel"}});
    m_server.Inject({.where = "/content/Offers/wheel.bundle", .times = 9, .status = 404});
    m_game.IgnoreErrors("wheel");
    Pay(m_game, "LuckyPurse/Button_1");
    m_game.Wait("GoodsReceivedPopup", "*50,000");
    EXPECT_EQ(Coins(), startingCoins + luckyPurse);
}

TEST_F(Marketing, APurchaseWhoseWheelIsNotOfferedOrIsDroppedShowsItsCoins)
{
    Json campaign = server::ReadData("campaigns/lucky-wheel.json");
    // Takes the wheel out of the campaign while the purse still contains one. The client logs that
    // no popup fits, and shows the receipt instead.
    m_server.AddCampaign("lucky-wheel", campaign.Set("zones", Json(campaign["zones"]).Remove("lucky-wheel")));
    StartInLobby();
    m_game.ExpectError("MGAP purchase found but no IMS MGAP popup exists!");
    Pay(m_game, "LuckyPurse/Button_1");
    m_game.Wait("GoodsReceivedPopup", "*50,000");
    m_game.Wait("Header/CoinBox", "100,000");

    m_server.AddCampaign("lucky-wheel", server::ReadData("campaigns/lucky-wheel.json"));
    m_game.Stop();
    m_game.Skip(25 * 3600);
    m_game.Restart();
    Pay(m_game, "LuckyPurse/Button_1");
    m_game.WaitUntil([] { return Coins() == 150'000; }, "the answer");
    // Drops whatever is open for the purse. ClosePopups would not do here, since it also withdraws
    // receipts, and the receipt is what has to survive.
    PopupManager::Instance()->RemoveAllPopups();
    m_game.Wait("GoodsReceivedPopup", "*50,000");
    m_game.Click("GoodsReceivedPopup/OK");
    m_game.Wait("Header/CoinBox", "150,000");
}

TEST_F(Marketing, AWheelWhoseLevelsCannotBeReadCanBeLeft)
{
    StartInLobby({.campaigns = {"lucky-wheel"}});
    m_game.IgnoreErrors("IMSMGAPPopup");
    // Turns the list of levels, which is a list of lists, into a flat one that the wheel can't
    // read. Without levels it can't offer a spin, but Back and its question must still lead out to
    // the receipt.
    m_server.Inject({.where = "/api/purchase", .change = [](const std::string& reply) {
                         return std::regex_replace(reply, std::regex(R"("gSLt":\[\[.*?\]\])"),
                                                   R"("gSLt":[{"gTe":"C","quy":50000}])");
                     }});
    Pay(m_game, "LuckyPurse/Button_1");
    m_game.Wait("PurchaseAutoMessagePopup");
    m_game.WaitGone("PurchaseAutoMessagePopup");
    m_game.Run(1);
    m_game.Key(Key::Back);
    m_game.Click("[Leave]");
    m_game.Wait("GoodsReceivedPopup", "*50,000");
}

// The store's packages bring the wheel, which marketing offers once.
TEST_F(Marketing, APurchaseIsShownIfItsWheelIsUsedUp)
{
    StartInLobby({.campaigns = {"lucky-wheel"}});
    Pay(m_game, "LuckyPurse/Button_1");
    m_game.Click("Wheel/closeBtn");
    m_game.Click("[Leave]");
    m_game.Click("GoodsReceivedPopup/OK");
    m_game.WaitGone("GoodsReceivedPopup");

    m_game.ExpectError("MGAP purchase found");
    // Adds the entry BM, which stands for the wheel, to the goods of an ordinary package. The one
    // wheel of the campaign has been used, so the purchase finds none and its receipt has to come
    // by itself.
    m_server.Inject({.where = "/api/purchase", .change = [](const std::string& reply) {
                         return std::regex_replace(reply, std::regex(R"("rGs":\[)"),
                                                   R"("rGs":[{"gTe":"BM"},)");
                     }});
    m_game.Click("BuyCoins");
    Pay(m_game, "CashierItem1/Button");
    m_game.Wait("GoodsReceivedPopup", "*20,000");
    m_game.Wait("Header/CoinBox", wording::Amount(Account().coins));
}

TEST_F(Marketing, AWheelWithoutItsAnimationsShowsBothPurchasesAtOnce)
{
    StartInLobby({.campaigns = {"lucky-wheel"}});
    // A wheel without an Animator. It can't turn to a result, so it closes after the spin is paid
    // and leaves the whole sum to the receipt.
    Replace(m_server, "wheel.bundle",
            R"(<object name="Wheel"><object name="Version"><object name="3"/></object>
        <object name="Info_Screen"><object name="Panels"><object name="Coins" active="false"><button name="buyBtn"/></object></object></object></object>)");
    m_game.ExpectError("The wheel has no animation for the factor");
    Pay(m_game, "LuckyPurse/Button_1");
    m_game.Wait("PurchaseAutoMessagePopup");
    Pay(m_game, "Wheel/buyBtn");
    m_game.Wait("GoodsReceivedPopup");
    // The amount is worked out before Wait is entered, so the line above has to come first.
    // Otherwise Account() could be read before the spin was credited.
    m_game.Wait("GoodsReceivedPopup", '*' + wording::Amount(Account().coins - startingCoins));
}

TEST_F(Marketing, ASpinWithGoodsShowsOneLevelBeforeAndBothPurchasesAfter)
{
    // Both levels are alike, so the draw can't change the outcome. The purse brings 50,000 coins
    // and 50 gems, the spin 9 coins and 7 gems. The wheel shows ×7 before the spin, its summary 50
    // + 7 = 57 after it, and the receipt 50,009 coins.
    m_server.AddCampaign("gem-wheel", Json::Parse(R"({
        "events": {"1": [{"id": 1, "iZs": ["gem-purse"]}], "5": [{"id": 1, "iZs": ["gem-wheel"]}]},
        "zones": {
            "gem-purse": {"tId": "PO", "src": "Offers/lucky-purse.bundle",
                "acn": {"id": 2, "vas": [{"vae": "gem-purse", "ePId": "com.vantrellgames.marrowfell.1.99_gem_purse"}]},
                "dCt": {"cot": [{"cot": 1.99, "gLt": [{"gTe": "C", "quy": 50000}, {"gTe": "G", "quy": 50}, {"gTe": "BM"}]}]}},
            "gem-wheel": {"tId": "MG", "src": "Offers/gem-wheel", "follows": "gem-purse",
            "acn": {"id": 2, "vas": [{"vae": "spin", "ePId": "com.vantrellgames.marrowfell.1.99_gem_spin"}]},
            "dCt": {"cot": [{"cot": 1.99, "gSLt": [[{"gTe": "C", "quy": 9, "far": 1.5}, {"gTe": "G", "quy": 7}],
                                                   [{"gTe": "C", "quy": 9, "far": 1.5}, {"gTe": "G", "quy": 7}]]}]}}}})"));
    // This layout keeps coins and goods in nodes of their own, once for the offer and once for the
    // summary. The trigger Anim_1.5 has to match the factor 1.5 of the levels, or the wheel would
    // find no animation.
    Replace(m_server, "gem-wheel",
            R"(<object name="Wheel"><Animator clip="Clip"/><object name="Version"><object name="2"/></object>
        <object name="Left_Side" at="-400 0"><object name="Coins_With_Goods"><button name="buyBtn" at="0 -200"/>
            <object name="GV_Placeholder" size="300 150"><object name="C_2X1_Goods"/></object></object></object>
        <object name="Summary_Screen"><object name="Coins_With_Goods" active="false"><button name="collectBtn" at="0 -200"/>
            <object name="GV_Sum"><object size="300 150"><object name="C_2X1_Goods"/></object></object></object></object></object>)",
            R"(<clip><state name="idle"/><state name="won" on="Anim_1.5"/></clip>)");
    StartInLobby({.features = {"bingo"}}); // which takes gems
    Pay(m_game, "LuckyPurse/Button_1");
    m_game.Wait("PurchaseAutoMessagePopup");
    m_game.WaitGone("PurchaseAutoMessagePopup");
    m_game.Wait("Left_Side/GV_Placeholder");
    EXPECT_EQ(m_game.Text("Left_Side/GV_Placeholder"), "×7");
    Pay(m_game, "Wheel/buyBtn");
    m_game.Wait("GV_Sum", "×57");
    m_game.Click("collectBtn");
    m_game.Wait("GoodsReceivedPopup", "*50,009");
}

// --- images

TEST_F(Marketing, APictureSellsThePressedOffer)
{
    StartInLobby({.campaigns = {"harvest-fair"}});
    m_game.Wait("IMSTemplatePopup/Offer2/Buy");
    EXPECT_FALSE(m_game.IsVisible("IMSTemplatePopup/Timer")) << "it does not return today";
    Look(m_game, "picture");
    EXPECT_EQ(CountRequests(m_server, "/tracking/impressions"), 1);
    Pay(m_game, "Offer2/Buy");
    m_game.Wait("GoodsReceivedPopup");
    // The impression was taken out of the record by the first count, and the click is counted over
    // the time since then.
    EXPECT_EQ(CountRequests(m_server, "/tracking/clicks"), 1);
    EXPECT_EQ(Account().coins, startingCoins + 175'000);
}

TEST_F(Marketing, APictureGetsTheBlockOfItsActionAndTemplate)
{
    struct Case {
        std::string templateId;
        int action, offers;
        std::string text;
    };
    const Case cases[] = {
        {"", 2, 1, "3,000,000"},       {"S2", 2, 1, "Only $49.99"},
        {"S3", 2, 1, "200%"},          {"S4", 2, 1, "Get*for $49.99"},
        {"S5", 2, 1, "Get*3,000,000"}, {"S6", 2, 1, "25000"},
        {"S7", 2, 1, "25K"},           {"S1", 2, 2, "$49.99"},
        {"S1", 2, 3, "$49.99"},        {"S1", 2, 4, "$49.99"},
        {"B1", 36, 1, "*3,000,000"},   {"S30", 39, 1, "Only*"},
        {"S1", 1, 1, "Go on"},
    };
    // One entry serves all cases, and each block picks its part: gds gives "3,000,000", cot
    // "$49.99", pMe "200%", and the value 25000 appears as "25000" in S6 and as "25K" in S7.
    const Json entry = Json::Parse(
        R"({"gds": 3000000, "cot": "49.99", "pMe": "200", "gLt": [{"gTe": "V", "vae": 25000, "quy": 2}, {"gTe": "C"}]})");
    StartInLobby();
    for (const auto& [templateId, action, offers, text] : cases) {
        const auto zone = Zone(R"({"src": "Offers/harvest-fair.png", "cBn": "L", "trg": {"iEe": 1}})");
        zone->templateId = templateId;
        zone->action = {marketing::Action(action), {size_t(offers), std::make_shared<IMSActionValue>()}};
        zone->dynamicContent.content.assign(size_t(offers), entry);
        // The last field of the limit asks for a visible timer. With 24 hours to go it has already
        // fallen below the full day when it is read, hence "23:59:".
        if (offers == 2)
            zone->viewLimit =
                std::make_shared<IMSViewLimit>(IMSViewLimit{Clock::UnixSeconds() + 24 * 3600, "", true});
        PopupManager::Instance()->Show<IMSTemplatePopup>(AddMode::ShowAndRemove, {}, zone);
        m_game.Wait("IMSTemplatePopup", text);
        if (offers == 2)
            m_game.Wait("IMSTemplatePopup/Timer", "23:59:*");
        m_game.Run(1);
        if (offers == 4)
            m_game.Screenshot("four");
        else
            m_game.CheckLabels(templateId);
        // Each picture reports its own impression once. The count holds in every round because the
        // one before has emptied the record.
        EXPECT_EQ(CountRequests(m_server, "/tracking/impressions"), 1) << templateId;
        m_game.Click("NoThanks");
        m_game.WaitGone("IMSTemplatePopup");
    }
}

// The picture would fill the whole screen. Both kinds of exit, the cross for "X" and the text
// button for "L", must stay within reach of a click.
TEST_F(Marketing, APictureAsLargeAsTheScreenLeavesRoomForItsWayOut)
{
    StartInLobby();
    for (const auto& [closing, button] : {std::pair("X", "Close"), {"L", "NoThanks"}}) {
        const auto zone = Zone(R"({"src": "Splash/first-snow.jpg", "acn": {"id": 1}})");
        zone->closeBtnType = closing;
        PopupManager::Instance()->Show<IMSTemplatePopup>(AddMode::ShowAndRemove, {}, zone);
        m_game.Wait("IMSTemplatePopup/Picture");
        m_game.Click(button);
        m_game.WaitGone("IMSTemplatePopup");
    }
}

TEST_F(Marketing, APictureWithoutAKnownBlockCanBeClosedWhichClaimsNoGift)
{
    StartInLobby();
    // Neither the template nor the kind of close button is known, so the popup has to provide a
    // plain way out. The action would claim a gift, and closing must not set it off.
    const auto zone = Zone(R"({"tId": "B9", "src": "Offers/harvest-fair.png", "cBn": "W",
        "acn": {"id": 36, "vas": [{"vae": "gift"}]}})");
    PopupManager::Instance()->Show<IMSTemplatePopup>(AddMode::ShowAndRemove, {}, zone);
    m_game.Click("IMSTemplatePopup/Close");
    m_game.WaitGone("IMSTemplatePopup");
    m_game.Run(1);
    EXPECT_EQ(CountRequests(m_server, "/api/claimDynamicBonus"), 0);
}

TEST_F(Marketing, APictureWithoutCloseButtonStaysUntilItExpires)
{
    StartInLobby();
    const auto zone = Zone(R"({"src": "Offers/harvest-fair.png", "cBn": "N", "acn": {"id": 2}})");
    // Six seconds, with the timer hidden by the last field. About four have passed when the
    // picture is checked, during which Back had no effect, so it has to vanish within the next
    // four.
    zone->viewLimit = std::make_shared<IMSViewLimit>(IMSViewLimit{Clock::UnixSeconds() + 6, "", false});
    PopupManager::Instance()->Show<IMSTemplatePopup>(AddMode::ShowAndRemove, {}, zone);
    m_game.Run(2);
    m_game.Key(Key::Back);
    m_game.Run(2);
    EXPECT_TRUE(m_game.IsVisible("IMSTemplatePopup/Picture"));
    EXPECT_FALSE(m_game.IsVisible("IMSTemplatePopup/Timer"));
    m_game.WaitGone("IMSTemplatePopup", 4);
}

// --- content that does not arrive as it should

TEST_F(Marketing, NoOfferTrapsThePlayerWhateverIsDownloaded)
{
    // Puts each kind of offer through a missing file, a damaged one, one that comes too late and
    // one that is empty. Each time the popup has to open first and then close, by itself or by a
    // button, so that no player is left in front of it.
    StartInLobby();
    m_game.IgnoreErrors("Offers/");
    m_game.IgnoreErrors("iZone");
    m_game.ExpectError("Error loading remote image");
    m_game.ExpectError("Left out a table offer");
    int number = 0;
    const auto open = [&](const std::string& templateId, server::Fault fault) {
        const auto zone = Zone(R"({"acn": {"id": 2}, "dCt": {"cot": [{"gLt": [{"gTe": "C", "quy": 5}]}]}})");
        zone->templateId = templateId;
        // A new source for each offer, so that no earlier download or fault is met again.
        zone->source = Format("Offers/{0}", ++number);
        fault.where = "/content/" + zone->source;
        fault.times = 9;
        m_server.Inject(fault);
        IMSController::Instance()->AddIZone(zone);
        IMSController::Instance()->ParseIMSData(
            Json::Parse(R"({"evs": {"12": {"des": [{"id": 1, "iZs": ["zone"]}]}}})"), false);
        Raise(IMSController::BonusAward);
        // A failure here leaves the lambda and not the test, which goes on to wait for the popup
        // to close.
        ASSERT_TRUE(IsPopupShown());
    };
    const auto waitUntilClosed = [&] {
        m_game.WaitUntil([] { return !IsPopupShown(); }, Format("the end of offer {0}", number), 12);
    };

    for (const std::string templateId : {"PO", "APO", "OT", "RF", "MG", "S1"}) {
        const bool isPicture = templateId == "S1";
        open(templateId, {.where = "", .status = 404});
        waitUntilClosed();
        open(templateId, {.where = "", .reply = "damaged"});
        waitUntilClosed();
        // The file needs 25 seconds but the popup has 12, so it must give up by itself. A picture
        // has its own frame with a close button, which is used instead.
        open(templateId, {.where = "", .delay = 25s});
        if (isPicture)
            m_game.Click("IMSTemplatePopup/Close");
        waitUntilClosed();
        if (isPicture)
            continue;
        // The bundle loads but holds none of the nodes that the popup looks for, so the close
        // button has to come from the popup. The wheel also asks before it lets go. Pictures skip
        // this step, since an archive is no image.
        open(templateId, {.where = "", .reply = MakeZip({{"Empty.xml", "<object/>"}})});
        m_game.Click("closeBtn");
        if (templateId == "MG")
            m_game.Click("[Leave]");
        waitUntilClosed();
    }
}

// --- popups that lead elsewhere, ads and videos

TEST_F(Marketing, NewsLeadToTheEditorAndTheStore)
{
    StartInLobby({.campaigns = {"new-look", "store-news"}});
    m_game.Wait("NewLook");
    Look(m_game, "look");
    // The button has to lead to the editor. Everything is closed before the next event, so that
    // the news of the store doesn't wait behind it.
    m_game.Click("NewLook/actionBtn");
    m_game.Wait("AvatarCreationPopup");
    ClosePopups(m_game);

    Raise(IMSController::BonusAward);
    m_game.Wait("StoreNews/BonusText", "197%");
    Look(m_game, "store");
    m_game.Click("StoreNews/actionBtn");
    m_game.Wait("IMSCashierPopup");
}

TEST_F(Marketing, AnAdBreakHoldsTheQueueUntilItIsClosed)
{
    StartInLobby({.campaigns = {"ad-break"}});
    m_game.Run(2);
    Raise(IMSController::BackToLobby);
    m_game.Wait("StandInAd");
    // The ad is no popup of the game, but it must count as one while it runs, so that nothing else
    // opens under it. Closing it frees the queue.
    EXPECT_TRUE(IsPopupShown());
    m_game.Click("StandInAd/Close");
    m_game.WaitUntil([] { return !IsPopupShown(); }, "the end of the break");
    EXPECT_EQ(CountRequests(m_server, "/tracking/impressions"), 1);
}

TEST_F(Marketing, TheOfferCounterNeverRisesAndGoesOnWhenReopened)
{
    StartInLobby();
    // A stored value of the wrong kind. The game has to log it and start counting afresh, so the
    // label below begins at 2/2.
    StateController::Instance()->SetOfPlayer("OffersCountDown", "not a list");
    m_game.ExpectError("The stored counters of offers can't be read");
    // The curve falls to 0.2 half way through and climbs back to 0.9 at the end. The counter may
    // follow it down but not up again.
    Replace(
        m_server, "counter",
        R"(<label name="Left" size="300 60"><PurchaseOfferCounting curve="0 1; 0.5 0.2; 1 0.9"/></label>)");
    const auto zone = Zone(R"({"src": "Offers/counter"})");
    zone->viewLimit = std::make_shared<IMSViewLimit>(IMSViewLimit{Clock::UnixSeconds() + 24, "", false});
    const auto open = [&] {
        PopupManager::Instance()->Show<IMSBundlePopup>(AddMode::ShowAndRemove, {}, zone);
    };
    open();
    m_game.Wait("IMSBundlePopup/Left", "2/2");
    m_game.Run(8);
    // Opens the offer again after 8 of its 24 seconds. After 14 more the curve is well on its way
    // up, yet the label has to stay at 0/2, which also shows that reopening did not start the
    // count anew.
    open();
    m_game.Run(14);
    EXPECT_EQ(m_game.Text("IMSBundlePopup/Left"), "0/2");
}
