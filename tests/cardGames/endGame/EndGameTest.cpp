/*
 * Covers what is shown after a match: the stars bar, the portrait beside the results, the sequence
 * of phases, the rematch answers and the summary of a tie. The phase tests use Noting, which
 * writes each step into m_steps and keeps its completion in m_dones, so that a test decides when,
 * and how often, a phase reports that it is done. Time passes only through m_world.Run, and the
 * holds on MatchLife decide how long the first phase waits.
 */
#include "cardGames/endGame/AwardingSummaryView.h"
#include "cardGames/endGame/BesideResults.h"
#include "cardGames/endGame/StarsProgressBar.h"
#include "cardGames/match/MatchLife.h"
#include "engine/WorldTest.h"
#include "engine/content/Assets.h"
#include "engine/scene/Screen.h"
#include "rummy/models/RummyTable.h"

using namespace cardGames;
using engine::Screen;

namespace endGameTest {

TEST(StarsBar, PlacesEachGapInItsSegment)
{
    struct Case {
        std::vector<int> thresholds;
        int gap;
        int star;
        float fill;
        // Where the fill begins to slow down, or -1 if it does not.
        float slowsAt;
    };
    // Each star owns a third of the bar. A gap of 16 is 6/10 into the second third, so the fill is
    // (1 + 0.6) / 3. Slowing is expected when the gap ends on or just past a threshold, and starts
    // in the middle of the third before: 22 gives 0.5. Gaps beyond the last threshold stay at a
    // full bar, and thresholds of 0 are passed at once.
    const Case cases[] = {
        {{10, 20, 30}, 0, 0, 0, -1},
        {{10, 20, 30}, 5, 0, 1 / 6.F, -1},
        {{10, 20, 30}, 10, 1, 1 / 3.F, 1 / 6.F},
        {{10, 20, 30}, 16, 1, 1.6F / 3, -1},
        {{10, 20, 30}, 22, 2, 2.2F / 3, 0.5F},
        {{10, 20, 30}, 30, 2, 1, -1},
        {{10, 20, 30}, 35, 2, 1, -1},
        {{0, 0, 10}, 0, 2, 2 / 3.F, 0},
    };
    for (const auto& [thresholds, gap, star, fill, slowsAt] : cases) {
        SCOPED_TRACE(gap);
        EXPECT_EQ(StarsProgressBar::GetSegmentIndex(thresholds, gap), star);
        EXPECT_NEAR(StarsProgressBar::GetProportionalEndValue(thresholds, gap), fill, 1e-5);
        EXPECT_NEAR(StarsProgressBar::GetSlowingPoint(thresholds, gap), slowsAt, 1e-5);
        // Goes back from the fill to the points. The small extra lifts values that rounding left
        // just below a whole point; it is worth only 0.003 points here, so it cannot reach the
        // next one.
        EXPECT_EQ(PointsGapCounterView::GetProportionalPointsAtValue(thresholds, fill + 1e-4F),
                  std::min(gap, thresholds.back()));
    }
}

// Leaves the two ways out of the end screen empty, so that the phases can run without a match or a
// lobby.
class Controller final : public EndGameController {
    COMPONENT(Controller)

    void NewMatch() override {}
    void ReturnToLobby() override {}
};
REGISTER_COMPONENT(Controller)

class EndGame : public WorldTest {
protected:
    EndGame() { engine::content::SetAssetsFolder(assetsFolder); }

    // A phase that notes its steps and keeps its completion.
    EndOfMatch::Phase Noting(const std::string& name, bool canSkip)
    {
        // Skip steps are stored in m_dones too, so an index there counts the steps in the order
        // they ran, not the phases.
        const auto step = [this](const std::string& note) {
            return Callback<Callback<>>(m_controller.Get(), [this, note](Callback<> done) {
                m_steps += note + " ";
                m_dones.push_back(done);
            });
        };
        // A null second callback marks a phase that cannot be skipped.
        return {step(name), canSkip ? step("skip-" + name) : nullptr};
    }

    static EndGameAwards AwardsAtPointsTable(EndAs end, int64_t payout)
    {
        SingleMatch match;
        match.coins4PointsFactor = 10;
        match.coins4PointsCap = 5000;
        const SideBetContainer sideBet(match, rummy::RummyTable(), payout, 5'000'000'000);
        return {end, 40, sideBet, {match, nullptr, 0, 0, false}, 2000};
    }

    Ref<Controller> m_controller = SceneObject::Make("Controller")->Add<Controller>();
    std::string m_steps;
    std::vector<Callback<>> m_dones;
};

TEST_F(EndGame, ThePortraitStaysInTheCornerWhenTheWindowChanges)
{
    const auto results = SceneObject::Make("Results");
    results->SetAnchors({0, 0}, {1, 1});
    const auto portrait = SceneObject::Make("Own", results);
    portrait->Add<StepsAside>();
    // Measures the centre from the left edge, which must stay the same although the two window
    // sizes differ in both width and shape.
    const auto distanceFromEdge = [&] { return Screen::BoundsOf(*portrait).Centre().x; };
    Screen::SetWindow(2400, 1000);
    BesideResults::LeftSideNeeded.Raise(true);
    m_world.Run(1);
    const float before = distanceFromEdge();
    Screen::SetWindow(1920, 1080);
    EXPECT_NEAR(distanceFromEdge(), before, 0.5F);

    BesideResults::LeftSideNeeded.Raise(false);
    m_world.Run(1);
    BesideResults::LeftSideNeeded.Raise(true);
    // Short enough that the portrait is still on its way when the window changes.
    m_world.Run(0.1);
    Screen::SetWindow(2400, 1000);
    m_world.Run(1);
    EXPECT_NEAR(distanceFromEdge(), before, 0.5F) << "while it moves";
    // The size is set through a static function, so the test does not leave the wide window
    // behind.
    Screen::SetWindow(1920, 1080);
}

TEST_F(EndGame, APhaseAdvancesTheSequenceOnceHoweverOftenItReports)
{
    m_controller->AddFeaturePhase(Noting("a", true));
    m_controller->AddFeaturePhase(Noting("b", false));
    m_controller->AddFeaturePhase(Noting("c", true));
    m_controller->StartPhases();
    m_world.Run(0.1);
    m_controller->SkipAnimations();
    // Entry 1 is the completion of skip-a and moves on to b. The late report of a itself, entry 0,
    // must not count again, or b would be passed over.
    m_dones[1]();
    m_dones[0]();
    EXPECT_EQ(m_steps, "a skip-a b ");
    // Entry 2 belongs to b, which played in full because it has no skip step. The wish to skip
    // still holds, so c goes straight to skip-c.
    m_dones[2]();
    EXPECT_EQ(m_steps, "a skip-a b skip-c ");

    // The first phase's report has the right position, 0, but belongs to the previous match.
    m_controller->ResetPhases();
    m_controller->AddFeaturePhase(Noting("d", true));
    m_controller->AddFeaturePhase(Noting("e", true));
    m_controller->StartPhases();
    m_world.Run(0.1);
    m_dones[0]();
    EXPECT_EQ(m_steps, "a skip-a b skip-c d ");
}

TEST_F(EndGame, APhasePlaysWhenTheFeaturesHaveTheirAnswersOrAfterAWhile)
{
    std::vector<MatchLife::Hold> unanswered;
    // Keeping a copy of the hold plays the part of a feature that still waits for its answer.
    MatchLife::MatchEnded.Add(m_controller.Get(),
                              [&](const auto&, const MatchLife::Hold& hold) { unanswered.push_back(hold); });
    const auto begin = [&] {
        // Drops the holds of the previous run before EndMatch hands out new ones.
        unanswered.clear();
        m_steps.clear();
        MatchLife::EndMatch({}, {});
        m_controller->ResetPhases();
        m_controller->AddFeaturePhase(Noting("a", true));
        m_controller->StartPhases();
        m_world.Run(1);
        EXPECT_EQ(m_steps, "");
    };
    begin();
    // Letting go of the last hold is the answer, and the phase starts without waiting any longer.
    unanswered.clear();
    m_world.Run(0.1);
    EXPECT_EQ(m_steps, "a ");

    begin();
    m_controller->SkipAnimations();
    // Skipping does not wait for the holds, and the ten seconds that follow must not bring the
    // ordinary step after all.
    EXPECT_EQ(m_steps, "skip-a ");
    m_world.Run(10);
    EXPECT_EQ(m_steps, "skip-a ");

    begin();
    // Nobody has answered, yet the phase plays: the limit lies between the 1 second in begin and
    // the 6 seconds reached here.
    m_world.Run(5);
    EXPECT_EQ(m_steps, "a ");
}

TEST_F(EndGame, TheVerdictOnARematchWaitsForBothAnswersAndForTheirRelease)
{
    struct Case {
        std::string events; // y and n are the player's answers, Y and N the opponent's; r releases
        std::string heard;  // the answers that are shown, and + or - for the verdict
    };
    // In "Yry" the opponent's answer stays unseen until the release, and the verdict follows once
    // the player agrees too. One refusal settles it, as in "rn". A second release or a repeated
    // answer is not shown again, but in "rNN" each refusal brings a verdict.
    const Case cases[] = {{"Y", ""},      {"Yr", "Y"},  {"Yry", "Yy+"}, {"ryY", "yY+"}, {"Nr", "N-"},
                          {"ryN", "yN-"}, {"Yrr", "Y"}, {"rn", "n-"},   {"rYYY", "Y"},  {"rNN", "N--"}};
    // Seat 0 picks the small letter and seat 1 the capital, the same code as in the events.
    m_controller->OnRematchAnswer.Add(
        m_controller.Get(), [this](int seat, bool accept) { m_steps += (accept ? "yY" : "nN")[seat]; });
    m_controller->OnRematchVerdict.Add(m_controller.Get(),
                                       [this](bool accepted) { m_steps += accepted ? '+' : '-'; });
    for (const auto& [events, heard] : cases) {
        // Starts each case afresh, so that a release or an answer from the case before does not
        // count.
        m_controller->InitAnswerContainer(2);
        for (const char event : events) {
            if (event == 'r')
                m_controller->ReleaseDelayedRematchAnswers();
            else
                m_controller->HandleRematchAnswer(std::isupper(event) ? 1 : 0, std::tolower(event) == 'y');
        }
        EXPECT_EQ(std::exchange(m_steps, {}), heard) << events;
    }
}

TEST_F(EndGame, ATieIsNamedAndPaysOnlyItsWinner)
{
    for (const EndAs end : {EndAs::TieWin, EndAs::TieLose}) {
        const auto view = Template::Make("endGame/AwardingSummary");
        view->Get<AwardingSummaryView>()->Init(AwardsAtPointsTable(end, 250), {});
        EXPECT_EQ(view->Need<ui::LabelBase>("Plate/Title")->Text(), "A tie");
        // The winnings are shown only to the winner, and only the loser sees the amount taken off.
        // The sign in the expected text is a true minus, not a hyphen.
        EXPECT_EQ(view->Need("Cells/Winnings")->IsActive(), end == EndAs::TieWin);
        EXPECT_EQ(view->Need<ui::LabelBase>("Cells/ForPoints/Amount")->Text().ends_with("−250"),
                  end == EndAs::TieLose);
    }
}

}
