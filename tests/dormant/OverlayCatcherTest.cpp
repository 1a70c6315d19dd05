/*
 * Opens a popup with an invisible image that fills its area, and checks that a click on this
 * image, at the corner, closes the popup named by popupBase.
 */
#include "common/popups/PopupTest.h"

#include "dormant/common/popups/FakeOverlayCloseFunction.h"

TEST_F(PopupTest, AClickBesideAPopupClosesIt)
{
    m_manager->AddPopupToQueue(Write(R"(<object anchor="fill"><Canvas/><CanvasGroup/><SimplePopup/>
        <image name="Catcher" anchor="fill" colour="#00000000">
            <FakeOverlayCloseFunction popupBase=".." useUnsafe="false"/></image></object>)"));
    m_world.Run(1);
    EXPECT_TRUE(m_manager->IsPopupShown());
    m_input.Click(engine::Vector2{30, 30});
    m_world.Run(1);
    EXPECT_FALSE(m_manager->IsPopupShown());
}
