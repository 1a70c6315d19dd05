#include "features/framework/views/IUIFade.h"

#include "engine/WorldTest.h"
#include "support/ReadTemplate.h"

namespace features {

namespace {

class FadeTest : public WorldTest {
protected:
    Ref<SceneObject> root = ReadTemplate(R"(
        <object name="Screen">
          <IUIFadeView fadeGroups="Panel"/>
          <object name="Panel">
            <CanvasGroup/>
            <object name="Plain"/>
            <object name="Grouped"><CanvasGroup alpha="0.5"/></object>
          </object>
        </object>)")
                                ->Make();
    Ref<IUIFadeView> view = root->Get<IUIFadeView>();
    Ref<ui::CanvasGroup> panel = root->Need<ui::CanvasGroup>("Panel");
    Ref<SceneObject> plain = root->Find("Panel/Plain");
    Ref<ui::CanvasGroup> grouped = root->Need<ui::CanvasGroup>("Panel/Grouped");
};

TEST_F(FadeTest, KeepsTheExceptionsVisibleAndThenRestoresThem)
{
    const auto out = view->FadeOut({{plain, true}, {grouped->Object(), false}, {}});
    EXPECT_FALSE(panel->TakesInput());
    world.Run(1.1);
    EXPECT_TRUE(out.IsDone());
    EXPECT_EQ(panel->Alpha(), 0);
    EXPECT_TRUE(plain->Get<ui::CanvasGroup>()->TakesInput());
    EXPECT_EQ(grouped->Alpha(), 1);
    EXPECT_TRUE(grouped->IgnoresParents());

    view->FadeIn(0.5);
    world.Run(0.6);
    EXPECT_EQ(panel->Alpha(), 1);
    EXPECT_TRUE(panel->TakesInput());
    EXPECT_FALSE(plain->Get<ui::CanvasGroup>());
    EXPECT_EQ(grouped->Alpha(), 0.5F);
    EXPECT_FALSE(grouped->IgnoresParents());
}

TEST_F(FadeTest, AGroupCanBeAnException)
{
    view->FadeOut({{panel->Object(), true}});
    world.Run(1.1);
    EXPECT_EQ(panel->Alpha(), 1);
    EXPECT_TRUE(panel->TakesInput());

    view->FadeOut();
    world.Run(1.1);
    EXPECT_EQ(panel->Alpha(), 0);
    EXPECT_FALSE(panel->TakesInput());
}

TEST_F(FadeTest, TheNewestFadeWins)
{
    view->FadeOut();
    world.Run(1.1);
    const auto in = view->FadeIn();
    world.Run(0.5);
    view->FadeOut({{plain, true}});
    world.Run(0.1);
    EXPECT_TRUE(in.IsDone());
    world.Run(2);
    EXPECT_EQ(panel->Alpha(), 0);
    EXPECT_FALSE(panel->TakesInput());
    EXPECT_TRUE(plain->Get<ui::CanvasGroup>());
}

}

}
