/*
 * Checks the text of the battle pass bar in a table of cases, building a new model for each one.
 * While the vault is locked the bar measures the way to the next step; once the vault is in
 * progress it measures the way to its next filling.
 */
#include "features/battlePass/BattlePassModel.h"

namespace features::battlePass {

TEST(BattlePassModelTest, TheBarLeadsToTheNextStepOrToTheVaultsNextFilling)
{
    const struct {
        int crowns;
        int stage;
        const char* vault;
        const char* text;
    } cases[] = {
        {0, 0, BattlePassModel::battlePassStateLocked, "0/40"},
        {90, 2, BattlePassModel::battlePassStateLocked, "10/60"},
        {140, 3, BattlePassModel::battlePassStateLocked, "60/60"},
        {20, 0, BattlePassModel::battlePassStateInProgress, "20/50"}, // A server may open the vault early.
        {90, 2, BattlePassModel::battlePassStateInProgress, "10/50"},
        {200, 3, BattlePassModel::battlePassStateInProgress, "10/50"},
    };
    for (const auto& [crowns, stage, vault, text] : cases) {
        BattlePassModel model;
        model.tiers.resize(1);
        model.products.resize(2);
        // Locked, 90 crowns at stage 2 are 10 past 80, out of the 60 up to 140. With the vault,
        // 200 crowns are 60 past 140, which is one filling of 50 and 10 more.
        for (const int threshold : {40, 80, 140})
            model.tiers[0].steps.emplace_back().threshold = threshold;
        model.vaultBulkThreshold = 50;
        model.vaultState = vault;
        model.currentProgress = crowns;
        model.currentStage = stage;
        EXPECT_EQ(model.Bar().Text(), text) << crowns << " crowns, " << vault;
    }
}

}
