// Buttons, banners and lists of features that the lobby no longer has.
#include "scenarios/picker/PickerScenario.h"
#include "support/ViewFrom.h"

#include "cardGames/marketing/banners/IMSBannerView_v2.h"
#include "cardGames/missions/MissionController.h"
#include "cardGames/popups/OverlaysManager.h"
#include "common/marketing/IMSController.h"
#include "engine/ui/Canvas.h"
#include "rummy/models/RummyModelManager.h"

using cardGames::IMSBannerView_v2;
using engine::SceneObject;
using engine::Template;
using engine::data::Json;

namespace {

using OlderButtons = Scenario;
using common::IMSController;

TEST_F(OlderButtons, MissionsAndContestsDescribeThemselvesToGenericButtons)
{
    StartInLobby({.level = 8, .features = {"missions", "contests"}});
    ViewFrom(R"(<object name="Generic" anchor="bottom" at="0 330">
        <DynamicLobbyFooterController><slots>
          <item button="Left" listOfMetas="Missions"/><item button="Right" listOfMetas="Contest"/>
        </slots></DynamicLobbyFooterController>
        <MissionLobbyButtonDataBuilder metaType="Missions" icon="thing/missions"/>
        <ContestLobbyButtonDataBuilder metaType="Contest" icon="thing/cup"/>
        <use template="dormant/GenericButton" name="Left" at="-150 0"/>
        <use template="dormant/GenericButton" name="Right" at="150 0"/></object>)")
        ->Make(game.Find("Footer"));
    game.Wait("Generic/Left/Name", "Missions");
    const auto mission = cardGames::ModelManager::Instance()->GetMission(cardGames::MissionTypes::Standard);
    mission->goodsList->m_topicalHearts = {3};
    cardGames::MissionController::Instance()->OnMissionsUpdated.Raise();
    game.Wait("Generic/Left/GoodsCell", "×3");
    game.Screenshot("generic");
    EXPECT_EQ(game.Text("Generic/Right"), "Contests\nLevel 10");
    game.Click("Generic/Left");
    game.Wait("DailyMissionPopup");
}

TEST_F(Picker, AlsoOpensFromItsOlderButton)
{
    Start();
    game.Skip(double(rummy::RummyPickerController::Instance()->remainingSeconds()) - 3600);
    game.Click("MessagePopup/OK"); // The player has been away for long.
    const auto place = ViewFrom(R"(<object name="Place" anchor="top" at="0 100">
        <use template="dormant/PickerFooterButton"/></object>)")
                           ->Make(game.Find("Footer"));
    game.Wait("Place/PickerFooterButton/Badge", game.Text("Footer/Picker/Badge"));
    Save("older-button");
    game.Click("Place/PickerFooterButton");
    game.Wait("PickerLounge");
    game.Key(Key::Back);
    game.WaitGone("PickerLounge");
    game.Skip(3600);
    game.WaitUntil([&] { return !place->IsActive(); }, "the end of the plan");
}

TEST_F(OlderButtons, RotatingBannersTurnAndCanBeSwipedAndTapped)
{
    server.AddCampaign("pages", Json::Parse(R"({"zones": {
        "first": {"tId": "BBO", "lon": "L1", "orr": 3, "src": "Banners/market-gift.bundle", "acn": {"id": 12}},
        "second": {"lon": "L1", "orr": 2, "src": "Banners/market-store.png", "acn": {"id": 1}},
        "third": {"tId": "S1", "lon": "L1", "orr": 1, "src": "Banners/market-purse.bundle", "acn": {"id": 12},
                  "dCt": {"cot": [{"gds": 5, "cot": "0.99", "pMe": 1}]}}}})"));
    StartInLobby();
    const auto canvas = SceneObject::Make("TestCanvas");
    canvas->Add<engine::ui::Canvas>()->SetOrder(20000);
    const auto strip = Template::Make("dormant/RotatingBanner", canvas);
    const auto shown = [&] { return strip->Need("Window/Slots/Current")->Child(0)->Name(); };
    const auto swipe = [&](float way) {
        game.Press({960, 540});
        game.MoveTo({960 + way, 540});
        game.Release();
        game.Run(0.5);
    };
    game.Run(1);
    EXPECT_EQ(shown(), "Banner#_1");
    game.Screenshot("strip");
    swipe(25);
    EXPECT_EQ(shown(), "Banner#_3");
    game.Run(3.3);
    EXPECT_EQ(shown(), "Banner#_1");
    swipe(-25);
    EXPECT_EQ(shown(), "Banner#_2");
    EXPECT_FALSE(game.IsVisible("IMSCashierPopup"));
    swipe(15);
    game.Wait("IMSCashierPopup");

    IMSController::Instance()->ParseIMSData(Json::Parse(R"({"rIZs": ["third"]})"), true);
    EXPECT_EQ(strip->GetAllBelow<IMSBannerView_v2>(true).size(), 4u) << "two banners fill both neighbours";
    IMSController::Instance()->RemoveAllBanners();
    EXPECT_TRUE(game.IsVisible("RotatingBanner/Default"));
}

TEST_F(OlderButtons, HasAScriptedLeaderboard)
{
    StartInLobby();
    const auto canvas = engine::FindFirst<cardGames::OverlaysManager>()->Object();
    engine::Template::Find("dormant/LeaderboardShuffle")->Make(canvas);
    game.Run(9);
    EXPECT_EQ(game.Text("LeaderboardShuffle/Row4/Score"), "9/15");
    game.Run(5.6);
    game.Screenshot("shuffle");
    game.Run(1);
    EXPECT_EQ(game.Text("LeaderboardShuffle/Row4/Score"), "14/15");
    game.Run(4);
    EXPECT_FALSE(game.IsVisible("LeaderboardShuffle/Row4"));
}

}
