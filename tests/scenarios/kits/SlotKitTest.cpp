/*
 * Plays the slot machines through their buttons, against a local server whose next draws are fixed
 * beforehand. A test opens a machine, puts the symbols of the coming spins into the player's
 * record on the server, and spins; the server takes one entry for each spin it draws. What the
 * reels, the message line and the coin box show is then compared with those symbols and with the
 * server's account. The draws have to be in place before the click that uses them. The last test
 * starts no game and compares the machines' templates with the server's data.
 */
#include "support/Scenario.h"

#include "cardGames/models/ModelManager.h"
#include "common/popups/PopupManager.h"
#include "common/widgets/CorvaneTargetRebinder.h"
#include "engine/content/Assets.h"
#include "engine/data/Text.h"
#include "engine/scene/Screen.h"
#include "foundation/Wording.h"
#include "kits/slots/CorvaneMain.h"
#include "kits/slots/SlotGameManager.h"
#include "server/Files.h"
#include "server/accounts/Wallet.h"
#include "support/Environment.h"

using namespace engine::aliases;
using namespace std::chrono_literals;
using kits::SlotGameManager;

namespace {

constexpr int64_t startingCoins = 10'000;
// Spins of the five-reel machine go to this path as well, so faults for either machine are
// injected here.
constexpr auto spinPath = "/slots/spinThreeReelsSlot";

// "Cl Di He": the symbols of a reel, from top to bottom. Z is none.
Json Symbols(const std::string& text)
{
    // The reels follow each other in one flat array, three codes to a reel: nine codes for three
    // reels, fifteen for five. In "Z He Z Z Di Z Z Cl Z" the middle row reads He Di Cl.
    Json symbols = Json::Array();
    for (const auto& symbol : engine::data::Split(text, " "))
        symbols.Add(symbol);
    return symbols;
}

const std::string lossOfFive = "Cl Di He Sp Cu La Cr Ch Cl Di He Sp Cu La Cr";
// The middle row reads Ch Ch Ch He La. At a bet of 200 a share is worth 10 coins, so the win is
// 500.
const std::string winOfFive = "Cl Ch He Sp Ch La Cr Ch Cl Di He Sp Cu La Cr";    // 50 shares on line 1
const std::string bigWinOfFive = "Cl Ch He Sp Ch La Cr Ch Cl Di Ch Sp Cu La Cr"; // 200 shares
// The three Gi lie in the top, middle and bottom row of the first three reels. They bring free
// games though they form no level line.
const std::string giftsOfFive = "Gi Di He Sp Gi La Cr Ch Gi Di He Sp Cu La Cr";

class KitsSlot : public Scenario {
protected:
    void Start(int64_t coins = startingCoins)
    {
        m_game.Start({.coins = coins, .scene = "SlotKit"});
        m_game.Wait("Machines");
    }
    // Goes on only when the machine is there and its cover has gone, so that the next click meets
    // the machine itself.
    void Open(const std::string& name)
    {
        m_game.Click("Machines/" + name + "/Play");
        m_game.Wait(name + "Game");
        m_game.WaitGone("Cover");
    }
    void Leave()
    {
        m_game.Click("BackButton");
        m_game.WaitGone("SlotTarget");
    }
    // The next spins stop with these symbols.
    void Prepare(const std::vector<std::string>& spins)
    {
        // Replaces the whole list, so draws that an earlier call has left unused are dropped.
        m_server.Change(app::Driver::playerId, [&](server::Player& player) {
            Json next = Json::Array();
            for (const auto& symbols : spins)
                next.Add(Symbols(symbols));
            player.records["slots"].Set("next", next);
        });
    }
    // Counts the prepared draws that the server has not used yet. A drop by one shows that a spin
    // has reached the server, even if its answer never reaches the game.
    int SpinsLeft() { return int(m_server.Account(app::Driver::playerId).records["slots"]["next"].Count()); }
    // Looked up at each call, since a machine that was left and opened again need not be the same
    // object.
    static Ref<SlotGameManager> Machine() { return engine::FindFirst<SlotGameManager>(); }
    // Returns at once if no spin is under way, so the spin must have started before.
    void AwaitEnd()
    {
        m_game.WaitUntil([] { return !Machine()->isSpinning; }, "the end of the spin");
        ExpectServersBalance();
    }
    void Spin(const std::string& symbols)
    {
        Prepare({symbols});
        m_game.Click("SpinButton");
        // Without this check a click that started nothing would slip through, because AwaitEnd is
        // content with a machine at rest.
        EXPECT_TRUE(Machine()->isSpinning);
        AwaitEnd();
    }
    int64_t Coins() const { return m_server.Account(app::Driver::playerId).coins; }
    // The machine's own balance must be right at once, while the text in the coin box is given
    // time to catch up.
    void ExpectServersBalance()
    {
        EXPECT_EQ(Machine()->myCoinBalance, Coins());
        m_game.Wait("CoinBox/CoinsText", common::wording::Amount(Coins()), 3);
    }
    // Returns the symbols whose centres lie on the horizontal line at this distance above the window's
    // centre.
    std::string SymbolsAt(float height)
    {
        // Larger values of y lie higher in the window, so a positive height means a row above the
        // middle. A symbol may be off by less than 12 and still count.
        const float line = m_game.MiddleOf("Reels").y + height;
        std::string found;
        for (int reel = 0; reel < int(Machine()->allReelClasses.size()); ++reel)
            for (const auto& item : m_game.Find(Format("Reel{0}/Answer", reel))->Children())
                if (std::abs(engine::Screen::BoundsOf(*item).Centre().y - line) < 12)
                    found += item->Name() + ' ';
        // Each name is followed by a space, the last one too, and so the expected strings end with
        // one.
        return found;
    }
};

}

TEST_F(KitsSlot, TheThreeReelMachineShowsWhatTheServerDraws)
{
    Start();
    Open("ThreeReels");
    EXPECT_EQ(m_game.Text("Counter/Text"), "200");
    m_game.Click("Bet/Up");
    m_game.Click("Bet/Up");
    // Two steps up and one down leave the bet one step above the 200 it began with.
    m_game.Click("Bet/Down");
    EXPECT_EQ(m_game.Text("Counter/Text"), "400");

    Spin("Z He Z Z Di Z Z Cl Z");
    EXPECT_EQ(Coins(), startingCoins - 400);
    EXPECT_EQ(SymbolsAt(0), "He Di Cl ");
    EXPECT_FALSE(m_game.IsVisible("PayLine"));

    Spin("Z He Z Z St Z Z He Z"); // 4 bets
    EXPECT_EQ(SymbolsAt(0), "He St He ");
    m_game.Wait("Message/Text", "Payline 1 Paid 1,600");
    EXPECT_EQ(m_game.Count("PayLine"), 1);
    m_game.Wait("Total/Text", "1,600");

    // The first and third row win while the middle is empty. With a bet of 400 they pay 800 and
    // 2,000.
    Spin("Cl Z Sp Cl Z Sp Cl Z Sp"); // 2 bets above the middle and 5 below it
    EXPECT_EQ(SymbolsAt(135), "Cl Cl Cl ");
    EXPECT_EQ(SymbolsAt(-135), "Sp Sp Sp ");
    m_game.Wait("Message/Text", "Payline 2 Paid 800");
    m_game.Screenshot("line");
    m_game.Wait("Message/Text", "Payline 3 Paid 2,000");
    // The messages name one line after the other; after a while both lines are drawn together.
    m_game.Run(1.5);
    EXPECT_EQ(m_game.Count("PayLine"), 2);
    m_game.Screenshot("wins");

    // La stands at the top of the first reel, in the middle of the second and at the bottom of the
    // third. 4,800 is 12 bets of 400.
    Spin("La Z Cl Z La Z Di Z La"); // a line across
    m_game.Wait("Message/Text", "Payline 4 Paid 4,800");
}

TEST_F(KitsSlot, StopsEarlyAtATapAndKeepsWhatThePlayerGainsMeanwhile)
{
    m_server.SetDistances({}); // The gain comes after the answer to the spin.
    Start();
    Open("FiveReels");
    Spin(lossOfFive);
    Prepare({winOfFive});
    m_game.Click("SpinButton");
    m_game.Click("Reels");
    // An empty list proves that the server has drawn already, so its answer can't contain the
    // coins granted next.
    EXPECT_FALSE(m_server.Account(app::Driver::playerId).records["slots"]["next"].Count());
    m_server.Grant(app::Driver::playerId, server::Wallet::Coins(70));
    // The grant is booked on the server and in the game's model alike. The end of the spin must
    // add the win without writing over these 70.
    cardGames::ModelManager::Instance()->user->AddCoins(70);
    AwaitEnd();
    // Two bets of 200, one win of 500 and the gain make 10,170.
    EXPECT_EQ(Coins(), startingCoins - 2 * 200 + 500 + 70);
    EXPECT_EQ(SymbolsAt(0), "Ch Ch Ch He La ");
    EXPECT_EQ(SymbolsAt(198), "Cl Sp Cr Di Cu ");
}

TEST_F(KitsSlot, TheHighestBetIsOneThatTheBalanceCovers)
{
    Start(500);
    Open("ThreeReels");
    Prepare({"Z He Z Z Di Z Z Cl Z"});
    // This button chooses the bet and spins at once. 500 coins cover a bet of 400, and the lost
    // spin leaves 100, which cover none; the second press therefore ends in the popup.
    m_game.Click("MaxBet");
    EXPECT_EQ(m_game.Text("Counter/Text"), "400");
    AwaitEnd();
    EXPECT_EQ(m_game.Text("Counter/Text"), "400") << "the lowest bet is never chosen for the player";
    m_game.Click("MaxBet");
    m_game.Wait("InsufficientFundsPopup");
}

TEST_F(KitsSlot, AHeldSpinButtonSpinsOnUntilItIsPressed)
{
    Start();
    Open("FiveReels");
    // The third spin leaves two of the five draws. They are there to show whether the machine goes
    // on after it was told to stop.
    Prepare({lossOfFive, winOfFive, lossOfFive, lossOfFive, lossOfFive});
    m_game.Press(m_game.PointOn("SpinButton"));
    m_game.Run(1);
    m_game.Release();
    EXPECT_TRUE(m_game.IsVisible("SpinButton/Stop"));
    m_game.WaitUntil([&] { return SpinsLeft() == 2; }, "the third spin");
    m_game.Click("SpinButton");
    AwaitEnd();
    // Long enough for another spin to begin if the button were still held in effect.
    m_game.Run(4);
    EXPECT_EQ(SpinsLeft(), 2);
    EXPECT_EQ(Coins(), startingCoins - 3 * 200 + 500);

    // A popup takes the press away.
    m_game.Press(m_game.PointOn("SpinButton"));
    common::PopupManager::Instance()->ShowMessagePopup("Closing time", {});
    // The press lasts longer than the one that started the series above, yet no draw may be used.
    m_game.Run(2);
    m_game.Release();
    EXPECT_EQ(SpinsLeft(), 2);
}

TEST_F(KitsSlot, FreeGamesFollowEachOtherAndStop)
{
    Start();
    Open("FiveReels");
    Spin(bigWinOfFive);
    m_game.Wait("BigWin/Amount", "2,000");
    m_game.Screenshot("big-win");
    m_game.WaitGone("BigWin");

    // One paid spin and six free games use up these seven draws. Any further spin would have none
    // prepared.
    Prepare({giftsOfFive, winOfFive, lossOfFive, lossOfFive, lossOfFive, lossOfFive, lossOfFive});
    const int64_t before = Coins();
    m_game.Click("SpinButton");
    m_game.Wait("Message/Text", "FREE GAMES:6/6");
    m_game.Run(0.2);
    m_game.Screenshot("gifts");
    m_game.WaitUntil([] { return Machine()->isSpinning; }, "the first free game");
    EXPECT_EQ(m_game.Text("Message/Text"), "FREE GAMES:6/6") << "the player sees why the reels turn";
    // The first number counts down, so 1/6 belongs to the last free game.
    m_game.Wait("Message/Text", "FREE GAMES:1/6", 60);
    m_game.WaitUntil([&] { return SpinsLeft() == 0; }, "the last free game");
    AwaitEnd();
    m_game.Run(4);
    EXPECT_FALSE(Machine()->isSpinning);
    // Only the spin that brought the gifts costs a bet; the win of 500 falls in a free game.
    EXPECT_EQ(Coins(), before - 200 + 500);
    EXPECT_TRUE(m_game.CanClick("Bet/Up"));
}

TEST_F(KitsSlot, OffersCoinsToAPlayerWithoutAny)
{
    // 150 coins don't cover even the lowest bet of 200.
    Start(150);
    Open("ThreeReels");
    m_game.Click("SpinButton");
    m_game.Wait("InsufficientFundsPopup");
    m_game.Click("InsufficientFundsPopup/Buy");
    m_game.Click("TestStoreDialog/Buy");
    m_game.Click("GoodsReceivedPopup/OK");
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
    // Builds an answer that reports success, with the given members appended. They must begin with
    // a comma, or be empty.
    const auto reply = [](const std::string& members) {
        return "{\"spinFiveReelsSlot\": {\"eNr\": 0, \"cBe\": 1" + members + "}}";
    };
    const std::string offline = "Please check your Internet Connection";
    // The texts are plain pointers, some into the string above, which therefore has to outlive
    // this table.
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
        // The table is constant, so a copy takes the path that all the cases share.
        server::Fault injected = fault;
        injected.where = spinPath;
        m_server.Inject(injected);
        // The game's own figure is compared here, not the server's: when only the answer is lost,
        // the server has booked the spin already.
        const int64_t before = Machine()->myCoinBalance;
        m_game.Click("SpinButton");
        m_game.Wait("Message/Text", text);
        EXPECT_FALSE(Machine()->isSpinning);
        EXPECT_EQ(Machine()->myCoinBalance, before);
        EXPECT_TRUE(m_game.CanClick("Bet/Up"));
        // A normal spin after each fault shows that the machine still works and that its balance
        // agrees with the server's again.
        Spin(lossOfFive);
    }
}

TEST_F(KitsSlot, AReopenedMachineKnowsTheBalanceAndTheFreeGames)
{
    Start(300);
    Open("FiveReels");
    Prepare({winOfFive, giftsOfFive});
    // The server draws and books the win, but the game never hears of it. 300 coins less the bet
    // plus 500 make 600, which the machine must show when it is opened again.
    m_server.Inject({.where = spinPath, .cutAfter = true});
    m_game.Click("SpinButton");
    m_game.Wait("Message/Text", "Please check your Internet Connection");
    Leave();
    Open("FiveReels");
    m_game.Wait("CoinBox/CoinsText", common::wording::Amount(Coins()), 3);

    m_game.Click("SpinButton");
    m_game.Wait("Message/Text", "FREE GAMES:6/6");
    Leave();
    Open("FiveReels");
    m_game.Wait("Message/Text", "FREE GAMES:6/6");
    EXPECT_FALSE(m_game.CanClick("Bet/Up")) << "Free games keep their bet.";
}

TEST_F(KitsSlot, SignsInAgainAfterTheSession)
{
    Start();
    // Two failures: one meets the opening of the machine, the other the first press of the spin
    // button, which asks for the start data again. The next press succeeds, and the bet appears.
    m_server.Inject({.where = "/slots/initThreeReelsSlot", .times = 2, .status = 500});
    Open("FiveReels");
    m_game.Wait("Message/Text", "Please check your Internet Connection");
    m_game.Click("SpinButton");
    m_game.Wait("Message/Text", "Please check your Internet Connection");
    m_game.Click("SpinButton");
    m_game.Wait("Counter/Text", "200");

    m_server.EndSessions();
    m_game.Click("SpinButton");
    // The spin is refused for want of a session, and the game leaves the machine. Opening one
    // again signs in anew.
    m_game.WaitGone("SlotTarget");
    Open("FiveReels");
    Spin(lossOfFive);
}

TEST_F(KitsSlot, KeepsADownloadUnlessItIsBroken)
{
    // Each call takes the requests received so far, so the result covers only the time since the
    // call before.
    const auto downloads = [&] {
        return std::ranges::count(m_server.TakeReceived(), "/content/Slots/2_ThreeReels_1_1",
                                  &server::LocalServer::Received::path);
    };
    Start();
    m_server.Inject({.where = "/content/Slots/2_ThreeReels_1_1", .reply = "no archive"});
    m_game.Click("Machines/ThreeReels/Play");
    m_game.Wait("Status/NotArrived");
    Open("ThreeReels");
    Leave();
    // The broken archive and the good one that replaced it.
    EXPECT_EQ(downloads(), 2);
    Open("FiveReels");
    Leave();
    Open("ThreeReels");
    EXPECT_EQ(engine::FindAll<SlotGameManager>(true).size(), 1U);
    EXPECT_EQ(downloads(), 0);
    // Deletes what was kept, so the next opening has to download once more.
    engine::FindFirst<kits::CorvaneMain>()->DeleteAllGames(0, 1, 1);
    Open("ThreeReels");
    EXPECT_EQ(downloads(), 1);
}

// The views name the pay lines and the pays, which the server decides.
TEST(SlotViews, AgreeWithTheServer)
{
    // No game is started here to set the folder, and the templates below are read from it.
    engine::content::SetAssetsFolder(assetsFolder);
    const Json machines = server::ReadData("slots.json")["machines"];
    for (const auto& [index, game] : {std::pair(0, "ThreeReels"), std::pair(1, "FiveReels")}) {
        SCOPED_TRACE(game);
        const Json& machine = machines[size_t(index)];
        engine::NodeDraft view = Template::Find("slots/" + std::string(game) + "/GamePrefab")->Draft();

        std::vector<std::string> lines;
        // Relies on places, not names: the lines are the first part of the component, and the
        // items are the first attribute of each line.
        for (const engine::PartDraft& line : view.Component("SlotWinView").parts.at(0).parts)
            lines.push_back(line.attributes.at(0).value);
        std::vector<std::string> expected;
        for (const Json& rows : machine["lines"]) {
            std::string items;
            // The digits are joined with semicolons, and on the three-reel machine a 2 becomes a
            // 1. "012" gives "0; 1; 1" there, whereas a five-reel "01210" gives "0; 1; 2; 1; 0".
            for (const char row : rows.Text()) // a reel between two symbols has no item in the middle
                items += std::string(items.empty() ? "" : "; ") + (index == 0 && row == '2' ? '1' : row);
            expected.push_back(items);
        }
        EXPECT_EQ(lines, expected);

        for (const Json& symbol : machine["symbols"]) {
            const std::string code = symbol["code"].Text();
            const auto* pays = view.Child("PayTable/Panel/Rows/" + code + "/Pays");
            // ASSERT leaves the test here, because the loop below follows the pointer.
            ASSERT_TRUE(pays) << code;
            for (const Json& pay : symbol["pays"])
                EXPECT_NE((*pays->Find("text") + '\n').find(' ' + pay.Text() + '\n'), std::string::npos)
                    << code;
        }
    }
}
