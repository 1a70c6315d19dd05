/*
 * Checks toasts, the short messages that go away by themselves, and info bubbles, which open and
 * close by a click. The fixture makes the toast service from its template, writes the manager's
 * events into m_told as words and reads the toasts on screen through Shown. The toast tests then
 * move the world's time close to an expected change, so that durations, fades and pauses are
 * pinned down.
 */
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
        m_toasts = Template::Make("services/Toasts")->Get<ToastManager>();
        ToastManager::ToastOpen.Add(&*m_toasts, [this] { m_told += "open "; });
        ToastManager::ToastDenied.Add(&*m_toasts, [this] { m_told += "denied "; });
        ToastManager::ToastClose.Add(&*m_toasts, [this] { m_told += "close "; });
        m_world.Step();
    }

    // "text alpha" of each.
    std::string Shown() const
    {
        std::string shown;
        // A tilde marks a toast that is not fully opaque, such as one fading out.
        for (const auto& toast : m_toasts->Object()->GetAllBelow<common::ToastBase>())
            shown += toast->Text() + (toast->Get<ui::CanvasGroup>()->Alpha() == 1 ? " " : "~ ");
        return shown;
    }
    Ref<SceneObject> Toast() const { return m_toasts->Object()->Child(0); }

    Ref<ToastManager> m_toasts;
    std::string m_told;
};

TEST_F(ToastsTest, OneLinersAreRefusedWhileOneIsUpAndShortlyAfter)
{
    m_toasts->ShowOneLinerToast("0123456789");
    EXPECT_NEAR(Toast()->Width(), 369, 0.01);
    EXPECT_EQ(Toast()->LocalPosition(), Vector3(0, 219, 0));
    EXPECT_EQ(Toast()->LocalScale().x, 0);
    m_toasts->ShowOneLinerToast("second");
    m_world.Run(0.35);
    EXPECT_EQ(Shown(), "0123456789 ");
    EXPECT_EQ(Toast()->LocalScale().x, 1);
    // Brings the time since the showing to 1.7 seconds less one step: 1.5 of standing and 0.2 of
    // fading. The toast is still there, and the next step removes it.
    m_world.Run(1.5 - 0.35 + 0.2 - Clock::step);
    EXPECT_EQ(Shown(), "0123456789~ ");
    m_world.Step();
    EXPECT_EQ(Shown(), "");
    // After a toast has gone, new ones are refused for 2 seconds. One step before that the third
    // is denied, and one step later the fourth opens.
    m_world.Run(2 - Clock::step);
    m_toasts->ShowMultiLineToast("third", 400);
    EXPECT_EQ(Shown(), "");
    m_world.Step();
    m_toasts->ShowMultiLineToast("fourth", 400, Vector3(10, 20, 0), 120, 0.5);
    EXPECT_EQ(Toast()->Size(), Vector2(400, 120));
    EXPECT_EQ(Toast()->LocalPosition(), Vector3(10, 20, 0));
    m_world.Run(0.7);
    EXPECT_EQ(Shown(), "");
    EXPECT_EQ(m_told, "open denied close denied open close ");
}

TEST_F(ToastsTest, ALongTextKeepsItsSizeOnATallerPlate)
{
    m_toasts->ShowMultiLineToast("These cards don't create a valid meld: three of a rank, or a run", 500);
    const auto text = Toast()->GetBelow<engine::ui::LabelBase>();
    EXPECT_EQ(text->TextLayout().Letters().front().size, text->FontSize());
    EXPECT_GT(Toast()->Find("Plate")->Height(), text->PreferredHeight());
}

TEST_F(ToastsTest, InstantOnesTakeThePlaceOfOthers)
{
    m_toasts->ShowOneLinerToast("first", 1);
    m_world.Run(0.9);
    m_toasts->ShowInstantToast("now", 1);
    EXPECT_EQ(Shown(), "first now ");
    m_world.Run(0.2);
    EXPECT_EQ(Shown(), "now ") << "the first one ends alone, and its time counts no longer";
    // This is 1.8 seconds after the start. Had the first toast's end at 1.0 still counted, it
    // would have closed this one, which has stood for 0.9 of its 1 second.
    m_world.Run(0.7);
    EXPECT_EQ(Shown(), "now ");
    m_toasts->HideToast();
    // The second call adds no further close to m_told.
    m_toasts->HideToast();
    m_world.Run(0.2);
    EXPECT_EQ(Shown(), "");
    EXPECT_EQ(m_told, "open open close close ");
}

TEST_F(ToastsTest, TimesEndWithTheirToast)
{
    m_toasts->ShowOneLinerToast("long", 3);
    m_toasts->HideToast();
    // 2.3 seconds outlast the fade of 0.2 and the pause of 2. The hidden toast's time would end at
    // 3.0, while the next one stands from 2.3 to 3.8, so at 3.7 it must still be whole.
    m_world.Run(2.3);
    m_toasts->ShowOneLinerToast("next");
    m_world.Run(1.4);
    EXPECT_EQ(Shown(), "next ");
}

TEST_F(ToastsTest, AreGoneAfterTheBackground)
{
    m_toasts->ShowOneLinerToast("first");
    m_world.Run(0.1);
    m_toasts->ShowInstantToast("second");
    m_world.OnBackground.Raise();
    EXPECT_EQ(Shown(), "");
    // Accepted at once: the removal in the background leaves no pause behind.
    m_toasts->ShowOneLinerToast("third");
    m_world.Run(1);
    EXPECT_EQ(Shown(), "third ");
}

TEST_F(ToastsTest, NeedTheirText)
{
    const auto toast = Template::Make("popups/Toast", m_toasts->Object())->Get<common::ToastBase>();
    toast->Show(&*m_toasts);
    EXPECT_TRUE(Logged("A toast was shown before it had its text"));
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
    // The root's place picks the bubble: A for left and below, B for left, C for below, D for
    // neither, with 0 counting as not left and not below.
    const std::vector<std::pair<Vector3, std::string>> places{
        {{-3, -2, 0}, "OutA"}, {{-3, 0, 0}, "OutB"}, {{0, -2, 0}, "OutC"}, {{0, 0, 0}, "OutD"}};
    for (const auto& [place, expected] : places) {
        root->SetLocalPosition(place);
        bubbles->OnClick();
        EXPECT_EQ(shown(), expected);
        bubbles->OnClick();
        EXPECT_EQ(shown(), "");
    }
    bubbles->OnClick();
    bubbles->SetData("New");
    EXPECT_EQ(shown(), "") << "the click catcher goes with the bubble";
}

}
