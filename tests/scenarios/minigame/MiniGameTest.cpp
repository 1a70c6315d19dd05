// The night climb, from the lobby's shelf to the prizes.
#include "support/Prizes.h"
#include "support/Scenario.h"

#include "cardGames/lobby/LobbyContext.h"
#include "common/base/FormatUtils.h"
#include "common/popups/PopupManager.h"
#include "features/minigame/MiniGamesController.h"
#include "rummy/miniGame/RummyMiniGameController.h"

namespace {

using namespace std::chrono_literals;
using engine::data::Json;

// In seconds, the unit that ComeBackAfter and Skip are given here, so 12 hours become 43,200.
constexpr double hour = 3600;
// The falls, the short cut and the big prize share the type BF and are told apart by their id.
// This one brings up the GameOver panel.
constexpr const char* fall = R"([{"gTe": "BF", "id": 40, "quy": 1}])";
// The quantity counts the stages skipped on top of the ordinary step: from stage 2 this box leads
// to 2 + 1 + 2 = 5.
constexpr const char* twoStages = R"([{"gTe": "BF", "id": 41, "quy": 2}])";
constexpr const char* everything = R"([{"gTe": "BF", "id": 42, "quy": 1}])";
constexpr const char* coins = R"([{"gTe": "C", "quy": 700}])";
constexpr const char* gems = R"([{"gTe": "G", "quy": 3}])";

// Fixture for the climbs. Its helpers change the record on the server first and then have the
// client load it again, because the client would otherwise go on with what it knew before.
class MiniGame : public Scenario {
protected:
    // The values are compared with the season's remainder modulo 2 in Start, so their order
    // matters: even seasons are Tickets, odd ones Free.
    enum Plan { Tickets, Free };

    // Signs in and then returns every 12 hours until a season of the wanted plan is running. Both
    // conditions are needed, since a season of the right parity can be inactive. The setup's
    // features are overwritten; level and gems stay as the caller gave them.
    void Start(Plan plan, app::Setup setup = {.level = 14, .gems = 100})
    {
        setup.features = {"minigame"};
        StartInLobby(setup);
        game.Run(2);
        Save("gift");
        TakeGift();
        // A function and not a stored pointer, so the controller is asked for anew after each
        // return.
        const auto miniGame = [] { return rummy::RummyMiniGameController::Instance(); };
        while (Record()["season"].Int() % 2 != int(plan) || !miniGame()->IsActive())
            ComeBack(12);
    }
    // Signs in again after this many hours; 0 just reloads everything from the server. The gift is
    // taken each time because its popup may be waiting in the lobby, where it would be in the way
    // of the next click.
    void ComeBack(double hours)
    {
        ComeBackAfter(hours * hour);
        game.Run(2);
        TakeGift();
    }
    // The innkeeper's tickets, once a day.
    void TakeGift()
    {
        // Makes the method callable after each sign-in, whether or not a gift has come.
        if (!game.IsVisible("ClimbTicket"))
            return;
        EXPECT_TRUE(game.IsVisible("ClimbTicket/[Two climbs on the house!]"));
        game.Click("ClimbTicket/Button");
        game.WaitGone("ClimbTicket");
        game.Run(1);
        // The receipt is optional, so it is only closed if it can be clicked.
        if (game.CanClick("GoodsReceivedPopup/OK"))
            game.Click("GoodsReceivedPopup/OK");
        game.Run(1);
    }
    void Open()
    {
        game.Click("Footer/MiniGame");
        game.Wait("MiniGameView");
        game.Run(1);
    }
    // Starts a new climb and returns when the first boxes are closed and ready. It suits no climb
    // that is already running, for there the start button does not come; such tests call Open and
    // WaitForBoxes.
    void Climb()
    {
        // The condition also acts: each time it is tried, it taps the narrator's bubble away if
        // one is shown, until nothing stands before the start button.
        game.WaitUntil(
            [this] {
                if (game.IsVisible("Bubble/Tap"))
                    game.Click("Narrator/Bubble");
                return game.CanClick("Start/Climb");
            },
            "the start button");
        game.Click("Start/Climb");
        WaitForBoxes();
    }
    // Asks for the lock as well as for the button, because the lock disappears when a box opens
    // and is back only when the next stage is ready.
    void WaitForBoxes()
    {
        const auto areClosed = [this] { return game.CanClick("Row/Box2") && game.IsVisible("Box2/Lock"); };
        game.WaitUntil(areClosed, "the boxes");
        game.Run(1);
    }
    // Opens a box that holds what the test wants.
    void OpenBox(const std::string& goods)
    {
        // The record's "next" decides what the box holds, so the result does not depend on chance.
        Change([&](Json& record) { record.Set("next", Json::Parse(goods)); });
        rummy::RummyMiniGameController::Instance()->Initialize(); // The client knows the content beforehand.
        game.Run(0.5);
        // Loading the progress again may take the screen a moment, so the box is only clicked once
        // it is ready.
        WaitForBoxes();
        game.Click("Row/Box2");
        // Returns while the opening is still being shown. Callers add WaitForBoxes when they want
        // the next stage, or act at once to disturb the opening.
        game.WaitGone("Box2/Lock");
    }

    Json Record() { return Account().records["minigame"]; }
    void Change(const std::function<void(Json& record)>& change) { ChangeRecord("minigame", change); }
    // Replaces all goods of the account with this one entry, so the gift's tickets are gone as
    // well. With 0 the next climb has to be paid in another way.
    void SetTickets(int quantity)
    {
        server.Change(app::Driver::PlayerId, [=](server::Player& account) {
            account.goods = Json::Array().Add(Json::Object({{"gTe", "T"}, {"id", 0}, {"quy", quantity}}));
        });
        rummy::RummyMiniGameController::Instance()->Initialize();
        game.Run(1);
    }
};

TEST_F(MiniGame, IsIntroducedOnce)
{
    StartInLobby({.level = 14, .seesIntroductions = true, .features = {"minigame"}});
    game.Run(2);
    TakeGift();
    game.Wait("MiniGameLobbyFTUE");
    Save("introduction");
    game.Click("MiniGameLobbyFTUE/Bubble");
    game.Wait("MiniGameView");
    // Signs in again at the same hour; the introduction was seen and must not return.
    ComeBack(0);
    // Gives the introduction time to appear, or its absence would prove nothing.
    game.Run(5);
    EXPECT_FALSE(game.IsVisible("MiniGameLobbyFTUE"));
}

TEST_F(MiniGame, ACampaignMayGreetTheNewcomerFirst)
{
    // A campaign whose zone takes the place of the plain greeting and gives 9 gems, once.
    server.AddCampaign("first-climb", Json::Parse(R"({"feature": "minigame", "zones": {"first-climb": {
        "lon": "EB1", "uses": 1, "acn": {"id": 18, "vas": [{"vae": "first-climb"}]},
        "dCt": {"cot": [{"gLt": [{"gTe": "G", "id": 0, "quy": 9}]}]}}}})"));
    StartInLobby({.level = 14, .gems = 100, .seesIntroductions = true, .features = {"minigame"}});
    game.Run(2);
    TakeGift();
    game.Click("MiniGameLobbyFTUE/Bubble");
    // 100 gems from the setup and 9 from the campaign.
    game.WaitUntil([this] { return Account().gems == 109; }, "the gift");
    Save("greeting");
    game.Wait("MiniGameView");
}

TEST_F(MiniGame, ATicketPaysForAClimb)
{
    Start(Tickets);
    // Sets a known number, whatever the gifts on the way to this season have added up to.
    SetTickets(2);
    EXPECT_EQ(game.Text("MiniGame/Badge"), "2");
    Save("lobby");
    Open();
    Save("start");
    Climb();
    Save("boxes");
    OpenBox(coins);
    // The two pauses add up: the first picture is taken 1.2 seconds after the lock has gone, the
    // second 2.4 seconds later.
    game.Run(1.2);
    game.Screenshot("opened");
    game.Run(2.4);
    game.Screenshot("others");
    WaitForBoxes();
    Save("second-stage");
    OpenBox(twoStages);
    game.Run(1.5);
    game.Screenshot("short-cut");
    WaitForBoxes();
    // The first box led from stage 1 to 2, and the short cut from there to 5.
    EXPECT_EQ(Record()["stage"].Int(), 5);
    OpenBox(everything);
    WaitForBoxes();
    OpenBox(gems);
    WaitForBoxes();
    Save("rucksack");

    // With prizes in the rucksack, closing asks first; Stay returns to the climb with everything
    // kept.
    game.Click("Close/CloseButton");
    Save("question");
    game.Click("Message/Stay");
    game.Click("Inventory/Claim");
    // Read before the confirmation, since the prizes are credited only by it.
    const int64_t before = Account().coins;
    game.Click("Message/Collect");
    game.Wait("GemComet");
    game.Run(0.5);
    game.Screenshot("flying");
    game.Wait("Start/Climb");
    EXPECT_GT(Account().coins, before);
    // Lets the flying prizes land, so that the balances on the screen can be compared with the
    // server's.
    game.Run(3);
    ExpectBalancesOfServer();
    Save("home");
}

TEST_F(MiniGame, AFallCostsGemsOrEverything)
{
    Start(Tickets);
    // Without tickets the climb is paid with gems.
    SetTickets(0);
    Open();
    Climb(); // for gems
    // A climb costs 15 of the 100 gems.
    EXPECT_EQ(Account().gems, 85);
    OpenBox(coins);
    WaitForBoxes();
    OpenBox(fall);
    game.Wait("GameOver/Revive");
    Save("fallen");
    game.Click("GameOver/Revive");
    WaitForBoxes();
    // Going on after the fall cost another 10: 85 - 10 = 75.
    EXPECT_EQ(Account().gems, 75);
    Save("revived");
    ExpectBalancesOfServer();

    const int64_t before = Account().coins;
    OpenBox(fall);
    game.Click("GameOver/Quit");
    // Stay returns to the choice after the fall and not to the boxes, so Quit has to be clicked
    // again.
    game.Click("Question/Stay");
    game.Click("GameOver/Quit");
    Save("giving-up");
    game.Click("Question/Quit");
    game.Wait("Start/Climb");
    // The 700 coins were only in the rucksack. They are lost with the climb and never reached the
    // account.
    EXPECT_EQ(Account().coins, before);
    EXPECT_FALSE(game.IsVisible("GameOver/Panel"));
}

TEST_F(MiniGame, TheSummitPaysTheJackpotAndTheClimbOutlivesTheProgram)
{
    Start(Tickets);
    Open();
    Climb();
    // Jumps to the last stage; the box opened there ends the climb with the jackpot.
    Change([](Json& record) { record.Set("stage", 12).Set("best", 12); });
    // The program starts again and must find the running climb: the boxes come without a click on
    // the start button.
    ComeBack(0);
    Open();
    WaitForBoxes();
    Save("summit");
    const int64_t before = Account().coins;
    // Taken from the server's data, so the test still holds when the jackpot is changed there.
    const int64_t prize = server::CoinsIn(server::ReadData("minigame.json")["jackpot"]);
    OpenBox(coins);
    game.Run(1.5);
    game.Screenshot("jackpot");
    game.Wait("Collecting/Collect");
    Save("at-the-top");
    // This is the client's balance, which lags behind the server's while the prizes are being
    // shown.
    const int64_t gemsBefore = cardGames::SignedInPlayer()->GetGemBalance();
    game.Click("Collecting/Collect");
    game.Wait("FeastOverlay/Collect");
    game.Wait("FeastOverlay/GemBox", std::to_string(gemsBefore)); // The won ones have yet to fly there.
    EXPECT_GT(Account().gems, gemsBefore);
    Feast();
    game.Wait("Start/Climb");
    // Exactly the jackpot: the 700 coins put into the box are not paid on top.
    EXPECT_EQ(Account().coins, before + prize);
    game.Run(3);
    ExpectBalancesOfServer();
}

TEST_F(MiniGame, AFreePlanAsksForARest)
{
    // 5 gems are fewer than the 15 that a climb costs, so after the free one the player can
    // neither climb nor pay.
    Start(Free, {.level = 14, .gems = 5});
    SetTickets(0);
    Open();
    Climb();
    OpenBox(coins);
    WaitForBoxes();
    game.Click("Inventory/Claim");
    game.Click("Message/Collect");
    // The rest begins with the claim and lasts 8 hours.
    game.Wait("Start/Timer", "Rested in 07:59:*");
    Save("rest");

    // Nobody has an offer for a player without gems, so the store opens.
    game.IgnoreErrors("nothing is offered");
    game.Click("Start/Climb");
    game.Wait("IMSCashierPopup");
    game.Click("IMSCashierPopup/CloseButton");
    game.Wait("MiniGameView");
    // Leaving the feature writes this event to the log. The whole log is searched, so the check
    // has to be false before it can mean anything later.
    const auto countsAsLeaving = [this] { return game.Log().find("IMS event: 36") != std::string::npos; };
    EXPECT_FALSE(countsAsLeaving()) << "The player has only been to the store.";
    // Moves the rest by 28,740 seconds, 8 hours less one minute, so that under a minute of it
    // remains.
    Change([](Json& record) { record.Set("restedAt", record["restedAt"].Long() - 8 * 3600 + 60); });
    rummy::RummyMiniGameController::Instance()->Initialize();
    game.Wait("Start/Timer", "Rested in 00:00:*");
    game.Skip(60);
    game.WaitGone("Start/Timer");
    game.Click("Start/Climb");
    WaitForBoxes();
    // Nothing has been won in this climb, so closing asks no question.
    game.Click("Close/CloseButton");
    game.WaitGone("MiniGameView");
    EXPECT_TRUE(countsAsLeaving());
}

TEST_F(MiniGame, NothingLocksThePlayerIn)
{
    Start(Tickets);
    // Each call lets one request of this command fail; the next attempt succeeds.
    const auto fail = [this](const char* command) { FailRequest("minigame", command); };
    game.IgnoreErrors("MiniGame Server");
    game.IgnoreErrors("HTTP status 500");
    fail("getUserPlanProgress");
    // Open would wait for the screen, but here a message comes in its place.
    game.Click("Footer/MiniGame");
    game.Click("MessagePopup/OK");
    Open();
    fail("play");
    // Climb cannot be used for the attempt that fails, since it waits for boxes that do not come.
    while (game.IsVisible("Bubble/Tap"))
        game.Click("Narrator/Bubble");
    game.Click("Start/Climb");
    game.Click("MessagePopup/OK");
    Climb();
    OpenBox(coins);
    WaitForBoxes();
    // The box fails to open and the progress cannot be loaded afterwards either, so the client
    // does not know where the climb stands.
    fail("play");
    fail("getUserPlanProgress");
    game.Click("Row/Box3");
    game.Click("MessagePopup/OK");
    game.Click("Close/CloseButton"); // leaves without a question
    game.WaitGone("MiniGameView");

    // The climb goes on at the server with its prize, so the boxes are shown at once.
    Open();
    WaitForBoxes();
    OpenBox(coins);
    game.Key(Key::Back); // in the middle of an opening
    game.Wait("Message/Stay");
    // Back closes the question like Stay: the climb continues.
    game.Key(Key::Back);
    game.WaitGone("Message/Stay");
    WaitForBoxes();
    game.Key(Key::Back);
    game.Click("Message/Collect");
    // After collecting there is nothing more to lose, and Back leaves straight away.
    game.Wait("Narrator/Start");
    game.Key(Key::Back);
    game.WaitGone("MiniGameView");
    Open();
    game.Run(1);
    game.Click("Info/InfoButton");
    game.Wait("MiniGameInfoView");
    Save("info");
    game.Click("MiniGameInfoView/Next");
    game.Click("MiniGameInfoView/Next");
    Save("info-3");
    game.Click("MiniGameInfoView/CloseButton");

    // An offer can lead to the explanation.
    game.Key(Key::Back);
    game.WaitGone("MiniGameView");
    rummy::RummyMiniGameController::Instance()->OpenMiniGameInfo();
    game.Click("MiniGameInfoView/CloseButton");
    game.Wait("Start/Climb");
}

TEST_F(MiniGame, ThePlanEndsWhileItsScreenIsOpen)
{
    Start(Tickets);
    Open();
    Climb();
    // 6.5 days, more than is left of the plan, pass while the boxes are on the screen.
    game.Skip(156 * hour);
    game.Wait("MessagePopup", "The climb has ended*");
    game.Click("MessagePopup/OK");
    game.WaitGone("MiniGameView");
    game.Wait("Footer/MiniGame/ComingSoon", "Opens in *");
}

TEST_F(MiniGame, ThePlanEndsWithPrizesInTheRucksack)
{
    Start(Tickets);
    Open();
    Climb();
    // Read before the box is opened; its 700 coins arrive only through the leftovers in the lobby.
    const int64_t before = Account().coins;
    OpenBox(coins);
    WaitForBoxes();
    game.Skip(156 * hour);
    game.Wait("MessagePopup", "The climb has ended*");
    game.Click("MessagePopup/OK");
    game.Click("MessagePopup/OK"); // ends the pause in the lobby
    game.Click("LeftoversPopup/Collect", 60);
    game.WaitGone("LeftoversPopup");
    EXPECT_EQ(Account().coins, before + 700);
}

TEST_F(MiniGame, LeavingWhileABoxOpensLosesNothing)
{
    Start(Tickets);
    Open();
    Climb();
    // Written without OpenBox, which would wait for the lock to go and so miss the moment to
    // leave.
    Change([](Json& record) { record.Set("next", Json::Parse(coins)); });
    // The reply takes 1.5 seconds, so Back after 0.3 seconds leaves while the request is still on
    // its way.
    server.Inject({.where = "/services/minigame/play", .delay = 1500ms});
    game.Click("Row/Box2");
    game.Run(0.3);
    game.Key(Key::Back); // Nothing is at stake yet.
    game.WaitGone("MiniGameView");
    game.Run(2);
    Open();
    WaitForBoxes();
    // The server has counted the box although the screen was gone when the reply came.
    EXPECT_EQ(Record()["stage"].Int(), 2);
    game.Click("Row/Box2");
    game.Run(1);
    game.Skip(156 * hour); // The plan ends.
    game.Click("MessagePopup/OK");
    game.WaitGone("MiniGameView");
    // Gives whatever is still pending time to arrive after the screen has gone.
    game.Run(10);
}

TEST_F(MiniGame, AScreenThatIsLeftBehindAnotherPopupDoesNotReturn)
{
    Start(Tickets);
    // Two moments, soon after the message has covered the screen and clearly later. The second
    // round also needs a lobby in which the feature can be opened again.
    for (const double secondsUntilLeaving : {0.1, 1.0}) {
        Open();
        common::PopupManager::Instance()->ShowMessagePopup("", common::PopupManager::AddMode::ShowAndKeep);
        game.Run(secondsUntilLeaving);
        // Leaves while the message lies on top. Closing the message must then lead to the lobby
        // and not bring the covered screen back.
        features::minigame::MiniGamesController::Instance()->ExitFeature();
        game.Click("MessagePopup/OK");
        game.WaitGone("MiniGameView");
        game.Run(1);
    }
    EXPECT_TRUE(game.CanClick("BuyCoins"));
}

TEST_F(MiniGame, ADoubleClickWithoutGemsOpensOneStore)
{
    // 3 gems do not pay for a climb, so each click on the start button asks for the store.
    Start(Tickets, {.level = 14, .gems = 3});
    SetTickets(0);
    game.IgnoreErrors("nothing is offered");
    Open();
    while (game.IsVisible("Bubble/Tap"))
        game.Click("Narrator/Bubble");
    game.DoubleClick("Start/Climb");
    game.Wait("CashierItem3/GV_Placeholder", "×300");
    game.Click("IMSCashierPopup/CloseButton");
    game.WaitGone("IMSCashierPopup");
    game.Wait("MiniGameView");
    // Time in which a second store, asked for by the second click, would show up.
    game.Run(2);
    EXPECT_FALSE(game.IsVisible("IMSCashierPopup"));
}

}
