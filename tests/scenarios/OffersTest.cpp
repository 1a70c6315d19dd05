#include "cardGames/marketing/offers/IMSBonusPopup.h"
#include "cardGames/marketing/offers/IMSPOPopup.h"
#include "cardGames/marketing/offers/IMSTemplatePopup.h"
#include "cardGames/marketing/offers/RafflePOPopup.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/store/CashierController.h"
#include "common/base/FindDeepChild.h"
#include "common/base/FormatUtils.h"
#include "common/marketing/IMSController.h"
#include "common/marketing/IMSModelParser.h"
#include "common/popups/PopupManager.h"
#include "engine/data/Preferences.h"
#include "engine/device/StreamedVideo.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/startup/LobbyController.h"
#include "server/Files.h"
#include "server/net/MakeZip.h"
#include "support/Scenario.h"

using namespace rummy;
using namespace std::chrono_literals;
using Marketing = Scenario;
using AddMode = PopupManager::AddMode;

namespace {

constexpr int64_t startingCoins = 50'000;
constexpr int64_t luckyPurse = 50'000;

int64_t Coins()
{
    return ModelManager::Instance()->m_user->GetCoins();
}

bool IsPopupShown()
{
    return PopupManager::Instance()->IsPopupShown();
}

void Raise(marketing::Event event)
{
    IMSController::Instance()->TriggerEvent(event, false);
}

int CountRequests(server::LocalServer& server, std::string_view path)
{
    return int(std::ranges::count(server.TakeReceived(), path, &server::LocalServer::Received::path));
}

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
    while (IsPopupShown()) {
        PopupManager::Instance()->RemoveAllPopups();
        game.Run(1);
    }
}

MarketingData::ZonePointer Zone(const std::string& json)
{
    return IMSModelParser::ParseInteractionZone("zone", Json::Parse(json));
}

// The next download of the bundle brings this view in place of its content.
void Replace(server::LocalServer& server, const std::string& bundle, const std::string& view,
             const std::string& clip = "<clip/>")
{
    server.Inject({.where = "/content/Offers/" + bundle,
                   .reply = MakeZip({{"Content.xml", view}, {"Clip.xml", clip}})});
}

}

// --- purchase offers

TEST_F(Marketing, TooFewCoinsBringAnOfferWhoseUsesAreCounted)
{
    StartInLobby({.coins = 10, .campaigns = {"top-up"}});
    LobbyController::Instance()->ConnectToTable(RummyModelManager::Instance()->GetSingleRummyMatch("7"));
    game.Wait("TopUp/UseLimitText", "2/2 Available");
    EXPECT_EQ(game.Text("Item_2/CostText"), "$1.99");
    Look(game, "offer");
    EXPECT_EQ(CountRequests(server, "/tracking/impressions"), 1);

    game.Press(game.PointOn("Item_3/Button"));
    game.Run(3);
    game.Release();
    game.Click("TestStoreDialog/Buy");
    game.Wait("GoodsReceivedPopup");
    EXPECT_EQ(CountRequests(server, "/api/purchase"), 1);
    EXPECT_EQ(Account().coins, 175'010);
    EXPECT_EQ(Account().gems, 70);
    EXPECT_EQ(Coins(), 175'010);

    ClosePopups(game);
    Raise(IMSController::EVENT_INSUFFICIANT_BALANCE);
    game.Wait("TopUp/UseLimitText", "1/2 Available");
}

TEST_F(Marketing, AnOfferThatAnActionHasOpenedIgnoresTheCloseButtonAtFirst)
{
    StartInLobby({.campaigns = {"top-up"}});
    PopupManager::Instance()->Show<IMSPOPopup>(AddMode::ShowAndRemove, {},
                                               IMSController::Instance()->FindIZoneById("top-up"),
                                               PopupManager::OpenType::ACTION);
    game.Wait("TopUp");
    game.Key(Key::Back);
    game.Run(1.5);
    EXPECT_TRUE(game.IsVisible("TopUp"));
    game.Key(Key::Back);
    game.WaitGone("TopUp", 1);
}

TEST_F(Marketing, AnExchangeTakesThePressedEntryAndOffersGemsToThoseWhoLackThem)
{
    // The offer first sells gems to those who can't pay its dearest entry.
    const Json entries = server::ReadData("campaigns/gem-swap.json")["zones"]["gem-swap"]["dCt"]["cot"];
    const int gems = entries[2]["cGLt"][0]["quy"].Int();
    const int left = gems - entries[1]["cGLt"][0]["quy"].Int();
    StartInLobby({.level = 20, .gems = gems, .campaigns = {"gem-swap"}});
    Raise(IMSController::EVENT_CLOSE_CASHIER);
    game.Wait("ViewExchange");
    Look(game, "exchange");
    game.Click("Item_2/Button");
    game.Wait("GoodsReceivedPopup");
    EXPECT_EQ(Account().gems, left);
    EXPECT_EQ(Account().goods[0]["vae"].Int(), 1000);
    EXPECT_EQ(Account().goods[0]["quy"].Int(), 5);

    ClosePopups(game);
    Raise(IMSController::EVENT_CLOSE_CASHIER);
    game.Wait("GemBalance", std::to_string(left));
    game.Wait("ExchangeCostText", Format("You need*{0}", gems));
    EXPECT_EQ(game.Text("ExchangeGoodsText"), "5x");
    Look(game, "gems");
    game.Click("Item_2/Button");
    game.Wait("TestStoreDialog");
    EXPECT_FALSE(IsPopupShown());
    game.Click("TestStoreDialog/Buy");
    game.Run(3);
    EXPECT_EQ(Account().gems, left + 110);
}

TEST_F(Marketing, TheTailorSellsAnItemOnce)
{
    StartInLobby({.campaigns = {"tailor"}});
    Pay(game, "Tailor/Item_2/Button");
    game.Wait("GoodsReceivedPopup");
    game.Restart();
    game.Wait("Tailor/Item_2/Owned");
    EXPECT_EQ(game.Count("Tailor/Button"), 2);
    Look(game, "tailor");
}

// --- tables

TEST_F(Marketing, AnInvitationJoinsThePressedTable)
{
    StartInLobby({.campaigns = {"invitation"}});
    Raise(IMSController::EVENT_BACK_TO_LOBBY);
    game.Wait("Invitation/Item_1/Target_Points", "50 Pt");
    Look(game, "tables");
    game.Click("Invitation/Button_2");
    game.WaitUntil([&] { return Account().coins != startingCoins; }, "the buy-in");
    EXPECT_EQ(Account().coins, startingCoins - 250);
}

TEST_F(Marketing, TheVariantRoomShowsTheTablesOfTheChosenCategory)
{
    StartInLobby({.campaigns = {"variant-room"}});
    game.Click("VariantRoomBanner/ActionButton");
    game.Wait("OklahomaTables/Item_1/Target_Points", "3 Rd");
    Look(game, "room");
    EXPECT_FALSE(game.IsVisible("Offer/Loader"));
    server.Inject({.where = "/content/Offers/jokers-tables.bundle", .delay = std::chrono::seconds(3)});
    game.Click("Categories/jokers-category");
    game.Wait("Offer/Loader", 1);
    game.Click("JokersTables/Button_2");
    game.WaitUntil([&] { return Account().coins != startingCoins; }, "the buy-in");
    EXPECT_EQ(Account().coins, startingCoins - 3000);
}

// --- the raffle

TEST_F(Marketing, TheRaffleShowsThePrizeThatWasCredited)
{
    StartInLobby({.campaigns = {"raffle"}});
    game.Click("RaffleBanner/ActionButton");
    game.Wait("index_3", "60,000");
    Look(game, "offer");
    game.Click("Raffle/closeBtn");
    game.Wait("QuestionWithGoodsPopup", "*60,000");
    Look(game, "question");
    game.Key(Key::Back);
    game.WaitGone("QuestionWithGoodsPopup");

    game.Click("buyBtn_1");
    game.Wait("TestStoreDialog");
    EXPECT_FALSE(game.IsVisible("Raffle/closeBtn"));
    CancelPayment(game);
    game.Wait("Raffle/closeBtn");

    game.Click("buyBtn_3");
    auto other = std::make_shared<IMSGoodsList>();
    other->m_coins = {777};
    CashierController::Instance()->PurchaseCompleted.Raise("a recovered product", other);
    game.Click("TestStoreDialog/Buy");
    game.Wait("Reward_Amount_Text");
    const int64_t prize = Account().coins - startingCoins;
    game.Wait("Reward_Amount_Text", '*' + FormatUtils::FormatBalance(prize));
    const int drawn = prize == 20'000 ? 1 : prize == 30'000 ? 2 : 3;
    EXPECT_TRUE(game.IsVisible(Format("Mark{0}", drawn)));
    EXPECT_EQ(game.Find("Card3/Pile")->Get<ui::Image>()->Sprite(),
              game.Find(Format("Prize{0}/Pile", drawn))->Get<ui::Image>()->Sprite());
    Look(game, "won");
    game.Click("collectBtn");
    game.WaitGone("RafflePOPopup");
    game.Wait("Header/CoinsText", FormatUtils::FormatBalance(Account().coins));
    game.WaitGone("RaffleBanner");
}

TEST_F(Marketing, ARaffleThatIsGoneBeforeTheAnswerStillShowsItsPrize)
{
    StartInLobby({.campaigns = {"raffle"}});
    server.Inject({.where = "/api/purchase", .delay = 4s});
    game.Click("RaffleBanner/ActionButton");
    Pay(game, "buyBtn_2");
    ClosePopups(game);
    game.Wait("GoodsReceivedPopup");
    EXPECT_GT(Coins(), startingCoins);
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
        std::string clip = R"(<clip><state name="idle"/>)";
        for (int slot = 1; slot <= 3; ++slot)
            clip += Format(R"(<state name="s{0}" on="{1}"/>)", slot, Format(each.trigger, slot));
        Replace(
            server, each.version,
            Format(
                R"(<object name="Draw"><Animator clip="Clip"/><object name="Version"><object name="{0}"/></object>{1}</object>)",
                each.version, each.nodes),
            clip + "</clip>");
        const auto zone =
            std::make_shared<IMSInteractionZone>(*IMSController::Instance()->FindIZoneById("raffle"));
        zone->source = "Offers/" + each.version;
        PopupManager::Instance()->Show<RafflePOPopup>(AddMode::ShowAndRemove, {}, zone);

        const int64_t before = Coins();
        Pay(game, "Draw/buyBtn*");
        game.Run(2);
        EXPECT_EQ(FindDeep<ui::LabelBase>(game.Find("Draw"), each.slotLabel)->Text(), each.slotText);
        game.Wait("Reward_Amount_Text", '*' + FormatUtils::FormatBalance(Coins() - before));
        ClosePopups(game);
    }
}

// --- the spin after a purchase

TEST_F(Marketing, TheWheelFollowsItsPurchaseAndPaysWhatItShows)
{
    StartInLobby({.campaigns = {"lucky-wheel"}});
    game.Wait("LuckyPurse/CoinsText", "*50,000");
    Look(game, "purse");
    Pay(game, "LuckyPurse/Button_1");
    game.Wait("PurchaseAutoMessagePopup");
    game.WaitGone("PurchaseAutoMessagePopup");
    game.Wait("winUpTo", "*300,000");
    Look(game, "offer");

    game.Click("Wheel/buyBtn");
    CancelPayment(game);
    game.WaitUntil([&] { return game.CanClick("Wheel/closeBtn"); }, "the close button");
    server.Inject({.where = "/api/purchase", .delay = 3s});
    Pay(game, "Wheel/buyBtn");
    game.Key(Key::Back);
    game.Run(1);
    EXPECT_FALSE(game.IsVisible("QuestionWithGoodsPopup"));

    game.Wait("Summary/Last_Purchase", "*50,000");
    const int64_t won = Account().coins - startingCoins - luckyPurse;
    EXPECT_GE(won, luckyPurse);
    game.Wait("Summary/Win", '*' + FormatUtils::FormatBalance(won));
    Look(game, "won");
    const auto fields = game.Find("Wheel/Disc")->GetAllBelow<ui::LabelBase>();
    const auto top =
        std::ranges::max(fields, {}, [](const auto& field) { return field->Object()->Position().y; });
    EXPECT_EQ(top->Text(), Format("{0}x", double(won) / luckyPurse));

    game.Click("collectBtn");
    game.Wait("GoodsReceivedPopup", '*' + FormatUtils::FormatBalance(luckyPurse + won));
    EXPECT_EQ(Coins(), Account().coins);
}

TEST_F(Marketing, LeavingTheWheelShowsThePurchaseAndOtherPurchasesBringNoWheel)
{
    StartInLobby({.campaigns = {"lucky-wheel"}});
    Pay(game, "LuckyPurse/Button_1");
    game.Wait("PurchaseAutoMessagePopup");
    game.Click("Wheel/closeBtn");
    game.Wait("QuestionWithGoodsPopup", "*300,000");
    game.Click("[Stay]");
    game.Click("Wheel/closeBtn");
    game.Click("[Leave]");
    game.Wait("GoodsReceivedPopup", "*50,000");

    ClosePopups(game);
    game.Click("BuyCoins");
    Pay(game, "CashierItem1/Button");
    game.Wait("GoodsReceivedPopup", "*20,000");
    EXPECT_EQ(PopupManager::Instance()->ActivePopupCount(), 1);
}

TEST_F(Marketing, AWheelThatCannotBeLoadedLosesNoPurchase)
{
    StartInLobby({.campaigns = {"lucky-wheel"}});
    server.Inject({.where = "/content/Offers/wheel.bundle", .times = 9, .status = 404});
    game.IgnoreErrors("wheel");
    Pay(game, "LuckyPurse/Button_1");
    game.Wait("GoodsReceivedPopup", "*50,000");
    EXPECT_EQ(Coins(), startingCoins + luckyPurse);
}

TEST_F(Marketing, APurchaseWhoseWheelIsNotOfferedOrIsDroppedShowsItsCoins)
{
    Json campaign = server::ReadData("campaigns/lucky-wheel.json");
    server.AddCampaign("lucky-wheel", campaign.Set("zones", Json(campaign["zones"]).Remove("lucky-wheel")));
    StartInLobby();
    game.ExpectError("MGAP purchase found but no IMS MGAP popup exists!");
    Pay(game, "LuckyPurse/Button_1");
    game.Wait("GoodsReceivedPopup", "*50,000");
    game.Wait("Header/CoinBox", "100,000");

    server.AddCampaign("lucky-wheel", server::ReadData("campaigns/lucky-wheel.json"));
    game.Stop();
    game.Skip(25 * 3600);
    game.Restart();
    Pay(game, "LuckyPurse/Button_1");
    game.WaitUntil([] { return Coins() == 150'000; }, "the answer");
    PopupManager::Instance()->RemoveAllPopups();
    game.Wait("GoodsReceivedPopup", "*50,000");
    game.Click("GoodsReceivedPopup/OK");
    game.Wait("Header/CoinBox", "150,000");
}

TEST_F(Marketing, AWheelWithoutItsAnimationsShowsBothPurchasesAtOnce)
{
    StartInLobby({.campaigns = {"lucky-wheel"}});
    Replace(server, "wheel.bundle", R"(<object name="Wheel"><object name="Version"><object name="3"/></object>
        <object name="Info_Screen"><object name="Panels"><object name="Coins" active="false"><button name="buyBtn"/></object></object></object></object>)");
    game.ExpectError("This factor doesn't correspond to the animations");
    Pay(game, "LuckyPurse/Button_1");
    game.Wait("PurchaseAutoMessagePopup");
    Pay(game, "Wheel/buyBtn");
    game.Wait("GoodsReceivedPopup");
    game.Wait("GoodsReceivedPopup", '*' + FormatUtils::FormatBalance(Account().coins - startingCoins));
}

TEST_F(Marketing, ASpinWithGoodsShowsOneLevelBeforeAndBothPurchasesAfter)
{
    server.AddCampaign("gem-wheel", Json::Parse(R"({"events": {"5": [{"id": 1, "iZs": ["gem-wheel"]}]},
        "zones": {"gem-wheel": {"tId": "MG", "src": "Offers/gem-wheel", "follows": "p5",
            "acn": {"id": 2, "vas": [{"vae": "spin", "ePId": "com.vantrellgames.marrowfell.1.99_gem_spin"}]},
            "dCt": {"cot": [{"cot": 1.99, "gSLt": [[{"gTe": "C", "quy": 9, "far": 1.5}, {"gTe": "G", "quy": 7}],
                                                   [{"gTe": "C", "quy": 9, "far": 1.5}, {"gTe": "G", "quy": 7}]]}]}}}})"));
    Replace(server, "gem-wheel",
            R"(<object name="Wheel"><Animator clip="Clip"/><object name="Version"><object name="2"/></object>
        <object name="Left_Side" at="-400 0"><object name="Coins_With_Goods"><button name="buyBtn" at="0 -200"/>
            <object name="GV_Placeholder" size="300 150"><object name="C_2X1_Goods"/></object></object></object>
        <object name="Summary_Screen"><object name="Coins_With_Goods" active="false"><button name="collectBtn" at="0 -200"/>
            <object name="GV_Sum"><object size="300 150"><object name="C_2X1_Goods"/></object></object></object></object></object>)",
            R"(<clip><state name="idle"/><state name="won" on="Anim_1.5"/></clip>)");
    StartInLobby();
    game.Click("BuyCoins");
    Pay(game, "CashierItem5/Button"); // with 50 gems
    game.Wait("PurchaseAutoMessagePopup");
    game.WaitGone("PurchaseAutoMessagePopup");
    game.Wait("Left_Side/GV_Placeholder");
    EXPECT_EQ(game.Text("Left_Side/GV_Placeholder"), "7x");
    Pay(game, "Wheel/buyBtn");
    game.Wait("GV_Sum", "57x");
    game.Click("collectBtn");
    game.Wait("GoodsReceivedPopup", "*1,000,009");
}

// --- images

TEST_F(Marketing, APictureSellsThePressedOffer)
{
    StartInLobby({.campaigns = {"harvest-fair"}});
    game.Wait("IMSTemplatePopup/Offer2/Buy");
    EXPECT_FALSE(game.IsVisible("IMSTemplatePopup/Timer")) << "it does not return today";
    Look(game, "picture");
    EXPECT_EQ(CountRequests(server, "/tracking/impressions"), 1);
    Pay(game, "Offer2/Buy");
    game.Wait("GoodsReceivedPopup");
    EXPECT_EQ(CountRequests(server, "/tracking/clicks"), 1);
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
        {"S7", 2, 1, "25K"},           {"S1", 2, 3, "$49.99"},
        {"S1", 2, 4, "$49.99"},        {"B1", 36, 1, "*3,000,000"},
        {"S30", 39, 1, "Only*"},       {"S1", 1, 1, "Continue"},
    };
    const Json entry = Json::Parse(
        R"({"gds": 3000000, "cot": "49.99", "pMe": "200", "gLt": [{"gTe": "V", "vae": 25000, "quy": 2}, {"gTe": "C"}]})");
    StartInLobby();
    for (const auto& [templateId, action, offers, text] : cases) {
        const auto zone = Zone(R"({"src": "Offers/harvest-fair.png", "cBn": "L", "trg": {"iEe": 1}})");
        zone->templateId = templateId;
        zone->action = {marketing::Action(action), {size_t(offers), std::make_shared<IMSActionValue>()}};
        zone->dynamicContent.content.assign(size_t(offers), entry);
        zone->viewLimit =
            std::make_shared<IMSViewLimit>(IMSViewLimit{Clock::UnixSeconds() + 24 * 3600, "", true});
        PopupManager::Instance()->Show<IMSTemplatePopup>(AddMode::ShowAndRemove, {}, zone);
        game.Wait("IMSTemplatePopup", text);
        game.Wait("IMSTemplatePopup/Timer", "23:59:*");
        game.Run(1);
        if (offers == 4)
            game.Screenshot("four");
        else
            game.CheckLabels(templateId);
        EXPECT_EQ(CountRequests(server, "/tracking/impressions"), 1) << templateId;
        game.Click("NoThanks");
        game.WaitGone("IMSTemplatePopup");
    }
}

TEST_F(Marketing, APictureWithoutCloseButtonStaysUntilItExpires)
{
    StartInLobby();
    const auto zone = Zone(R"({"src": "Offers/harvest-fair.png", "cBn": "N", "acn": {"id": 2}})");
    zone->viewLimit = std::make_shared<IMSViewLimit>(IMSViewLimit{Clock::UnixSeconds() + 6, "", false});
    PopupManager::Instance()->Show<IMSTemplatePopup>(AddMode::ShowAndRemove, {}, zone);
    game.Run(2);
    game.Key(Key::Back);
    game.Run(2);
    EXPECT_TRUE(game.IsVisible("IMSTemplatePopup/Picture"));
    EXPECT_FALSE(game.IsVisible("IMSTemplatePopup/Timer"));
    game.WaitGone("IMSTemplatePopup", 4);
}

// --- content that does not arrive as it should

TEST_F(Marketing, NoOfferTrapsThePlayerWhateverIsDownloaded)
{
    StartInLobby();
    game.IgnoreErrors("Offers/");
    game.IgnoreErrors("iZone");
    game.ExpectError("Error loading remote image");
    game.ExpectError("Left out a table offer");
    int number = 0;
    const auto open = [&](const std::string& templateId, server::Fault fault) {
        const auto zone = Zone(R"({"acn": {"id": 2}, "dCt": {"cot": [{"gLt": [{"gTe": "C", "quy": 5}]}]}})");
        zone->templateId = templateId;
        zone->source = Format("Offers/{0}", ++number);
        fault.where = "/content/" + zone->source;
        fault.times = 9;
        server.Inject(fault);
        IMSController::Instance()->AddIZone(zone);
        IMSController::Instance()->ParseIMSData(
            Json::Parse(R"({"evs": {"12": {"des": [{"id": 1, "iZs": ["zone"]}]}}})"), false);
        Raise(IMSController::EVENT_BONUS_AWARD);
        ASSERT_TRUE(IsPopupShown());
    };
    const auto waitUntilClosed = [&] {
        game.WaitUntil([] { return !IsPopupShown(); }, Format("the end of offer {0}", number), 12);
    };

    for (const std::string templateId : {"PO", "APO", "OT", "RF", "MG", "S1"}) {
        const bool isPicture = templateId == "S1";
        open(templateId, {.where = "", .status = 404});
        waitUntilClosed();
        open(templateId, {.where = "", .reply = "damaged"});
        waitUntilClosed();
        open(templateId, {.where = "", .delay = 25s});
        if (isPicture)
            game.Click("IMSTemplatePopup/Close");
        waitUntilClosed();
        if (isPicture)
            continue;
        open(templateId, {.where = "", .reply = MakeZip({{"Empty.xml", "<object/>"}})});
        game.Click("closeBtn");
        if (templateId == "MG")
            game.Click("[Leave]");
        waitUntilClosed();
    }
}

// --- popups that lead elsewhere, ads and videos

TEST_F(Marketing, NewsLeadToTheEditorAndTheStore)
{
    StartInLobby({.campaigns = {"new-look", "store-news"}});
    game.Wait("NewLook");
    Look(game, "look");
    game.Click("NewLook/actionBtn");
    game.Wait("AvatarCreationPopup");
    ClosePopups(game);

    Raise(IMSController::EVENT_BONUS_AWARD);
    game.Wait("StoreNews/BonusText", "200%");
    Look(game, "store");
    game.Click("StoreNews/actionBtn");
    game.Wait("IMSCashierPopup");
}

TEST_F(Marketing, AnAdBreakHoldsTheQueueUntilItIsClosed)
{
    StartInLobby({.campaigns = {"ad-break"}});
    game.Run(2);
    Raise(IMSController::EVENT_BACK_TO_LOBBY);
    game.Wait("StandInAd");
    EXPECT_TRUE(IsPopupShown());
    game.Click("StandInAd/Close");
    game.WaitUntil([] { return !IsPopupShown(); }, "the end of the break");
    EXPECT_EQ(CountRequests(server, "/tracking/impressions"), 1);
}

TEST_F(Marketing, TheOfferCounterNeverRisesAndGoesOnWhenReopened)
{
    StartInLobby();
    engine::data::Preferences::Instance().Set("OffersCountDown", "not a list");
    game.ExpectError("Failed to load data");
    Replace(
        server, "counter",
        R"(<label name="Left" size="300 60"><PurchaseOfferCounting curve="0 1; 0.5 0.2; 1 0.9"/></label>)");
    const auto zone = Zone(R"({"src": "Offers/counter"})");
    zone->viewLimit = std::make_shared<IMSViewLimit>(IMSViewLimit{Clock::UnixSeconds() + 24, "", false});
    const auto open = [&] {
        PopupManager::Instance()->Show<IMSBundlePopup>(AddMode::ShowAndRemove, {}, zone);
    };
    open();
    game.Wait("IMSBundlePopup/Left", "2/ 2");
    game.Run(8);
    open();
    game.Run(14);
    EXPECT_EQ(game.Text("IMSBundlePopup/Left"), "0/ 2");
}
