#include "common/popups/PopupTest.h"

#include "common/popups/MessagePopup.h"
#include "common/popups/ViewManager.h"
#include "engine/core/Console.h"
#include "engine/device/CrashReports.h"
#include "engine/scene/Screen.h"
#include "engine/ui/LabelBase.h"

using namespace engine;
using common::MessagePopup;
using common::ViewManager;

namespace viewManagerTest {

class ViewManagerTest : public PopupTest {
protected:
    ~ViewManagerTest() override { Screen::SetWindow(1920, 1080); }

    Ref<ViewManager> views = SceneObject::Make("Views")->Add<ViewManager>();
};

TEST_F(ViewManagerTest, KnowsTheShapeOfTheScreen)
{
    using enum ViewManager::ScreenAspectRatio;
    Screen::SetWindow(2000, 1000);
    views->ReadAndSetScalerInfo();
    EXPECT_EQ(views->AspectRatio, _16_9) << "there is no lobby yet";

    const auto canvas = SceneObject::Make("Lobby Canvas");
    const auto shape = [&](int width, int height) {
        Screen::SetWindow(width, height);
        views->ReadAndSetScalerInfo();
        return views->AspectRatio;
    };
    EXPECT_EQ(shape(1600, 900), _16_9);
    EXPECT_EQ(shape(1024, 768), _4_3);
    EXPECT_TRUE(views->Aspect43());
    EXPECT_EQ(shape(1500, 1000), _4_3) << "in between it stays";
    canvas->SetSize({1920, 1200});
    EXPECT_EQ(shape(2000, 1000), Wide);
    EXPECT_EQ(views->Actual_width, 1728);
    EXPECT_EQ(views->Actual_height, 1080);
}

TEST_F(ViewManagerTest, ShowsOneNetworkErrorAtATime)
{
    int retries = 0;
    manager->ShowMessagePopup("Welcome", {});
    manager->ShowMessagePopup("Later", AddMode::DontShowIfPopupShown);
    manager->ShowMessagePopup("Kept", AddMode::ShowAndKeep);
    world.Run(1);
    manager->ShowWaitingIndication(true, 0);
    for (int i = 0; i < 2; ++i)
        views->ShowNetworkError([&] { ++retries; }, "No network", "Try again");
    EXPECT_FALSE(manager->IsWaitingIndicationOn());
    world.Run(1);
    ASSERT_TRUE(Open<MessagePopup>());
    EXPECT_EQ(manager->GetOpenPopup()->Object()->GetBelow<ui::LabelBase>()->Text(), "No network");
    EXPECT_EQ(manager->ActivePopupCount(), 1);
    PressBack();
    world.Run(1);
    EXPECT_EQ(retries, 1);
    EXPECT_FALSE(manager->IsPopupShown());
    views->ShowNetworkError({}, "No network", "Try again");
    EXPECT_TRUE(manager->IsPopupShown());
}

TEST_F(ViewManagerTest, ReportsErrorsButNotThoseOfTheNetwork)
{
    struct Reports : device::CrashReports {
        void SetPlayerId(const std::string&) override {}
        void SetValue(const std::string&, const std::string&) override {}
        void ReportError(const std::string& message, const std::string&) override { told += message + " "; }
        std::string told;
    } reports;
    console::Error("BAD REQUEST 7");
    console::Warn("odd");
    common::LogError("lost");
    world.Step();
    EXPECT_EQ(reports.told, "lost ");
    views->SetEnabled(false);
    console::Error("later");
    world.Step();
    EXPECT_EQ(reports.told, "lost ");
}

TEST_F(ViewManagerTest, WaitingIndicationHidesByItself)
{
    manager->ShowWaitingIndication(true, 2);
    manager->ShowWaitingIndication(true, 10);
    EXPECT_TRUE(manager->IsWaitingIndicationOn());
    world.Run(2);
    EXPECT_TRUE(manager->IsWaitingIndicationOn()) << "the later time holds";
    world.Run(8);
    EXPECT_FALSE(manager->IsWaitingIndicationOn());
}

}
