// The old slate mine, from the lobby's shelf to the grand prize and the boards after it.
#include "scenarios/picker/PickerScenario.h"
#include "server/World.h"
#include "support/ChangedAnswer.h"
#include "support/FixedRandom.h"
#include "support/Prizes.h"
#include "support/ViewFrom.h"
#include "support/WirePlayer.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/rewards/Balances.h"
#include "common/marketing/IMSController.h"
#include "common/models/ModelParser.h"
#include "common/popups/PopupManager.h"
#include "rummy/match/Reconnection.h"

namespace {

constexpr int oklahoma = 13; // to 50 points, buy-in 500

// Walks through the introduction in the lobby and the guide in the mine, with a blow that fails in
// the middle of the guide.
TEST_F(Picker, IsIntroducedAndExplained)
{
    // The false leaves the guide still to come. Tests that omit it meet no guide when they open
    // the mine.
    Start({.level = 15, .gems = 100, .seesIntroductions = true}, false);
    m_game.Wait("PickerLobbyFTUE");
    Save("introduction", 1);
    m_game.Click("PickerLobbyFTUE/Bubble");
    m_game.Wait("Ftue/ContinueButton");
    for (const char* step : {"guide-1", "guide-2"}) {
        Save(step, 2);
        m_game.Click("Ftue/ContinueButton");
    }
    Save("guide-3", 2);
    m_game.IgnoreErrors("Picker Server");
    m_game.IgnoreErrors("HTTP status 500");
    // The guide waits for the player's own blow at this step. When that blow fails, the guide must
    // neither go on nor vanish, and the same box must take a second click.
    FailRequest("picker", "openBox");
    m_game.Click("Box0");
    m_game.Click("MessagePopup/OK");
    m_game.Run(2);
    EXPECT_TRUE(m_game.IsVisible("Ftue/Dark/Layer")) << "it takes the clicks";
    m_game.Click("Box0");
    WaitForEnd();
    Save("guide-4", 2);
    // The state 0 means an opened box; whole ones are above 0.
    EXPECT_EQ(Record()["boxes"][0].Int(), 0);
    m_game.Click("Ftue/ContinueButton");
    m_game.WaitGone("Ftue");
    ExpectStateOfServer();

    m_game.Click("PickerLounge/InfoButton");
    Save("info");
    // The first Back closes the explanation alone, the second one the mine.
    m_game.Key(Key::Back);
    m_game.WaitGone("PickerInfo");
    m_game.Key(Key::Back);
    m_game.WaitGone("PickerLounge");
    Save("lobby");
    Open();
    // The guide has been completed, so opening the mine again doesn't bring it back.
    EXPECT_FALSE(m_game.IsVisible("Ftue"));
}

TEST_F(Picker, TheGuideGoesOnIfTheAnswerToItsBlowIsLost)
{
    Start({.level = 15, .gems = 100}, false);
    Open();
    m_game.Click("Ftue/ContinueButton");
    m_game.Run(2);
    m_game.Click("Ftue/ContinueButton");
    m_game.Run(2);
    m_game.IgnoreErrors("Picker Server");
    m_game.IgnoreErrors("Transferred a partial file");
    // With cutAfter the server carries out the blow and only its answer is lost, unlike a request
    // that fails. The client learns that the box is open from the progress, which here takes 3
    // seconds to arrive.
    m_server.Inject({.where = "/services/picker/openBox", .cutAfter = true});
    m_server.Inject({.where = "/services/picker/getUserPlanProgress", .travel = std::chrono::seconds(3)});
    m_game.Click("Box0");
    m_game.Click("MessagePopup/OK");
    // Five seconds outlast the three of the progress. The guide then offers its button without a
    // second blow.
    m_game.Run(5);
    m_game.Click("Ftue/ContinueButton");
    m_game.WaitGone("Ftue");
    ExpectStateOfServer();
}

TEST_F(Picker, IsExplainedOverThePopupThatAsksForIt)
{
    Start();
    common::PopupManager::Instance()->ShowMessagePopup("Have you seen the mine?",
                                                       common::PopupManager::AddMode::ShowAndRemove);
    m_game.Wait("MessagePopup");
    // Builds the action that a marketing banner would carry, so that the explanation opens the way
    // it does from a campaign.
    const auto zone = std::make_shared<common::IMSInteractionZone>();
    zone->action.id = foundation::marketing::Action::OpenPickerInfo;
    common::IMSController::Instance()->ExecuteAction(zone, 0);
    m_game.Wait("PickerInfo");
    m_game.Key(Key::Back);
    // The message was displaced by the explanation and has to come back once that is closed.
    m_game.Wait("MessagePopup");
    m_game.Click("MessagePopup/OK");
    m_game.WaitGone("MessagePopup");

    common::IMSController::Instance()->ExecuteAction(zone, 0); // from a banner in the lobby
    m_game.Wait("PickerInfo");
    m_game.Key(Key::Back);
    m_game.WaitGone("PickerInfo");
    m_game.Run(1);
    // With no popup beneath it, closing the explanation must leave nothing behind.
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown());
}

TEST_F(Picker, EachBoxGivesWhatItHolds)
{
    Start();
    Open();
    Save("board");
    // One find for each of the boxes 0 to 4, which are struck in this order.
    Hide({coins, hammers, nothing, amber, adder});
    const int64_t before = Account().coins;
    Break(0);
    ExpectStateOfServer();
    // ExpectStateOfServer has passed by now, and this looks at the client's own account, which
    // must hold the 700 coins too.
    EXPECT_EQ(cardGames::SignedInPlayer()->GetCoins(), before + 700);
    EXPECT_EQ(m_game.Text("Counter/Amount"), "7");

    // A plain click instead of Break, so that the counter can be read before the find is
    // delivered: 7 - 1 = 6 at first, then 6 + 3 = 9.
    m_game.Click("Box1");
    Save("hammers", 1);
    EXPECT_EQ(m_game.Text("Counter/Amount"), "6") << "those from the box have not been delivered";
    ExpectStateOfServer();
    EXPECT_EQ(m_game.Text("Counter/Amount"), "9");
    Break(2);
    m_game.Click("Box3");
    Save("gem", 1.2);
    WaitForEnd();
    ExpectStateOfServer();
    EXPECT_EQ(Shown().miniJackpots[0].currentItems, 1);

    Break(4);
    Save("adder", 1);
    // After the adder the button of its popup is the way out; the usual close button is locked
    // until then.
    EXPECT_FALSE(m_game.CanClick("PickerLounge/CloseButton"));
    m_game.Click("Disqualified/CollectButton");
    m_game.WaitGone("PickerLounge");
    Open();
    ExpectStateOfServer();
}

TEST_F(Picker, HammersBesideAGemOrACupAreCounted)
{
    Start();
    Open();
    Hide({amber, nothing, cup});
    const Json found = Json::Parse(hammers);
    for (int box = 0; box < 3; ++box) {
        SCOPED_TRACE(box);
        // The hammers are granted on the server and added to the answer of the same blow. Both
        // sides thus gain the same amount, and a client that skips goods beside a gem or a cup
        // shows fewer than the server.
        m_server.Grant(app::Driver::playerId, Json::Array({found}));
        m_server.Inject(ChangedAnswer(
            "picker", "openBox", [=](Json& opened) { opened.Set("bGLt", Json(opened["bGLt"]).Add(found)); }));
        Break(box);
        Save(cardGames::Format("beside-{0}", box), 1);
        ExpectStateOfServer();
    }
}

TEST_F(Picker, AFullTubIsPaidAndStartsAgain)
{
    Start();
    Open();
    Hide({amber, coins, coins, peridot, coins, coins, peridot}); // Further hammers pass over the coins.
    // Two clicks raise the factor from 1 to 3, so the next blow spends three hammers.
    m_game.Click("Counter/Factor");
    m_game.Click("Counter/Factor");
    EXPECT_EQ(Shown().CurrentFactor(), 3);
    Save("factor", 0.3);
    const int64_t before = Account().coins;
    m_game.Click("Box5");
    Save("full", 3);
    Save("paid", 1);
    WaitForEnd();
    // The coins grow by the tub's goods and nothing else, which shows that the coins passed over
    // were not paid.
    EXPECT_EQ(Account().coins, before + server::CoinsIn(m_data["tubs"][0]["goods"]));
    ExpectStateOfServer();
    EXPECT_EQ(HammersOfServer(), 5);
    EXPECT_EQ(Shown().miniJackpots[0].currentItems, 0);

    // The factor is still 3, so this blow leaves 5 - 3 = 2 hammers, and the factor has to come
    // down to 2 with them.
    Break(1);
    EXPECT_EQ(Shown().CurrentFactor(), 2) << "no more than the player has";
    Break(2); // fills the tub of hammers
    ExpectStateOfServer();
    // The welcome hammers went in blows of 3, 3 and 2, so the balance is now exactly what the tub
    // gave.
    EXPECT_EQ(HammersOfServer(), m_data["tubs"][1]["goods"][0]["quy"].Int());
}

TEST_F(Picker, TheCupsLeadThroughAllBoardsToTheGrandPrize)
{
    Start({.level = 15, .gems = 100, .features = {"picker", "albums"}});
    Open();
    // The cups lead from 1 to 2 and from 8 over 9 to 10 by themselves. Boards 3 and 5 to 7 are
    // jumped over by the cheat, which therefore runs for 4 and 8 alone.
    for (const int tier : {1, 2, 4, 8, 9, 10}) {
        if (Shown().currentTier != tier) {
            Cheat("setTier", "tOId", tier);
            m_game.Run(3);
        }
        Save(cardGames::Format("board-{0}", tier));
        Hide({cup});
        m_game.Click("Box1");
        Save(cardGames::Format("cup-{0}", tier), 1.3);
        WaitForEnd();
        m_game.Wait("TierCollection/CollectButton");
        Save(cardGames::Format("prize-{0}", tier), 1);
        // A prize that waits to be collected locks the way out.
        EXPECT_FALSE(m_game.CanClick("PickerLounge/CloseButton"));
        m_game.Click("TierCollection/CollectButton");
        WaitForEnd();
        m_game.WaitGone("TierCollection/CollectButton");
        ExpectStateOfServer();
        Cheat("setPickersBalance", "quy", 8);
    }
    m_game.Wait("PlanPrize/CollectButton");
    Save("grand-prize", 1);
    // Read after the prize of the tenth board has been booked, so that the difference below is the
    // grand prize alone.
    const int64_t before = Account().coins;
    m_game.Click("PlanPrize/CollectButton");
    m_game.Wait("CometOverlay");
    Save("grand-prize-flight", 0.6);
    WaitForEnd();
    m_game.WaitGone("PlanPrize/CollectButton");
    EXPECT_EQ(Account().coins, before + server::CoinsIn(m_data["grandPrize"]));
    ExpectStateOfServer();
    Save("after");
    // After the grand prize the plan goes on in the state L. One more cup must lead to board 12,
    // so the board entered here was the eleventh.
    EXPECT_EQ(Shown().planState, "L");
    Hide({cup});
    Break(3);
    m_game.Click("TierCollection/CollectButton");
    WaitForEnd();
    ExpectStateOfServer();
    EXPECT_EQ(Shown().currentTier, 12);
}

TEST_F(Picker, DrawsFromTheStockBringHammers)
{
    const int forAward = m_data["match"]["itemsForAward"].Int();
    const int itemsOfADraw = m_data["match"]["tables"][0]["items"].Int();
    Start();
    EXPECT_EQ(m_game.Text("Badges/Picker[0]"), "×1");
    // The cards are dealt by hand, so that the player can pass the up card and then draw the known
    // card from the stock.
    Join(oklahoma, {.deals = {{.north = "AS2S3S4D5D6D7H8H9HKC", .upCard = "2C", .stock = "KH"}}});
    m_game.Run(3);
    EXPECT_EQ(m_game.Text("PickerCounter/Bar/Text"), "0/" + std::to_string(forAward));
    Save("counter");
    m_game.Click("PickerCounter");
    Save("tooltip");
    m_game.Click("TableBanners/Close");
    // The record is changed behind the client's back, to one item short of an award. The
    // reconnection makes the table ask again and show it.
    Change([=](Json& record) { record.Set("items", forAward - 1); });
    rummy::Reconnection::Instance()->ReconnectForRefresh(false);
    m_game.Run(3);
    EXPECT_EQ(m_game.Text("PickerCounter/Bar/Text"),
              std::to_string(forAward - 1) + "/" + std::to_string(forAward));

    m_player.Pass();
    m_player.WaitForTurn();
    // The server's chance is set just before the draw, so that this draw brings items for certain.
    m_server.Access([&](server::World& world) {
        world.random = server::BeginningWith(0, m_data["match"]["oneDrawOf"].Int());
    });
    m_player.DrawAndDiscard();
    Save("comet", 0.4);
    // The counter starts over after an award and keeps the surplus. With 10 items to an award and
    // 3 from a draw, 9 + 3 = 12 would give the award and leave 2/10.
    m_game.Wait("PickerCounter/Bar/Text", std::to_string(itemsOfADraw - 1) + "/" + std::to_string(forAward));
    Save("counted");
    m_player.WaitForTurn();
    EndMatch();
    WaitForControl();
    Save("results");
    const int earned = m_data["welcomeHammers"].Int() + m_data["match"]["movesPerAward"].Int();
    EXPECT_EQ(HammersOfServer(), earned);
    m_game.Wait("PickerCounter/Badge/Text", std::to_string(earned));
    const Json prize = Json::Array({Json::Parse(hammers)}); // of another feature, collected here
    // Granted on the server and credited in the client, as when another feature pays. The badge at
    // the table has to follow though the match brought nothing.
    m_server.Grant(app::Driver::playerId, prize);
    cardGames::Balances::Credit(*common::ModelParser::ParseGoodsList(prize));
    m_game.Wait("PickerCounter/Badge/Text", std::to_string(earned + prize[0]["quy"].Int()));
    BackToLobby();
    m_game.Run(2);
    ExpectStateOfServer();
}

TEST_F(Picker, AConnectionThatIsLostBeforeTheResultsBringsNoHammersTwice)
{
    Start();
    m_game.IgnoreErrors("Cannot send to socket");
    server::WirePlayer opponent(m_server, {.level = 15});
    m_server.PrepareMatch({.firstMover = server::North, .waitsForPerson = true});
    opponent.Join(oklahoma);
    Join(oklahoma);
    // The items already suffice for an award when the match ends. It is then booked on the server
    // while the client may also count it by itself.
    Change([this](Json& record) { record.Set("items", m_data["match"]["itemsForAward"]); });
    opponent.Tell("C7");
    m_game.Wait("AutoMessagePopup");
    // Cut before the results arrive, so the client must learn of the award on its way back to the
    // lobby. If it counted the award twice, the comparison at the end would fail.
    m_server.DropConnections();
    BackToLobby();
    EXPECT_GT(HammersOfServer(), m_data["welcomeHammers"].Int());
    ExpectStateOfServer();
}

TEST_F(Picker, ATableThatIsFetchedWhileTheMatchEndsBringsNoHammersTwice)
{
    Start();
    Join(oklahoma);
    Change([this](Json& record) { record.Set("items", m_data["match"]["itemsForAward"]); });
    rummy::GameController::Instance()->SendDebugEndRoundWithGapCommand(true, 30);
    // Asks for the table right behind the command that ends the round, so that the award may reach
    // the client both with the table and with the results.
    rummy::Reconnection::Instance()->ReconnectForRefresh(false);
    WaitForControl();
    EXPECT_GT(HammersOfServer(), m_data["welcomeHammers"].Int());
    // Checked here and again in the lobby, because returning there might fetch the state anew and
    // hide a wrong sum.
    EXPECT_EQ(Shown().pickersAmount, HammersOfServer());
    BackToLobby();
    ExpectStateOfServer();
}

TEST_F(Picker, WithoutHammersThePlayerIsOfferedSome)
{
    Start({.level = 15, .gems = 20});
    Open();
    SpendTheLastHammer();
    EXPECT_FALSE(m_game.IsVisible("OutOfPickers/Screen")) << "it covers what was in the last box";
    m_game.Wait("OutOfPickers/BuyButton");
    Save("no-hammers", 1);
    m_game.Click("OutOfPickers/BuyButton");
    m_game.Click("ViewExchange/Item_3/Button"); // costs more than the player has
    m_game.Wait("ExchangeCostText", "You need*");
    Save("gems", 1);
    // The store of gems opens because 20 gems don't pay for the chosen item. After the purchase
    // the player is back at the offers.
    m_game.Click("ViewGemstore/Item_1/Button");
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("ViewExchange/Item_2/Button");
    Save("offer", 1);
    m_game.Click("ViewExchange/Item_2/Button");
    m_game.WaitUntil([] { return Shown().pickersAmount > 0; }, "the hammers");
    Save("bought", 0.7);
    m_game.WaitGone("OutOfPickers/BuyButton");
    // The expected number comes from the campaign's own data. Items on the screen count from 1 and
    // offers from 0, so Item_2 is offers[1].
    const Json offers =
        server::ReadData("campaigns/mine-hammers.json")["zones"]["mine-hammers"]["dCt"]["cot"];
    EXPECT_EQ(Shown().pickersAmount, offers[1]["gLt"][0]["quy"].Int());
    EXPECT_EQ(Account().gems, 50);
    ExpectStateOfServer();
    Break(1);
    ExpectStateOfServer();
}

TEST_F(Picker, TheLastHammerMayFindTheCup)
{
    Start();
    Open();
    // One hammer is left, so the blow that finds the cup also empties the stock. The prize comes
    // first, and the offer of hammers after it.
    Cheat("setPickersBalance", "quy", 1);
    Hide({cup});
    Break(0);
    m_game.Click("TierCollection/CollectButton");
    WaitForEnd();
    EXPECT_FALSE(m_game.IsVisible("OutOfPickers/Screen")) << "it covered the prize";
    m_game.Wait("OutOfPickers/BuyButton");
}

TEST_F(Picker, ThePlanEndsWhileItsScreenIsOpen)
{
    Start();
    OpenBeforeTheEnd();
    Hide({cup});
    Break(0);
    const int64_t before = Account().coins;
    const int64_t prize = server::CoinsIn(m_data["tiers"][0]["goods"]);
    // Leaves 8 seconds, so the end comes while the prize of the cup still waits for its click. The
    // wait of 15 below covers them.
    m_game.Skip(SecondsLeft() - 8);
    m_game.Wait("MessagePopup", "*mine is closed*", 15);
    Save("time-up");
    EXPECT_EQ(Account().coins, before + prize) << "The screen has collected it.";
    m_game.Click("MessagePopup/OK");
    // The client's own coins may follow later than the server's, which were checked above.
    const auto isPaid = [=] { return cardGames::SignedInPlayer()->GetCoins() == before + prize; };
    m_game.WaitUntil(isPaid, "the prize");
}

TEST_F(Picker, TheGrandPrizeIsCollectedOnceBeforeTheEnd)
{
    Start();
    // Puts the player where all boards are done and the grand prize waits, so that it shows as
    // soon as the mine opens.
    Change([](Json& record) { record.Set("tier", 10).Set("state", "A").Set("grand", "C"); });
    OpenBeforeTheEnd();
    m_game.Wait("PlanPrize/CollectButton");
    const int64_t before = Account().coins;
    m_game.Skip(SecondsLeft() - 8);
    // Empties the log, so that the count below covers just the last seconds. One request is right:
    // none would lose the prize, and two would ask for it twice.
    m_server.TakeReceived();
    m_game.Wait("MessagePopup", "*mine is closed*", 15);
    EXPECT_EQ(Account().coins, before + server::CoinsIn(m_data["grandPrize"]));
    EXPECT_EQ(std::ranges::count(m_server.TakeReceived(), "/services/picker/collectPrize",
                                 &server::LocalServer::Received::path),
              1);
}

TEST_F(Picker, TheGrandPrizeBehindTheLastCupIsCollectedBeforeTheEnd)
{
    Start();
    // Here the prize of the tenth cup is still open and the grand prize lies behind it. Both must
    // be collected before the end, and tiers[9] is the tenth.
    Change([](Json& record) { record.Set("tier", 10).Set("state", "C"); });
    OpenBeforeTheEnd();
    const int64_t before = Account().coins;
    m_game.Skip(SecondsLeft() - 8);
    m_game.Wait("MessagePopup", "*mine is closed*", 15);
    EXPECT_EQ(Account().coins,
              before + server::CoinsIn(m_data["tiers"][9]["goods"]) + server::CoinsIn(m_data["grandPrize"]));
}

TEST_F(Picker, NothingIsSoldAfterThePlansEnd)
{
    Start({.level = 15, .gems = 20});
    OpenBeforeTheEnd();
    SpendTheLastHammer();
    m_game.Click("OutOfPickers/BuyButton");
    m_game.Wait("ViewExchange/Item_3/Button");
    // The time runs out while the offers are on the screen. They have to close along with the
    // mine, or the player could pay for hammers without a use.
    m_game.Skip(SecondsLeft());
    m_game.Click("MessagePopup/OK");
    m_game.Run(1);
    EXPECT_FALSE(m_game.IsVisible("ViewExchange"));
    WaitForLobby();
}

TEST_F(Picker, AsksAgainForTheTablesThatBringHammers)
{
    m_game.IgnoreErrors("Picker Server");
    m_game.IgnoreErrors("HTTP status 500");
    // Set before Start, which sends the first request for the tables. The badge then appears
    // without any action of the player, so the client has asked again.
    FailRequest("picker", "getInGameConfigurations");
    Start();
    EXPECT_FALSE(m_game.IsVisible("Badges/Picker"));
    m_game.Wait("Badges/Picker");

    // They may bring more on some days of a season.
    m_server.Inject(ChangedAnswer("picker", "getInGameConfigurations", [](Json& tables) {
        // Works on a copy of the first table and sends it as the whole list, with a factor of 3 in
        // place of the ×1 seen otherwise.
        Json table = tables["iGCn"][0];
        table.Set("dFr", Json(table["dFr"]).Set("ftr", 3));
        tables.Set("iGCn", Json::Array().Add(table));
    }));
    rummy::RummyPickerController::Instance()->Initialize(); // as after each match
    m_game.Wait("Table1/Rewards/Strip/Badges/Picker", "×3");
}

TEST_F(Picker, NothingLocksThePlayerIn)
{
    Start();
    const auto fail = [this](const char* command) { FailRequest("picker", command); };
    m_game.IgnoreErrors("Picker Server");
    m_game.IgnoreErrors("HTTP status 500");
    // Fails the requests one after another: the opening, a blow, the collection and the progress
    // after it. After each the player gets a message and can go on or leave.
    fail("getUserPlanProgress");
    m_game.Click("Footer/Picker");
    m_game.Click("MessagePopup/OK");
    m_game.WaitGone("MessagePopup");
    Open();

    Hide({coins, cup});
    fail("openBox");
    m_game.Click("Box0");
    m_game.Click("MessagePopup/OK");
    WaitForEnd();
    m_game.WaitUntil([this] { return m_game.CanClick("PickerLounge/CloseButton"); }, "the way out");
    // The failed blow has opened nothing, so the same box still gives the first find.
    Break(0);
    ExpectStateOfServer();

    Break(1);
    m_game.Wait("TierCollection/CollectButton");
    fail("collectPrize");
    m_game.Click("TierCollection/CollectButton");
    m_game.Click("MessagePopup/OK");
    WaitForEnd();
    m_game.WaitUntil([this] { return m_game.CanClick("PickerLounge/CloseButton"); }, "the way out");
    // This time the prize is collected but the progress after it fails. The screen closes, and the
    // next opening shows board 2 without another collection.
    fail("getUserPlanProgress");
    m_game.Click("TierCollection/CollectButton");
    m_game.Click("MessagePopup/OK");
    m_game.WaitGone("PickerLounge");
    Open();
    ExpectStateOfServer();
    EXPECT_EQ(Shown().currentTier, 2);
}

TEST_F(Picker, AfterAFailedBlowThePlayerGoesOnBesideASilentServer)
{
    Start();
    Open();
    m_game.IgnoreErrors("Picker Server");
    m_game.IgnoreErrors("HTTP status 500");
    FailRequest("picker", "openBox");
    // The progress that is asked for after the failed blow stays away for 25 seconds. The player
    // must be able to strike again at once, without a notice that makes him wait.
    m_server.Inject({.where = "/services/picker/getUserPlanProgress", .travel = std::chrono::seconds(25)});
    m_game.Click("Box0");
    m_game.Click("MessagePopup/OK");
    EXPECT_TRUE(Mine().IsInteractable());
    Break(0);
    EXPECT_FALSE(m_game.IsVisible("WaitingNotice"));
    // Lets the late answer arrive, which must not undo the blow made in the meantime.
    m_game.Run(25);
    ExpectStateOfServer();
    m_game.Key(Key::Back);
    m_game.WaitGone("PickerLounge");
}

TEST_F(Picker, TestersChangeTheMine)
{
    Start({.level = 15, .testTools = true});
    Open();
    m_game.Click("PickerCheats/Open");
    EXPECT_FALSE(m_game.CanClick("Window/SetTier")) << "there is nothing to send";
    const auto set = [this](const char* field, const char* button, const char* number) {
        m_game.Click(field);
        m_game.Type(number);
        m_game.Click(button);
        m_game.Run(2);
    };
    set("Window/Tier", "Window/SetTier", "4");
    set("Window/Balance", "Window/SetBalance", "77");
    set("Window/Gems", "Window/SetGems", "2");
    Save("cheats");
    m_game.Click("Window/CloseButton");
    ExpectStateOfServer();
    // The three numbers are compared as one tuple, so a failure shows them side by side.
    EXPECT_EQ(std::tuple(Shown().currentTier, Shown().pickersAmount, Shown().miniJackpots[0].currentItems),
              std::tuple(4, 77, 2));
    m_game.Click("PickerCheats/Open");
    m_game.Click("Window/Purge");
    m_game.WaitUntil([] { return Shown().currentTier == 1; }, "the first board");
}

TEST_F(Picker, ManyBoxesEndAsTheServerSays)
{
    Start();
    // Enough hammers for all 60 steps at one each, granted before the mine opens.
    m_server.Grant(app::Driver::playerId, Json::Parse(R"([{"gTe": "PR", "quy": 100}])"));
    Open();
    // Counts steps, not boxes. A step collects a prize, leaves after an adder or strikes the first
    // whole box, depending on what the server's chance has brought.
    for (int box = 0; box < 60; ++box) {
        if (m_game.CanClick("TierCollection/CollectButton")) {
            m_game.Click("TierCollection/CollectButton");
        } else if (m_game.CanClick("Disqualified/CollectButton")) {
            m_game.Click("Disqualified/CollectButton");
            m_game.WaitGone("PickerLounge");
            Open();
        } else {
            const auto& boxes = Shown().boxesState;
            const auto whole = std::ranges::find_if(boxes, [](int state) { return state > 0; });
            m_game.Click(cardGames::Format("Box{0}", whole - boxes.begin()));
        }
        WaitForEnd();
        ExpectStateOfServer();
    }
    // The start is board 1, so at least two cups must have been found and collected on the way.
    EXPECT_GT(Shown().currentTier, 2);
}

}
