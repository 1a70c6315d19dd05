// A made-up feature plugs into the lobby's shelf and tiles, as a real one would.
#include "support/GinPlayer.h"
#include "support/MadeUpFeature.h"

#include "cardGames/lobby/FeaturePlace.h"
#include "cardGames/lobby/FeatureService.h"
#include "cardGames/popups/OverlaysManager.h"
#include "rummy/lobby/footer/LobbyFooterController.h"
#include "rummy/match/GameController.h"
#include "rummy/models/RummyModelManager.h"

namespace rummy {

namespace {

using Lobby = Scenario;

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
    game.Start({.level = 10, .settings = {{"footer_order_config", R"({"Race": 0})"}}});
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
    race.secondsLeft = 24 * 3600; // A countdown starts only below a day.

    // The albums stand in the middle, and of the locked features only the next one is shown.
    WaitForLobby();
    EXPECT_EQ(Shelf(game), Names({"Race", "Quest", "Collectibles", "Contest", "Village"}));
    EXPECT_EQ(game.Text("Buttons/Race"), "Race");
    EXPECT_EQ(game.Text("Buttons/Quest"), "Quest\n99+");
    EXPECT_EQ(game.Text("Buttons/Collectibles"), "Collectibles\n60%");
    game.Wait("Buttons/Contest/Timer", "00:01:2*");
    EXPECT_FALSE(game.IsVisible("Buttons/Contest/Progress")) << "the countdown takes the bar's position";
    EXPECT_EQ(game.Text("Buttons/Village"), "Village\nLVL 11");
    EXPECT_FALSE(game.CanClick("Buttons/Village"));
    game.Click("Buttons/Quest");
    EXPECT_EQ(quest.opened, 1);

    bingo.isActive = true;
    bingo.OnData.Raise();
    bingo.prizes = 3;
    bingo.OnData.Raise();
    EXPECT_EQ(Shelf(game), Names({"Race", "Quest", "Collectibles", "Contest", "Bingo", "Village"}));
    game.Wait("Buttons/Bingo/Badge", "3");
    game.Screenshot("shelf");

    game.Skip(90);
    game.WaitGone("Buttons/Contest", 2);
    game.Run(1);
    EXPECT_EQ(Shelf(game), Names({"Race", "Quest", "Collectibles", "Bingo", "Village"}));
    EXPECT_EQ(LobbyFooterController::Instance()->GetButtonPosition("Collectibles").x, 0);
    EXPECT_LT(LobbyFooterController::Instance()->GetButtonPosition("Race").x, 0);

    // The next contest.
    contest.secondsLeft = -1;
    contest.OnData.Raise();
    EXPECT_EQ(Shelf(game), Names({"Race", "Quest", "Collectibles", "Contest", "Bingo", "Village"}));
}

TEST_F(Lobby, AClosedFeatureKeepsItsPlaceAndSaysWhenItOpens)
{
    StartInLobby({.level = 10});
    MadeUpFeature quest("Quest", 1, 3, "thing/compass");
    MadeUpFeature race("Race", 5, 5, "thing/race");
    quest.secondsLeft = 60;
    race.isActive = false;
    race.secondsUntilOpen = 47 * 3600;
    LobbyFooterController::Instance()->Initialize();
    game.Wait("Buttons/Race/ComingSoon", "*46:59:5*");
    game.Screenshot("closed");
    game.Click("Buttons/Race");
    game.Wait("MessagePopup/Message", "Race\nOpens again in *");
    game.Click("MessagePopup/OK");
    EXPECT_EQ(race.opened, 0);

    quest.secondsUntilOpen = 3 * 24 * 3600; // It closes when its countdown has ended.
    game.Skip(60);
    game.Wait("Buttons/Quest/ComingSoon", "*3 Days");
    race.isActive = true;
    race.OnData.Raise();
    game.Click("Buttons/Race");
    EXPECT_EQ(race.opened, 1);
    EXPECT_FALSE(game.IsVisible("Buttons/Race/ComingSoon"));
}

TEST_F(Lobby, AnIntroductionPointsAtItsFeatureAndOpensIt)
{
    StartInLobby({.level = 20});
    MadeUpFeature race("Race", 5, 5, "thing/race");
    LobbyFooterController::Instance()->Initialize();
    const auto introduce = [&] {
        ViewFrom(R"(<use template="tutorial/Introduction"><LobbyIntroduction feature="Race"/></use>)")
            ->Make(OverlaysManager::Instance()->Object());
        game.Run(0.5);
    };
    introduce();
    game.Screenshot("introduction");
    game.Key(Key::Back);
    game.WaitGone("Introduction", 1);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown()) << "the key closes only the tip";
    EXPECT_EQ(race.opened, 0);
    introduce();
    game.Click("Introduction/Bubble");
    game.WaitGone("Introduction", 1);
    EXPECT_EQ(race.opened, 1);

    ViewFrom(R"(<use template="tutorial/Introduction"/>)")->Make(OverlaysManager::Instance()->Object());
    game.Run(0.5);
    EXPECT_FALSE(game.CanClick("BuyCoins")) << "the lobby is dark";
    game.Click("Introduction/Bubble/Close");
    game.WaitGone("Introduction", 1);
    EXPECT_TRUE(game.CanClick("BuyCoins"));
}

// Its controller exists only from the feature's level on.
class FairService final : public FeatureService {
    COMPONENT(FairService)

public:
    bool isActive = false;
    int opened = 0;

    bool IsRunning() const override { return isActive; }
    void OpenScreen() override { ++opened; }

private:
    void OnCreated() override
    {
        FeatureService::OnCreated();
        Describe({.name = "Race", .minLevel = {"MinFairLevel", 11}, .button = {.view = "race/LobbyButton"}});
    }
    void Open() override
    {
        isActive = true;
        OnData.Raise();
    }
    void Reset() override { isActive = false; }
};
REGISTER_COMPONENT(FairService)

TEST_F(Lobby, AFeatureOpensAfterTheMatchThatBringsItsLevel)
{
    StartInLobby({.level = 10, .isTester = true});
    const auto race = SceneObject::Make("FairService")->Add<FairService>();
    race->Object()->KeepAcrossScenes();
    FeaturePlace::Views.Add(race.Get(), "Piggy",
                            ViewFrom(R"(<image name="Pig" sprite="thing/race" size="90 90"/>)"));
    ApproachNextLevel();

    GinPlayer player(game);
    player.Join(110, {.firstMover = server::North});
    player.WaitForTurn();
    GameController::Instance()->SendDebugEndRoundWithGapCommand(true, 30);
    game.Wait("Results/Header/Pig");
    game.WaitUntil([this] { return game.CanClick("Controls/Lobby"); }, "the buttons of the results");
    EXPECT_FALSE(race->isActive);
    game.Click("Controls/Lobby");
    game.Wait("Buttons/Race");
    game.Click("Buttons/Race");
    EXPECT_EQ(race->opened, 1);
    game.Screenshot("header");
}

TEST_F(Lobby, TilesShowTheMarksOfFeatures)
{
    StartInLobby({.level = 1});
    const Owner fair;
    int fromBuyIn = 250;
    const auto icon = ui::Theme::Sprites().Find("thing/cup");
    for (const MetaType type : {"Collectibles", "Monopoly", "Quest", "Topical", "Picker", "Contest"}) {
        TableMarks::Add(&fair, type, [&, type](const Match& offer) -> std::optional<TableMark> {
            if (offer.m_buy_in < fromBuyIn)
                return std::nullopt;
            return TableMark{.icon = icon, .amount = type == "Topical" ? 1.5F : 2, .guaranteedPacks = 1};
        });
    }
    game.Run(1);
    EXPECT_FALSE(game.IsVisible("Table1/Strip"));
    EXPECT_EQ(game.Text("Table2/Strip"), "2\n×2\n×2\n×1.5\n×2");
    EXPECT_TRUE(game.IsVisible("Table2/Icons/Contest"));
    EXPECT_FALSE(game.IsVisible("Table2/Icons/Race"));
    EXPECT_FALSE(game.IsVisible("Table4/Icons/Contest")) << "a locked tile has no marks";
    game.Screenshot("marks");

    fromBuyIn = 1000;
    TableMarks::Changed.Raise();
    game.WaitGone("Table2/Strip", 0.1);
    game.WaitGone("Table2/Icons/Contest", 0.1);

    fromBuyIn = 0;
    TableMarks::Changed.Raise();
    game.Click("Table1");
    EXPECT_EQ(RummyModelManager::Instance()->garanteedPack, 1);
}

}

}
