/*
 * Checks that the error panel shows its message and that a click hides it before running the
 * action, which leaves the action free to open it again.
 */
#include "engine/ui/UiTest.h"

#include "dormant/rummy/table/hud/NetworkErrorView.h"
#include "engine/ui/Button.h"

namespace networkErrorViewTest {

using NetworkErrorViewTest = UiTest;

TEST_F(NetworkErrorViewTest, TheButtonHidesThePanelBeforeItActs)
{
    const auto panel = engine::Template::Make<rummy::NetworkErrorView>("dormant/NetworkError");
    panel->SetMessage("No answer.");
    panel->captionButton->SetText("Retry");
    EXPECT_EQ(panel->Object()->Need<engine::ui::LabelBase>("Message")->Text(), "No answer.");
    int retries = 0;
    // The first run turns the panel back on, since ++retries is 1; the second leaves it off. If
    // the panel were hidden after the action, the first click would also end with a hidden panel.
    panel->buttonAction = {&*panel, [&] {
                               EXPECT_FALSE(panel->Object()->IsActive())
                                   << "the action may show the next error";
                               panel->Object()->SetActive(++retries == 1);
                           }};
    const auto button = panel->Object()->Need<engine::ui::Button>("Button");
    button->Click();
    EXPECT_TRUE(panel->Object()->IsActive());
    button->Click();
    EXPECT_EQ(retries, 2);
    EXPECT_FALSE(panel->Object()->IsActive());
}

}
