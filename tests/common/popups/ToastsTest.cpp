#include "common/popups/PopupTest.h"

#include "common/popups/ToastBase.h"
#include "common/popups/ToastManager.h"
#include "common/widgets/InfoBubbleContainer.h"
#include "engine/ui/CanvasGroup.h"

using namespace engine;
using common::InfoBubbleContainer;
using common::ToastManager;

namespace toastsTest {

class ToastsTest : public PopupTest {
protected:
    ToastsTest()
    {
        toasts = Template::Make("services/Toasts")->Get<ToastManager>();
        ToastManager::ToastOpen.Add(&*toasts, [this] { told += "open "; });
        ToastManager::ToastDenied.Add(&*toasts, [this] { told += "denied "; });
        ToastManager::ToastClose.Add(&*toasts, [this] { told += "close "; });
        world.Step();
    }

    // "text alpha" of each.
    std::string Shown() const
    {
        std::string shown;
        for (const auto& toast : toasts->Object()->GetAllBelow<common::ToastBase>())
            shown += toast->Text() + (toast->Get<ui::CanvasGroup>()->Alpha() == 1 ? " " : "~ ");
        return shown;
    }
    Ref<SceneObject> Toast() const { return toasts->Object()->Child(0); }

    Ref<ToastManager> toasts;
    std::string told;
};

TEST_F(ToastsTest, OneLinersAreRefusedWhileOneIsUpAndShortlyAfter)
{
    toasts->ShowOneLinerToast("0123456789");
    EXPECT_NEAR(Toast()->Width(), 369, 0.01);
    EXPECT_EQ(Toast()->LocalPosition(), Vector3(0, 219, 0));
    EXPECT_EQ(Toast()->LocalScale().x, 0);
    toasts->ShowOneLinerToast("second");
    world.Run(0.35);
    EXPECT_EQ(Shown(), "0123456789 ");
    EXPECT_EQ(Toast()->LocalScale().x, 1);
    world.Run(1.5 - 0.35 + 0.2 - Clock::Step);
    EXPECT_EQ(Shown(), "0123456789~ ");
    world.Step();
    EXPECT_EQ(Shown(), "");
    world.Run(2 - Clock::Step);
    toasts->ShowMultiLineToast("third", 400);
    EXPECT_EQ(Shown(), "");
    world.Step();
    toasts->ShowMultiLineToast("fourth", 400, Vector3(10, 20, 0), 120, 0.5);
    EXPECT_EQ(Toast()->Size(), Vector2(400, 120));
    EXPECT_EQ(Toast()->LocalPosition(), Vector3(10, 20, 0));
    world.Run(0.7);
    EXPECT_EQ(Shown(), "");
    EXPECT_EQ(told, "open denied close denied open close ");
}

TEST_F(ToastsTest, ALongTextKeepsItsSizeOnATallerPlate)
{
    toasts->ShowMultiLineToast("These cards don't create a valid meld: three of a rank, or a run", 500);
    const auto text = Toast()->GetBelow<engine::ui::LabelBase>();
    EXPECT_EQ(text->TextLayout().Letters().front().size, text->FontSize());
    EXPECT_GT(Toast()->Find("Plate")->Height(), text->PreferredHeight());
}

TEST_F(ToastsTest, InstantOnesTakeThePlaceOfOthers)
{
    toasts->ShowOneLinerToast("first", 1);
    world.Run(0.9);
    toasts->ShowInstantToast("now", 1);
    EXPECT_EQ(Shown(), "first now ");
    world.Run(0.2);
    EXPECT_EQ(Shown(), "now ") << "the first one ends alone, and its time counts no longer";
    world.Run(0.7);
    EXPECT_EQ(Shown(), "now ");
    toasts->HideToast();
    toasts->HideToast();
    world.Run(0.2);
    EXPECT_EQ(Shown(), "");
    EXPECT_EQ(told, "open open close close ");
}

TEST_F(ToastsTest, TimesEndWithTheirToast)
{
    toasts->ShowOneLinerToast("long", 3);
    toasts->HideToast();
    world.Run(2.3);
    toasts->ShowOneLinerToast("next");
    world.Run(1.4);
    EXPECT_EQ(Shown(), "next ");
}

TEST_F(ToastsTest, AreGoneAfterTheBackground)
{
    toasts->ShowOneLinerToast("first");
    world.Run(0.1);
    toasts->ShowInstantToast("second");
    world.OnBackground.Raise();
    EXPECT_EQ(Shown(), "");
    toasts->ShowOneLinerToast("third");
    world.Run(1);
    EXPECT_EQ(Shown(), "third ");
}

TEST_F(ToastsTest, NeedTheirText)
{
    const auto toast = Template::Make("popups/Toast", toasts->Object())->Get<common::ToastBase>();
    toast->Show(&*toasts);
    EXPECT_TRUE(Logged("tried to show a toast without proper setup first"));
}

TEST_F(ToastsTest, BubblesOpenTowardsTheMiddle)
{
    const auto root = Write(R"(<object name="Info">
        <InfoBubbleContainer infoBubbles="A; B; C; D" blackingOut="Out"/>
        <object name="Out" active="false"/>
        <object name="A"><InfoBubble description="Text"/><label name="Text"/></object><object name="B"><InfoBubble description="../A/Text"/></object>
        <object name="C"><InfoBubble description="../A/Text"/></object>
        <object name="D"><InfoBubble description="../A/Text"/></object></object>)")
                          ->Make();
    const auto bubbles = root->Get<InfoBubbleContainer>();
    bubbles->Hide();
    const auto shown = [&] {
        std::string names;
        for (const auto& child : root->Children())
            names += child->IsActive() ? child->Name() : "";
        return names;
    };
    const std::vector<std::pair<Vector3, std::string>> places{
        {{-3, -2, 0}, "OutA"}, {{-3, 0, 0}, "OutB"}, {{0, -2, 0}, "OutC"}, {{0, 0, 0}, "OutD"}};
    for (const auto& [place, expected] : places) {
        root->SetLocalPosition(place);
        bubbles->Button_clicked();
        EXPECT_EQ(shown(), expected);
        bubbles->Button_clicked();
        EXPECT_EQ(shown(), "");
    }
    bubbles->Button_clicked();
    bubbles->SetData("New");
    EXPECT_EQ(shown(), "") << "the click catcher goes with the bubble";
}

}
