// Bingo, from the lobby's shelf to the grand prize.
#include "server/World.h"
#include "support/FixedRandom.h"
#include "support/Prizes.h"
#include "support/Scenario.h"

#include "cardGames/lobby/LobbyContext.h"
#include "foundation/Wording.h"
#include "rummy/bingo/BingoService.h"
#include "rummy/startup/LobbyController.h"

#include <numeric>

namespace {

using engine::data::Json;
using features::bingo::BingoCommands;
using features::bingo::BingoTierModel;
using rummy::BingoService;
using rummy::RummyBingoController;

class Bingo : public Scenario {
protected:
    // Starts with cards that have nothing but numbers. The first column of the first card has the numbers 1
    // to 5, the second one 16 to 20, and so on. The other cards have none of these.
    void Start(int64_t gems = 300)
    {
        StartInLobby({.level = 18, .gems = gems, .isTester = true, .features = {"bingo"}});
        game.Wait("Buttons/Bingo");
        ChangeRecord([](Json& record) {
            Json cards = Json::Array();
            for (Json card : record["cards"]) {
                Json numbers = Json::Array();
                for (int tile = 0; tile < 25; ++tile)
                    numbers.Add(tile % 5 * 15 + tile / 5 + (cards.Count() ? 6 : 1));
                for (const char* things : {"dTs", "bTs", "sTs", "mTs", "bmTs", "cTs"})
                    card.Set(things, Json::Array());
                cards.Add(card.Set("tTs", numbers));
            }
            record.Set("cards", cards).Set("isGuided", true);
        });
    }
    void ChangeRecord(const std::function<void(Json& record)>& change)
    {
        Scenario::ChangeRecord("bingo", change);
    }
    void ChangeCard(int index, const std::function<void(Json& card)>& change)
    {
        ChangeRecord([&](Json& record) {
            Json cards = Json::Array();
            for (int i = 0; i < int(record["cards"].Count()); ++i) {
                Json card = record["cards"][size_t(i)];
                if (i == index)
                    change(card);
                cards.Add(card);
            }
            record.Set("cards", cards);
        });
    }
    // In seconds since 1970.
    int64_t In(int seconds)
    {
        return std::chrono::duration_cast<std::chrono::seconds>(server.Now().time_since_epoch()).count() +
               seconds;
    }
    void Give(const std::string& goods) { server.Grant(app::Driver::PlayerId, Json::Parse(goods)); }
    // Marks the explanations of boosters and tiles as seen.
    void SkipExplanations()
    {
        for (const char* name :
             {"duplicate", "iceTile", "blockBreaker", "joker", "magnet", "plusOne", "bombTile"})
            Controller().SetLocalFTUEState(name, true);
    }
    void Open()
    {
        game.Click("Buttons/Bingo");
        game.Wait("BingoPopup/Cards/Card");
        game.Run(1);
    }
    static RummyBingoController& Controller() { return *BingoService::Instance()->Controller(); }
    void WaitForEnd()
    {
        game.WaitUntil([] { return Controller().isInteractable(); }, "the end of the sequence", 120);
    }
    void Draw(const std::vector<int>& balls)
    {
        Controller().Draw(BingoCommands::DrawBalls(balls));
        WaitForEnd();
    }
    void ExpectTheServersState()
    {
        const Json record = Account().records["bingo"];
        const auto indexes = [](const std::vector<bool>& flags) {
            Json list = Json::Array();
            for (size_t i = 0; i < flags.size(); ++i)
                if (flags[i])
                    list.Add(i);
            return list.Write();
        };
        const auto& tiers = Controller().progress().tiers;
        ASSERT_EQ(tiers.size(), record["cards"].Count());
        for (size_t i = 0; i < tiers.size(); ++i) {
            SCOPED_TRACE(i);
            const BingoTierModel& tier = tiers[i];
            const Json& card = record["cards"][i];
            EXPECT_EQ(indexes(tier.markedTiles), card["dTs"].Write());
            EXPECT_EQ(indexes(tier.blockedTiles), card["bTs"].Write());
            EXPECT_EQ(std::ranges::count_if(tier.magnetizedTiles, [](int partner) { return partner >= 0; }),
                      2 * int(card["mTs"].Count()));
            EXPECT_EQ(
                std::ranges::count_if(tier.cratedTiles, [](const auto& goods) { return !goods.IsEmpty(); }),
                int(card["cTs"].Count()));
            EXPECT_EQ(
                std::ranges::count_if(tier.bombedTiles, [](const auto& bomb) { return bomb.has_value(); }),
                int(card["bmTs"].Count()));
        }
        EXPECT_EQ(Controller().bingoItemsCount(), Owned("BI", 0));
        for (const auto& [id, name] : {std::pair(1, "blockBreaker"), {2, "magnet"}, {3, "joker"}})
            EXPECT_EQ(Controller().GetBoosterCount(name), Owned("BB", id)) << name;
    }

    const int guideBalls = server::ReadData("bingo.json")["guideBalls"].Int();
};

TEST_F(Bingo, IsIntroducedAndExplainedOnce)
{
    StartInLobby({.level = 18, .seesIntroductions = true, .features = {"bingo"}});
    game.Wait("BingoLobbyFTUE");
    Save("introduction");
    EXPECT_FALSE(game.CanClick("BuyCoins")) << "the lobby is dark";
    EXPECT_EQ(game.Text("Buttons/Bingo/Badge"), std::to_string(guideBalls));
    game.Click("BingoLobbyFTUE/Bubble");
    game.Wait("FirstGuide/Panel");
    EXPECT_EQ(game.Text("Controls/Top/Balls/Amount"), "0");
    Save("guide");
    game.Click("FirstGuide/Panel/Paper/Collect");
    game.WaitGone("FirstGuide/Panel");
    EXPECT_EQ(game.Text("Controls/Top/Balls/Amount"), "0") << "the balls are on their way";
    game.Wait("Controls/Top/Balls/Amount", std::to_string(guideBalls));
    game.Wait("DrawMany/Hand");
    game.Run(1);
    if (game.IsVisible("Explanations/Panel"))
        game.Click("Understood");
    Save("hand");
    game.Click("Controls/Top/Info");
    game.Wait("BingoInfo");
    Save("info");
    game.Click("BingoInfo/CloseButton");
    game.WaitGone("BingoInfo");
    game.Click("DrawOne");
    game.WaitGone("DrawMany/Hand");
    WaitForEnd();
    game.Run(1);
    if (game.IsVisible("Explanations/Panel"))
        game.Click("Understood");
    game.Click("Controls/Top/CloseButton");
    game.WaitGone("BingoPopup");
    EXPECT_EQ(game.Text("Buttons/Bingo/Badge"), std::to_string(guideBalls - 1));

    Open();
    EXPECT_FALSE(game.IsVisible("FirstGuide/Panel"));
}

TEST_F(Bingo, IsNotIntroducedToAPlayerWhoHasOpenedIt)
{
    server.Inject({.where = "/services/bingo/getActivePlan", .delay = std::chrono::seconds(2)});
    StartInLobby({.level = 18, .seesIntroductions = true, .features = {"picker", "bingo"}});
    game.Wait("PickerLobbyFTUE");
    game.WaitGone("Buttons/Bingo/ComingSoon");
    game.Key(Key::Back);
    game.Click("Buttons/Bingo");
    game.Click("FirstGuide/Panel/Paper/Collect");
    game.Wait("Controls/Top/Balls/Amount", std::to_string(guideBalls));
    game.Run(3);
    if (game.IsVisible("Explanations/Panel"))
        game.Click("Understood");
    game.Click("Controls/Top/CloseButton");
    game.WaitGone("BingoPopup");
    game.Run(5);
    EXPECT_FALSE(game.IsVisible("BingoLobbyFTUE"));
}

TEST_F(Bingo, ACardThatWaitsMarksTheButton)
{
    Start();
    const auto takeBalls = [this] {
        server.Change(app::Driver::PlayerId, [](server::Player& account) { account.goods = Json::Array(); });
    };
    ComeBackAfter(0, takeBalls);
    EXPECT_FALSE(game.IsVisible("Buttons/Bingo/Badge"));
    std::vector<int> tiles(25);
    std::iota(tiles.begin(), tiles.end(), 0);
    ComeBackAfter(0, [&] { ChangeCard(0, [&](Json& card) { card.Set("dTs", tiles); }); });
    game.Wait("Buttons/Bingo/Badge", "1");
}

TEST_F(Bingo, MarksWhatTheServerHasDrawn)
{
    Start();
    const int64_t end = In(300);
    ChangeCard(0, [&](Json& card) {
        card.Set("nRBs", 9)
            .Set("dTs", Json::Parse("[1,2,3]"))
            .Set("sTs", Json::Parse("[2]"))
            .Set("bTs", Json::Parse("[5]"))
            .Set("mTs", Json::Parse(R"([{"teIdxs":[0,24]}])"))
            .Set("cTs", Json::Parse(R"([{"tIdx":4,"gLt":[{"gTe":"G","quy":7}]}])"))
            .Set("bmTs", Json::Array({Json::Object({{"tIdx", 12},
                                                    {"bPTIdxs", std::vector{7, 11, 13, 17}},
                                                    {"bCId", 1},
                                                    {"expTISs", end}})}));
    });
    for (const int other : {1, 2, 3})
        ChangeCard(other, [](Json& card) { card.Set("nRBs", 9); });
    const int64_t gems = Account().gems;
    SkipExplanations();
    Open();
    Save("before");
    EXPECT_TRUE(game.IsVisible("Cards/Card[0]/StarThing")) << "it counts when its line is finished";

    const auto avoidNewBombs = [this] {
        server.Access([](server::World& world) { world.random = server::BeginningWith(99, 100); });
    };
    avoidNewBombs();
    // The ice breaks, and the row is finished with the magnet and the crate. Its star counts.
    Controller().Draw(BingoCommands::DrawBalls({2, 1, 61}));
    game.Run(1.4);
    Save("cannon", 0.4);
    game.Wait("Deliveries/CrateGoods", "×7");
    Save("marks", 0.4);
    Save("line", 0.6);
    WaitForEnd();
    ExpectTheServersState();
    EXPECT_EQ(game.Text("Cards/Card[0]/Body/Dial/Count"), "2/9");
    EXPECT_EQ(Account().gems, gems + 7);
    game.Wait("Controls/Top/Gems/Amount", std::to_string(gems + 7));

    game.Wait("BombTimers/BombTimer");
    avoidNewBombs();
    Controller().Draw(BingoCommands::DrawBalls({33}));
    game.WaitUntil([] { return !Controller().progress().tiers[0].bombedTiles[12]; }, "the bomb", 30);
    WaitForEnd();
    game.WaitGone("BombTimers/BombTimer");
    ExpectTheServersState();
    Save("after");
}

TEST_F(Bingo, ABombRunsOutOfTime)
{
    Start();
    const int64_t end = In(14);
    ChangeCard(0, [&](Json& card) {
        card.Set("bmTs", Json::Array({Json::Object(
                             {{"tIdx", 12}, {"bPTIdxs", std::vector{7}}, {"bCId", 2}, {"expTISs", end}})}));
    });
    SkipExplanations();
    Open();
    game.Wait("BombTimers/BombTimer", "00:00:1*");
    Save("ticking", 4);
    game.WaitGone("BombTimers/BombTimer", 20);
    game.WaitGone("Cards/Card[0]/BombThing");
    Draw({33});
    ExpectTheServersState();
    EXPECT_EQ(std::ranges::count(Controller().progress().tiers[0].markedTiles, true), 1);
}

TEST_F(Bingo, UsesTheBoosters)
{
    Start();
    Give(R"([{"gTe":"BB","id":1,"quy":1},{"gTe":"BB","id":2,"quy":2},{"gTe":"BB","id":3,"quy":1}])");
    ChangeCard(0, [](Json& card) { card.Set("bTs", Json::Parse("[6]")); });
    Open();
    // Each booster is explained once.
    for (const char* name : {"Frozen tiles", "Block breaker", "Joker", "Magnet"}) {
        game.Wait("Explanations/Panel/Paper/Title", name);
        game.Click("Understood");
        Controller().onNewTierReached.Raise();
    }
    game.Run(0.5);
    EXPECT_FALSE(game.IsVisible("Explanations/Panel"));

    const auto tile = [](int index) { return engine::data::Format("Cards/Card[0]/Tile[{0}]/Face", index); };
    game.Click("Boosters/Joker");
    Save("joker");
    game.Key(Key::Back);
    game.Wait("Controls/Bottom/DrawOne");
    EXPECT_TRUE(game.IsVisible("BingoPopup"));
    game.Click("Boosters/Joker");
    game.Run(1);
    game.Press(game.MiddleOf("Caller"));
    game.Release();
    game.Wait("Controls/Bottom/DrawOne");

    game.Click("Boosters/Joker");
    game.Click(tile(18));
    Save("joker-flies", 0.4);
    WaitForEnd();
    ExpectTheServersState();
    EXPECT_TRUE(Controller().progress().tiers[0].markedTiles[18]);

    game.Click("Boosters/BlockBreaker");
    game.Run(0.5);
    game.Click(tile(6));
    Save("breaker-works", 1);
    WaitForEnd();
    ExpectTheServersState();

    game.Click("Boosters/Magnet");
    game.Run(0.5);
    game.Click(tile(0));
    game.Click(tile(0)); // changes his mind
    game.Click(tile(1));
    game.Click(tile(2));
    Save("magnet", 0.3);
    WaitForEnd();
    ExpectTheServersState();
    Draw({16});
    ExpectTheServersState();
    EXPECT_TRUE(Controller().progress().tiers[0].markedTiles[2]);
}

TEST_F(Bingo, PaysCardsTheGrandPrizeAndMore)
{
    Start();
    Give(R"([{"gTe":"BI","quy":50}])");
    const int required = 5;
    ChangeRecord([&](Json& record) { record.Set("collected", required - 2); });
    ChangeCard(0, [](Json& card) { card.Set("dTs", Json::Parse("[0,1,2,3]")); });
    ChangeCard(2, [](Json& card) { card.Set("nRBs", 1).Set("dTs", Json::Parse("[0,1,2,3]")); });
    SkipExplanations();
    Open();
    const int64_t coins = Account().coins;
    const Json data = server::ReadData("bingo.json");
    const int64_t prizes = server::CoinsIn(data["cards"][0]["goods"]) +
                           server::CoinsIn(data["cards"][2]["goods"]) + server::CoinsIn(data["jackpot"]);
    Controller().Draw(BingoCommands::DrawBalls({61, 66}));
    game.Run(4.6);
    for (int i = 0; i < 6; ++i)
        Save("blast-" + std::to_string(i), 0.5);
    WaitForEnd();
    game.Run(0.5);
    Save("complete");
    EXPECT_FALSE(game.CanClick("Controls/Bottom/DrawOne"));
    game.Click("Cards/Card[0]/Collect/Button");
    Save("collected", 0.4);
    Save("star", 0.8);
    // The other completed card follows.
    game.Click("Cards/Card[2]/Collect/Button", 60);
    game.Wait("PlanCollection/Panel");
    Save("grand-prize", 1.5);
    game.Click("PlanCollection/Panel/Collect");
    Feast();
    game.WaitGone("PlanCollection/Panel");
    Save("curtain", 0.3);
    WaitForEnd();
    game.Run(1);
    Save("playing-on");
    EXPECT_EQ(Controller().progress().planState, "R");
    EXPECT_EQ(Account().coins, coins + prizes);
    game.Wait("Controls/Top/Gems/Amount", std::to_string(Account().gems));
    ExpectTheServersState();
    game.Click("Controls/Bottom/DrawOne");
    WaitForEnd();
    ExpectTheServersState();
    game.Click("Controls/Top/CloseButton");
    game.WaitGone("BingoPopup");
    ExpectBalancesOfServer();
}

TEST_F(Bingo, APrizeWhoseAnswerWasLostIsNotOfferedAgain)
{
    Start();
    game.IgnoreErrors("collectPlanJackpot");
    game.IgnoreErrors("Bingo Server");
    ChangeRecord([](Json& record) { record.Set("state", "C"); });
    SkipExplanations();
    game.Click("Buttons/Bingo");
    server.Inject({.where = "/services/bingo/collectPlanJackpot", .cutAfter = true});
    game.Click("PlanCollection/Panel/Collect");
    game.Click("MessagePopup/OK");
    game.WaitGone("PlanCollection/Panel");
    WaitForEnd();
    ExpectTheServersState();
    EXPECT_TRUE(game.CanClick("Controls/Bottom/DrawOne"));
}

TEST_F(Bingo, SellsWhatThePlayerLacks)
{
    Start();
    SkipExplanations();
    Open();
    Controller().Cheat("setBingoInventoryBooster", {{"gTe", "BI"}, {"id", 0}, {"quy", 2}});
    game.Wait("Controls/Top/Balls/Amount", "2");
    game.Run(0.5);
    const int64_t gems = Account().gems;
    game.Click("Controls/Bottom/DrawMany");
    game.Wait("BingoShop/ViewExchange");
    Save("balls", 1);
    game.Click("ViewExchange/Item_1/Button");
    game.WaitGone("BingoShop");
    Save("comets", 0.6);
    game.Wait("Controls/Top/Balls/Amount", "7");
    EXPECT_EQ(Account().gems, gems - 10);
    game.Wait("Controls/Top/Gems/Amount", std::to_string(gems - 10));
    ExpectTheServersState();

    game.Run(1);
    game.Click("Boosters/Joker");
    game.Wait("BingoShop/ViewExchange");
    Save("jokers", 1);
    game.Click("ViewExchange/Item_1/Button");
    game.WaitGone("BingoShop");
    game.Wait("Boosters/Joker/Quantity", "1");
    ExpectTheServersState();
    EXPECT_FALSE(game.IsVisible("GoodsReceivedPopup"));

    game.Click("Controls/Top/Balls/Buy");
    game.Wait("BingoShop");
    game.Run(1);
    game.Click("BingoShop/closeBtn");
    game.WaitGone("BingoShop");
    game.Click("Controls/Bottom/DrawOne");
    WaitForEnd();
    ExpectTheServersState();
}

TEST_F(Bingo, HandsOutTheBoostersOfSmallCardsAndOfTheBar)
{
    Start();
    ChangeRecord([](Json& record) {
        const Json prizes = Json::Parse(R"([{"gTe":"BB","id":2,"quy":1},{"gTe":"BF","id":107,"quy":2}])");
        record.Set("points", 23).Set("prizes", prizes);
        record.Set("minis", Json::Parse(R"([
            {"tTs":[70,71,72,73,74,75],"dTs":[0,1,2,3],"gLt":[{"gTe":"BB","id":3,"quy":1}]},
            {"tTs":[50,51,52,53,54,55],"dTs":[],"gLt":[{"gTe":"BB","id":1,"quy":1}]}])"));
    });
    ChangeCard(0, [](Json& card) { card.Set("nRBs", 9).Set("dTs", Json::Parse("[0]")); });
    SkipExplanations();
    Open();
    Save("before");
    Controller().Draw(BingoCommands::DrawBalls({1, 1, 74, 75, 50}));
    game.Wait("Boosters/Joker/Quantity", "1");
    Save("small-card", 0.2);
    game.Wait("Boosters/Magnet/Quantity", "1");
    Save("bar", 0.2);
    WaitForEnd();
    ExpectTheServersState();
    EXPECT_EQ(Controller().progress().duplicationBar.points, 1);

    // The next prize of the bar is two crates, which land on the cards.
    ChangeRecord([](Json& record) { record.Set("points", 23); });
    Controller().RefreshProgress();
    game.Run(1);
    Controller().Draw(BingoCommands::DrawBalls({1}));
    game.WaitUntil([] { return Controller().progress().duplicationBar.points == 0; }, "the full bar", 30);
    Save("crates", 1.2);
    WaitForEnd();
    ExpectTheServersState();
    Save("after");
}

TEST_F(Bingo, SellsGemsOnTheWay)
{
    Start(5);
    SkipExplanations();
    Open();
    game.Click("Boosters/Joker");
    game.Wait("BingoShop/ViewGemstore");
    Save("gems", 1);
    game.Click("ViewGemstore/Item_1/Button");
    game.Click("TestStoreDialog/Buy");
    game.Wait("BingoShop/ViewExchange");
    Save("jokers", 1);
    game.Click("ViewExchange/Item_1/Button");
    game.Wait("Boosters/Joker/Quantity", "1");
    game.Wait("Controls/Top/Gems/Amount", "43");
    ExpectTheServersState();

    game.Run(1);
    game.Click("Controls/Top/Gems/Buy");
    game.Wait("IMSCashierPopup");
    Save("store", 1);
    game.Click("CashierItem3/Button[$4.99]");
    game.Click("TestStoreDialog/Buy");
    game.WaitGone("TestStoreDialog");
    game.Run(3);
    game.Key(Key::Back);
    game.Wait("BingoPopup/Controls/Top/Gems/Amount", "343");
}

TEST_F(Bingo, ShowsTheGemsOfAPlayerWhoHasSignedInAgain)
{
    Start();
    SkipExplanations();
    rummy::LobbyController::Instance()->LoginAfterSessionTimeoutFromGameScene();
    game.Wait("WelcomeOverlay");
    game.WaitGone("WelcomeOverlay");
    Open();
    cardGames::SignedInPlayer()->SetGemsBalance(42);
    game.Wait("Controls/Top/Gems/Amount", "42");
}

TEST_F(Bingo, ASeasonEndsDuringADraw)
{
    Start();
    const double left = double(Controller().remainingSeconds());
    ComeBackAfter(left - 60);
    game.Wait("Buttons/Bingo");
    SkipExplanations();
    Open();
    game.Skip(double(Controller().remainingSeconds() - 5));
    game.Click("Controls/Bottom/DrawMany");
    game.WaitGone("BingoPopup");
    game.Wait("MessagePopup", "The bingo season has ended*");
    game.Run(3);
    Save("message");
    game.Click("MessagePopup/OK");
    game.WaitGone("MessagePopup");
    game.Wait("Buttons/Bingo/ComingSoon", "Opens in *");
    WaitForEnd();
}

TEST_F(Bingo, NothingLocksThePlayerIn)
{
    const auto fail = [this](const char* command) { FailRequest("bingo", command); };
    Start();
    game.IgnoreErrors("Bingo Server");
    game.IgnoreErrors("HTTP status 500");
    Give(R"([{"gTe":"BB","id":2,"quy":2},{"gTe":"BB","id":3,"quy":1}])");
    ChangeCard(0, [](Json& card) { card.Set("nRBs", 1).Set("dTs", Json::Parse("[0,1,2,3]")); });
    SkipExplanations();
    Open();
    fail("drawBingoBall");
    game.Click("Controls/Bottom/DrawOne");
    game.Click("MessagePopup/OK");
    game.WaitGone("MessagePopup");

    // The first tile of a magnet is forgotten with the screen.
    const auto tile = [](int index) { return engine::data::Format("Cards/Card[0]/Tile[{0}]/Face", index); };
    game.Click("Boosters/Magnet");
    game.Run(0.5);
    game.Click(tile(10));
    game.Click("CloseButton");
    game.WaitGone("BingoPopup");
    Open();
    game.Click("Boosters/Magnet");
    game.Run(0.5);
    game.Click(tile(11));
    game.Run(1);
    EXPECT_EQ(Controller().GetBoosterCount("magnet"), 2);
    game.Click(tile(11));
    game.Key(Key::Back);
    game.Wait("Controls/Bottom/DrawOne");

    // He leaves during the request, which fails.
    game.Click("Boosters/Joker");
    game.Run(0.5);
    fail("useJokerBooster");
    game.Click(tile(12));
    Controller().ExitFeature();
    game.Click("MessagePopup/OK");
    game.WaitGone("BingoPopup");
    Open();

    // Without the new cards he can't go on.
    Draw({61});
    fail("getUserPlanProgress");
    game.Click("Cards/Card[0]/Collect/Button");
    game.Click("MessagePopup/OK", 60);
    game.WaitGone("BingoPopup");
    game.Run(1);
    Open();
    ExpectTheServersState();
    game.Click("Controls/Bottom/DrawOne");

    // He leaves during the draw and is back at once.
    game.Run(1);
    Controller().ExitFeature();
    Controller().OpenPopup();
    game.Run(1);
    game.Wait("BingoPopup/Cards/Card");
    WaitForEnd();
    ExpectTheServersState();
    EXPECT_TRUE(game.CanClick("Controls/Bottom/DrawOne"));
}

TEST_F(Bingo, TurnsThePages)
{
    Start();
    SkipExplanations();
    Open();
    const Json kinds = server::ReadData("bingo.json")["cards"];
    const auto isShown = [&](size_t card) {
        const int64_t prize = server::CoinsIn(kinds[card]["goods"]);
        return game.IsVisible("Cards/[" + features::framework::wording::ShortAmount(prize) + "]");
    };
    EXPECT_TRUE(isShown(0));
    game.Click("Arrows/Next");
    game.Run(1);
    EXPECT_TRUE(isShown(3));
    EXPECT_FALSE(isShown(0));
    game.Click("Arrows/Next");
    game.Run(1);
    EXPECT_TRUE(isShown(0));
    game.Drag("Cards/Card[0]/Tile[4]/Face", engine::Vector2(-300, 0));
    game.Run(1);
    EXPECT_TRUE(isShown(3));
    game.Click("Arrows/Previous");
    game.Run(1);
    EXPECT_TRUE(isShown(0));
}

// A long evening, after which both sides still agree.
TEST_F(Bingo, StaysInStepWithTheServer)
{
    Start();
    Give(R"([{"gTe":"BI","quy":300}])");
    SkipExplanations();
    Open();
    for (int draw = 0; draw < 40; ++draw) {
        Controller().DrawBalls(5, 5);
        WaitForEnd();
        ExpectTheServersState();
        while (const auto next = Controller().progress().NextCompletedTierIndex()) {
            Controller().CollectTier(*next);
            WaitForEnd();
        }
        if (Controller().progress().planState == "C") {
            Controller().CollectPlan();
            Feast();
            WaitForEnd();
        }
    }
    ExpectBalancesOfServer();
    EXPECT_EQ(Controller().progress().gemsBalance, Account().gems);
}

}
