// The old slate mine, from the lobby's shelf to the grand prize and the boards after it.
#include "scenarios/picker/PickerScenario.h"
#include "server/World.h"
#include "support/FixedRandom.h"
#include "support/Prizes.h"
#include "support/ViewFrom.h"

#include "cardGames/lobby/LobbyContext.h"
#include "common/marketing/IMSController.h"
#include "common/popups/PopupManager.h"
#include "rummy/match/Reconnection.h"

namespace {

constexpr int oklahoma = 13; // to 50 points, buy-in 500

TEST_F(Picker, IsIntroducedAndExplained)
{
    Start({.level = 15, .gems = 100, .seesIntroductions = true}, false);
    game.Wait("PickerLobbyFTUE");
    Save("introduction", 1);
    game.Click("PickerLobbyFTUE/Bubble");
    game.Wait("Ftue/ContinueButton");
    for (const char* step : {"guide-1", "guide-2"}) {
        Save(step, 2);
        game.Click("Ftue/ContinueButton");
    }
    Save("guide-3", 2);
    game.Click("Box0");
    WaitForEnd();
    Save("guide-4", 2);
    EXPECT_EQ(Record()["boxes"][0].Int(), 0);
    game.Click("Ftue/ContinueButton");
    game.WaitGone("Ftue");
    ExpectStateOfServer();

    game.Click("PickerLounge/InfoButton");
    Save("info");
    game.Key(Key::Back);
    game.WaitGone("PickerInfo");
    game.Key(Key::Back);
    game.WaitGone("PickerLounge");
    Save("lobby");
    Open();
    EXPECT_FALSE(game.IsVisible("Ftue"));
}

TEST_F(Picker, IsExplainedOverThePopupThatAsksForIt)
{
    Start();
    common::PopupManager::Instance()->ShowMessagePopup("Have you seen the mine?",
                                                       common::PopupManager::AddMode::ShowAndRemove);
    game.Wait("MessagePopup");
    const auto zone = std::make_shared<common::IMSInteractionZone>();
    zone->action.id = common::IMSController::ACTION_OPEN_PICKER_INFO;
    common::IMSController::Instance()->ExecuteAction(zone, 0);
    game.Wait("PickerInfo");
    game.Key(Key::Back);
    game.Wait("MessagePopup");
    game.Click("MessagePopup/OK");
    game.WaitGone("MessagePopup");

    common::IMSController::Instance()->ExecuteAction(zone, 0); // from a banner in the lobby
    game.Wait("PickerInfo");
    game.Key(Key::Back);
    game.WaitGone("PickerInfo");
    game.Run(1);
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown());
}

TEST_F(Picker, EachBoxGivesWhatItHolds)
{
    Start();
    Open();
    Save("board");
    Hide({coins, hammers, nothing, amber, adder});
    const int64_t before = Account().coins;
    Break(0);
    ExpectStateOfServer();
    EXPECT_EQ(cardGames::SignedInPlayer()->GetCoins(), before + 700);
    EXPECT_EQ(game.Text("Counter/Amount"), "7");

    game.Click("Box1");
    Save("hammers", 1);
    EXPECT_EQ(game.Text("Counter/Amount"), "6") << "those from the box have not been delivered";
    ExpectStateOfServer();
    EXPECT_EQ(game.Text("Counter/Amount"), "9");
    Break(2);
    game.Click("Box3");
    Save("gem", 1.2);
    WaitForEnd();
    ExpectStateOfServer();
    EXPECT_EQ(Shown().miniJackpots[0].currentItems, 1);

    Break(4);
    Save("adder", 1);
    EXPECT_FALSE(game.CanClick("PickerLounge/CloseButton"));
    game.Click("Disqualified/CollectButton");
    game.WaitGone("PickerLounge");
    Open();
    ExpectStateOfServer();
}

TEST_F(Picker, AFullTubIsPaidAndStartsAgain)
{
    Start();
    Open();
    Hide({amber, peridot, peridot});
    game.Click("Counter/Factor");
    game.Click("Counter/Factor");
    EXPECT_EQ(Shown().currentFactor(), 3);
    Save("factor", 0.3);
    const int64_t before = Account().coins;
    game.Click("Box5");
    Save("full", 3);
    Save("paid", 1);
    WaitForEnd();
    EXPECT_EQ(Account().coins, before + server::CoinsIn(data["tubs"][0]["goods"]));
    ExpectStateOfServer();
    EXPECT_EQ(HammersOfServer(), 5);
    EXPECT_EQ(Shown().miniJackpots[0].currentItems, 0);

    Break(1);
    EXPECT_EQ(Shown().currentFactor(), 2) << "no more than the player has";
    Break(2); // fills the tub of hammers
    ExpectStateOfServer();
    EXPECT_EQ(HammersOfServer(), data["tubs"][1]["goods"][0]["quy"].Int());
}

TEST_F(Picker, TheCupsLeadThroughAllBoardsToTheGrandPrize)
{
    Start();
    Open();
    for (const int tier : {1, 2, 4, 8, 9, 10}) {
        if (Shown().currentTier != tier) {
            Cheat("setTier", "tOId", tier);
            game.Run(3);
        }
        Save(cardGames::Format("board-{0}", tier));
        Hide({cup});
        game.Click("Box1");
        Save(cardGames::Format("cup-{0}", tier), 1.3);
        WaitForEnd();
        game.Wait("TierCollection/CollectButton");
        Save(cardGames::Format("prize-{0}", tier), 1);
        EXPECT_FALSE(game.CanClick("PickerLounge/CloseButton"));
        game.Click("TierCollection/CollectButton");
        WaitForEnd();
        game.WaitGone("TierCollection/CollectButton");
        ExpectStateOfServer();
        Cheat("setPickersBalance", "quy", 8);
    }
    game.Wait("PlanPrize/CollectButton");
    Save("grand-prize", 1);
    const int64_t before = Account().coins;
    game.Click("PlanPrize/CollectButton");
    Feast();
    WaitForEnd();
    game.WaitGone("PlanPrize/CollectButton");
    EXPECT_EQ(Account().coins, before + server::CoinsIn(data["grandPrize"]));
    ExpectStateOfServer();
    Save("after");
    EXPECT_EQ(Shown().planState, "L");
    Hide({cup});
    Break(3);
    game.Click("TierCollection/CollectButton");
    WaitForEnd();
    ExpectStateOfServer();
    EXPECT_EQ(Shown().currentTier, 12);
}

TEST_F(Picker, DrawsFromTheStockBringHammers)
{
    const int forAward = data["match"]["itemsForAward"].Int();
    const int itemsOfADraw = data["match"]["tables"][0]["items"].Int();
    Start();
    EXPECT_EQ(game.Text("Badges/Picker[0]"), "×1");
    Join(oklahoma, {.deals = {{.north = "AS2S3S4D5D6D7H8H9HKC", .upCard = "2C", .stock = "KH"}}});
    game.Run(3);
    EXPECT_EQ(game.Text("PickerCounter/Bar/Text"), "0/" + std::to_string(forAward));
    Save("counter");
    game.Click("PickerCounter");
    Save("tooltip");
    game.Click("TableBanners/Close");
    Change([=](Json& record) { record.Set("items", forAward - 1); });
    rummy::Reconnection::Instance()->ReconnectForRefresh(false);
    game.Run(3);
    EXPECT_EQ(game.Text("PickerCounter/Bar/Text"),
              std::to_string(forAward - 1) + "/" + std::to_string(forAward));

    player.Pass();
    player.WaitForTurn();
    server.Access([&](server::World& world) {
        world.random = server::BeginningWith(0, data["match"]["oneDrawOf"].Int());
    });
    player.DrawAndDiscard();
    Save("comet", 0.4);
    game.Wait("PickerCounter/Bar/Text", std::to_string(itemsOfADraw - 1) + "/" + std::to_string(forAward));
    Save("counted");
    player.WaitForTurn();
    EndMatch();
    WaitForControl();
    Save("results");
    BackToLobby();
    game.Run(2);
    EXPECT_EQ(HammersOfServer(), data["welcomeHammers"].Int() + data["match"]["movesPerAward"].Int());
    ExpectStateOfServer();
}

TEST_F(Picker, WithoutHammersThePlayerIsOfferedSome)
{
    Start({.level = 15, .gems = 20});
    Open();
    Hide({nothing});
    Cheat("setPickersBalance", "quy", 1);
    Break(0);
    EXPECT_FALSE(game.IsVisible("OutOfPickers/Screen")) << "it covers what was in the last box";
    game.Wait("OutOfPickers/BuyButton");
    Save("no-hammers", 1);
    game.Click("OutOfPickers/BuyButton");
    game.Wait("MineHammers");
    game.Wait("ViewGemstore"); // The most hammers cost more than the player has.
    Save("gems", 1);
    game.Click("ViewGemstore/Item_1/Button");
    game.Click("TestStoreDialog/Buy");
    game.Wait("ViewExchange/Item_2/Button");
    Save("offer", 1);
    game.Click("ViewExchange/Item_2/Button");
    game.WaitUntil([] { return Shown().pickersAmount > 0; }, "the hammers");
    Save("bought", 0.7);
    game.WaitGone("OutOfPickers/BuyButton");
    const Json offers =
        server::ReadData("campaigns/mine-hammers.json")["zones"]["mine-hammers"]["dCt"]["cot"];
    EXPECT_EQ(Shown().pickersAmount, offers[1]["gLt"][0]["quy"].Int());
    EXPECT_EQ(Account().gems, 50);
    ExpectStateOfServer();
    Break(1);
    ExpectStateOfServer();
}

TEST_F(Picker, ThePlanEndsWhileItsScreenIsOpen)
{
    Start();
    const auto left = [] { return double(rummy::RummyPickerController::Instance()->remainingSeconds()); };
    game.Skip(left() - 600);
    game.Click("MessagePopup/OK"); // ends the pause in the lobby
    WaitForLobby();
    Open();
    Hide({cup});
    Break(0);
    const int64_t before = Account().coins;
    const int64_t prize = server::CoinsIn(data["tiers"][0]["goods"]);
    game.Skip(left());
    game.Wait("TimeUp/CloseButton");
    Save("time-up");
    game.Click("TimeUp/CloseButton");
    game.WaitGone("PickerLounge");
    game.Click("LeftoversPopup/Collect");
    const auto isPaid = [=] { return cardGames::SignedInPlayer()->GetCoins() == before + prize; };
    game.WaitUntil(isPaid, "the prize that was left");
}

TEST_F(Picker, AsksAgainForTheTablesThatBringHammers)
{
    game.IgnoreErrors("Picker Server");
    game.IgnoreErrors("HTTP status 500");
    FailRequest("picker", "getInGameConfigurations");
    Start();
    EXPECT_FALSE(game.IsVisible("Badges/Picker"));
    game.Wait("Badges/Picker");
}

TEST_F(Picker, NothingLocksThePlayerIn)
{
    Start();
    const auto fail = [this](const char* command) { FailRequest("picker", command); };
    game.IgnoreErrors("Picker Server");
    game.IgnoreErrors("HTTP status 500");
    fail("getUserPlanProgress");
    game.Click("Footer/Picker");
    game.Click("MessagePopup/OK");
    game.WaitGone("MessagePopup");
    Open();

    Hide({coins, cup});
    fail("openBox");
    game.Click("Box0");
    game.Click("MessagePopup/OK");
    WaitForEnd();
    game.WaitUntil([this] { return game.CanClick("PickerLounge/CloseButton"); }, "the way out");
    Break(0);
    ExpectStateOfServer();

    Break(1);
    game.Wait("TierCollection/CollectButton");
    fail("collectPrize");
    game.Click("TierCollection/CollectButton");
    game.Click("MessagePopup/OK");
    WaitForEnd();
    game.WaitUntil([this] { return game.CanClick("PickerLounge/CloseButton"); }, "the way out");
    fail("getUserPlanProgress");
    game.Click("TierCollection/CollectButton");
    game.Click("MessagePopup/OK");
    game.WaitGone("PickerLounge");
    Open();
    ExpectStateOfServer();
    EXPECT_EQ(Shown().currentTier, 2);
}

TEST_F(Picker, TestersChangeTheMine)
{
    Start({.level = 15, .testTools = true});
    Open();
    game.Click("PickerCheats/Open");
    EXPECT_FALSE(game.CanClick("Window/SetTier")) << "there is nothing to send";
    const auto set = [this](const char* field, const char* button, const char* number) {
        game.Click(field);
        game.Type(number);
        game.Click(button);
        game.Run(2);
    };
    set("Window/Tier", "Window/SetTier", "4");
    set("Window/Balance", "Window/SetBalance", "77");
    set("Window/Gems", "Window/SetGems", "2");
    Save("cheats");
    game.Click("Window/CloseButton");
    ExpectStateOfServer();
    EXPECT_EQ(std::tuple(Shown().currentTier, Shown().pickersAmount, Shown().miniJackpots[0].currentItems),
              std::tuple(4, 77, 2));
    game.Click("PickerCheats/Open");
    game.Click("Window/Purge");
    game.WaitUntil([] { return Shown().currentTier == 1; }, "the first board");
}

TEST_F(Picker, ManyBoxesEndAsTheServerSays)
{
    Start();
    server.Grant(app::Driver::PlayerId, Json::Parse(R"([{"gTe": "PR", "quy": 100}])"));
    Open();
    for (int box = 0; box < 60; ++box) {
        if (game.CanClick("TierCollection/CollectButton")) {
            game.Click("TierCollection/CollectButton");
        } else if (game.CanClick("Disqualified/CollectButton")) {
            game.Click("Disqualified/CollectButton");
            game.WaitGone("PickerLounge");
            Open();
        } else {
            const auto& boxes = Shown().boxesState;
            const auto whole = std::ranges::find_if(boxes, [](int state) { return state > 0; });
            game.Click(cardGames::Format("Box{0}", whole - boxes.begin()));
        }
        WaitForEnd();
        ExpectStateOfServer();
    }
    EXPECT_GT(Shown().currentTier, 2);
}

}
