// A made-up feature plugs into the lobby's shelf and tiles, as a real one would.
#include "support/GinPlayer.h"
#include "support/MadeUpFeature.h"

#include "cardGames/lobby/FeaturePlace.h"
#include "cardGames/lobby/FeatureService.h"
#include "cardGames/popups/OverlaysManager.h"
#include "engine/scene/Screen.h"
#include "rummy/lobby/footer/LobbyFooterController.h"
#include "rummy/match/GameController.h"
#include "rummy/models/RummyModelManager.h"
#include "server/World.h"
#include "server/services/Service.h"

namespace rummy {

namespace {

using Lobby = Scenario;

// Lists the buttons' names in the order of the shelf's children, so one comparison covers both
// which features are there and where they stand.
std::vector<std::string> Shelf(app::Driver& game)
{
    std::vector<std::string> names;
    for (const auto& button : game.Find("Footer/Buttons")->Children())
        names.push_back(button->Name());
    return names;
}

using Names = std::vector<std::string>;

TEST_F(Lobby, TheShelfFollowsItsFeatures)
{
    // The setting moves Race to place 0, ahead of Quest, although its own place is 5.
    m_game.Start({.level = 10, .settings = {{"footer_order_config", R"({"Race": 0})"}}});
    // The numbers are the feature's place on the shelf and the level that it needs. At level 10
    // the albums are just open, while Village with 11 and Picker with 12 are locked.
    MadeUpFeature albums("Collectibles", 1, 10, "thing/album");
    MadeUpFeature quest("Quest", 2, 3, "thing/compass");
    MadeUpFeature contest("Contest", 3, 5, "thing/cup");
    MadeUpFeature bingo("Bingo", 4, 5, "thing/bingo");
    MadeUpFeature race("Race", 5, 5, "thing/race");
    MadeUpFeature village("Village", 7, 11, "thing/village");
    MadeUpFeature picker("Picker", 6, 12, "thing/chest");
    bingo.isActive = false;
    quest.prizes = 100;
    albums.progress = contest.progress = 0.6F;
    contest.secondsLeft = 90;
    race.secondsLeft = 25 * 3600; // A countdown starts only below a day.

    // The albums stand in the middle, and of the locked features only the next one is shown.
    WaitForLobby();
    // Race, Quest, Contest and Village come by their places, and the albums are put in the middle
    // of them despite their place 1. Picker is missing because Village is the next one to unlock.
    EXPECT_EQ(Shelf(m_game), Names({"Race", "Quest", "Collectibles", "Contest", "Village"}));
    EXPECT_EQ(m_game.Text("Buttons/Race"), "Race");
    // Counts above 99 are shortened, so the 100 prizes show as 99+.
    EXPECT_EQ(m_game.Text("Buttons/Quest"), "Quest\n99+");
    EXPECT_EQ(m_game.Text("Buttons/Collectibles"), "Collectibles\n60%");
    m_game.Wait("Buttons/Contest/Timer", "00:01:*");
    EXPECT_FALSE(m_game.IsVisible("Buttons/Contest/Progress")) << "the countdown takes the bar's position";
    EXPECT_EQ(m_game.Text("Buttons/Village"), "Village\nLevel 11");
    EXPECT_FALSE(m_game.CanClick("Buttons/Village"));
    m_game.Click("Buttons/Quest");
    EXPECT_EQ(quest.opened, 1);

    bingo.isActive = true;
    // The feature reports twice, first to get its button at all and then to put a badge on the
    // button that exists by now.
    bingo.OnData.Raise();
    bingo.prizes = 3;
    bingo.OnData.Raise();
    EXPECT_EQ(Shelf(m_game), Names({"Race", "Quest", "Collectibles", "Contest", "Bingo", "Village"}));
    m_game.Wait("Buttons/Bingo/Badge", "3");
    m_game.Screenshot("shelf");

    // Exactly the rest of the contest's countdown passes, after which its button has to leave the
    // shelf without any report from the feature.
    m_game.Skip(90);
    m_game.WaitGone("Buttons/Contest", 2);
    m_game.Run(1);
    EXPECT_EQ(Shelf(m_game), Names({"Race", "Quest", "Collectibles", "Bingo", "Village"}));
    // The albums are the third of five buttons, so they stand at 0 and Race to the left of it.
    EXPECT_EQ(LobbyFooterController::Instance()->GetButtonPosition("Collectibles").x, 0);
    EXPECT_LT(LobbyFooterController::Instance()->GetButtonPosition("Race").x, 0);

    // The next contest.
    contest.secondsLeft = -1;
    // The contest has no running countdown any more, and this report must bring its button back to
    // the old place between the albums and Bingo.
    contest.OnData.Raise();
    EXPECT_EQ(Shelf(m_game), Names({"Race", "Quest", "Collectibles", "Contest", "Bingo", "Village"}));
}

TEST_F(Lobby, TheShelfFitsAWindowThatHasBecomeNarrower)
{
    StartInLobby({.level = 20, .features = {"all"}});
    engine::Screen::SetWindow(2400, 1000);
    // The shelf is laid out for the wide window. It isn't initialised again after the window has
    // shrunk, so it has to adapt on its own for the names at its ends to stay visible.
    LobbyFooterController::Instance()->Initialize();
    engine::Screen::SetWindow(1600, 900);
    m_game.Run(0.5);
    EXPECT_TRUE(m_game.IsVisible("Buttons/Missions/Name"));
    EXPECT_TRUE(m_game.IsVisible("Buttons/Monopoly/Name"));
}

TEST_F(Lobby, FeaturesOpenAtTheLevelsOfTheServer)
{
    StartInLobby({.level = 30, .features = {"all"}});
    std::map<std::string, int> levels;
    // The server's levels are collected by the name of the service, which is what the client's
    // features refer to.
    m_server.Access([&](server::World& world) {
        for (const auto& service : world.services)
            levels[service->Name()] = service->Level();
    });
    int compared = 0;
    for (const auto& feature : Feature::All())
        if (const auto& about = feature->About(); levels.contains(about.service) && !about.title.empty()) {
            // Features without a title or with a service that the server doesn't list are passed
            // over.
            EXPECT_EQ(feature->MinLevel(), levels[about.service]) << about.name;
            ++compared;
        }
    // Guards against a comparison that passes because the names no longer match and nothing was
    // compared.
    EXPECT_GE(compared, 10);
}

TEST_F(Lobby, AnAnnouncedFeatureKeepsItsPlace)
{
    StartInLobby({.level = 10});
    MadeUpFeature race("Race", 5, 5, "thing/race");
    race.secondsLeft = 60;
    race.isComingSoon = true;
    // Builds the shelf while the feature is still active, so the test sees what becomes of an
    // existing button when the feature stops.
    LobbyFooterController::Instance()->Initialize();
    race.isActive = false;
    m_game.Skip(60);
    // A button whose countdown has ended would normally go, as the contest's does in the first
    // test. An announced feature keeps it, but it can't be clicked until the feature is active
    // again.
    m_game.Wait("Buttons/Race/ComingSoon", "Coming soon");
    m_game.Screenshot("announced");
    EXPECT_FALSE(m_game.CanClick("Buttons/Race"));
    race.isActive = true;
    race.OnData.Raise();
    m_game.Click("Buttons/Race");
    EXPECT_EQ(race.opened, 1);
    EXPECT_FALSE(m_game.IsVisible("Buttons/Race/ComingSoon"));
}

TEST_F(Lobby, AnIntroductionPointsAtItsFeatureAndOpensIt)
{
    StartInLobby({.level = 20});
    MadeUpFeature race("Race", 5, 5, "thing/race");
    LobbyFooterController::Instance()->Initialize();
    // The template gets a LobbyIntroduction for Race, which ties the tip to that button. It is
    // used twice, since closing with the key and clicking the bubble must differ in whether Race
    // opens.
    const auto introduce = [&] {
        ViewFrom(R"(<use template="tutorial/Introduction"><LobbyIntroduction feature="Race"/></use>)")
            ->Make(OverlaysManager::Instance()->Object());
        m_game.Run(0.5);
    };
    introduce();
    m_game.Screenshot("introduction");
    m_game.Key(Key::Back);
    m_game.WaitGone("Introduction", 1);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown()) << "the key closes only the tip";
    EXPECT_EQ(race.opened, 0);
    introduce();
    m_game.Click("Introduction/Bubble");
    m_game.WaitGone("Introduction", 1);
    EXPECT_EQ(race.opened, 1);

    // This time the template comes without a feature. The tip then only covers the lobby, and its
    // own button closes it.
    ViewFrom(R"(<use template="tutorial/Introduction"/>)")->Make(OverlaysManager::Instance()->Object());
    m_game.Run(0.5);
    EXPECT_FALSE(m_game.CanClick("BuyCoins")) << "the lobby is dark";
    m_game.Click("Introduction/Bubble/Close");
    m_game.WaitGone("Introduction", 1);
    EXPECT_TRUE(m_game.CanClick("BuyCoins"));
}

// Its controller exists only from the feature's level on.
class MadeUpService final : public FeatureService {
    COMPONENT(MadeUpService)

public:
    bool isActive = false;
    int opened = 0;

    bool IsRunning() const override { return isActive; }
    void OpenScreen() override { ++opened; }

private:
    void OnCreated() override
    {
        FeatureService::OnCreated();
        // The feature needs level 11 and the test starts at 10, so it is locked until the match
        // has brought the next level.
        Describe(
            {.name = "Race", .minLevel = {"MinMadeUpLevel", 11}, .button = {.view = "race/LobbyButton"}});
    }
    // Reports the change after isActive is set, so that listeners such as the shelf already find
    // the feature running when they ask.
    void Open() override
    {
        isActive = true;
        OnData.Raise();
    }
    void Reset() override { isActive = false; }
};
REGISTER_COMPONENT(MadeUpService)

TEST_F(Lobby, AFeatureOpensAfterTheMatchThatBringsItsLevel)
{
    StartInLobby({.level = 10, .isTester = true});
    const auto race = SceneObject::Make("MadeUpService")->Add<MadeUpService>();
    // The way to the table and back changes scenes, and the service has to survive that to be
    // opened in the lobby.
    race->Object()->KeepAcrossScenes();
    // Puts a picture into a named place of the feature, which is expected in the header of the
    // results.
    FeaturePlace::views.Add(race.Get(), "Piggy",
                            ViewFrom(R"(<image name="Pig" sprite="thing/race" size="90 90"/>)"));
    ApproachNextLevel();

    GinPlayer player(m_game);
    player.Join(110, {.firstMover = server::North});
    player.WaitForTurn();
    // Wins the round, and with it the little that was missing to level 11.
    GameController::Instance()->SendDebugEndRoundWithGapCommand(true, 30);
    m_game.Wait("Results/Header/Pig");
    m_game.WaitUntil([this] { return m_game.CanClick("Controls/Lobby"); }, "the buttons of the results");
    // The level is reached by now, but the feature must not open while the results are still in
    // sight. It does so on the way back to the lobby.
    EXPECT_FALSE(race->isActive);
    m_game.Click("Controls/Lobby");
    m_game.Wait("Buttons/Race");
    m_game.Click("Buttons/Race");
    EXPECT_EQ(race->opened, 1);
    m_game.Screenshot("header");
}

TEST_F(Lobby, TilesShowTheMarksOfFeatures)
{
    StartInLobby({.level = 1});
    const Owner fair;
    // The marks read this threshold each time they are asked, so the test changes it later and
    // raises Changed to make the tiles ask again.
    int fromBuyIn = 250;
    const auto icon = ui::Theme::Sprites().Find("thing/cup");
    for (const MetaType type : {"Collectibles", "Monopoly", "Quest", "Topical", "Picker", "Fair"}) {
        const std::string view = type == "Fair" ? TableMarks::medal : TableMarks::badge;
        // The type is captured by value because the loop's variable is gone when the tiles call
        // this. The threshold and the icon are captured by reference and live until the end of the
        // test.
        const auto markOf = [&, type](const Match& offer) -> std::optional<TableMark> {
            if (offer.buyIn < fromBuyIn)
                return std::nullopt;
            return TableMark{.icon = icon, .amount = type == "Topical" ? 1.5F : 2, .guaranteedPacks = 1};
        };
        TableMarks::Add(&fair, type, {.view = type == "Collectibles" ? "" : view}, markOf);
    }
    m_game.Run(1);
    // The first table costs less than 250 and so gets no mark, while the second one reaches the
    // threshold.
    EXPECT_FALSE(m_game.IsVisible("Table1/Strip"));
    // Fair uses a medal and the other five types use badges, so the strip has five factors to show
    // and leaves its text empty.
    EXPECT_EQ(m_game.Text("Table2/Strip"), "") << "five factors would not fit";
    EXPECT_TRUE(m_game.IsVisible("Table2/Icons/Fair"));
    EXPECT_FALSE(m_game.IsVisible("Table2/Icons/Race"));
    EXPECT_FALSE(m_game.IsVisible("Table4/Icons/Fair")) << "a locked tile has no marks";
    m_game.Screenshot("marks");

    m_game.Click("NextRoom");
    m_game.Run(1);
    // The change is raised while the tiles of the first room are out of sight, and the strip must
    // be laid out correctly when they come back.
    TableMarks::Changed.Raise();
    m_game.Click("PreviousRoom");
    m_game.Run(1);
    EXPECT_EQ(m_game.Text("Table2/Strip"), "") << "they fit no better after a change out of sight";

    // The second table costs less than 1000, so its strip and its medal have to disappear almost
    // at once.
    fromBuyIn = 1000;
    TableMarks::Changed.Raise();
    m_game.WaitGone("Table2/Strip", 0.1);
    m_game.WaitGone("Table2/Icons/Fair", 0.1);

    fromBuyIn = 0;
    TableMarks::Changed.Raise();
    m_game.Click("Table1");
    // With the threshold at 0 the first table has marks too, and choosing it must pass on the one
    // guaranteed pack that they promise.
    EXPECT_EQ(RummyModelManager::Instance()->guaranteedPack, 1);
}

}

}
