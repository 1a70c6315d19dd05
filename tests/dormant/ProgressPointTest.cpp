/*
 * Follows a point on the mission's progress bar from its offer to the award. Init fills in the
 * prize, the label and the callback, and MarkAsComplete then decides whether the Collect button or
 * the mark for done is shown.
 */
#include "dormant/rummy/missions/ProgressPointView.h"
#include "engine/WorldTest.h"
#include "engine/content/Assets.h"

using namespace rummy;

using ProgressPointTest = WorldTest;

TEST_F(ProgressPointTest, OffersItsPrizeUntilItIsAwarded)
{
    engine::content::SetAssetsFolder(assetsFolder);
    const auto point = Template::Make("dormant/ProgressPoint")->Get<ProgressPointView>();
    Challenge challenge;
    // The prize is attached before Init, which writes it into the label.
    const auto goods = std::make_shared<common::IMSGoodsList>();
    goods->SetCoinsValue(2500);
    challenge.goodsList = goods;
    int collected = 0;
    point->Init(challenge, 0, "12", {point.Get(), [&] { ++collected; }});
    EXPECT_TRUE(point->Need<ui::LabelBase>("Prize/Coins")->Text().ends_with("2,500"));
    EXPECT_EQ(point->Need<ui::LabelBase>("Point/Text")->Text(), "12");
    const auto collect = point->Need<ui::Button>("Collect");
    EXPECT_FALSE(collect->Object()->IsActive());

    // Complete but not yet awarded: the prize can be collected, and the click reaches the callback
    // given to Init.
    point->MarkAsComplete(false);
    EXPECT_TRUE(collect->Object()->IsActive());
    collect->Click();
    EXPECT_EQ(collected, 1);
    // Now awarded, so the button goes and the mark appears.
    point->MarkAsComplete(true);
    EXPECT_FALSE(collect->Object()->IsActive());
    EXPECT_TRUE(point->Object()->Find("Point/Done")->IsActive());
}
