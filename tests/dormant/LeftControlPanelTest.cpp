/*
 * Switches one control panel view between its body, inventory and store panels and checks which
 * images carry the "on" sprite after each step. The view finds its tabs and buttons by the names
 * listed in its markup, and the objects of those names stand beside it under the same root. The
 * steps share one view, so each expectation builds on the state the step before it left.
 */
#include "engine/ui/UiTest.h"

#include "dormant/rummy/avatars/RummyLeftControlPanelView.h"
#include "engine/ui/Image.h"

using namespace engine;
using rummy::RummyLeftControlPanelView;

namespace leftControlPanelTest {

using LeftControlPanelTest = UiTest;

TEST_F(LeftControlPanelTest, MarksTheTabAndTheButtonOfTheOpenPanel)
{
    const auto column = Make(R"(
        <object>
          <RummyLeftControlPanelView bodyPanel="Body" inventoryPanel="Inventory" storePanel="Store"
              tabButtonsList="Tab0; Tab1; Tab2" bodyPanelButtonsList="Body/0; Body/1; Body/2; Body/3; Body/4"
              inventoryPanelButtonsList="Inventory/0; Inventory/1" storePanelButtonsList="Store/0; Store/1"
              leftControlPanelButtonOnSprite="panel/popup" leftControlPanelButtonOffSprite="panel/plate"/>
          <image name="Tab0"/><image name="Tab1"/><image name="Tab2"/>
          <object name="Body">
            <image name="0"/><image name="1"/><image name="2"/><image name="3"/><image name="4"/>
          </object>
          <object name="Inventory"><image name="0"/><image name="1"/></object>
          <object name="Store"><image name="0"/><image name="1"/></object>
        </object>)");
    const auto view = column->Get<RummyLeftControlPanelView>();
    // Lists the images that are both shown and marked, so a mark on a button inside a closed panel
    // doesn't count. Each name is followed by a space, which is why the expected strings end in
    // one.
    const auto marked = [&] {
        std::string names;
        for (const auto& image : column->GetAllBelow<ui::Image>())
            if (image->Object()->IsShown() && image->Sprite() && image->Sprite()->Name() == "panel/popup")
                names += image->Object()->Name() + " ";
        return names;
    };
    // Opening the body panel also chooses its button 4, while the inventory starts at button 0.
    view->SetBodyPanel();
    EXPECT_EQ(marked(), "Tab0 4 ");
    view->SetInventoryPanel();
    EXPECT_EQ(marked(), "Tab1 0 ");
    view->SetActiveButton(1);
    EXPECT_EQ(marked(), "Tab1 1 ");
    // While the panels scroll, a new choice is ignored: the mark and the reported index both stay
    // at 1.
    view->isPanelsScrolling = true;
    view->SetActiveButton(0);
    EXPECT_EQ(marked(), "Tab1 1 ");
    EXPECT_EQ(view->ActiveLeftControlPanelButtonIndex(), 1);
    view->SetStorePanel();
    EXPECT_EQ(marked(), "Tab2 ") << "the store has no first choice";

    view->isPanelsScrolling = false;
    // The store lists two buttons, so index 7 has none and logs an error.
    view->SetActiveButton(7);
    EXPECT_TRUE(Logged("The panel lacks one of its buttons"));
    m_console.clear();
}

}
