/*
 * Checks three small scene components through what they do to real objects: a layout that bends a
 * row of children, a strip that sets up its sharers, and a picture that follows the scene loader.
 * Sharer and Loader stand in for the platform's own classes. Both are registered as components, so
 * that templates and Add can create them like the real ones.
 */
#include "engine/ui/UiTest.h"

#include "common/social/SocialSharerViewBase.h"
#include "common/startup/BaseAsyncSceneLoader.h"
#include "common/widgets/SceneHelpers.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"

using namespace engine;
using namespace common;
using common::BaseAsyncSceneLoader;
using common::SharerBase;
using common::SocialBase;

namespace sceneHelpersTest {

using SceneHelpersTest = UiTest;

// Keeps what the strip passes to Config, so that a test can run the click delegates itself without
// sharing anything.
class Sharer final : public SharerBase {
    COMPONENT(Sharer)

public:
    void Config(const std::string& userID, SocialClickDelegate onStartClick, SocialClickDelegate onEndClick,
                const std::string& refCode) override
    {
        configured = userID + " " + refCode;
        start = std::move(onStartClick);
        end = std::move(onEndClick);
        // The template starts with the button not interactable; this is what makes the strip
        // report that sharing is available after Init.
        Object()->Get<ui::Button>()->SetInteractable(true);
    }
    ChannelOptions SocialChannel() const override { return ChannelOptions::Snapchat; }

    std::string configured;
    SocialClickDelegate start;
    SocialClickDelegate end;
};
REGISTER_COMPONENT(Sharer)

class Loader final : public BaseAsyncSceneLoader {
    COMPONENT(Loader)

public:
    // Loading does nothing here: the test sets currentScene and calls animateTransitionOut
    // directly.
    void LoadLobbyScene(Action, bool) override {}
    void LoadGameScene(Action) override {}
};
REGISTER_COMPONENT(Loader)

TEST_F(SceneHelpersTest, ChildrenLieOnAnArc)
{
    const auto places = [&](const std::string& children) {
        const auto arc = Make("<object><CurvedHorizontalLayout/>" + children + "</object>");
        // The layout places its children during a step, so positions are read after one.
        m_world.Step();
        std::vector<Vector3> found;
        for (const auto& child : arc->Children())
            found.push_back(child->LocalPosition());
        return found;
    };
    // The inactive child takes a place too. Four children spread over 90 degrees on a radius of 5,
    // at -45, -15, 15 and 45: the second is at x = -5 sin 15 = -1.294 and y = 5 cos 15 = 4.830.
    const auto four = places("<object/><object/><object active='false'/><object/>");
    const std::vector<Vector3> expected{
        {-3.536F, 3.536F, 0}, {-1.294F, 4.830F, 0}, {1.294F, 4.830F, 0}, {3.536F, 3.536F, 0}};
    for (size_t i = 0; i < expected.size(); ++i)
        EXPECT_LT((four[i] - expected[i]).Length(), 0.001F) << i;
    // A single child has no neighbours to spread from and stands at the top of the arc.
    EXPECT_EQ(places("<object/>"), std::vector<Vector3>({{0, 5, 0}}));
    EXPECT_TRUE(places("").empty());
}

TEST_F(SceneHelpersTest, TheStripOfSharers)
{
    const auto strip = Make("<object><SocialSharerViewBase sharers='Snapchat'/>"
                            "<button name='Snapchat' interactable='false'><Sharer/></button></object>")
                           ->Get<SocialSharerViewBase>();
    EXPECT_FALSE(strip->IsSharingAvailable());
    std::string told;
    const auto note = [&](const char* what) { return [&told, what] { told += what; }; };
    strip->SetClickDelegates(note("a"), note("b"));
    strip->SetClickDelegates(note("c"), note("d"));
    strip->Init("17", "code");
    EXPECT_TRUE(strip->IsSharingAvailable());
    EXPECT_FALSE(strip->GetSharerByChannel(SocialBase::ChannelOptions::Instagram));
    const auto sharer = strip->GetSharerByChannel(SocialBase::ChannelOptions::Snapchat).As<Sharer>();
    EXPECT_EQ(sharer->configured, "17 code");
    sharer->start();
    sharer->end();
    // Both start delegates run, a and then c, but of the end delegates only the later one, d, is
    // kept.
    EXPECT_EQ(told, "acd");
}

TEST_F(SceneHelpersTest, ThePictureBetweenScenesFollowsTheLoader)
{
    const auto loader = SceneObject::Make("Loader")->Add<Loader>();
    using Scene = BaseAsyncSceneLoader::ActiveScene;
    for (const auto& [from, state] :
         {std::pair(Scene::Lobby, "fromLobby"), std::pair(Scene::Game, "fromGame")}) {
        // The scene must be set before the picture is made, as the picture picks its first state
        // by it.
        loader->currentScene = from;
        const auto picture = Template::Make("startup/Transition");
        const auto animator = picture->Get<motion::Animator>();
        m_world.Step();
        EXPECT_EQ(animator->CurrentState(), state);
        m_world.Run(1);
        loader->animateTransitionOut();
        m_world.Step();
        EXPECT_EQ(animator->CurrentState(), "leave");
        picture->Destroy();
        // The loader outlives the picture and is used again in the next round, so announcing the
        // end of a transition must also work when the picture is gone.
        loader->animateTransitionOut();
    }
}

}
