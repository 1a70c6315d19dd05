/*
 * Checks that fading a screen out can spare chosen objects and that fading in puts them back as
 * they were. The fixture holds one fading panel with two children: Plain has no CanvasGroup, while
 * Grouped has one at half strength. World time is run past each fade before its final state is
 * checked.
 */
#include "features/framework/views/IUIFade.h"

#include "engine/WorldTest.h"
#include "support/ReadTemplate.h"

namespace features {

namespace {

class FadeTest : public WorldTest {
protected:
    Ref<SceneObject> m_root = ReadTemplate(R"(
        <object name="Screen">
          <IUIFadeView fadeGroups="Panel"/>
          <object name="Panel">
            <CanvasGroup/>
            <object name="Plain"/>
            <object name="Grouped"><CanvasGroup alpha="0.5"/></object>
          </object>
        </object>)")
                                  ->Make();
    Ref<IUIFadeView> m_view = m_root->Get<IUIFadeView>();
    Ref<ui::CanvasGroup> m_panel = m_root->Need<ui::CanvasGroup>("Panel");
    Ref<SceneObject> m_plain = m_root->Find("Panel/Plain");
    Ref<ui::CanvasGroup> m_grouped = m_root->Need<ui::CanvasGroup>("Panel/Grouped");
};

TEST_F(FadeTest, KeepsTheExceptionsVisibleAndThenRestoresThem)
{
    // Each exception pairs an object with whether it still takes input. The empty last entry has
    // to be tolerated.
    const auto out = m_view->FadeOut({{m_plain, true}, {m_grouped->Object(), false}, {}});
    // The panel refuses input as soon as the fade begins, not when it ends.
    EXPECT_FALSE(m_panel->TakesInput());
    m_world.Run(1.1);
    EXPECT_TRUE(out.IsDone());
    EXPECT_EQ(m_panel->Alpha(), 0);
    // Plain has been given a group for the fade. Grouped ignores its parents, since the panel's
    // alpha of 0 would hide it too.
    EXPECT_TRUE(m_plain->Get<ui::CanvasGroup>()->TakesInput());
    EXPECT_EQ(m_grouped->Alpha(), 1);
    EXPECT_TRUE(m_grouped->IgnoresParents());

    m_view->FadeIn(0.5);
    m_world.Run(0.6);
    EXPECT_EQ(m_panel->Alpha(), 1);
    EXPECT_TRUE(m_panel->TakesInput());
    // The added group is removed again, and Grouped returns to its own 0.5.
    EXPECT_FALSE(m_plain->Get<ui::CanvasGroup>());
    EXPECT_EQ(m_grouped->Alpha(), 0.5F);
    EXPECT_FALSE(m_grouped->IgnoresParents());
}

TEST_F(FadeTest, AGroupCanBeAnException)
{
    m_view->FadeOut({{m_panel->Object(), true}});
    m_world.Run(1.1);
    EXPECT_EQ(m_panel->Alpha(), 1);
    EXPECT_TRUE(m_panel->TakesInput());

    // Exceptions hold for one call only, so this fade takes the panel as well.
    m_view->FadeOut();
    m_world.Run(1.1);
    EXPECT_EQ(m_panel->Alpha(), 0);
    EXPECT_FALSE(m_panel->TakesInput());
}

TEST_F(FadeTest, TheNewestFadeWins)
{
    m_view->FadeOut();
    m_world.Run(1.1);
    const auto in = m_view->FadeIn();
    m_world.Run(0.5);
    // Cuts into the fade-in halfway. The older wait must end, but its clean-up must not restore
    // the panel or remove the group Plain needs now.
    m_view->FadeOut({{m_plain, true}});
    m_world.Run(0.1);
    EXPECT_TRUE(in.IsDone());
    m_world.Run(2);
    EXPECT_EQ(m_panel->Alpha(), 0);
    EXPECT_FALSE(m_panel->TakesInput());
    EXPECT_TRUE(m_plain->Get<ui::CanvasGroup>());
}

}

}
