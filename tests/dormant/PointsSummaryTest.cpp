/*
 * Plays the equation of the points summary and skips it at two moments. In both cases the end must
 * be reported exactly once.
 */
#include "dormant/cardGames/endGame/C4pSummaryView.h"
#include "engine/WorldTest.h"
#include "engine/content/Assets.h"
#include "rummy/models/RummyTable.h"

using namespace cardGames;

class PointsSummary : public WorldTest {
protected:
    // The template is loaded from the assets, so the folder has to be set before a test begins.
    PointsSummary() { engine::content::SetAssetsFolder(assetsFolder); }
};

TEST_F(PointsSummary, TheEquationOfThePointsEndsOnTheExactAmountAndReportsOnce)
{
    SingleMatch match;
    match.coins4PointsFactor = 10;
    match.coins4PointsCap = 5000;
    const SideBetContainer sideBet(match, rummy::RummyTable(), 999, 5'000'000'000);
    // At 1 second the total is still counting and doesn't end with 999. At 10 seconds it has
    // arrived, and Skip must not report a second end.
    for (const double skipAt : {1.0, 10.0}) {
        const auto view = Template::Make("dormant/C4pSummary")->Get<C4pSummaryView>();
        int ends = 0;
        view->Init(sideBet, EndAs::Win, {view.Get(), [&] { ++ends; }});
        view->FadeInEquation();
        m_world.Run(skipAt);
        EXPECT_EQ(view->Need<ui::LabelBase>("Result/Total")->Text().ends_with("999"), skipAt > 5);
        view->Skip();
        m_world.Run(10);
        EXPECT_EQ(ends, 1);
    }
}
