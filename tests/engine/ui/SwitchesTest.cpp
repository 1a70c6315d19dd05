/*
 * Works buttons, sliders and dropdowns as a player would and checks what they show and which
 * events they raise. Each test builds its objects from template text with Make, sends pointer
 * input through m_input and steps the world before it looks at the result. Where a test provokes a
 * log message, it checks the message and then clears m_console, because the base class fails a
 * test that leaves anything there.
 */
#include "engine/ui/UiTest.h"

#include "engine/ui/ButtonFaceReplacer.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "engine/ui/SliderExtremeSelectButton.h"
#include "engine/ui/SliderValueChangingEventPropagator.h"

using namespace engine;
using namespace engine::ui;

namespace switchesTest {

class SwitchesTest : public UiTest {
protected:
    static std::string Face(const Ref<SceneObject>& object)
    {
        // An image without a sprite gives an empty name, so a comparison fails readably instead of
        // following a null sprite. The object itself must have an Image.
        const auto& sprite = object->Get<Image>()->Sprite();
        return sprite ? sprite->Name() : "";
    }
    void Click(const Ref<SceneObject>& object)
    {
        m_input.Click(object);
        m_world.Step();
    }

    // m_world belongs to a base class, so it exists before this input is bound to it and outlives
    // it.
    Input m_input{m_world};
};

TEST_F(SwitchesTest, EachClickChangesTheFace)
{
    auto button = Make("<button style='round'><ButtonFaceReplacer altNormalState='button/plus' "
                       "altPressedState='button/plus-pressed'/></button>");
    // Reads the sprites anew on each call, because a click is expected to exchange the pressed
    // sprite as well as the normal one.
    const auto pressed = [&] { return button->Get<Button>()->Sprites().pressed->Name(); };
    // The second pass shows that the round faces were really restored and that the exchange can
    // start again.
    for (int i = 0; i < 2; ++i) {
        Click(button);
        // Both names are joined without a separator: "button/plus" followed by
        // "button/plus-pressed".
        EXPECT_EQ(Face(button) + pressed(), "button/plusbutton/plus-pressed");
        // Switching the button off and on between two clicks must not reset the exchange: the next
        // click still leads back to the round face.
        button->SetActive(false);
        button->SetActive(true);
        Click(button);
        EXPECT_EQ(Face(button) + pressed(), "button/roundbutton/round-pressed");
    }
    Make("<object><ButtonFaceReplacer/></object>");
    EXPECT_TRUE(Logged("no button found"));
    m_console.clear();
}

TEST_F(SwitchesTest, ButtonsAtTheEndsOfASlider)
{
    // The slider starts at 0.5 in a range up to 2, so neither end is reached and both buttons
    // begin unselected. Min names no extreme and therefore stands for the lower end.
    auto volume = Make(R"(<object anchor="fill"><slider name="Slider" value="0.5" maximum="2"/>
        <image name="Min" sprite="button/round" at="-300 0"><image name="Sign"/>
          <SliderExtremeSelectButton targetSlider="../Slider" selectedSprite="button/plus" targetInnerImage="Sign"
            selectedSpriteInnerOn="sign/sound" selectedSpriteInnerOff="sign/sound-off"/></image>
        <image name="Max" sprite="button/round" at="300 0">
          <SliderExtremeSelectButton targetSlider="../Slider" selectedSprite="button/plus" extreme="Max"/></image>
        </object>)");
    auto slider = volume->Find("Slider")->Get<Slider>();
    const auto faces = [&] {
        return Face(volume->Find("Min")) + " " + Face(volume->Find("Min/Sign")) + " " +
               Face(volume->Find("Max"));
    };
    EXPECT_EQ(faces(), "button/round sign/sound button/round");
    // A click on an end button moves the slider to that end. At 2 only Max takes the selected
    // sprite, and at 0 only Min does, whose inner sign then changes to its off face.
    Click(volume->Find("Max"));
    EXPECT_EQ(slider->Value(), 2);
    EXPECT_EQ(faces(), "button/round sign/sound button/plus");
    Click(volume->Find("Min"));
    EXPECT_EQ(slider->Value(), 0);
    EXPECT_EQ(faces(), "button/plus sign/sound-off button/round");
    // The faces also follow a value set by code, with no click or step between. As 1 lies between
    // 0 and 2, both buttons go back to normal.
    slider->SetValue(1);
    EXPECT_EQ(faces(), "button/round sign/sound button/round");

    // Without a target slider the button only logs a message, which names its object.
    Make("<image name='Lonely'><SliderExtremeSelectButton/></image>");
    EXPECT_TRUE(Logged("No accompanied slider assigned for Lonely"));
    m_console.clear();
}

TEST_F(SwitchesTest, DragsTellWhenTheyTurn)
{
    // Pairs each direction with the move that raises the value. Only the first entry spells out
    // its type; the braces after it are converted to the same pair.
    for (const auto& [direction, forwards] : {std::pair("LeftToRight", Vector2(30, 0)),
                                              {"RightToLeft", Vector2(-30, 0)},
                                              {"BottomToTop", Vector2(0, 30)},
                                              {"TopToBottom", Vector2(0, -30)}}) {
        auto slider = Make("<slider value='0.5' direction='" + std::string(direction) +
                           "'><SliderValueChangingEventPropagator pointerUpAndDragEnd='true'/></slider>");
        auto events = slider->Get<SliderValueChangingEventPropagator>();
        // The handlers append to one string, so the final comparison covers the order of the
        // events as well as their number.
        std::string told;
        events->OnSliderValueIncreased.Add(events.Get(), [&] { told += "up "; });
        events->OnSliderValueDecreased.Add(events.Get(), [&] { told += "down "; });
        events->OnSliderPointerUp.Add(events.Get(), [&] { told += "released "; });
        events->OnSliderDragEnd.Add(events.Get(), [&] { told += "end "; });

        Vector2 place(960, 540);
        m_input.Press(place);
        m_world.Step();
        // Two moves forwards and two back. The second move in the same direction adds no word, so
        // four moves yield just one "up" and one "down".
        for (const float part : {1.F, 1.F, -1.F, -1.F}) {
            place = place + forwards * part;
            m_input.MoveTo(place);
            m_world.Step();
        }
        m_input.Release();
        m_world.Step();
        // Letting go reports the release first and the end of the drag after it.
        EXPECT_EQ(told, "up down released end ") << direction;
        // The next slider is made in the same place, so this one has to go before the next press.
        slider->Destroy();
    }
}

TEST_F(SwitchesTest, ADropdownOffersItsOptions)
{
    // Options are split at the semicolons without the spaces that follow them. Values count from
    // zero, so 1 is Magnet.
    auto object = Make("<dropdown options='Joker; Magnet; Crate' value='1'/>");
    auto dropdown = object->Get<Dropdown>();
    std::vector<int> values;
    dropdown->OnValueChanged.Add(object.Get(), [&](int value) { values.push_back(value); });
    EXPECT_EQ(object->Need<LabelBase>("Caption")->Text(), "Magnet");

    Click(object);
    m_world.Step(); // places the rows
    // Each row is named after its option. Choosing Crate closes the list and raises the event
    // once, with index 2.
    Click(object->Find("List/Rows/Content/Crate"));
    EXPECT_EQ(dropdown->Text(), "Crate");
    EXPECT_FALSE(object->Find("List")->IsActive());
    EXPECT_EQ(values, std::vector{2});

    Click(object);
    EXPECT_TRUE(object->Find("List")->IsActive());
    // A click away from the dropdown closes the open list.
    m_input.Click(Vector2(100, 100));
    m_world.Step();
    EXPECT_FALSE(object->Find("List")->IsActive());
    // The chosen index 2 does not exist in the new list of one option, so the choice must come
    // back into range.
    dropdown->SetOptions({"Hammer"});
    EXPECT_EQ(dropdown->Text(), "Hammer");
}

}
