/*
 * Checks how the view manager reads the shape of the screen, gathers network errors into one
 * message and passes errors on as reports, and when the waiting indication covers the screen. The
 * tests set the window, raise errors or begin waits, let the world run where time matters, and
 * then look at the values or the open popup. The cover depends on order: the later of a wait and a
 * popup decides whether it shows.
 */
#include "common/popups/PopupTest.h"

#include "common/popups/MessagePopup.h"
#include "common/popups/ViewManager.h"
#include "engine/core/Console.h"
#include "engine/device/CrashReports.h"
#include "engine/scene/Screen.h"
#include "engine/ui/LabelBase.h"
#include "foundation/Waiting.h"

using namespace engine;
using common::MessagePopup;
using common::PopupBase;
using common::ViewManager;

namespace viewManagerTest {

class ViewManagerTest : public PopupTest {
protected:
    // The window is shared by the whole program, so a size left behind would reach the tests that
    // follow.
    ~ViewManagerTest() override { Screen::SetWindow(1920, 1080); }

    Ref<ViewManager> m_views = SceneObject::Make("Views")->Add<ViewManager>();
};

TEST_F(ViewManagerTest, KnowsTheShapeOfTheScreen)
{
    using enum ViewManager::ScreenAspectRatio;
    Screen::SetWindow(2000, 1000);
    m_views->ReadAndSetScalerInfo();
    EXPECT_EQ(m_views->aspectRatio, Ratio16x9) << "there is no lobby yet";

    const auto canvas = SceneObject::Make("Lobby Canvas");
    const auto shape = [&](int width, int height) {
        Screen::SetWindow(width, height);
        m_views->ReadAndSetScalerInfo();
        return m_views->aspectRatio;
    };
    EXPECT_EQ(shape(1600, 900), Ratio16x9);
    EXPECT_EQ(shape(1024, 768), Ratio4x3);
    EXPECT_TRUE(m_views->Aspect43());
    // 1.5 lies between 4:3 (1.33) and 16:9 (1.78), so the shape found last remains.
    EXPECT_EQ(shape(1500, 1000), Ratio4x3) << "in between it stays";
    canvas->SetSize({1920, 1200});
    EXPECT_EQ(shape(2000, 1000), Wide);
    // The canvas size is scaled to a height of 1080: 1920 * 1080 / 1200 = 1728.
    EXPECT_EQ(m_views->actualWidth, 1728);
    EXPECT_EQ(m_views->actualHeight, 1080);
}

TEST_F(ViewManagerTest, ShowsOneNetworkErrorAtATime)
{
    int retries = 0;
    m_manager->ShowMessagePopup("Asks the server", {});
    m_world.Run(1);
    const Ref<PopupBase> asking = m_manager->GetOpenPopup();
    const auto waiting = foundation::Waiting::ForServer();
    // Both errors share one message, and closing it runs both actions.
    for (int i = 0; i < 2; ++i)
        m_views->ShowNetworkError([&] { ++retries; }, "No network", "Try again");
    m_world.Run(1);
    ASSERT_TRUE(Open<MessagePopup>());
    EXPECT_FALSE(m_manager->IsWaitingIndicationOn()) << "it would cover the popup";
    EXPECT_EQ(m_manager->GetOpenPopup()->Object()->GetBelow<ui::LabelBase>()->Text(), "No network");
    PressBack();
    m_world.Run(1);
    EXPECT_EQ(retries, 2) << "each failure has an action of its own";
    EXPECT_EQ(m_manager->GetOpenPopup(), asking) << "it shows the answer";

    m_manager->HidePopup();
    m_views->ShowNetworkError([&] { ++retries; }, "No network", "Try again");
    m_manager->RemoveAllPopups(); // The message still waits for the popup before it.
    m_world.Run(2);
    EXPECT_FALSE(m_manager->IsPopupShown());
    EXPECT_EQ(retries, 3) << "each request ends";
}

TEST_F(ViewManagerTest, ReportsErrorsButNotThoseOfTheNetwork)
{
    // The object is not handed to anybody here: making one is enough to receive reports.
    struct Reports : device::CrashReports {
        void SetPlayerId(const std::string&) override {}
        void SetValue(const std::string&, const std::string&) override {}
        void ReportError(const std::string& message, const std::string&) override { told += message + " "; }
        std::string told;
    } reports;
    console::Error("BAD REQUEST 7");
    console::Warn("odd");
    common::LogError("lost");
    m_world.Step();
    EXPECT_EQ(reports.told, "lost ");
    m_views->SetEnabled(false);
    console::Error("later");
    m_world.Step();
    EXPECT_EQ(reports.told, "lost ");
}

TEST_F(ViewManagerTest, TheScreenIsCoveredWhileAnybodyWaits)
{
    const auto isCovered = [this](double after = 0.1) {
        m_world.Run(after);
        return m_manager->IsWaitingIndicationOn();
    };
    auto first = foundation::Waiting::ForServer();
    auto copy = first;
    auto second = foundation::Waiting::Begin(10);
    // A wait lasts until its last copy is dropped, so this one goes on through copy.
    first = {};
    EXPECT_TRUE(isCovered(8));
    copy = {};
    EXPECT_TRUE(isCovered(1)) << "the second one still waits";
    // 8 + 1 + 1 seconds reach the limit of 10 given to Begin, though second is still held.
    EXPECT_FALSE(isCovered(1)) << "its time is up";

    first = foundation::Waiting::ForServer();
    m_manager->ShowMessagePopup("News", AddMode::ShowAndRemove);
    EXPECT_FALSE(isCovered(1)) << "the popup came later";
    second = foundation::Waiting::ForServer();
    EXPECT_TRUE(isCovered());
    second = {};
    m_manager->HidePopup();
    // The popup has gone and the first wait is still open, so the cover returns.
    EXPECT_TRUE(isCovered(1));
    first = {};
    EXPECT_FALSE(isCovered());
}

}
