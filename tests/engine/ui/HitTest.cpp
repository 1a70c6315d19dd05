/*
 * Asks which elements lie under a point, the topmost first. The answer depends on canvas layer and
 * order, place in the tree, flags, masks and perspective, but not on colour or alpha.
 */
#include "engine/ui/UiTest.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ElementList.h"

using namespace engine;
using namespace engine::ui;

namespace {

class HitTest : public UiTest {
protected:
    // Returns the names of all elements under a point relative to the centre, the topmost first.
    static std::string Under(Vector2 point = {})
    {
        std::string names;
        // Adds half of a screen of 1920 by 1080, as the points are given from its centre.
        for (const auto& graphic : ElementsUnder(point + Vector2{960, 540}))
            names += (names.empty() ? "" : " ") + graphic->Object()->Name();
        return names;
    }
};

}

TEST_F(HitTest, GroupsLieAboveEachOtherByLayerThenOrderThenTree)
{
    const auto low = Make(R"(<image name="low" size="90 90"><Canvas order="5"/>
                                 <image name="inner" size="90 90"><Canvas order="7"/></image>
                                 <image name="last" size="90 90"/>
                             </image>)");
    const auto high = Make(R"(<image name="high" size="90 90"><Canvas order="32001"/></image>)");
    Make(R"(<image name="above" size="90 90"><Canvas layer="AboveAll" order="-3"/></image>)");
    Make(R"(<image name="equal" size="90 90"><Canvas order="5"/></image>)");
    // The layer counts before the order, so -3 in AboveAll beats 32001. At equal order 5 the later
    // tree wins, and inner's 7 counts for nothing until it overrides.
    EXPECT_EQ(Under(), "above high equal last inner low");

    const auto inner = low->Find("inner")->Get<Canvas>();
    inner->SetOverrides(true);
    EXPECT_EQ(Under(), "above high inner equal last low");
    high->Get<Canvas>()->SetTestsHits(false);
    EXPECT_EQ(Under(), "above inner equal last low");
    // Orders are held to the largest signed number of 16 bits.
    inner->SetOrder(99999);
    EXPECT_EQ(inner->Order(), 32767);
}

TEST_F(HitTest, FlagsAndGroupsDecideNotColours)
{
    const auto root = Make(R"(<object size="90 90"><CanvasGroup alpha="0"/>
                                  <image name="clear" colour="#FFFFFF00" size="90 90"/>
                                  <image name="off" hit="false" size="90 90"/>
                                  <image name="own" size="90 90"><CanvasGroup ignoreParents="true"/></image>
                                  <image name="hidden" active="false" size="90 90"/>
                                  <object scale="0"><image name="gone" size="90 90"/></object>
                                  <label name="label" text="Hello" size="90 90"/>
                              </object>)");
    // Alpha 0 does not keep an element from being hit; hit="false", being inactive and a scale of
    // 0 do, and the label is not hit either.
    EXPECT_EQ(Under(), "own clear");
    // Taking input and being usable are separate: clear is no longer hit but may still be used.
    // own ignores its parents and keeps both.
    root->Get<CanvasGroup>()->SetTakesInput(false);
    EXPECT_EQ(Under(), "own");
    EXPECT_TRUE(CanvasGroup::AllowUse(*root->Find("clear")));
    root->Get<CanvasGroup>()->SetInteractable(false);
    EXPECT_FALSE(CanvasGroup::AllowUse(*root->Find("clear")));
    EXPECT_TRUE(CanvasGroup::AllowUse(*root->Find("own")));
}

TEST_F(HitTest, MasksCutTheirChildrenAlone)
{
    Make(R"(<image name="frame" size="100 100"><Mask/>
                <object at="40 0" size="60 60"><Mask/><image name="inner" size="200 200"/></object>
                <image name="wide" size="200 20"/>
            </image>)");
    Make(R"(<object size="100 100"><Mask softness="10 10"/><image name="soft" size="300 10"/></object>)");
    // The inner mask covers x from 10 to 70, the frame ends at 50, and wide reaches 10 up. At 60
    // soft is still hit, though its mask's object ends at 50.
    EXPECT_EQ(Under({45, 0}), "soft wide inner frame");
    EXPECT_EQ(Under({45, 20}), "inner frame");
    EXPECT_EQ(Under({60, 0}), "soft"); // inside the inner mask, outside the outer one
    EXPECT_EQ(Under({0, 20}), "frame");
}

TEST_F(HitTest, TurnedAndNearThings)
{
    Make(R"(<object><image name="turned" at="0 100" size="100 10" turn="90"/>
                    <image name="near" at="300 0" size="100 100" depth="-500"/>
                    <image name="back" at="-300 0" size="100 100" turn="0 180 0"/></object>)");
    // Turned by 90 it is 10 wide and reaches from 50 to 150 in height, so 40 to the side misses
    // it.
    EXPECT_EQ(Under({0, 140}), "turned");
    EXPECT_EQ(Under({40, 100}), "");
    EXPECT_EQ(Under({690, 90}), "near"); // twice as far from the middle, and twice as large
    EXPECT_EQ(Under({300, 0}), "");
    // An element seen from behind can be hit too.
    EXPECT_EQ(Under({-300, 0}), "back");
}
