/*
 * Drives buttons, toggles, sliders, scroll lists and text fields with simulated pointer, key and
 * text input and compares what their handlers heard. The fixtures build on one another:
 * ControlTest shows controls from XML and feeds them through m_input, while ScrollTest and
 * FieldTest each add one control and a record of its events. Input and its effect are separate, so
 * a test gives input, lets m_world step or run, and then looks. The times passed to Run matter
 * where a control animates, waits or tells one click from two.
 */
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
    // Steps once after making the controls, so that their layout is settled before a test aims at
    // them.
    Ref<SceneObject> Show(const std::string& xml)
    {
        auto made = Make(xml);
        m_world.Step();
        return made;
    }

    void Click(const Spot& spot)
    {
        m_input.Click(spot);
        m_world.Step();
    }

    Input m_input{m_world};
};

TEST_F(ControlTest, ButtonsThatAreNotUsable)
{
    auto group = Show(R"(<object anchor="fill"><CanvasGroup/><button name="Buy" text="Buy"/></object>)");
    auto button = group->Find("Buy")->Get<Button>();
    int clicks = 0, heard = 0;
    // The first handler turns the button off amid the click, yet the second still runs: one click
    // counts 2.
    button->OnClick.Add(button.Get(), [&] {
        ++clicks;
        button->SetInteractable(false);
    });
    button->OnClick.Add(button.Get(), [&] { ++clicks; });
    // ClickEvents hears the pointer whatever the button's state, so heard goes on to 3 while
    // clicks stays at 2.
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
    m_input.Press(button);
    m_world.Run(0.1);
    EXPECT_EQ(button->Get<Button>()->State(), ControlState::Pressed);
    EXPECT_EQ(caption->AnchoredPosition(), rest - Vector2(0, 4));
    m_input.MoveTo(Vector2{5, 5});
    m_world.Run(0.2);
    EXPECT_EQ(button->Get<Button>()->State(), ControlState::Normal);
    EXPECT_EQ(caption->AnchoredPosition(), rest);
    // A child that other code has moved meanwhile stays there.
    m_input.MoveTo(button);
    // There has been no release since Press, so coming back sinks the button a second time.
    m_world.Run(0.1);
    caption->SetAnchoredPosition({50, 50});
    m_input.Release();
    m_world.Run(0.2);
    EXPECT_EQ(caption->AnchoredPosition(), Vector2(50, 50));
}

TEST_F(ControlTest, EnterPressesWhatThePointerCouldPress)
{
    auto results = Show(R"(<object anchor="fill"><Canvas/><EnterKey button="New"/>
                             <button name="New" text="New match"/></object>)");
    int matches = 0;
    results->Find("New")->Get<Button>()->OnClick.Add(results.Get(), [&] { ++matches; });
    auto popup = Show(R"(<image colour="#000000" anchor="fill"><Canvas/></image>)");
    // Longer than the wait that follows a popup's closing, so that the popup alone can be what
    // stops the key.
    m_world.Run(5);
    const auto press = [&] {
        m_input.PressKey(Key::Enter);
        m_world.Step();
    };
    press();
    EXPECT_EQ(matches, 0) << "it lies under the popup";
    popup->Destroy();
    m_world.Run(0.1);
    press();
    EXPECT_EQ(matches, 0) << "the popup has only just closed";
    m_world.Run(1);
    press();
    EXPECT_EQ(matches, 1);
}

TEST_F(ControlTest, Toggles)
{
    auto toggle = Show("<toggle/>")->Get<Toggle>();
    std::vector<bool> changes;
    toggle->OnValueChanged.Add(toggle.Get(), [&](bool on) { changes.push_back(on); });
    Click(toggle->Object());
    // Already on after the click, so nothing is reported. The silent change then makes the next
    // SetOn a real one, which gives the second true.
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
    // 12 is held to the maximum 10 and reported. 11 ends at 10 too, which is no change, and a
    // value that is not a number becomes the minimum 2.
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
        // The press lies 10 from the knob's centre, and this offset is kept: at 65 the knob stands
        // at 55, and 55 / 220 adds 0.25 to 0.5.
        m_input.Press(middle + more * 10);
        m_world.Step();
        EXPECT_EQ(slider->Value(), 0.5F) << direction;
        m_input.MoveTo(middle + more * 65);
        m_world.Step();
        EXPECT_NEAR(slider->Value(), 0.75F, 1e-4F) << direction;
        EXPECT_NEAR((Spot(object->Find("Way/Knob")).screen - middle).Length(), 55, 0.1F);
        EXPECT_EQ(released, 0);
        m_input.MoveTo(middle + more * 500);
        m_input.Release();
        m_world.Step();
        EXPECT_EQ(slider->Value(), 1);
        EXPECT_EQ(released, 1);
        // The knob is at the far end now, so this hits the bare track and brings the value there:
        // 0.5 - 55 / 220 = 0.25.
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
        m_view = Show(text + "</scroll>")->Get<ScrollView>();
        m_bar = m_view->Object()->Find("Bar")->Get<ScrollBar>();
        m_view->OnScrolled.Add(m_view.Get(), [this](Vector2 position) { m_reported.push_back(position.y); });
        m_middle = Spot(m_view->Object()).screen;
    }

    Ref<ScrollView> m_view;
    Ref<ScrollBar> m_bar;
    std::vector<float> m_reported;
    Vector2 m_middle;
};

TEST_F(ControlTest, AListThatFitsFromTheStartShowsNoBar)
{
    const auto list = Show(R"(<scroll size="300 400"><button size="200 100"/></scroll>)");
    m_world.Step();
    EXPECT_FALSE(list->Find("Bar/Knob")->IsActive());
}

TEST_F(ScrollTest, PositionsAndBars)
{
    // 1 is the top and 0 the bottom.
    EXPECT_EQ(m_view->Position(), Vector2(0, 1));
    m_world.Run(0.5);
    EXPECT_EQ(m_reported, std::vector<float>());
    const auto changes = m_world.Changes();
    m_world.Run(0.5);
    EXPECT_EQ(m_world.Changes(), changes); // a list at rest is not drawn again
    // The rows are 1000 high and the view 400, so 600 can be scrolled and 0.5 puts the content at
    // 300. View and bar move each other, yet one change is reported once.
    m_view->SetVerticalPosition(0.5F);
    EXPECT_EQ(m_reported, std::vector{0.5F});
    EXPECT_EQ(m_bar->Value(), 0.5F);
    EXPECT_EQ(m_view->Content()->AnchoredPosition().y, 300);
    m_bar->SetValue(-1);
    EXPECT_EQ(m_view->Position().y, 0);
    EXPECT_EQ(m_reported, (std::vector{0.5F, 0.F}));
    // A list that has become short is aligned to the top, without a bar.
    for (int i = 0; i < 8; ++i)
        m_view->Content()->Child(0)->Destroy();
    // Child 0 was taken eight times, each time the next row, so two rows, 200 units, are left in
    // the 400 of the view.
    m_world.Run(1);
    EXPECT_EQ(m_view->Position().y, 1);
    EXPECT_NEAR(m_view->Content()->AnchoredPosition().y, 0, 0.01F);
    EXPECT_FALSE(m_bar->Object()->Find("Knob")->IsShown());
}

TEST_F(ScrollTest, AThrownListGoesOnAndAPullBeyondItsEndComesBack)
{
    // Grows as the list scrolls down: 0 at the top, 600 at the bottom, negative when pulled beyond
    // the top.
    const auto place = [&] { return m_view->Content()->AnchoredPosition().y; };
    m_input.Press(m_middle);
    m_world.Step();
    // Of the 120 units the first 40 go into starting the drag, which leaves the 80 expected below.
    for (int i = 1; i <= 6; ++i) {
        m_input.MoveTo(m_middle + Vector2{0, 20.F * float(i)});
        m_world.Step();
    }
    // It follows the pointer from where the drag began.
    EXPECT_NEAR(place(), 80, 0.1F);
    m_input.Release();
    m_world.Run(0.2);
    EXPECT_GT(place(), 150);
    // A touch holds it, and presses no button.
    int clicks = 0;
    for (const auto& row : m_view->Object()->GetAllBelow<Button>())
        row->OnClick.Add(row.Get(), [&] { ++clicks; });
    // Pressed while the list still glides: the press stops it, and its release is not a click.
    // With the list at rest the same spot does click.
    m_input.Press(m_middle);
    m_world.Step();
    const float held = place();
    m_world.Run(0.2);
    EXPECT_EQ(place(), held);
    m_input.Release();
    m_world.Step();
    EXPECT_EQ(clicks, 0);
    Click(m_middle);
    EXPECT_EQ(clicks, 1);

    m_view->SetVerticalPosition(1);
    m_input.Press(m_middle);
    m_input.MoveTo(m_middle - Vector2{0, 40});
    // Starting the drag uses up 40 again, so the pointer pulls 180 beyond the top; the list gives
    // way by less, here under 150.
    m_input.MoveTo(m_middle - Vector2{0, 220});
    m_world.Step();
    EXPECT_LT(place(), -40);
    EXPECT_GT(place(), -150);
    m_world.Run(0.3);
    m_input.Release();
    m_world.Run(0.6);
    EXPECT_NEAR(place(), 0, 0.01F);
}

TEST_F(ScrollTest, Wheel)
{
    // One notch moves 110 units; three notches back would be 330 and stop at the top.
    m_input.TurnWheel(m_middle, {0, -1});
    m_world.Run(0.5);
    EXPECT_NEAR(m_view->Content()->AnchoredPosition().y, 110, 0.1F);
    m_input.TurnWheel(m_middle, {0, 3});
    m_world.Run(0.5);
    EXPECT_EQ(m_view->Position().y, 1);
}

TEST_F(ScrollTest, ThePlayerTakesOverAListThatMovesByItself)
{
    const auto place = [&] { return m_view->Content()->AnchoredPosition().y; };
    motion::Scroll(m_view, 0, 3);
    m_world.Run(0.5);
    const float before = place();
    // The wheel ends the tween: the list stops one notch, 110, above where it was, although 3
    // seconds pass and the tween had 2.5 left to reach the bottom.
    m_input.TurnWheel(m_middle, {0, 1});
    m_world.Run(3);
    EXPECT_NEAR(place(), before - 110, 1);

    motion::Scroll(m_view, 0, 3);
    m_world.Run(0.5);
    m_input.Press(m_middle);
    m_input.MoveTo(m_middle - Vector2{0, 60});
    m_world.Step();
    const float held = place();
    m_world.Run(3);
    EXPECT_EQ(place(), held);
}

// --- fields

class FieldTest : public ControlTest {
protected:
    FieldTest()
    {
        SDL_InitSubSystem(SDL_INIT_VIDEO); // has the clipboard
        m_field = Show(R"(<field placeholder="Your name" limit="8"/>)")->Get<InputField>();
        m_field->OnFocused.Add(m_field.Get(), [this] { m_heard += "focus "; });
        m_field->OnValueChanged.Add(m_field.Get(),
                                    [this](const std::string& text) { m_heard += text + " "; });
        m_field->OnEndEdit.Add(m_field.Get(),
                               [this](const std::string& text) { m_heard += "end:" + text + " "; });
    }

    ~FieldTest() override
    {
        // Goes here in the body, while m_heard still lives and SDL is still up: taking away a
        // field in use can call the handlers, which write to m_heard.
        m_field->Object()->Destroy();
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    std::string Heard()
    {
        // Steps first, so that input given just before is counted, then empties the record: each
        // call returns what is new since the last.
        m_world.Step();
        return std::exchange(m_heard, {});
    }

    Ref<InputField> m_field;
    std::string m_heard;
};

TEST_F(FieldTest, TypingNeedsTheFocus)
{
    m_input.Type("x");
    EXPECT_EQ(Heard(), "");
    EXPECT_TRUE(m_field->Object()->Find("Frame/Placeholder")->IsShown());
    m_input.Click(m_field->Object());
    m_input.Type("Ma");
    m_input.Type("ren");
    EXPECT_EQ(Heard(), "focus Ma Maren ");
    EXPECT_FALSE(m_field->Object()->Find("Frame/Placeholder")->IsShown());
    m_input.PressKey(Key::Enter);
    m_input.Type("x");
    EXPECT_EQ(Heard(), "end:Maren ");
    m_field->Focus();
    m_input.Click(Vector2{5, 5});
    EXPECT_EQ(Heard(), "focus end:Maren ");
    m_field->Focus();
    m_field->Object()->SetActive(false);
    EXPECT_EQ(Heard(), "focus end:Maren ");
    EXPECT_FALSE(Selection::Selected());
}

TEST_F(FieldTest, Keys)
{
    const struct {
        const char* name;
        std::vector<std::pair<Key, bool>> keys;
        const char* typed;
        // Text after the keys and the typing, from "añ😀" with the caret at its end. That is 4 of
        // the 8 units allowed, as 😀 takes two, so "bc😀d" adds 1 + 1 + 2 and leaves d out. A line
        // break between letters becomes one blank.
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
        {"one line", {}, "\tb\r\nc\n", "añ😀b c"},
        {"bytes that are no letter", {}, "\xC3", "añ😀\uFFFD"},
    };
    for (const auto& each : cases) {
        m_field->SetSilently("añ😀");
        m_field->Focus();
        for (const auto& [key, shift] : each.keys)
            m_input.PressKey(key, shift);
        m_input.Type(each.typed);
        m_world.Step();
        EXPECT_EQ(m_field->Text(), each.result) << each.name;
        m_field->Unfocus();
    }
}

TEST_F(FieldTest, PastedTextThatReplacesAllLosesTheBlanksAroundIt)
{
    // Text pasted into an empty field is trimmed before the limit of 8 applies; otherwise the
    // blank in front would push out h. Added to "ab", the blank before c stays.
    for (const auto& [before, pasted, result] :
         {std::tuple{"", " abcdefgh \n", "abcdefgh"}, std::tuple{"ab", " c", "ab c"}}) {
        m_field->SetSilently(before);
        m_field->Focus();
        SDL_SetClipboardText(pasted);
        m_input.PressKey(Key::Paste);
        m_world.Step();
        EXPECT_EQ(m_field->Text(), result);
        m_field->Unfocus();
    }
}

TEST_F(FieldTest, ShowsAndKeepsWhatAnInputMethodComposes)
{
    using Kind = render::WindowEvent::Kind;
    const auto type = [&](Kind kind, const char* letters) {
        render::WindowEvent event;
        event.kind = kind;
        event.text = letters;
        m_input.Take({&event, 1});
        m_world.Step();
        return m_field->Text();
    };
    m_field->SetSilently("ab");
    m_field->Focus();
    m_input.PressKey(Key::SelectAll);
    // An empty composition takes nothing away, not even the selected text. The first letter does
    // replace it, and later states replace the earlier.
    EXPECT_EQ(type(Kind::Composition, ""), "ab");
    EXPECT_EQ(type(Kind::Composition, "ㅎ"), "ㅎ");
    EXPECT_EQ(type(Kind::Composition, "한"), "한");
    // The key must not disturb the composition: the final text takes its place, and the next
    // letter follows it.
    m_input.PressKey(Key::Home);
    EXPECT_EQ(type(Kind::Text, "한"), "한");
    EXPECT_EQ(type(Kind::Composition, "글"), "한글");
    // Empty again means given up, so 글 goes and the finished 한 stays. Losing the focus, however,
    // keeps what is being composed.
    EXPECT_EQ(type(Kind::Composition, ""), "한");
    type(Kind::Composition, "국");
    m_field->Unfocus();
    EXPECT_EQ(m_field->Text(), "한국");
    m_field->Focus();
    EXPECT_EQ(type(Kind::Text, "어"), "한국어");
}

TEST_F(FieldTest, RightToLeftTheLeftKeyGoesOn)
{
    m_field->SetRightToLeft(true);
    m_field->SetSilently("אב");
    m_field->Focus();
    // Home is the right-hand end here and Left moves on by one letter, so ג lands between the two.
    m_input.PressKey(Key::Home);
    m_input.PressKey(Key::Left);
    m_input.Type("ג");
    m_world.Step();
    EXPECT_EQ(m_field->Text(), "אגב");
}

TEST_F(FieldTest, AClickPutsTheCaret)
{
    m_field->SetSilently("iiWW");
    m_field->Focus();
    auto& label = *m_field->Object()->Find("Frame/Text");
    // Takes the place from the present layout, so it must be called anew after the text has
    // changed.
    const auto at = [&](size_t letter) {
        const Rect caret = label.Get<LabelBase>()->TextLayout().Caret(letter);
        return Screen::FromWorld(label.ToWorld(Vector3(caret.x + 1, caret.Centre().y)));
    };
    m_input.Click(at(2));
    m_input.Type("-");
    // Keeps this click apart from the next; two without a wait, as at the end, select the whole
    // text.
    m_world.Run(0.6);
    EXPECT_EQ(m_field->Text(), "ii-WW");
    // Selects letters 1 to 3 of "ii-WW", that is "i-W", and + takes their place.
    m_input.Drag(at(1), at(4));
    m_input.Type("+");
    m_world.Run(0.6);
    EXPECT_EQ(m_field->Text(), "i+W");
    m_input.Click(at(1));
    m_input.Click(at(1));
    m_input.Type("x");
    m_world.Step();
    EXPECT_EQ(m_field->Text(), "x");
}

TEST_F(FieldTest, AHandlerMayPutTheLastGoodTextBack)
{
    // Runs after the fixture's handler, so "ab1" is heard first. SetText reports "ab" from within
    // this call, and that ends there because "ab" fails the comparison.
    m_field->OnValueChanged.Add(m_field.Get(), [this](const std::string& text) {
        if (text == "ab1")
            m_field->SetText("ab");
    });
    m_field->Focus();
    m_input.Type("ab");
    m_input.Type("1");
    m_input.Type("c");
    EXPECT_EQ(Heard(), "focus ab ab1 ab abc ");
    EXPECT_EQ(m_field->Text(), "abc");
}

}
