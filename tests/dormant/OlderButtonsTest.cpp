// Buttons, banners and lists of features that the lobby no longer has.
#include "scenarios/picker/PickerScenario.h"
#include "support/ViewFrom.h"

#include "cardGames/marketing/banners/IMSBannerViewV2.h"
#include "cardGames/missions/MissionController.h"
#include "cardGames/popups/OverlaysManager.h"
#include "common/marketing/IMSController.h"
#include "engine/ui/Canvas.h"
#include "rummy/models/RummyModelManager.h"

using cardGames::IMSBannerViewV2;
using engine::SceneObject;
using engine::Template;
using engine::data::Json;

namespace {

using OlderButtons = Scenario;
using common::IMSController;

// The footer controller matches each slot's metas with the metaType of a builder beside it, and
// the builder's data fills the button of that name. The buttons know nothing about missions or
// contests themselves.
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
        ->Make(m_game.Find("Footer"));
    m_game.Wait("Generic/Left/Name", "Missions");
    const auto missions = cardGames::MissionController::Instance();
    const auto mission = missions->model.GetMission(cardGames::MissionTypes::Standard);
    // Changing the model alone doesn't tell the button; raising the event makes it read the goods
    // again and show the three hearts as "×3".
    mission->goodsList->topicalHearts = {3};
    missions->OnMissionsUpdated.Raise();
    m_game.Wait("Generic/Left/GoodsCell", "×3");
    m_game.Screenshot("generic");
    // The player is at level 8, so the contest button names the level it opens at.
    EXPECT_EQ(m_game.Text("Generic/Right"), "Contests\nLevel 10");
    m_game.Click("Generic/Left");
    m_game.Wait("DailyMissionPopup");
}

TEST_F(Picker, AlsoOpensFromItsOlderButton)
{
    Start();
    // Leaves exactly one hour of the plan, which the Skip near the end of the test uses up.
    m_game.Skip(double(rummy::RummyPickerController::Instance()->RemainingSeconds()) - 3600);
    m_game.Click("MessagePopup/OK"); // The player has been away for long.
    const auto place = ViewFrom(R"(<object name="Place" anchor="top" at="0 100">
        <use template="dormant/PickerFooterButton"/></object>)")
                           ->Make(m_game.Find("Footer"));
    // Compares with the badge of the current footer button instead of a fixed text, so the test
    // holds for whatever count the picker has.
    m_game.Wait("Place/PickerFooterButton/Badge", m_game.Text("Footer/Picker/Badge"));
    Save("older-button");
    m_game.Click("Place/PickerFooterButton");
    m_game.Wait("PickerLounge");
    m_game.Key(Key::Back);
    m_game.WaitGone("PickerLounge");
    m_game.Skip(3600);
    // The end of the plan turns off the object around the button, not just the button.
    m_game.WaitUntil([&] { return !place->IsActive(); }, "the end of the plan");
}

TEST_F(OlderButtons, RotatingBannersTurnAndCanBeSwipedAndTapped)
{
    m_server.AddCampaign("pages", Json::Parse(R"({"zones": {
        "first": {"tId": "BBO", "lon": "L1", "orr": 3, "src": "Banners/market-gift.bundle", "acn": {"id": 12}},
        "second": {"lon": "L1", "orr": 2, "src": "Banners/market-store.png", "acn": {"id": 1}},
        "third": {"tId": "S1", "lon": "L1", "orr": 1, "src": "Banners/market-purse.bundle", "acn": {"id": 12},
                  "dCt": {"cot": [{"gds": 5, "cot": "0.99", "pMe": 1}]}}}})"));
    StartInLobby();
    const auto canvas = SceneObject::Make("TestCanvas");
    // The high order puts the strip above the lobby, so that presses at the middle of the screen
    // reach it.
    canvas->Add<engine::ui::Canvas>()->SetOrder(20000);
    const auto strip = Template::Make("dormant/RotatingBanner", canvas);
    const auto shown = [&] { return strip->Need("Window/Slots/Current")->Child(0)->Name(); };
    // Drags sideways from the middle of the screen by the given distance; the half second
    // afterwards lets the strip settle before its current banner is read.
    const auto swipe = [&](float way) {
        m_game.Press({960, 540});
        m_game.MoveTo({960 + way, 540});
        m_game.Release();
        m_game.Run(0.5);
    };
    m_game.Run(1);
    EXPECT_EQ(shown(), "Banner#_1");
    m_game.Screenshot("strip");
    // A drag to the right goes back, and from the first banner that wraps round to the third. Left
    // alone for 3.3 seconds, the strip turns forward by itself, from the third to the first. A
    // drag to the left then goes on to the second.
    swipe(25);
    EXPECT_EQ(shown(), "Banner#_3");
    m_game.Run(3.3);
    EXPECT_EQ(shown(), "Banner#_1");
    swipe(-25);
    EXPECT_EQ(shown(), "Banner#_2");
    EXPECT_FALSE(m_game.IsVisible("IMSCashierPopup"));
    // 15 units are too few for a swipe and count as a tap, while 25 were enough to turn the strip.
    // The tap lands on the second banner and opens the cashier.
    swipe(15);
    m_game.Wait("IMSCashierPopup");

    // Takes the third zone away while the strip is showing. Two banners can't give the current one
    // different neighbours on both sides, so banners are repeated and there are more views than
    // banners.
    IMSController::Instance()->ParseIMSData(Json::Parse(R"({"rIZs": ["third"]})"), true);
    EXPECT_EQ(strip->GetAllBelow<IMSBannerViewV2>(true).size(), 4u) << "two banners fill both neighbours";
    // With no banner left the strip falls back to its default picture.
    IMSController::Instance()->RemoveAllBanners();
    EXPECT_TRUE(m_game.IsVisible("RotatingBanner/Default"));
}

TEST_F(OlderButtons, HasAScriptedLeaderboard)
{
    StartInLobby();
    // The leaderboard is put under the object of the overlays manager, which already has a place
    // on the screen.
    const auto canvas = engine::FindFirst<cardGames::OverlaysManager>()->Object();
    engine::Template::Find("dormant/LeaderboardShuffle")->Make(canvas);
    // The script runs on its own clock, so the waits add up: the score is 9 at 9 seconds, the
    // screenshot falls at 14.6, the score is 14 at 15.6, and the row is gone by 19.6.
    m_game.Run(9);
    EXPECT_EQ(m_game.Text("LeaderboardShuffle/Row4/Score"), "9/15");
    m_game.Run(5.6);
    m_game.Screenshot("shuffle");
    m_game.Run(1);
    EXPECT_EQ(m_game.Text("LeaderboardShuffle/Row4/Score"), "14/15");
    m_game.Run(4);
    EXPECT_FALSE(m_game.IsVisible("LeaderboardShuffle/Row4"));
}

}
