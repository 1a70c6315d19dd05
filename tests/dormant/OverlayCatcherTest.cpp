#include "common/popups/PopupTest.h"

#include "dormant/common/popups/FakeOverlayCloseFunction.h"

TEST_F(PopupTest, AClickBesideAPopupClosesIt)
{
    manager->AddPopupToQueue(Write(R"(<object anchor="fill"><Canvas/><CanvasGroup/><SimplePopup/>
        <image name="Catcher" anchor="fill" colour="#00000000">
            <FakeOverlayCloseFunction popupBase=".." useUnsafe="false"/></image></object>)"));
    world.Run(1);
    EXPECT_TRUE(manager->IsPopupShown());
    input.Click(engine::Vector2{30, 30});
    world.Run(1);
    EXPECT_FALSE(manager->IsPopupShown());
}
