/*
 * Shows two screens in turn, hides the last, and then offers an object without a screen. One text
 * collects the events on the way, so a single comparison checks both which events come and in what
 * order.
 */
#include "common/popups/PopupTest.h"

#include "common/services/AndroidBackButtonListener.h"
#include "dormant/common/popups/ScreensManager.h"

using namespace engine;
using common::ScreenBase;
using common::ScreensManager;

TEST_F(PopupTest, ScreensTakeEachOthersPlace)
{
    const auto screens = SceneObject::Make("Screens")->Add<ScreensManager>();
    std::string told;
    screens->OnScreenShown.Add(nullptr, [&](bool shown) { told += shown ? "shown " : "gone "; });
    const auto make = [](std::string name) {
        const auto object = SceneObject::Make(std::move(name), nullptr, false);
        object->Add<ScreenBase>();
        return object;
    };
    const auto first = make("first");
    const auto second = make("second");
    screens->ShowScreen(first, [&] { told += "first closed "; });
    screens->ShowScreen(second);
    EXPECT_TRUE(second->IsShown() && !first->IsShown() && screens->IsScreenShown());
    screens->HideScreen();
    screens->ShowScreen(SceneObject::Make("no screen"));
    EXPECT_FALSE(second->IsShown() || screens->IsScreenShown());
    // ShowScreen tells "gone" before "shown", even when nothing was open. The second call first
    // runs the callback of the screen it replaces. The last two "gone" come from HideScreen and
    // from the object that has no ScreenBase.
    EXPECT_EQ(told, "gone shown first closed gone shown gone gone ");
    EXPECT_TRUE(common::AndroidBackButtonListener::Instance()->BackButtonClicked.IsEmpty());
}
