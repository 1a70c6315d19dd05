#include "support/Scenario.h"

#include "common/base/Deployment.h"
#include "rummy/lobby/rooms/LobbyMainPanelView.h"

namespace {

using Lobby = Scenario;
using engine::Vector2;

constexpr std::array roomNames{"Valley Inn",  "Mill Bridge", "High Pasture", "Heather Moor",
                               "Ridge House", "Cairn Hall",  "The Summit"};
constexpr double transition = 1; // Long enough for a room or a page to settle.

void ExpectRoom(app::Driver& game, const std::string& name)
{
    game.Run(transition);
    EXPECT_EQ(game.Text("Worlds/Room/Name"), name);
}

void GoToFirstRoom(app::Driver& game)
{
    for (game.Run(transition); game.IsVisible("PreviousRoom"); game.Run(transition))
        game.Click("PreviousRoom");
}

// Moves the pointer by the same distance in each of several frames.
void Swipe(app::Driver& game, Vector2 from, float step, int frames = 10)
{
    game.Press(from);
    for (int frame = 1; frame <= frames; ++frame)
        game.MoveTo(from + Vector2{step * float(frame), 0});
    game.Release();
}

TEST_F(Lobby, TheArrowsLeadThroughAllSevenRooms)
{
    StartInLobby({.level = 8, .coins = 1'234'567'890});
    GoToFirstRoom(game);
    for (const std::string name : roomNames) {
        ExpectRoom(game, name);
        EXPECT_EQ(game.Count("Pages/MatchView"), 4);
        game.Screenshot(name);
        if (name != roomNames.back())
            game.Click("NextRoom");
    }
    EXPECT_FALSE(game.IsVisible("NextRoom"));
    game.Click("PreviousRoom");
    ExpectRoom(game, "Cairn Hall");
}

TEST_F(Lobby, ASwipeMovesOneRoomAndNeverJoinsATable)
{
    StartInLobby();
    GoToFirstRoom(game);
    const Vector2 tile = game.MiddleOf("Table2");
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
        Swipe(game, each.from, each.step, each.frames);
        ExpectRoom(game, each.room);
        EXPECT_EQ(game.Log().find("ConnectFlow - ConnectToTable"), std::string::npos);
    }
}

TEST_F(Lobby, ATabHoldsInEveryRoomAndWhenTheRoomsAreBuiltAgain)
{
    StartInLobby();
    GoToFirstRoom(game);
    game.Wait("Pages/regular/Table1/Goal", "50 points");

    game.Click("Tabs/[Long]");
    game.Wait("Pages/long/Table1/Goal", "100 points");
    game.Run(transition);
    EXPECT_FALSE(game.IsVisible("Pages/regular"));
    game.Click("NextRoom");
    ExpectRoom(game, "Mill Bridge");
    EXPECT_TRUE(game.IsVisible("Pages/long"));

    rummy::LobbyMainPanelView::Instance()->PopulateRooms();
    game.Run(transition);
    EXPECT_TRUE(game.IsVisible("Pages/long"));
    game.Click("Tabs/[Fast]");
    game.Wait("Pages/fast/Table1/Goal", "1 round");
}

TEST_F(Lobby, ARoomThatLeavesDuringAChangeOfPagesBlocksNothing)
{
    StartInLobby();
    GoToFirstRoom(game);
    game.Click("Tabs/[Long]");
    rummy::LobbyMainPanelView::Instance()->SetInitialWorldView(2);
    ExpectRoom(game, "Mill Bridge");
    game.Click("PreviousRoom");
    ExpectRoom(game, "Valley Inn");
    EXPECT_EQ(game.Count("Pages/long/MatchView"), 4);
    EXPECT_FALSE(game.IsVisible("Pages/regular"));
}

TEST_F(Lobby, ATileJoinsItsTableOnlyWithTheLevelAndTheCoins)
{
    StartInLobby({.level = 1, .coins = 100});
    ExpectRoom(game, "Valley Inn");

    game.Wait("Table4/Lock", "Level 2");
    game.Click("Table4");
    game.Wait("MessagePopup", "Continue playing until you reach level 2");
    game.Click("MessagePopup/OK");

    game.Wait("Table2/BuyIn", "*250");
    game.Click("Table2");
    game.Wait("InsufficientFundsPopup/Missing", "*150*");
    game.Click("InsufficientFundsPopup/CloseButton");
    game.Click("FreeCoinsPopup/CloseButton");
    EXPECT_EQ(game.Log().find("ConnectFlow - ConnectToTable"), std::string::npos);

    game.Click("Table1");
    game.Wait("SearchingForPlayerPopup");
    game.WaitUntil([&] { return Account().coins == 0; }, "the buy-in is paid");
}

TEST_F(Lobby, TheDailyBonusComesDueAfterTheHourlyOneWasCollected)
{
    StartInLobby();
    server.Change(app::Driver::PlayerId, [](server::Player& player) {
        player.records["bonuses"].Set("nextDaily", engine::Clock::UnixSeconds() + 20);
    });
    game.Restart();
    WaitForLobby();
    game.Click("HourlyBonus/Collect");
    game.Wait("HourlyCountdown");
    game.Run(20);
    EXPECT_TRUE(game.IsVisible("DailyBonus/Collect"));
}

TEST_F(Lobby, TheHourlyBonusCountsDownAndIsThenOffered)
{
    StartInLobby();
    game.Wait("DailyBonus/Collect");
    game.Wait("Bonuses/Badge", "2");
    EXPECT_FALSE(game.IsVisible("HourlyBonus")) << "the daily bonus comes first";

    const int64_t now = engine::Clock::UnixSeconds();
    server.Change(app::Driver::PlayerId, [&](server::Player& player) {
        player.records["bonuses"].Set("nextDaily", now + 5000).Set("nextHourly", now + 70);
    });
    game.Restart();
    WaitForLobby();
    game.Wait("HourlyCountdown", "00:01:00");
    EXPECT_FALSE(game.IsVisible("Bonuses/Badge"));
    game.Screenshot("countdown");
    game.Run(59);
    EXPECT_FALSE(game.IsVisible("HourlyBonus"));
    game.Wait("HourlyBonus/Collect", "*500", 3);
    game.Wait("Bonuses/Badge", "1");
    game.Screenshot("offered");

    game.Click("HourlyBonus/Collect");
    game.Wait("HourlyCountdown", "00:59:*");
    game.Wait("Header/CoinBox", "50,500");
    EXPECT_EQ(Account().coins, 50'500);
}

TEST_F(Lobby, TheBackKeyClosesAnOpenMenuBeforeItOffersToLeave)
{
    StartInLobby();
    game.Click("OpenMenu");
    game.Wait("Drawer/Version");
    game.Key(engine::render::Key::Back);
    game.WaitGone("Drawer/Version");
    EXPECT_FALSE(game.IsVisible("QuestionPopup"));
    game.Run(transition);
    game.Key(engine::render::Key::Back);
    game.Wait("QuestionPopup");
}

TEST_F(Lobby, ADoubleClickOpensTheNextPopupOnce)
{
    StartInLobby();
    game.Click("Header/Player");
    game.DoubleClick("ChangeDeck");
    game.Wait("CardDeckSelectionPopup");
    game.Key(engine::render::Key::Back);
    game.WaitGone("CardDeckSelectionPopup");
    game.Run(transition);
    EXPECT_FALSE(game.IsVisible("CardDeckSelectionPopup"));
}

TEST_F(Lobby, EveryEntryOfTheMenuLeadsSomewhere)
{
    StartInLobby({.settings = {{"PromoCodeLevel", 10}}});
    const auto& deployment = common::Deployment::Current();

    game.Click("OpenMenu");
    game.Wait("Drawer/Version", "Version: *_1");
    EXPECT_FALSE(game.IsVisible("Entries/Support")) << "only paying players have it";
    game.Run(transition);
    game.Screenshot("menu");
    const std::pair<const char*, std::string> pages[] = {
        {"Entries/Help", deployment.helpUrl + "?"},
        {"Entries/Privacy", deployment.helpUrl + "/privacy?"},
        {"Social/YouTube", deployment.links.at("YouTube")},
        {"Social/Facebook", deployment.links.at("Facebook")},
        {"Social/Instagram", deployment.links.at("Instagram")},
        {"Social/TikTok", deployment.links.at("TikTok")},
    };
    for (const auto& [entry, address] : pages) {
        game.Click(entry);
        game.Run(0.2);
        ASSERT_FALSE(game.OpenedAddresses().empty());
        EXPECT_TRUE(game.OpenedAddresses().back().starts_with(address)) << entry;
    }
    game.Click("CloseMenu");

    const std::pair<const char*, const char*> popups[] = {
        {"Entries/Profile", "RummyPlayerProfilePopup"}, {"Entries/Settings", "SettingsPopup"},
        {"Entries/HowToPlay", "HowToPlayPopup"},        {"Entries/Invite", "SocialPopup"},
        {"Entries/PromoCode", "RedeemCodePopup"},       {"Entries/MoreGames", "RummyAppsPopup"},
    };
    for (const auto& [entry, popup] : popups) {
        game.Click("OpenMenu");
        game.Click(entry);
        game.Wait(popup);
        game.Run(transition);
        EXPECT_FALSE(game.IsVisible("Drawer/Version")) << entry;
        game.Click(std::string(popup) + "/CloseButton");
        game.WaitGone(popup);
    }

    game.Click("OpenMenu");
    game.Minimise();
    game.Restore();
    game.WaitGone("Drawer/Version");
}

}
