/*
 * Checks how widgets size themselves, lie over each other, answer input and find one another by
 * name. Tests make a small tree from template text, act on it by clicks, drags or direct calls,
 * and let the world run so that layout and motion can follow. Lookups with Need double as checks,
 * since a missing object or component throws an error. Expected log messages are cleared before a
 * test ends, as the base class demands.
 */
#include "engine/ui/UiTest.h"

#include "engine/motion/Tween.h"
#include "engine/ui/Badge.h"
#include "engine/ui/ElementList.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "engine/ui/Label.h"
#include "engine/ui/PageDots.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TabRow.h"
#include "engine/ui/Toggle.h"

using namespace engine;
using namespace engine::ui;

namespace {

class WidgetsTest : public UiTest {
protected:
    void Click(const Ref<SceneObject>& object)
    {
        m_input.Click(object);
        // Runs for a fifth of a second rather than one step, because a click can start a motion,
        // such as that of the tab marker, whose end is then checked.
        m_world.Run(0.2);
    }
    // Returns the name of the topmost object at an offset from the centre of the screen.
    static std::string Topmost(float x, float y)
    {
        // The hits are ordered from the top down. A point with nothing under it gives an empty
        // name.
        const auto hits = ElementsUnder({960 + x, 540 + y});
        return hits.empty() ? "" : hits.front()->Object()->Name();
    }

    Input m_input{m_world};
};

}

TEST_F(WidgetsTest, TabsAndDotsFollowClicksAndEachOther)
{
    // Each control sets the other when it changes, so a change travels round the pair and has to
    // stop by itself.
    const auto root = Make(R"(<object>
        <tabs name="Tabs" items="One; Two; Three" value="1" valueChanged="../Dots:PageDots.SetValue"/>
        <dots name="Dots" count="3" value="1" at="0 -100" valueChanged="../Tabs:TabRow.SetValue"/>
    </object>)");
    const auto tabs = root->Need<TabRow>("Tabs");
    const auto dots = root->Need<PageDots>("Dots");
    const auto marker = root->Need("Tabs/Marker");
    std::vector<int> changes;
    tabs->OnValueChanged.Add(nullptr, [&](int index) { changes.push_back(index); });
    // With three tabs the middle one, index 1, lies at 0. The marker moves to 200 for the tab
    // after it.
    EXPECT_NEAR(marker->Position().x, 0, 0.1);

    Click(root->Need("Tabs/Tab2"));
    // The second click on the same tab changes nothing and must not add to the recorded changes.
    Click(root->Need("Tabs/Tab2"));
    EXPECT_EQ(dots->Value(), 2);
    EXPECT_NEAR(marker->Position().x, 200, 0.1);
    EXPECT_EQ(root->Need<Label>("Tabs/Tab2/Caption")->GetColour(), Theme::GetColour("ink"));
    EXPECT_NE(root->Need<Label>("Tabs/Tab1/Caption")->GetColour(), Theme::GetColour("ink"));

    Click(root->Need("Dots/Page0"));
    // An index past the end is limited to the last tab, 2. Being silent, the call leaves the
    // recorded changes at 2 and 0.
    tabs->SetSilently(7);
    EXPECT_EQ(changes, (std::vector{2, 0}));
    EXPECT_EQ(tabs->Value(), 2);

    dots->SetSilently(2);
    // Lowering the count pulls the value from 2 down to 0. A single page shows no dots, so no
    // children remain.
    dots->SetCount(1);
    EXPECT_EQ(dots->Value(), 0);
    EXPECT_EQ(dots->Object()->ChildCount(), 0);
}

TEST_F(WidgetsTest, ABadgeGrowsWithItsNumberAndHidesAtZero)
{
    const auto root = Make(R"(<badge count="3"/>)");
    const auto text = root->Need<Label>("Text");
    // With one digit the badge is as wide as it is high. A longer text has to widen it, and
    // numbers such as 125 are cut to "99+".
    EXPECT_EQ(root->Width(), root->Height());
    root->Get<Badge>()->SetCount(125);
    EXPECT_EQ(text->Text(), "99+");
    EXPECT_GT(root->Width(), text->PreferredWidth());
    root->Get<Badge>()->SetCount(0);
    EXPECT_FALSE(root->IsActive());
}

TEST_F(WidgetsTest, ANumberShrinksRatherThanBreaks)
{
    // The box is narrow for three digits, so the text has to become smaller to stay on one line.
    EXPECT_EQ(Make(R"(<label text="125" size="36 36"/>)")->Get<Label>()->TextLayout().Lines().size(), 1u);
}

TEST_F(WidgetsTest, SizesComeFromSpritesButtonsAndNamedLengths)
{
    // Tip has no size of its own and takes that of its sprite. Small must fit its icon into 50 by
    // 50. Named uses named lengths, which may carry a minus sign: "-gap" becomes -16, "panel-gap"
    // 24 and the height "button" 76.
    const auto root = Make(R"(<object size="1000 1000">
        <image name="Tip" sprite="panel/tooltip" anchor="bottom-right"/>
        <button name="Small" style="round" icon="icon/coin" size="50 50"/>
        <object name="Named" at="-gap panel-gap" height="button"/>
    </object>)");
    EXPECT_EQ(root->Need("Tip")->Size(), (Vector2{80, 88}));
    EXPECT_LT(root->Need("Small/Icon")->Width(), 35);
    EXPECT_EQ(root->Need("Named")->AnchoredPosition(), (Vector2{-16, 24}));
    EXPECT_EQ(root->Need("Named")->Height(), 76);
}

TEST_F(WidgetsTest, InARowAGivenSizeWinsOverThePreferredOne)
{
    // The row controls widths, yet Icon has to keep the 30 it was given. Free follows its text,
    // and Button, given no size, gets 240.
    const auto row = Make(R"(<row size="900 50" controlWidth="true">
        <label name="Free" text="Coins"/><image name="Icon" sprite="icon/coin" size="30 30"/>
        <button name="Button"/>
    </row>)");
    const auto label = row->Need<Label>("Free");
    // The longer text must widen the label instead of wrapping inside the width that suited the
    // shorter one.
    for (const char* text : {"Coins", "Many more coins"}) {
        label->SetText(text);
        m_world.Step();
        EXPECT_NEAR(label->Object()->Width(), label->PreferredWidth(), 0.01);
        EXPECT_EQ(label->TextLayout().Lines().size(), 1u);
    }
    EXPECT_EQ(row->Need("Icon")->Width(), 30);
    EXPECT_EQ(row->Need("Button")->Width(), 240);

    // A width set by code counts as given from then on, so the new text no longer changes it.
    label->Object()->SetWidth(77);
    label->SetText("Gems");
    m_world.Step();
    EXPECT_NEAR(label->Object()->Width(), 77, 0.01);
}

TEST_F(WidgetsTest, LookupsByNameSayWhatIsMissing)
{
    const auto root = Make(R"(<object name="Shop"><button name="Buy" text="Buy"/></object>)");
    // The exception is caught by hand because its text matters here. The caption exists but is no
    // ScrollView, and the message has to name the starting object, the type and the path. FAIL is
    // reached only if nothing is thrown.
    try {
        root->Need<ScrollView>("Buy/Caption");
        FAIL();
    } catch (const Error& error) {
        EXPECT_STREQ(error.what(), R"("Shop" has no ScrollView at "Buy/Caption")");
    }
    EXPECT_THROW(root->Need<Image>("Buy")->SetSprite("no/such"), Error);

    // A new style has to change the caption's colour along with the button's sprite.
    root->Need<Button>("Buy")->SetStyle("primary");
    EXPECT_EQ(root->Need<Image>("Buy")->Sprite()->Name(), "button/primary");
    EXPECT_EQ(root->Need<Label>("Buy/Caption")->GetColour(), Theme::GetColour("ink"));
}

TEST_F(WidgetsTest, AnEventFindsItsOwnerAboveTheTemplate)
{
    const auto owner = Make(R"(<toggle/>)");
    // The literal needs the delimiter xml, because the text itself contains a closing bracket
    // followed by a quote, which would end a plain raw string.
    const auto row = Make(R"xml(<button click="Toggle.SetOn(true)"/>)xml");
    // The event names a type without a path, which is looked for among the objects above. This row
    // stands alone, so the click only logs a message.
    row->Get<Button>()->Click();
    EXPECT_TRUE(Logged("no Toggle above"));
    m_console.clear();

    // Under the toggle the same button finds its target, so the search must start from where the
    // copy stands and not from where the template was made.
    Copy(*row, owner)->Get<Button>()->Click();
    m_world.Run(0.2);
    EXPECT_TRUE(owner->Get<Toggle>()->IsOn());
}

TEST_F(WidgetsTest, AListStaysAtItsTopWhileItsPopupGrows)
{
    const auto popup = Make(R"(<object scale="0">
        <scroll name="List" size="300 300"><object size="100 900"/></scroll>
    </object>)");
    // The growth ends after 0.6 seconds, delay included, so one second covers it. A vertical
    // position of 1 is the top of the list, which must hold although the popup started at scale 0.
    motion::Scale(popup, 1, 0.3).Delay(0.3);
    m_world.Run(1);
    EXPECT_NEAR(popup->Need<ScrollView>("List")->VerticalPosition(), 1, 0.001);
}

TEST_F(WidgetsTest, NestedListsShareDragsByDirection)
{
    // Inner scrolls sideways, with content 900 wide in a view of 350, while the outer list scrolls
    // up and down.
    const auto outer = Make(R"(<scroll size="400 400">
        <scroll name="Inner" size="350 380" horizontal="true"><object size="900 100"/></scroll>
        <object size="100 900"/>
    </scroll>)");
    const auto inner = outer->Need<ScrollView>("Content/Inner");
    m_world.Step();
    // This drag moves 10 across and 100 up, so it belongs to the outer list, even though it starts
    // over the inner one.
    m_input.Drag(Vector2{960, 540}, Vector2{950, 640});
    m_world.Step();
    const float scrolled = outer->Get<ScrollView>()->VerticalPosition();
    EXPECT_LT(scrolled, 0.99);
    EXPECT_EQ(inner->HorizontalPosition(), 0);

    // Now the move is 100 across and 10 up. The inner list takes it, and the outer position has to
    // stay exactly as it was.
    m_input.Drag(Vector2{960, 600}, Vector2{860, 610});
    m_world.Step();
    EXPECT_GT(inner->HorizontalPosition(), 0.01);
    EXPECT_EQ(outer->Get<ScrollView>()->VerticalPosition(), scrolled);
}

TEST_F(WidgetsTest, OrdersInASortingGroupAreRelative)
{
    // Hat comes before Head, so only its higher order, 35 against 10, can put it on top. Both
    // orders count inside the group alone, which leaves Level, a later sibling of the group, above
    // them.
    Make(R"(<image name="Popup" size="600 600"><Canvas order="22000"/>
        <object><SortingGroup/>
            <image name="Hat" size="100 100"><Canvas order="35" override="true"/></image>
            <image name="Head" size="200 200"><Canvas order="10" override="true"/></image>
        </object>
        <image name="Level" size="20 20"/>
    </image>)");
    // At the centre all three overlap. At 40 Level, reaching 10 to each side, is left behind and
    // Hat, reaching 50, wins. At 90 only Head, reaching 100, remains above the popup.
    EXPECT_EQ(Topmost(0, 0), "Level");
    EXPECT_EQ(Topmost(40, 0), "Hat");
    EXPECT_EQ(Topmost(90, 0), "Head");
}

TEST_F(WidgetsTest, ALabelInABarLiesAboveItsFill)
{
    const auto bar = Make(R"(<bar value="1"><label name="Count" text="5/5" anchor="fill"/></bar>)");
    // The bar makes Way itself. Later siblings lie above earlier ones, so the label must come
    // after Way or the fill would cover it.
    EXPECT_GT(bar->Need("Count")->SiblingIndex(), bar->Need("Way")->SiblingIndex());
}

TEST_F(WidgetsTest, StoppingAllTweensSparesThoseThatAreKept)
{
    const auto root = Make(R"(<object>
        <object name="Card"/><object name="Popups"><KeepTweens/><image name="Popup"/></object>
    </object>)");
    // All three tweens last a second and no time passes, so one that has stopped was stopped by
    // StopAll. KeepTweens sits on the parent and has to protect both kinds of tween on the child.
    const motion::Tween card = motion::Scale(root->Need("Card"), 2, 1);
    const motion::Tween growth = motion::Scale(root->Need("Popups/Popup"), 2, 1);
    const motion::Tween fade = motion::Fade(root->Need("Popups/Popup"), 0, 1);
    motion::StopAll();
    EXPECT_FALSE(card.IsRunning());
    EXPECT_TRUE(growth.IsRunning() && fade.IsRunning());
}
