/*
 * Checks a tutorial's script and keeps the place in it. The constructor validates the steps, fills
 * in hint ids and notes the Sort step; then LoadNextStep hands the steps out in order, with
 * nextStep as the index of the one still to come. Steps are returned as pointers or references
 * into the table's own vector, so they must not outlive it.
 */
#include "rummy/tutorial/TutorialTable.h"

#include "common/base/Log.h"

namespace rummy {

void TutorialStep::Validate(int handSize) const
{
    if (Is(TableStates::Discard) && pointedCards.empty())
        throw ArgumentError("tried to create tutorial discard step without providing target card");
    // Only takes that can't be tapped are checked further; a tappable step passes with whatever
    // insert index it has.
    if (canClick || (!TakesFromPile() && !TakesFromStock()))
        return;
    const char* kind = TakesFromStock() ? "draw" : "pickup";
    if (!canDrag)
        throw ArgumentError(Format("tried to create a {0} tutorial step without the means to draw", kind));
    if (insertIndex < -1 || insertIndex > handSize)
        throw ArgumentError(Format("tried to create a {0} tutorial step with illegal insert index", kind));
}

std::string TutorialStep::ToString() const
{
    return Format("{0}  d:{1}  idx:{2}  clk:{3}  drg:{4}  sId:{5}  arng:{6}", tutorialPhase,
                  pointedCards.ToString(), insertIndex, canClick, canDrag, stepId, canArrangeHand);
}

TutorialTable::TutorialTable(std::vector<TutorialStep> tutorialSteps)
    : m_tutorialSteps(std::move(tutorialSteps))
{
    constexpr int largestHand = 15;
    for (int index = 0; TutorialStep & step : m_tutorialSteps) {
        step.Validate(largestHand);
        // Only -1 is replaced, so an id set on purpose, such as separateSortHint, survives.
        if (step.stepId == -1)
            step.stepId = index;
        if (step.Is(TableStates::Sort))
            sortStep = index;
        ++index;
    }
}

const TutorialStep* TutorialTable::GetNextStep() const
{
    return Has(nextStep) ? &GetStep(nextStep) : nullptr;
}

const TutorialStep* TutorialTable::LoadNextStep()
{
    return Has(nextStep) ? &GetStep(nextStep++) : nullptr;
}

const TutorialStep& TutorialTable::GetStep(int stepIndex) const
{
    if (!Has(stepIndex))
        throw ArgumentError(Format("the tutorial has no step {0}", stepIndex));
    return m_tutorialSteps[size_t(stepIndex)];
}

void TutorialTable::SetNextStep(int step)
{
    if (Has(step))
        nextStep = step;
}

// A second action for the same step replaces the first. In an empty table AddActionToLastStep asks
// for step -1, which is only logged.
void TutorialTable::AddActionToStep(int stepNum, std::function<void()> action)
{
    if (!Has(stepNum))
        return LogError(Format("there is no {0} in the tutorial", stepNum));
    m_tutorialSteps[size_t(stepNum)].onStepEnter = std::move(action);
}

}
