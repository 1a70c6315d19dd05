/*
 * Checks the protection that takes a button out of use for a while after a click. The clicks and
 * the events of InteractableAction go into one text, m_told, where "out" and "back" mark the
 * beginning and the end of the protection. MakeButton builds the panel and subscribes both
 * handlers, Click presses and steps one frame, and the tests let game time pass between clicks.
 */
#include "engine/ui/UiTest.h"

#include "common/services/BackgroundController.h"
#include "common/widgets/ButtonsOverViewRummy.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"

using namespace engine;
using common::BackgroundController;
using common::ButtonsOverViewRummy;

namespace buttonsTest {

class ButtonsTest : public UiTest {
protected:
    // The handlers write to m_told, so the panel goes while the members still exist. It must have
    // been made, so a test has to call MakeButton.
    ~ButtonsTest() override { m_panel->Destroy(); }

    void MakeButton(const std::string& fields = "")
    {
        m_panel = Make("<object anchor='fill'><button name='Buy'><ButtonsOverViewRummy " + fields +
                       "/></button></object>");
        m_button = m_panel->Find("Buy")->Get<ui::Button>();
        m_protection = m_button->Get<ButtonsOverViewRummy>();
        m_button->OnClick.Add(m_button.Get(), [this] { m_told += "click "; });
        m_protection->InteractableAction.Add(m_button.Get(),
                                             [this](bool usable) { m_told += usable ? "back " : "out "; });
        m_world.Step();
    }
    void Click()
    {
        m_input.Click(m_button->Object());
        m_world.Step();
    }

    ui::Input m_input{m_world};
    Ref<SceneObject> m_panel;
    Ref<ui::Button> m_button;
    Ref<ButtonsOverViewRummy> m_protection;
    std::string m_told;
};

TEST_F(ButtonsTest, TheSecondTapOfTwoDoesNothing)
{
    MakeButton();
    Click();
    m_world.Run(0.5);
    Click();
    m_world.Run(0.9);
    // The second tap neither counts nor lengthens the protection: about 1.4 seconds after the
    // first click the button is still out, and 0.2 seconds later it is back.
    EXPECT_EQ(m_told, "click out ");
    EXPECT_EQ(m_button->State(), ui::ControlState::Normal) << "it doesn't turn grey after each click";
    m_world.Run(0.2);
    Click();
    EXPECT_EQ(m_told, "click out back click out ");
}

TEST_F(ButtonsTest, ProtectionIsAMatterOfSettings)
{
    MakeButton("clickProtectionDelay='0'");
    // The button was made with a delay of 0, so this changes nothing and both clicks count.
    m_protection->SetClickProtectionDelay(2); // too late to begin with one
    Click();
    Click();
    EXPECT_EQ(m_told, "click click ");

    m_told.clear();
    MakeButton();
    m_protection->SetClickProtectionDelay(-1);
    EXPECT_TRUE(Logged("click protection"));
    m_console.clear();
    m_protection->SetClickProtectionDelay(0.2F);
    // While this is false, both clicks get through and start no protection. The third click, after
    // it is true again, is the one that gives "out" and, 0.2 seconds later, "back".
    m_protection->SetClickable(false);
    Click();
    Click();
    m_protection->SetClickable(true);
    Click();
    m_world.Run(0.2);
    EXPECT_EQ(m_told, "click click click out back ");
}

TEST_F(ButtonsTest, HiddenMeanwhileItIsBackForEverybody)
{
    MakeButton();
    Click();
    // Hiding ends the protection at once instead of leaving the button out of use for good, and
    // the listeners hear it before the call returns.
    m_panel->SetActive(false);
    EXPECT_EQ(m_told, "click out back ");
    m_panel->SetActive(true);
    Click();
    EXPECT_EQ(m_told, "click out back click out ");
    // A handler of the click may hide the button itself.
    m_button->OnClick.Add(m_button.Get(), [this] { m_panel->SetActive(false); });
    // Lets the protection of the last click run out, so that the next click counts.
    m_world.Run(1.6);
    m_told.clear();
    Click();
    m_world.Run(2);
    m_panel->SetActive(true);
    EXPECT_TRUE(m_button->IsInteractable());
    // The panel is hidden in the middle of the click, yet "out" is followed by its "back" and the
    // button is usable when it is shown again.
    EXPECT_EQ(m_told, "click out back ");
}

TEST_F(ButtonsTest, ComingBackTellsAtOnce)
{
    auto background = SceneObject::Make("Background")->Add<BackgroundController>();
    MakeButton();
    Click();
    background->OnBackFromBackground.Raise(false, {});
    EXPECT_EQ(m_told, "click out back ");
    // The listeners are told "back" early, but the button itself stays out of use until its time
    // is over.
    EXPECT_FALSE(m_button->IsInteractable());
    m_world.Run(1.5);
    background->OnBackFromBackground.Raise(false, {});
    // The end of the protection and the second return together add one "back", not two.
    EXPECT_EQ(m_told, "click out back back ");
}

TEST_F(ButtonsTest, GrowsUnderThePointer)
{
    MakeButton("enableScaling='true'");
    // Each reading lets 0.2 seconds pass for the scaling to finish. The three readings after the
    // click still fall within the protection.
    const auto scale = [&] {
        m_world.Run(0.2);
        return m_button->Object()->LocalScale().x;
    };
    m_input.MoveTo(m_button->Object());
    EXPECT_FLOAT_EQ(scale(), 1.02F);
    Click();
    EXPECT_FLOAT_EQ(scale(), 0.98F);
    m_input.MoveTo(Vector2(5, 5));
    EXPECT_EQ(scale(), 1);
    m_input.MoveTo(m_button->Object());
    EXPECT_EQ(scale(), 1) << "it is out of use";
    // Switching the protection off gives the button back without waiting for the rest of the time.
    m_protection->SetEnabled(false);
    EXPECT_TRUE(m_button->IsInteractable());
}

}
