#include "support/Scenario.h"

#include "cardGames/models/ModelManager.h"
#include "common/popups/PopupManager.h"
#include "common/widgets/CorvaneTargetRebinder.h"
#include "engine/content/Assets.h"
#include "engine/data/Text.h"
#include "engine/scene/Screen.h"
#include "foundation/Wording.h"
#include "kits/slot/CorvaneMain.h"
#include "kits/slot/SlotGameManager.h"
#include "server/Files.h"
#include "server/accounts/Wallet.h"
#include "support/Environment.h"

using namespace engine::aliases;
using namespace std::chrono_literals;
using kits::SlotGameManager;

namespace {

constexpr int64_t startingCoins = 10'000;
constexpr auto spinPath = "/slots/spinThreeReelsSlot";

// "Cl Di He": the symbols of a reel, from top to bottom. Z is none.
Json Symbols(const std::string& text)
{
    Json symbols = Json::Array();
    for (const auto& symbol : engine::data::Split(text, " "))
        symbols.Add(symbol);
    return symbols;
}

const std::string lossOfFive = "Cl Di He Sp Cu La Cr Ch Cl Di He Sp Cu La Cr";
const std::string winOfFive = "Cl Ch He Sp Ch La Cr Ch Cl Di He Sp Cu La Cr";    // 50 shares on line 1
const std::string bigWinOfFive = "Cl Ch He Sp Ch La Cr Ch Cl Di Ch Sp Cu La Cr"; // 200 shares
const std::string giftsOfFive = "Gi Di He Sp Gi La Cr Ch Gi Di He Sp Cu La Cr";

class KitsSlot : public Scenario {
protected:
    void Start(int64_t coins = startingCoins)
    {
        game.Start({.coins = coins, .scene = "SlotKit"});
        game.Wait("Machines");
    }
    void Open(const std::string& name)
    {
        game.Click("Machines/" + name + "/Play");
        game.Wait(name + "Game");
        game.WaitGone("Cover");
    }
    void Leave()
    {
        game.Click("BackButton");
        game.WaitGone("SlotTarget");
    }
    // The next spins stop with these symbols.
    void Prepare(const std::vector<std::string>& spins)
    {
        server.Change(app::Driver::PlayerId, [&](server::Player& player) {
            Json next = Json::Array();
            for (const auto& symbols : spins)
                next.Add(Symbols(symbols));
            player.records["slots"].Set("next", next);
        });
    }
    int SpinsLeft() { return int(server.Account(app::Driver::PlayerId).records["slots"]["next"].Count()); }
    static Ref<SlotGameManager> Machine() { return engine::FindFirst<SlotGameManager>(); }
    void AwaitEnd()
    {
        game.WaitUntil([] { return !Machine()->IsSpinning; }, "the end of the spin");
        ExpectServersBalance();
    }
    void Spin(const std::string& symbols)
    {
        Prepare({symbols});
        game.Click("SpinButton");
        EXPECT_TRUE(Machine()->IsSpinning);
        AwaitEnd();
    }
    int64_t Coins() const { return server.Account(app::Driver::PlayerId).coins; }
    void ExpectServersBalance()
    {
        EXPECT_EQ(Machine()->MyCoinBalance, Coins());
        game.Wait("CoinBox/CoinsText", common::wording::Amount(Coins()), 3);
    }
    // Returns the symbols whose centres lie on the horizontal line at this distance above the window's
    // centre.
    std::string SymbolsAt(float height)
    {
        const float line = game.MiddleOf("Reels").y + height;
        std::string found;
        for (int reel = 0; reel < int(Machine()->AllReelClasses.size()); ++reel)
            for (const auto& item : game.Find(Format("Reel{0}/Answer", reel))->Children())
                if (std::abs(engine::Screen::BoundsOf(*item).Centre().y - line) < 12)
                    found += item->Name() + ' ';
        return found;
    }
};

}

TEST_F(KitsSlot, TheThreeReelMachineShowsWhatTheServerDraws)
{
    Start();
    Open("ThreeReels");
    EXPECT_EQ(game.Text("Counter/Text"), "200");
    game.Click("Bet/Up");
    game.Click("Bet/Up");
    game.Click("Bet/Down");
    EXPECT_EQ(game.Text("Counter/Text"), "400");

    Spin("Z He Z Z Di Z Z Cl Z");
    EXPECT_EQ(Coins(), startingCoins - 400);
    EXPECT_EQ(SymbolsAt(0), "He Di Cl ");
    EXPECT_FALSE(game.IsVisible("PayLine"));

    Spin("Z He Z Z St Z Z He Z"); // 4 bets
    EXPECT_EQ(SymbolsAt(0), "He St He ");
    game.Wait("Message/Text", "Payline 1 Paid 1,600");
    EXPECT_EQ(game.Count("PayLine"), 1);
    game.Wait("Total/Text", "1,600");

    Spin("Cl Z Sp Cl Z Sp Cl Z Sp"); // 2 bets above the middle and 5 below it
    EXPECT_EQ(SymbolsAt(135), "Cl Cl Cl ");
    EXPECT_EQ(SymbolsAt(-135), "Sp Sp Sp ");
    game.Wait("Message/Text", "Payline 2 Paid 800");
    game.Screenshot("line");
    game.Wait("Message/Text", "Payline 3 Paid 2,000");
    game.Run(1.5);
    EXPECT_EQ(game.Count("PayLine"), 2);
    game.Screenshot("wins");

    Spin("La Z Cl Z La Z Di Z La"); // a line across
    game.Wait("Message/Text", "Payline 4 Paid 4,800");
}

TEST_F(KitsSlot, StopsEarlyAtATapAndKeepsWhatThePlayerGainsMeanwhile)
{
    Start();
    Open("FiveReels");
    Spin(lossOfFive);
    Prepare({winOfFive});
    game.Click("SpinButton");
    game.Click("Reels");
    EXPECT_FALSE(server.Account(app::Driver::PlayerId).records["slots"]["next"].Count());
    server.Grant(app::Driver::PlayerId, server::Wallet::Coins(70));
    cardGames::ModelManager::Instance()->m_user->Add_Coins(70);
    AwaitEnd();
    EXPECT_EQ(Coins(), startingCoins - 2 * 200 + 500 + 70);
    EXPECT_EQ(SymbolsAt(0), "Ch Ch Ch He La ");
    EXPECT_EQ(SymbolsAt(198), "Cl Sp Cr Di Cu ");
}

TEST_F(KitsSlot, TheHighestBetIsOneThatTheBalanceCovers)
{
    Start(500);
    Open("ThreeReels");
    Prepare({"Z He Z Z Di Z Z Cl Z"});
    game.Click("MaxBet");
    EXPECT_EQ(game.Text("Counter/Text"), "400");
    AwaitEnd();
    EXPECT_EQ(game.Text("Counter/Text"), "400") << "the lowest bet is never chosen for the player";
    game.Click("MaxBet");
    game.Wait("InsufficientFundsPopup");
}

TEST_F(KitsSlot, AHeldSpinButtonSpinsOnUntilItIsPressed)
{
    Start();
    Open("FiveReels");
    Prepare({lossOfFive, winOfFive, lossOfFive, lossOfFive, lossOfFive});
    game.Press(game.PointOn("SpinButton"));
    game.Run(1);
    game.Release();
    EXPECT_TRUE(game.IsVisible("SpinButton/Stop"));
    game.WaitUntil([&] { return SpinsLeft() == 2; }, "the third spin");
    game.Click("SpinButton");
    AwaitEnd();
    game.Run(4);
    EXPECT_EQ(SpinsLeft(), 2);
    EXPECT_EQ(Coins(), startingCoins - 3 * 200 + 500);

    // A popup takes the press away.
    game.Press(game.PointOn("SpinButton"));
    common::PopupManager::Instance()->ShowMessagePopup("Closing time", {});
    game.Run(2);
    game.Release();
    EXPECT_EQ(SpinsLeft(), 2);
}

TEST_F(KitsSlot, FreeGamesFollowEachOtherAndStop)
{
    Start();
    Open("FiveReels");
    Spin(bigWinOfFive);
    game.Wait("BigWin/Amount", "2,000");
    game.Screenshot("big-win");
    game.WaitGone("BigWin");

    Prepare({giftsOfFive, winOfFive, lossOfFive, lossOfFive, lossOfFive, lossOfFive, lossOfFive});
    const int64_t before = Coins();
    game.Click("SpinButton");
    game.Wait("Message/Text", "FREE GAMES:6/6");
    game.Run(0.2);
    game.Screenshot("gifts");
    game.WaitUntil([] { return Machine()->IsSpinning; }, "the first free game");
    EXPECT_EQ(game.Text("Message/Text"), "FREE GAMES:6/6") << "the player sees why the reels turn";
    game.Wait("Message/Text", "FREE GAMES:1/6", 60);
    game.WaitUntil([&] { return SpinsLeft() == 0; }, "the last free game");
    AwaitEnd();
    game.Run(4);
    EXPECT_FALSE(Machine()->IsSpinning);
    EXPECT_EQ(Coins(), before - 200 + 500);
    EXPECT_TRUE(game.CanClick("Bet/Up"));
}

TEST_F(KitsSlot, OffersCoinsToAPlayerWithoutAny)
{
    Start(150);
    Open("ThreeReels");
    game.Click("SpinButton");
    game.Wait("InsufficientFundsPopup");
    game.Click("InsufficientFundsPopup/Buy");
    game.Click("TestStoreDialog/Buy");
    game.Click("GoodsReceivedPopup/OK");
    ExpectServersBalance();
    Spin("Z He Z Z Di Z Z Cl Z");
}

TEST_F(KitsSlot, AFailedSpinEndsAtRest)
{
    struct Case {
        const char* name;
        server::Fault fault;
        const char* text;
    };
    const auto reply = [](const std::string& members) {
        return "{\"spinFiveReelsSlot\": {\"eNr\": 0, \"cBe\": 1" + members + "}}";
    };
    const std::string offline = "Please check your Internet Connection";
    const Case cases[] = {
        {"the connection is lost", {.cut = true}, offline.c_str()},
        {"the answer is lost", {.cutAfter = true}, offline.c_str()},
        {"too few symbols", {.reply = reply(", \"sRt\": [\"Cl\"], \"lPts\": []")}, offline.c_str()},
        {"no text", {.reply = "<html>"}, offline.c_str()},
        {"the service's own error",
         {.reply = "{\"spinFiveReelsSlot\": {\"eNr\": 900}}"},
         "Command Validation Error"},
        {"no answer for ten seconds", {.delay = 60s}, offline.c_str()},
    };
    Start();
    Open("FiveReels");
    for (const auto& [name, fault, text] : cases) {
        SCOPED_TRACE(name);
        server::Fault injected = fault;
        injected.where = spinPath;
        server.Inject(injected);
        const int64_t before = Machine()->MyCoinBalance;
        game.Click("SpinButton");
        game.Wait("Message/Text", text);
        EXPECT_FALSE(Machine()->IsSpinning);
        EXPECT_EQ(Machine()->MyCoinBalance, before);
        EXPECT_TRUE(game.CanClick("Bet/Up"));
        Spin(lossOfFive);
    }
}

TEST_F(KitsSlot, SignsInAgainAfterTheSession)
{
    Start();
    server.Inject({.where = "/slots/initThreeReelsSlot", .times = 2, .status = 500});
    Open("FiveReels");
    game.Wait("Message/Text", "Please check your Internet Connection");
    game.Click("SpinButton");
    game.Wait("Message/Text", "Please check your Internet Connection");
    game.Click("SpinButton");
    game.Wait("Counter/Text", "200");

    server.EndSessions();
    game.Click("SpinButton");
    game.WaitGone("SlotTarget");
    Open("FiveReels");
    Spin(lossOfFive);
}

TEST_F(KitsSlot, KeepsADownloadUnlessItIsBroken)
{
    const auto downloads = [&] {
        return std::ranges::count(server.TakeReceived(), "/content/Slots/2_ThreeReels_1_1",
                                  &server::LocalServer::Received::path);
    };
    Start();
    server.Inject({.where = "/content/Slots/2_ThreeReels_1_1", .reply = "no archive"});
    game.Click("Machines/ThreeReels/Play");
    game.Wait("Status/NotArrived");
    Open("ThreeReels");
    Leave();
    EXPECT_EQ(downloads(), 2);
    Open("FiveReels");
    Leave();
    Open("ThreeReels");
    EXPECT_EQ(engine::FindAll<SlotGameManager>(true).size(), 1U);
    EXPECT_EQ(downloads(), 0);
    engine::FindFirst<kits::CorvaneMain>()->DeleteAllGames(0, 1, 1);
    Open("ThreeReels");
    EXPECT_EQ(downloads(), 1);
}

// The views name the pay lines and the pays, which the server decides.
TEST(SlotViews, AgreeWithTheServer)
{
    engine::content::SetAssetsFolder(AssetsFolder);
    const Json machines = server::ReadData("slots.json")["machines"];
    for (const auto& [index, game] : {std::pair(0, "ThreeReels"), std::pair(1, "FiveReels")}) {
        SCOPED_TRACE(game);
        const Json& machine = machines[size_t(index)];
        engine::NodeDraft view = Template::Find("slot/" + std::string(game) + "/GamePrefab")->Draft();

        std::vector<std::string> lines;
        for (const engine::PartDraft& line : view.Component("SlotWinView").parts.at(0).parts)
            lines.push_back(line.attributes.at(0).value);
        std::vector<std::string> expected;
        for (const Json& rows : machine["lines"]) {
            std::string items;
            for (const char row : rows.Text()) // a reel between two symbols has no item in the middle
                items += std::string(items.empty() ? "" : "; ") + (index == 0 && row == '2' ? '1' : row);
            expected.push_back(items);
        }
        EXPECT_EQ(lines, expected);

        for (const Json& symbol : machine["symbols"]) {
            const std::string code = symbol["code"].Text();
            const auto* pays = view.Child("PayTable/Panel/Rows/" + code + "/Pays");
            ASSERT_TRUE(pays) << code;
            for (const Json& pay : symbol["pays"])
                EXPECT_NE((*pays->Find("text") + '\n').find(' ' + pay.Text() + '\n'), std::string::npos)
                    << code;
        }
    }
}
