// The walk around the village, from the lobby's shelf to the grand prize.
#include "support/MatchScenario.h"
#include "support/Prizes.h"

#include "cardGames/lobby/LobbyContext.h"
#include "common/popups/PopupManager.h"
#include "features/monopoly/views/MonopolyChestView.h"
#include "rummy/match/Reconnection.h"
#include "rummy/monopoly/RummyMonopolyController.h"

namespace {

using namespace std::chrono_literals;
using engine::data::Json;

// In seconds, the unit that Skip takes: 13 * 24 * hour is 1,123,200.
constexpr double hour = 3600;
constexpr int oklahoma = 13; // to 50 points, buy-in 500

// Drives the board through both sides at once: Record() and Account() read the server, Shown()
// reads the client's model. A test calls Start, then Open, changes the record or rolls a chosen
// number, waits for the turn to end and compares the two sides.
class Board : public MatchScenario {
protected:
    // Sets features and isTester itself, so values a caller puts there are lost. With isGuided
    // false the guide appears on opening and has to be collected; the default leaves it out for
    // tests about other things.
    void Start(app::Setup setup = {.level = 18, .gems = 100}, bool isGuided = true)
    {
        setup.features = {"board"};
        setup.isTester = true;
        StartInLobby(setup);
        game.Wait("Footer/Monopoly");
        Change([=](Json& record) { record.Set("isGuided", isGuided); });
        game.Run(1);
    }
    void Open()
    {
        game.Click("Footer/Monopoly");
        game.Wait("MonopolyLounge");
        game.Run(1);
    }
    static features::monopoly::TollgroveMonopolyController& Controller()
    {
        return rummy::RummyMonopolyController::Instance()->Board();
    }
    static features::monopoly::MonopolyModel& Shown() { return *Controller().Model(); }

    // Changes the board on the server and on the screen.
    void Put(const std::function<void(Json& record)>& change)
    {
        Change(change);
        Controller().RequestProgress();
        game.Run(0.5);
    }
    void PutOn(int tile)
    {
        Put([=](Json& record) { record.Set("tile", tile); });
    }
    // Chooses the number instead of leaving it to chance, and returns while the turn is still
    // running. That lets tests take pictures on the way; they call WaitForTurnEnd before checking
    // results.
    void Roll(int die) { Controller().RollCheat(die); }
    void WaitForTurnEnd()
    {
        game.WaitUntil([] { return Controller().isInteractable(); }, "the end of the turn");
        game.Run(0.1);
    }
    // Rolls this number from the tile, and waits for the end of the turn.
    void RollFrom(int tile, int die)
    {
        PutOn(tile);
        Roll(die);
        WaitForTurnEnd();
    }

    Json Record() { return Account().records["board"]; }
    void Change(const std::function<void(Json& record)>& change) { ChangeRecord("board", change); }
    // Rolls are an item balance of the account, not a field of the board's record, so they are
    // granted as "MR" and cannot be set through Put.
    int64_t RollsOfServer() { return Owned("MR"); }
    // Meant for a finished turn: in the middle of one, the model and the account may be at
    // different steps.
    void ExpectStateOfServer()
    {
        ExpectBalancesOfServer();
        EXPECT_EQ(Shown().gemBalance, Account().gems);
        EXPECT_EQ(Shown().diceAmount, RollsOfServer());
        const Json record = Record();
        EXPECT_EQ(Shown().playerCurrentTile, record["tile"].Int());
        EXPECT_EQ(Shown().bossAccumulatedDamage, record["damage"].Int());
        EXPECT_EQ(Shown().currentTier, record["tier"].Int());
        EXPECT_EQ(Shown().goBalance, record["points"].Int());
    }

    // Expected prizes are worked out from this table where possible, so those checks follow a
    // change of the data.
    const Json data = server::ReadData("board.json");
};

TEST_F(Board, TheGuideGivesRollsAndTheButtonUsesThem)
{
    Start({.level = 18, .gems = 100}, false);
    Save("lobby");
    Open();
    Save("guide");
    EXPECT_EQ(game.Text("RollButton/Count"), "×0");
    // A double click must pay the guide's rolls once, so the count ends at ×10 and not at ×20.
    game.DoubleClick("Guide/Collect");
    Save("award", 0.6);
    game.Run(2);
    EXPECT_EQ(game.Text("RollButton/Count"), "×10");
    EXPECT_TRUE(game.IsVisible("RollButton/Hand"));
    EXPECT_TRUE(Record()["isGuided"].Bool());

    // The button's number is not chosen here, so the checks below ask only that the player has
    // left tile 0 and that both sides agree.
    game.Click("RollButton");
    EXPECT_FALSE(game.IsVisible("RollButton/Hand"));
    WaitForTurnEnd();
    ExpectStateOfServer();
    EXPECT_NE(Record()["tile"].Int(), 0);

    game.Click("MonopolyLounge/InfoButton");
    Save("info");
    game.Click("MonopolyInfo/Next");
    Save("info-2");
    game.Click("MonopolyInfo/Next");
    Save("info-3");
    game.Key(Key::Back);
    game.WaitGone("MonopolyInfo");
    game.Key(Key::Back);
    game.WaitGone("MonopolyLounge");
}

TEST_F(Board, IsIntroducedInTheLobby)
{
    // The bubble leads straight to the guide, so this test never calls Open. It needs isGuided
    // false, or there would be no guide to wait for.
    Start({.level = 18, .gems = 100, .seesIntroductions = true}, false);
    game.Wait("MonopolyLobbyFTUE");
    Save("introduction", 1);
    game.Click("MonopolyLobbyFTUE/Bubble");
    game.Wait("Guide/Collect");
}

TEST_F(Board, EachKindOfTileDoesWhatItShows)
{
    Start();
    Open();
    Save("board");
    // Read before the roll, so that the difference is what tile 1 pays: from tile 0 a one lands on
    // the entry data["tiles"][1].
    const int64_t coins = Account().coins;
    PutOn(0);
    Roll(1);
    Save("roll", 0.5);
    Save("walk", 0.9);
    Save("goods", 0.65);
    WaitForTurnEnd();
    EXPECT_EQ(cardGames::SignedInPlayer()->GetCoins(), coins + server::CoinsIn(data["tiles"][1]));

    RollFrom(24, 1); // a random pack
    PutOn(3);
    Roll(1);
    Save("boss", 2);
    WaitForTurnEnd();
    EXPECT_LT(Shown().bossRemainingHealth(), Shown().bossMaxHealth);
    PutOn(26);
    Roll(1);
    Save("slide", 1.9);
    WaitForTurnEnd();
    // An exact total, not a difference: a step added above that earns points would break it.
    EXPECT_EQ(Shown().goBalance, 10);
    // Five and two make seven, but the player must end on 24, because that tile moves the walker
    // on.
    RollFrom(5, 2);
    EXPECT_EQ(Shown().playerCurrentTile, 24);
    RollFrom(21, 2); // an empty tile

    PutOn(19);
    Roll(1);
    Save("double", 2.6);
    WaitForTurnEnd();
    // The doubling lasts ten minutes, so a countdown that has just begun reads nine minutes and
    // some seconds. Skipping 600 seconds below brings it to its end.
    EXPECT_TRUE(game.Text("DoublePrize").starts_with("00:09:"));
    Save("doubled", 2);
    PutOn(12);
    Roll(1);
    Save("wheel", 3);
    Save("won", 4);
    WaitForTurnEnd();
    ExpectStateOfServer();
    game.Skip(600);
    game.WaitGone("DoublePrize/Panel");
    RollFrom(14, 1);
    ExpectStateOfServer();
}

TEST_F(Board, EachWayOutOfThePen)
{
    Start({.level = 18, .gems = 12});
    Open();
    // Sets tile and key afresh for each stay, so the cases do not depend on each other. A one from
    // 13 lands on the pen at 14, and the key of 6 is the number that opens it.
    const auto enter = [this] {
        Put([](Json& record) { record.Set("tile", 13).Set("key", 6); });
        Roll(1);
        game.Wait("Prison/Panel");
        WaitForTurnEnd();
        EXPECT_TRUE(Shown().isInPrison());
    };
    const auto waitUntilFree = [this] {
        game.WaitGone("Prison/Panel");
        WaitForTurnEnd();
        EXPECT_FALSE(game.IsVisible("Prison/Screen"));
        ExpectStateOfServer();
    };
    enter();
    Save("pen");
    EXPECT_TRUE(game.IsVisible("Prison/Tip"));
    // Not the key, so the player stays and the price falls by two, from ten to eight. The six then
    // opens the pen and also moves the player: 14 + 6 = 20.
    Roll(2);
    WaitForTurnEnd();
    Save("cheaper", 0.3);
    EXPECT_EQ(game.Text("Pay/Price"), "8");
    Roll(6);
    Save("free", 2.5);
    waitUntilFree();
    EXPECT_EQ(Shown().playerCurrentTile, 20);

    enter();
    EXPECT_FALSE(game.IsVisible("Prison/Tip"));
    // One more wrong number takes the price from 2 to 0, which frees the player without payment.
    // The player stays on 14, as the one that was rolled is not walked.
    Put([](Json& record) { record.Set("price", 2); });
    Roll(1);
    Save("nothing-to-pay", 1.7);
    EXPECT_EQ(game.Text("Pay/Price"), "0");
    waitUntilFree();
    EXPECT_EQ(Shown().playerCurrentTile, 14);

    enter();
    game.Click("Prison/Pay");
    waitUntilFree();
    // This stay had no wrong roll, so the full price of ten was paid out of the twelve gems.
    EXPECT_EQ(Account().gems, 2);

    enter();
    // A stay lasts 3600 seconds. Moving its start back by all but 20 of them leaves 20 to wait.
    Put([](Json& record) { record.Set("penned", record["penned"].Long() - 3600 + 20); });
    game.Run(20);
    waitUntilFree();

    enter();
    Put([](Json& record) { record.Set("penned", record["penned"].Long() - 3600 + 10); });
    game.WaitUntil([] { return Shown().prisonEndDate - engine::Clock::UnixSeconds() <= 1; },
                   "the last second");
    // Rolled with at most a second left, so the stay runs out before the die has settled. Two is
    // not the key: time frees the player, who must stay on 14.
    Roll(2);
    game.Wait("Free/Text", "The shepherd opens the gate.", 2.5);
    waitUntilFree();
    EXPECT_EQ(Shown().playerCurrentTile, 14) << "the stay ended while the die rolled";

    enter();
    game.Key(Key::Back);
    game.WaitGone("MonopolyLounge");
    Open();
    Save("again");
    EXPECT_TRUE(game.IsVisible("Prison/Panel"));
}

TEST_F(Board, BeatenBossesPayAndComeBackAfterTheGrandPrize)
{
    Start();
    Open();
    for (int tier = 1; tier <= 4; ++tier) {
        Put([](Json& record) { record.Set("tile", 3).Set("damage", 239).Set("tier", record["tier"].Int()); });
        // Must follow Put, which brings the current boss into the model that the maximum is read
        // from. One point of health is left, so the hit on tile 4 beats the boss whatever its
        // strength. The client learns of it only with the roll.
        Change([&](Json& record) { record.Set("damage", Shown().bossMaxHealth - 1); });
        Roll(1);
        Save(cardGames::Format("boss-{0}", tier), 2.2);
        game.Wait("TierPrize/Collect");
        Save(cardGames::Format("prize-{0}", tier));
        // Holds back the progress reply after collecting, which opens a gap in which the old
        // button could still be pressed. The check below falls on that gap, so this has to be set
        // up before the click.
        server.Inject({.where = "/services/monopoly/getUserPlanProgress", .delay = 1s});
        game.Click("TierPrize/Collect");
        // Tiers count from 1 and the array from 0. The comet is awaited only for prizes that hold
        // a "K" item, as the wait would fail for others.
        const Json& prize = data["tiers"][size_t(tier - 1)]["goods"];
        if (std::ranges::any_of(prize, [](const Json& each) { return each["gTe"].Text() == "K"; }))
            game.Wait("ItemComet");
        Save(cardGames::Format("flying-{0}", tier), 0.6);
        WaitForTurnEnd();
        EXPECT_FALSE(game.CanClick("TierPrize/Collect")) << "the prize could be collected twice";
        game.Run(1);
        ExpectStateOfServer();
    }
    game.Wait("PlanPrize/Collect");
    Save("grand-prize", 1);
    // Read after the four tier prizes are paid, so that the difference is the grand prize alone.
    const int64_t before = Account().coins;
    game.Click("PlanPrize/Collect");
    Feast();
    WaitForTurnEnd();
    game.Run(1);
    EXPECT_EQ(Account().coins, before + server::CoinsIn(data["grandPrize"]));
    Save("after");
    RollFrom(0, 1);
    EXPECT_EQ(Shown().planState, "R");
    ExpectStateOfServer();
}

TEST_F(Board, AFullBarOpensTheSweetMachineOnce)
{
    Start();
    Open();
    game.Click("GoBar");
    Save("not-full", 1);
    game.Click("Chest/Handle");
    game.Run(1);
    game.Key(Key::Back);
    game.WaitGone("Chest/Handle");
    Put([](Json& record) { record.Set("points", 44); });
    Save("full");
    game.Click("GoBar");
    game.Wait("Chest/Hand");
    // The reply takes 8 seconds. After 4 the handle must be dead, and Back, pressed then, must not
    // close the machine; another 4.9 seconds reach just past the reply, when the ball comes.
    server.Inject({.where = "/services/monopoly/goCompleted", .delay = 8s});
    game.Click("Chest/Handle");
    game.Run(4);
    EXPECT_FALSE(game.CanClick("Chest/Handle"));
    game.Key(Key::Back);
    game.Run(4.9);
    Save("ball", 0);
    Save("sweets", 1.2);
    game.WaitGone("Chest/Handle");
    WaitForTurnEnd();
    // One play costs 20 points, and 44 would pay for two. A remainder of 24 shows that just one
    // was taken; two would leave 4.
    EXPECT_EQ(Shown().goBalance, 24);
    ExpectStateOfServer();
}

TEST_F(Board, RollsFromTheSweetMachineCountOnceWhenTheScreenHasClosed)
{
    Start();
    Open();
    Put([](Json& record) { record.Set("points", 20); });
    server.Inject({.where = "/services/monopoly/goCompleted",
                   .delay = 2s,
                   .reply = R"({"goCompleted":{"sts":"S","rty":1,"gJt":[{"gTe":"MR","quy":2}]}})"});
    game.Click("GoBar");
    game.Click("Chest/Handle");
    // Closes the machine before the reply arrives at 2 seconds. Its two rolls must still be added
    // to the ten at the start, and only once: 12, not 14.
    common::PopupManager::Instance()->RemoveAllPopups();
    game.Run(4);
    EXPECT_EQ(Shown().diceAmount, 12);
}

TEST_F(Board, AsksAgainForTheTablesThatBringRolls)
{
    game.IgnoreErrors("Monopoly Server");
    game.IgnoreErrors("HTTP status 500");
    // Has to come before Start, which sends the first request for the tables. The badge is missing
    // after that failure and appears once a later request succeeds.
    FailRequest("monopoly", "getInGameConfigurations");
    Start();
    EXPECT_FALSE(game.IsVisible("Badges/Monopoly"));
    game.Wait("Badges/Monopoly");
}

TEST_F(Board, HoldingTheButtonRollsUntilThePlayerTouchesItOrNoRollIsLeft)
{
    Start();
    Open();
    // Half a second is too long for a click and too short to start rolling by itself, so nothing
    // may be spent. Holding for 1.1 seconds is enough.
    const auto hold = [this](double seconds) {
        game.Press({1764, 164});
        game.Run(seconds);
        game.Release();
    };
    hold(0.5);
    EXPECT_EQ(RollsOfServer(), 10) << "neither a click nor long enough";
    game.Press({1764, 164});
    Save("holding", 0.8);
    game.Run(0.3);
    game.Release();
    Save("auto", 0.1);
    EXPECT_EQ(RollsOfServer(), 9);
    game.WaitUntil([this] { return RollsOfServer() == 8; }, "the next roll");
    game.Press({1764, 164});
    game.Release();
    game.Run(12);
    EXPECT_EQ(RollsOfServer(), 8) << "a touch stops it";

    // Two rolls are left and nobody touches the button again, so the rolling must run down to zero
    // and the offer must open without a click.
    Controller().Cheat("setRollsBalance", Json::Object({{"rBl", 2}}));
    PutOn(21);
    game.Press({1764, 164});
    game.Run(1.1);
    game.Release();
    game.Wait("VillageDice", 60);
    EXPECT_EQ(RollsOfServer(), 0);
}

TEST_F(Board, MarkedCardsInMeldsBringRolls)
{
    Start();
    EXPECT_EQ(game.Text("Badges/Monopoly[0]"), "×1");
    game.Screenshot("marks");
    Join(oklahoma, {.deals = {{.north = "AS2S3S4D5D6D7H8H9HKC", .upCard = "2C", .stock = "KH"}}});
    const int forAward = data["match"]["itemsForAward"].Int();
    // Of the marked cards 3S, 7H, 8H and QC, the hand holds the first three, each in a run; QC is
    // not in it. Hence three times the items of the first table.
    const int won = 3 * data["match"]["tables"][0]["items"].Int(); // with three cards
    const auto shown = [=](int items) { return cardGames::Format("{0}/{1}", items, forAward); };
    // Starts one item short of an award, so that this match crosses the limit. If an award took 20
    // and the cards brought 6, 19 + 6 = 25 would show as 5/20 and pay one award.
    Change([=](Json& record) {
        record.Set("match", Json(record["match"]).Set("cards", "3S7H8HQC")).Set("items", forAward - 1);
    });
    // The change was made on the server only; reconnecting makes the running match load the new
    // marks and count.
    rummy::Reconnection::Instance()->ReconnectForRefresh(false);
    game.Run(3);
    EXPECT_EQ(game.Text("MonopolyCounter/Bar/Text"), shown(forAward - 1));
    Save("marked");
    game.Click("MonopolyCounter");
    Save("tooltip");
    game.Click("TableBanners/Close");

    player.Pass();
    player.WaitForTurn();
    player.DrawAndDiscard();
    game.Run(0.5);
    game.Screenshot("used");
    game.Wait("MonopolyCounter/Bar/Text", shown((forAward - 1 + won) % forAward));
    Save("counted");
    player.WaitForTurn();
    EndMatch();
    WaitForControl();
    Save("results");
    BackToLobby();
    game.Run(2);
    // The integer division counts whole awards; the rest stays on the counter, as the remainder
    // checked above.
    EXPECT_EQ(RollsOfServer(), data["guideRolls"].Int() +
                                   (forAward - 1 + won) / forAward * data["match"]["movesPerAward"].Int());
    ExpectStateOfServer();
}

TEST_F(Board, OffersReplaceWhatThePlayerLacks)
{
    Start({.level = 18, .gems = 20});
    Open();
    Controller().Cheat("setRollsBalance", Json::Object({{"rBl", 0}}));
    game.Run(1);
    game.Click("RollButton/Face");
    game.Wait("VillageDice");
    game.Wait("ViewGemstore"); // The dearest rolls cost more than the player has.
    Save("no-rolls", 1);
    game.Click("ViewGemstore/Item_1/Button");
    game.Click("TestStoreDialog/Buy");
    game.Wait("ViewExchange/Item_2/Button");
    Save("rolls", 1);
    game.Click("ViewExchange/Item_2/Button");
    game.WaitUntil([] { return Shown().diceAmount > 0; }, "the rolls");
    Save("bought", 0.7);
    game.Run(3);
    EXPECT_TRUE(game.CanClick("RollButton/Face"));
    const Json offers =
        server::ReadData("campaigns/village-dice.json")["zones"]["village-dice"]["dCt"]["cot"];
    // Item_2 on the screen is offers[1]. The balance was set to zero before, so it now equals the
    // amount of that offer.
    EXPECT_EQ(Shown().diceAmount, offers[1]["gLt"][0]["quy"].Int());
    EXPECT_EQ(Account().gems, 50);
    ExpectStateOfServer();

    // Three gems are less than the pen's price of ten, so paying must lead to the gem offer, and
    // closing the offer must lead back to the pen.
    server.Change(app::Driver::PlayerId, [](server::Player& account) { account.gems = 3; });
    RollFrom(13, 1);
    Controller().RequestProgress();
    game.Run(1);
    game.Click("Prison/Pay");
    game.Wait("VillageGems");
    Save("gate", 1);
    game.Click("VillageGems/closeBtn");
    game.Wait("Prison/Panel");
    Save("back", 1);
}

TEST_F(Board, ThePlanEndsWhileItsScreenIsOpen)
{
    Start();
    Open();
    // Lets the plan run out in one step while the lounge is open. Confirming the message must lead
    // out of it.
    game.Skip(13 * 24 * hour);
    game.Wait("MessagePopup", "The Village Walk*");
    game.Click("MessagePopup/OK");
    game.WaitGone("MonopolyLounge");
}

TEST_F(Board, NothingLocksThePlayerIn)
{
    Start();
    // Each failure is followed by the same click again, which must then succeed: the player gets
    // the button back and the two sides agree.
    const auto fail = [this](const char* command) { FailRequest("monopoly", command); };
    game.IgnoreErrors("Monopoly Server");
    game.IgnoreErrors("HTTP status 500");
    Open();
    fail("rollDice");
    game.Click("RollButton/Face");
    game.Click("MessagePopup/OK");
    WaitForTurnEnd();
    game.Click("RollButton/Face");
    WaitForTurnEnd();
    ExpectStateOfServer();

    // Makes a tier prize wait without having to beat a boss first.
    Put([](Json& record) { record.Set("state", "C"); });
    game.Wait("TierPrize/Collect");
    fail("collectPrize");
    game.Click("TierPrize/Collect");
    game.Click("MessagePopup/OK");
    WaitForTurnEnd();
    game.Click("TierPrize/Collect");
    game.WaitGone("TierPrize/Collect");
    WaitForTurnEnd();
    ExpectStateOfServer();
}

TEST_F(Board, ManyRollsEndAsTheServerSays)
{
    Start();
    server.Grant(app::Driver::PlayerId, Json::Parse(R"([{"gTe": "MR", "quy": 60}])"));
    Open();
    // A turn either collects a waiting prize or spends a roll. The numbers are left to chance, so
    // both sides are compared after every turn instead of with fixed results.
    for (int turn = 0; turn < 40; ++turn) {
        if (game.CanClick("TierPrize/Collect")) {
            game.Click("TierPrize/Collect");
            game.WaitGone("TierPrize/Collect");
        } else {
            game.Click("RollButton/Face");
        }
        WaitForTurnEnd();
        game.Run(0.5);
        ExpectStateOfServer();
    }
    // The player began with 10 + 60 = 70 rolls, so more than ten must be gone, even after any won
    // on the way.
    EXPECT_LT(RollsOfServer(), 60);
}

TEST_F(Board, NothingOpensWhileTheScreenCloses)
{
    Start();
    Open();
    Controller().ExitFeature();
    // Calls the handler directly, with no time passing since the exit began, so it runs while the
    // screen is still closing. A machine opened now would keep the lobby from coming back.
    engine::FindFirst<features::monopoly::MonopolyGoBarView>()->GoButtonOnClick();
    WaitForLobby();
}

}
