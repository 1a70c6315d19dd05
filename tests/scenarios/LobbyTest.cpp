/*
 * Plays the lobby as a player would, with presses, swipes and keys, and checks what the screen,
 * the log and the account show afterwards. Each test begins with StartInLobby and then drives
 * m_game, in which time passes through calls such as Run and Wait. Where the server's side
 * matters, a test changes the player's record or injects a fault through m_server, and a Restart
 * followed by WaitForLobby makes the game load a changed record. Tests that depend on the room
 * begin with GoToFirstRoom, and ExpectRoom lets a move settle before it compares the name. That no
 * table was joined is read from the absence of "Joining table" in the log.
 */
#include "support/Scenario.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/models/User.h"
#include "common/base/Deployment.h"
#include "common/marketing/IMSController.h"
#include "common/popups/PopupManager.h"
#include "engine/ui/Input.h"
#include "rummy/lobby/rooms/LobbyMainPanelView.h"
#include "rummy/match/AccountRefresh.h"
#include "rummy/models/RummyModelManager.h"

namespace {

using Lobby = Scenario;
using engine::Vector2;
using rummy::SubVariant;
using rummy::Variant;

// The order is that of the rooms from left to right: the first name is where GoToFirstRoom ends,
// and the last one is the room without a NextRoom arrow.
constexpr std::array roomNames{"Valley Inn",  "Mill Bridge", "High Pasture", "Heather Moor",
                               "Ridge House", "Cairn Hall",  "The Summit"};
constexpr double transition = 1; // Long enough for a room or a page to settle.

// Runs the game before it reads the name, so callers can use it directly after a click or a swipe.
void ExpectRoom(app::Driver& game, const std::string& name)
{
    game.Run(transition);
    EXPECT_EQ(game.Text("Worlds/Room/Name"), name);
}

// Works from whichever room the lobby opens in, since it ends only when the left arrow has gone.
// The pause stands both before the first look and after each click, because an arrow seen in
// mid-transition would say nothing about the room that is being reached.
void GoToFirstRoom(app::Driver& game)
{
    for (game.Run(transition); game.IsVisible("PreviousRoom"); game.Run(transition))
        game.Click("PreviousRoom");
}

// Moves the pointer by the same distance in each of several frames.
void Swipe(app::Driver& game, Vector2 from, float step, int frames = 10)
{
    game.Press(from);
    // Positions are computed from the starting point and not from the last one. With a step of -60
    // and 10 frames the pointer is released 600 to the left of where it was pressed.
    for (int frame = 1; frame <= frames; ++frame)
        game.MoveTo(from + Vector2{step * float(frame), 0});
    game.Release();
}

TEST_F(Lobby, TheArrowsLeadThroughAllSevenRooms)
{
    StartInLobby({.level = 8, .coins = 1'234'567'890});
    GoToFirstRoom(m_game);
    for (const std::string name : roomNames) {
        ExpectRoom(m_game, name);
        EXPECT_EQ(m_game.Count("Pages/MatchView"), 4);
        m_game.Screenshot(name);
        if (name != roomNames.back())
            m_game.Click("NextRoom");
    }
    // The loop leaves out the click in the last room, so the game still stands at The Summit here,
    // and one step back must show the sixth name.
    EXPECT_FALSE(m_game.IsVisible("NextRoom"));
    m_game.Click("PreviousRoom");
    ExpectRoom(m_game, "Cairn Hall");
}

// The cases form one journey, each beginning in the room where the one before it ended, so they
// can't be reordered or removed singly. The steps lead from Valley Inn to Mill Bridge, High
// Pasture and back to Mill Bridge, where the last two gestures must change nothing. Distance alone
// doesn't decide: -4 over 10 frames covers 40 and moves a room, while -0.3 over 120 frames covers
// 36 and is too slow.
TEST_F(Lobby, ASwipeMovesOneRoomAndNeverJoinsATable)
{
    StartInLobby();
    GoToFirstRoom(m_game);
    const Vector2 tile = m_game.MiddleOf("Table2");
    const Vector2 background{1100, 180};
    const struct {
        const char* gesture;
        Vector2 from;
        float step;
        int frames;
        const char* room;
    } cases[] = {
        {"no room lies further left, and the release is still on the tile", tile, 4, 30, "Valley Inn"},
        {"a long swipe", tile, -60, 10, "Mill Bridge"},
        {"the first drag event is shorter than a swipe", tile, -4, 10, "High Pasture"},
        {"between the tiles and the shelf", background, 30, 10, "Mill Bridge"},
        {"too slow", background, -0.3F, 120, "Mill Bridge"},
        {"at the lower edge", {1100, 60}, -30, 10, "Mill Bridge"},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.gesture);
        Swipe(m_game, each.from, each.step, each.frames);
        ExpectRoom(m_game, each.room);
        EXPECT_EQ(m_game.Log().find("Joining table"), std::string::npos);
    }

    // A slow display reports the mouse in some frames only, and not each of these is a rest.
    m_game.Press(tile);
    // The reports are 0.05 seconds apart and cover 60 in total. Between two of them the pointer
    // seems to stand still, which must not turn the drag into a click on the tile.
    for (int report = 1; report <= 10; ++report) {
        m_game.MoveTo(tile + Vector2{6, 0} * float(report));
        m_game.Run(0.05);
    }
    m_game.Release();
    m_game.Run(transition);
    EXPECT_EQ(m_game.Log().find("Joining table"), std::string::npos);
}

TEST_F(Lobby, ASecondClickJoinsNoTableThatTheFirstHasUncovered)
{
    StartInLobby();
    // Presses a fixed point and not a named node, because the second click has to hit whatever the
    // first has uncovered. The pause of 0.35 seconds puts the second click shortly after the
    // first, and the full second after it gives a wrong join time to reach the log.
    const auto clickTwice = [this](Vector2 point) {
        for (const double pause : {0.35, 1.0}) {
            m_game.Press(point);
            m_game.Release();
            m_game.Run(pause);
        }
        EXPECT_EQ(m_game.Log().find("Joining table"), std::string::npos);
    };
    // Taken before the menu opens, while nothing covers the tile.
    const Vector2 tile = m_game.MiddleOf("Table2");
    m_game.Click("OpenMenu");
    m_game.Run(transition);
    clickTwice(tile);
    EXPECT_FALSE(m_game.IsVisible("Drawer/Version"));

    common::PopupManager::Instance()->ShowMessagePopup("It lies over the tables.", {});
    const Vector2 ok = m_game.PointOn("MessagePopup/OK");
    clickTwice(ok);
    EXPECT_FALSE(m_game.IsVisible("MessagePopup"));

    // A hand that slides a little clicks all the same.
    m_game.Press(tile);
    m_game.MoveTo(tile + Vector2{14, 0});
    m_game.Release();
    // This join also shows that the tile does react to a click, which gives the checks for a
    // missing log entry above their weight.
    m_game.Wait("SearchingForPlayerPopup");
}

TEST_F(Lobby, ADoubleClickOnTheLastArrowJoinsNoTable)
{
    StartInLobby();
    GoToFirstRoom(m_game);
    m_game.Click("NextRoom");
    m_game.Run(transition);
    // The arrow disappears in the first room, so its position is kept for the second click, which
    // could no longer find it by name.
    const Vector2 arrow = m_game.PointOn("PreviousRoom");
    for (int click = 0; click < 2; ++click) {
        m_game.Press(arrow);
        m_game.Release();
        m_game.Run(0.15); // The first tile is below the pointer now.
    }
    ExpectRoom(m_game, "Valley Inn");
    EXPECT_EQ(m_game.Log().find("Joining table"), std::string::npos);
}

// The chosen tab belongs to the lobby as a whole: it must survive a change of rooms and a rebuild
// by PopulateRooms. The goal of the first table tells the pages apart, with 50 points, 100 points
// and 1 round.
TEST_F(Lobby, ATabHoldsInEveryRoomAndWhenTheRoomsAreBuiltAgain)
{
    StartInLobby();
    GoToFirstRoom(m_game);
    m_game.Wait("Pages/regular/Table1/Goal", "50 points");

    m_game.Click("Tabs/[Long]");
    m_game.Wait("Pages/long/Table1/Goal", "100 points");
    // The old page can still be visible while the new one comes in, so its absence is checked only
    // after the transition.
    m_game.Run(transition);
    EXPECT_FALSE(m_game.IsVisible("Pages/regular"));
    m_game.Click("NextRoom");
    ExpectRoom(m_game, "Mill Bridge");
    EXPECT_TRUE(m_game.IsVisible("Pages/long"));

    rummy::LobbyMainPanelView::Instance()->PopulateRooms();
    m_game.Run(transition);
    EXPECT_TRUE(m_game.IsVisible("Pages/long"));
    m_game.Click("Tabs/[Fast]");
    m_game.Wait("Pages/fast/Table1/Goal", "1 round");
}

// A lost answer leads to another sign-in, while the pointer lies on a table.
TEST_F(Lobby, ACheckOfTheAccountKeepsTheTabAndTheNextStartBeginsAtTheUsualOne)
{
    StartInLobby();
    m_game.Click("Tabs/[Long]");
    m_game.Wait("Pages/long");
    // Empties the record of requests, so that the sign-in of the start isn't counted and the
    // single login expected below can come only from the refresh.
    m_server.TakeReceived();
    rummy::AccountRefresh::Instance()->SignInWhenIdle();
    m_game.Run(5);
    EXPECT_EQ(std::ranges::count(m_server.TakeReceived(), "/api/login", &server::LocalServer::Received::path),
              1);
    EXPECT_TRUE(m_game.IsVisible("Pages/long"));
    // A new start, unlike a new sign-in, goes back to the regular tab.
    m_game.Restart();
    WaitForLobby();
    EXPECT_TRUE(m_game.IsVisible("Pages/regular"));
}

TEST_F(Lobby, ARoomThatLeavesDuringAChangeOfPagesBlocksNothing)
{
    StartInLobby();
    GoToFirstRoom(m_game);
    m_game.Click("Tabs/[Long]");
    // Called without a pause after the click on the tab, so the room leaves while its pages are
    // still changing. The number counts from one: 2 leads to Mill Bridge, the second room. On the
    // return to Valley Inn the long page must be complete and the regular one gone.
    rummy::LobbyMainPanelView::Instance()->SetInitialWorldView(2);
    ExpectRoom(m_game, "Mill Bridge");
    m_game.Click("PreviousRoom");
    ExpectRoom(m_game, "Valley Inn");
    EXPECT_EQ(m_game.Count("Pages/long/MatchView"), 4);
    EXPECT_FALSE(m_game.IsVisible("Pages/regular"));
}

// The hint follows a fixed preference: the daily bonus, then the hourly one, then a table the
// player can afford. Each step takes away the better choice and clicks the same table again. The
// missing amount stays at 250 - 100 = 150 throughout.
TEST_F(Lobby, WhoHasTooFewCoinsLearnsHowToPlayOnWithoutBuyingAny)
{
    StartInLobby({.level = 1, .coins = 100});
    const auto models = cardGames::ModelManager::Instance();
    const auto expect = [&](const char* hint) {
        m_game.Click("Table2");
        m_game.Wait("InsufficientFundsPopup/Missing", "*150 more for this table.");
        EXPECT_EQ(m_game.Text("InsufficientFundsPopup/PlayOn"), hint);
        Save("too-few-coins");
        m_game.Click("InsufficientFundsPopup/CloseButton");
        // Closing the first popup brings up the offer of free coins. It must be gone too before
        // the next round can click the table.
        m_game.Click("FreeCoinsPopup/CloseButton");
        m_game.WaitGone("FreeCoinsPopup");
    };
    expect("Your daily bonus is waiting in the lobby.");
    models->FindBonus(common::BonusTypes::Daily, 0)->isEntitled = false;
    expect("Your hourly bonus is waiting in the lobby.");
    // With both bonuses out of the way only a cheaper table is left to suggest, and its buy-in of
    // 100 is exactly what the player owns.
    std::erase_if(models->bonuses,
                  [](const auto& bonus) { return bonus->Type() == common::BonusTypes::Hourly; });
    expect("You can sit down at a table with a buy-in of 100.");
}

// Takes one player of level 1 with 100 coins through three outcomes: Table4 refuses for the level,
// Table2 for the 150 coins that are missing, and Table1 accepts. The buy-in of 100 leaves a
// balance of 0, so owning exactly the buy-in is enough.
TEST_F(Lobby, ATileJoinsItsTableOnlyWithTheLevelAndTheCoins)
{
    StartInLobby({.level = 1, .coins = 100});
    ExpectRoom(m_game, "Valley Inn");

    m_game.Wait("Table4/Lock", "Level 2");
    m_game.Click("Table4");
    m_game.Wait("MessagePopup", "This table opens at level 2.");
    m_game.Click("MessagePopup/OK");

    m_game.Wait("Table2/BuyIn", "*250");
    m_game.Click("Table2");
    m_game.Wait("InsufficientFundsPopup/Missing", "*150*");
    m_game.Click("InsufficientFundsPopup/CloseButton");
    m_game.Click("FreeCoinsPopup/CloseButton");
    EXPECT_EQ(m_game.Log().find("Joining table"), std::string::npos);

    m_game.Click("Table1");
    m_game.Wait("SearchingForPlayerPopup");
    // Waits for the balance, since the popup of the search can be up before the buy-in is paid.
    m_game.WaitUntil([&] { return Account().coins == 0; }, "the buy-in is paid");
}

TEST_F(Lobby, ARefusedSeatBringsTheRightBalance)
{
    StartInLobby({.coins = 5000});
    // Only the server learns of the loss. The game still counts with 5000 coins and lets the click
    // through, so the balance of 60 in the header must come from the server's refusal.
    m_server.Change(app::Driver::playerId, [](server::Player& player) { player.coins = 60; });
    m_game.Click("Table2");
    m_game.Wait("Header/CoinsText", "60");
}

TEST_F(Lobby, TheDailyBonusComesDueAfterTheHourlyOneWasCollected)
{
    StartInLobby();
    m_server.Change(app::Driver::playerId, [](server::Player& player) {
        player.records["bonuses"].Set("nextDaily", engine::Clock::UnixSeconds() + 20);
    });
    m_game.Restart();
    WaitForLobby();
    m_game.Click("HourlyBonus/Collect");
    m_game.Wait("HourlyCountdown");
    // The daily bonus was due 20 seconds after the record was changed. The restart and the
    // collecting have already used some of that time, so it is certainly due after this.
    m_game.Run(20);
    EXPECT_TRUE(m_game.IsVisible("DailyBonus/Collect"));
}

TEST_F(Lobby, TheHourlyBonusCountsDownAndIsThenOffered)
{
    StartInLobby();
    m_game.Wait("DailyBonus/Collect");
    m_game.Wait("Bonuses/Badge", "2");
    EXPECT_FALSE(m_game.IsVisible("HourlyBonus")) << "the daily bonus comes first";

    const int64_t now = engine::Clock::UnixSeconds();
    // The daily bonus is moved far away so that it neither hides the hourly one nor adds to the
    // badge. The 70 seconds leave about ten for the restart, before the countdown is awaited at
    // exactly one minute.
    m_server.Change(app::Driver::playerId, [&](server::Player& player) {
        player.records["bonuses"].Set("nextDaily", now + 5000).Set("nextHourly", now + 70);
    });
    m_game.Restart();
    WaitForLobby();
    m_game.Wait("HourlyCountdown", "00:01:00");
    EXPECT_FALSE(m_game.IsVisible("Bonuses/Badge"));
    m_game.Screenshot("countdown");
    // Stops about a second short of the end, where the bonus must still be hidden. The wait that
    // follows allows three seconds for it to appear.
    m_game.Run(59);
    EXPECT_FALSE(m_game.IsVisible("HourlyBonus"));
    m_game.Wait("HourlyBonus/Amount", "*500", 3);
    m_game.Wait("Bonuses/Badge", "1");
    m_game.Screenshot("offered");

    // With an answer that takes 3 seconds, the second click after 2 seconds falls into the open
    // claim. It must neither pay twice nor bring up a message: the balance rises once, from 50,000
    // to 50,500.
    m_server.Inject({.where = "/api/claimBonus", .delay = std::chrono::seconds(3)});
    m_game.Click("HourlyBonus/Collect");
    m_game.Run(2);
    m_game.Click("HourlyBonus/Collect"); // Nothing has happened yet.
    m_game.Wait("HourlyCountdown", "00:59:*");
    m_game.Wait("Header/CoinBox", "50,500");
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown());
    EXPECT_EQ(Account().coins, 50'500);
}

TEST_F(Lobby, TheBackKeyClosesAnOpenMenuBeforeItOffersToLeave)
{
    StartInLobby();
    m_game.Click("OpenMenu");
    m_game.Wait("Drawer/Version");
    m_game.Key(engine::render::Key::Back);
    m_game.WaitGone("Drawer/Version");
    EXPECT_FALSE(m_game.IsVisible("QuestionPopup"));
    // Lets the menu finish closing, so that the second press of the key is judged on its own.
    m_game.Run(transition);
    m_game.Key(engine::render::Key::Back);
    m_game.Wait("QuestionPopup");
}

TEST_F(Lobby, TheBackKeyClosesAMessageAndNotTheMenuBehindIt)
{
    StartInLobby();
    m_game.Click("OpenMenu");
    m_game.Wait("Drawer/Version");
    // This mode shows the message over the open menu, unlike the News mode, which waits for the
    // menu to close. Two layers are then open, and the key must take away only the upper one.
    common::PopupManager::Instance()->ShowMessagePopup("Urgent", common::PopupManager::AddMode::ShowAndKeep);
    m_game.Run(1);
    m_game.Key(engine::render::Key::Back);
    m_game.WaitGone("MessagePopup");
    EXPECT_TRUE(m_game.IsVisible("Drawer/Version"));
}

TEST_F(Lobby, NewsWaitsUntilTheMenuIsClosed)
{
    StartInLobby();
    m_game.Click("OpenMenu");
    common::PopupManager::Instance()->ShowMessagePopup("News", common::PopupManager::AddMode::News);
    m_game.Run(1);
    EXPECT_FALSE(m_game.IsVisible("MessagePopup"));
    m_game.Click("CloseMenu");
    m_game.Wait("MessagePopup");
}

TEST_F(Lobby, ADoubleClickOpensTheNextPopupOnce)
{
    StartInLobby();
    m_game.Click("Header/Player");
    m_game.DoubleClick("ChangeDeck");
    m_game.Wait("CardDeckSelectionPopup");
    m_game.Key(engine::render::Key::Back);
    m_game.WaitGone("CardDeckSelectionPopup");
    // If the double click had queued a second popup, it would come up now that the first is
    // closed.
    m_game.Run(transition);
    EXPECT_FALSE(m_game.IsVisible("CardDeckSelectionPopup"));
}

TEST_F(Lobby, DecksThatDoNotArriveLeaveNoEmptyPopup)
{
    StartInLobby();
    m_game.Click("Header/Player");
    m_game.Wait("ChangeDeck");
    m_game.Run(1);
    // Set only after the profile has been open for a second, so that the cut hits the request for
    // the decks and not the opening of the profile. Paths outside /api/ get no fault.
    m_server.SetFaultPolicy([](std::string_view where, std::string_view) {
        return where.starts_with("/api/") ? std::optional(server::Fault{.cut = true}) : std::nullopt;
    });
    m_game.IgnoreErrors("");
    m_game.Click("ChangeDeck");
    m_game.Wait("CardDeckSelectionPopup");
    // Failed requests may bring up messages over the popup, so these are confirmed as they come.
    // The loop ends once the popup has closed itself, or after 60 rounds, when the check below
    // fails.
    for (int second = 0; second < 60 && m_game.IsVisible("CardDeckSelectionPopup"); ++second) {
        m_game.Run(1);
        if (m_game.IsVisible("MessagePopup/OK"))
            m_game.Click("MessagePopup/OK");
    }
    EXPECT_FALSE(m_game.IsVisible("CardDeckSelectionPopup"));
}

// The button outlives a change of the player's level.
TEST_F(Lobby, TheJokersRoomSaysWhenItOpens)
{
    StartInLobby({.level = 25, .campaigns = {"guest-tables"}});
    const auto marketing = common::IMSController::Instance();
    // A copy, so that the new location and action leave the zone known to the controller as it is.
    const auto zone = std::make_shared<common::IMSInteractionZone>(*marketing->FindIZoneById("guest-tables"));
    zone->location = "JKR1";
    zone->action.id = common::marketing::Action::OpenVariantRoom;
    marketing->AddBannerByLocation(zone);
    marketing->IMSEventDataChanged.Raise();
    m_game.Click("[Wild jokers]");
    m_game.Wait("AutoMessagePopup", "There are no special tables*"); // The room has opened.
    m_game.WaitGone("AutoMessagePopup", 10);

    // The same button is pressed again after the level has dropped from 25 to 4, so it must look
    // at the current level and not at the one it was created with.
    cardGames::SignedInPlayer()->SetLevel(4, 0, 10, false);
    m_game.Click("[Wild jokers]");
    m_game.Wait("MessagePopup", "This opens at level 5.");
}

TEST_F(Lobby, EveryEntryOfTheMenuLeadsSomewhere)
{
    StartInLobby({.settings = {{"PromoCodeLevel", 10}}});
    const auto& deployment = common::Deployment::Current();

    m_game.Click("OpenMenu");
    m_game.Wait("Drawer/Version", "Version: *_1");
    EXPECT_FALSE(m_game.IsVisible("Entries/Support")) << "only paying players have it";
    m_game.Run(transition);
    m_game.Screenshot("menu");
    // The addresses are compared by their beginnings only. The question mark after helpUrl
    // matters: without it the privacy page would also pass as the help page.
    const std::pair<const char*, std::string> pages[] = {
        {"Entries/Help", deployment.helpUrl + "?"},
        {"Entries/Privacy", deployment.helpUrl + "/privacy?"},
        {"Social/YouTube", deployment.links.at("YouTube")},
        {"Social/Facebook", deployment.links.at("Facebook")},
        {"Social/Instagram", deployment.links.at("Instagram")},
        {"Social/TikTok", deployment.links.at("TikTok")},
    };
    for (const auto& [entry, address] : pages) {
        m_game.Click(entry);
        m_game.Run(0.2);
        // Ends the test here, because back() must not be called on an empty list.
        ASSERT_FALSE(m_game.OpenedAddresses().empty());
        EXPECT_TRUE(m_game.OpenedAddresses().back().starts_with(address)) << entry;
    }
    m_game.Click("CloseMenu");

    const std::pair<const char*, const char*> popups[] = {
        {"Entries/Profile", "RummyPlayerProfilePopup"}, {"Entries/Settings", "SettingsPopup"},
        {"Entries/HowToPlay", "HowToPlayPopup"},        {"Entries/Invite", "SocialPopup"},
        {"Entries/PromoCode", "RedeemCodePopup"},       {"Entries/MoreGames", "RummyAppsPopup"},
    };
    for (const auto& [entry, popup] : popups) {
        m_game.Click("OpenMenu");
        // A double click must still open the popup only once, or WaitGone would meet a second one
        // after the close button.
        m_game.DoubleClick(entry);
        m_game.Wait(popup);
        m_game.Run(transition);
        EXPECT_FALSE(m_game.IsVisible("Drawer/Version")) << entry;
        m_game.Click(std::string(popup) + "/CloseButton");
        m_game.WaitGone(popup);
    }

    // An open menu doesn't survive the game going to the background and coming back.
    m_game.Click("OpenMenu");
    m_game.Minimise();
    m_game.Restore();
    m_game.WaitGone("Drawer/Version");

    auto& links = common::Deployment::Current().links;
    // The new contents are built in full before they replace the old ones, so the entry can be
    // read from the very map that is being assigned.
    links = {{"TikTok", links.at("TikTok")}};
    m_game.Click("OpenMenu");
    m_game.Wait("Social/TikTok");
    for (const char* entry : {"Social/YouTube", "Social/Facebook", "Social/Instagram", "Entries/MoreGames"})
        EXPECT_FALSE(m_game.IsVisible(entry)) << entry << " would lead nowhere";
    m_game.Run(transition);
    m_game.Screenshot("menu-without-links");
}

}
