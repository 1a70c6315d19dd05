/*
 * Checks which feature panels the strip at the table shows and in which order. The fixture creates
 * made-up features, builds the strip from its template and puts a fake panel into each holder, so
 * that a test can switch a feature off and see which rounds it was told about. Init hands out the
 * places for a round, and the Covering event at the end of a match can add one more. Remote
 * settings and the kind of user change what Init chooses.
 */
#include "common/services/SettingsTest.h"
#include "support/MadeUpFeature.h"
#include "support/TestModels.h"

#include "cardGames/match/EndOfMatch.h"
#include "cardGames/table/TableBannerView.h"
#include "engine/content/Assets.h"
#include "engine/scene/Template.h"
#include "engine/ui/LineGroup.h"
#include "support/ReadTemplate.h"

using namespace engine;
using cardGames::MetaPanel;
using cardGames::TableBannerView;

namespace tableBannerTest {

// Has played before and is still a beginner, so an empty strip can only be due to IsBeginner.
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

    // The tests switch live to take a feature out of the choice and read rounds to see the calls
    // of OnRound in order.
    bool showsCounter = true;
    bool live = true;
    std::string rounds;
};
REGISTER_COMPONENT(Feature)

class TableBannerTest : public SettingsTest {
protected:
    TableBannerTest()
    {
        content::SetAssetsFolder(assetsFolder);
        // Without remote settings the position decides the order; the number is what those
        // settings call "meta". The features are added out of order, so the order seen in the
        // strip can't come from here.
        const auto add = [&](const char* name, int position, int number, bool isForResults = false) {
            m_features.push_back(std::make_unique<cardGames::MadeUpFeature>(
                name, 0, 1, "thing/cup",
                cardGames::Feature::TablePanel{"qa/kit/MetaPanel", position, number, isForResults}));
        };
        add("Pass", 8, 7, true);
        add("Missions", 3, 2);
        add("Quest", 1, 0);
        add("Fair", 2, 1);
        // Made after the features, because the loop below expects a holder for each of them.
        m_strip = Template::Make("table/TableBanners")->Get<TableBannerView>();
        for (const auto& holder : m_strip->Object()->Find("Strip")->Children()) {
            for (const auto& child : holder->Children())
                child->Destroy();
            Destroy(holder->Get<MetaPanel>().As<Component>()); // the marketing banners' own
            SceneObject::Make("Panel", holder.Get())->Add<Feature>();
        }
    }

    Ref<Feature> Panel(const char* feature) const { return m_strip->PanelOf<Feature>(feature); }
    // Follows the order of the children, so the text tells the order of the places as well as who
    // has one.
    std::string Shown() const
    {
        std::string names;
        for (const auto& holder : m_strip->Object()->Find("Strip")->Children())
            if (holder->IsShown())
                names += holder->Name() + " ";
        return names;
    }

    std::vector<std::unique_ptr<cardGames::MadeUpFeature>> m_features;
    Ref<TableBannerView> m_strip;
};

TEST_F(TableBannerTest, GivesItsPlacesToTheFirstFeaturesThatAreLive)
{
    m_strip->Init(false);
    // Four places: Pass is left out because it belongs to the results, and SpecialOffer is live
    // but comes fifth.
    EXPECT_EQ(Shown(), "Quest Fair Missions AdHocMissions ");

    Panel("Quest")->live = false;
    Panel("AdHocMissions")->live = false;
    // Two features are off, so SpecialOffer moves up and only three are shown. Quest isn't told
    // about this round, as its rounds show.
    m_strip->Init(true);
    EXPECT_EQ(Shown(), "Fair Missions SpecialOffer ");
    EXPECT_EQ(Panel("Fair")->rounds, "new again ");
    EXPECT_EQ(Panel("Quest")->rounds, "new ");
}

TEST_F(TableBannerTest, TheResultsAddAPlaceForWhatBelongsToThem)
{
    m_strip->Init(false);
    cardGames::EndOfMatch::Covering.Raise(true);
    EXPECT_EQ(Shown(), "Quest Fair Missions AdHocMissions Pass ");
}

TEST_F(TableBannerTest, ANewRoundPutsTheStripBack)
{
    const auto row = m_strip->Object()->Find<ui::LineGroup>("Strip");
    const Vector2 start = row->Object()->AnchoredPosition();
    // Plays a strip that was moved and padded; Init has to restore the template's position and a
    // left padding of 0.
    row->Object()->SetAnchoredPosition({});
    row->SetPadding({.left = 40});
    m_strip->Init(false);
    EXPECT_EQ(row->Object()->AnchoredPosition(), start);
    EXPECT_EQ(row->Padding().left, 0);
}

TEST_F(TableBannerTest, RemoteSettingsGiveAnotherOrder)
{
    // The entry of game state 2 applies and allows two panels. Meta 99 has the first priority but
    // belongs to no feature, so it uses up no place. 3 and 7 share priority 2 and keep their
    // listed order, which leaves nothing for 0, Quest. Covering adds no place here, as the next
    // expectation shows.
    Load(data::Json::Object({{"MetaFeaturesViewConfig", R"({"meta_panel_config": [
        {"game_state": 1, "allowed_panels": 9, "meta_priorities": [{"priority": 1, "meta": 0}]},
        {"game_state": 2, "allowed_panels": 2, "meta_priorities": [
            {"priority": 3, "meta": 0}, {"priority": 1, "meta": 99}, {"priority": 2, "meta": 3},
            {"priority": 2, "meta": 7}]}]})"}}));
    m_strip->Init(false);
    EXPECT_EQ(Shown(), "AdHocMissions Pass ");
    cardGames::EndOfMatch::Covering.Raise(true);
    EXPECT_EQ(Shown(), "AdHocMissions Pass ");
}

TEST_F(TableBannerTest, SparesBeginners)
{
    m_strip->Init(false);
    // The first Init ran without a user and filled the strip, so the second has to hide what is
    // already shown.
    SceneObject::Make("Models")->Add<testModels::Models>()->SetUser(std::make_shared<Beginner>());
    m_strip->Init(false);
    EXPECT_EQ(Shown(), "");
}

TEST_F(TableBannerTest, ClosesTheOpenTooltipAtAPressElsewhere)
{
    int closed = 0;
    m_strip->OnCloseClicked.Add(nullptr, [&] { ++closed; });
    // Shows the area that catches presses outside the tooltip; OnCloseTooltip hides it again and
    // raises OnCloseClicked once.
    m_strip->HandleBannerClearButton(true);
    EXPECT_TRUE(m_strip->Object()->Find("Close")->IsShown());
    m_strip->OnCloseTooltip();
    EXPECT_FALSE(m_strip->Object()->Find("Close")->IsShown());
    EXPECT_EQ(closed, 1);
}

}
