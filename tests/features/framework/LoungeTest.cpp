/*
 * Checks the order in which a BaseLounge sets up its views and reports to its controller. The
 * controller and the modules append what they are told to the shared list steps, which the fixture
 * empties for each test. Init passes the controller, the feature and, if there is an external
 * view, a render texture to the modules, and then reports that it has finished.
 */
#include "features/framework/views/BaseLounge.h"

#include "engine/WorldTest.h"
#include "engine/ui/Canvas.h"

namespace features::loungeTest {

std::vector<std::string> steps;

class Controller final : public Owner, public IBaseLoungeController {
public:
    Ref<TollgroveBaseFeature> BaseFeature() const override { return &feature; }
    void OnLoungeFinish() override { steps.emplace_back("finished"); }
    void OnCanvasInParentFound() override { steps.emplace_back("on screen"); }
    void ExitFeature() override {}

    // Mutable, because BaseFeature() is const but has to return a reference through which the
    // feature can be changed.
    mutable TollgroveBaseFeature feature{{}};
};

class Lounge final : public BaseLounge<Controller> {
    COMPONENT(Lounge)
};
REGISTER_COMPONENT(Lounge)
class Module final : public Component,
                     public ILoungeModuleReceiver<Controller>,
                     public IBaseFeatureReceiver,
                     public IRenderTextureReceiver {
    COMPONENT(Module)

public:
    void SetModel(const Ref<Controller>&) override { steps.push_back(Object()->Name() + ": controller"); }
    void SetBaseFeature(const Ref<TollgroveBaseFeature>&) override
    {
        steps.push_back(Object()->Name() + ": feature");
    }
    void SetRenderTexture(const std::shared_ptr<RenderTexture>& texture) override
    {
        steps.push_back(Object()->Name() + ": texture");
        // The picture displays the texture, and any other module is drawn into it. The board and
        // the picture thus share one texture.
        Object()->Name() == "Picture" ? texture->ShowIn(Object()) : texture->Render(Object());
    }
};
REGISTER_COMPONENT(Module)
class World final : public Component, public IExternalViewCreator {
    COMPONENT(World)

public:
    Ref<SceneObject> ExternalView() const override { return view; }
    Ref<SceneObject> view;
};
REGISTER_COMPONENT(World)
class LoungeTest : public WorldTest {
protected:
    LoungeTest() { steps.clear(); }

    Controller m_controller;
    Ref<SceneObject> m_root = SceneObject::Make("Root");
    Ref<Lounge> m_lounge = SceneObject::Make("Lounge", m_root)->Add<Lounge>();
    Ref<Module> m_picture = SceneObject::Make("Picture", m_lounge->Object(), false)->Add<Module>();
};

TEST_F(LoungeTest, SetsUpTheViewsBeforeItReportsThatItIsReady)
{
    m_lounge->Init(&m_controller);
    EXPECT_EQ(steps, (std::vector<std::string>{"Picture: controller", "Picture: feature", "finished"}));
}

TEST_F(LoungeTest, ShowsTheExternalViewInItsPicture)
{
    const auto board = SceneObject::Make("Board")->Add<Module>();
    // Has to be there before Init, which moves the board from its own root to below the picture.
    m_lounge->Object()->Add<World>()->view = board->Object();

    m_lounge->Init(&m_controller);
    EXPECT_EQ(board->Object()->Parent(), m_picture->Object());
    // Each view gets the texture once, although the board lies in the lounge by then.
    EXPECT_EQ(std::ranges::count(steps, "Board: texture"), 1);
    EXPECT_EQ(steps.back(), "finished");

    m_world.Run(0.1);
    // The lounge had no canvas above it when it finished. The controller hears of the canvas once
    // one is added to a parent and the world runs on.
    m_root->Add<ui::Canvas>();
    m_world.Run(0.1);
    EXPECT_EQ(steps.back(), "on screen");
}

}
