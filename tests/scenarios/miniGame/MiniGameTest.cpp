// The night climb, from the lobby's shelf to the prizes.
#include "support/ChangeReply.h"
#include "support/ChangedAnswer.h"
#include "support/LeaveOut.h"
#include "support/Prizes.h"
#include "support/Scenario.h"

#include "cardGames/lobby/LobbyContext.h"
#include "common/base/FormatUtils.h"
#include "common/popups/PopupManager.h"
#include "features/miniGame/MiniGamesController.h"
#include "rummy/miniGame/RummyMiniGameController.h"
#include "rummy/services/HostedFeature.h"
#include "server/Files.h"
#include "server/features/Seasons.h"

#include <regex>

namespace {

using namespace std::chrono_literals;
using engine::data::Json;

constexpr double hour = 3600;
// What a box can hold, in the form that OpenBox and the record's "next" take. Several tests count
// on the 700 coins, so a change here has to be made there too.
constexpr const char* fall = R"([{"gTe": "BF", "id": 40, "quy": 1}])";
constexpr const char* twoStages = R"([{"gTe": "BF", "id": 41, "quy": 2}])";
constexpr const char* everything = R"([{"gTe": "BF", "id": 42, "quy": 1}])";
constexpr const char* coins = R"([{"gTe": "C", "quy": 700}])";
constexpr const char* gems = R"([{"gTe": "G", "quy": 3}])";

class MiniGame : public Scenario {
protected:
    enum Plan { Tickets, Free };

    // Brings the player to the lobby while a plan of the wanted kind is running. Such plans take
    // turns, so the test comes back every 12 hours until the right one is there. Each return may
    // bring gift tickets: a test that depends on their number has to call SetTickets afterwards.
    void Start(Plan plan, app::Setup setup = {.level = 14, .gems = 100})
    {
        // Has to be set before the game asks the server for anything. It replaces any policy that
        // a test has set before, so a test with its own policy cannot use Start.
        m_server.SetFaultPolicy(LeaveOutDefaults);
        // Overwrites the features that the caller may have put into the setup.
        setup.features = {"miniGame", "albums"};
        StartInLobby(setup);
        m_game.Run(2);
        Save("gift");
        TakeGift();
        const auto miniGame = [] { return rummy::RummyMiniGameController::Instance(); };
        const server::Seasons seasons(server::ReadData("miniGame.json"));
        const auto present = [&] { return seasons.At(Record()["seasonStart"].Long()).plan["type"].Text(); };
        // Both sides have to agree: the server's calendar says which plan is due, "L" for Free and
        // "T" for Tickets, and the client says whether it is active.
        while (present() != (plan == Free ? "L" : "T") || !miniGame()->IsActive())
            ComeBack(12);
    }
    // Takes hours, whereas ComeBackAfter takes seconds. With 0 no time is skipped, which tests use
    // to make the client read a record that they have changed.
    void ComeBack(double hours)
    {
        ComeBackAfter(hours * hour);
        m_game.Run(2);
        TakeGift();
    }
    // The innkeeper's tickets, once a day.
    void TakeGift()
    {
        // No gift is due on many returns, so this may be called after each of them.
        if (!m_game.IsVisible("ClimbTicket"))
            return;
        EXPECT_TRUE(m_game.IsVisible("ClimbTicket/[Two tickets!]"));
        m_game.Click("ClimbTicket/Button");
        m_game.WaitGone("ClimbTicket");
        m_game.Run(1);
        // This popup does not appear every time, and a plain click would wait for it.
        if (m_game.CanClick("GoodsReceivedPopup/OK"))
            m_game.Click("GoodsReceivedPopup/OK");
        m_game.Run(1);
    }
    void Open()
    {
        m_game.Click("Footer/MiniGame");
        m_game.Wait("MiniGameView");
        m_game.Run(1);
    }
    void OpenWithoutTickets() // and listens to the narrator
    {
        SetTickets(0);
        Open();
        // One bubble can follow another, so the loop taps until none asks for it.
        while (m_game.IsVisible("Bubble/Tap"))
            m_game.Click("Narrator/Bubble");
    }
    void Climb()
    {
        // The condition also acts: at each look it taps away what the narrator says, since the
        // button cannot be clicked before he is done. The climb is then paid with a ticket, or
        // with gems if there is none.
        m_game.WaitUntil(
            [this] {
                if (m_game.IsVisible("Bubble/Tap"))
                    m_game.Click("Narrator/Bubble");
                return m_game.CanClick("Start/Climb");
            },
            "the start button");
        m_game.Click("Start/Climb");
        WaitForBoxes();
    }
    void WaitForBoxes()
    {
        // The second box stands for the whole row. It has to be clickable and locked, because a
        // box that was just opened has lost its lock.
        const auto areClosed = [this] {
            return m_game.CanClick("Row/Box2") && m_game.IsVisible("Box2/Lock");
        };
        m_game.WaitUntil(areClosed, "the boxes");
        m_game.Run(1);
    }
    void EndPlan()
    {
        // One second more than the plan has left, so that the end is passed and not just reached.
        m_game.Skip(double(rummy::RummyMiniGameController::Instance()->GetRemainingSeconds()) + 1);
    }
    // Opens a box that holds what the test wants.
    void OpenBox(const std::string& goods)
    {
        // The order matters: first the server's record, then the client's copy through Initialize,
        // and only then the click. A click before that would show the goods of the old content.
        Change([&](Json& record) { record.Set("next", Json::Parse(goods)); });
        rummy::RummyMiniGameController::Instance()->Initialize(); // The client knows the content beforehand.
        m_game.Run(0.5);
        WaitForBoxes();
        m_game.Click("Row/Box2");
        // Returns as soon as the lock is gone, while the opening still runs. Callers need
        // WaitForBoxes before they touch the next row, except after a fall, when no row follows.
        m_game.WaitGone("Box2/Lock");
    }

    Json Record() { return Account().records["minigame"]; }
    void Change(const std::function<void(Json& record)>& change) { ChangeRecord("minigame", change); }
    void SetTickets(int quantity)
    {
        // Replaces all goods of the account, not only the tickets. The client learns of it through
        // Initialize.
        m_server.Change(app::Driver::playerId, [=](server::Player& account) {
            account.goods = Json::Array().Add(Json::Object({{"gTe", "T"}, {"id", 0}, {"quy", quantity}}));
        });
        rummy::RummyMiniGameController::Instance()->Initialize();
        m_game.Run(1);
    }
};

TEST_F(MiniGame, IsIntroducedOnce)
{
    // Not through Start, whose days of waiting would let the introduction pass before the test
    // could see it.
    StartInLobby({.level = 14, .seesIntroductions = true, .features = {"miniGame"}});
    m_game.Run(2);
    TakeGift();
    m_game.Wait("MiniGameLobbyFTUE");
    Save("introduction");
    m_game.Click("MiniGameLobbyFTUE/Bubble");
    m_game.Wait("MiniGameView");
    // The second visit has to stay quiet: five seconds give the introduction time to appear if it
    // had been forgotten that it was shown.
    ComeBack(0);
    m_game.Run(5);
    EXPECT_FALSE(m_game.IsVisible("MiniGameLobbyFTUE"));
}

TEST_F(MiniGame, ACampaignMayGreetTheNewcomerFirst)
{
    // The campaign and its zone bear the name that the mini game asks for at the first visit. The
    // zone may be used once and gives 9 gems.
    m_server.AddCampaign("first-climb", Json::Parse(R"({"feature": "miniGame", "zones": {"first-climb": {
        "lon": "EB1", "uses": 1, "acn": {"id": 18, "vas": [{"vae": "first-climb"}]},
        "dCt": {"cot": [{"gLt": [{"gTe": "G", "id": 0, "quy": 9}]}]}}}})"));
    StartInLobby({.level = 14, .gems = 100, .seesIntroductions = true, .features = {"miniGame"}});
    m_game.Run(2);
    TakeGift();
    m_game.Click("MiniGameLobbyFTUE/Bubble");
    // The 100 gems of the start and the 9 of the gift. It arrives without a click on the greeting.
    m_game.WaitUntil([this] { return Account().gems == 109; }, "the gift");
    Save("greeting");
    m_game.Wait("MiniGameView");
}

TEST_F(MiniGame, ATicketPaysForAClimb)
{
    Start(Tickets);
    SetTickets(2);
    EXPECT_EQ(m_game.Text("MiniGame/Badge"), "2");
    Save("lobby");
    Open();
    Save("start");
    Climb();
    Save("boxes");
    OpenBox(coins);
    // The pauses choose the moments of the pictures: first the opened box, then the others that
    // reveal what they held.
    m_game.Run(1.2);
    m_game.Screenshot("opened");
    m_game.Run(2.4);
    m_game.Screenshot("others");
    WaitForBoxes();
    Save("second-stage");
    OpenBox(twoStages);
    m_game.Run(1.5);
    m_game.Screenshot("short-cut");
    WaitForBoxes();
    // The first box led from stage 1 to 2. This one adds its two stages to the usual step, 2 + 1 +
    // 2 = 5.
    EXPECT_EQ(Record()["stage"].Int(), 5);
    OpenBox(everything);
    WaitForBoxes();
    OpenBox(gems);
    WaitForBoxes();
    Save("rucksack");

    // With prizes in the rucksack, closing asks first. Stay leads back to the boxes, and the claim
    // then takes the regular way.
    m_game.Click("Close/CloseButton");
    Save("question");
    m_game.Click("Message/Stay");
    m_game.Click("Inventory/Claim");
    const int64_t before = Account().coins;
    m_game.Click("Message/Collect");
    Save("collecting", 0.6);
    EXPECT_FALSE(m_game.IsVisible("Narrator/Innkeeper")) << "speaks behind the panel";
    m_game.Click("Collecting/Collect");
    m_game.Wait("GemComet");
    m_game.Run(0.5);
    m_game.Screenshot("flying");
    // While the gems fly, the counter they fly to has to be the one of this screen.
    EXPECT_EQ(rummy::HostedFeature::CounterOnTop(common::GoodsListType::MiniGameGems),
              m_game.Find("MiniGameView/Gems"))
        << "the screen shows another gem counter besides its own";
    m_game.Wait("Start/Climb");
    EXPECT_GT(Account().coins, before);
    // Time for the flying prizes to land, since the counters are compared with the server next.
    m_game.Run(3);
    ExpectBalancesOfServer();
    Save("home");
}

TEST_F(MiniGame, AFallCostsGemsOrEverything)
{
    Start(Tickets);
    SetTickets(0);
    Open();
    Climb(); // for gems
    // Without tickets the climb costs 15 of the 100 gems. The revival below costs 10 more, which
    // leaves 75.
    EXPECT_EQ(Account().gems, 85);
    OpenBox(coins);
    WaitForBoxes();
    OpenBox(fall);
    m_game.Wait("GameOver/Revive");
    Save("fallen");
    m_game.Click("GameOver/Revive");
    WaitForBoxes();
    EXPECT_EQ(Account().gems, 75);
    Save("revived");
    ExpectBalancesOfServer();

    const int64_t before = Account().coins;
    OpenBox(fall);
    // Giving up asks first as well. Stay returns to the panel of the fall, from which the player
    // can quit again.
    m_game.Click("GameOver/Quit");
    m_game.Click("Question/Stay");
    m_game.Click("GameOver/Quit");
    Save("giving-up");
    m_game.Click("Question/Quit");
    m_game.Wait("Start/Climb");
    // The box before the fall held 700 coins. They were only in the rucksack, so the account never
    // gets them.
    EXPECT_EQ(Account().coins, before);
    m_game.WaitGone("GameOver/Panel", 1);
}

TEST_F(MiniGame, ClicksThatHurryOpenNoBoxAndPayNothing)
{
    Start(Tickets);
    Open();
    Climb();
    const int64_t gemsBefore = Account().gems;
    // The last case has to be the fall, because it ends the climb. The checks after the loop then
    // show that no hurried click has paid for the revival.
    for (const auto& [goods, pause] : {std::pair{coins, 0.2}, std::pair{coins, 0.3}, std::pair{fall, 0.3}}) {
        OpenBox(goods);
        const int stage = Record()["stage"].Int();
        // Measured once, since the clicks go on at this place while the box itself is opening or
        // gone.
        const engine::Vector2 box = m_game.MiddleOf("Row/Box2");
        double seen = 0; // since the next boxes lie there
        // Ends when the next boxes have lain there for 2.5 seconds, which takes 13 clicks at a
        // pause of 0.2 and 9 at 0.3. After a fall none come, so the clicks last the full 12
        // seconds.
        for (double time = 0; time < 12 && seen < 2.5; time += pause) {
            // Press and Release hit the place whatever lies there, as an impatient player does.
            // Click would wait until the box can be clicked.
            m_game.Press(box);
            m_game.Release();
            m_game.Run(pause);
            seen += m_game.IsVisible("Box2/Lock") ? pause : 0;
        }
        EXPECT_EQ(Record()["stage"].Int(), stage);
    }
    EXPECT_TRUE(m_game.IsVisible("GameOver/Revive"));
    EXPECT_EQ(Account().gems, gemsBefore);
}

TEST_F(MiniGame, TheSummitPaysTheJackpotAndTheClimbOutlivesTheProgram)
{
    Start(Tickets);
    Open();
    Climb();
    // Stage 12 is the last one, so the next box ends the climb. The return below makes the client
    // read the change.
    Change([](Json& record) { record.Set("stage", 12).Set("best", 12); });
    ComeBack(0);
    Open();
    WaitForBoxes();
    Save("summit");
    const int64_t before = Account().coins;
    // Read from the server's data, so the test holds when the jackpot is changed.
    const int64_t prize = server::CoinsIn(server::ReadData("miniGame.json")["jackpot"]);
    OpenBox(coins);
    m_game.Run(1.5);
    m_game.Screenshot("jackpot");
    EXPECT_FALSE(m_game.IsVisible("Narrator/Bubble")) << "the narrator has left";
    m_game.Wait("Collecting/Collect");
    Save("at-the-top");
    // The player goes away without collecting. The prize has to wait on the server, and the
    // lobby's button has to say so.
    ComeBack(0);
    m_game.Wait("Footer/MiniGame/Prize", "Collect");
    Open();
    m_game.Wait("Collecting/Collect");
    const int64_t gemsBefore = cardGames::SignedInPlayer()->GetGemBalance();
    m_game.Click("Collecting/Collect");
    m_game.Wait("CometOverlay");
    EXPECT_GT(Account().gems, gemsBefore);
    Save("flight", 0.6);
    m_game.Wait("Start/Climb");
    // The jackpot alone: the 700 coins that were set for the last box are not added to it.
    EXPECT_EQ(Account().coins, before + prize);
    m_game.Run(3);
    ExpectBalancesOfServer();
}

TEST_F(MiniGame, TheSummitMarksTheButtonWhenThePlayerLeavesAtOnce)
{
    Start(Tickets);
    Open();
    Climb();
    // The content is set together with the stage and read at the return. OpenBox would work too,
    // but it waits for the lock to go, and the player is to leave early here.
    Change([](Json& record) { record.Set("stage", 12).Set("best", 12).Set("next", Json::Parse(coins)); });
    ComeBack(0);
    Open();
    WaitForBoxes();
    m_game.Click("Row/Box2");
    m_game.Run(0.5);
    // Half a second after the click the summit has hardly been shown. The button in the lobby has
    // to be marked all the same, within two seconds and without a new start.
    m_game.Key(Key::Back);
    m_game.WaitGone("MiniGameView");
    m_game.Wait("Footer/MiniGame/Prize", 2);
}

TEST_F(MiniGame, AFreePlanAsksForARest)
{
    // Five gems are too few for the 15 that a climb costs, so the first one can only be a free
    // one.
    Start(Free, {.level = 14, .gems = 5});
    SetTickets(0);
    Open();
    Climb();
    OpenBox(coins);
    WaitForBoxes();
    m_game.Click("Inventory/Claim");
    m_game.Click("Message/Collect");
    m_game.Click("Collecting/Collect");
    // The rest lasts 8 hours and begins with the collecting, so the timer shows 07:59 at once.
    m_game.Wait("Start/Timer", "Next free climb in 07:59:*");
    EXPECT_TRUE(m_game.IsVisible("LivesView/Plate"));
    Save("rest");
    m_game.Click("Info/InfoButton");
    m_game.Wait("MiniGameInfoView/Boxes/Free");
    Save("info-free");
    m_game.Click("MiniGameInfoView/CloseButton");

    // Nobody has an offer for a player without gems, so the store opens.
    m_game.IgnoreErrors("nothing is offered");
    m_game.Click("Start/Climb");
    m_game.Wait("IMSCashierPopup");
    m_game.Click("IMSCashierPopup/CloseButton");
    m_game.Wait("MiniGameView");
    // The log names the event that is sent when the player leaves the screen. The test looks
    // twice: after the visit to the store it must be missing, after the real departure it must be
    // there.
    const auto countsAsLeaving = [this] {
        return m_game.Log().find("nothing for event 36") != std::string::npos;
    };
    EXPECT_FALSE(countsAsLeaving()) << "The player has only been to the store.";
    // Moves the start of the rest back by 7 hours and 59 minutes, which leaves 60 seconds at most.
    // The timer therefore shows 00:00 and some seconds.
    Change([](Json& record) { record.Set("restedAt", record["restedAt"].Long() - 8 * 3600 + 60); });
    rummy::RummyMiniGameController::Instance()->Initialize();
    m_game.Wait("Start/Timer", "Next free climb in 00:00:*");
    m_game.Skip(60);
    m_game.WaitGone("Start/Timer");
    m_game.Click("Start/Climb");
    WaitForBoxes();
    m_game.Click("Close/CloseButton");
    m_game.WaitGone("MiniGameView");
    m_game.WaitUntil(countsAsLeaving, "the event of leaving", 2);
}

TEST_F(MiniGame, ARestPromisesNoFreeClimbWhereTicketsPay)
{
    Start(Tickets);
    // The progress claims a free climb in an hour although the plan takes tickets. The timer must
    // show the bare time, without the words about the next free climb.
    m_server.Inject(ChangedAnswer("minigame", "getUserPlanProgress", [](Json& progress) {
        progress.Set("sTe", "L").Set("cEn", engine::Clock::UnixSeconds() + 3600);
    }));
    Open();
    m_game.Wait("Start/Timer", "00:59:*");
}

TEST_F(MiniGame, APlanThatSellsNoClimbsNamesNoPriceAndTakesNothing)
{
    Start(Tickets);
    SetTickets(0);
    // Gives the plan a type for which the client knows no price. Initialize then has to fetch the
    // plan again, before the screen is opened.
    m_server.Inject(ChangedAnswer("minigame", "getActivePlan", [](Json& plan) { plan.Set("tPe", "C"); }));
    rummy::RummyMiniGameController::Instance()->Initialize();
    m_game.Run(1);
    Open();
    while (m_game.IsVisible("Bubble/Tap"))
        m_game.Click("Narrator/Bubble");
    m_game.Wait("Start/Climb");
    EXPECT_FALSE(m_game.IsVisible("Start/Price"));
    m_game.Click("Start/Climb");
    m_game.Run(2);
    // The click on the button without a price has taken none of the 100 gems.
    EXPECT_EQ(Account().gems, 100);
}

TEST_F(MiniGame, TheTipAboutFullTicketsStaysUntilItIsRead)
{
    Start(Tickets);
    Open();
    // The cap comes from the server's data. Reaching it while the screen is open brings up the
    // tip.
    SetTickets(server::ReadData("miniGame.json")["ticketCap"].Int());
    m_game.Wait("TicketCounter/Tip");
    // Fresh data arrives while the tip is shown. It must outlast that and go only with the click
    // on the counter.
    rummy::RummyMiniGameController::Instance()->Initialize();
    m_game.Run(3);
    EXPECT_TRUE(m_game.IsVisible("TicketCounter/Tip"));
    m_game.Click("TicketCounter");
    EXPECT_FALSE(m_game.IsVisible("TicketCounter/Tip"));
}

TEST_F(MiniGame, TheLastGemsAndTheLastTicketAreSpent)
{
    // Exactly the price of one climb, so that the balance falls to 0 and the edge of "enough" is
    // tested.
    Start(Tickets, {.level = 14, .gems = 15});
    SetTickets(0);
    Open();
    Climb(); // for all gems
    ExpectBalancesOfServer();
    EXPECT_EQ(m_game.Text("MiniGameView/Gems"), "0");
    m_game.Key(Key::Back);
    m_game.WaitGone("MiniGameView");
    // Without its state the record has no climb under way, so the screen offers the start again
    // and the single ticket can be spent.
    Change([](Json& record) { record.Remove("state"); });
    SetTickets(1);
    Open();
    Climb();
    EXPECT_EQ(m_game.Text("TicketCounter/Text"), "0");
}

TEST_F(MiniGame, ThePrizeArrivesWhateverItsAnswerTells)
{
    // Has to equal the gems in the box that is opened below.
    constexpr int wonGems = 3;
    // Two ways in which the server may answer the collecting: with hardly any fields, or with a
    // gem balance that does not yet contain the prize. The counters have to be right after either.
    const std::function<void(Json&)> answers[] = {
        [](Json& answer) { // only the action
            answer = Json::Object({{"sts", "S"}, {"aTe", "C"}, {"uGb", answer["uGb"]}});
        },
        [](Json& answer) { answer.Set("uGb", answer["uGb"].Long() - wonGems); }, // the gems before the prize
    };
    Start(Tickets);
    Open();
    for (const auto& change : answers) {
        SetTickets(1);
        Climb();
        OpenBox(R"([{"gTe": "C", "quy": 700}, {"gTe": "G", "quy": 3}])");
        WaitForBoxes();
        m_game.Click("Inventory/Claim");
        m_game.Click("Message/Collect");
        // Injected only now, after the boxes, because opening them uses the same request and would
        // use up the changed answer.
        server::Fault answer = ChangedAnswer("minigame", "play", change);
        answer.travel = 2s; // The progress that is asked for meanwhile is quicker.
        m_server.Inject(answer);
        // What the narrator has said before is over, also if he has nothing to add.
        m_server.Inject(
            ChangedAnswer("minigame", "getUserPlanProgress", [](Json& progress) { progress.Remove("aSe"); }));
        const int64_t before = Account().coins;
        m_game.Click("Collecting/Collect");
        m_game.Run(0.5);
        // Asks for the progress while the answer to the collecting is still on its way, so the two
        // arrive in the reverse order.
        rummy::RummyMiniGameController::Instance()->Initialize();
        m_game.Wait("Start/Climb");
        EXPECT_EQ(Account().coins, before + 700);
        // A wrong balance could also come late, with the end of the flight, so the comparison
        // waits six seconds.
        m_game.Run(6);
        ExpectBalancesOfServer();
    }
}

TEST_F(MiniGame, HasRoomForManyBoxesAndGoods)
{
    Start(Tickets);
    Open();
    Climb();
    Change([](Json& record) {
        // Seven other boxes and the one that was opened or will be make a row of 8, which is
        // counted below.
        record.Set("others", Json::Array(std::vector<Json>(7, Json::Parse(coins))));
        Json won =
            Json::Parse(R"([{"gTe": "C", "quy": 123456}, {"gTe": "G", "quy": 25}, {"gTe": "T", "quy": 2},
                                   {"gTe": "V", "vae": 500, "quy": 3}])");
        // Five rarities in addition to the four goods above: nine entries that the list of the
        // rucksack has to find room for.
        for (int rarity = 1; rarity <= 5; ++rarity)
            won.Add(Json::Object({{"gTe", "K"}, {"cMRy", rarity}, {"cQy", 4}, {"qCMRy", 1}, {"quy", 2}}));
        record.Set("won", won);
    });
    rummy::RummyMiniGameController::Instance()->Initialize();
    WaitForBoxes();
    Save("many-boxes");
    EXPECT_EQ(m_game.Count("Boxes/Row/Box*"), 8);
    m_game.Click("Inventory/Claim");
    Save("many-goods");
}

TEST_F(MiniGame, OpensBeforeItsNarratorHasHisTexts)
{
    Start(Tickets);
    // The texts take 20 seconds, but the screen has to open within 5. The bubble follows when they
    // have come.
    m_server.Inject({.where = "/content/MiniGame/narrator.json", .delay = 20s});
    m_game.Click("Footer/MiniGame");
    m_game.Wait("MiniGameView", 5);
    EXPECT_FALSE(m_game.IsVisible("Narrator/Bubble"));
    m_game.Wait("Narrator/Bubble", 30);
}

TEST_F(MiniGame, NothingLocksThePlayerIn)
{
    Start(Tickets);
    // Each call lets one request fail. After the message the same step is therefore tried again
    // and has to succeed.
    const auto fail = [this](const char* command) { FailRequest("minigame", command); };
    m_game.IgnoreErrors("MiniGame Server");
    m_game.IgnoreErrors("HTTP status 500");
    fail("getUserPlanProgress");
    m_game.Click("Footer/MiniGame");
    m_game.Click("MessagePopup/OK");
    Open();
    fail("play");
    while (m_game.IsVisible("Bubble/Tap"))
        m_game.Click("Narrator/Bubble");
    m_game.Click("Start/Climb");
    m_game.Click("MessagePopup/OK");
    Climb();
    OpenBox(coins);
    WaitForBoxes();
    // Both fail, the opening and the question how the climb stands. The client then cannot know
    // what is at stake, and the player must still get out.
    fail("play");
    fail("getUserPlanProgress");
    m_game.Click("Row/Box3");
    m_game.Click("MessagePopup/OK");
    m_game.Click("Close/CloseButton"); // leaves without a question
    m_game.WaitGone("MiniGameView");

    Open();
    WaitForBoxes();
    OpenBox(coins);
    m_game.Key(Key::Back); // in the middle of an opening
    m_game.Wait("Message/Stay");
    m_game.Run(0.5); // The key presses nothing that the player has not seen.
    // Enter chooses Stay here, while a second Back, as below, leaves the screen.
    m_game.Key(Key::Enter);
    m_game.WaitGone("Message/Stay");
    WaitForBoxes();
    m_game.Key(Key::Back);
    m_game.Wait("Message/Stay");
    m_game.Key(Key::Back);
    m_game.WaitGone("MiniGameView");
    Open();
    WaitForBoxes(); // The climb goes on.
    m_game.Key(Key::Back);
    // The question that Back brings up also offers to collect, which leads to the same panel as
    // the claim.
    m_game.Click("Message/Collect");
    m_game.Click("Collecting/Collect");
    m_game.Wait("Narrator/Start");
    m_game.Key(Key::Back);
    m_game.WaitGone("MiniGameView");
    Open();
    m_game.Run(1);
    m_game.Click("Info/InfoButton");
    m_game.Wait("MiniGameInfoView");
    Save("info");
    m_game.Click("MiniGameInfoView/Next");
    m_game.Click("MiniGameInfoView/Next");
    Save("info-3");
    m_game.Click("MiniGameInfoView/CloseButton");

    // An offer can lead to the explanation.
    m_game.Key(Key::Back);
    m_game.WaitGone("MiniGameView");
    // Called from the lobby, with the screen closed. When the explanation is closed, the mini
    // game's start has to appear behind it.
    rummy::RummyMiniGameController::Instance()->OpenMiniGameInfo();
    m_game.Click("MiniGameInfoView/CloseButton");
    m_game.Wait("Start/Climb");
}

TEST_F(MiniGame, ThePlanEndsWhileItsScreenIsOpen)
{
    Start(Tickets);
    Open();
    Climb();
    EndPlan();
    m_game.Wait("MessagePopup", "The climb has ended*");
    m_game.Click("MessagePopup/OK");
    m_game.WaitGone("MiniGameView");
    // The end of the plan takes the button out of the lobby too, not only the open screen away.
    m_game.WaitGone("Footer/MiniGame");
}

TEST_F(MiniGame, ThePlanEndsWithPrizesInTheRucksack)
{
    Start(Tickets);
    Open();
    Climb();
    const int64_t before = Account().coins;
    OpenBox(coins);
    WaitForBoxes();
    EndPlan();
    m_game.Wait("MessagePopup", "The climb has ended*");
    m_game.Click("MessagePopup/OK");
    m_game.Click("MessagePopup/OK"); // ends the pause in the lobby
    ComeBackAfter(0);
    // The prizes that were not collected come as a bonus at the next start, 700 coins from the one
    // box. The server may need a while for it, hence the 60 seconds.
    m_game.Click("GeneralBonusPopup/Collect", 60);
    m_game.WaitGone("GeneralBonusPopup");
    EXPECT_EQ(Account().coins, before + 700);
}

TEST_F(MiniGame, LeavingWhileABoxOpensLosesNothing)
{
    Start(Tickets);
    Open();
    Climb();
    Change([](Json& record) { record.Set("next", Json::Parse(coins)); });
    // The answer takes 1.5 seconds and the player leaves after 0.3, so it arrives when the screen
    // is gone. The two seconds in the lobby cover that.
    m_server.Inject({.where = "/services/minigame/play", .delay = 1500ms});
    m_game.Click("Row/Box2");
    m_game.Run(0.3);
    m_game.Key(Key::Back); // Nothing is at stake yet.
    m_game.WaitGone("MiniGameView");
    m_game.Run(2);
    Open();
    WaitForBoxes();
    // The opening counts though nobody saw it end: the climb goes on from stage 2.
    EXPECT_EQ(Record()["stage"].Int(), 2);
    m_game.Click("Row/Box2");
    m_game.Run(1);
    // Now the plan itself ends in the middle of an opening. The ten seconds at the end leave time
    // for anything that still runs.
    EndPlan();
    m_game.Click("MessagePopup/OK");
    m_game.WaitGone("MiniGameView");
    m_game.Run(10);
}

TEST_F(MiniGame, AScreenThatIsLeftBehindAnotherPopupDoesNotReturn)
{
    Start(Tickets);
    // Leaves once almost at the moment when the other popup covers the screen, and once when it
    // has long been covered. The second pass also shows that the screen can be opened again after
    // the first.
    for (const double secondsUntilLeaving : {0.1, 1.0}) {
        Open();
        // ShowAndKeep leaves the screen waiting behind the message, to return when that is closed.
        // The exit has to cancel this return.
        common::PopupManager::Instance()->ShowMessagePopup("", common::PopupManager::AddMode::ShowAndKeep);
        m_game.Run(secondsUntilLeaving);
        features::miniGame::MiniGamesController::Instance()->ExitFeature();
        m_game.Click("MessagePopup/OK");
        m_game.WaitGone("MiniGameView");
        m_game.Run(1);
    }
    EXPECT_TRUE(m_game.CanClick("BuyCoins"));
}

TEST_F(MiniGame, WhoLeavesASlowOfferOfGemsSeesNoStore)
{
    Start(Tickets, {.level = 14, .gems = 3});
    OpenWithoutTickets();
    m_server.Inject({.where = "/api/ims", .delay = 20s});
    m_game.Click("Start/Climb");
    m_game.Click("WaitingNotice/Leave");
    m_game.WaitGone("MiniGameView");
    // Longer than the 20 seconds of the delay, so the offer does arrive, but for a player who has
    // left. Nothing may open then.
    m_game.Run(25);
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown());
}

TEST_F(MiniGame, TellsWhatIsMissingWhereNoGemsAreForSale)
{
    const auto sellNone = [](const std::string& answer) {
        return std::regex_replace(answer, std::regex("\"POG\""), "\"none\"");
    };
    // Applies to every answer and renames the gem packages, so the client finds none to sell. It
    // has to be in force before the lobby loads, and Start would replace it.
    m_server.SetFaultPolicy([=](auto, auto) { return std::optional(server::Fault{.change = sellNone}); });
    StartInLobby({.level = 14, .gems = 3, .features = {"miniGame"}});
    m_game.Run(2);
    TakeGift();
    m_game.IgnoreErrors("nothing is offered");
    OpenWithoutTickets();
    m_game.Click("Start/Climb");
    // A climb costs 15 gems and the player has 3.
    m_game.Wait("MessagePopup", "You are 12 gems short.");
    Save("no-gems");
}

// The store shows that zone as a part of itself, so the event opens no popup.
TEST_F(MiniGame, AnOfferThatNamesOnlyTheGemStoreOpensIt)
{
    Start(Tickets, {.level = 14, .gems = 3});
    m_game.IgnoreErrors("nothing is offered");
    OpenWithoutTickets();
    // The reply gives the event a single destination, the zone "gems", and no popup of its own.
    // The client has to understand this as the way to the store.
    m_server.Inject({.where = "/api/ims",
                     .change = ChangeReply([](Json& reply) {
                         reply.Set("ims",
                                   Json::Parse(R"({"evs": {"25": {"des": [{"id": 1, "iZs": ["gems"]}]}}})"));
                     })});
    m_game.Click("Start/Climb");
    m_game.Wait("IMSCashierPopup");
}

TEST_F(MiniGame, ADoubleClickWithoutGemsOpensOneStore)
{
    Start(Tickets, {.level = 14, .gems = 3});
    m_game.IgnoreErrors("nothing is offered");
    OpenWithoutTickets();
    // Both clicks find too few gems. One store may open, and after it is closed two seconds have
    // to pass without a second one.
    m_game.DoubleClick("Start/Climb");
    m_game.Wait("CashierItem3/GV_Placeholder", "×300");
    m_game.Click("IMSCashierPopup/CloseButton");
    m_game.WaitGone("IMSCashierPopup");
    m_game.Wait("MiniGameView");
    m_game.Run(2);
    EXPECT_FALSE(m_game.IsVisible("IMSCashierPopup"));
}

}
