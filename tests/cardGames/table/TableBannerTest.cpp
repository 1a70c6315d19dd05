#include "common/services/SettingsTest.h"
#include "support/TestModels.h"

#include "cardGames/endGame/EndOfMatch.h"
#include "cardGames/table/TableBannerView.h"
#include "engine/content/Assets.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LineGroup.h"
#include "support/ReadTemplate.h"

using namespace engine;
using cardGames::MetaFeatures;
using cardGames::MetaPanel;
using cardGames::TableBannerView;

namespace tableBannerTest {

class Beginner final : public cardGames::User {
public:
    bool IsNeverPlayedInThisApp() const override { return false; }
    bool IsNeverPlayedInAnyApp() const override { return false; }
    bool IsBeginner() const override { return true; }
};

class Feature final : public Component, public MetaPanel {
    COMPONENT(Feature)

public:
    bool IsLive() const override { return live; }
    void OnRound(bool isFromLoseFocus) override { rounds += isFromLoseFocus ? "again " : "new "; }
    void HideUnclaimedNotification() override { showsCounter = false; }

    bool showsCounter = true;
    bool live = true;
    std::string rounds;
};
REGISTER_COMPONENT(Feature)

class TableBannerTest : public SettingsTest {
protected:
    TableBannerTest()
    {
        content::SetAssetsFolder(AssetsFolder);
        strip = Template::Make("table/TableBanners")->Get<TableBannerView>();
        for (const auto& holder : strip->Object()->Find("Strip")->Children()) {
            Destroy(holder->Get<MetaPanel>().As<Component>()); // the marketing banners' own
            SceneObject::Make("Panel", holder.Get())->Add<Feature>();
        }
    }

    Ref<Feature> Panel(MetaFeatures feature) const { return strip->PanelOf<Feature>(feature); }
    std::string Shown() const
    {
        std::string names;
        for (const auto& holder : strip->Object()->Find("Strip")->Children())
            if (holder->IsShown())
                names += holder->Name() + " ";
        return names;
    }

    Ref<TableBannerView> strip;
};

TEST_F(TableBannerTest, GivesItsRoomToTheFirstFeaturesThatAreLive)
{
    strip->Init(false);
    EXPECT_EQ(Shown(), "Quest Topical DailyMissions Monopoly ");

    Panel(MetaFeatures::Quest)->live = false;
    Panel(MetaFeatures::Monopoly)->live = false;
    strip->Init(true);
    EXPECT_EQ(Shown(), "Topical DailyMissions Picker AdHocMissions ");
    EXPECT_EQ(Panel(MetaFeatures::Topical)->rounds, "new again ");
    EXPECT_EQ(Panel(MetaFeatures::Quest)->rounds, "new ");
}

TEST_F(TableBannerTest, ANewRoundHidesCountersAndPutsTheStripBack)
{
    const auto row = strip->Object()->Find<ui::LineGroup>("Strip");
    const Vector2 start = row->Object()->AnchoredPosition();
    row->Object()->SetAnchoredPosition({});
    row->SetPadding({.left = 40});
    strip->Init(false);
    EXPECT_EQ(row->Object()->AnchoredPosition(), start);
    EXPECT_EQ(row->Padding().left, 0);
    EXPECT_FALSE(Panel(MetaFeatures::Topical)->showsCounter);
    EXPECT_TRUE(Panel(MetaFeatures::Quest)->showsCounter);
}

TEST_F(TableBannerTest, GoesByWhatTheMakersSay)
{
    Load(data::Json::Object({{"MetaFeaturesViewConfig", R"({"meta_panel_config": [
        {"game_state": 1, "allowed_panels": 9, "meta_priorities": [{"priority": 1, "meta": 0}]},
        {"game_state": 2, "allowed_panels": 2, "meta_priorities": [
            {"priority": 3, "meta": 0}, {"priority": 1, "meta": 99}, {"priority": 2, "meta": 5},
            {"priority": 2, "meta": 7}]}]})"}}));
    strip->Init(false);
    EXPECT_EQ(Shown(), "Picker BattlePass ");
}

TEST_F(TableBannerTest, TheShippedSettingsLetThePlayerMeetEveryPanel)
{
    Load(data::Json::Parse(*content::ReadAsset("config/settings.json")));
    struct Case {
        std::string live;
        std::string atTheTable;
        std::string inTheResults;
    };
    const Case cases[] = {
        {"Topical DailyMissions BattlePass ", "Topical DailyMissions BattlePass ",
         "Topical DailyMissions BattlePass "},
        {"DailyMissions Monopoly Picker BattlePass ", "DailyMissions Monopoly Picker BattlePass ",
         "DailyMissions Monopoly Picker BattlePass "},
        {"Quest DailyMissions AdHocMissions SpecialOffer BattlePass ",
         "Quest DailyMissions AdHocMissions SpecialOffer ",
         "Quest DailyMissions AdHocMissions SpecialOffer BattlePass "},
    };
    for (const auto& [live, atTheTable, inTheResults] : cases) {
        for (const auto& holder : strip->Object()->Find("Strip")->Children())
            holder->GetBelow<Feature>(true)->live = live.find(holder->Name()) != live.npos;
        strip->Init(false);
        EXPECT_EQ(Shown(), atTheTable);
        cardGames::EndOfMatch::Covering.Raise(true);
        EXPECT_EQ(Shown(), inTheResults);
    }
}

TEST_F(TableBannerTest, SparesBeginners)
{
    strip->Init(false);
    SceneObject::Make("Models")->Add<testModels::Models>()->SetUser(std::make_shared<Beginner>());
    strip->Init(false);
    EXPECT_EQ(Shown(), "");
}

TEST_F(TableBannerTest, ClosesTheOpenTooltipAtAPressElsewhere)
{
    int closed = 0;
    strip->OnCloseClicked.Add(nullptr, [&] { ++closed; });
    strip->HandleBannerClearButton(true);
    EXPECT_TRUE(strip->Object()->Find("Close")->IsShown());
    strip->Button_CloseTooltip();
    EXPECT_FALSE(strip->Object()->Find("Close")->IsShown());
    EXPECT_EQ(closed, 1);
}

TEST_F(TableBannerTest, LiftsPanelsWithTheirLayersInOrder)
{
    const auto panel = Panel(MetaFeatures::DailyMissions)->Object();
    const auto below = panel->Add<ui::Canvas>();
    const auto above = SceneObject::Make("Above", panel)->Add<ui::Canvas>();
    below->SetOrder(7);
    above->SetOrder(9);
    strip->OverrideSortingOrderForQuestAndMission();
    EXPECT_EQ(below->Order(), 21000);
    EXPECT_EQ(above->Order(), 21002);
}

}
