// The walk around the village, from the lobby's shelf to the grand prize.
#include "scenarios/faults/PatientPlayer.h"
#include "support/ChangeReply.h"
#include "support/ChangedAnswer.h"
#include "support/LeaveOut.h"
#include "support/MatchScenario.h"
#include "support/Prizes.h"

#include "cardGames/goods/ReceivedGoods.h"
#include "cardGames/lobby/LobbyContext.h"
#include "common/popups/PopupManager.h"
#include "features/monopoly/views/MonopolyChestView.h"
#include "rummy/match/Reconnection.h"
#include "rummy/monopoly/RummyMonopolyController.h"

#include <regex>

namespace {

using namespace std::chrono_literals;
using engine::data::Json;

constexpr double hour = 3600;
constexpr int oklahoma = 13; // to 50 points, buy-in 500

// Drives the real client against a local server. Record() and Account() tell what the server
// holds, Shown() what the client believes, and most tests end by comparing the two after a turn.
class Monopoly : public MatchScenario {
protected:
    // A test that names its own features must list "monopoly" itself, as the default fills only an
    // empty list. With isGuided false the guide is still to come, and no rolls have been given.
    void Start(app::Setup setup = {.level = 18, .gems = 100}, bool isGuided = true)
    {
        m_server.SetFaultPolicy(LeaveOutDefaults);
        if (setup.features.empty())
            setup.features = {"monopoly"};
        setup.isTester = true;
        StartInLobby(setup);
        m_game.Wait("Footer/Monopoly");
        Change([=](Json& record) { record.Set("isGuided", isGuided); });
        m_game.Run(1);
    }
    void Open()
    {
        m_game.Click("Footer/Monopoly");
        m_game.Wait("MonopolyLounge");
        m_game.Run(1);
    }
    // Asks the singleton anew on each call, so no test holds on to a controller or a model while
    // plans end and others begin.
    static features::monopoly::TollgroveMonopolyController& Controller()
    {
        return rummy::RummyMonopolyController::Instance()->Board();
    }
    static features::monopoly::MonopolyModel& Shown() { return *Controller().Model(); }

    // Changes the board on the server and on the screen.
    void Put(const std::function<void(Json& record)>& change)
    {
        // The server has to change first, since the requested progress carries the new record to
        // the screen. The half second lets the answer arrive; a fault that delays
        // getUserPlanProgress therefore also delays what Put shows.
        Change(change);
        Controller().RequestProgress();
        m_game.Run(0.5);
    }
    void PutOn(int tile)
    {
        Put([=](Json& record) { record.Set("tile", tile); });
    }
    // Goes to cheats/setNextRollValue and not to rollDice. Faults for a fixed die must be injected
    // there, and tests of rollDice have to click the button instead.
    void Roll(int die) { Controller().RollCheat(die); }
    void WaitForTurnEnd()
    {
        // Returns at once if no turn is going on, so call it only after something that has already
        // begun one.
        m_game.WaitUntil([] { return Controller().IsInteractable(); }, "the end of the turn");
        m_game.Run(0.1);
    }
    // Takes all rolls away, and presses the button.
    void OpenOfferOfRolls()
    {
        // The cheat empties the balance through the server, and the second of waiting brings it to
        // the client. Only a button without rolls opens the offer; with rolls left the click would
        // start a turn.
        Controller().Cheat("setRollsBalance", Json::Object({{"rBl", 0}}));
        m_game.Run(1);
        m_game.Click("RollButton/Disc");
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
    int64_t RollsOfServer() { return Owned("MR"); }
    // Asks for no fresh progress, so it also checks what the client has reckoned by itself. Call
    // it after the end of the turn, because the screen lags behind the server while the player
    // walks.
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

    // The expected prizes are read from the server's own table, so the tests hold when the amounts
    // there change.
    const Json m_data = server::ReadData("monopoly.json");
};

TEST_F(Monopoly, TheGuideGivesRollsAndTheButtonUsesThem)
{
    Start({.level = 18, .gems = 100}, false);
    Save("lobby");
    Open();
    Save("guide");
    EXPECT_EQ(m_game.Text("RollButton/Count"), "×0");
    // The second click of the double click must not bring another gift: ×10 is expected below.
    m_game.DoubleClick("Guide/Collect");
    Save("award", 0.6);
    m_game.Run(2);
    EXPECT_EQ(m_game.Text("RollButton/Count"), "×10");
    EXPECT_TRUE(m_game.IsVisible("RollButton/Hand"));
    EXPECT_TRUE(Record()["isGuided"].Bool());

    m_game.Click("RollButton");
    EXPECT_FALSE(m_game.IsVisible("RollButton/Hand"));
    WaitForTurnEnd();
    ExpectStateOfServer();
    EXPECT_NE(Record()["tile"].Int(), 0);

    m_game.Click("MonopolyLounge/InfoButton");
    Save("info");
    m_game.Click("MonopolyInfo/Next");
    Save("info-2");
    m_game.Click("MonopolyInfo/Next");
    Save("info-3");
    m_game.Key(Key::Back);
    m_game.WaitGone("MonopolyInfo");
    m_game.Key(Key::Back);
    m_game.WaitGone("MonopolyLounge");
}

// Here the guide is reached through the bubble in the lobby, without a click on the footer's
// button.
TEST_F(Monopoly, IsIntroducedInTheLobby)
{
    Start({.level = 18, .gems = 100, .seesIntroductions = true}, false);
    m_game.Wait("MonopolyLobbyFTUE");
    Save("introduction", 1);
    m_game.Click("MonopolyLobbyFTUE/Bubble");
    m_game.Wait("Guide/Collect");
}

TEST_F(Monopoly, EachKindOfTileDoesWhatItShows)
{
    Start();
    Open();
    Save("board");
    const int64_t coins = Account().coins;
    PutOn(0);
    Roll(1);
    Save("roll", 0.5);
    Save("walk", 0.9);
    Save("goods", 0.65);
    WaitForTurnEnd();
    // From tile 0 a die of 1 leads to tile 1, so the player's coins must have grown by just what
    // the table lists for that tile.
    EXPECT_EQ(cardGames::SignedInPlayer()->GetCoins(), coins + server::CoinsIn(m_data["tiles"][1]));

    RollFrom(24, 1); // a random pack
    PutOn(3);
    Roll(1);
    Save("boss", 2);
    WaitForTurnEnd();
    // Tile 3 plus 1 is tile 4, the boss's stone, so the boss must have lost health.
    EXPECT_LT(Shown().BossRemainingHealth(), Shown().bossMaxHealth);
    PutOn(26);
    Roll(1);
    Save("slide", 1.9);
    WaitForTurnEnd();
    EXPECT_EQ(Shown().goBalance, 10);
    // 5 plus 2 is tile 7, which carries the player on: the walk ends on 24 and not on 7.
    RollFrom(5, 2);
    EXPECT_EQ(Shown().playerCurrentTile, 24);
    RollFrom(21, 2); // an empty tile

    PutOn(19);
    Roll(1);
    Save("double", 2.6);
    WaitForTurnEnd();
    // The doubling lasts ten minutes. The walk to tile 20 has already used some seconds of it, so
    // the clock shows nine minutes and something.
    EXPECT_TRUE(m_game.Text("DoublePrize").starts_with("00:09:"));
    Save("doubled", 2);
    PutOn(12);
    Roll(1);
    Save("wheel", 3);
    Save("won", 4);
    WaitForTurnEnd();
    ExpectStateOfServer();
    // 600 seconds are the full ten minutes, so the panel has to go whatever time the wheel took.
    m_game.Skip(600);
    m_game.WaitGone("DoublePrize/Panel");
    // Another turn after the doubling has ended shows that client and server agree again on the
    // plain prizes.
    RollFrom(14, 1);
    ExpectStateOfServer();
}

TEST_F(Monopoly, AnOfferAfterTheWalkWaitsUntilThePlayerIsBackFromAMatch)
{
    m_server.AddCampaign("offer", Json::Parse(R"({"events": {"46": [{"id": 1, "iZs": ["offer"]}]},
        "zones": {"offer": {"tId": "OC", "src": "Offers/store-news.bundle", "shows": 1, "acn": {"id": 1}}}})"));
    Start();
    Open();
    // Joining closes the village, which calls for the offer, but a popup would lie over the match.
    // None may be shown during play, and it must still come once the player is back in the lobby.
    Join(oklahoma); // which closes the village
    m_game.Run(3);
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown());
    EndMatch(true, 50);
    BackToLobby();
    m_game.Wait("IMSOpenCashierPopup");
}

TEST_F(Monopoly, ClicksThatHurryTheWalkPayNothing)
{
    Start({.level = 18, .gems = 30});
    Open();
    RollFrom(13, 1);
    // The place is measured while the panel is open, since the presses below begin before the
    // panel is there again.
    const engine::Vector2 pay = m_game.MiddleOf("Prison/Pay");
    m_game.Click("Prison/Pay");
    m_game.WaitGone("Prison/Panel");
    WaitForTurnEnd();
    // Taken after the first payment, which shows that the button does work at this place and gives
    // the sum that the hurried clicks must leave alone.
    const int64_t gems = Account().gems;
    EXPECT_LT(gems, 30);

    PutOn(13);
    Roll(1);
    constexpr double pause = 0.3;
    double seen = 0;
    // Presses the same spot every 0.3 seconds until the panel has been in sight for 6 seconds,
    // which is about 20 presses, or until 30 seconds have passed. Should the panel not come at
    // all, the click on Prison/Pay after the loop would fail the test.
    for (double time = 0; time < 30 && seen < 6; time += pause) {
        m_game.Press(pay);
        m_game.Release();
        m_game.Run(pause);
        seen += m_game.IsVisible("Prison/Panel") ? pause : 0;
    }
    EXPECT_EQ(Account().gems, gems);
    // A deliberate click must still pay, so the protection may not leave the button dead.
    m_game.Click("Prison/Pay");
    m_game.WaitGone("Prison/Panel");
    EXPECT_LT(Account().gems, gems);
}

TEST_F(Monopoly, EachWayOutOfThePen)
{
    // 12 gems pay for one gate at the price of 10. The 2 that are left after the paid way out also
    // prove that the ways before it cost nothing.
    Start({.level = 18, .gems = 12});
    Open();
    const auto enter = [this] {
        // Tile 13 plus 1 is the pen on tile 14. The key is the die that opens the gate, so a 6
        // frees the player and lower numbers do not.
        Put([](Json& record) { record.Set("tile", 13).Set("key", 6); });
        Roll(1);
        m_game.Wait("Prison/Panel");
        WaitForTurnEnd();
        EXPECT_TRUE(Shown().IsInPrison());
    };
    const auto waitUntilFree = [this] {
        m_game.WaitGone("Prison/Panel");
        WaitForTurnEnd();
        EXPECT_FALSE(m_game.IsVisible("Prison/Screen"));
        ExpectStateOfServer();
    };
    enter();
    Save("pen");
    EXPECT_TRUE(m_game.IsVisible("Prison/Tip"));
    Roll(2);
    WaitForTurnEnd();
    Save("cheaper", 0.3);
    // The wrong die of 2 has lowered the price from 10 to 8.
    EXPECT_EQ(m_game.Text("Pay/Price"), "8");
    Roll(6);
    Save("free", 2.5);
    waitUntilFree();
    // The key opens the gate and is walked as well: 14 plus 6 is 20.
    EXPECT_EQ(Shown().playerCurrentTile, 20);

    enter();
    EXPECT_FALSE(m_game.IsVisible("Prison/Tip"));
    // From a price of 2 the next wrong die leads to 0, which opens the gate for nothing. That die
    // is not walked, so the player stays on tile 14.
    Put([](Json& record) { record.Set("price", 2); });
    Roll(1);
    Save("nothing-to-pay", 1.7);
    EXPECT_EQ(m_game.Text("Pay/Price"), "0");
    waitUntilFree();
    EXPECT_EQ(Shown().playerCurrentTile, 14);

    enter();
    m_game.Click("Prison/Pay");
    waitUntilFree();
    EXPECT_EQ(Account().gems, 2);

    enter();
    // The record holds the end of the stay, an hour after it began. Taking off 3600 and adding 20
    // leaves about 20 seconds, which the wait below outlasts.
    Put([](Json& record) { record.Set("penned", record["penned"].Long() - 3600 + 20); });
    m_game.Run(20);
    waitUntilFree();

    enter();
    Put([](Json& record) { record.Set("penned", record["penned"].Long() - 3600 + 10); });
    // Rolls with at most a second left, so that the stay runs out before the die has come to rest.
    // The 2 is not the key, hence only the time can open the gate.
    m_game.WaitUntil([] { return Shown().prisonEndDate - engine::Clock::UnixSeconds() <= 1; },
                     "the last second");
    Roll(2);
    m_game.Wait("Free/Text", "The shepherd opens the gate.", 2.5);
    waitUntilFree();
    EXPECT_EQ(Shown().playerCurrentTile, 14) << "the stay ended while the die rolled";

    // Leaving the village does not end the stay, so the panel must be there when the player
    // returns.
    enter();
    m_game.Key(Key::Back);
    m_game.WaitGone("MonopolyLounge");
    Open();
    Save("again");
    EXPECT_TRUE(m_game.IsVisible("Prison/Panel"));
}

// The end of the stay decides, and not the tile to which the die would lead.
TEST_F(Monopoly, TheGateStaysClosedWhateverTileTheAnswerNames)
{
    Start();
    Open();
    PutOn(13);
    Put([](Json& record) { record.Set("key", 6); });
    Roll(1);
    WaitForTurnEnd();
    // 17 is where a 3 would lead from tile 14, and the empty value names no tile at all. The
    // client must take neither for freedom, because the key is 6 and the stay has not ended.
    for (const Json& tile : {Json(17), Json()}) {
        const auto name = ChangeReply([=](Json& roll) { roll.Set("tLn", tile); });
        m_server.Inject({.where = "/services/monopoly/cheats/setNextRollValue", .change = name});
        Roll(3);
        m_game.Run(2.5);
        EXPECT_FALSE(m_game.IsVisible("Prison/Free"));
        WaitForTurnEnd();
        EXPECT_TRUE(m_game.IsVisible("Prison/Panel"));
        EXPECT_EQ(Shown().playerCurrentTile, 14);
    }
}

TEST_F(Monopoly, OnlyABossWhoStandsCanBeBeaten)
{
    struct Case {
        const char* name;
        int health; // 0 is left out
    };
    Start();
    Open();
    for (const Case& each : {Case{"no boss", 0}, {"a boss who stays beaten", 100}}) {
        SCOPED_TRACE(each.name);
        // The roll's reply may lack bHTd. It is changed only where it is present, so the reply
        // keeps its shape.
        const auto change = ChangeReply([=](Json& reply) {
            reply.Set("bHBe", each.health);
            if (reply.Has("bHTd"))
                reply.Set("bHTd", each.health ? Json(each.health) : Json());
        });
        // The policy sees each request by its path, so the progress and the rolls tell the same
        // story about the boss however often they are asked for. It copies the change, as it lives
        // longer than this round of the loop.
        m_server.SetFaultPolicy([=](std::string_view where, std::string_view) {
            const bool tellsOfBoss = where == "/services/monopoly/getUserPlanProgress" ||
                                     where == "/services/monopoly/cheats/setNextRollValue";
            return tellsOfBoss ? std::optional(server::Fault{.change = change}) : std::nullopt;
        });
        for (const int tile : {3, 5}) { // The first roll leads to the boss's stone.
            RollFrom(tile, 1);
            EXPECT_FALSE(m_game.IsVisible("TierPrize/Collect"));
        }
        Save(each.name);
    }
}

TEST_F(Monopoly, TheGateOpensWhileThePlayerIsBusy)
{
    Start();
    Open();
    // 20 points pay for exactly one go, so the player can be busy at the sweet machine while
    // sitting in the pen.
    Put([](Json& record) { record.Set("tile", 13).Set("key", 6).Set("points", 20); });
    Roll(1);
    m_game.Wait("Prison/Panel");
    WaitForTurnEnd();
    Put([](Json& record) { record.Set("penned", engine::Clock::UnixSeconds() + 6); });
    // The stay ends after 6 seconds and the machine's answer takes as long, so the gate has to
    // open while that answer is still awaited. The panel must go all the same, with both sides
    // agreeing afterwards.
    m_server.Inject({.where = "/services/monopoly/goCompleted", .delay = 6s});
    m_game.Click("GoBar");
    m_game.Click("Chest/Handle");
    m_game.WaitUntil([] { return !Shown().IsInPrison(); }, "the end of the stay");
    m_game.WaitGone("Prison/Panel");
    ExpectStateOfServer();
}

TEST_F(Monopoly, ABossMarksTheButtonWhenThePlayerHasLeftBeforeTheLastBlow)
{
    Start();
    Open();
    // One step leads to the boss's stone, and at 199 damage a single blow beats the boss.
    Put([](Json& record) { record.Set("tile", 3).Set("damage", 199); });
    // The answer needs 4 seconds and the player leaves after 3, so the victory is learned in the
    // lobby. There the footer's button must show that a prize waits.
    m_server.Inject({.where = "/services/monopoly/cheats/setNextRollValue", .delay = 4s});
    Roll(1);
    m_game.Run(3);
    m_game.Key(Key::Back);
    m_game.WaitGone("MonopolyLounge");
    m_game.Wait("Footer/Monopoly/Prize", 3);
}

TEST_F(Monopoly, BeatenBossesPayAndComeBackAfterTheGrandPrize)
{
    Start({.level = 18, .gems = 100, .features = {"monopoly", "albums"}});
    Open();
    for (int tier = 1; tier <= 4; ++tier) {
        // One health point short of defeat, so any blow is the last. The limit is read from the
        // model for each boss, which requires that the next one has already been shown when the
        // round begins.
        Put([](Json& record) { record.Set("tile", 3).Set("damage", Shown().bossMaxHealth - 1); });
        Roll(1);
        Save(cardGames::Format("boss-{0}", tier), 2.2);
        m_game.Wait("TierPrize/Collect");
        Save(cardGames::Format("prize-{0}", tier));
        // Some servers leave it to the client to offer the grand prize after the last boss.
        const auto goOn = ChangeReply([](Json& progress) { progress.Remove("pSs"); });
        // The delay holds back the next boss for a second after the collection. In that time the
        // old prize must not be clickable again.
        m_server.Inject(
            {.where = "/services/monopoly/getUserPlanProgress", .times = 2, .delay = 1s, .change = goOn});
        m_game.Click("TierPrize/Collect");
        // Tiers count from 1 and the table from 0, so tier 4 reads entry 3.
        const Json& prize = m_data["tiers"][size_t(tier - 1)]["goods"];
        if (std::ranges::any_of(prize, [](const Json& each) { return each["gTe"].Text() == "K"; }))
            m_game.Wait("ItemComet");
        Save(cardGames::Format("flying-{0}", tier), 0.6);
        WaitForTurnEnd();
        EXPECT_FALSE(m_game.CanClick("TierPrize/Collect")) << "the prize could be collected twice";
        m_game.Run(1);
        ExpectStateOfServer();
    }
    m_game.Wait("PlanPrize/Collect");
    Save("grand-prize", 1);
    // Taken after the last boss's prize has been paid, so the difference below is the grand prize
    // alone.
    const int64_t before = Account().coins;
    m_game.Click("PlanPrize/Collect");
    m_game.Wait("CometOverlay");
    Save("grand-prize-flight", 0.6);
    WaitForTurnEnd();
    m_game.Run(1);
    EXPECT_EQ(Account().coins, before + server::CoinsIn(m_data["grandPrize"]));
    EXPECT_EQ(m_game.Text("MonopolyLounge/GrandPrize"), "Grand prize\nYours!") << "it is paid once";
    Save("after");
    // The board goes on after the grand prize: a further turn must work and leave the plan in
    // state R.
    RollFrom(0, 1);
    EXPECT_EQ(Shown().planState, "R");
    ExpectStateOfServer();
}

// Some servers count the tiers on after the grand prize.
TEST_F(Monopoly, TheNextBossShowsItsPrizeAlsoAfterTheLastTier)
{
    Start();
    // The record still has a lower tier; only the reply claims number 6 where the last row is
    // Tier4. That row must go on showing its goods instead of looking for a sixth.
    const auto goOn = [](Json& progress) { progress.Set("cTOd", 6).Set("pSs", "R"); };
    // Injected before Open, so the row is first built from the number that is too high.
    m_server.Inject(ChangedAnswer("monopoly", "getUserPlanProgress", goOn));
    Open();
    Save("tiers");
    EXPECT_TRUE(m_game.IsVisible("Tiers/Row/Tier4/Panel/Goods"));
}

TEST_F(Monopoly, TheGrandPrizeNeedsNoFurtherBoard)
{
    Start();
    Open();
    // Begins at the last tier with its prize waiting, so that both prizes can be collected one
    // after the other.
    Put([](Json& record) { record.Set("tier", 4).Set("state", "C"); });
    // Takes the board and the state out of the next two replies. The client must pay and close
    // without them, and the footer's button has to vanish, as there is nothing left to walk on.
    const auto end = [](Json& progress) {
        progress.Remove("gBd");
        progress.Remove("pSs");
    };
    m_server.Inject(ChangedAnswer("monopoly", "getUserPlanProgress", end, 2));
    m_game.Click("TierPrize/Collect");
    m_game.Click("PlanPrize/Collect");
    m_game.WaitGone("PlanPrize/Collect");
    WaitForTurnEnd();
    m_game.Click("MonopolyLounge/CloseButton");
    m_game.WaitGone("MonopolyLounge");
    m_game.WaitGone("Footer/Monopoly");
    // Compares only balances, since a progress without a board can't match the server's record of
    // tile and tier.
    ExpectBalancesOfServer();
}

TEST_F(Monopoly, TheArtOfASkinStaysWhenThePlanChanges)
{
    Start();
    const auto art = [](const char* name) { return engine::ui::Theme::GetSprite(name); };
    const auto skin = std::make_shared<features::FeatureSkin>();
    // Borrows pictures that the theme already has, so a sprite's name tells whether it came from
    // the skin or from the game's own art.
    skin->sprites = {{"boss_1", art("goods/crown")},
                     {"bossIcon_1_on", art("goods/heart")},
                     {"attackBoss", art("goods/hammer")},
                     {"background_1", art("goods/ball")}};
    Open();
    // The skin is set while the screen is open, and the progress that Put requests is what makes
    // the views use it.
    Controller().BaseFeature()->skin = skin;
    const auto sprite = [this](const char* path) {
        return m_game.Find(path)->Get<engine::ui::Image>()->Sprite()->Name();
    };
    for (int tier = 1; tier <= 2; ++tier) { // The skin has no art for the second one.
        // For tier 2 the skin has neither a boss nor a ground. The art of tier 1 must stay, rather
        // than give way to the built-in picture.
        Put([=](Json& record) { record.Set("tier", tier); });
        EXPECT_EQ(sprite("Boss/Figure"), "goods/crown");
        EXPECT_EQ(sprite("Board/Ground"), "goods/ball");
        EXPECT_EQ(sprite("Tile4/Body/Thing"), "goods/hammer");
    }
    // Without a skin the same tier shows the game's own ram, which proves that the crown above was
    // the skin's doing.
    Controller().BaseFeature()->skin = nullptr;
    Put([](Json& record) { record.Set("tier", 2); });
    EXPECT_EQ(sprite("Boss/Figure"), "monopoly/ram");
}

TEST_F(Monopoly, TheGrandPrizeArrivesWhenThePlayerHasLeft)
{
    Start();
    Open();
    Put([](Json& record) { record.Set("state", "R").Set("grand", "C"); });
    m_game.Wait("PlanPrize/Collect");
    const int64_t before = Account().coins;
    // The answer takes 6 seconds and the player leaves after 3, so it finds no screen to fly its
    // coins over.
    m_server.Inject({.where = "/services/monopoly/collectPrize", .delay = 6s});
    m_game.Click("PlanPrize/Collect");
    m_game.Run(3);
    m_game.Key(Key::Back);
    m_game.WaitGone("MonopolyLounge");
    // This watches the server's account. The 5 seconds after it give the client time to take the
    // late answer, and only then are the balances compared.
    m_game.WaitUntil([&] { return Account().coins > before; }, "the prize");
    m_game.Run(5);
    ExpectBalancesOfServer();
}

TEST_F(Monopoly, AFullBarOpensTheSweetMachineOnce)
{
    Start();
    Open();
    // First with too few points: the machine can be looked at, but its handle does nothing, and
    // Back leaves it.
    m_game.Click("GoBar");
    Save("not-full", 1);
    m_game.Click("Chest/Handle");
    m_game.Run(1);
    m_game.Key(Key::Back);
    m_game.WaitGone("Chest/Handle");
    // 44 points would pay for two goes of 20. Only one may be taken, which leaves 24 as checked at
    // the end.
    Put([](Json& record) { record.Set("points", 44); });
    Save("full");
    m_game.Click("GoBar");
    m_game.Wait("Chest/Hand");
    m_server.Inject({.where = "/services/monopoly/goCompleted", .delay = 8s});
    m_game.Click("Chest/Handle");
    m_game.Run(4);
    // The answer is out for 8 seconds, and during that time a second pull must be impossible.
    EXPECT_FALSE(m_game.CanClick("Chest/Handle"));
    m_game.Key(Key::Back);
    // 4 plus 4.9 seconds is shortly after the 8 seconds of delay, so the pictures catch the ball
    // and then the sweets.
    m_game.Run(4.9);
    Save("ball", 0);
    Save("sweets", 1.2);
    m_game.WaitGone("Chest/Handle");
    WaitForTurnEnd();
    EXPECT_EQ(Shown().goBalance, 24);
    ExpectStateOfServer();
}

TEST_F(Monopoly, RollsFromTheSweetMachineCountOnceWhenTheScreenHasClosed)
{
    Start();
    Open();
    Put([](Json& record) { record.Set("points", 20); });
    // The made-up reply promises two rolls, and the Grant below gives the same two on the server.
    // The client thus hears of them twice, by the prize and by the progress.
    m_server.Inject({.where = "/services/monopoly/goCompleted",
                     .delay = 2s,
                     .reply = R"({"goCompleted":{"sts":"S","rty":1,"gJt":[{"gTe":"MR","quy":2}]}})"});
    m_game.Click("GoBar");
    m_game.Click("Chest/Handle");
    common::PopupManager::Instance()->RemoveAllPopups();
    m_server.Grant(app::Driver::playerId, Json::Parse(R"([{"gTe": "MR", "quy": 2}])"));
    Controller().RequestPlan(); // The progress has them, and must not arrive before the prize.
    m_game.Run(4);
    // The 10 of the guide and 2 from the machine. Counting the prize on top of a progress that
    // already holds it would give 14.
    EXPECT_EQ(Shown().diceAmount, 12);
}

TEST_F(Monopoly, ARollOnABoardThatIsNotKnownYetPays)
{
    Start();
    Open();
    // Cuts the board in the next progress down to its first tile. RollFrom requests that progress
    // through PutOn, and then a 1 from tile 0 leads to tile 1, which the client does not know.
    m_server.Inject(ChangedAnswer("monopoly", "getUserPlanProgress", [](Json& progress) {
        progress.Set("gBd", Json::Array({progress["gBd"][0]}));
    }));
    m_game.ExpectError("leads to no tile");
    RollFrom(0, 1);
    // Gives the client time to put itself right; afterwards it must have both the prize and the
    // whole board.
    m_game.Run(3);
    ExpectBalancesOfServer();
    ExpectStateOfServer();
}

TEST_F(Monopoly, RollsFromElsewhereCountAlsoDuringATurn)
{
    Start();
    Open();
    m_game.Click("RollButton/Disc");
    m_game.Run(0.5);
    // The server's balance and the client's event are changed by hand together, as a gift from
    // another feature would do. The five must survive the end of the turn, which would undo them
    // if it wrote back an older count.
    m_server.Grant(app::Driver::playerId, Json::Parse(R"([{"gTe": "MR", "quy": 5}])"));
    common::IMSGoodsList prize; // of the season's road, for example
    prize.monopolyRolls.push_back({5});
    cardGames::ReceivedGoods::Added.Raise(prize);
    // Makes sure the rolls really came in mid-turn; otherwise the comparison below would prove
    // nothing.
    EXPECT_FALSE(Controller().IsInteractable()) << "The turn should still be going on.";
    WaitForTurnEnd();
    ExpectStateOfServer();
}

TEST_F(Monopoly, AsksAgainForTheTablesThatBringRolls)
{
    // The faults come before Start because the first requests are sent on the way into the lobby.
    // The badge must be missing at first and appear by itself, without the player doing anything.
    m_server.Inject(ChangedAnswer("monopoly", "getActivePlan", [](Json& plan) { plan.Remove("pId"); }, 9));
    m_game.IgnoreErrors("Monopoly Server");
    m_game.IgnoreErrors("HTTP status 500");
    FailRequest("monopoly", "getInGameConfigurations");
    Start();
    EXPECT_FALSE(m_game.IsVisible("Badges/Monopoly"));
    m_game.Wait("Badges/Monopoly");
}

TEST_F(Monopoly, HoldingTheButtonRollsUntilThePlayerTouchesItOrNoRollIsLeft)
{
    Start();
    Open();
    const auto hold = [this](double seconds) {
        m_game.Press({1764, 164});
        m_game.Run(seconds);
        m_game.Release();
    };
    // Half a second is too long for a click and too short for the automatic rolls, so all 10 rolls
    // remain.
    hold(0.5);
    EXPECT_EQ(RollsOfServer(), 10) << "neither a click nor long enough";
    // 0.8 plus 0.3 seconds is long enough to start the automatic rolls. The first takes 10 down to
    // 9, and the next follows without another touch.
    m_game.Press({1764, 164});
    Save("holding", 0.8);
    m_game.Run(0.3);
    m_game.Release();
    Save("auto", 0.1);
    EXPECT_EQ(RollsOfServer(), 9);
    m_game.WaitUntil([this] { return RollsOfServer() == 8; }, "the next roll");
    // This short touch only stops the rolls. It must not count as a click, or the balance would
    // fall to 7 within the 12 seconds.
    m_game.Press({1764, 164});
    m_game.Release();
    m_game.Run(12);
    EXPECT_EQ(RollsOfServer(), 8) << "a touch stops it";

    // With two rolls left the automatic ones use up both and then come to the offer, as a click on
    // an empty button would.
    Controller().Cheat("setRollsBalance", Json::Object({{"rBl", 2}}));
    PutOn(21);
    m_game.Press({1764, 164});
    m_game.Run(1.1);
    m_game.Release();
    m_game.Wait("VillageDice", 60);
    EXPECT_EQ(RollsOfServer(), 0);
}

TEST_F(Monopoly, APressThatHurriesTheWalkStartsNoAutomaticRolls)
{
    Start();
    Open();
    PutOn(0);
    const auto press = [this](double seconds) {
        m_game.Press({1764, 164});
        m_game.Run(seconds);
        m_game.Release();
    };
    // The first press is a click and takes the one roll from 10 to 9. The second falls into the
    // walk, so it may hurry it but must roll nothing, neither at once nor afterwards.
    press(0.1);
    m_game.Run(1);
    press(0.6);
    m_game.Run(15);
    EXPECT_EQ(RollsOfServer(), 9);
}

TEST_F(Monopoly, APressThatIsTakenBackRollsNothing)
{
    Start();
    Open();
    PutOn(0);
    const int before = RollsOfServer();
    const engine::Vector2 button{1764, 164};
    for (const double held : {0.1, 0.3}) {
        m_game.Press(button);
        m_game.Run(held);
        m_game.MoveTo({900, 500});
        // Covers two ways of sliding off. A touch of 0.1 seconds ends soon, like a click; one of
        // 0.3 stays down for 1.5 more, longer than the automatic rolls need to start. Neither may
        // roll.
        m_game.Run(held > 0.25 ? 1.5 : 0.05);
        m_game.Release();
        m_game.Run(3);
        EXPECT_EQ(RollsOfServer(), before) << "slid off after " << held;
    }
    m_game.Press(button);
    // Leaves the village at 0.9 seconds and lets go at 1.3, which is past the 1.1 that start
    // automatic rolls elsewhere. The closed screen must not begin them.
    m_game.Run(0.9);
    m_game.Key(Key::Back);
    m_game.Run(0.4);
    m_game.Release();
    m_game.Run(10);
    EXPECT_EQ(RollsOfServer(), before) << "left while the ring filled";
}

TEST_F(Monopoly, MarkedCardsInMeldsBringRolls)
{
    Start();
    EXPECT_EQ(m_game.Text("Badges/Monopoly[0]"), "×1");
    m_game.Screenshot("marks");
    Join(oklahoma, {.deals = {{.north = "AS2S3S4D5D6D7H8H9HKC", .upCard = "2C", .stock = "KH"}}});
    const int forAward = m_data["match"]["itemsForAward"].Int();
    // Of the marked cards set below, 3S, 7H and 8H lie in the dealt hand's melds. QC is not in the
    // hand and brings nothing.
    const int won = 3 * m_data["match"]["tables"][0]["items"].Int(); // with three cards
    const auto shown = [=](int items) { return cardGames::Format("{0}/{1}", items, forAward); };
    Change([=](Json& record) {
        // One item short of an award, so whatever the melds bring fills the bar at least once.
        record.Set("match", Json(record["match"]).Set("cards", "3S7H8HQC")).Set("items", forAward - 1);
    });
    // The match is already running when its record changes, so the client has to fetch it again
    // before it can show the marks.
    rummy::Reconnection::Instance()->ReconnectForRefresh(false);
    m_game.Run(3);
    EXPECT_EQ(m_game.Text("MonopolyCounter/Bar/Text"), shown(forAward - 1));
    Save("marked");
    m_game.Click("MonopolyCounter");
    Save("tooltip");
    m_game.Click("TableBanners/Close");

    m_player.Pass();
    m_player.WaitForTurn();
    m_player.DrawAndDiscard();
    m_game.Run(0.5);
    m_game.Screenshot("used");
    // The bar starts anew with each award. If an award took 10 items and the melds brought 6, then
    // 9 plus 6 would be 15, and the bar would show 5.
    m_game.Wait("MonopolyCounter/Bar/Text", shown((forAward - 1 + won) % forAward));
    Save("counted");
    m_player.WaitForTurn();
    // Opened once more so that the end of the match finds the tooltip in the way and has to remove
    // it.
    m_game.Click("MonopolyCounter");
    m_game.Wait("MonopolyCounter/Tooltip");
    EndMatch();
    WaitForControl();
    EXPECT_FALSE(m_game.IsVisible("MonopolyCounter/Tooltip")) << "it would lie over the results";
    Save("results");
    BackToLobby();
    m_game.Run(2);
    // Whole division counts the awards: with the same numbers, 15 / 10 is one award. Its moves
    // come on top of the guide's rolls.
    EXPECT_EQ(RollsOfServer(), m_data["guideRolls"].Int() +
                                   (forAward - 1 + won) / forAward * m_data["match"]["movesPerAward"].Int());
    ExpectStateOfServer();
}

TEST_F(Monopoly, OffersReplaceWhatThePlayerLacks)
{
    Start({.level = 18, .gems = 20});
    Open();
    OpenOfferOfRolls();
    m_game.Wait("VillageDice");
    // This starts a chain: too few gems lead to the gem store, and the purchase there must lead
    // back to the rolls and not out to the board.
    m_game.Click("ViewExchange/Item_3/Button"); // costs more than the player has
    m_game.Wait("ExchangeCostText", "You need*");
    Save("no-rolls", 1);
    m_game.Click("ViewGemstore/Item_1/Button");
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("ViewExchange/Item_2/Button");
    Save("rolls", 1);
    m_game.Click("ViewExchange/Item_2/Button");
    m_game.WaitUntil([] { return Shown().diceAmount > 0; }, "the rolls");
    Save("bought", 0.7);
    m_game.Run(3);
    EXPECT_TRUE(m_game.CanClick("RollButton/Disc"));
    const Json offers =
        server::ReadData("campaigns/village-dice.json")["zones"]["village-dice"]["dCt"]["cot"];
    // Item_2 on the screen is entry 1 of the campaign's list, which counts from 0.
    EXPECT_EQ(Shown().diceAmount, offers[1]["gLt"][0]["quy"].Int());
    EXPECT_EQ(Account().gems, 50);
    ExpectStateOfServer();

    // 3 gems are too few for the gate, so paying has to open the offer of gems. Closing that offer
    // must bring back the pen with its other ways out.
    m_server.Change(app::Driver::playerId, [](server::Player& account) { account.gems = 3; });
    RollFrom(13, 1);
    Controller().RequestProgress();
    m_game.Run(1);
    m_game.Click("Prison/Pay");
    m_game.Wait("VillageGems");
    Save("gate", 1);
    m_game.Click("VillageGems/closeBtn");
    m_game.Wait("Prison/Panel");
    Save("back", 1);
}

TEST_F(Monopoly, AnOfferMayLeadToTheSeasonsRoad)
{
    const auto leadToRoad = [](Json& reply) {
        Json offers = reply["ims"], zones = offers["iZMp"], offer = zones["village-dice"];
        offer.Remove("tId").Remove("dCt").Set("src", "Offers/store-news.bundle");
        offer.Set("acn", Json::Object({{"id", int(cardGames::marketing::Action::PassShowPopup)}}));
        // The changed offer goes back from the inside out: into the zones, these into the offers,
        // and those into the reply.
        reply.Set("ims", offers.Set("iZMp", zones.Set("village-dice", offer)));
    };
    Start({.level = 18, .features = {"monopoly", "battlePass"}});
    // With the second feature switched on its own popup opens in the lobby, and it would cover the
    // footer.
    m_game.Click("HarvestHome/closeBtn");
    Open();
    // Injected only after the village is open, so the request of the button gets the changed reply
    // and not an earlier one.
    m_server.Inject({.where = "/api/ims", .change = ChangeReply(leadToRoad)});
    OpenOfferOfRolls();
    m_game.Click("IMSBundlePopup - village-dice/actionBtn");
    m_game.Wait("BattlePassPopupView");
}

TEST_F(Monopoly, WhoLeavesASlowOfferGetsNone)
{
    Start();
    Open();
    m_server.Inject({.where = "/api/ims", .delay = 20s});
    OpenOfferOfRolls();
    m_game.Click("WaitingNotice/Leave");
    m_game.WaitGone("MonopolyLounge");
    Open();
    EXPECT_TRUE(m_game.CanClick("RollButton/Disc")) << "the wait is over";
    // The answer comes 20 seconds after it was asked for. Waiting 25 lets it arrive on the
    // reopened board, where it must open nothing.
    m_game.Run(25);
    EXPECT_FALSE(m_game.IsVisible("VillageDice"));
}

TEST_F(Monopoly, AnEarlierPurchaseHasOneReceiptAlsoDuringAnOffer)
{
    Start({.level = 18, .gems = 20});
    m_game.IgnoreErrors("HTTP status 503");
    // The purchase keeps failing until ClearFaults, so it is still unfinished when the offer of
    // rolls opens.
    m_server.Inject({.where = "/api/purchase", .times = 99, .status = 503});
    m_game.Click("BuyCoins");
    m_game.Click("CashierItem2/Button");
    m_game.Click("TestStoreDialog/Buy");
    m_game.Click("PurchaseFailedPopup/OK", 120);
    m_game.Run(1);
    cardGames::PopupManager::Instance()->RemoveAllPopups();
    Open();
    OpenOfferOfRolls();
    m_game.Wait("VillageDice");
    // From here on the repeated purchase gets through, while the offer is open. Both might
    // announce the goods, but after the first receipt is closed no second may follow.
    m_server.ClearFaults();
    m_game.Click("GoodsReceivedPopup/OK", 120);
    m_game.Run(4);
    EXPECT_FALSE(m_game.IsVisible("GoodsReceivedPopup"));
}

TEST_F(Monopoly, AFailedExchangeLeadsBackToTheVillage)
{
    Start();
    Open();
    OpenOfferOfRolls();
    // Three refusals use up the attempts of one exchange and bring up the message. The faults are
    // spent then, so the second click on the same item succeeds.
    m_server.Inject({.where = "/api/imsExchange", .times = 3, .status = 503});
    m_game.ExpectError("Failed to perform exchange");
    m_game.Click("ViewExchange/Item_1/Button");
    m_game.Click("MessagePopup/OK");
    m_game.Click("RollButton/Disc");
    m_game.Click("ViewExchange/Item_1/Button");
    m_game.WaitUntil([] { return Shown().diceAmount > 0; }, "the rolls");
}

TEST_F(Monopoly, AnExchangeWhoseAnswerIsLostIsThereAfterTheNextLogin)
{
    Start();
    Open();
    OpenOfferOfRolls();
    // The server carries out the exchange and only its answer is cut off. The player therefore
    // owns the rolls while the client reports a failure, until the next login tells the truth.
    m_server.Inject({.where = "/api/imsExchange", .times = 3, .cutAfter = true});
    m_game.IgnoreErrors("Transferred a partial file");
    m_game.ExpectError("Failed to perform exchange");
    m_game.Click("ViewExchange/Item_1/Button");
    m_game.Click("MessagePopup/OK");
    m_game.Run(5); // for the login that tells what the player owns
    Open();
    EXPECT_GT(Shown().diceAmount, 0);
    ExpectStateOfServer();
}

TEST_F(Monopoly, GemsForTheGateAreToldAlsoAfterARefusedOfferOfRolls)
{
    Start({.level = 18, .gems = 3});
    Open();
    OpenOfferOfRolls();
    m_game.Wait("VillageDice");
    m_game.Run(1);
    // Refusing the first offer must not leave the village silent about later purchases: the gems
    // bought for the gate still need their receipt.
    m_game.Click("VillageDice/closeBtn");
    m_game.WaitGone("VillageDice");
    Controller().Cheat("setRollsBalance", Json::Object({{"rBl", 5}}));
    m_game.Run(1);
    RollFrom(13, 1);
    m_game.Click("Prison/Pay");
    m_game.Click("VillageGems/Item_1/Button");
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("GoodsReceivedPopup", "*50*");
    m_game.Run(1);
    m_game.Key(Key::Back);
    m_game.Wait("Prison/Panel");
}

TEST_F(Monopoly, GemsThatArriveAfterTheScreenHasClosedAreTold)
{
    Start({.level = 18, .gems = 20});
    Open();
    OpenOfferOfRolls();
    m_game.Click("ViewExchange/Item_3/Button");
    // The first attempt is answered after 35 seconds and the second after 5, so at 31 seconds the
    // player can leave with the gems still on their way.
    for (const int seconds : {35, 5}) // for both attempts
        m_server.Inject({.where = "/api/purchase", .delay = std::chrono::seconds(seconds)});
    m_game.Click("ViewGemstore/Item_1/Button");
    m_game.Click("TestStoreDialog/Buy");
    m_game.Run(31);
    m_game.Key(Key::Back);
    m_game.WaitGone("MonopolyLounge");
    m_game.Wait("GoodsReceivedPopup");
}

TEST_F(Monopoly, ALateExchangeClosesItsOfferAlsoIfThatWasOpenedAnew)
{
    Start();
    Open();
    OpenOfferOfRolls();
    // The first exchange goes on at the server although the player has left the wait. Its rolls
    // arrive while the same offer is open for the second time, and that one must close too.
    m_server.Inject({.where = "/api/imsExchange", .delay = 15s});
    m_game.Click("ViewExchange/Item_1/Button");
    m_game.Click("WaitingNotice/Leave");
    m_game.Click("RollButton/Disc");
    m_game.Wait("VillageDice");
    m_game.WaitUntil([] { return Shown().diceAmount > 0; }, "the rolls");
    m_game.WaitGone("VillageDice", 2); // It would sell them once more.
}

TEST_F(Monopoly, AnExchangeThatBringsMoreThanRollsHasAReceipt)
{
    Start();
    Open();
    for (const char* more : {R"({"gTe": "C", "quy": 4321})", R"({"gTe": "V", "vae": 500, "quy": 5})", ""}) {
        SCOPED_TRACE(more);
        // Each round empties the balance again, because the rolls of the round before would keep
        // the offer from opening.
        OpenOfferOfRolls();
        if (*more)
            m_server.Inject(
                {.where = "/api/imsExchange", .change = ChangeReply([=](Json& reply) {
                                                  // Adds to the goods that the server sent, so the
                                                  // rolls themselves stay in the reply.
                                                  reply.Set("rGs", Json(reply["rGs"]).Add(Json::Parse(more)));
                                              })});
        m_game.Click("ViewExchange/Item_1/Button");
        if (*more)
            m_game.Click("GoodsReceivedPopup/OK");
        m_game.Run(2);
        EXPECT_FALSE(m_game.IsVisible("GoodsReceivedPopup"));
    }
}

TEST_F(Monopoly, WhatARollBringsAfterThePlayerHasLeftIsTold)
{
    Start();
    Open();
    Controller().Cheat("setRollsBalance", Json::Object({{"rBl", 5}}));
    m_game.Run(1);
    // The roll's answer is on its way for 15 seconds and the player leaves before that. With no
    // walk to show the goods, a receipt has to tell of them.
    m_server.Inject(
        {.where = "/services/monopoly/rollDice",
         .travel = 15s,
         .change = ChangeReply([](Json& roll) {
             roll.Set("tPr", Json::Parse(R"([{"gTe": "K", "cMRy": 3, "cQy": 4, "qCMRy": 1, "quy": 1}])"));
         })});
    m_game.Click("RollButton/Disc");
    m_game.Click("WaitingNotice/Leave");
    m_game.Wait("GoodsReceivedPopup", "This has arrived*");
}

TEST_F(Monopoly, AnOfferThatHasExpiredIsNone)
{
    Start();
    Open();
    // Works on the text of the reply and gives the offer an end that has long passed. The client
    // must treat it as no offer at all and say that no rolls are left.
    m_server.Inject({.where = "/api/ims", .change = [](const std::string& reply) {
                         return std::regex_replace(reply, std::regex(R"("tId":"PO")"),
                                                   R"("tId":"PO","vLt":{"exs":1000})");
                     }});
    OpenOfferOfRolls();
    m_game.Wait("MessagePopup", "You have no rolls left.*");
}

TEST_F(Monopoly, WhoLeavesWhileGemsFlyIsNotOfferedRollsInTheLobby)
{
    Start({.level = 18, .gems = 1});
    Open();
    OpenOfferOfRolls();
    m_game.Click("ViewGemstore/Item_1/Button");
    m_game.Click("TestStoreDialog/Buy");
    m_game.WaitUntil([] { return Shown().gemBalance > 1; }, "the gems");
    // Leaves while the gems are still in the air. Their landing would normally lead back to the
    // offer of rolls, which has no place in the lobby.
    m_game.Run(2); // until shortly before they land
    m_game.Key(Key::Back);
    m_game.Run(3);
    EXPECT_FALSE(m_game.IsVisible("MonopolyLounge"));
    EXPECT_FALSE(m_game.IsVisible("VillageDice"));
}

TEST_F(Monopoly, ThePlanEndsWhileItsScreenIsOpen)
{
    Start();
    Open();
    // 24 points are enough for a go, so there is something left to do when the season ends.
    Put([](Json& record) { record.Set("points", 24); });
    m_game.Skip(13 * 24 * hour);
    m_game.WaitUntil([] { return !Controller().IsOpen(); }, "the end of the season");
    EXPECT_FALSE(m_game.IsVisible("MonopolyLounge/[Yours!]")) << "while the screen fades out";
    // The closing screen must keep its last figures, rather than show an empty balance while it
    // fades.
    EXPECT_EQ(m_game.Text("RollButton/Count"), "×10");
    m_game.Wait("MessagePopup", "The Village Walk*");
    m_game.Click("MessagePopup/OK");
    m_game.WaitGone("MonopolyLounge");
    ComeBackAfter(24 * hour);
    m_game.Run(1);
    EXPECT_EQ(Shown().goBalance, 24) << "the sweet machine's handle can still be turned";
}

TEST_F(Monopoly, ThePlanEndsUnderTheWalker)
{
    struct Case {
        const char* name;
        int tile;
        int die;
        double moment; // seconds after the roll
    };
    Start();
    m_game.IgnoreErrors("Monopoly Server");
    // Tile 14 plus 6 is a long walk, which 1.8 seconds interrupt halfway. 13 plus 1 ends in the
    // pen, and 2.9 seconds meet the player as the gate closes.
    for (const Case& each : {Case{"on the way", 14, 6, 1.8}, {"into the pen", 13, 1, 2.9}}) {
        SCOPED_TRACE(each.name);
        Open();
        PutOn(each.tile);
        Roll(each.die);
        m_game.Run(each.moment);
        // A refused progress makes the client believe that the plan is over, though the server's
        // plan goes on. That is why the plan can be requested again below and the next round can
        // open the village.
        m_server.Inject({.where = "/services/monopoly/getUserPlanProgress",
                         .reply = R"({"getUserPlanProgress": {"sts": "F", "eNr": 1}})"});
        Controller().RequestProgress();
        m_game.Click("MessagePopup[The Village Walk*]/OK");
        m_game.WaitGone("MonopolyLounge");
        WaitForTurnEnd();
        m_game.Run(60); // Until then another refusal ends no plan.
        Controller().RequestPlan();
        m_game.Run(1);
        ExpectStateOfServer();
    }
}

TEST_F(Monopoly, ThePlanEndsBehindItsShopWhileThePlayerIsAway)
{
    Start();
    Open();
    OpenOfferOfRolls();
    m_game.Wait("ViewExchange");
    // The season ends with the shop lying over the village. Both have to go, so that the player
    // reaches the lobby.
    m_game.Skip(13 * 24 * hour);
    PatientPlayer(m_game).ReachLobby();
    EXPECT_FALSE(m_game.IsVisible("MonopolyLounge"));
}

TEST_F(Monopoly, AGateThatWasPaidForOpensAlsoIfTheAnswerIsLost)
{
    Start();
    Open();
    RollFrom(13, 1);
    m_game.IgnoreErrors("Monopoly Server");
    m_game.IgnoreErrors("Transferred a partial file");
    // The gems are taken and the gate is open on the server, but the answer is lost. After the
    // message the panel must still go, without a second payment.
    m_server.Inject({.where = "/services/monopoly/handleOutOfPrison", .cutAfter = true});
    m_game.Click("Prison/Pay");
    m_game.Click("MessagePopup/OK");
    m_game.WaitGone("Prison/Panel");
}

// The late progress is from before the second roll.
TEST_F(Monopoly, AfterAFailedRollThePlayerGoesOnBesideASilentServer)
{
    Start();
    Open();
    m_game.IgnoreErrors("Monopoly Server");
    m_game.IgnoreErrors("HTTP status 500");
    FailRequest("monopoly", "rollDice");
    // With travel the answer is made at once and is late only on its way, so it holds an old
    // state. A delay would let the server answer later, with the newer one.
    m_server.Inject({.where = "/services/monopoly/getUserPlanProgress", .travel = 25s});
    m_game.Click("RollButton/Disc");
    m_game.Click("MessagePopup/OK");
    EXPECT_TRUE(Controller().IsInteractable());
    // The second roll uses the cheat's address, so the failure set for rollDice does not touch it.
    Roll(1);
    EXPECT_FALSE(m_game.IsVisible("WaitingNotice"));
    // Long enough for the old progress to arrive. It must not set the player back to before the
    // second roll.
    m_game.Run(25);
    ExpectStateOfServer();
    m_game.Key(Key::Back);
    m_game.WaitGone("MonopolyLounge");
}

TEST_F(Monopoly, WhoLeavesTheWaitForTheNextVillagerCanComeBack)
{
    Start();
    m_game.IgnoreErrors("Monopoly Server");
    m_game.IgnoreErrors("HTTP status 500");
    // The wait can be left at two points: when only the progress is missing, and when the prize
    // itself has not arrived either.
    for (const bool isPrizeLate : {false, true}) {
        SCOPED_TRACE(isPrizeLate);
        Open();
        Put([](Json& record) { record.Set("state", "C"); });
        m_game.Wait("TierPrize/Collect");
        if (isPrizeLate)
            m_server.Inject({.where = "/services/monopoly/collectPrize", .delay = 6s});
        // Three failures of 5 seconds each keep the next boss away for long, so the notice with
        // its way out has time to appear.
        m_server.Inject(
            {.where = "/services/monopoly/getUserPlanProgress", .times = 3, .delay = 5s, .status = 500});
        m_game.Click("TierPrize/Collect");
        m_game.Click("WaitingNotice/Leave");
        m_game.WaitGone("MonopolyLounge");
        Open();
        EXPECT_TRUE(Controller().IsInteractable());
        ExpectStateOfServer();
        m_game.Key(Key::Back);
        m_game.WaitGone("MonopolyLounge");
    }
}

TEST_F(Monopoly, ALateProgressOfTheLastSeasonLeavesTheNextBoardAlone)
{
    Start();
    Open();
    PutOn(9);
    const int64_t end = engine::Clock::UnixSeconds() + 8;
    // The running season gets an end 8 seconds from now, and the following plan takes over at that
    // same second.
    m_server.Inject(ChangedAnswer("monopoly", "getActivePlan", [=](Json& plan) { plan.Set("eDe", end); }));
    Controller().RequestPlan();
    m_game.Run(1);
    const auto follow = [=](Json& plan) { plan.Set("pId", 7).Set("sDe", end); };
    m_server.Inject(ChangedAnswer("monopoly", "getActivePlan", follow, 9));
    m_game.IgnoreErrors("Monopoly Server");
    m_server.Inject(
        {.where = "/services/monopoly/rollDice", .reply = R"({"rollDice": {"sts": "F", "eNr": 17}})"});
    // Asked for in the old season and 25 seconds on its way, this progress still names tile 9.
    m_server.Inject({.where = "/services/monopoly/getUserPlanProgress", .travel = 25s});
    m_game.Click("RollButton/Disc");
    m_game.Click("MessagePopup/OK");
    m_game.WaitGone("MonopolyLounge");
    // The new season's board starts at tile 0 on the server. If the late progress were accepted,
    // the client would show 9 and the comparison at the end would fail.
    Change([](Json& record) { record.Set("tile", 0); });
    m_game.Click("MessagePopup/OK");
    m_game.Run(2);
    Open();
    m_game.Run(25);
    EXPECT_TRUE(Controller().IsOpen());
    ExpectStateOfServer();
}

TEST_F(Monopoly, NothingLocksThePlayerIn)
{
    Start();
    const auto fail = [this](const char* command) { FailRequest("monopoly", command); };
    m_game.IgnoreErrors("Monopoly Server");
    m_game.IgnoreErrors("HTTP status 500");
    Open();
    fail("rollDice");
    // The first click fails and the second must work. After the message the board has to be free
    // again, with no reload in between.
    m_game.Click("RollButton/Disc");
    m_game.Click("MessagePopup/OK");
    WaitForTurnEnd();
    m_game.Click("RollButton/Disc");
    WaitForTurnEnd();
    ExpectStateOfServer();

    Put([](Json& record) { record.Set("state", "C"); });
    m_game.Wait("TierPrize/Collect");
    fail("collectPrize");
    m_game.Click("TierPrize/Collect");
    m_game.Click("MessagePopup/OK");
    WaitForTurnEnd();
    // The prize has to stay on offer after the failure, or the player would be stuck before a
    // beaten boss.
    m_game.Click("TierPrize/Collect");
    m_game.WaitGone("TierPrize/Collect");
    WaitForTurnEnd();
    ExpectStateOfServer();
}

// The late progress already has the stone behind the mud.
TEST_F(Monopoly, ARollAfterAFailedOneLeadsStraightToItsStone)
{
    Start();
    Open();
    PutOn(26);
    m_game.IgnoreErrors("Monopoly Server");
    m_game.IgnoreErrors("HTTP status 500");
    FailRequest("monopoly", "rollDice");
    // The answer is made 1.5 seconds later, when the second roll has already been played on the
    // server. It is therefore ahead of the screen, and the client must not walk from that stone
    // once more.
    m_server.Inject({.where = "/services/monopoly/getUserPlanProgress", .delay = 1500ms});
    m_game.Click("RollButton/Disc");
    m_game.Click("MessagePopup/OK");
    WaitForTurnEnd();
    Roll(1);
    // Uses its own limit of 6 seconds instead of WaitForTurnEnd, since a detour would still end on
    // the right tile and only take longer.
    m_game.WaitUntil([] { return Controller().IsInteractable(); }, "the end of the turn", 6);
    ExpectStateOfServer();
}

TEST_F(Monopoly, ManyRollsEndAsTheServerSays)
{
    Start();
    // Together with the guide's 10 this gives 70 rolls, plenty for the 40 turns.
    m_server.Grant(app::Driver::playerId, Json::Parse(R"([{"gTe": "MR", "quy": 60}])"));
    Open();
    for (int turn = 0; turn < 40; ++turn) {
        // A waiting prize has to be collected before the walk can go on, so such a round uses its
        // turn for that.
        if (m_game.CanClick("TierPrize/Collect")) {
            m_game.Click("TierPrize/Collect");
            m_game.WaitGone("TierPrize/Collect");
        } else {
            m_game.Click("RollButton/Disc");
        }
        WaitForTurnEnd();
        m_game.Run(0.5);
        // Compared after each turn and not just at the end, so a difference shows up at the turn
        // that caused it.
        ExpectStateOfServer();
    }
    EXPECT_LT(RollsOfServer(), 60);
}

TEST_F(Monopoly, NothingOpensWhileTheScreenCloses)
{
    Start();
    Open();
    Controller().ExitFeature();
    // Calls the view directly, since a click might not reach a closing screen. No time may pass
    // after ExitFeature, because the view has to exist still; the sweet machine must then not open
    // over the lobby.
    engine::FindFirst<features::monopoly::MonopolyGoBarView>()->OnGo();
    WaitForLobby();
}

}
