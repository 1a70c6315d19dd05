/*
 * Checks how OverlaysManager stacks overlays, blocks input beneath them and tells of their
 * closing. The fixture writes the events into one string, m_told, so a single comparison covers
 * both their number and their order. Screen adds the state at that moment, with an exclamation
 * mark while input is blocked.
 */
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
        m_overlays->OnOverlayShown.Add(nullptr, [this](bool shown) { m_told += shown ? "shown " : "gone "; });
    }

    // The close callback writes the name, so a name in m_told means that this overlay's callback
    // ran; first puts the overlay behind the others.
    Ref<OverlayBase> Show(const std::string& name, bool first = false)
    {
        return m_overlays->ShowOverlay<OverlayBase>(
            "Overlay", first, Unowned([this, name] { m_told += name + " "; }),
            [&](OverlayBase& overlay) { overlay.Object()->SetName(name); });
    }
    // Lists the overlays from back to front, and whether they block input to what is beneath.
    std::string Screen() const
    {
        std::string names;
        for (const auto& child : m_overlays->Object()->Children())
            names += child->Name();
        return names + (m_overlays->Get<ui::CanvasGroup>()->TakesInput() ? "!" : "");
    }

    Ref<OverlaysManager> m_overlays = Template::Make("services/Overlays")->Get<OverlaysManager>();
    std::string m_told;
};

TEST_F(OverlaysTest, BlockTheScreenUntilTheLastHasGone)
{
    const auto a = Show("a");
    Show("b");
    Show("c", true);
    EXPECT_EQ(Screen(), "cab!");
    EXPECT_EQ(a->Object()->Size(), Vector2(1920, 1080));
    m_overlays->HideOverlay(a);
    EXPECT_EQ(Screen(), "cb!");
    m_overlays->HideAllOverlays();
    EXPECT_EQ(Screen(), "");
    // Each showing is told, but gone comes once, after the callbacks of the last overlays.
    EXPECT_EQ(m_told, "shown shown shown a b c gone ");
    m_overlays->HideOverlay(a);
    EXPECT_TRUE(Logged("The overlay to hide is gone already"));
    EXPECT_FALSE(
        m_overlays->ShowView<OverlayBase>("NobodyKnowsThis", false, Unowned([&] { m_told = "unknown"; })));
    EXPECT_TRUE(Logged("No overlay is called NobodyKnowsThis"));
    // When the setup function throws, the caller gets null and the close callback still runs, as
    // it does for an unknown name.
    EXPECT_FALSE(m_overlays->ShowOverlay<OverlayBase>("Overlay", false, Unowned([&] { m_told += " failed"; }),
                                                      [](OverlayBase&) { throw Error("no such player"); }));
    m_world.Step();
    EXPECT_EQ(m_told, "unknown failed");
    EXPECT_EQ(Screen(), "");
}

TEST_F(OverlaysTest, MayShowAnotherWhenTheyClose)
{
    const auto a = Show("a");
    a->OverrideCloseDelegate(Unowned([&] { Show("b"); }));
    a->HideThis();
    EXPECT_EQ(Screen(), "b!");
    m_overlays->GetShownOverlay()->OverrideCloseDelegate(Unowned([&] { Show("c"); }));
    // This closes b but not c, which b's delegate shows during the call.
    m_overlays->HideAllOverlays();
    EXPECT_EQ(Screen(), "c!");

    m_overlays->GetActiveOverlay<OverlayBase>()->Object()->Destroy();
    m_world.Step();
    EXPECT_EQ(Screen(), "") << "nor does a destroyed one block";
    // No names appear: the new delegates replaced the callbacks of a and b, and destroying c's
    // object does not run its callback.
    EXPECT_EQ(m_told, "shown shown shown gone ");
}

}
