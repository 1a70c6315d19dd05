// All features and the everyday campaigns at once, as a player meets them.
#include "scenarios/together/Balances.h"

#include "cardGames/popups/OverlaysManager.h"
#include "common/popups/PopupManager.h"
#include "engine/device/StandIn.h"
#include "engine/scene/Screen.h"
#include "engine/ui/Control.h"
#include "engine/ui/LabelChecks.h"
#include "engine/ui/Mask.h"
#include "rummy/picker/RummyPickerController.h"
#include "server/World.h"
#include "support/Scenario.h"

#include <regex>

using namespace engine::aliases;

namespace {

constexpr int gin = 620;
constexpr int rummy51 = 613;

// What the lobby shows, without its clocks and the notice that follows a sign-in for some seconds.
std::set<std::string> TextsInSight()
{
    // Turns "12:34:56" and "3 Days" alike into TIME, so that two looks at different moments can be
    // compared.
    static const std::regex time(R"(\d+:\d\d(:\d\d)?|\d+ (Days?|Hours?))");
    std::set<std::string> texts;
    for (const auto& label : engine::FindAll<ui::LabelBase>())
        if (app::IsInSight(*label->Object()) &&
            ui::PathOf(*label->Object()).find("SignedIn") == std::string::npos)
            texts.insert(ui::PathOf(*label->Object()) + ": " +
                         std::regex_replace(label->Text(), time, "TIME"));
    return texts;
}

// Returns what only one of the two has.
std::vector<std::string> Differences(const std::set<std::string>& one, const std::set<std::string>& other)
{
    std::vector<std::string> found;
    // Needs sorted ranges, which sets are. A label whose text has changed appears twice, with its
    // old and its new text.
    std::ranges::set_symmetric_difference(one, other, std::back_inserter(found));
    return found;
}

// Returns the controls below the object that a press can't reach because something else covers them.
std::vector<std::string> CoveredControls(const std::string& object)
{
    std::vector<std::string> covered;
    for (const auto& each : app::FindObjects(object + "/*"))
        if (const auto control = each->Get<ui::Control>();
            control && control->IsUsable() && app::IsInSight(*each))
            if (const std::string obstacle = app::ReachFor(each).obstacle;
                obstacle.find("meets") != std::string::npos && !obstacle.ends_with("SwipeArea"))
                covered.push_back(ui::PathOf(*each) + ": " + obstacle);
    return covered;
}

// Returns the controls below the object that reach out of the screen, without those of lists that scroll.
std::vector<std::string> CutControls(const std::string& object)
{
    const engine::Rect screen{0, 0, engine::Screen::Size().x, engine::Screen::Size().y};
    // Walks up from the control's parent, since what a mask above it cuts off can be scrolled into
    // sight.
    const auto isInList = [](const app::ObjectRef& control) {
        for (auto above = control->Parent(); above; above = above->Parent())
            if (above->Get<ui::Mask>())
                return true;
        return false;
    };
    std::vector<std::string> cut;
    for (const auto& each : app::FindObjects(object + "/*")) {
        const engine::Rect area = engine::Screen::BoundsOf(*each);
        // Controls as wide as the screen or wider are left out, as they may reach over its edges
        // on purpose. One that just touches an edge isn't cut.
        if (each->Get<ui::Control>() && app::IsInSight(*each) && area.width < screen.width &&
            !isInList(each) &&
            (area.x < 0 || area.y < 0 || area.Right() > screen.width || area.Top() > screen.height))
            cut.push_back(ui::PathOf(*each));
    }
    return cut;
}

// Plays through whole visits and keeps a record of what came up. The patient player calls Watch
// between its looks, Watch adds each new popup or overlay to m_met, and tests ask Met how often a
// name has appeared.
class Together : public Scenario {
protected:
    explicit Together(app::Driver::Options options = {}) : Scenario(std::move(options)) {}

    static constexpr double day = 24 * 3600;

    void Start(int level)
    {
        Start({.level = level, .seesIntroductions = true, .features = {"all"}, .campaigns = {"everyday"}});
    }
    void Start(const app::Setup& setup)
    {
        // Set before the game starts, so that what comes up during the first login is noted, too.
        m_player.betweenLooks = [this] { Watch(); };
        m_game.Start(setup);
        m_player.ReachLobby();
    }

    // Plays a match, after which the player reaches the next level.
    void GainALevel()
    {
        ApproachNextLevel();
        constexpr int ginInOneRound = 110;
        m_player.SitDown(ginInOneRound);
        m_player.FinishMatch();
        m_player.ReachResults();
        m_player.ReachLobby();
    }

    // Follows each introduction that comes up in the lobby.
    void UseWhatIsNew()
    {
        const std::string bubble = "*LobbyFTUE/Bubble";
        constexpr double pause = 3; // between two introductions
        // Each round waits before it looks, because the next introduction comes only some time
        // after the last. The loop ends when a pause has passed without a bubble.
        for (m_game.Run(pause); m_game.IsVisible(bubble); m_game.Run(pause)) {
            // Brings m_present up to date, since the player's own looks may lie some seconds back.
            // The next line needs it to hold at least one name.
            Watch();
            // Watch lists the popup first and then the overlays, so the last name is that of the
            // topmost overlay, here the introduction.
            const std::string introduction = m_present.back();
            m_game.Screenshot(introduction);
            m_game.Click(bubble);
            m_game.WaitUntil([] { return common::PopupManager::Instance()->IsPopupShown(); },
                             "the feature of " + introduction);
            m_game.Run(pause);
            m_game.Screenshot("After" + introduction);
            m_player.ReachLobby();
        }
    }

    // The time passes while the game is stopped, so the player comes back with a new login and not
    // with a game that has kept running.
    void ComeBackAfter(double seconds)
    {
        m_game.Stop();
        m_game.Skip(seconds);
        m_game.Restart();
        m_player.ReachLobby();
        UseWhatIsNew();
    }

    // Those of the first visit hand out what the player owns already.
    void SkipGuides()
    {
        m_server.Change(app::Driver::playerId, [](server::Player& account) {
            for (const char* feature : {"bingo", "board"})
                account.records[feature].Set("isGuided", true);
        });
    }

    // Counts appearances and not looks: something that stays open for a minute counts once, and
    // something that comes up again counts twice.
    int Met(const std::string& name) const { return int(std::ranges::count(m_met, name)); }

    PatientPlayer m_player{m_game};

private:
    // Notes each popup and each introduction when it comes up.
    void Watch()
    {
        std::vector<std::string> present;
        if (const auto popups = common::PopupManager::Instance(); popups && popups->IsPopupShown())
            present.push_back(popups->GetOpenPopup()->Object()->Name());
        // Introductions lie among the overlays, without being any.
        if (const auto overlays = cardGames::OverlaysManager::Instance())
            for (const auto& overlay : overlays->Object()->ChildList())
                present.push_back(overlay->Name());
        // Compares with the look before. A name counts anew if it was missing there, so what
        // closes and opens again between two looks goes unnoticed.
        for (const std::string& name : present)
            if (std::ranges::count(m_present, name) == 0)
                m_met.push_back(name);
        // Replaces the last look only after the comparison, which would otherwise find nothing
        // new.
        m_present = present;
    }

    std::vector<std::string> m_met;
    std::vector<std::string> m_present;
};

}

TEST_F(Together, ANewPlayerMeetsEachFeatureOnce)
{
    Start(1);
    for (int level = 2; level <= 20; ++level) {
        SCOPED_TRACE(Format("level {0}", level));
        GainALevel();
        // Ends the test here, since the levels that follow would all be wrong as well.
        ASSERT_EQ(Account().level, level);
        UseWhatIsNew();
        // True at levels 4, 8, 12, 16 and 20, which makes five days. With the five below, ten days
        // have passed since the Friday on which the clock starts, hence the Monday.
        if (level % 4 == 0)
            ComeBackAfter(day);
    }
    ComeBackAfter(5 * day); // On this Monday, the harvest takes the quests' place.
    m_player.CheckLobby();
    for (const char* news :
         {"DailyMissionLobbyFTUE", "PiggyUnlockedPopup", "ContestsUnlockPopup", "QuestUnlockedPopup",
          "RaceLobbyFTUE", "MiniGameLobbyFTUE", "CollectiblesUnlockedPopup", "AlbumLobbyFTUE",
          "PickerLobbyFTUE", "GamePassLobbyFTUE", "TopicalLobbyFTUE", "BingoLobbyFTUE", "MonopolyLobbyFTUE"})
        EXPECT_EQ(Met(news), 1) << news;
}

TEST_F(Together, ANewPlayerIsIntroducedOnTheFirstEvening)
{
    m_game.IgnoreErrors("No account service is connected"); // The player may try every button.
    Start({.isNew = true, .settings = {{"FtueKillSwitch", true}}, .features = {"all"}});
    // Ends only because each match brings a level, for which GainALevel prepares the account.
    while (Account().level < 6)
        GainALevel();
    UseWhatIsNew();
    EXPECT_EQ(Met("DailyMissionLobbyFTUE"), 1);
}

TEST_F(Together, APlayerOfAHighLevelMeetsTwoInEachVisit)
{
    Start(20);
    UseWhatIsNew();
    EXPECT_EQ(Met("DailyMissionLobbyFTUE") + Met("AlbumLobbyFTUE"), 2);
    EXPECT_EQ(Met("RaceLobbyFTUE"), 0);
    constexpr const char* introductions[] = {"DailyMissionLobbyFTUE", "RaceLobbyFTUE",    "MiniGameLobbyFTUE",
                                             "AlbumLobbyFTUE",        "PickerLobbyFTUE",  "GamePassLobbyFTUE",
                                             "BingoLobbyFTUE",        "MonopolyLobbyFTUE"};
    const auto wasMet = [&](const char* introduction) { return Met(introduction) > 0; };
    // Two of the eight come in the first visit, so at two a visit three more would do. The limit
    // of eight leaves some room but keeps the test from running on if one never comes.
    for (int visit = 2; visit <= 8 && !std::ranges::all_of(introductions, wasMet); ++visit) {
        GainALevel();
        UseWhatIsNew();
    }
    // Asks for exactly one, so an introduction that is repeated in a later visit fails here, too.
    for (const char* introduction : introductions)
        EXPECT_EQ(Met(introduction), 1) << introduction;
}

TEST_F(Together, EachPlayerSeesOnlyTheirOwnState)
{
    m_game.Start({.level = 20, .features = {"all"}, .campaigns = {"everyday"}, .testAccounts = true});
    m_player.ReachLobby();
    const int other = m_server.CreateAccount("another device", {.level = 16, .coins = 4321, .gems = 7});
    // Ties the second account to the identity with which this device signs in to Google, so that
    // signing in below leads to it.
    m_server.Change(other, [](server::Player& account) {
        account.identities.push_back("eUy3:" + engine::device::StandInId("Google_user_id.txt"));
    });
    // Gives the player some of each kind, so that a balance that gets lost or mixed up can't hide
    // behind a zero.
    Json goods = Json::Array();
    for (const char* kind : {"MR", "PR", "T", "BI", "PP"})
        goods.Add(Json::Object({{"gTe", kind}, {"id", 0}, {"quy", 3}}));
    m_server.Grant(app::Driver::playerId, goods);
    SkipGuides();
    m_game.Restart();
    m_player.ReachLobby();
    ExpectTheServersBalancesEverywhere(m_game, m_player);
    const std::set<std::string> own = TextsInSight();
    m_game.Screenshot("own");

    // Another server takes over, which knows only what was saved.
    m_game.Stop();
    m_server.EndSessions();
    // Turning all features off and on again makes them start anew, from the saved records.
    m_server.RunFeatures({"none"});
    m_server.RunFeatures({"all"});
    m_game.Restart();
    m_player.ReachLobby();
    EXPECT_EQ(Differences(own, TextsInSight()), std::vector<std::string>());
    ExpectTheServersBalancesEverywhere(m_game, m_player);

    m_game.Click("SocialButtons/Google");
    m_game.Click("MessagePopup/OK"); // "You are now playing as ..."
    // These are the coins of the other account, so the change of player is complete when they
    // show.
    m_game.Wait("Header/CoinsText", "4,321");
    m_game.Click("ClimbTicket/Button"); // or else the next login brings the tickets
    m_player.ReachLobby();
    m_game.WaitGone("Header/SignedIn");
    const std::set<std::string> others = TextsInSight();
    m_game.Screenshot("others");
    ExpectTheServersBalancesEverywhere(m_game, m_player);
    m_game.Restart();
    m_player.ReachLobby();
    m_game.WaitGone("Header/SignedIn");
    EXPECT_EQ(Differences(others, TextsInSight()), std::vector<std::string>());

    m_game.Click("OpenMenu");
    m_game.Click("Entries/Settings");
    m_game.Click("GoogleRow/Google");
    m_game.Click("QuestionPopup/Yes");
    // Signing out leads back to the first account, whose coins these are. Its texts must be the
    // same as before the visit to the other.
    m_game.Wait("Header/CoinsText", "50,000");
    m_player.ReachLobby();
    m_game.Screenshot("again");
    EXPECT_EQ(Differences(own, TextsInSight()), std::vector<std::string>());
    ExpectTheServersBalancesEverywhere(m_game, m_player);

    // Now the session ends under a running game, which has to sign in again by itself and show the
    // same state without a restart.
    m_server.EndSessions();
    m_server.DropConnections();
    m_player.ReachLobby();
    EXPECT_EQ(Differences(own, TextsInSight()), std::vector<std::string>());
}

TEST_F(Together, EveryBalanceIsTheServersAfterALongDay)
{
    m_game.Start(
        {.level = 20, .coins = 500'000, .gems = 300, .features = {"all"}, .campaigns = {"everyday"}});
    m_player.ReachLobby();
    // The records are changed while no game is running, and the restart then loads them as they
    // are.
    m_game.Stop();
    SkipGuides();
    m_server.Change(app::Driver::playerId, [](server::Player& account) {
        // Gives the quests and the mini game progress that a new account lacks, so that the ways
        // below find something to collect.
        account.records["quests"].Set("points", 200);
        account.records["minigame"]
            .Set("state", "I")
            .Set("stage", 3)
            .Set("won", Json::Parse(R"([{"gTe": "C", "quy": 5000}, {"gTe": "G", "quy": 4}])"));
    });
    m_game.Restart();
    m_player.ReachLobby();
    rummy::RummyPickerController::Instance()->Mine().SetFtueValue(true);

    // Each row is a chain of clicks that starts in the lobby. The loop returns there after it, so
    // rows don't depend on the screen that the one before has left open.
    const std::vector<const char*> ways[] = {
        {"BuyCoins", "CashierItem4/Button", "TestStoreDialog/Buy"}, // vouchers and a deck come, too
        {"BuyGems", "CashierItem3/Button", "TestStoreDialog/Buy"},
        {"DailyBonus/Collect", "DailyBonusPopup/Collect"},
        {"Buttons/Quest", "Stage3/CollectButton"},
        {"LeftPanel/BattlePassButton", "Step1/Free/Collect"},
        {"Buttons/AlbumButton", "PacksButton", "Piles/Pack1"},
        {"Buttons/Bingo", "Controls/Bottom/DrawOne"},
        {"Buttons/Monopoly", "RollButton"},
        {"Buttons/Picker", "Box1"},
        {"Buttons/MiniGame", "Inventory/Claim", "Message/Collect", "Collecting/Collect"},
    };
    for (const auto& way : ways) {
        for (const char* path : way) {
            m_game.Run(2);
            if (m_game.CanClick("Understood")) // what bingo explains
                m_game.Click("Understood");
            m_game.Click(path);
        }
        m_game.Run(10); // until the answer has been played
        m_player.ReachLobby();
    }
    constexpr int oklahoma = 13; // It counts for the walk and the mine.
    for (const int table : {gin, oklahoma, rummy51}) {
        m_player.SitDown(table);
        m_player.FinishMatch();
        m_player.ReachResults();
        m_player.ReachLobby();
    }
    // Compares only once, at the end, so that an error in any of the purchases, rewards or matches
    // above still shows in the sums.
    ExpectTheServersBalancesEverywhere(m_game, m_player);
}

TEST_F(Together, EverySeasonTurnsWhileTheGameIsMinimised)
{
    m_game.Start({.level = 20, .features = {"all"}, .campaigns = {"everyday"}});
    m_player.ReachLobby();
    SkipGuides();
    m_game.Minimise();
    // The game stays in memory for these 40 days, so it has to notice by itself that its seasons
    // are over.
    m_game.Skip(40 * day);
    m_game.Restore();
    m_player.ReachLobby();
    const std::set<std::string> texts = TextsInSight();
    m_game.Screenshot("awake");
    SkipGuides(); // New seasons have begun.
    ExpectTheServersBalancesEverywhere(m_game, m_player);
    m_game.Restart();
    m_player.ReachLobby();
    m_game.Screenshot("restarted");
    // The restarted game has loaded everything anew. Any difference is something that the woken
    // game still showed from before.
    EXPECT_EQ(Differences(texts, TextsInSight()), std::vector<std::string>());
}

// Four campaigns use the banner's place.
TEST_F(Together, ABoughtCalendarOpensWhileAGiftWaits)
{
    m_game.Start({.level = 20, .features = {"all"}, .campaigns = {"everyday"}});
    m_player.ReachLobby();
    m_game.Stop();
    // The calendar counts as bought just now and nothing of it is claimed, so a gift waits at the
    // next login.
    m_server.Access([](server::World& world) {
        world.players.Find(app::Driver::playerId)
            ->records["calendar"]
            .Set("bought", world.scheduler.Seconds())
            .Set("claimed", server::Json::Array());
    });
    m_game.Restart();
    m_player.ReachLobby();
    m_game.Click("GiftCalendarBanner/ActionButton");
    m_game.Wait("IMSGiftCalendarPopup/Calendar");
}

// --- screens at their fullest, in three shapes of the window

namespace {

constexpr double friday = 0;    // with a quest and contests
// Three days and half an hour after Friday noon, which is half past twelve on Monday.
constexpr double monday = 72.5; // with the harvest and the race

struct Occasion {
    int width; // of the window
    int table;
    double hours; // since the start of the clock, a Friday noon

    // Names the test, for instance "1600PixelsGinFriday". Each table other than gin is called
    // Rummy51 and each time other than friday Monday, so a further value needs a name here, or two
    // tests might share one.
    std::string Name() const
    {
        return Format("{0}Pixels{1}{2}", width, table == gin ? "Gin" : "Rummy51",
                      hours == friday ? "Friday" : "Monday");
    }
};

class AtTheirFullest : public Together, public testing::WithParamInterface<Occasion> {
protected:
    // The window's size belongs to the driver's options, which the base class takes on
    // construction. It can't be set later in the test.
    AtTheirFullest() : Together({.width = GetParam().width, .height = 900}) {}

    // The moment tells apart the pictures and failures of a screen that is checked more than once.
    void Check(const std::string& screen, const std::string& moment = "")
    {
        m_game.Screenshot(screen + moment);
        EXPECT_EQ(CoveredControls(screen), std::vector<std::string>()) << moment;
        EXPECT_EQ(CutControls(screen), std::vector<std::string>()) << moment;
    }
};

}

TEST_P(AtTheirFullest, ScreensShowEverything)
{
    // Precedes the start, so that the first login already meets the features of that day.
    m_game.Skip(GetParam().hours * 3600);
    // Long amounts take the most room in the header, where they might push controls aside.
    m_game.Start(
        {.level = 20, .coins = 12'345'678, .gems = 1234, .features = {"all"}, .campaigns = {"everyday"}});
    m_player.ReachLobby();
    Check("Lobby");
    m_game.Click("Buttons/Race");
    m_game.Run(10);
    m_player.ReachLobby();
    m_player.SitDown(GetParam().table);
    m_player.Play(40);
    Check("Table");
    m_player.FinishMatch();
    m_player.ReachResults();
    m_game.Run(1); // until the panels beside them have slid in
    Check("Results");
    // Looks again after five seconds, as the results go on changing after their first panels have
    // come.
    m_game.Run(5);
    Check("Results", "Later");
}

// Gin is checked in all three widths on both days, rummy51 only in the narrowest, where room is
// scarcest. At a height of 900 the widths 1200, 1600 and 2100 make the shapes 4:3, 16:9 and 7:3.
INSTANTIATE_TEST_SUITE_P(Together, AtTheirFullest,
                         testing::Values(Occasion{1600, gin, friday}, Occasion{1200, gin, friday},
                                         Occasion{2100, gin, friday}, Occasion{1600, gin, monday},
                                         Occasion{1200, gin, monday}, Occasion{2100, gin, monday},
                                         Occasion{1200, rummy51, friday}, Occasion{1200, rummy51, monday}),
                         [](const auto& info) { return info.param.Name(); });
