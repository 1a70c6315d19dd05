/*
 * Feeds one shared template to the rummy summary view and checks what it shows for a win, a tied
 * win and a loss. The class names in the template's text are rewritten first, and the result then
 * makes a fresh view per outcome. The title is noted before Init, since the check is that Init
 * leaves it alone.
 */
#include "dormant/rummy/endGame/RummySummaryViews.h"
#include "engine/WorldTest.h"
#include "engine/content/Assets.h"
#include "rummy/models/RummyTable.h"
#include "support/ReadTemplate.h"

namespace rummySummaryTest {

using namespace rummy;
using cardGames::EndGameController;

class Controller final : public EndGameController {
    COMPONENT(Controller)

    void NewMatch() override {}
    void ReturnToLobby() override {}
};
REGISTER_COMPONENT(Controller)

using RummySummaryTest = WorldTest;

TEST_F(RummySummaryTest, ThePlainSummaryKnowsNoTieAndShowsAmountsInFull)
{
    engine::content::SetAssetsFolder(assetsFolder);
    const auto controller = SceneObject::Make("Controller")->Add<Controller>();
    // The shared summary's template serves this class as well.
    std::string xml = *engine::content::ReadAsset("views/endGame/AwardingSummary.xml");
    // The insertion moves the 19 letters of the name behind the 5 of "Rummy", so the search goes
    // on 24 further. A step of 5 or less would find the same name again without end.
    for (size_t at = 0; (at = xml.find("AwardingSummaryView", at)) != std::string::npos; at += 24)
        xml.insert(at, "Rummy");
    const auto summary = ReadTemplate(xml.c_str());
    cardGames::SingleMatch match;
    match.coins4PointsFactor = 10;
    match.coins4PointsCap = 50'000;
    for (const EndAs end : {EndAs::Win, EndAs::TieWin, EndAs::Lose}) {
        const auto view = summary->Make();
        const auto before = view->Need<ui::LabelBase>("Plate/Title")->Text();
        const cardGames::SideBetContainer sideBet(match, RummyTable(), 12'345, 5'000'000'000);
        view->Get<RummyAwardingSummaryView>()->Init({end, 40, sideBet, {match, nullptr, 0, 0, false}, 2000},
                                                    {});
        EXPECT_EQ(view->Need<ui::LabelBase>("Plate/Title")->Text(), before);
        EXPECT_EQ(view->Need("Cells/Winnings")->IsActive(), end == EndAs::Win);
        const std::string points = view->Need<ui::LabelBase>("Cells/ForPoints/Amount")->Text();
        // The minus is the sign U+2212, not the hyphen of the keyboard. A tied win shows the same
        // loss as Lose.
        EXPECT_TRUE(points.ends_with(end == EndAs::Win ? "12,345" : "−12,345")) << points;
    }
}

}
