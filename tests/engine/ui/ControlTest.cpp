#include "engine/ui/UiTest.h"

#include "engine/scene/Screen.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Input.h"
#include "engine/ui/InputField.h"
#include "engine/ui/LabelBase.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/ScrollBar.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Selection.h"
#include "engine/ui/Toggle.h"

#include <SDL.h>

using namespace engine;
using namespace engine::ui;
using render::Key;

namespace controlTest {

class ControlTest : public UiTest {
protected:
    Ref<SceneObject> Show(const std::string& xml)
    {
        auto made = Make(xml);
        world.Step();
        return made;
    }

    void Click(const Spot& spot)
    {
        input.Click(spot);
        world.Step();
    }

    Input input{world};
};

TEST_F(ControlTest, ButtonsThatAreNotUsable)
{
    auto group = Show(R"(<object anchor="fill"><CanvasGroup/><button name="Buy" text="Buy"/></object>)");
    auto button = group->Find("Buy")->Get<Button>();
    int clicks = 0, heard = 0;
    button->OnClick.Add(button.Get(), [&] {
        ++clicks;
        button->SetInteractable(false);
    });
    button->OnClick.Add(button.Get(), [&] { ++clicks; });
    button->Object()->Add<ClickEvents>()->OnClick.Add(button.Get(), [&] { ++heard; });
    Click(button->Object());
    EXPECT_EQ(clicks, 2);
    Click(button->Object());
    EXPECT_EQ(clicks, 2);
    EXPECT_EQ(heard, 2);
    button->SetInteractable(true);
    button->SetEnabled(false);
    Click(button->Object());
    EXPECT_EQ(clicks, 2);
    EXPECT_EQ(heard, 3);
    button->SetEnabled(true);
    group->Get<CanvasGroup>()->SetInteractable(false);
    EXPECT_EQ(button->State(), ControlState::Disabled);
    button->Click();
    EXPECT_EQ(clicks, 2);
}

TEST_F(ControlTest, AnUnknownStyleIsAProblemOfItsTemplate)
{
    std::vector<std::string> problems;
    const auto xml = data::ParseXml("<object>\n<button style=\"golden\"/></object>", "shop.xml");
    EXPECT_TRUE(Template("shop", Template::ReadDraft(xml, problems), problems).Make());
    EXPECT_EQ(problems, std::vector<std::string>{"shop.xml:2: no button style \"golden\""});
}

TEST_F(ControlTest, PressedButtonsSinkWithTheirContents)
{
    auto button = Show(R"(<button style="primary" text="Play"/>)");
    auto caption = button->Find("Caption");
    const Vector2 rest = caption->AnchoredPosition();
    input.Press(button);
    world.Run(0.1);
    EXPECT_EQ(button->Get<Button>()->State(), ControlState::Pressed);
    EXPECT_EQ(caption->AnchoredPosition(), rest - Vector2(0, 4));
    input.MoveTo(Vector2{5, 5});
    world.Run(0.2);
    EXPECT_EQ(button->Get<Button>()->State(), ControlState::Normal);
    EXPECT_EQ(caption->AnchoredPosition(), rest);
    // A child that other code has moved meanwhile stays there.
    input.MoveTo(button);
    world.Run(0.1);
    caption->SetAnchoredPosition({50, 50});
    input.Release();
    world.Run(0.2);
    EXPECT_EQ(caption->AnchoredPosition(), Vector2(50, 50));
}

TEST_F(ControlTest, Toggles)
{
    auto toggle = Show("<toggle/>")->Get<Toggle>();
    std::vector<bool> changes;
    toggle->OnValueChanged.Add(toggle.Get(), [&](bool on) { changes.push_back(on); });
    Click(toggle->Object());
    toggle->SetOn(true);
    toggle->SetSilently(false);
    toggle->SetOn(true);
    EXPECT_EQ(changes, (std::vector{true, true}));
}

TEST_F(ControlTest, SliderValues)
{
    auto slider = Show(R"(<slider minimum="2" maximum="10" value="4"/>)")->Get<Slider>();
    std::vector<float> changes;
    slider->OnValueChanged.Add(slider.Get(), [&](float value) { changes.push_back(value); });
    slider->SetValue(4);
    slider->SetSilently(5);
    EXPECT_EQ(changes, std::vector<float>());
    slider->SetValue(12);
    slider->SetValue(11);
    slider->SetValue(std::nanf(""));
    EXPECT_EQ(changes, (std::vector{10.F, 2.F}));
}

TEST_F(ControlTest, SlidersFollowThePointer)
{
    const struct {
        const char* direction;
        Vector2 towardsMore;
    } cases[] = {
        {"LeftToRight", {1, 0}}, {"RightToLeft", {-1, 0}}, {"BottomToTop", {0, 1}}, {"TopToBottom", {0, -1}}};
    for (const auto& [direction, more] : cases) {
        auto object = Show("<slider value=\"0.5\" direction=\"" + std::string(direction) + "\"/>");
        auto slider = object->Get<Slider>();
        int released = 0;
        slider->OnReleased.Add(slider.Get(), [&] { ++released; });
        // Grabbing the knob off-centre does not make it jump. The track is 220 units long.
        const Vector2 middle = Spot(object).screen;
        input.Press(middle + more * 10);
        world.Step();
        EXPECT_EQ(slider->Value(), 0.5F) << direction;
        input.MoveTo(middle + more * 65);
        world.Step();
        EXPECT_NEAR(slider->Value(), 0.75F, 1e-4F) << direction;
        EXPECT_NEAR((Spot(object->Find("Way/Knob")).screen - middle).Length(), 55, 0.1F);
        EXPECT_EQ(released, 0);
        input.MoveTo(middle + more * 500);
        input.Release();
        world.Step();
        EXPECT_EQ(slider->Value(), 1);
        EXPECT_EQ(released, 1);
        Click(middle - more * 55);
        EXPECT_NEAR(slider->Value(), 0.25F, 1e-4F) << direction;
        object->Destroy();
    }
}

// --- lists

class ScrollTest : public ControlTest {
protected:
    // Ten rows of 100 in a view of 400.
    ScrollTest()
    {
        std::string text = R"(<scroll size="300 400" spacing="0" padding="0">)";
        for (int i = 0; i < 10; ++i)
            text += R"(<button name="Row" size="200 100"/>)";
        view = Show(text + "</scroll>")->Get<ScrollView>();
        bar = view->Object()->Find("Bar")->Get<ScrollBar>();
        view->OnScrolled.Add(view.Get(), [this](Vector2 position) { reported.push_back(position.y); });
        middle = Spot(view->Object()).screen;
    }

    Ref<ScrollView> view;
    Ref<ScrollBar> bar;
    std::vector<float> reported;
    Vector2 middle;
};

TEST_F(ControlTest, AListThatFitsFromTheStartShowsNoBar)
{
    const auto list = Show(R"(<scroll size="300 400"><button size="200 100"/></scroll>)");
    world.Step();
    EXPECT_FALSE(list->Find("Bar/Knob")->IsActive());
}

TEST_F(ScrollTest, PositionsAndBars)
{
    EXPECT_EQ(view->Position(), Vector2(0, 1));
    world.Run(0.5);
    EXPECT_EQ(reported, std::vector<float>());
    const auto changes = world.Changes();
    world.Run(0.5);
    EXPECT_EQ(world.Changes(), changes); // a list at rest is not drawn again
    view->SetVerticalPosition(0.5F);
    EXPECT_EQ(reported, std::vector{0.5F});
    EXPECT_EQ(bar->Value(), 0.5F);
    EXPECT_EQ(view->Content()->AnchoredPosition().y, 300);
    bar->SetValue(-1);
    EXPECT_EQ(view->Position().y, 0);
    EXPECT_EQ(reported, (std::vector{0.5F, 0.F}));
    // A list that has become short is aligned to the top, without a bar.
    for (int i = 0; i < 8; ++i)
        view->Content()->Child(0)->Destroy();
    world.Run(1);
    EXPECT_EQ(view->Position().y, 1);
    EXPECT_NEAR(view->Content()->AnchoredPosition().y, 0, 0.01F);
    EXPECT_FALSE(bar->Object()->Find("Knob")->IsShown());
}

TEST_F(ScrollTest, AThrownListGoesOnAndAPullBeyondItsEndComesBack)
{
    const auto place = [&] { return view->Content()->AnchoredPosition().y; };
    input.Press(middle);
    world.Step();
    for (int i = 1; i <= 6; ++i) {
        input.MoveTo(middle + Vector2{0, 20.F * float(i)});
        world.Step();
    }
    // It follows the pointer from where the drag began.
    EXPECT_NEAR(place(), 100, 0.1F);
    input.Release();
    world.Run(0.2);
    EXPECT_GT(place(), 150);
    // A touch holds it, and presses no button.
    int clicks = 0;
    for (const auto& row : view->Object()->GetAllBelow<Button>())
        row->OnClick.Add(row.Get(), [&] { ++clicks; });
    input.Press(middle);
    world.Step();
    const float held = place();
    world.Run(0.2);
    EXPECT_EQ(place(), held);
    input.Release();
    world.Step();
    EXPECT_EQ(clicks, 0);
    Click(middle);
    EXPECT_EQ(clicks, 1);

    view->SetVerticalPosition(1);
    input.Press(middle);
    input.MoveTo(middle - Vector2{0, 10});
    input.MoveTo(middle - Vector2{0, 210});
    world.Step();
    EXPECT_LT(place(), -40);
    EXPECT_GT(place(), -150);
    world.Run(0.3);
    input.Release();
    world.Run(0.6);
    EXPECT_NEAR(place(), 0, 0.01F);
}

TEST_F(ScrollTest, Wheel)
{
    input.TurnWheel(middle, {0, -1});
    world.Run(0.5);
    EXPECT_NEAR(view->Content()->AnchoredPosition().y, 110, 0.1F);
    input.TurnWheel(middle, {0, 3});
    world.Run(0.5);
    EXPECT_EQ(view->Position().y, 1);
}

// --- fields

class FieldTest : public ControlTest {
protected:
    FieldTest()
    {
        SDL_InitSubSystem(SDL_INIT_VIDEO); // has the clipboard
        field = Show(R"(<field placeholder="Your name" limit="8"/>)")->Get<InputField>();
        field->OnFocused.Add(field.Get(), [this] { heard += "focus "; });
        field->OnValueChanged.Add(field.Get(), [this](const std::string& text) { heard += text + " "; });
        field->OnEndEdit.Add(field.Get(), [this](const std::string& text) { heard += "end:" + text + " "; });
    }

    ~FieldTest() override
    {
        field->Object()->Destroy();
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    std::string Heard()
    {
        world.Step();
        return std::exchange(heard, {});
    }

    Ref<InputField> field;
    std::string heard;
};

TEST_F(FieldTest, TypingNeedsTheFocus)
{
    input.Type("x");
    EXPECT_EQ(Heard(), "");
    EXPECT_TRUE(field->Object()->Find("Frame/Placeholder")->IsShown());
    input.Click(field->Object());
    input.Type("Ma");
    input.Type("ren");
    EXPECT_EQ(Heard(), "focus Ma Maren ");
    EXPECT_FALSE(field->Object()->Find("Frame/Placeholder")->IsShown());
    input.PressKey(Key::Enter);
    input.Type("x");
    EXPECT_EQ(Heard(), "end:Maren ");
    field->Focus();
    input.Click(Vector2{5, 5});
    EXPECT_EQ(Heard(), "focus end:Maren ");
    field->Focus();
    field->Object()->SetActive(false);
    EXPECT_EQ(Heard(), "focus end:Maren ");
    EXPECT_FALSE(Selection::Selected());
}

TEST_F(FieldTest, Keys)
{
    const struct {
        const char* name;
        std::vector<std::pair<Key, bool>> keys;
        const char* typed;
        const char* result;
    } cases[] = {
        {"backspace takes a whole letter", {{Key::Backspace, false}}, "", "añ"},
        {"delete", {{Key::Home, false}, {Key::Delete, false}}, "", "ñ😀"},
        {"left and type", {{Key::Left, false}}, "b", "añb😀"},
        {"typing replaces what is selected", {{Key::Left, true}, {Key::Left, true}}, "b", "ab"},
        {"select all", {{Key::SelectAll, false}, {Key::Backspace, false}}, "", ""},
        {"cut and paste",
         {{Key::Left, true}, {Key::Cut, false}, {Key::Home, false}, {Key::Paste, false}},
         "",
         "😀añ"},
        {"right leaves the selection at its end",
         {{Key::SelectAll, false}, {Key::Right, false}},
         "b",
         "añ😀b"},
        {"eight units of UTF-16, no half letters", {}, "bc😀d", "añ😀bc😀"},
        {"one line", {}, "b\n\tc", "añ😀bc"},
    };
    for (const auto& each : cases) {
        field->SetSilently("añ😀");
        field->Focus();
        for (const auto& [key, shift] : each.keys)
            input.PressKey(key, shift);
        input.Type(each.typed);
        world.Step();
        EXPECT_EQ(field->Text(), each.result) << each.name;
        field->Unfocus();
    }
}

TEST_F(FieldTest, RightToLeftTheLeftKeyGoesOn)
{
    field->SetRightToLeft(true);
    field->SetSilently("אב");
    field->Focus();
    input.PressKey(Key::Home);
    input.PressKey(Key::Left);
    input.Type("ג");
    world.Step();
    EXPECT_EQ(field->Text(), "אגב");
}

TEST_F(FieldTest, AClickPutsTheCaret)
{
    field->SetSilently("iiWW");
    field->Focus();
    auto& label = *field->Object()->Find("Frame/Text");
    const auto at = [&](size_t letter) {
        const Rect caret = label.Get<LabelBase>()->TextLayout().Caret(letter);
        return Screen::FromWorld(label.ToWorld(Vector3(caret.x + 1, caret.Centre().y)));
    };
    input.Click(at(2));
    input.Type("-");
    world.Run(0.5);
    EXPECT_EQ(field->Text(), "ii-WW");
    input.Drag(at(1), at(4));
    input.Type("+");
    world.Run(0.5);
    EXPECT_EQ(field->Text(), "i+W");
    input.Click(at(1));
    input.Click(at(1));
    input.Type("x");
    world.Step();
    EXPECT_EQ(field->Text(), "x");
}

TEST_F(FieldTest, AHandlerMayPutTheLastGoodTextBack)
{
    field->OnValueChanged.Add(field.Get(), [this](const std::string& text) {
        if (text == "ab1")
            field->SetText("ab");
    });
    field->Focus();
    input.Type("ab");
    input.Type("1");
    input.Type("c");
    EXPECT_EQ(Heard(), "focus ab ab1 ab abc ");
    EXPECT_EQ(field->Text(), "abc");
}

}
