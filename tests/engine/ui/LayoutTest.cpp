/*
 * Checks where rows, columns and grids put their children and how sizes pass between texts, groups
 * and parents. The tests make a tree, lay it out with m_world.Step or straight away with
 * Layout::Update, and compare places or sizes. Sizes go both ways: a group can stretch its
 * children, and FitContents makes a group follow its contents.
 */
#include "engine/ui/UiTest.h"

#include "engine/ui/Label.h"
#include "engine/ui/LineGroup.h"

using namespace engine;
using namespace engine::ui;

namespace {

class LayoutTest : public UiTest {
protected:
    // "left,top widthxheight" of each shown child, from the upper left corner of its parent.
    static std::string Places(const SceneObject& group)
    {
        std::string places;
        for (const auto& child : group.Children()) {
            if (!child->IsActive())
                continue;
            // LocalPosition runs from the parent's pivot to the child's. Taking off the child's
            // share of its size gives its lower left corner; adding the parent's share then counts
            // from the parent's lower left corner.
            const Vector2 corner = child->LocalPosition().Flat() - child->Pivot() * child->Size();
            const Vector2 own = corner + group.Pivot() * group.Size();
            const auto number = [](float value) { return std::to_string(int(std::lround(value))); };
            // y grows upwards, so the distance from the top is the height less y and the child's
            // own height.
            places += (places.empty() ? "" : " ") + number(own.x) + "," +
                      number(group.Height() - own.y - child->Height()) + " " + number(child->Width()) + "x" +
                      number(child->Height());
        }
        return places;
    }
};

}

TEST_F(LayoutTest, PlacesChildren)
{
    // Stops inside a closing tag, which the loop completes with the name cut from the group, so a
    // group must begin with its name and a blank. The inactive child must take no place.
    const std::string children =
        R"(<object size="20 10"/><object size="9 9" active="false"/><object size="40 20"/></)";
    // For example, align right with spacing 4 starts at 100 - (20 + 4 + 40) = 36. With expandWidth
    // the 40 left over are shared, which gives slots of 40 and 60. The centred grid leaves (100 -
    // 65) / 2 = 17.5 on each side, rounded to 18.
    const std::vector<std::pair<std::string, std::string>> cases{
        {R"(<row size="100 50" padding="5 6 7 8" spacing="-10">)", "5,6 20x10 15,6 40x20"},
        {R"(<row size="100 50" align="right" valign="bottom" spacing="4">)", "36,40 20x10 60,30 40x20"},
        {R"(<row size="100 50" align="centre" valign="middle" expandWidth="true">)",
         "10,20 20x10 50,15 40x20"},
        {R"(<row size="100 50" expandWidth="true" controlWidth="true" expandHeight="true" controlHeight="true">)",
         "0,0 20x10 40,0 40x20"},
        {R"(<column size="100 50" align="centre" spacing="2">)", "40,0 20x10 30,12 40x20"},
        {R"(<grid size="100 50" cell="30 20" spacing="5 5" align="centre">)", "18,0 30x20 53,0 30x20"},
        {R"(<grid size="100 50" cell="30 20" columns="1" valign="bottom">)", "0,10 30x20 0,30 30x20"},
        {R"(<grid size="200 50" cell="30 20" rows="2">)", "0,0 30x20 0,20 30x20"},
    };
    for (const auto& [group, places] : cases) {
        const std::string tag = group.substr(1, group.find(' ') - 1);
        const auto made = Make(group + children + tag + ">");
        m_world.Step();
        EXPECT_EQ(Places(*made), places) << group;
    }
}

TEST_F(LayoutTest, ImagesHaveTheSizeOfTheirSpriteWhereNothingElseGivesOne)
{
    // The sprite is 104 by 92 and fills in what is not given: width 50 keeps the height 92, and a
    // size of 0 0 counts as none.
    const auto made =
        Make(R"(<row size="500 500"><image sprite="icon/gem"/><image sprite="icon/gem" width="50"/>
                                  <image sprite="icon/gem" size="10 20"/><image sprite="icon/gem" size="0 0"/></row>)");
    m_world.Step();
    EXPECT_EQ(Places(*made), "0,0 104x92 104,0 50x92 154,0 10x20 164,0 104x92");
}

TEST_F(LayoutTest, OnlyChildrenWithoutAGivenSizeAreStretched)
{
    // The last object gives a height alone, so its width is still stretched to 300.
    const auto made = Make(R"(<column size="300 500" controlWidth="true" expandWidth="true">
                                  <button/><button size="100 50"/><object height="10"/></column>)");
    m_world.Step();
    EXPECT_EQ(Places(*made), "0,0 300x76 0,76 100x50 0,126 300x10");
}

TEST_F(LayoutTest, RowsMovedByHandStayUntilTheGroupChanges)
{
    const auto list =
        Make(R"(<column size="100 300"><object size="100 50"/><object size="100 50"/></column>)");
    m_world.Step();
    // A step leaves this as it is; the new child below makes the group place its children anew.
    list->Child(0)->SetAnchoredPosition({500, 0});
    m_world.Step();
    EXPECT_EQ(list->Child(0)->AnchoredPosition().x, 500);

    const auto row = SceneObject::Make("third", list.Get());
    row->SetSize({100, 30});
    m_world.Step();
    EXPECT_EQ(Places(*list), "0,0 100x50 0,50 100x50 0,100 100x30");

    list->Child(1)->SetActive(false);
    list->Get<LineGroup>()->SetSpacing(7);
    Layout::Update(*list);
    EXPECT_EQ(Places(*list), "0,0 100x50 0,57 100x30");
}

// A chat: bubbles as high as their texts, in a list as high as its bubbles.
TEST_F(LayoutTest, SizesFollowTextsAtOnce)
{
    const auto list =
        Make(R"(<column size="200 10" controlWidth="true" controlHeight="true" expandWidth="true">
                                  <FitContents height="true"/>
                                  <column padding="10" controlWidth="true" expandWidth="true" controlHeight="true">
                                      <label name="Text" text="Hi" fontSize="20"/>
                                  </column>
                                  <object size="10 30"/>
                              </column>)");
    Layout::Update(*list);
    const auto label = list->Child(0)->Find("Text")->Get<Label>();
    const float line = label->PreferredHeight();
    // 20 is the inner padding above and below, 30 the fixed object; the width is 200 less the same
    // padding.
    EXPECT_NEAR(list->Height(), line + 20 + 30, 0.1);
    EXPECT_NEAR(label->Object()->Width(), 180, 0.1);

    label->SetText("one\ntwo\nthree");
    EXPECT_GT(label->PreferredHeight(), 2 * line); // in the same call
    Layout::Update(*list);
    EXPECT_NEAR(list->Height(), label->PreferredHeight() + 50, 0.1);
    EXPECT_NEAR(list->Child(0)->Height(), label->PreferredHeight() + 20, 0.1);
}

TEST_F(LayoutTest, LongTextsBreakInTheColumnTheyFill)
{
    const auto bubble =
        Make(R"(<column width="200" controlWidth="true" expandWidth="true" controlHeight="true">
                                    <FitContents height="true"/>
                                    <label text="Knock when your deadwood is 10 or less." fontSize="24"/>
                                </column>)");
    Layout::Update(*bubble);
    const auto label = bubble->Child(0)->Get<Label>();
    // The width has to be settled before the height, since it decides how many lines the height
    // must hold.
    EXPECT_EQ(label->Object()->Width(), 200);
    EXPECT_GT(label->TextLayout().Lines().size(), 1u);
    EXPECT_NEAR(bubble->Height(), label->PreferredHeight(), 0.01);
}

TEST_F(LayoutTest, ALongRowShrinksUntilItFits)
{
    const auto room = Make(R"(<object size="300 100"><row height="100" spacing="10">
                                <FitContents width="true"/><ShrinkToFit/>
                              </row></object>)");
    const auto row = room->Child(0);
    // Adds cards but takes none away, so calls must ask for growing numbers.
    const auto scaleWith = [&](int children) {
        while (int(row->Children().size()) < children)
            SceneObject::Make("card", row.Get())->SetSize({90, 100});
        Layout::Update(*room);
        return row->LocalScale().x;
    };
    // 3 cards need 3 * 90 + 2 * 10 = 290 of the 300 and keep their scale; 6 need 590.
    EXPECT_EQ(scaleWith(3), 1);
    EXPECT_NEAR(scaleWith(6), 300.0 / 590, 0.001);
}

TEST_F(LayoutTest, LabelsOfBothKindsStandOnOneObject)
{
    const auto object =
        Make(R"(<label text="&lt;b&gt;{0}" size="900 90"><RichLabel text="&lt;b&gt;{0}"/></label>)");
    const auto plain = object->Get<Label>();
    const auto rich = object->Get<RichLabel>();
    // The plain label shows the tag as letters, six in "<b>{0}"; the rich one reads it and shows
    // three.
    EXPECT_EQ(plain->TextLayout().Letters().size(), 6);
    EXPECT_EQ(rich->TextLayout().Letters().size(), 3);

    // SetText changes the text but not the pattern, and a copy keeps both.
    rich->SetText("7 coins");
    EXPECT_EQ(rich->Text(), "7 coins");
    EXPECT_EQ(rich->Pattern(), "<b>{0}");
    const auto copy = Copy(*object)->Get<RichLabel>();
    EXPECT_EQ(copy->Text(), "7 coins");
    EXPECT_EQ(copy->Pattern(), "<b>{0}");
}
