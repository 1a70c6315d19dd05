#include "cardGames/endGame/AwardingSummaryView.h"
#include "cardGames/endGame/StarsProgressBar.h"
#include "cardGames/match/MatchLife.h"
#include "engine/WorldTest.h"
#include "engine/content/Assets.h"
#include "rummy/models/RummyTable.h"

using namespace cardGames;

namespace endGameTest {

TEST(StarsBar, PlacesEachGapInItsSegment)
{
    struct Case {
        std::vector<int> thresholds;
        int gap;
        int star;
        float fill;
        float slowsAt;
    };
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
        EXPECT_EQ(PointsGapCounterView::GetProportionalPointsAtValue(thresholds, fill + 1e-4F),
                  std::min(gap, thresholds.back()));
    }
}

class Controller final : public EndGameController {
    COMPONENT(Controller)

    void NewMatch() override {}
    void ReturnToLobby() override {}
};
REGISTER_COMPONENT(Controller)

class EndGame : public WorldTest {
protected:
    EndGame() { engine::content::SetAssetsFolder(AssetsFolder); }

    // A phase that notes its steps and keeps its completion.
    EndOfMatch::Phase Noting(const std::string& name, bool canSkip)
    {
        const auto step = [this](const std::string& note) {
            return Callback<Callback<>>(controller.Get(), [this, note](Callback<> done) {
                steps += note + " ";
                dones.push_back(done);
            });
        };
        return {step(name), canSkip ? step("skip-" + name) : nullptr};
    }

    static EndGameAwards AwardsAtPointsTable(EndAs end, int64_t payout)
    {
        SingleMatch match;
        match.Coins4PointsFactor = 10;
        match.Coins4PointsCap = 5000;
        const SideBetContainer sideBet(match, rummy::RummyTable(), payout, 5'000'000'000);
        return {end, 40, sideBet, {match, nullptr, 0, 0, false}, 2000};
    }

    Ref<Controller> controller = SceneObject::Make("Controller")->Add<Controller>();
    std::string steps;
    std::vector<Callback<>> dones;
};

TEST_F(EndGame, APhaseAdvancesTheSequenceOnceHoweverOftenItReports)
{
    controller->AddFeaturePhase(Noting("a", true));
    controller->AddFeaturePhase(Noting("b", false));
    controller->AddFeaturePhase(Noting("c", true));
    controller->StartPhases();
    world.Run(0.1);
    controller->SkipAnimations();
    dones[1]();
    dones[0]();
    EXPECT_EQ(steps, "a skip-a b ");
    dones[2]();
    EXPECT_EQ(steps, "a skip-a b skip-c ");

    // The first phase's report has the right position, 0, but belongs to the previous match.
    controller->ResetPhases();
    controller->AddFeaturePhase(Noting("d", true));
    controller->AddFeaturePhase(Noting("e", true));
    controller->StartPhases();
    world.Run(0.1);
    dones[0]();
    EXPECT_EQ(steps, "a skip-a b skip-c d ");
}

TEST_F(EndGame, APhasePlaysWhenTheFeaturesHaveTheirAnswersOrAfterAWhile)
{
    std::vector<MatchLife::Hold> unanswered;
    MatchLife::MatchEnded.Add(controller.Get(),
                              [&](const auto&, const MatchLife::Hold& hold) { unanswered.push_back(hold); });
    const auto begin = [&] {
        unanswered.clear();
        steps.clear();
        MatchLife::EndMatch({}, {});
        controller->ResetPhases();
        controller->AddFeaturePhase(Noting("a", true));
        controller->StartPhases();
        world.Run(1);
        EXPECT_EQ(steps, "");
    };
    begin();
    unanswered.clear();
    world.Run(0.1);
    EXPECT_EQ(steps, "a ");

    begin();
    controller->SkipAnimations();
    EXPECT_EQ(steps, "skip-a ");
    world.Run(10);
    EXPECT_EQ(steps, "skip-a ");

    begin();
    world.Run(5);
    EXPECT_EQ(steps, "a ");
}

TEST_F(EndGame, TheVerdictOnARematchWaitsForBothAnswersAndForTheirRelease)
{
    struct Case {
        std::string
            events; // y and n are the player's answers, Y and N the opponent's; r releases, x disconnects
        std::string heard; // the answers that are shown, and + or - for the verdict
    };
    const Case cases[] = {{"Y", ""},      {"Yr", "Y"},    {"Yry", "Yy+"}, {"ryY", "yY+"}, {"Nr", "N-"},
                          {"ryN", "yN-"}, {"ryx", "yN-"}, {"Yx", "N-"},   {"Yrr", "Y"}};
    controller->OnRematchAnswer.Add(controller.Get(),
                                    [this](int seat, bool accept) { steps += (accept ? "yY" : "nN")[seat]; });
    controller->OnRematchVerdict.Add(controller.Get(),
                                     [this](bool accepted) { steps += accepted ? '+' : '-'; });
    for (const auto& [events, heard] : cases) {
        controller->InitAnswerContainer(2);
        for (const char event : events) {
            if (event == 'r')
                controller->ReleaseDelayedRematchAnswers();
            else if (event == 'x')
                controller->ForceDecline();
            else
                controller->HandleRematchAnswer(std::isupper(event) ? 1 : 0, std::tolower(event) == 'y');
        }
        EXPECT_EQ(std::exchange(steps, {}), heard) << events;
    }
}

TEST_F(EndGame, ATieIsNamedAndPaysOnlyItsWinner)
{
    for (const EndAs end : {EndAs::TieWin, EndAs::TieLose}) {
        const auto view = Template::Make("endGame/AwardingSummary");
        view->Get<AwardingSummaryView>()->Init(AwardsAtPointsTable(end, 250), {});
        EXPECT_EQ(view->Need<ui::LabelBase>("Title")->Text(), "A tie");
        EXPECT_EQ(view->Need("Cells/Winnings")->IsActive(), end == EndAs::TieWin);
        EXPECT_EQ(view->Need<ui::LabelBase>("Cells/ForPoints/Amount")->Text().ends_with("-250"),
                  end == EndAs::TieLose);
    }
}

}
