#include "cardGames/lobby/Openers.h"
#include "cardGames/lobby/TableMarks.h"
#include "cardGames/marketing/banners/IMSBannerView.h"
#include "cardGames/marketing/banners/IMSBannerView_v2.h"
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

constexpr int64_t startingCoins = 50'000;
constexpr auto purseBundle = "/content/Banners/starter-purse.bundle";

int64_t Coins()
{
    return ModelManager::Instance()->m_user->GetCoins();
}

std::vector<Json> BodiesSentTo(const std::vector<server::LocalServer::Received>& requests,
                               std::string_view path)
{
    std::vector<Json> bodies;
    for (const auto& request : requests)
        if (request.path == path)
            bodies.push_back(request.body);
    return bodies;
}

Json Unpacked(const Json& post)
{
    return Json::Parse(GZipCompressor::DecompressString(post["d"].Text()));
}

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

void MoveToNextRoom(app::Driver& game)
{
    game.Run(1);
    StepSwipe::Instance()->SideArrowsClicked(false);
    game.Run(1.5);
}

}

TEST_F(Marketing, AnOrdinaryPlayerMeetsTwoBannersAndANewOneNone)
{
    StartInLobby({.games = 1, .campaigns = {"starter-purse", "inn-gift"}});
    game.Run(2);
    EXPECT_FALSE(game.IsVisible("StarterPurse") || game.IsVisible("InnGift"));

    server.Change(app::Driver::PlayerId, [](server::Player& player) { player.ginGames = 3; });
    game.Restart();
    WaitForLobby();
    game.Wait("StarterPurse/CoinsText", "30,000");
    game.Wait("InnGift/CoinsAmount", "*500");
    EXPECT_EQ(game.Text("StarterPurse/PriceText"), "$0.99");
    EXPECT_FALSE(game.IsVisible("Header/Wordmark"));
    game.Screenshot("lobby");
}

TEST_F(Marketing, AnOfferThatComesWithTheEndOfAMatchCanBeBoughtAtOnce)
{
    server.AddCampaign("veteran", Json::Parse(R"({"afterGames": 100, "zones": {"veteran": {
        "tId": "S1", "lon": "H1", "src": "Banners/starter-purse.bundle",
        "acn": {"id": 2, "vas": [{"vae": "veteran", "ePId": "com.vantrellgames.marrowfell.0.99_veteran_1"}]},
        "dCt": {"cot": [{"gds": 7000, "cot": "0.99"}]}}}})"));
    StartInLobby();
    server.Change(app::Driver::PlayerId, [](server::Player& account) {
        account.ginGames = 99;
        account.contractGames = 0;
    });
    GinPlayer player(game);
    player.Join(7, {.firstMover = server::North});
    player.WaitForTurn();
    ASSERT_FALSE(IMSController::Instance()->FindIZoneById("veteran"));
    MatchEnding::Instance()->SendQuitGameCommand();
    game.WaitUntil([this] { return game.CanClick("Controls/Lobby"); }, "the buttons of the results");
    game.Click("Controls/Lobby");
    game.WaitGone("Results");
    WaitForLobby();

    const int64_t before = Account().coins;
    game.Click("StarterPurse/ActionButton");
    game.Click("TestStoreDialog/Buy");
    game.Wait("GoodsReceivedPopup");
    EXPECT_EQ(Account().coins, before + 7000);
}

TEST_F(Marketing, ALongPressOnADirectOfferBuysOnceAndUsesItUp)
{
    StartInLobby({.campaigns = {"starter-purse"}});
    game.Press(game.PointOn("StarterPurse/ActionButton"));
    game.Run(3);
    EXPECT_FALSE(game.IsVisible("TestStoreDialog"));
    game.Release();
    game.Click("TestStoreDialog/Buy");
    game.WaitGone("StarterPurse");
    game.Wait("GoodsReceivedPopup");
    EXPECT_EQ(Account().coins, startingCoins + 30'000);
    EXPECT_EQ(Coins(), Account().coins);

    game.Restart();
    WaitForLobby();
    game.Run(2);
    EXPECT_FALSE(game.IsVisible("StarterPurse"));
    EXPECT_TRUE(game.IsVisible("Header/Wordmark"));
}

TEST_F(Marketing, AGiftIsClaimedOnceAndReportedOnceAndComesBackTheNextDay)
{
    StartInLobby(
        {.settings = {{"BannersImpressionTracking", true}}, .campaigns = {"inn-gift", "starter-purse"}});
    game.DoubleClick("InnGift/ActionButton");
    game.Wait("GeneralBonusPopup");
    game.WaitGone("InnGift");
    game.Run(6);
    EXPECT_EQ(Account().coins, startingCoins + 500);
    EXPECT_EQ(Coins(), Account().coins);

    const auto requests = server.TakeReceived();
    EXPECT_EQ(BodiesSentTo(requests, "/api/claimDynamicBonus").size(), 1u);
    // The claim's reply sends the purse again, which must neither reload nor be reported again.
    EXPECT_EQ(BodiesSentTo(requests, "/tracking/impressions").size(), 2u);
    const auto clicks = BodiesSentTo(requests, "/tracking/clicks");
    ASSERT_EQ(clicks.size(), 1u);
    EXPECT_EQ(Unpacked(clicks[0])["zone"].Text(), "inn-gift");
    EXPECT_EQ(Unpacked(clicks[0])["aId"].Int(-1), 0);

    game.Stop();
    game.Skip(24 * 3600);
    game.Restart();
    game.Wait("InnGift");
}

TEST_F(Marketing, AnExpiredBannerGoesAwayForGood)
{
    StartInLobby({.campaigns = {"starter-purse"}});
    game.Wait("StarterPurse/TimerText", "47:59:*");
    game.Stop();
    game.Skip(48 * 3600 - 60);
    game.Restart();
    game.Wait("StarterPurse/TimerText", "00:00:*");
    game.WaitGone("StarterPurse", 70);
    game.Wait("Header/Wordmark");

    game.Restart();
    WaitForLobby();
    EXPECT_FALSE(IMSController::Instance()->FindIZoneById("starter-purse"));
}

TEST_F(Marketing, TheBestValueOpensTheStoreWhoseShelfSellsThePressedOffer)
{
    StartInLobby({.campaigns = {"best-value", "store-shelf"}});
    game.Wait("BestValue/CoinsMoreText", "200%");
    EXPECT_EQ(game.Text("BestValue/PriceText"), "$49.99");
    game.Screenshot("header");
    game.Click("BestValue/ActionButton");
    game.Wait("StoreShelf/Item_2/CostText", "$4.99");
    game.Run(1);
    game.Screenshot("store");

    game.Press(game.MiddleOf("StoreShelf/Item_2/BonusContainer"));
    game.Release();
    game.Run(2);
    EXPECT_FALSE(game.IsVisible("TestStoreDialog")) << "the ground of an offer is no button";
    game.Click("StoreShelf/Item_2/Button");
    game.Click("TestStoreDialog/Buy");
    game.Wait("GoodsReceivedPopup");
    EXPECT_EQ(Account().coins, startingCoins + 150'000);
    EXPECT_EQ(Account().gems, 150);
}

TEST_F(Marketing, APromotionalRoomHoldsFurtherBannersAndASwipeOnThemClicksNothing)
{
    StartInLobby({.campaigns = {"market-day"}});
    const int firstRoom = StepSwipe::Instance()->CurrentWorld();
    MoveToNextRoom(game);
    game.Wait("MarketPurse/CoinsText", "105,000");
    game.Wait("MarketGift/Nickname", "Welcome, *");
    game.Wait("banner_R11/Image");
    game.Screenshot("market");

    game.Drag("MarketGift/ActionButton", Vector2(300, 0));
    game.Run(2);
    EXPECT_EQ(StepSwipe::Instance()->CurrentWorld(), firstRoom);
    EXPECT_EQ(Account().coins, startingCoins);

    MoveToNextRoom(game);
    game.Click("banner_R11/Image");
    game.Wait("IMSCashierPopup");
}

TEST_F(Marketing, ARoomOfTablesShowsVouchersAndMarksAndJoinsThePressedTable)
{
    StartInLobby({.campaigns = {"guest-tables"}});
    server.Grant(app::Driver::PlayerId, Json::Parse(R"([{"gTe": "V", "vae": 1000, "quy": 2}])"));
    game.Restart();
    WaitForLobby();
    MoveToNextRoom(game);
    game.Wait("Item_1/Target_Points", "3 Rd");
    EXPECT_EQ(game.Text("Item_1/DummyVarient"), "Oklahoma");
    EXPECT_EQ(game.Text("Item_3/Target_Points"), "100 points\n3x");
    EXPECT_EQ(game.Count("GuestTables/VoucherView"), 1);
    EXPECT_TRUE(game.IsVisible("Item_3/VoucherView"));

    auto feature = std::make_unique<Owner>();
    for (const char* type : {"Race", "Contest", "Quest"}) {
        TableMarks::Add(feature.get(), type, [](const Match& offer) {
            return offer.m_id == "9102"
                       ? std::optional(TableMark{.icon = ui::Theme::GetSprite("thing/cup"), .amount = 2})
                       : std::nullopt;
        });
    }
    EXPECT_EQ(game.Count("GuestTables/Race"), 1) << "after three change events";
    EXPECT_TRUE(game.IsVisible("Item_2/Contest") && game.IsVisible("Item_2/Quest"));
    EXPECT_FALSE(game.IsVisible("Item_2/NoQuestBoostPanel"));
    game.Screenshot("tables");
    feature.reset();
    TableMarks::Changed.Raise();
    EXPECT_EQ(game.Count("GuestTables/Race") + game.Count("GuestTables/Contest"), 0);

    game.Click("Button_2");
    game.WaitUntil([&] { return server.MatchOf(app::Driver::PlayerId).has_value(); }, "the match");
    EXPECT_EQ(server.MatchOf(app::Driver::PlayerId)->table.id, 9102);
}

TEST_F(Marketing, TheBannersBesideTheGameOpenOneTooltipAtATimeAndDeliver)
{
    StartInLobby({.campaigns = {"table-gift", "table-offer"}});
    GinPlayer player(game);
    player.Join(7, {.firstMover = server::North});
    player.WaitForTurn();
    const int64_t coins = Account().coins;

    game.Click("TableOffer/btn_tooltip");
    game.Wait("TableOffer/Item_2/CostText", "$2.99");
    game.Run(0.5);
    game.Screenshot("offer");
    game.Click("TableGift/btn_tooltip");
    game.WaitGone("TableOffer/Tooltip");
    game.Wait("TableGift/CoinsAmount", "*750");
    game.Screenshot("gift");
    game.Click("TableGift/actionBtn");
    game.WaitGone("TableGift");
    EXPECT_EQ(Account().coins, coins + 750);

    game.Click("TableOffer/btn_tooltip");
    game.Click("TableOffer/Item_1/Button");
    game.Click("TestStoreDialog/Buy");
    game.WaitUntil([&] { return Account().coins == coins + 750 + 25'000; }, "the purchase");
}

TEST_F(Marketing, ATipBesideTheGameClosesAtAPressElsewhere)
{
    StartInLobby({.campaigns = {"table-tip"}});
    GinPlayer player(game);
    player.Join(7, {.firstMover = server::North});
    player.WaitForTurn();
    game.Click("TableTip/btn_tooltip");
    game.Wait("TableTip/Tooltip");
    game.Run(0.5);
    game.Screenshot("tip");
    game.Press({700, 700});
    game.Release();
    game.WaitGone("TableTip/Tooltip", 2);
}

TEST_F(Marketing, AMatchRaisesItsEventsAndItsBannersComeBackForTheNextOne)
{
    StartInLobby({.campaigns = {"table-tip", "starter-purse"}});
    server.AddCampaign("moments", Json::Parse(R"({"events": {"13": [{"id": 913}], "26": [{"id": 926}],
                                                             "2": [{"id": 902}], "11": [{"id": 911}]}})"));
    std::vector<int> raised;
    const Owner feature;
    for (const int id : {913, 926, 902, 911})
        Openers::Decisions.Add(&feature, marketing::Decision(id),
                               [&](const IMSDecision& decision) { raised.push_back(int(decision.id)); });

    GinPlayer player(game);
    player.Join(110);
    game.Wait("TableTip");
    player.PlayMatch();
    game.Wait("Controls/Lobby", 60);
    game.Run(1);
    game.Screenshot("results");
    EXPECT_FALSE(IMSController::Instance()->HasBannerByLocation("T1"));
    game.Click("Controls/Lobby");
    game.Wait("LeftPanel");
    game.Wait("StarterPurse");
    game.Run(2);
    EXPECT_EQ(raised, (std::vector{913, 926, 902, 911}));

    player.Join(110);
    game.Wait("TableTip");
}

TEST_F(Marketing, ALateDownloadNeverShowsOverAnotherZone)
{
    server.Inject({.where = purseBundle, .delay = 20s});
    StartInLobby({.campaigns = {"starter-purse"}});
    ASSERT_TRUE(game.IsVisible("Header/Banner/Loader"));
    Send(
        R"({"iZMp": {"other": {"tId": "BBP", "mTe": "B", "lon": "H1", "iBe": 1, "src": "Banners/best-value.bundle"}}})");
    game.Wait("BestValue");
    game.Run(25);
    EXPECT_FALSE(game.IsVisible("StarterPurse"));
    EXPECT_TRUE(game.IsVisible("BestValue"));
}

TEST_F(Marketing, ABannerWhoseBundleFailsOrLacksNodesHarmsNothing)
{
    server.Inject({.where = purseBundle, .times = 99, .reply = "no archive"});
    game.IgnoreErrors("starter-purse");
    StartInLobby({.campaigns = {"starter-purse"}});
    game.WaitGone("Header/Banner/Loader");
    EXPECT_FALSE(game.IsVisible("StarterPurse"));

    for (const std::string templateId : {"S1", "BBP", "PO", "TPO", "TBO", "TNO", "PBN", "POT", "unknown"}) {
        Send((R"({"iZMp": {"odd": {"mTe": "B", "lon": "LL1", "iBe": 1, "src": "Banners/inn-gift.bundle",
            "dCt": {"cot": [{"tId": 7, "gId": "G", "gVt": "R", "sGVt": "R", "wTe": "P"}]}, "tId": ")" +
              templateId + "\"}}}")
                 .c_str());
        game.Wait("InnGift");
    }
}

TEST_F(Marketing, AFirstGenerationBannerFillsItselfAndCountsWhileHidden)
{
    StartInLobby({.campaigns = {"starter-purse"}});
    const auto holder = SceneObject::Make("Old", TopCanvas(), false);
    holder->Add<IMSBannerView>()->Location = "H1";
    holder->SetActive(true);
    game.Wait("Old/CoinsText", "30,000");
    holder->SetActive(false);
    game.Run(90);
    holder->SetActive(true);
    game.Wait("Old/TimerText", "47:58:*", 2);
    game.Click("Old/ActionButton");
    game.Wait("TestStoreDialog");
}

TEST_F(Marketing, AVideoBannerShowsItsRewardAndRestsAfterAClick)
{
    constexpr auto video = R"({"iZMp": {"video": {"mTe": "B", "lon": "LL1", "src": "Banners/market-store.png",
        "acn": {"id": 62}, "dCt": {"cot": [{"gLt": [{"gTe": "C", "quy": 9}, {"gTe": "K", "id": 1, "quy": 2}]}]}}}})";
    StartInLobby({.settings = {{"RVBannerCoolDown", 25}}});
    Send(video);
    game.Wait("RVBanner/Amount", "×2 for nothing");
    game.Screenshot("video");
    game.Click("RVBanner");
    game.Click("StandInAd/Close");
    game.Run(5);
    Send(video);
    game.Run(1);
    EXPECT_FALSE(game.IsVisible("RVBanner"));
    game.Run(20);
    Send(video);
    game.Wait("RVBanner", 2);
}
