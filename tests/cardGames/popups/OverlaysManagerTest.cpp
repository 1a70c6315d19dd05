#include "common/popups/PopupTest.h"

#include "cardGames/popups/OverlaysManager.h"
#include "engine/ui/CanvasGroup.h"

using namespace engine;
using cardGames::OverlayBase;
using cardGames::OverlaysManager;
using common::Unowned;

namespace overlaysManagerTest {

class OverlaysTest : public PopupTest {
protected:
    OverlaysTest()
    {
        overlays->OnOverlayShown.Add(nullptr, [this](bool shown) { told += shown ? "shown " : "gone "; });
    }

    Ref<OverlayBase> Show(const std::string& name, bool first = false)
    {
        return overlays->ShowOverlay<OverlayBase>(
            "Overlay", first, Unowned([this, name] { told += name + " "; }),
            [&](OverlayBase& overlay) { overlay.Object()->SetName(name); });
    }
    // Lists the overlays from back to front, and whether they block input to what is beneath.
    std::string Screen() const
    {
        std::string names;
        for (const auto& child : overlays->Object()->Children())
            names += child->Name();
        return names + (overlays->Get<ui::CanvasGroup>()->TakesInput() ? "!" : "");
    }

    Ref<OverlaysManager> overlays = Template::Make("services/Overlays")->Get<OverlaysManager>();
    std::string told;
};

TEST_F(OverlaysTest, BlockTheScreenUntilTheLastHasGone)
{
    const auto a = Show("a");
    Show("b");
    Show("c", true);
    EXPECT_EQ(Screen(), "cab!");
    EXPECT_EQ(a->Object()->Size(), Vector2(1920, 1080));
    overlays->HideOverlay(a);
    EXPECT_EQ(Screen(), "cb!");
    overlays->HideAllOverlays();
    EXPECT_EQ(Screen(), "");
    EXPECT_EQ(told, "shown shown shown a b c gone ");
    overlays->HideOverlay(a);
    EXPECT_TRUE(Logged("Tried to hide a null overlay"));
    EXPECT_FALSE(
        overlays->ShowView<OverlayBase>("NobodyKnowsThis", false, Unowned([&] { told = "unknown"; })));
    EXPECT_TRUE(Logged("no overlay is called NobodyKnowsThis"));
    EXPECT_FALSE(overlays->ShowOverlay<OverlayBase>("Overlay", false, Unowned([&] { told += " failed"; }),
                                                    [](OverlayBase&) { throw Error("no such player"); }));
    world.Step();
    EXPECT_EQ(told, "unknown failed");
    EXPECT_EQ(Screen(), "");
}

TEST_F(OverlaysTest, MayShowAnotherWhenTheyClose)
{
    const auto a = Show("a");
    a->OverrideCloseDelegate(Unowned([&] { Show("b"); }));
    a->HideThis();
    EXPECT_EQ(Screen(), "b!");
    overlays->GetShownOverlay()->OverrideCloseDelegate(Unowned([&] { Show("c"); }));
    overlays->HideAllOverlays();
    EXPECT_EQ(Screen(), "c!");

    overlays->GetActiveOverlay<OverlayBase>()->Object()->Destroy();
    world.Step();
    EXPECT_EQ(Screen(), "") << "nor does a destroyed one block";
    EXPECT_EQ(told, "shown shown shown gone ");
}

}
