/*
 * Checks the data of the tutorials without showing them: which tutorial a game brings, how a
 * script numbers and hands out its steps, and which steps validation refuses.
 */
#include "rummy/tutorial/TutorialScripts.h"

namespace rummy {

namespace {

using enum FTUEType;

TEST(TutorialScriptsTest, TheCountOfGamesAndTheGroupChooseTheTutorial)
{
    const auto ginTypes = [](int group) {
        std::vector<FTUEType> types;
        // The position in the result is the count of games less one, so in group 12 the third game
        // brings Knocking.
        for (int games = 1; games <= 4; ++games)
            types.push_back(RummyGinTutorial::GetTutorialType(games, group));
        return types;
    };
    EXPECT_EQ(ginTypes(11), std::vector({Classic, Pass, None, None}));
    EXPECT_EQ(ginTypes(12), std::vector({FirstGame, PassNew, Knocking, None}));
    EXPECT_EQ(ginTypes(13), ginTypes(12));
}

TEST(TutorialScriptsTest, AScriptNumbersItsHintsAndEndsOnce)
{
    TutorialTable script({{.tutorialPhase = TableStates::Sort},
                          {.tutorialPhase = TableStates::Sort, .stepId = 9},
                          {.tutorialPhase = TableStates::Delay}});
    // The given id 9 is kept and the other steps take their index as id, while sortStep holds the
    // index of the later Sort step.
    EXPECT_EQ(script.sortStep, 1);
    EXPECT_EQ(script.GetCurrentStep(), -1);
    for (const int hint : {0, 9, 2})
        EXPECT_EQ(script.LoadNextStep()->stepId, hint);
    EXPECT_EQ(script.LoadNextStep(), nullptr);
    // Running past the end leaves the script at its last step.
    EXPECT_EQ(script.GetCurrentStep(), 2);
    EXPECT_THROW(script.GetStep(3), ArgumentError);
}

TEST(TutorialScriptsTest, AStepThatNobodyCouldCompleteIsRefused)
{
    const TutorialStep impossible[] = {
        {.tutorialPhase = TableStates::Discard},
        {.tutorialPhase = TableStates::PickUp, .canClick = false, .canDrag = false},
        {.tutorialPhase = TableStates::Draw, .insertIndex = 11, .canClick = false},
    };
    for (const TutorialStep& step : impossible)
        EXPECT_THROW(step.Validate(10), ArgumentError) << step.ToString();
    for (const FTUEType type : {FirstGame, SecondGameTapTap, SecondGameTapAndHold, AddCard, SwitchCard})
        EXPECT_GT(TutorialTable(Rummy51Tutorial::GetContractTutorialSteps(type)).NumOfSteps(), 0);
}

}

}
