/*
 * Plays the game client against an in-process server world and checks that what a match, bonus,
 * code, gift or purchase pays agrees between the account, the client's model and the screen. A
 * typical test starts in the lobby, injects late or refused answers where it needs them, drives
 * the interface by paths and texts, and compares balances last. Helpers of the Rewards fixture
 * hold the common steps, and parameterized fixtures repeat one course over tables and outcomes.
 * Order matters throughout: a fault or a prepared match has to be set before the action that meets
 * it, and a starting balance has to be read before the claim. Times given to Run and Wait are
 * seconds of the game.
 */
#include "cardGames/endGame/EndGameExtraData.h"
#include "cardGames/endGame/ModularEndGameOverlay.h"
#include "cardGames/marketing/store/IMSCashierPopup.h"
#include "cardGames/match/EndOfMatch.h"
#include "cardGames/rewards/Balances.h"
#include "cardGames/rewards/BonusController.h"
#include "cardGames/rewards/GeneralBonusPopup.h"
#include "cardGames/rewards/GoodsReceivedPopup.h"
#include "cardGames/rewards/RedeemCodePopup.h"
#include "common/marketing/IMSController.h"
#include "common/models/ModelParser.h"
#include "common/popups/PopupManager.h"
#include "engine/data/Crypto.h"
#include "engine/data/Gzip.h"
#include "engine/device/Ads.h"
#include "engine/device/Push.h"
#include "engine/device/StandIn.h"
#include "engine/ui/Theme.h"
#include "foundation/Wording.h"
#include "rummy/match/GameController.h"
#include "rummy/match/MatchEnding.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/startup/LoginRoad.h"
#include "scenarios/faults/PatientPlayer.h"
#include "server/World.h"
#include "server/accounts/ReferralCode.h"
#include "server/match/MatchMessages.h"
#include "server/net/Message.h"
#include "support/MatchScenario.h"
#include "support/Prizes.h"
#include "support/WirePlayer.h"

using namespace rummy;
using namespace std::chrono_literals;

namespace {

constexpr int plainTable = 110;  // buy-in 100
constexpr int pointsTable = 222; // buy-in 750, 15 coins a point up to 1,500, 25 points for leaving
constexpr int starsTable = 312;  // buy-in 2,000; times 1.5 from a gap of 10, times 2 from 25
// Above 4,294,967,295, so a balance that passes through a 32-bit integer anywhere would no longer
// match in the tests that start with it.
constexpr int64_t rich = 5'000'000'000;

// Adds to MatchScenario the steps shared by the tests below. Some helpers return as soon as the
// results appear and others only when the buttons can be used, so pick by what the test wants to
// look at.
class Rewards : public MatchScenario {
protected:
    using MatchScenario::MatchScenario;
    using AddMode = PopupManager::AddMode;
    using BonusTypes = Bonus::BonusTypes;

    // The player moves first, and is a tester who can end the match at once.
    void Start(app::Setup setup = {})
    {
        // These two values are set after the caller has filled the setup, so a test can't override
        // them through its argument. A test that needs other values has to call StartInLobby or
        // m_game.Start itself.
        setup.isTester = true;
        setup.settings["PromoCodeLevel"] = 1;
        StartInLobby(std::move(setup));
    }
    // Returns while the results have only begun, so that a test can still watch the level-up. Call
    // WaitForControl afterwards if the final balance matters.
    void WinNextLevel()
    {
        ApproachNextLevel();
        Join(plainTable);
        EndMatch(true, 30);
    }
    // Leaves the match by the quit command instead of a finished round. It returns once the
    // results are on screen, which is earlier than their buttons can be clicked.
    void Quit()
    {
        MatchEnding::Instance()->SendQuitGameCommand();
        m_game.Wait("Results");
    }
    // Both wait until the coins have been counted.
    void WaitForControl()
    {
        // The method of the base has the same name and is hidden by this one, hence the qualified
        // call. Without it the function would call itself forever.
        MatchScenario::WaitForControl();
        m_game.Run(1);
    }
    void BackToLobby()
    {
        MatchScenario::BackToLobby();
        m_game.Run(1);
    }
    // Compares three places that can drift apart: the account, the client's model and the text in
    // the header. The header counts up with an animation, so call this only after the coins have
    // landed. The default argument is evaluated at the call, which lets a failure name the line of
    // the test instead of this helper.
    void ExpectCoins(int64_t coins, std::source_location from = std::source_location::current())
    {
        const testing::ScopedTrace trace(from.file_name(), int(from.line()), "coins");
        EXPECT_EQ(Account().coins, coins);
        EXPECT_EQ(RummyModelManager::Instance()->user->GetCoins(), coins);
        EXPECT_EQ(m_game.Text("Header/CoinBox/CoinsText"), wording::Amount(coins));
    }
    // Opens the popup through the manager, without a way through menus, so it works from any
    // screen on which popups may appear.
    void OpenCodePopup()
    {
        PopupManager::Instance()->Show<RedeemCodePopup>(AddMode::ShowAndRemove);
        m_game.Run(1);
    }
    // Typing adds to what the field already holds. One test relies on this: it types "summ" first
    // and then redeems "IT", which makes "summIT".
    void Redeem(const std::string& code)
    {
        m_game.Type(code);
        m_game.Click("RedeemCodePopup/Redeem");
    }
};

// Runs its tests on a 4:3 screen, 1024 by 768, where the results and overlays have less width than
// on a long phone.
class RewardsAt43 : public Rewards {
protected:
    RewardsAt43() : Rewards({.width = 1024, .height = 768}) {}
};

// --- the end of a match

struct Ending {
    // Becomes the last part of the test's name, for which GoogleTest accepts only letters, digits
    // and underscores and wants no duplicates.
    const char* name;
    int table;
    enum { Win, Loss, Quit } how;
    // Difference in points handed to EndMatch. A quit doesn't use it, so those rows hold 0.
    int gap;
    int64_t change; // of the balance, buy-in included
    // Pairs of a path and a text that must be on screen when control returns. An asterisk in a
    // text stands for any characters.
    std::vector<std::pair<const char*, const char*>> shown;
};

class RewardsOfAMatch : public Rewards, public testing::WithParamInterface<Ending> {};

// One course for wins, losses and quits: two pictures during the sequence, then the texts and the
// balance once it is over, and the balance again in the lobby.
TEST_P(RewardsOfAMatch, AreShownAndCountedOnce)
{
    const Ending& ending = GetParam();
    Start({.coins = rich});
    Join(ending.table);
    ending.how == Ending::Quit ? Quit() : EndMatch(ending.how == Ending::Win, ending.gap);
    // The pictures are taken 1.4 and 4 seconds after the results began, so changes to the pace of
    // the sequence also change what they show.
    m_game.Run(1.4);
    m_game.Screenshot("outcome");
    m_game.Run(2.6);
    m_game.Screenshot("playing");
    WaitForControl();

    // A limit of 0.1 seconds means that the text must be there already. A longer one would also
    // accept a text that arrives after the buttons.
    for (const auto& [path, text] : ending.shown)
        m_game.Wait(path, text, 0.1);
    ExpectCoins(rich + ending.change);
    m_game.Screenshot("control");
    // Only some kinds of results have this button, so its absence is no failure.
    if (m_game.CanClick("Results/Info")) {
        m_game.Click("Results/Info");
        m_game.Run(0.5);
        m_game.Screenshot("tooltip");
    }
    BackToLobby();
    // The second check catches a prize or loss that is counted once more on the way back.
    ExpectCoins(rich + ending.change);
}

// The changes follow from the table constants. Points: a gap of 60 at 15 coins gives 900 on top of
// the 750 won; a gap of 150 would give 2,250 but stops at 1,500; leaving costs 25 points, so 375.
// Stars: a gap of 27 doubles 2,000 to 4,000, and the 6,000 shown includes the player's own buy-in;
// a gap of 12 costs 2,000 times 1.5, so 3,000; a quit loses only the buy-in.
INSTANTIATE_TEST_SUITE_P(
    Rewards, RewardsOfAMatch,
    testing::Values(
        Ending{"PlainWin",
               plainTable,
               Ending::Win,
               30,
               100,
               {{"Outcome", "You won!"}, {"Winnings", "200"}, {"Experience", "110"}}},
        Ending{"PlainLoss",
               plainTable,
               Ending::Loss,
               30,
               -100,
               {{"Outcome", "Not this time"}, {"Experience", "66"}}},
        Ending{"PlainQuit", plainTable, Ending::Quit, 0, -100, {{"AwardingSummary/Title", "Match over"}}},
        Ending{"PointsWin",
               pointsTable,
               Ending::Win,
               60,
               750 + 900,
               {{"Winnings", "1,500"}, {"ForPoints", "900"}}},
        Ending{"PointsLoss", pointsTable, Ending::Loss, 150, -750 - 1500, {{"ForPoints", "−1*5*"}}},
        Ending{"PointsQuit", pointsTable, Ending::Quit, 0, -750 - 375, {{"ForPoints", "−375"}}},
        Ending{"StarsWin", starsTable, Ending::Win, 27, 4000, {{"Won/Star", "×2"}, {"Winnings", "6,000"}}},
        Ending{
            "StarsLoss", starsTable, Ending::Loss, 12, -3000, {{"LostStar", "×1.5"}, {"Winnings", "−3,000"}}},
        Ending{
            "StarsQuit", starsTable, Ending::Quit, 0, -2000, {{"StarsAwardingSummary/Title", "Match over"}}}),
    [](const auto& info) { return info.param.name; });

// Checks that the coins of the level are paid together with those of the match, and that the table
// it opens is announced only when the player returns to the lobby.
TEST_F(RewardsAt43, ALevelUpPaysItsCoinsAndOpensATable)
{
    Start({.level = 1, .coins = 11'000});
    WinNextLevel();
    m_game.Wait("LevelUp/Badge", "2");
    m_game.Run(1.4);
    m_game.Screenshot("level");
    WaitForControl();
    // The buy-in of 100 comes back doubled, a net gain of 100. The level's share is asked from the
    // server's own function, so a new price list doesn't break the test.
    const int64_t coins = 11'000 + 100 + server::CoinsForLevel(2);
    ExpectCoins(coins);
    m_game.Wait("Header/Level/Badge", "2", 0.1);
    m_game.Screenshot("control");

    // Clicked directly because BackToLobby might not stop at the announcement that this test wants
    // to see.
    m_game.Click("Controls/Lobby");
    m_game.Wait("OverlayTableUnlocked");
    ExpectCoins(coins);
    m_game.Run(1.5);
    m_game.Screenshot("unlocked");
}

TEST_F(Rewards, ADailyBonusWithoutAStreakShowsItsBag)
{
    // Renames a key of the login reply so that the client doesn't find it. Both names take five
    // characters with their quotes, which is the 5 in the call. If the key is absent, find returns
    // npos and replace throws, so the test can't pass by accident. The injection comes before the
    // start because the login happens during it.
    m_server.Inject({.where = "/api/login", .change = [](std::string reply) {
                         return reply.replace(reply.find("\"eCf\""), 5, "\"old\"");
                     }});
    StartInLobby();
    m_game.Click("DailyBonus/Collect");
    m_game.Wait("DailyBonusPopup/Streak/Bag/Sack");
    m_game.Click("DailyBonusPopup/Collect");
    m_game.Wait("DailyBonusPopup/Streak/Invite");
    ExpectBalancesOfServer();
}

// Closing the popup without collecting must not use up the bonus: the same button has to open it a
// second time.
TEST_F(Rewards, TheBackKeyLeavesTheDailyBonusForLater)
{
    StartInLobby();
    m_game.Click("DailyBonus/Collect");
    m_game.Wait("DailyBonusPopup/Collect");
    m_game.Run(2);
    // Pressed two seconds after the popup opened, so that its entrance isn't what swallows the
    // key.
    m_game.Key(Key::Back);
    m_game.WaitGone("DailyBonusPopup");
    m_game.Run(1);
    m_game.Click("DailyBonus/Collect");
    m_game.Wait("DailyBonusPopup/Collect");
}

// A player who leaves the waiting notice no longer sees the popup that would have told the prize,
// so a receipt has to name it when the answer comes.
TEST_F(Rewards, ADailyBonusIsToldIfThePlayerHasLeftTheWaitForIt)
{
    StartInLobby();
    // Read before the claim, as the receipt is checked against the difference of the two balances
    // and not against a fixed prize.
    const int64_t before = Account().coins;
    // Long enough for the waiting notice to appear and be left before the answer arrives.
    m_server.Inject({.where = "/api/claimBonus", .delay = 10s});
    m_game.Click("DailyBonus/Collect");
    m_game.Click("DailyBonusPopup/Collect");
    m_game.Click("WaitingNotice/Leave");
    m_game.Wait("GoodsReceivedPopup");
    m_game.Wait("GoodsReceivedPopup/Coins_Text", '*' + wording::Amount(Account().coins - before));
    ExpectBalancesOfServer();
}

// Counterpart of the receipt test above: a redeemed code opens its own popup even after the wait
// was left, so a receipt would tell the same prize twice.
TEST_F(Rewards, APrizeWhosePopupTellsItAnywayHasNoReceipt)
{
    StartInLobby();
    OpenCodePopup();
    m_server.Inject({.where = "/api/claimBonus", .delay = 10s});
    Redeem("summit");
    m_game.Click("WaitingNotice/Leave");
    m_game.Wait("RummyRedeemCodeBonusPopup");
    m_game.WaitGone("RummyRedeemCodeBonusPopup");
    // Gives a receipt that queues behind the first popup the time to open before the absence is
    // checked.
    m_game.Run(2);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
    ExpectBalancesOfServer();
}

// Leaves the lobby for a minute after the announcement was closed and expects it not to come back
// with the player.
TEST_F(Rewards, ALevelAnnouncesItsTablesOnce)
{
    Start({.level = 1, .coins = 3000});
    ApproachNextLevel();
    Join(plainTable);
    EndMatch(true, 30);
    WaitForControl();
    m_game.Click("Controls/Lobby");
    m_game.Wait("OverlayTableUnlocked");
    m_game.Key(Key::Back); // only closes the announcement
    m_game.WaitGone("OverlayTableUnlocked");
    m_game.Run(1);

    ComeBackAfter(60);
    m_game.Run(2);
    EXPECT_FALSE(m_game.IsVisible("OverlayTableUnlocked"));
}

// Three popups compete for the lobby after the match: the opened tables, the news of the login and
// the news of the return. They must come in this order, one at a time and once each.
TEST_F(Rewards, NewsComeOnceAfterAMatchThatWasStillRunningAtTheStart)
{
    Start({.level = 9, .coins = rich});
    // Added after the first login is over, so the news of the login belongs to the restart, which
    // leads straight back into the running match.
    m_server.AddCampaign("news", engine::data::Json::Parse(R"({
        "events": {"1": [{"id": 1, "iZs": ["login"]}], "11": [{"id": 1, "iZs": ["return"]}]},
        "zones": {"login": {"src": "Offers/new-look.bundle", "acn": {"id": 0}},
                  "return": {"src": "Offers/new-look.bundle", "acn": {"id": 0}}}})"));
    ApproachNextLevel();
    Join(plainTable);
    // Killed in the middle of the match, so the next start has to resume the table and hold back
    // the login's news.
    m_game.Restart(Exit::Kill);
    m_player.WaitForTurn();
    EndMatch();
    WaitForControl();
    m_game.Click("Controls/Lobby");
    // Each popup has to be closed before the next can be waited for. A change of order makes the
    // wait for the first name fail.
    for (const char* news : {"OverlayTableUnlocked", "IMSBundlePopup*login", "IMSBundlePopup*return"}) {
        m_game.Wait(news);
        m_game.Run(1);
        m_game.Key(Key::Back);
        m_game.WaitGone(news);
    }
    m_game.Run(1);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
}

// A gap of 12 costs 3,000, more than the buy-in of 2,000. The header must have both parts as soon
// as the summary is up, not only when the sequence ends.
TEST_F(Rewards, TheHeaderShowsTheWholeLossOfAStarsMatchWithTheSummary)
{
    Start({.coins = rich});
    Join(starsTable);
    EndMatch(false, 12);
    m_game.Wait("StarsAwardingSummary");
    m_game.Run(0.6);
    EXPECT_EQ(m_game.Text("Header/CoinBox/CoinsText"), wording::Amount(Account().coins));
}

// Two levels in one match are shown as a single step to the last one, and a video offer beside
// them must not push out the goods.
TEST_F(Rewards, ALevelUpShowsAllThatItBrings)
{
    Start({.level = 13, .features = {"miniGame"}, .campaigns = {"videos"}});
    m_server.Access([](server::World& world) { // one match away from two levels
        server::Player& account = *world.players.Find(app::Driver::playerId);
        // Experience counts from the start of the current level. With the needs of levels 13 and
        // 14 added and one point taken off, a single point is enough to pass both and land on 15.
        account.xp = world.wallet.ExperienceOfLevel(13) + world.wallet.ExperienceOfLevel(14) - 1;
    });
    Join(plainTable);
    EndMatch(true, 30);
    m_game.Wait("LevelUp/Badge", "15");
    m_game.Run(1.4);
    m_game.Screenshot("level");
    m_game.Wait("LevelUp/Watch"); // the offer of a video leaves the rest in sight
    m_game.Screenshot("offer");
    EXPECT_TRUE(m_game.IsVisible("LevelUp/Goods"));
}

// The popup with the deck has to open over the results, whose buttons stay behind it, rather than
// wait for the lobby.
TEST_F(Rewards, TheDeckOfANewLevelIsOpenedAfterTheResults)
{
    Start({.level = 11});
    WinNextLevel();
    m_game.Wait("NewDeckOpeningPopup");
    EXPECT_TRUE(m_game.IsVisible("Results/Controls"));
}

// Goes through the whole opening of the deck and then checks that the results haven't kept an
// empty place in their strip and that the tip still comes with the rematch.
TEST_F(Rewards, ADeckOfANewLevelLeavesTheTipBesideTheRematch)
{
    Start({.level = 11, .campaigns = {"table-tip"}});
    WinNextLevel();
    m_game.Click("NewDeckOpeningPopup/Open/Button");
    m_game.Click("NewDeckOpeningPopup/Continue/Button");
    m_game.Click("CardDeckSelectionPopup/CloseButton");
    EXPECT_FALSE(m_game.IsVisible("Strip/AdHocMissions")) << "an empty place";
    m_game.Click("Controls/Rematch");
    // The rematch has to be asked for, answered and loaded first, hence the wide limit of 60
    // seconds.
    m_game.WaitGone("Results", 60);
    m_game.Wait("TableTip");
}

// The results are left through an offer before the deck was shown. It must then stay away from the
// cards and appear on the next visit to the lobby.
TEST_F(Rewards, TheDeckOfANewLevelIsThereAlsoIfAnOfferedTableEndsTheResults)
{
    Start({.level = 11, .campaigns = {"variant-room"}});
    WinNextLevel();
    // Runs the action of the zone directly, which ends the results at a moment that the test
    // controls.
    IMSController::Instance()->ExecuteAction(IMSController::Instance()->FindIZoneById("oklahoma-tables"), 0);
    m_game.WaitGone("Results");
    m_game.Wait("Table/Player");
    // Long enough for a deck popup that was only delayed to show up over the new match.
    m_game.Run(8);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
    Quit();
    BackToLobby();
    m_game.Wait("NewDeckOpeningPopup");
}

// Leaving the results through a sign-in restarts the way to the lobby. The goods of the match were
// granted on the server and told in its final message, so the balances must agree afterwards.
TEST_F(Rewards, ASignInAtTheResultsHasToldTheGoodsOfTheMatch)
{
    Start({.testAccounts = true});
    Join(plainTable);
    const Json gems = Json::Parse(R"([{"gTe": "G", "quy": 10}])");
    // The grant and the edited message below belong together: the first changes the account, the
    // second makes the client hear of the same ten gems. With only one of them the final
    // comparison would fail.
    m_server.Grant(app::Driver::playerId, gems);
    m_server.Inject(
        {.where = ">C5", .change = [&](const std::string& text) {
             auto message = server::Message::Read(text).value();
             // "H4sI" is how gzip data begins in Base64, which picks out the packed field among
             // the plain ones. That field is unpacked, extended by the goods and packed again,
             // while the others pass unchanged.
             for (server::Message::Field& field : message.fields)
                 if (field.text.starts_with("H4sI"))
                     field.text = server::messages::Packed(
                         Json::Parse(engine::data::Gunzip(engine::data::FromBase64(field.text).value()))
                             .Set("rGs", gems));
             return message.Write();
         }});
    EndMatch();
    // Built by hand with nothing but the action, since only the sign-in that it starts matters
    // here.
    const auto banner = std::make_shared<IMSInteractionZone>();
    banner->action.id = marketing::Action::FbConnect;
    IMSController::Instance()->ExecuteAction(banner, 0);
    m_game.WaitGone("Results");
    WaitForLobby();
    m_game.Run(1);
    ExpectBalancesOfServer();
}

// Follows a level-up with a video offer into the next phase, and checks that a double tap passes
// the level-up but not what comes after it.
TEST_F(Rewards, ALevelUpMayOfferAVideo)
{
    Start({.level = 1, .coins = 1000});
    const Owner feature;
    // The phase stores its callback and doesn't call it, so the sequence stands still there until
    // the test calls it. This makes a tap that goes too far visible.
    std::vector<Callback<>> playing; // the phase that follows
    EndOfMatch::Planning.Add(&feature, [&](EndOfMatch::Plan& plan) {
        plan.phases[EndOfMatch::Position::AdHocMissions] = {
            .play = {&feature, [&](const Callback<>& done) { playing.push_back(done); }}};
    });
    WinNextLevel();
    const auto zone = std::make_shared<IMSInteractionZone>();
    zone->location = "V3";
    IMSController::Instance()->AddBannerByLocation(zone);
    m_game.Wait("LevelUp/Watch");
    m_game.Screenshot("offer");
    m_game.Click("LevelUp/Watch");
    m_game.Click("StandInAd/[Get the bonus]");
    m_game.Click("GeneralBonusPopup/Collect");
    // The first tap closes the level-up and the second lands when the next phase may have begun.
    // That second one must have no effect.
    m_game.DoubleClick("LevelUp/[Click to go on]");
    m_game.WaitUntil([&] { return !playing.empty(); }, "the next phase");
    m_game.Run(3);
    EXPECT_FALSE(m_game.CanClick("Controls/Lobby")) << "the second tap went on past the phase";
    EXPECT_TRUE(m_game.CanClick("Results/SkipButton"));
    // Reports the held phase as done. Until then control can't return, and WaitForControl would
    // run out of time.
    playing.front()();
    WaitForControl();
    // The parts are the starting 1,000, the net win of 100, the coins of level 2 and 1,000 for the
    // video.
    ExpectCoins(1000 + 100 + server::CoinsForLevel(2) + 1000);
}

struct Forfeit {
    const char* name;
    int table;
    int64_t win;  // the change of the balance when the opponent leaves
    int64_t loss; // and when the player's time runs out
};

class RewardsOfAForfeit : public Rewards, public testing::WithParamInterface<Forfeit> {};

// The player first wins because the opponent leaves, then loses the next match by never moving.
// Both amounts are checked in a row, so the second expectation contains the first.
TEST_P(RewardsOfAForfeit, GoToThePlayerWhoStays)
{
    const Forfeit& forfeit = GetParam();
    Start({.level = 30});
    // A second player without a game client, who speaks to the server by messages. The match is
    // told to wait for a person, and this one joins before the player does.
    server::WirePlayer other(m_server, {.level = 30});
    m_server.PrepareMatch({.firstMover = server::North, .waitsForPerson = true});
    other.Join(forfeit.table);
    Join(forfeit.table);
    m_player.WaitForTurn();
    other.Tell("C7");
    // The connection ends right after the quit message, so nothing could answer a rematch. This is
    // why that button must be dead below.
    other.Disconnect();
    WaitForControl();
    m_game.Wait("Outcome", "You won!", 0.1);
    m_game.Wait("Rival/Bubble", "I have to go now", 0.1);
    EXPECT_FALSE(m_game.CanClick("Controls/Rematch"));
    // Accounts start with 50,000 unless a test says otherwise. At the points table this expects
    // 51,125.
    ExpectCoins(50'000 + forfeit.win);
    m_game.Screenshot("opponent-left");

    // A new match at the same table, in which the player never moves.
    m_game.Click("Controls/NewMatch");
    m_game.WaitGone("Results");
    // The limit has to cover the player's full time to think, as no move ever ends this match.
    m_game.Wait("Results", 300);
    WaitForControl();
    m_game.Wait("Plate/Title", "Match over", 0.1);
    m_game.Screenshot("out-of-time");
    // Win and loss cancel out in the three rows, so 50,000 is expected again.
    ExpectCoins(50'000 + forfeit.win + forfeit.loss);
    BackToLobby();
    ExpectCoins(50'000 + forfeit.win + forfeit.loss);
}

// The opponent moves first here. In the first round it quits, in the second it stays silent until
// its time is up, and the player must be paid the same for both.
TEST_P(RewardsOfAForfeit, ReachTheLobbyAfterTheOpponentQuitsOrRunsOutOfTime)
{
    const Forfeit& forfeit = GetParam();
    Start({.level = 30});
    int64_t coins = 50'000;
    for (const bool quits : {true, false}) {
        SCOPED_TRACE(quits);
        server::WirePlayer other(m_server, {.level = 30});
        const server::MatchSetup setup{.firstMover = server::West, .waitsForPerson = true};
        m_server.PrepareMatch(setup);
        other.Join(forfeit.table);
        m_player.Join(forfeit.table, setup);
        // Lets the table settle before the quit, so that the opponent leaves a match that is under
        // way.
        m_game.Run(8);
        if (quits)
            other.Tell("C7");
        m_game.Wait("Results", 120);
        WaitForControl();
        m_game.Wait("Outcome", "You won!", 0.1);
        // The sum is raised inside the argument, so the expectation moves on with each round: at
        // the stars table 52,000 and then 54,000.
        ExpectCoins(coins += forfeit.win);
        BackToLobby();
        ExpectCoins(coins);
    }
}

// Leaving and running out of time cost the same. At the points table that is the buy-in plus 25
// points at 15 coins, 750 + 375 = 1,125. At the stars table no multiplier applies, so only the
// 2,000 change hands.
INSTANTIATE_TEST_SUITE_P(Rewards, RewardsOfAForfeit,
                         testing::Values(Forfeit{"Plain", plainTable, 100, -100},
                                         Forfeit{"Points", pointsTable, 750 + 375, -750 - 375},
                                         Forfeit{"Stars", starsTable, 2000, -2000}),
                         [](const auto& info) { return info.param.name; });

// No match ends in a tie, so the results are opened by hand.
TEST_F(Rewards, NoExperienceFliesAfterAQuit)
{
    Start();
    Join(plainTable);
    Quit();
    // The expectation stands inside the condition, so it is checked again each time the condition
    // is asked until the buttons come. On a failure the condition turns true and ends the wait
    // instead of repeating the message.
    m_game.WaitUntil(
        [this] {
            EXPECT_FALSE(m_game.IsVisible("CometOverlay"));
            return HasFailure() || m_game.CanClick("Controls/Lobby");
        },
        "the buttons of the results");
}

// Opens the results on the client for two tables, once as a tie won and once as a tie lost, which
// must share the headline.
TEST_F(Rewards, ATieHasItsOwnHeadline)
{
    Start();
    for (const auto& [table, endAs] : {std::pair(pointsTable, EndAs::TieWin), {starsTable, EndAs::TieLose}}) {
        Join(table);
        m_player.WaitForTurn();
        // The end is started by hand, so the test also saves the progress that the results compare
        // with and passes empty extra data.
        ModelManager::Instance()->SaveLastProgress();
        EndGameController::Instance()->InitializeEndGamePhases(endAs, EndGameExtraData());
        WaitForControl();
        m_game.Wait("Outcome", "Neck and neck", 0.1);
        m_game.Screenshot(std::to_string(table));
        // The tie existed only on the client. The match itself is still running and has to be quit
        // before the next one can be joined.
        MatchEnding::Instance()->SendQuitGameCommand();
        m_game.Run(1);
        BackToLobby();
    }
}

// One row plays as many matches as it has moments, with a skip at a different point of the
// sequence in each.
struct Skipping {
    const char* name;
    int table;
    bool win;
    std::vector<double> moments; // since the results appeared; one in each step of the sequence
};

class RewardsAfterASkip : public Rewards, public testing::WithParamInterface<Skipping> {};

// Each match is the rematch of the one before, and brings a level.
TEST_P(RewardsAfterASkip, AreThoseOfWatching)
{
    const Skipping& skipping = GetParam();
    int returns = 0;
    const engine::Owner listener;
    // Counts how often the sequence hands back control. A skip that also lets the interrupted
    // phase finish would make it two.
    EndOfMatch::ControlReturned.Add(&listener, [&] { ++returns; });
    Start({.level = 13, .coins = rich});
    Join(skipping.table);

    for (const double moment : skipping.moments) {
        SCOPED_TRACE(moment);
        // Repeated in each round because the match before has used up the level. A player at 13
        // reaches 14 after the first moment and 15 after the second.
        ApproachNextLevel();
        // Taken before the match ends, as the expectations below are about this level plus one.
        const int level = Account().level;
        EndMatch(skipping.win, 27);
        m_game.Run(moment);

        m_game.Press(m_game.PointOn("Results/SkipButton", 0.02));
        m_game.Release();
        // By the last moment of a row the level-up may be over already, so its badge is only
        // demanded after the earlier skips.
        if (moment < skipping.moments.back())
            m_game.Wait("LevelUp/Badge", std::to_string(level + 1), 4);
        m_game.WaitUntil([this] { return m_game.CanClick("Controls/Lobby"); }, "the buttons", 6);
        m_game.Run(1);

        // Reads the counter and sets it to zero in one step, so the next round starts fresh.
        EXPECT_EQ(std::exchange(returns, 0), 1);
        // The expected value is the account's own, so what this compares is the model and the
        // header with it.
        ExpectCoins(Account().coins);
        EXPECT_EQ(m_game.Text("Header/Level/Badge"), std::to_string(level + 1));
        int needed = 0;
        m_server.Access([&](server::World& world) { needed = world.wallet.ExperienceOfLevel(level + 1); });
        // The account's experience counts within the level it has just reached, so it is divided
        // by what that level needs. With 30 of 120, for example, the header would have to show 25
        // percent.
        EXPECT_EQ(m_game.Text("Header/Level/Percent"), wording::Percent(100.0 * Account().xp / needed));
        EXPECT_TRUE(m_game.IsVisible("Results/Score") && m_game.IsVisible("Results/Experience"));
        // Parts that belong to skipped phases must have been cleared, not left lying over the
        // finished results.
        EXPECT_FALSE(m_game.IsVisible("LevelUp") || m_game.IsVisible("StarsSummary") ||
                     m_game.IsVisible("SkipButton"));

        // Has to stand before the click: the rematch takes its first mover from here, and
        // WaitForTurn counts on the player moving first.
        m_server.PrepareMatch({.firstMover = server::North});
        m_game.Click("Controls/Rematch");
        m_game.WaitGone("Results");
        m_player.WaitForTurn();
    }
}

// The moments differ because the sequences do: a win at the stars table is probed up to 10 seconds
// in, a loss at the points table only up to 3.6. If the pace of a phase changes, its row needs new
// moments to hit the same steps.
INSTANTIATE_TEST_SUITE_P(
    Rewards, RewardsAfterASkip,
    testing::Values(Skipping{"PointsWin", pointsTable, true, {1.6, 2.3, 3.2, 4, 4.6, 5.1}},
                    Skipping{"PointsLoss", pointsTable, false, {1.6, 2.7, 3.6}},
                    Skipping{"StarsWin", starsTable, true, {1.6, 2.5, 4.5, 6.8, 8.2, 10}},
                    Skipping{"StarsLoss", starsTable, false, {3, 5.2, 6.5}}),
    [](const auto& info) { return info.param.name; });

// Follows the request, the answer and the new match, and looks for leftovers of the old one: its
// deadwood at the start and its speech bubbles at the end.
TEST_F(Rewards, ARematchIsAskedForAndPlayedToItsEnd)
{
    Start();
    Join(plainTable);
    EndMatch(true, 30);
    WaitForControl();
    m_game.Click("Controls/Rematch");
    m_game.Wait("Own/Bubble", "Let's play again");
    m_game.Wait("Rival/Bubble", "Let me think*");
    m_game.Screenshot("asking");
    m_game.Wait("Rival/Bubble", "OK!");
    EXPECT_FALSE(m_game.CanClick("Controls/Lobby") || m_game.CanClick("Controls/NewMatch"));
    m_game.WaitGone("Results");
    m_game.Wait("Player/Deadwood/Points");
    // Kept from the first moment at which the number is visible. If it still belonged to the old
    // match, it would change by the time of the first turn.
    const std::string deadwood = m_game.Text("Player/Deadwood/Points");
    m_player.WaitForTurn();
    EXPECT_EQ(m_game.Text("Player/Deadwood/Points"), deadwood) << "it was that of the last match";

    m_player.PlayMatch();
    WaitForControl();
    EXPECT_FALSE(m_game.IsVisible("Bubble")) << "the answers belong to the match before";
    // PlayMatch may end either way, so the expectation follows the winner: 50,200 after a second
    // win and 50,000 after a loss.
    ExpectCoins(50'100 + (m_player.Match().winner == m_player.OwnSeat() ? 100 : -100));
}

// Closing the store by hand brings up an offer, which the first part shows. When the rematch
// closes the store, the offer must not come, as it would lie over the cards.
TEST_F(Rewards, ARematchClosesTheStoreWithoutTheOfferThatFollowsIt)
{
    Start({.campaigns = {"gem-swap"}});
    Join(plainTable);
    EndMatch(true, 30);
    WaitForControl();
    m_game.Click("Results/CoinBox/BuyCoins");
    m_game.Click("IMSCashierPopup/CloseButton");
    m_game.Click("GemSwap/closeBtn");

    m_game.Click("Controls/Rematch");
    m_game.Run(0.5);
    // Opened half a second after the request, so the store is on screen when the opponent agrees.
    IMSCashierPopup::Open(AddMode::ShowAndRemove); // for an answer that comes late
    m_game.Wait("IMSCashierPopup/CloseButton");
    m_game.WaitGone("Results");
    m_player.WaitForTurn();
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
}

// Here the store isn't on top: a failed purchase has put its message over it. Both must be gone
// when the rematch begins.
TEST_F(Rewards, ARematchAlsoClosesTheStoreBehindAFailedPurchase)
{
    Start({.campaigns = {"gem-swap"}});
    Join(plainTable);
    EndMatch(true, 30);
    WaitForControl();
    m_game.Click("Controls/Rematch");
    m_game.Run(0.5);
    IMSCashierPopup::Open(AddMode::ShowAndRemove);
    m_game.Click("CashierItem2/Button");
    m_game.Click("TestStoreDialog/Cancel");
    m_game.Wait("PurchaseFailedPopup", "Not bought");
    m_game.WaitGone("Results");
    m_game.Run(1);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
}

// First the opponent declines, then the player does so by leaving. The second part also checks
// that an early request isn't lost but shown when the results are done.
TEST_F(Rewards, EitherSideMayDeclineARematch)
{
    Start();
    Join(plainTable, {.botAcceptsRematch = false});
    EndMatch(false, 30);
    WaitForControl();
    m_game.Click("Controls/Rematch");
    m_game.Wait("Rival/Bubble", "I have to go now");
    EXPECT_FALSE(m_game.CanClick("Controls/Rematch"));
    EXPECT_TRUE(m_game.CanClick("Controls/NewMatch"));
    BackToLobby();

    // The other player asks while the summary still plays.
    server::WirePlayer other(m_server);
    m_server.PrepareMatch({.firstMover = server::North, .waitsForPerson = true});
    other.Join(plainTable);
    Join(plainTable);
    EndMatch(true, 30);
    // Sent while the sequence is running. The bubble must be absent two seconds later and present
    // as soon as control returns.
    other.Tell("CE", "1,0");
    m_game.Run(2);
    EXPECT_FALSE(m_game.IsVisible("Bubble"));
    WaitForControl();
    m_game.Wait("Rival/Bubble", "Let's play again", 0.1);
    BackToLobby();
    // Going back to the lobby counts as an answer, and the other side must hear it within a second
    // instead of being left waiting.
    EXPECT_EQ(other.Await("CE", 1s), "CE{0,N,0}");
    // The loss of the first match and the win of the second cancel out: 49,900 and then 50,000
    // again.
    ExpectCoins(50'000);
}

TEST_F(Rewards, TheButtonsNameTheirPriceAndTheKeysPressThem)
{
    Start({.coins = rich});
    Join(starsTable);
    EndMatch(true, 27);
    m_game.Run(2);
    // Pressed while the sequence still plays, when it must not lead to the lobby: the results have
    // to be there for the buttons checked next.
    m_game.Key(Key::Back);
    WaitForControl();
    m_game.Wait("Controls/NewMatch/Caption", "New match for 2,000", 1);
    m_game.Wait("Controls/Rematch/Caption", "Rematch for 2,000", 1);
    m_game.Screenshot("price");
    m_server.PrepareMatch({.firstMover = server::North});
    // Enter stands for a new match and not for the rematch, which the popup of the search proves.
    m_game.Key(Key::Enter);
    m_game.Wait("SearchingForPlayerPopup");
    m_game.WaitGone("SearchingForPlayerPopup");
    m_player.WaitForTurn();

    EndMatch(true, 27);
    WaitForControl();
    m_game.Key(Key::Back);
    WaitForLobby();
}

// The captions have to change without a new visit to the results, both when a voucher arrives and
// when it expires.
TEST_F(Rewards, TheButtonsFollowTheVouchersWhileTheResultsAreOpen)
{
    Start();
    Join(plainTable);
    EndMatch(true, 30);
    WaitForControl();
    // Adds a voucher for this table's price of 100 that lasts 60 seconds, and checks that the
    // caption prefers it to coins. It is credited on the client alone, which is enough for a test
    // of captions.
    const auto add = [this] {
        Balances::AddGoods(*ModelParser::ParseGoodsList(
            Json::Parse(R"([{"gTe": "V", "vTe": "C", "vae": 100, "quy": 1, "tLt": 60}])")));
        m_game.Wait("Controls/Rematch/Caption", "Rematch for a voucher", 1);
    };
    add();
    // Two seconds more than the voucher lasts, so the caption has to return to coins by itself
    // while the game runs.
    m_game.Wait("Controls/Rematch/Caption", "Rematch for 100", 62);
    add();
    // The same expiry again, but with the time jumped over instead of played, after which one
    // second must be enough to correct the caption.
    m_game.Skip(62);
    m_game.Wait("Controls/Rematch/Caption", "Rematch for 100", 1);
}

TEST_F(Rewards, ARematchWithoutTheCoinsLocksNothing)
{
    // A loss of 100 leaves 50, half of what the rematch costs.
    Start({.coins = 150});
    Join(plainTable);
    EndMatch(false, 30);
    WaitForControl();
    m_game.Click("Controls/Rematch");
    m_game.Run(2);
    EXPECT_FALSE(m_game.IsVisible("Bubble"));
    // Whatever was opened for the missing coins is closed here without naming it. The buttons must
    // work again afterwards, since no request was made.
    PopupManager::Instance()->RemoveAllPopups();
    m_game.Run(1);
    EXPECT_TRUE(m_game.CanClick("Controls/Rematch") && m_game.CanClick("Controls/Lobby"));
    ExpectCoins(50);
}

TEST_F(Rewards, TheFirstWinAtAStarsTableIsExplainedOnce)
{
    // Doesn't wait for the lobby as the helpers do, because the record has to be erased before the
    // player gets there.
    m_game.Start({.isTester = true});
    m_server.Change(app::Driver::playerId,
                    [](server::Player& account) { account.records.erase("clientCache"); });
    WaitForLobby();
    Join(starsTable);
    EndMatch(true, 12);
    // The three steps of the explanation come one after another, and none of them may be skipped
    // with the button.
    for (const std::string step : {"Result", "Bar", "Prize"}) {
        m_game.Wait("StarsEndGameFTUE/" + step);
        m_game.Run(1);
        m_game.Screenshot(step);
        EXPECT_FALSE(m_game.IsVisible("SkipButton"));
    }
    m_game.WaitGone("StarsEndGameFTUE");
    // A gap of 12 multiplies 2,000 by 1.5, which adds 3,000 to 50,000.
    ExpectCoins(53'000);
    EXPECT_EQ(Account().records["clientCache"]["sFt"].Int(), 1);

    EXPECT_FALSE(m_game.IsVisible("StarsSummary"));
    // Opened by hand, since the sequence leaves it out after the explanation. The counter must
    // show the gap of 12.
    engine::FindFirst<ModularEndGameOverlay>()->ShowStars();
    m_game.Wait("StarsSummary/Counter", "12");
    m_game.WaitGone("StarsSummary");
}

// A feature may add a row to the summary and a phase to the sequence. Skipping while that phase
// waits must neither start it again nor pass it by.
TEST_F(Rewards, FeaturesAddRowsAndPhasesThatRunOnce)
{
    const engine::Owner feature;
    std::vector<Callback<>> claims;
    EndOfMatch::Planning.Add(&feature, [&](EndOfMatch::Plan& plan) {
        plan.rows.push_back({.icon = ui::Theme::GetSprite("goods/dice"), .count = [] { return 12; }});
        plan.phases[EndOfMatch::Position::AdHocMissions] = {
            .play = {&feature, [&](Callback<> done) { claims.push_back(done); }}};
    });
    Start();
    Join(plainTable);
    EndMatch(true, 30);
    m_game.Wait("AwardingSummary/Rows", "×12");
    m_game.Screenshot("row");
    m_game.WaitUntil([&] { return !claims.empty(); }, "the feature's phase");
    m_game.Click("Results/SkipButton");
    m_game.Run(2);
    EXPECT_FALSE(m_game.IsVisible("Controls"));
    // An assertion that ends the test on failure, because the next line calls the first entry and
    // would read past an empty list.
    ASSERT_EQ(claims.size(), 1U);
    claims[0]();
    WaitForControl();
}

// --- bonuses

TEST_F(Rewards, TheDailyBonusGrowsOverAStreakAndThenStartsAgain)
{
    Start({.coins = rich});
    // Five days make a full streak, and the sixth entry expects the first day again. The asterisks
    // leave room for a sign in front and for the separator of thousands, so "*1*000" matches
    // 1,000.
    const std::pair<const char*, const char*> days[] = {
        {"1 day in a row", "*500"},    {"2 days in a row", "*1*000"}, {"3 days in a row", "*1*500"},
        {"4 days in a row", "*2*500"}, {"5 days in a row", "*5*000"}, {"1 day in a row", "*500"}};
    for (const auto& [streak, coins] : days) {
        const int64_t before = Account().coins;
        // One day is enough for the pictures; the third shows a streak with days on both sides of
        // it.
        const bool isPictured = streak[0] == '3';
        // Coming back may have opened the popup by itself, in which case there is nothing to
        // click.
        if (!m_game.IsVisible("DailyBonusPopup"))
            m_game.Click("Bonuses/DailyBonus/Collect");
        m_game.Run(1.2);
        if (isPictured)
            m_game.Screenshot("streak");
        m_game.Click("DailyBonusPopup/Collect");
        m_game.Wait("DailyBonusPopup/Prize/Day", streak);
        m_game.Wait("DailyBonusPopup/Prize/Day/Amount", coins);
        m_game.Run(2.9);
        // The account has been paid by now, but the header must wait for the coins to arrive.
        // Changing it at once would spoil the count.
        EXPECT_EQ(m_game.Text("Header/CoinBox/CoinsText"), wording::Amount(before)) << "they still fly";
        if (isPictured)
            m_game.Screenshot("prize");
        m_game.Wait("DailyBonusPopup/InviteFriends");
        EXPECT_GT(Account().coins, before);
        ExpectCoins(Account().coins);
        m_game.Run(0.6);
        if (isPictured)
            m_game.Screenshot("collected");
        m_game.Click("DailyBonusPopup/CloseButton");
        m_game.Wait("Bonuses/HourlyBonus");

        // More than a day, so the next bonus is due, and still early enough to continue the
        // streak.
        ComeBackAfter(25 * 3600);
    }
}

TEST_F(Rewards, TheDailyBonusTellsItsGoods)
{
    Start();
    // Edits the real answer instead of replacing it, so the coins and the state of the streak stay
    // valid. The inner object is copied, extended and set back, then the same is done one level
    // further out.
    m_server.Inject({.where = "/api/claimBonus", .change = [](const std::string& honest) {
                         Json answer = Json::Parse(honest);
                         Json claim = answer["claimBonus"];
                         const Json goods = Json::Parse(R"([{"gTe": "G", "quy": 5}])");
                         claim.Set("bAd", Json(claim["bAd"]).Set("rGs", goods));
                         return answer.Set("claimBonus", claim).Write();
                     }});
    m_game.Click("Bonuses/DailyBonus/Collect");
    m_game.Click("DailyBonusPopup/Collect");
    m_game.Wait("DailyBonusPopup/Prize/Total/Amount", "*×5");
}

// The popup promises a fourth day, but the claim reaches the server after midnight. Whether the
// button was pressed shortly before or after, the player must be shown the first day that was
// really paid.
TEST_F(Rewards, AStreakEndsAtMidnightWhileItsPopupIsOpen)
{
    Start();
    constexpr int64_t day = 24 * 3600;
    for (const bool isPressedInTime : {false, true}) {
        SCOPED_TRACE(isPressedInTime);
        // Whole days are counted by integer division and one is added. With 90,000 seconds this
        // gives 1 + 1 = 2 days, so 172,800. It is computed anew in each round, as the clock has
        // moved on.
        const int64_t midnight = (Clock::UnixSeconds() / day + 1) * day;
        // Puts the player on day four of a streak whose bonus has been due since the start of
        // today and is lost at midnight.
        ChangeRecord("bonuses", [&](server::Json& record) {
            record.Set("nextDay", 4).Set("nextDaily", midnight - day).Remove("lastDaily").Remove("used");
        });
        ComeBackAfter(double(midnight - Clock::UnixSeconds()) - 30);
        if (!m_game.IsVisible("DailyBonusPopup"))
            m_game.Click("Bonuses/DailyBonus/Collect");
        m_game.Wait("DailyBonusPopup/Collect");
        // From about 30 seconds before midnight on to 2 seconds before it, or to 10 seconds after
        // it.
        m_game.Run(double(midnight - Clock::UnixSeconds()) + (isPressedInTime ? -2 : 10));
        // With a press 2 seconds before midnight, a delay of 5 seconds puts the claim about 3
        // seconds past it.
        m_server.Inject({.where = "/api/claimBonus", .delay = isPressedInTime ? 5s : 0s});
        Save(isPressedInTime ? "last-day" : "first-day", 0);
        m_game.Click("DailyBonusPopup/Collect");
        m_game.Wait("DailyBonusPopup/Prize/Day", "1 day in a row");
        m_game.Wait("DailyBonusPopup/Prize/Day/Amount", "*500");
        m_game.Wait("DailyBonusPopup/InviteFriends");
        Save(isPressedInTime ? "late" : "collected");
        m_game.Click("DailyBonusPopup/CloseButton");
    }
}

TEST_F(Rewards, ABonusThatWasCollectedElsewhereChangesNothing)
{
    Start();
    const int64_t tomorrow = Clock::UnixSeconds() + 24 * 3600;
    // Only the server learns that the bonus is gone. The client still offers it, as it would if
    // another device had collected it.
    m_server.Change(app::Driver::playerId,
                    [&](server::Player& account) { account.records["bonuses"].Set("nextDaily", tomorrow); });
    m_game.Click("Bonuses/DailyBonus/Collect");
    m_game.Run(1);
    m_game.Click("DailyBonusPopup/Collect");
    m_game.Wait("MessagePopup", "This bonus can't be collected now.");
    m_game.Key(Key::Back);
    // Back closes the message, and the daily popup must go as well because its bonus no longer
    // exists.
    m_game.WaitUntil([] { return !PopupManager::Instance()->IsPopupShown(); }, "the end of all popups");
    ExpectCoins(50'000);
}

TEST_F(Rewards, ABonusIsNotLostWhenANetworkAnswersInPlaceOfTheServer)
{
    Start();
    m_game.Click("Bonuses/DailyBonus/Collect");
    m_game.Run(1);
    // A claim is tried three times before the player is told, so three bad answers use up exactly
    // the first click.
    m_server.Inject({.where = "/api/claimBonus", .times = 3, .status = 404});
    m_game.Click("DailyBonusPopup/Collect");
    m_game.Wait("MessagePopup", "The server did not answer*");
    m_game.Key(Key::Back);
    // The bonus must still be on offer: a 404 says nothing about whether it was collected.
    m_game.Click("Bonuses/DailyBonus/Collect");
    m_game.Run(1);
    m_game.Click("DailyBonusPopup/Collect");
    m_game.Wait("DailyBonusPopup/Prize/Day/Amount", "*500");
}

// Three claims are under way at once, and the first is answered last. Each callback must get the
// answer to its own claim, whatever the order of arrival.
TEST_F(Rewards, ClaimsThatOverlapGetTheirOwnAnswers)
{
    Start();
    std::vector<int64_t> answers;
    const auto claim = [&](BonusTypes type) {
        // A refusal is recorded as -1, which can't be confused with a bonus that brings no coins.
        BonusController::Instance()->ClaimQuietly({.type = type}, Unowned([&](const BonusOutcome& awarded) {
                                                      answers.push_back(
                                                          awarded ? (*awarded)->goodsList->CoinsValue() : -1);
                                                  }));
    };
    m_server.Inject({.where = "/api/claimBonus", .delay = 2s});
    claim(BonusTypes::RateUs);
    m_game.Run(0.5);
    claim(BonusTypes::Hourly);
    m_game.Run(0.5);
    claim(BonusTypes::Hourly);
    m_game.Run(3);
    // In order of arrival: the first hourly claim gets 500, the second is refused because the hour
    // isn't over, and the delayed first claim brings 2,500. Together they make the 53,000 below.
    EXPECT_EQ(answers, (std::vector<int64_t>{500, -1, 2500}));
    ExpectCoins(53'000);
}

// Covers the whole life of a code: too short, accepted in mixed case, used before, wrong, and
// finally locked out.
TEST_F(Rewards, ACodePaysOnceAndWrongOnesLockThePopup)
{
    Start();
    OpenCodePopup();
    m_game.Type("summ");
    m_game.Run(0.1);
    EXPECT_FALSE(m_game.CanClick("RedeemCodePopup/Redeem"));
    Redeem("IT");
    m_game.Wait("RummyRedeemCodeBonusPopup", "*2*500");
    m_game.Run(1);
    m_game.Screenshot("accepted");
    m_game.WaitGone("RummyRedeemCodeBonusPopup");
    ExpectCoins(52'500);
    EXPECT_EQ(RummyModelManager::Instance()->user->GetGemBalance(), 75);

    OpenCodePopup();
    Redeem("summit");
    m_game.Wait("RedeemCodePopup/Status", "You have used this code. What it brings is yours.");
    // Servers refuse with different numbers.
    m_server.Inject({.where = "/api/claimBonus", .reply = R"({"claimBonus":{"sts":"F","eNr":5}})"});
    for (int i = 0; i < 3; ++i) {
        Redeem("wrong");
        m_game.Wait("RedeemCodePopup/Status", "There is no such code. Please check it.");
    }
    m_game.Screenshot("wrong");
    // The fourth wrong code in this popup is the one that locks it.
    Redeem("wrong");
    m_game.Wait("RedeemCodePopup/Code", "Later");
    m_game.Click("RedeemCodePopup/CloseButton");
    m_game.WaitGone("RedeemCodePopup");
    OpenCodePopup();
    // Closing the popup must not lift the lock, so the text has to be there as soon as it opens
    // again.
    m_game.Wait("RedeemCodePopup/Status", "You have entered too many*", 0.1);
    ExpectCoins(52'500);
}

// An empty answer isn't a verdict. Five failures in a row must neither lock the popup nor be
// called a wrong code, and the typed text must stay for the next click.
TEST_F(Rewards, ACodeWithoutAnAnswerIsNotCalledWrong)
{
    Start();
    OpenCodePopup();
    m_game.Type("marrowfell");
    m_game.IgnoreErrors("Response 'claimBonus' is empty");
    // Fifteen empty answers for five clicks, as a claim is tried three times. The sixth click
    // reaches the real server and pays 10,000.
    m_server.Inject({.where = "/api/claimBonus", .times = 15, .reply = "{}"});
    for (int i = 0; i < 5; ++i) {
        m_game.Click("RedeemCodePopup/Redeem");
        m_game.Wait("RedeemCodePopup/Status", "The server did not answer*");
    }
    m_game.Click("RedeemCodePopup/Redeem");
    m_game.Wait("RummyRedeemCodeBonusPopup");
    m_game.WaitGone("RummyRedeemCodeBonusPopup");
    ExpectCoins(60'000);
}

// The claim outlives the popup that made it: with an answer after 3 seconds, the coins must be in
// the header although nobody waits for them.
TEST_F(Rewards, CoinsArriveAlsoWhenThePopupIsClosedBeforeTheAnswer)
{
    Start({.coins = rich});
    m_server.Inject({.where = "/api/claimBonus", .delay = 3s});
    OpenCodePopup();
    Redeem("marrowfell");
    m_game.Click("RedeemCodePopup/CloseButton");
    m_game.Run(4);
    ExpectCoins(rich + 10'000);
}

TEST_F(Rewards, ALinkBringsItsBonusAndAFriendTheInviteBonus)
{
    Start({.link = "marrowfell://open?bc=marrowfell"});
    m_game.Wait("GeneralBonusPopup", "This is yours:");
    m_game.Run(1);
    m_game.Screenshot("link");
    m_game.Key(Key::Back); // collects, as the only button does
    m_game.WaitGone("GeneralBonusPopup");
    ExpectCoins(60'000);

    server::WireClient joined(m_server);
    // A new device means a new player, who names this player as the referrer.
    joined.SignIn(Json::Object({{"dId", "a friend's phone"}}));
    const Json referral =
        Json::Object({{"bTe", 25}, {"iCe", RummyModelManager::Instance()->user->GetReferralCode()}});
    EXPECT_EQ(joined.Ask("/api/claimBonus", referral)["bAd"]["cGs"].Long(), 5000);
    // The same request again brings no award, so repeating it can't earn more for either side.
    EXPECT_FALSE(joined.Ask("/api/claimBonus", referral)["bAd"]) << "a player has one referrer";

    // The inviter hears of the friend only at a new start. The bonus for it is 10,000, which lifts
    // 60,000 to 70,000.
    m_game.Restart();
    m_game.Wait("ReferRedeemBonusPopup", "Your friend has joined the game.");
    m_game.Run(1.5);
    m_game.Screenshot("invite");
    m_game.Click("ReferRedeemBonusPopup/[Collect]");
    m_game.WaitGone("ReferRedeemBonusPopup");
    ExpectCoins(70'000);
}

// One code comes from the link at the start, the other from a push message during play. Both must
// be credited at once but leave the table uncovered.
TEST_F(Rewards, ALinkThatIsFollowedDuringAMatchPaysAtOnceAndIsToldInTheLobby)
{
    Start({.coins = 1000});
    Join(plainTable);
    // Set on the running setup, so it takes effect with the restart on the next line.
    m_game.CurrentSetup().link = "marrowfell://open?bc=summit";
    m_game.Restart(Exit::Kill);
    m_game.Wait("Table/Player");
    engine::device::Push::Instance()->Opened.Raise({"A gift", "marrowfell://open?bc=marrowfell"});
    // One gift alone can't reach this: 1,000 and the larger gift of 10,000 make 11,000. With 2,500
    // more the limit is passed, even after the buy-in.
    m_game.WaitUntil([this] { return Account().coins > 12'500; }, "both gifts");
    m_game.Run(1);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());

    EndMatch(true, 30);
    BackToLobby();
    m_game.Wait("GeneralBonusPopup");
}

// The gift may be credited between the loading of the balance and the return to the table. The
// results must count from a balance that includes it.
TEST_F(Rewards, AGiftThatArrivesOnTheWayBackToATableCountsInTheResults)
{
    Start();
    m_server.SetDistances({}); // It answers before the table is loaded, as the player's own server does.
    Join(plainTable);
    m_game.CurrentSetup().link = "marrowfell://open?bc=summit";
    m_game.Restart(Exit::Kill);
    m_player.WaitForTurn();
    EndMatch(true, 30);
    WaitForControl();
    EXPECT_EQ(m_game.Text("Header/CoinBox/CoinsText"), wording::Amount(Account().coins));
}

// No session takes a claim until then. A refresh brings no gifts of its own.
TEST_F(Rewards, ALinkThatIsFollowedDuringALoginPaysAfterIt)
{
    Start();
    // Two slow logins, one for each round below.
    m_server.Inject({.where = "/api/login", .times = 2, .delay = 3s});
    int coins = 50'000;
    for (const auto& [isRefresh, code, gift] :
         {std::tuple(false, "marrowfell", 10'000), {true, "summit", 2500}}) {
        LoginRoad::Instance()->ContinueLogin(isRefresh);
        // One second into a login that takes at least three, so the link is certain to arrive
        // before there is a session.
        m_game.Run(1);
        engine::device::Push::Instance()->Opened.Raise(
            {"A gift", std::string("marrowfell://open?bc=") + code});
        m_game.Wait("GeneralBonusPopup");
        m_game.WaitGone("GeneralBonusPopup");
        // The gifts add up over the rounds: 60,000 and then 62,500.
        ExpectCoins(coins += gift);
    }
}

// The claim meets a session that has ended. It must survive the reconnect and be paid once,
// without the player following the link again.
TEST_F(Rewards, ALinkThatIsFollowedAfterAnotherDeviceHasTakenOverPaysAfterTheNextLogin)
{
    Start();
    m_server.EndSessions();
    engine::device::Push::Instance()->Opened.Raise({"A gift", "marrowfell://open?bc=marrowfell"});
    m_game.Click("DisconnectPopup/[Reconnect]");
    m_game.Wait("GeneralBonusPopup");
    m_game.WaitGone("GeneralBonusPopup");
    ExpectCoins(60'000);
}

TEST_F(Rewards, ACodeThatTheServerHasNotJudgedWaitsForItsOwnPlayer)
{
    Start();
    const int other = m_server.CreateAccount("another device", {.level = 5, .coins = 700, .ginGames = 30});
    // Swaps the identities of the two accounts, so the same device signs in as the other player. A
    // second call swaps them back.
    const auto changePlayer = [&] {
        m_server.Access([&](server::World& world) {
            std::swap(world.players.Find(other)->identities,
                      world.players.Find(app::Driver::playerId)->identities);
        });
        LoginRoad::Instance()->ContinueLogin();
        m_game.Run(15);
    };
    m_game.IgnoreErrors("");
    m_server.Inject({.where = "/api/claimBonus", .times = 99, .status = 503});
    engine::device::Push::Instance()->Opened.Raise({"A gift", "marrowfell://open?bc=marrowfell"});
    m_game.Run(30);
    // The server must work again before the player changes, or the unchanged balance of the other
    // account would prove nothing.
    m_server.ClearFaults();
    changePlayer();
    // The waiting code belongs to the first player. Paying it here would bring the other account
    // to 10,700.
    EXPECT_EQ(m_server.Account(other).coins, 700);
    changePlayer();
    EXPECT_EQ(Account().coins, 60'000);
}

// The first match begins by itself, before the popup of the gift can open.
TEST_F(Rewards, TheResultsLeaveOutAGiftThatWaitsForTheLobby)
{
    const std::string code = server::ReferralCode(m_server.CreateAccount("a friend"));
    m_game.Start({.isNew = true, .link = "marrowfell://open?iNTn=" + code});
    m_game.Click("SignIn/Guest");
    m_game.Wait("TableView", 60);
    m_game.Run(8);
    // A new player has an id that only the model knows. The right to end a match at once is given
    // now because the account didn't exist before the sign-in.
    m_server.Change(RummyModelManager::Instance()->user->userId,
                    [](server::Player& account) { account.isTester = true; });
    EndMatch(true, 30);
    // The header goes from 24,900, which is 25,000 less the buy-in, to 25,100 with the win. The
    // friend's 5,000 must not show until the popup in the lobby is collected, which makes 30,100.
    m_game.Wait("Header/CoinBox/CoinsText", "24,900");
    WaitForControl();
    EXPECT_EQ(m_game.Text("Header/CoinBox/CoinsText"), "25,100");
    BackToLobby();
    m_game.Click("ReferRedeemBonusPopup/Collect");
    m_game.Wait("Header/CoinBox/CoinsText", "30,100");
}

TEST_F(Rewards, TheVideoAfterTheDailyBonusIsOfferedUntilItIsShown)
{
    Start({.campaigns = {"videos"}});
    // A cast to a reference throws if the service is another one, so the test stops here rather
    // than show real ads.
    auto& ads = dynamic_cast<engine::device::StandIn&>(*engine::device::Ads::Instance());
    ads.condition = engine::device::StandIn::Condition::Failing;
    m_game.IgnoreErrors("AppLovin");
    m_game.IgnoreErrors("video");
    m_game.Click("DailyBonus/Collect");
    m_game.Click("DailyBonusPopup/Collect");
    // A video that fails must leave the offer in place, which the second round proves by clicking
    // it again.
    for (int attempt = 0; attempt < 2; ++attempt) {
        m_game.Click("Streak/Video/Watch");
        m_game.Click("MessagePopup/OK");
        m_game.WaitGone("MessagePopup");
    }
    ads.condition = engine::device::StandIn::Condition::Working;
    m_game.Run(65); // until the next one has been loaded
    m_game.Click("Streak/Video/Watch");
    m_game.Click("StandInAd/[Get the bonus]");
    m_game.Wait("GeneralBonusPopup");
    EXPECT_FALSE(m_game.IsVisible("DailyBonusPopup"));
}

// A second video can't be started while none is loaded, but once it is, it must pay in full
// although the first answer took 12 seconds.
TEST_F(Rewards, EachVideoPaysAlsoIfTheAnswersAreLate)
{
    Start({.campaigns = {"videos"}});
    const int64_t before = Account().coins;
    m_server.Inject({.where = "/api/claimBonus", .delay = 12s});
    const auto watch = [this] {
        m_game.Click("Videos/FreeCoins");
        m_game.Click("StandInAd/[Get the bonus]");
    };
    watch();
    m_game.Click("Videos/FreeCoins");
    m_game.Wait("MessagePopup", "No video is ready*");
    m_game.Click("MessagePopup/OK");
    m_game.Click("GeneralBonusPopup/Collect");
    const int64_t prize = Account().coins - before;
    EXPECT_GT(prize, 0);
    watch();
    m_game.Click("GeneralBonusPopup/Collect");
    // Compared with the first prize instead of a fixed sum, so the amount may change while the
    // rule that both pay stays tested.
    EXPECT_EQ(Account().coins, before + 2 * prize);
}

// The player claims a bonus and goes to a table before the answer. The coins must arrive during
// play, and the popup only after the return to the lobby.
TEST_F(Rewards, ABonusThatComesLateDoesNotCoverTheCards)
{
    Start({.campaigns = {"inn-gift", "videos"}});
    const std::vector<const char*> video{"Videos/FreeCoins", "StandInAd/[Get the bonus]"};
    const std::tuple<std::string, std::chrono::seconds, std::vector<const char*>> ways[]{
        {"/api/claimDynamicBonus", 12s, {"InnGift/ActionButton"}},
        {"/api/claimBonus", 12s, video},
        {"/api/claimBonus", 4s, video}}; // still during the search
    for (const auto& [claim, delay, clicks] : ways) {
        SCOPED_TRACE(Format("{0} {1}", claim, delay.count()));
        // Read before the clicks and the join, so the wait below ends only when the bonus has more
        // than made up for anything spent since.
        const int64_t before = Account().coins;
        m_server.Inject({.where = claim, .delay = delay});
        for (const char* path : clicks)
            m_game.Click(path);
        m_player.Join(plainTable, {.firstMover = server::North});
        m_game.WaitUntil([&] { return Account().coins > before; }, "the bonus");
        m_game.Run(1);
        EXPECT_FALSE(m_game.IsVisible("GeneralBonusPopup"));
        m_player.WaitForTurn();
        EndMatch(true, 30);
        BackToLobby();
        m_game.Wait("GeneralBonusPopup");
        m_game.Key(Key::Back);
        m_game.WaitGone("GeneralBonusPopup");
    }
}

TEST_F(Rewards, ABonusFromTheResultsDoesNotCoverTheRematch)
{
    Start();
    Join(plainTable);
    EndMatch(true, 30);
    WaitForControl();
    // Must last until the results are gone. An answer before the balance is read below would leave
    // the wait for a rise without an end.
    m_server.Inject({.where = "/api/claimBonus", .delay = 12s});
    GeneralBonusPopup::PayAndShow({.type = BonusTypes::RateUs}, AddMode::ShowAndKeep);
    m_game.Click("Controls/Rematch");
    m_game.WaitGone("Results");
    const int64_t before = Account().coins;
    m_game.WaitUntil([&] { return Account().coins > before; }, "the bonus");
    m_game.Run(1);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
}

// An offer follows the hourly bonus in the lobby. With the answer 3 seconds late the player is
// already on the way to a table, where it must not open.
TEST_F(Rewards, TheOfferAfterALateBonusDoesNotCoverTheCards)
{
    Start({.campaigns = {"store-news"}});
    // The daily bonus is moved 5,000 seconds ahead while the player is away, so the lobby shows
    // the hourly one when the player is back.
    ComeBackAfter(0, [this] {
        ChangeRecord("bonuses",
                     [](server::Json& record) { record.Set("nextDaily", Clock::UnixSeconds() + 5000); });
    });
    m_server.Inject({.where = "/api/claimBonus", .delay = 3s});
    m_game.Click("HourlyBonus/Collect");
    m_player.Join(plainTable, {.firstMover = server::North});
    m_game.Run(2);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
}

// The same zone is claimed twice. The first claim brings 3,000 coins and lifts the gems to 60, the
// second only a message.
TEST_F(Rewards, AMarketingBonusIsCreditedOnce)
{
    Start();
    m_server.RunCampaigns({"welcome-back"});
    IMSInteractionZone zone;
    zone.metadata = "welcome-back+welcome-back+0";
    zone.action.values = {std::make_shared<IMSActionValue>(IMSActionValue{"welcome-back", "", ""})};
    BonusController::Instance()->ClaimIMSBonus(zone, {}, 0);
    m_game.Run(1);
    ExpectCoins(53'000);
    EXPECT_EQ(RummyModelManager::Instance()->user->GetGemBalance(), 60);
    BonusController::Instance()->ClaimIMSBonus(zone, {}, 0);
    m_game.Wait("MessagePopup", "This bonus can't be collected now.");
    ExpectCoins(53'000);
}

TEST_F(Rewards, AGiftThatTheServerDoesNotPayNowComesAtTheNextVisit)
{
    // Set before the start, since the gift is claimed soon after it. Three failures are one
    // complete claim, so the click ends in the message.
    m_server.Inject({.where = "/api/claimDynamicBonus", .times = 3, .status = 503});
    StartInLobby({.campaigns = {"welcome-back"}});
    m_game.Click("WelcomeBack/Button");
    m_game.Wait("MessagePopup", "*Your gift will wait for your next visit.");
    m_game.Restart();
    // No new click on the banner: after the restart the gift has to come up by itself.
    m_game.Click("GeneralBonusPopup/Collect");
    m_game.Wait("Header/CoinBox/CoinsText", "53,000");
}

// Unlike the unanswered claim above, this is a clear refusal, given once. The banner must stay
// usable, so that the same button pays at the second click.
TEST_F(Rewards, AGiftThatTheServerCannotSaveIsCollectedAtTheSecondAttempt)
{
    m_server.Inject(
        {.where = "/api/claimDynamicBonus", .reply = R"({"claimDynamicBonus":{"sts":"F","eNr":5003}})"});
    StartInLobby({.campaigns = {"welcome-back"}});
    m_game.Click("WelcomeBack/Button");
    m_game.Click("MessagePopup/OK");
    m_game.WaitGone("MessagePopup");
    m_game.Click("WelcomeBack/Button");
    m_game.Wait("Header/CoinBox/CoinsText", "53,000");
}

// Goods that a match brings are told by its results. Once in the lobby, three seconds without a
// receipt show that they aren't told again.
TEST_F(Rewards, GoodsThatTheResultsShowNeedNoReceipt)
{
    StartInLobby({.level = 18, .isTester = true, .features = {"bingo"}});
    Join(110);
    EndMatch();
    BackToLobby();
    m_game.Run(3);
    EXPECT_FALSE(m_game.IsVisible("GoodsReceivedPopup"));
}

// A purchase is credited while the match still runs, and its receipt is pushed aside by another
// popup. The results must include the coins, and the receipt must still wait in the lobby.
TEST_F(Rewards, TheResultsCountWhatWasBoughtInTheLastMomentOfARound)
{
    Start({.coins = 50'000});
    Join(plainTable);
    const char* list = R"([{"gTe":"C","quy":7000}])";
    const auto goods = ModelParser::ParseGoodsList(Json::Parse(list));
    // The server's grant and the client's credit on the next line use the same list. Both are
    // needed, as ExpectCoins compares the two sides.
    m_server.Grant(app::Driver::playerId, Json::Parse(list));
    GoodsReceivedPopup::Open(AddMode::ShowAndRemove, Balances::Credit(*goods), goods);
    // Short enough that the receipt is still opening when the message takes its place.
    m_game.Run(0.2);
    PopupManager::Instance()->ShowMessagePopup("Round over", AddMode::ShowAndRemove); // as its result does
    m_game.Click("MessagePopup/OK");
    EndMatch();
    WaitForControl();
    ExpectCoins(50'000 + 7000 + 100);
    BackToLobby();
    m_game.Click("GoodsReceivedPopup/OK");
}

// The receipt holds back its button while the goods fly. The balance must be final once the button
// has been pressed.
TEST_F(Rewards, WhatWasBoughtFliesToItsBoxAndThenThePopupCanBeClosed)
{
    Start({.level = 20, .features = {"bingo"}});
    // The second argument is the coin balance after the purchase as the server would state it, not
    // the amount bought.
    const auto receive = [this](const char* list, int64_t balance) {
        SCOPED_TRACE(list);
        const auto goods = ModelParser::ParseGoodsList(Json::Parse(list));
        m_server.Grant(app::Driver::playerId, Json::Parse(list));
        GoodsReceivedPopup::Open(AddMode::ShowAndRemove, Balances::Credit(*goods, {.coins = balance}), goods);
        m_game.Run(1.2);
        EXPECT_TRUE(m_game.IsVisible("CometOverlay/Comet"));
        EXPECT_FALSE(m_game.IsVisible("GoodsReceivedPopup/OK"));
        // Gems and coins together make the name unique, since two of the three purchases leave the
        // coins at 50,000.
        m_game.Screenshot(std::to_string(Account().gems) + "-" + std::to_string(balance));
        m_game.Click("GoodsReceivedPopup/OK");
        ExpectCoins(balance);
        m_game.WaitGone("GoodsReceivedPopup");
    };
    receive(R"([{"gTe":"V","vTe":"C","vae":1000,"quy":1}])", 50'000);
    // The box must rise to 80 by these 30 gems, while the coins stay as they are.
    receive(R"([{"gTe":"G","quy":30}])", 50'000);
    EXPECT_EQ(m_game.Text("Header/GemBox/CoinsText"), "80");
    // A purchase too large for 32 bits, to see that parsing, crediting and counting keep the full
    // number. The gems must not move with it.
    receive(R"([{"gTe":"C","quy":5000000000}])", rich + 50'000);
    EXPECT_EQ(m_game.Text("Header/GemBox/CoinsText"), "80");
}

}
