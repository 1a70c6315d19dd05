// A made-up feature plugs into the lobby's shelf and tiles, as a real one would.
#include "support/GinPlayer.h"
#include "support/ViewFrom.h"

#include "cardGames/lobby/FeaturePlace.h"
#include "cardGames/lobby/FeatureService.h"
#include "cardGames/lobby/Openers.h"
#include "cardGames/lobby/TableMarks.h"
#include "cardGames/popups/OverlaysManager.h"
#include "rummy/lobby/footer/FooterWidgets.h"
#include "rummy/lobby/footer/LobbyFooterController.h"
#include "rummy/match/GameController.h"
#include "rummy/models/RummyModelManager.h"

namespace rummy {

namespace {

using Lobby = Scenario;

struct Fair : Owner {
    Fair(MetaType type, std::string name, std::string_view thing, int order, int minLevel);

    std::string name;
    int minLevel;
    bool isActive = true;
    int64_t secondsLeft = -1;
    int prizes = 0;
    float progress = 0;
    int opened = 0;
    Event<> OnData;

    static inline Registry<std::string, Fair*> byName;
};

class FairButton final : public LobbyFooterBaseButton {
    COMPONENT(FairButton)

public:
    int GetMinLevel() const override { return Model().minLevel; }
    bool IsFeatureActive() const override { return Model().isActive; }

private:
    Fair& Model() const { return **Fair::byName.Find(Object()->Name()); }

    std::string SettingsPrefix() const override { return Object()->Name(); }
    void ListenForActivation() override { Model().OnData.Add(this, &FairButton::CheckActivation); }
    void SetListeners() override { Model().OnData.Add(this, &FairButton::UpdateButton); }
    void OnClick() override { ++Model().opened; }
    int64_t GetRemainingSeconds() const override { return Model().secondsLeft; }
    void InitializeNotifications() override { m_notificationBadge->SetNotification(Model().prizes); }
    void SetProgressBar() override
    {
        m_progressBar->InitializeWithProgressionPercent(Model().progress, 0.6F);
    }
};

REGISTER_COMPONENT(FairButton)

Fair::Fair(MetaType type, std::string fairName, std::string_view thing, int order, int minLevel)
    : name(std::move(fairName)), minLevel(minLevel)
{
    const auto button = ViewFrom(Format(R"(<use template="lobby/footer/FeatureButton" name="{0}"><FairButton/>
        <change node="Thing" sprite="{1}"/><change node="Name" text="{0}"/></use>)",
                                        name, thing));
    byName.Add(this, name, this);
    Openers::FooterButtons.Add(this, type, {button, order});
}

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
    Fair albums(MetaType::Collectibles, "Albums", "thing/album", 1, 10);
    Fair quest(MetaType::Quest, "Quest", "thing/compass", 2, 3);
    Fair contest(MetaType::Contest, "Contest", "thing/cup", 3, 5);
    Fair bingo(MetaType::Bingo, "Bingo", "thing/bingo", 4, 5);
    Fair race(MetaType::Race, "Race", "thing/race", 5, 5);
    Fair village(MetaType::Monopoly, "Village", "thing/village", 7, 11);
    Fair picker(MetaType::Picker, "Picker", "thing/chest", 6, 12);
    bingo.isActive = false;
    quest.prizes = 100;
    albums.progress = contest.progress = 0.6F;
    quest.progress = 0.59F;
    contest.secondsLeft = 90;
    race.secondsLeft = 24 * 3600; // A countdown starts only below a day.

    // The albums stand in the middle, and of the locked features only the next one is shown.
    WaitForLobby();
    EXPECT_EQ(Shelf(game), Names({"Race", "Quest", "Albums", "Contest", "Village"}));
    EXPECT_EQ(game.Text("Buttons/Race"), "Race");
    EXPECT_EQ(game.Text("Buttons/Quest"), "Quest\n99+");
    EXPECT_EQ(game.Text("Buttons/Albums"), "Albums\n60%");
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
    EXPECT_EQ(Shelf(game), Names({"Race", "Quest", "Albums", "Contest", "Bingo", "Village"}));
    game.Wait("Buttons/Bingo/Badge", "3");
    game.Screenshot("shelf");

    game.Skip(90);
    game.WaitGone("Buttons/Contest", 2);
    game.Run(1);
    EXPECT_EQ(Shelf(game), Names({"Race", "Quest", "Albums", "Bingo", "Village"}));
    EXPECT_EQ(LobbyFooterController::Instance()->GetButtonPosition(MetaType::Collectibles).x, 0);
    EXPECT_LT(LobbyFooterController::Instance()->GetButtonPosition(MetaType::Race).x, 0);

    // The next contest.
    contest.secondsLeft = -1;
    contest.OnData.Raise();
    EXPECT_EQ(Shelf(game), Names({"Race", "Quest", "Albums", "Contest", "Bingo", "Village"}));
}

TEST_F(Lobby, AnIntroductionPointsAtItsFeatureAndOpensIt)
{
    StartInLobby({.level = 20});
    Fair race(MetaType::Race, "Race", "thing/race", 5, 5);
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
    game.Click("BuyCoins");
    game.WaitGone("Introduction", 1);
    game.Key(Key::Back);
    game.WaitGone("IMSCashierPopup", 1);
}

// Its controller exists only from the feature's level on.
class FairService final : public FeatureService {
    COMPONENT(FairService)

public:
    Fair* fair = nullptr;

private:
    int MinLevel() const override { return fair->minLevel; }
    void Open() override
    {
        fair->isActive = true;
        fair->OnData.Raise();
    }
    void Reset() override { fair->isActive = false; }
};
REGISTER_COMPONENT(FairService)
TEST_F(Lobby, AFeatureOpensAfterTheMatchThatBringsItsLevel)
{
    StartInLobby({.level = 10, .isTester = true});
    Fair race(MetaType::Race, "Race", "thing/race", 5, 11);
    race.isActive = false;
    const auto service = SceneObject::Make("FairService")->Add<FairService>();
    service->fair = &race;
    service->Object()->KeepAcrossScenes();
    FeaturePlace::Views.Add(&race, FeaturePlace::Of::Piggy,
                            ViewFrom(R"(<image name="Pig" sprite="thing/race" size="90 90"/>)"));
    ApproachNextLevel();

    GinPlayer player(game);
    player.Join(110, {.firstMover = server::North});
    player.WaitForTurn();
    GameController::Instance()->SendDebugEndRoundWithGapCommand(true, 30);
    game.Wait("Results/Header/Pig");
    game.WaitUntil([this] { return game.CanClick("Controls/Lobby"); }, "the buttons of the results");
    EXPECT_FALSE(race.isActive);
    game.Click("Controls/Lobby");
    game.Wait("Buttons/Race");
    game.Click("Buttons/Race");
    EXPECT_EQ(race.opened, 1);
    game.Screenshot("header");
}

TEST_F(Lobby, TilesShowTheMarksOfFeatures)
{
    StartInLobby({.level = 1});
    const Owner fair;
    int fromBuyIn = 250;
    const auto icon = ui::Theme::Sprites().Find("thing/cup");
    for (const MetaType type : {MetaType::Collectibles, MetaType::Monopoly, MetaType::Quest,
                                MetaType::Topical, MetaType::Picker, MetaType::Contest}) {
        TableMarks::Add(&fair, type, [&, type](const Match& offer) -> std::optional<TableMark> {
            if (offer.m_buy_in < fromBuyIn)
                return std::nullopt;
            return TableMark{
                .icon = icon, .amount = type == MetaType::Topical ? 1.5F : 2, .guaranteedPacks = 1};
        });
    }
    game.Run(1);
    EXPECT_FALSE(game.IsVisible("Table1/Strip"));
    EXPECT_EQ(game.Text("Table2/Strip"), "2\n2X\n2X\n1.5X\n2X");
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
