// The second world: its cameras, the positions in it and its input.
#include "engine/WorldTest.h"
#include "engine/scene/Screen.h"
#include "engine/ui/Input.h"
#include "features/framework/views/world/CameraViewWithFollowZoomAndPan.h"
#include "features/framework/views/world/FeatureWorld.h"
#include "features/framework/views/world/RawImageRTReceiverView.h"
#include "support/ReadTemplate.h"

namespace features {

namespace {

class WorldCameraTest : public WorldTest {
protected:
    WorldCameraTest()
    {
        const auto texture = std::make_shared<RenderTexture>();
        // Sharing one texture is what joins the two: the board then becomes a child of the
        // picture.
        m_picture->SetRenderTexture(texture);
        m_camera->SetRenderTexture(texture);
        // Gives the cameras time to settle, so that a test begins with the character at 300 0 in
        // the centre.
        m_world.Run(0.1);
    }
    // The window's size outlives the test, and FillsEveryScreen changes it.
    ~WorldCameraTest() override { engine::Screen::SetWindow(1920, 1080); }

    // The position at the centre of the screen.
    Vector2 Seen() const { return m_camera->GetWorldPositionFromUIPosition({}).Flat(); }
    // The camera zooms by scaling the board, so this is the zoom.
    float Scale() const { return m_board->LocalScale().x; }

    ui::Input m_input{m_world};
    Ref<RawImageRTReceiverView> m_picture =
        ReadTemplate(R"(<object name="Picture" anchor="fill"><RawImageRTReceiverView/></object>)")
            ->Make()
            ->Get<RawImageRTReceiverView>();
    // Street is shifted by 300, so the tile at 700 500 stands at 1000 500 in the world and the
    // character at 300 0. The ground, which bounds the cameras, reaches 2000 to each side and 1500
    // up and down.
    Ref<SceneObject> m_board = ReadTemplate(R"(
        <object name="Board">
          <CameraViewWithFollowZoomAndPan normalCam="Normal" zoomCam="Zoom" panCam="Pan"/>
          <PanCamera vCam="Pan"/>
          <image name="Ground" size="4000 3000"/>
          <object name="Street" at="300 0">
            <image name="Tile" at="700 500" size="200 200"><Button/></image>
            <image name="Character" at="0 0" hit="false"/>
          </object>
          <object name="Normal"><VirtualCamera follow="/Street/Character" bounds="/Ground"/></object>
          <object name="Zoom"><VirtualCamera orthographicSize="216" bounds="/Ground"/></object>
          <object name="Pan"><VirtualCamera bounds="/Ground"/></object>
        </object>)")
                                   ->Make();
    Ref<CameraViewWithFollowZoomAndPan> m_camera = m_board->Get<CameraViewWithFollowZoomAndPan>();
    Ref<SceneObject> m_tile = m_board->Find("Street/Tile");
    Ref<SceneObject> m_character = m_board->Find("Street/Character");
};

TEST_F(WorldCameraTest, FollowsAWalkThatEndsOnItsTarget)
{
    EXPECT_EQ(m_board->Parent(), m_picture->Object());
    EXPECT_EQ(Seen(), (Vector2{300, 0}));
    FeatureWorld::Move(m_character, FeatureWorld::PositionOf(m_tile), 1);
    m_world.Run(0.5);
    EXPECT_GT(Seen().x, 300);
    // The walk lasts one second; the rest is for the camera, which trails behind.
    m_world.Run(3);
    EXPECT_EQ(FeatureWorld::PositionOf(m_character), FeatureWorld::PositionOf(m_tile));
    EXPECT_EQ(FeatureWorld::PositionOf(m_character), Vector3(1000, 500));
    EXPECT_NEAR(Seen().x, 1000, 0.01);
    EXPECT_NEAR(Seen().y, 500, 0.01);
}

TEST_F(WorldCameraTest, PositionsStayTheSameWhateverTheCameraShows)
{
    const Vector3 before = FeatureWorld::PositionOf(m_tile);
    const auto zoom = m_camera->ZoomToTarget(before, 1, 0.5);
    m_world.Run(0.25);
    EXPECT_FALSE(zoom.IsDone());
    EXPECT_GT(Scale(), 1);
    EXPECT_LT(Scale(), 2.5F);
    m_world.Run(0.3);
    EXPECT_TRUE(zoom.IsDone());
    // The Zoom camera shows 216 above and below its centre and the screen has 540, so the scale is
    // 540 / 216 = 2.5.
    EXPECT_FLOAT_EQ(Scale(), 2.5F);
    EXPECT_EQ(Seen(), before.Flat());
    // The board has moved and grown, but positions are measured in its own world and stay.
    EXPECT_EQ(FeatureWorld::PositionOf(m_tile), before);
    EXPECT_EQ(FeatureWorld::AreaOf(m_tile), (Rect{900, 400, 200, 200}));
    EXPECT_LT(m_camera->GetUIPositionFromWorldPosition(before).Length(), 0.01F);

    m_camera->ZoomToTarget(before, 0.5F, 0);
    m_world.Run(0.1);
    // 0.5 lies halfway between the sizes 540 and 216, which is 378.
    EXPECT_FLOAT_EQ(Scale(), 540 / 378.F);
}

TEST_F(WorldCameraTest, TurnsLeaveAZoomAlone)
{
    m_camera->CutToPanCamera();
    // The start of a turn leads from the pan camera back to following the character.
    m_camera->OnTurnStart();
    FeatureWorld::SetPositionOf(m_character, {500, 0});
    m_world.Run(3);
    EXPECT_NEAR(Seen().x, 500, 0.01);

    // A flow shows a tile and returns, while the turn goes on.
    m_camera->ZoomToTarget({}, 1, 0);
    // Neither the end nor the start of a turn may take the camera away from the zoom;
    // ReturnToPlayerFollowCam does.
    m_camera->OnTurnEnd();
    m_camera->OnTurnStart();
    m_world.Run(1.1);
    EXPECT_EQ(Seen(), Vector2());
    m_camera->ReturnToPlayerFollowCam(1);
    m_world.Run(1.1);
    FeatureWorld::SetPositionOf(m_character, {600, 0});
    m_world.Run(3);
    EXPECT_NEAR(Seen().x, 600, 0.01);

    // After the turn the camera no longer follows: it stays at 600 while the character goes to 0.
    m_camera->OnTurnEnd();
    FeatureWorld::SetPositionOf(m_character, {0, 0});
    m_world.Run(3);
    EXPECT_NEAR(Seen().x, 600, 0.01);
}

TEST_F(WorldCameraTest, AGlideOutlastsItsTurnUntilADragTakesOver)
{
    for (const bool drags : {false, true}) {
        FeatureWorld::SetPositionOf(m_character, {300, 0});
        m_camera->CutToPanCamera();
        m_world.Step();
        FeatureWorld::SetPositionOf(m_character, {800, 0});
        // Starts a glide to the character at 800, which is still short of 600 when the turn ends.
        m_camera->OnTurnStart();
        m_world.Run(0.4);
        const float before = Seen().x;
        EXPECT_LT(before, 600);
        m_camera->OnTurnEnd();
        m_world.Step();
        EXPECT_NEAR(Seen().x, before, 20) << "no jump";
        if (drags)
            m_input.Drag(Vector2{960, 540}, Vector2{860, 540});
        m_world.Run(1);
        // Left alone, the glide goes on to 800. The drag stops it, and pulling 100 to the left
        // shows the world 100 further right.
        EXPECT_NEAR(Seen().x, drags ? before + 100 : 800, 30);
    }
}

TEST_F(WorldCameraTest, ADragMovesTheWorldUpToItsBounds)
{
    int clicks = 0;
    m_tile->Get<ui::Button>()->OnClick.Add(nullptr, [&] { ++clicks; });
    m_input.Drag(Vector2{960, 540}, Vector2{860, 640});
    m_world.Run(0.1);
    EXPECT_EQ(Seen(), (Vector2{300, 0})) << "it follows the character";

    m_camera->CutToPanCamera();
    m_world.Run(0.1);
    // The drag begins on the tile, which must not take it for a click. Letting go at 960 640
    // leaves the tile 100 above the centre, while its position in the world stays.
    m_input.Drag(m_tile, Vector2{960, 640});
    m_world.Run(0.1);
    EXPECT_EQ(clicks, 0);
    EXPECT_EQ(FeatureWorld::PositionOf(m_tile), Vector3(1000, 500));
    EXPECT_LT((m_camera->GetUIPositionFromWorldPosition({1000, 500}) - Vector3(0, 100)).Length(), 0.01F);

    m_world.Run(1);
    m_input.Click(m_tile);
    m_world.Run(0.1);
    EXPECT_EQ(clicks, 1);

    // Five drags of 1700 go far beyond the ground. The centre stops where the screen's edge meets
    // the ground's, at 2000 - 960 = 1040.
    for (int i = 0; i < 5; ++i)
        m_input.Drag(Vector2{1800, 540}, Vector2{100, 540});
    m_world.Run(0.1);
    EXPECT_EQ(Seen().x, 2000 - 960);
    // What was dragged beyond the edge is not kept; otherwise it would have to be dragged back
    // before anything moved.
    m_input.Drag(Vector2{100, 540}, Vector2{200, 540});
    m_world.Run(0.1);
    EXPECT_EQ(Seen().x, 2000 - 960 - 100) << "it turns back at once";
}

TEST_F(WorldCameraTest, FillsEveryScreen)
{
    m_camera->ZoomToTarget({}, 1, 0);
    const auto scaleAt = [this](int width, int height) {
        engine::Screen::SetWindow(width, height);
        m_world.Run(0.1);
        return Scale();
    };
    // The larger of the two ratios counts. 2400 to 1920 gives 1.25. A window of 1024 by 768 is
    // 1440 high if its width is taken as 1920, and 1440 to 1080 gives 4 / 3.
    EXPECT_FLOAT_EQ(scaleAt(1920, 1080), 2.5F);
    EXPECT_FLOAT_EQ(scaleAt(2400, 1080), 2.5F * 1.25F);  // the framing's width fills the screen
    EXPECT_FLOAT_EQ(scaleAt(1024, 768), 2.5F * 4 / 3.F); // the framing's height does
}

TEST_F(WorldCameraTest, ShakesAndComesToRest)
{
    const auto shake = m_camera->DoShake(20, 0.5);
    m_world.Run(0.2);
    EXPECT_NE(Seen(), (Vector2{300, 0}));
    // A shift of 20 along both axes is 28.3 long, just within 30.
    EXPECT_LE((Seen() - Vector2{300, 0}).Length(), 30);
    m_world.Run(0.4);
    EXPECT_TRUE(shake.IsDone());
    EXPECT_EQ(Seen(), (Vector2{300, 0}));
}

}

}
