/*
 * Covers three unrelated helpers of the card games: the text of a hand, the order of boosters and
 * the lookup of a promotion's parts. The last two work on scene objects, so they run in a world.
 */
#include "engine/WorldTest.h"
#include "support/TestModels.h"

#include "dormant/cardGames/rewards/BoostersController.h"
#include "dormant/cardGames/services/CardGamesFormatUtils.h"
#include "dormant/cardGames/table/PromoView.h"
#include "support/ReadTemplate.h"

using namespace cardGames;

TEST(CardGamesFormatUtils, FormatsAHand)
{
    using cardGames::CardGamesFormatUtils;
    EXPECT_EQ(CardGamesFormatUtils::FormatHand(CardsList("3C2SAS")), "AS2S3C");
    // The separator goes between the cards only, with none after the last.
    EXPECT_EQ(CardGamesFormatUtils::FormatHand(CardsList("3C2SAS"), true), "AS,2S,3C");
}

TEST_F(WorldTest, BoostersAreSortedByExpiryAndThenByPriority)
{
    const auto models = SceneObject::Make("Models")->Add<testModels::Models>();
    models->boosters = {{"late", {}, 5, 1}, {"weak", {}, 3, 1}, {"strong", {}, 3, 9}};
    // Sorts the list held by the models in place. Expiry 3 comes before 5, and of the two with 3
    // the higher priority, 9, goes first.
    BoostersController::SortBoostersList();
    std::string order;
    for (const Booster& booster : models->boosters)
        order += booster.id + " ";
    EXPECT_EQ(order, "strong weak late ");
}

TEST_F(WorldTest, APromotionFindsWhatItsContentHas)
{
    const auto promotion = ReadTemplate(R"(
        <object><PromoView/><object><image name="Image"/><object><label name="Text"/></object></object></object>)")
                               ->Make()
                               ->Get<PromoView>();
    // Init finds the parts by name at any depth here: the label lies two objects down.
    promotion->Init();
    EXPECT_EQ(promotion->bgImage->Object()->Name(), "Image");
    EXPECT_EQ(promotion->text->Object()->Name(), "Text");
    const auto plain =
        ReadTemplate("<object><PromoView/><image name='Text'/></object>")->Make()->Get<PromoView>();
    plain->Init();
    // The name alone is not enough. This Text is an image and not a label, so the field stays
    // empty.
    EXPECT_FALSE(plain->text);
}
