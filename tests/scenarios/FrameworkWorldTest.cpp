// The second world of a feature's screen: a village around which a runner walks.
#include "support/Scenario.h"

#include "engine/scene/Screen.h"
#include "features/framework/screen/FeatureController.h"
#include "features/framework/views/world/CameraViewWithFollowZoomAndPan.h"
#include "features/framework/views/world/FeatureWorld.h"
#include "rummy/featureHost/RummyAdapter.h"
#include "support/ReadTemplate.h"

namespace features::frameworkWorldTest {

// The lounge below takes the controller as a template argument, while the controller's FillScreen
// needs the complete lounge. The declaration breaks that circle.
class VillageController;

// The lounge, its list of views and the creator of its world at once.
class Village final : public BaseLounge<VillageController>, public IExternalViewCreator {
    COMPONENT(Village)

public:
    // Hands the framework the root of the world, which is made without a parent and so isn't part
    // of the overlay.
    Ref<SceneObject> ExternalView() const override { return m_board; }

protected:
    void OnCreated() override
    {
        // The camera attributes refer to objects by name: "Follow", "Zoom" and "Pan" are children
        // of this board, and paths with a slash begin at its root. Renaming an object means
        // changing these too. The ground's size bounds all three cameras.
        m_board = ReadTemplate(R"(
            <object name="Board">
              <CameraViewWithFollowZoomAndPan normalCam="Follow" zoomCam="Zoom" panCam="Pan"/>
              <PanCamera vCam="Pan"/>
              <image name="Ground" sprite="race/hillside" size="3840 2160"/>
              <object name="Tiles"/>
              <image name="Runner" sprite="race/runner-1-light" at="-1400 -400" pivot="0.5 0" hit="false"/>
              <object name="Follow"><VirtualCamera follow="/Runner" bounds="/Ground"/></object>
              <object name="Zoom"><VirtualCamera orthographicSize="180" bounds="/Ground"/></object>
              <object name="Pan"><VirtualCamera bounds="/Ground"/></object>
            </object>)")
                      ->Make();
        // The place in this list decides where a tile stands, and the loop below counts on exactly
        // twelve entries.
        constexpr const char* things[] = {"album", "bingo", "chest", "compass", "cup",     "gift",
                                          "wheel", "purse", "race",  "season",  "village", "letter"};
        const auto tile = ReadTemplate(R"(
            <image size="200 200" sprite="panel/plate">
              <Button/>
              <image name="Thing" anchor="middle"/>
            </image>)");
        for (int i = 0; i < 12; ++i) {
            const auto made = tile->Make(m_board->Find("Tiles"));
            // The tests find a tile by this name, as in "Tiles/race".
            made->SetName(things[i]);
            made->Need<ui::Image>("Thing")->SetSprite(std::string("thing/") + things[i]);
            made->Need<ui::Image>("Thing")->SetNativeSize();
            // Tiles stand 250 apart, every second one 150 higher. "race" has index 8 and so lies
            // at x = -1400 + 2000 = 600, y = -400. The first tile lies where the runner starts.
            made->SetLocalPosition({-1400 + 250.F * float(i), -400 + (i % 2 ? 150.F : 0)});
        }
    }

private:
    Ref<SceneObject> m_board;
};
REGISTER_COMPONENT(Village)
class VillageController final : public FeatureController {
public:
    // No address is given, since this feature sends no requests: PrepareScreen and Refresh finish
    // at once.
    VillageController() : FeatureController(rummy::RummyAdapter::Instance()->All(), "Village", "") {}

protected:
    Task<> Refresh() override { co_return; }
    void ForgetPlan() override {}
    std::string ClosedMessage() const override { return "The village is closed."; }
    Task<bool> PrepareScreen() override { co_return true; }
    std::string SkinPath() const override { return {}; }
    Task<TemplatePointer> FindScreen() override
    {
        // The receiver view shows the world inside the overlay, while the purse is an ordinary
        // control above it and serves as the goal of the coin's flight.
        co_return ReadTemplate(R"(
            <object name="Village" anchor="fill">
              <Village/>
              <object name="World" anchor="fill"><RawImageRTReceiverView/></object>
              <image name="Purse" sprite="goods/coins-3" anchor="top-right" at="-60 -60"/>
            </object>)");
    }
    Task<TemplatePointer> FindInfo() override { return FindScreen(); }
    // The lounge sits on the root of the content, hence the empty path. Init ties it to this
    // controller.
    void FillScreen(const Ref<SceneObject>& content) override { content->Need<Village>("")->Init(this); }
};

// The parameter is the width of the window. At a height of 900 the two values give the shapes 16:9
// and 4:3.
class FrameworkWorld : public Scenario, public testing::WithParamInterface<int> {
protected:
    FrameworkWorld() : Scenario({.width = GetParam(), .height = 900}) {}
    void TearDown() override
    {
        // The controller goes while the game it uses still exists.
        m_village.reset();
        Scenario::TearDown();
    }

    // The zero point of the UI is the middle of the view, so this is the spot of the world that
    // the camera looks at.
    Vector2 CentreOfView() const { return m_camera->GetWorldPositionFromUIPosition({}).Flat(); }

    std::optional<VillageController> m_village;
    // Empty until the test has opened the village, and CentreOfView needs it.
    Ref<CameraViewWithFollowZoomAndPan> m_camera;
};

TEST_P(FrameworkWorld, ShowsTheWorldThroughItsCameras)
{
    StartInLobby();
    m_village.emplace();
    m_village->OpenPopup();
    m_game.Wait("FeatureOverlay/Village");
    m_game.Run(0.5);
    m_camera = m_village->GetSubView<CameraViewWithFollowZoomAndPan>();
    const auto runner = m_game.Find("Board/Runner");
    const auto chest = m_game.Find("Tiles/chest");
    m_game.Screenshot("start");

    // A turn: the camera follows the runner, who arrives exactly.
    m_camera->CutToPanCamera();
    m_camera->OnTurnStart();
    FeatureWorld::Move(runner, FeatureWorld::PositionOf(m_game.Find("Tiles/race")), 2);
    m_game.Run(1);
    m_game.Screenshot("walk");
    // The walk takes 2 seconds and the two runs add up to 3, which leaves the camera time to
    // settle.
    m_game.Run(2);
    const Vector3 goal = FeatureWorld::PositionOf(m_game.Find("Tiles/race"));
    EXPECT_LT((FeatureWorld::PositionOf(runner) - goal).Length(), 0.01F);
    EXPECT_NEAR(CentreOfView().x, goal.x, 1);
    m_camera->OnTurnEnd();

    // A drag moves the world with the pointer and presses nothing; a click does.
    int clicks = 0;
    m_game.Drag("Tiles/race/Thing", Vector2{300, -100});
    const Vector2 dragged = CentreOfView();
    constexpr float clickMaySlide = 40; // The thing is a button.
    // Dragging the world to the right moves the view to the left. The pointer's 300 units are
    // divided by the scale of the world: at a scale of 0.5 they would be 600 units there.
    EXPECT_NEAR(dragged.x, goal.x - 300 / m_camera->Object()->LocalScale().x, clickMaySlide);
    m_game.Find("Tiles/cup")->Get<ui::Button>()->OnClick.Add(nullptr, [&] { ++clicks; });
    m_game.Click("Tiles/cup");
    EXPECT_EQ(clicks, 1);

    // A blend to another camera.
    const auto zoom = m_camera->ZoomToTarget(FeatureWorld::PositionOf(chest), 1, 1);
    m_game.Run(0.5);
    m_game.Screenshot("blend");
    m_game.Run(0.6);
    EXPECT_TRUE(zoom.IsDone());
    m_game.Screenshot("zoom");
    // The target now lies in the middle of the view, which is zero in UI coordinates.
    EXPECT_LT(m_camera->GetUIPositionFromWorldPosition(FeatureWorld::PositionOf(chest)).Length(), 1);

    // A flight from the world to a control.
    const auto coin = ReadTemplate(R"(<image name="Coin" sprite="goods/coins-1" hit="false"/>)")
                          ->Make(m_game.Find("FeatureOverlay/Village"));
    // The coin belongs to the overlay and the chest to the world, so it takes over the chest's
    // global position and not a local one.
    coin->SetPosition(chest->Position());
    motion::MoveInWorld(coin, m_game.Find("Village/Purse")->Position(), 0.6);
    m_game.Run(0.3);
    m_game.Screenshot("flight");
    // The flight takes 0.6 seconds, and 0.7 have passed by the check.
    m_game.Run(0.4);
    EXPECT_LT((coin->Position() - m_game.Find("Village/Purse")->Position()).Length(), 1);

    m_village->ExitFeature();
    // The board lies outside the overlay, so closing the screen has to remove it separately.
    m_game.WaitGone("Board");
}

// The width becomes part of each test's name.
INSTANTIATE_TEST_SUITE_P(Framework, FrameworkWorld, testing::Values(1600, 1200),
                         testing::PrintToStringParamName());

}
