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
    ~ButtonsTest() override { panel->Destroy(); }

    void MakeButton(const std::string& fields = "")
    {
        panel = Make("<object anchor='fill'><button name='Buy'><ButtonsOverViewRummy " + fields +
                     "/></button></object>");
        button = panel->Find("Buy")->Get<ui::Button>();
        protection = button->Get<ButtonsOverViewRummy>();
        button->OnClick.Add(button.Get(), [this] { told += "click "; });
        protection->InteractableAction.Add(button.Get(),
                                           [this](bool usable) { told += usable ? "back " : "out "; });
        world.Step();
    }
    void Click()
    {
        input.Click(button->Object());
        world.Step();
    }

    ui::Input input{world};
    Ref<SceneObject> panel;
    Ref<ui::Button> button;
    Ref<ButtonsOverViewRummy> protection;
    std::string told;
};

TEST_F(ButtonsTest, TheSecondTapOfTwoDoesNothing)
{
    MakeButton();
    Click();
    world.Run(0.5);
    Click();
    world.Run(0.9);
    EXPECT_EQ(told, "click out ");
    EXPECT_EQ(button->State(), ui::ControlState::Normal) << "it doesn't turn grey after each click";
    world.Run(0.2);
    Click();
    EXPECT_EQ(told, "click out back click out ");
}

TEST_F(ButtonsTest, ProtectionIsAMatterOfSettings)
{
    MakeButton("clickProtectionDelay='0'");
    protection->SetClickProtectionDelay(2); // too late to begin with one
    Click();
    Click();
    EXPECT_EQ(told, "click click ");

    told.clear();
    MakeButton();
    protection->SetClickProtectionDelay(-1);
    EXPECT_TRUE(Logged("click protection"));
    console.clear();
    protection->SetClickProtectionDelay(0.2F);
    protection->SetClickable(false);
    Click();
    Click();
    protection->SetClickable(true);
    Click();
    world.Run(0.2);
    EXPECT_EQ(told, "click click click out back ");
}

TEST_F(ButtonsTest, HiddenMeanwhileItIsBackForEverybody)
{
    MakeButton();
    Click();
    panel->SetActive(false);
    EXPECT_EQ(told, "click out back ");
    panel->SetActive(true);
    Click();
    EXPECT_EQ(told, "click out back click out ");
    // A handler of the click may hide the button itself.
    button->OnClick.Add(button.Get(), [this] { panel->SetActive(false); });
    world.Run(1.6);
    told.clear();
    Click();
    world.Run(2);
    panel->SetActive(true);
    EXPECT_TRUE(button->IsInteractable());
    EXPECT_EQ(told, "click out back ");
}

TEST_F(ButtonsTest, ComingBackTellsAtOnce)
{
    auto background = SceneObject::Make("Background")->Add<BackgroundController>();
    MakeButton();
    Click();
    background->OnBackFromBackground(false, {});
    EXPECT_EQ(told, "click out back ");
    EXPECT_FALSE(button->IsInteractable());
    world.Run(1.5);
    background->OnBackFromBackground(false, {});
    EXPECT_EQ(told, "click out back back ");
}

TEST_F(ButtonsTest, GrowsUnderThePointer)
{
    MakeButton("enable_scaling='true'");
    const auto scale = [&] {
        world.Run(0.2);
        return button->Object()->LocalScale().x;
    };
    input.MoveTo(button->Object());
    EXPECT_FLOAT_EQ(scale(), 1.02F);
    Click();
    EXPECT_FLOAT_EQ(scale(), 0.98F);
    input.MoveTo(Vector2(5, 5));
    EXPECT_EQ(scale(), 1);
    input.MoveTo(button->Object());
    EXPECT_EQ(scale(), 1) << "it is out of use";
    protection->SetEnabled(false);
    EXPECT_TRUE(button->IsInteractable());
}

}
