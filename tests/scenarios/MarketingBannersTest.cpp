/*
 * Checks marketing banners through their whole life, from delivery and download to purchase,
 * claim, expiry and removal, in the lobby, beside a match and at its results. Zones reach the game
 * in two ways: StartInLobby and AddCampaign let the server deliver them, while Send hands JSON
 * directly to IMSController during play. Money is compared on both sides, with Coins() for the
 * game's own balance and Account() for the account. Reports are read back from the requests the
 * server has recorded. Tests beside a table join through GinPlayer and wait for the match before
 * they touch a banner there.
 */
#include "cardGames/lobby/Openers.h"
#include "cardGames/lobby/TableMarks.h"
#include "cardGames/marketing/banners/IMSBannerView.h"
#include "cardGames/marketing/banners/IMSBannerViewV2.h"
#include "cardGames/models/ModelManager.h"
#include "common/base/GZipCompressor.h"
#include "common/marketing/IMSController.h"
#include "engine/ui/Canvas.h"
#include "rummy/lobby/rooms/StepSwipe.h"
#include "rummy/match/MatchEnding.h"
#include "support/GinPlayer.h"

using namespace rummy;
using namespace std::chrono_literals;
using Marketing = Scenario;

namespace {

// The balance of a player for whom StartInLobby is given no coins. Expected sums build on it, as
// in 50,000 + 500 after the inn's gift.
constexpr int64_t startingCoins = 50'000;
constexpr auto purseBundle = "/content/Banners/starter-purse.bundle";

// The balance as the running game knows it. Comparing it with Account() finds a payment that
// reached only one of the two.
int64_t Coins()
{
    return ModelManager::Instance()->user->GetCoins();
}

// Keeps the order in which the requests arrived and returns an empty list if none fits, so the
// size can be checked as a count. Check it before taking an element.
std::vector<Json> BodiesSentTo(const std::vector<server::LocalServer::Received>& requests,
                               std::string_view path)
{
    std::vector<Json> bodies;
    for (const auto& request : requests)
        if (request.path == path)
            bodies.push_back(request.body);
    return bodies;
}

// Tracking posts carry their content as compressed text in the field "d", which has to be unpacked
// before it can be parsed as JSON.
Json Unpacked(const Json& post)
{
    return Json::Parse(GZipCompressor::DecompressString(post["d"].Text()));
}

// Goes round the server, so a test can change the zones at any moment without a restart. In the
// data sent here, iZMp adds or replaces zones by their id, and rIZs lists the ids of zones to
// remove.
void Send(const char* marketingData)
{
    IMSController::Instance()->ParseIMSData(Json::Parse(marketingData), true);
}

// For views that no screen of the game carries.
Ref<SceneObject> TopCanvas()
{
    const auto canvas = SceneObject::Make("TestCanvas");
    canvas->Add<ui::Canvas>()->SetOrder(20000);
    return canvas;
}

// Moves by a direct call, for which false means onwards, and so needs no arrow to click. The pause
// before it lets a start or an earlier move settle, and the one after it lets the new room arrive.
void MoveToNextRoom(app::Driver& game)
{
    game.Run(1);
    StepSwipe::Instance()->OnSideArrowsClick(false);
    game.Run(1.5);
}

}

TEST_F(Marketing, AnOrdinaryPlayerMeetsTwoBannersAndANewOneNone)
{
    StartInLobby({.games = 1, .campaigns = {"starter-purse", "inn-gift"}});
    m_game.Run(2);
    // One game played is still too few for these campaigns. The two seconds before this give a
    // wrongly delivered banner time to show.
    EXPECT_FALSE(m_game.IsVisible("StarterPurse") || m_game.IsVisible("InnGift"));

    m_server.Change(app::Driver::playerId, [](server::Player& player) { player.ginGames = 3; });
    m_game.Restart();
    WaitForLobby();
    m_game.Wait("StarterPurse/CoinsText", "30,000");
    m_game.Wait("InnGift/CoinsAmount", "*500");
    EXPECT_EQ(m_game.Text("StarterPurse/PriceText"), "$0.99");
    // The banner takes the place of the wordmark in the header. Other tests use the wordmark's
    // return as the sign that the place is free again.
    EXPECT_FALSE(m_game.IsVisible("Header/Wordmark"));
    m_game.Screenshot("lobby");
}

TEST_F(Marketing, ABannerShowsThePriceAtWhichItSellsAlsoIfItsGraphicIsTheSame)
{
    StartInLobby({.games = 3, .campaigns = {"starter-purse"}});
    m_game.Wait("StarterPurse/PriceText", "$0.99");
    for (const char* price : {"1.99", "2.99"}) {
        // Only the price differs between the rounds, once in the product's id and once in the
        // shown cost, while the graphic and mDa stay the same. A view that refreshed only for a
        // new graphic would therefore keep $0.99. Doubled braces are how Format writes a single
        // one.
        Send(Format(R"({{"iZMp": {{"starter-purse": {{"tId": "S1", "lon": "H1", "mTe": "B", "iBe": 1,
            "mDa": "starter-purse+H1+1", "src": "Banners/starter-purse.bundle", "acn": {{"id": 2, "vas": [
                {{"vae": "starter-purse", "ePId": "com.vantrellgames.marrowfell.{0}_starter_purse"}}]}},
            "dCt": {{"cot": [{{"gds": 30000, "cot": "{0}"}}]}}}}}}}})",
                    price)
                 .c_str());
        m_game.Wait("StarterPurse/PriceText", Format("${0}", price));
    }
    // The store must ask for the price that was sent last, which shows that the product behind the
    // button has changed along with its label.
    m_game.Click("StarterPurse/ActionButton");
    m_game.Wait("TestStoreDialog/Price", "$2.99");
}

TEST_F(Marketing, ABannerWithoutItsGraphicTakesNoRoomUntilItArrives)
{
    m_game.IgnoreErrors("raffle.bundle");
    // Each download fails until the faults are cleared. After that nothing in the test asks for
    // the graphic again, so the banner can appear only if the game retries by itself.
    m_server.Inject({.where = "/content/Banners/raffle.bundle", .times = 99, .status = 404});
    StartInLobby({.campaigns = {"raffle"}});
    m_game.Run(3);
    EXPECT_FALSE(m_game.IsVisible("LeftPanel/Banner"));
    m_server.ClearFaults();
    m_game.Wait("LeftPanel/Banner/RaffleBanner", 30);
}

TEST_F(Marketing, ARoomWithoutItsBannerSaysSoUntilItArrives)
{
    m_game.IgnoreErrors("guest-tables");
    m_server.Inject({.where = "/content/Banners/guest-tables.bundle", .times = 99, .status = 404});
    StartInLobby({.campaigns = {"guest-tables"}});
    // Looks for the room by its notice and so doesn't depend on its position. If eight steps don't
    // find it, the short wait after the loop fails.
    for (int room = 0; room < 8 && !m_game.IsVisible("Room/Card/Missing"); ++room) {
        m_game.Click("NextRoom");
        m_game.Run(1.5);
    }
    m_game.Wait("Room/Card/Missing", 1);
    m_server.ClearFaults();
    m_game.Wait("GuestTables*", 60);
    m_game.Wait("Item_3/RiskText", "You can lose *3,000"); // The lobby doesn't list the table.
    EXPECT_FALSE(m_game.IsVisible("Item_2/RiskText"));
    m_game.Screenshot("guest-tables");
    EXPECT_FALSE(m_game.IsVisible("Room/Card/Missing"));
    // Removes the zone while its room is on the screen. The room then shows that it is closed.
    Send(R"({"rIZs": ["guest-tables"]})");
    m_game.Wait("Room/Card/Closed");
    m_game.Screenshot("closed");
}

TEST_F(Marketing, AnOfferThatComesWithTheEndOfAMatchCanBeBoughtAtOnce)
{
    // The offer starts at 100 games, and the account is set to 99 below, so the one match played
    // here makes it due. It uses the starter purse's graphic, which is why its button is found
    // under StarterPurse.
    m_server.AddCampaign("veteran", Json::Parse(R"({"afterGames": 100, "zones": {"veteran": {
        "tId": "S1", "lon": "H1", "src": "Banners/starter-purse.bundle",
        "acn": {"id": 2, "vas": [{"vae": "veteran", "ePId": "com.vantrellgames.marrowfell.0.99_veteran_1"}]},
        "dCt": {"cot": [{"gds": 7000, "cot": "0.99"}]}}}})"));
    StartInLobby();
    m_server.Change(app::Driver::playerId, [](server::Player& account) {
        account.ginGames = 99;
        account.contractGames = 0;
    });
    GinPlayer player(m_game);
    player.Join(7, {.firstMover = server::North});
    player.WaitForTurn();
    // Proves that the offer is still unknown during the match and can't have come with the start.
    ASSERT_FALSE(IMSController::Instance()->FindIZoneById("veteran"));
    MatchEnding::Instance()->SendQuitGameCommand();
    m_game.WaitUntil([this] { return m_game.CanClick("Controls/Lobby"); }, "the buttons of the results");
    m_game.Click("Controls/Lobby");
    m_game.WaitGone("Results");
    WaitForLobby();

    // Read only after the match, whose buy-in and result may have changed the balance.
    const int64_t before = Account().coins;
    m_game.Click("StarterPurse/ActionButton");
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("GoodsReceivedPopup");
    EXPECT_EQ(Account().coins, before + 7000);
}

TEST_F(Marketing, ALongPressOnADirectOfferBuysOnceAndUsesItUp)
{
    StartInLobby({.campaigns = {"starter-purse"}});
    m_game.Press(m_game.PointOn("StarterPurse/ActionButton"));
    // Holding the button must do nothing, however long it lasts. The purchase begins with the
    // release.
    m_game.Run(3);
    EXPECT_FALSE(m_game.IsVisible("TestStoreDialog"));
    m_game.Release();
    m_game.Click("TestStoreDialog/Buy");
    m_game.WaitGone("StarterPurse");
    m_game.Wait("GoodsReceivedPopup");
    EXPECT_EQ(Account().coins, startingCoins + 30'000);
    EXPECT_EQ(Coins(), Account().coins);

    // The offer must stay away after a new start too, so its use has to be remembered beyond the
    // running game.
    m_game.Restart();
    WaitForLobby();
    m_game.Run(2);
    EXPECT_FALSE(m_game.IsVisible("StarterPurse"));
    EXPECT_TRUE(m_game.IsVisible("Header/Wordmark"));
}

TEST_F(Marketing, AGiftThatComesLateIsClaimedOnce)
{
    StartInLobby({.campaigns = {"inn-gift"}});
    // Both claims would be answered 8 seconds late. Leaving the waiting notice makes the button
    // reachable again, so the second click comes while the first claim is still open.
    m_server.Inject({.where = "/api/claimDynamicBonus", .times = 2, .delay = 8s});
    for (int click = 0; click < 2; ++click) {
        m_game.Click("InnGift/ActionButton");
        m_game.Click("WaitingNotice/Leave");
    }
    m_game.Wait("GeneralBonusPopup");
    // Leaves time for an answer to the second click, which must bring neither a message nor
    // another 500 coins.
    m_game.Run(6);
    EXPECT_FALSE(m_game.IsVisible("MessagePopup")) << "the gift can't be collected now";
    EXPECT_EQ(Coins(), startingCoins + 500);
}

TEST_F(Marketing, AGiftIsClaimedOnceAndReportedOnceAndComesBackTheNextDay)
{
    StartInLobby(
        {.settings = {{"BannersImpressionTracking", true}}, .campaigns = {"inn-gift", "starter-purse"}});
    m_game.DoubleClick("InnGift/ActionButton");
    m_game.Wait("GeneralBonusPopup");
    m_game.WaitGone("InnGift");
    // Gives the reports time to go out before the recorded requests are taken.
    m_game.Run(6);
    EXPECT_EQ(Account().coins, startingCoins + 500);
    EXPECT_EQ(Coins(), Account().coins);

    const auto requests = m_server.TakeReceived();
    EXPECT_EQ(BodiesSentTo(requests, "/api/claimDynamicBonus").size(), 1u);
    // The claim's reply sends the purse again, which must neither reload nor be reported again.
    EXPECT_EQ(BodiesSentTo(requests, "/tracking/impressions").size(), 2u);
    const auto clicks = BodiesSentTo(requests, "/tracking/clicks");
    ASSERT_EQ(clicks.size(), 1u);
    EXPECT_EQ(Unpacked(clicks[0])["zone"].Text(), "inn-gift");
    // The fallback of -1 keeps a missing field from passing as the expected 0.
    EXPECT_EQ(Unpacked(clicks[0])["aId"].Int(-1), 0);

    m_game.Stop();
    // The day passes while the game is stopped, so the gift has to come back with the next start.
    m_game.Skip(24 * 3600);
    m_game.Restart();
    m_game.Wait("InnGift");
}

TEST_F(Marketing, AnExpiredBannerGoesAwayForGood)
{
    StartInLobby({.campaigns = {"starter-purse"}});
    m_game.Wait("StarterPurse/TimerText", "47:59:*");
    m_game.Stop();
    // The offer runs for 48 hours. Skipping all but 60 seconds of them brings the timer below a
    // minute, and the 70 seconds allowed further down cover the rest.
    m_game.Skip(48 * 3600 - 60);
    m_game.Restart();
    m_game.Wait("StarterPurse/TimerText", "00:00:*");
    m_game.WaitGone("StarterPurse", 70);
    m_game.Wait("Header/Wordmark");

    m_game.Restart();
    WaitForLobby();
    // Asks the controller and not the screen: the zone itself must be gone, not just its view.
    EXPECT_FALSE(IMSController::Instance()->FindIZoneById("starter-purse"));
}

TEST_F(Marketing, TheBestValueOpensTheStoreWhoseShelfSellsThePressedOffer)
{
    StartInLobby({.campaigns = {"best-value", "store-shelf"}});
    m_game.Wait("BestValue/CoinsMoreText", "197%");
    EXPECT_EQ(m_game.Text("BestValue/PriceText"), "$49.99");
    m_game.Screenshot("header");
    m_game.Click("BestValue/ActionButton");
    m_game.Wait("StoreShelf/Item_2/CostText", "$4.99");
    m_game.Run(1);
    m_game.Screenshot("store");

    // Presses beside the button but within the same offer, and then waits long enough for a dialog
    // to open if the ground took the click.
    m_game.Press(m_game.MiddleOf("StoreShelf/Item_2/BonusContainer"));
    m_game.Release();
    m_game.Run(2);
    EXPECT_FALSE(m_game.IsVisible("TestStoreDialog")) << "the ground of an offer is no button";
    m_game.Click("StoreShelf/Item_2/Button");
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("GoodsReceivedPopup");
    EXPECT_EQ(Account().coins, startingCoins + 150'000);
    EXPECT_EQ(Account().gems, 150);
}

TEST_F(Marketing, TheBestValueFollowsTheStoreAlsoIfItsGraphicIsTheSame)
{
    StartInLobby({.campaigns = {"best-value"}});
    m_game.Wait("BestValue/CoinsMoreText", "197%");
    // Sends store packages and no zone at all. The banner must take its figures from the store:
    // dit 20 becomes "20%" and cot 2.99 becomes "$2.99".
    Send(R"({"bPe": {"pks": [{"pId": "new", "cot": "2.99", "dit": 20, "aSd": "a_b_c",
        "gLt": [{"gTe": "C", "quy": 777}]}]}})");
    m_game.Wait("BestValue/CoinsMoreText", "20%");
    EXPECT_EQ(m_game.Text("BestValue/PriceText"), "$2.99");
}

TEST_F(Marketing, APromotionalRoomHoldsFurtherBannersAndASwipeOnThemClicksNothing)
{
    StartInLobby({.campaigns = {"market-day"}});
    const int firstRoom = StepSwipe::Instance()->CurrentWorld();
    MoveToNextRoom(m_game);
    m_game.Wait("MarketPurse/CoinsText", "105,000");
    m_game.Wait("MarketGift/Nickname", "Welcome");
    m_game.Wait("banner_R11/Image");
    m_game.Screenshot("market");

    // The swipe starts on the gift's button on purpose. It must lead back to the first room, and
    // the unchanged balance shows that the gift wasn't claimed on release.
    m_game.Drag("MarketGift/ActionButton", Vector2(300, 0));
    m_game.Run(2);
    EXPECT_EQ(StepSwipe::Instance()->CurrentWorld(), firstRoom);
    EXPECT_EQ(Account().coins, startingCoins);

    MoveToNextRoom(m_game);
    m_game.Click("banner_R11/Image");
    m_game.Wait("IMSCashierPopup");
}

TEST_F(Marketing, ARoomOfTablesShowsVouchersAndMarksAndJoinsThePressedTable)
{
    StartInLobby({.campaigns = {"guest-tables"}});
    // Grants two vouchers of the same value. They must appear as one view on the one table they
    // fit, and the restart lets the game load them.
    m_server.Grant(app::Driver::playerId, Json::Parse(R"([{"gTe": "V", "vae": 1000, "quy": 2}])"));
    m_game.Restart();
    WaitForLobby();
    MoveToNextRoom(m_game);
    m_game.Wait("Item_1/Target_Points", "3 rounds");
    EXPECT_EQ(m_game.Text("Item_1/DummyVarient"), "Oklahoma");
    EXPECT_EQ(m_game.Text("Item_3/Target_Points"), "100 points\n×3");
    EXPECT_EQ(m_game.Count("GuestTables/VoucherView"), 1);
    EXPECT_TRUE(m_game.IsVisible("Item_3/VoucherView"));

    // Owns the marks added below. Once it is destroyed and Changed is raised, the tables must show
    // none of them.
    auto feature = std::make_unique<Owner>();
    for (const auto& [type, view] : {std::pair("Race", TableMarks::medal),
                                     {"Contest", TableMarks::medal},
                                     {"Quest", TableMarks::badge}}) {
        // Gives a mark to the offer 9102 alone and an empty result to the others. The checks for
        // Item_2 and the join through Button_2 at the end refer to this same table.
        TableMarks::Add(feature.get(), type, {.view = view}, [](const Match& offer) {
            return offer.id == "9102"
                       ? std::optional(TableMark{.icon = ui::Theme::GetSprite("thing/cup"), .amount = 2})
                       : std::nullopt;
        });
    }
    EXPECT_EQ(m_game.Count("GuestTables/Race"), 1) << "after three change events";
    EXPECT_TRUE(m_game.IsVisible("Item_2/Contest") && m_game.IsVisible("Item_2/Quest"));
    EXPECT_FALSE(m_game.IsVisible("Item_2/NoQuestBoostPanel"));
    m_game.Screenshot("tables");
    feature.reset();
    TableMarks::Changed.Raise();
    EXPECT_EQ(m_game.Count("GuestTables/Race") + m_game.Count("GuestTables/Contest"), 0);

    m_game.Click("Button_2");
    m_game.WaitUntil([&] { return m_server.MatchOf(app::Driver::playerId).has_value(); }, "the match");
    EXPECT_EQ(m_server.MatchOf(app::Driver::playerId)->table.id, 9102);
}

TEST_F(Marketing, TheBannersBesideTheGameOpenOneTooltipAtATimeAndDeliver)
{
    StartInLobby({.campaigns = {"table-gift", "table-offer"}});
    GinPlayer player(m_game);
    player.Join(7, {.firstMover = server::North});
    player.WaitForTurn();
    // Taken once the match is running, so that the buy-in doesn't count in the sums that follow:
    // first 750 for the gift, then another 25,000 for the purchase.
    const int64_t coins = Account().coins;

    m_game.Click("TableOffer/btn_tooltip");
    m_game.Wait("TableOffer/Item_2/CostText", "$2.99");
    m_game.Run(0.5);
    m_game.Screenshot("offer");
    // The offer's tooltip is still open here, and opening the gift's must close it.
    m_game.Click("TableGift/btn_tooltip");
    m_game.WaitGone("TableOffer/Tooltip");
    m_game.Wait("TableGift/CoinsAmount", "*750");
    m_game.Screenshot("gift");
    m_game.Click("TableGift/actionBtn");
    m_game.WaitGone("TableGift");
    EXPECT_EQ(Account().coins, coins + 750);
    m_game.Wait("GeneralBonusPopup", "*750*");
    m_game.Run(2);
    m_game.Screenshot("paid");
    EXPECT_TRUE(m_game.IsVisible("GeneralBonusPopup")) << "it can be read, although no coins fly";
    m_game.WaitGone("GeneralBonusPopup");

    m_game.Click("TableOffer/btn_tooltip");
    m_game.Click("TableOffer/Item_1/Button");
    m_game.Click("TestStoreDialog/Buy");
    m_game.WaitUntil([&] { return Account().coins == coins + 750 + 25'000; }, "the purchase");
}

TEST_F(Marketing, ADraggedCardClosesTheTooltipBesideTheGame)
{
    StartInLobby({.campaigns = {"table-gift"}});
    GinPlayer player(m_game);
    player.Join(7, {.firstMover = server::North});
    player.WaitForTurn();
    m_game.Click("TableGift/btn_tooltip");
    m_game.Wait("TableGift/CoinsAmount");

    // The drag would take the card if no tooltip were open. The pile keeps its one card because
    // the press is used up by closing the tooltip, and the same move succeeds right after it.
    player.Drag(player.PilePoint(), player.PointOn(player.Hand().front().ToString()));
    m_game.WaitGone("TableGift/Tooltip", 2);
    EXPECT_EQ(player.Pile().size(), 1U) << "the first press only closes the tooltip";
    player.TakeFromPile(GinPlayer::By::Drag);
}

TEST_F(Marketing, AGiftThatWasTakenBesideTheGameDoesNotComeBackWithTheTable)
{
    StartInLobby({.campaigns = {"table-gift"}});
    GinPlayer player(m_game);
    player.Join(7, {.firstMover = server::North});
    player.WaitForTurn();
    m_game.Click("TableGift/btn_tooltip");
    m_game.Click("TableGift/actionBtn");
    m_game.WaitGone("TableGift");
    m_game.Sleep(3);
    player.WaitForTurn();
    m_game.Run(1);
    // The player has the turn again after the sleep, so a gift that was restored along with the
    // table would be visible by now.
    EXPECT_FALSE(m_game.IsVisible("TableGift"));
}

TEST_F(Marketing, ABannerBesideTheGameComesBackInTheSameMatch)
{
    StartInLobby({.campaigns = {"table-tip"}});
    GinPlayer player(m_game);
    player.Join(7, {.firstMover = server::North});
    m_game.Wait("TableTip");
    Send(R"({"rIZs": ["table-tip"]})");
    m_game.WaitGone("TableTip");
    // A zone with another id arrives at the same location T1 during the match. The place must take
    // it, although its first banner has already been removed.
    Send(R"({"iZMp": {"next-tip": {"tId": "TNO", "mTe": "B", "lon": "T1", "iBe": 1,
                                   "src": "Banners/table-tip.bundle"}}})");
    m_game.Wait("TableTip");
}

TEST_F(Marketing, ATipBesideTheGameClosesAtAPressElsewhere)
{
    StartInLobby({.campaigns = {"table-tip"}});
    GinPlayer player(m_game);
    player.Join(7, {.firstMover = server::North});
    player.WaitForTurn();
    m_game.Click("TableTip/btn_tooltip");
    m_game.Wait("TableTip/Tooltip");
    m_game.Run(0.5);
    m_game.Screenshot("tip");
    // A point away from the tooltip. The half second before it lets the tooltip finish opening, so
    // that the press meets an open one.
    m_game.Press({700, 700});
    m_game.Release();
    m_game.WaitGone("TableTip/Tooltip", 2);
}

TEST_F(Marketing, AnOfferBesideTheResultsClosesAtAPressElsewhere)
{
    StartInLobby({.campaigns = {"table-offer"}});
    GinPlayer player(m_game);
    player.Join(7, {.firstMover = server::North});
    player.WaitForTurn();
    // Quitting ends the match early and leads to the results, where the offer's tooltip must obey
    // the same rule as during play.
    MatchEnding::Instance()->SendQuitGameCommand();
    m_game.WaitUntil([this] { return m_game.CanClick("Controls/Lobby"); }, "the buttons of the results");
    m_game.Click("TableOffer/btn_tooltip");
    m_game.Wait("TableOffer/Tooltip");
    m_game.Press({700, 700});
    m_game.Release();
    m_game.WaitGone("TableOffer/Tooltip", 2);
}

TEST_F(Marketing, AMatchRaisesItsEventsAndItsBannersComeBackForTheNextOne)
{
    StartInLobby({.campaigns = {"table-tip", "starter-purse"}});
    // Ties four events of a match to decisions whose ids can be told apart. The events are listed
    // in the order in which they are expected, and the comparison below checks the order as well
    // as the number: a repeated event would fail too.
    m_server.AddCampaign("moments", Json::Parse(R"({"events": {"13": [{"id": 913}], "26": [{"id": 926}],
                                                             "2": [{"id": 902}], "11": [{"id": 911}]}})"));
    std::vector<int> raised;
    // Declared after the vector and so destroyed before it. The callbacks registered for this
    // owner write into that vector.
    const Owner feature;
    for (const int id : {913, 926, 902, 911})
        Openers::decisions.Add(&feature, marketing::Decision(id),
                               [&](const IMSDecision& decision) { raised.push_back(int(decision.id)); });

    GinPlayer player(m_game);
    player.Join(110);
    m_game.Wait("TableTip");
    player.PlayMatch();
    m_game.Wait("Controls/Lobby", 60);
    m_game.Run(1);
    m_game.Screenshot("results");
    // The table's location is empty once the match is over. The second join must fill it again
    // without a restart.
    EXPECT_FALSE(IMSController::Instance()->HasBannerByLocation("T1"));
    m_game.Click("Controls/Lobby");
    m_game.Wait("LeftPanel");
    m_game.Wait("StarterPurse");
    m_game.Run(2);
    EXPECT_EQ(raised, (std::vector{913, 926, 902, 911}));

    player.Join(110);
    m_game.Wait("TableTip");
}

TEST_F(Marketing, ALateDownloadNeverShowsOverAnotherZone)
{
    // The delay keeps the first download under way while another zone takes the same location H1.
    // The 25 seconds at the end outlast it, so the late graphic has arrived by the time the checks
    // are made.
    m_server.Inject({.where = purseBundle, .delay = 20s});
    StartInLobby({.campaigns = {"starter-purse"}});
    ASSERT_TRUE(m_game.IsVisible("Header/Banner/Loader"));
    Send(
        R"({"iZMp": {"other": {"tId": "BBP", "mTe": "B", "lon": "H1", "iBe": 1, "src": "Banners/best-value.bundle"}}})");
    m_game.Wait("BestValue");
    m_game.Run(25);
    EXPECT_FALSE(m_game.IsVisible("StarterPurse"));
    EXPECT_TRUE(m_game.IsVisible("BestValue"));
}

TEST_F(Marketing, ABannerWhoseBundleFailsOrLacksNodesHarmsNothing)
{
    // The download succeeds but its content can't be opened. The loader must go away in this case
    // too.
    m_server.Inject({.where = purseBundle, .times = 99, .reply = "no archive"});
    m_game.IgnoreErrors("starter-purse");
    StartInLobby({.campaigns = {"starter-purse"}});
    m_game.WaitGone("Header/Banner/Loader");
    EXPECT_FALSE(m_game.IsVisible("StarterPurse"));

    // Each kind of template is paired with the bundle of the inn's gift, whose nodes are not made
    // for it. The view must cope with what it doesn't find and still show the graphic, even for an
    // unknown template. The id is the last field, so that the string can be closed right behind
    // it.
    for (const std::string templateId : {"S1", "BBP", "PO", "TPO", "TBO", "TNO", "PBN", "POT", "unknown"}) {
        Send((R"({"iZMp": {"odd": {"mTe": "B", "lon": "LL1", "iBe": 1, "src": "Banners/inn-gift.bundle",
            "dCt": {"cot": [{"tId": 7, "gId": "G", "gVt": "R", "sGVt": "R", "wTe": "P"}]}, "tId": ")" +
              templateId + "\"}}}")
                 .c_str());
        m_game.Wait("InnGift");
    }
}

TEST_F(Marketing, AFirstGenerationBannerFillsItselfAndCountsWhileHidden)
{
    StartInLobby({.campaigns = {"starter-purse"}});
    // Created inactive, so that the location is set before the view wakes up and looks for its
    // zone.
    const auto holder = SceneObject::Make("Old", TopCanvas(), false);
    holder->Add<IMSBannerView>()->location = "H1";
    holder->SetActive(true);
    m_game.Wait("Old/CoinsText", "30,000");
    holder->SetActive(false);
    // The timer starts just below 48 hours. After 90 hidden seconds it must show 47:58 at once, so
    // it has to follow the clock and not the frames in which it was visible.
    m_game.Run(90);
    holder->SetActive(true);
    m_game.Wait("Old/TimerText", "47:58:*", 2);
    m_game.Click("Old/ActionButton");
    m_game.Wait("TestStoreDialog");
}

TEST_F(Marketing, AVideoBannerShowsItsRewardAndRestsAfterAClick)
{
    // The reward lists two goods, and the banner must name the second: "2 free" and "card packs"
    // belong to the entry with quantity 2, not to the 9 of the first.
    constexpr auto video = R"({"iZMp": {"video": {"mTe": "B", "lon": "LL1", "src": "Banners/market-store.png",
        "mDa": "video+LL1+1", "acn": {"id": 62},
        "dCt": {"cot": [{"gLt": [{"gTe": "C", "quy": 9}, {"gTe": "K", "id": 1, "quy": 2}]}]}}}})";
    StartInLobby({.settings = {{"RVBannerCoolDown", 25}}});
    Send(video);
    m_game.Wait("RVBanner/Amount", "2 free");
    m_game.Wait("RVBanner/Type", "card packs");
    m_game.Screenshot("video");
    m_game.Click("RVBanner");
    m_game.Click("StandInAd/Close");
    m_game.Run(5);
    // About 5 seconds into a rest of 25, the same zone is offered again and must stay hidden. One
    // second and 20 more bring the total past 25, and the next offer is shown.
    Send(video);
    m_game.Run(1);
    EXPECT_FALSE(m_game.IsVisible("RVBanner"));
    m_game.Run(20);
    Send(video);
    m_game.Wait("RVBanner", 2);
}
