#pragma once

#include "rummy/match/GameController.h"

namespace rummy {

// The kinds of step, each named after what completes it.
enum class TableStates {
    Initial, // no step; the opponent has the table
    PickUp,
    Draw,
    Discard, // it stays current until the opponent's following turn has ended
    Sort,
    PassKnock, // it ends with the round
    Delay,
    Select,
    AddMeld,
    WaitForAnimation,
    Switch,
    WaitForOpponent,
    WaitForTurnState, // all input reaches the table meanwhile
    DrawOrPickup,
    AddCard,
};
ENUM_NAMES(TableStates, Initial, PickUp, Draw, Discard, Sort, PassKnock, Delay, Select, AddMeld,
           WaitForAnimation, Switch, WaitForOpponent, WaitForTurnState, DrawOrPickup, AddCard)

// The one thing that the player is to do next.
struct TutorialStep {
    static constexpr int separateSortHint = -7;

    // Throws an ArgumentError if no player could complete the step.
    void Validate(int handSize) const;
    bool TakesFromPile() const { return Is(TableStates::PickUp) || Is(TableStates::DrawOrPickup); }
    bool TakesFromStock() const { return Is(TableStates::Draw) || Is(TableStates::DrawOrPickup); }
    bool Is(TableStates kind) const { return tutorialPhase == kind; }
    std::string ToString() const;

    TableStates tutorialPhase = TableStates::PassKnock;
    CardsList pointedCards{}; // to discard or to select, or those of the meld to add to
    int insertIndex = -1;     // where in the fan a taken card is expected; -1 is anywhere
    bool canClick = true;
    bool canDrag = true;
    int stepId = -1; // the index of its hint; -1 becomes the step's position in the script
    bool canArrangeHand = false;
    std::function<void()> onStepEnter{};
    double startDelay = 0;
    double stepDelay = 0; // the length of a Delay step
    bool selectOneByOne = false;
    std::optional<GameController::OpponentStages> opponentStage{};
    double minTime = 1; // before which no tap ends a Delay step
    RummyGameState turnState = RummyGameState::Initial;
};

// A tutorial's script and the position in it.
class TutorialTable {
public:
    TutorialTable() = default;
    explicit TutorialTable(std::vector<TutorialStep> tutorialSteps);

    int NumOfSteps() const { return int(m_tutorialSteps.size()); }
    // Both return null past the end. Only LoadNextStep advances.
    const TutorialStep* GetNextStep() const;
    const TutorialStep* LoadNextStep();
    const TutorialStep& GetStep(int stepIndex) const; // throws outside the script
    void SetNextStep(int step);                       // is ignored outside the script
    int GetCurrentStep() const { return nextStep - 1; }
    void AddActionToStep(int stepNum, std::function<void()> action);
    void AddActionToLastStep(std::function<void()> action)
    {
        AddActionToStep(NumOfSteps() - 1, std::move(action));
    }

    int nextStep = 0;
    int sortStep = 0; // the index of the last Sort step; 0 if there is none

private:
    bool Has(int step) const { return step >= 0 && step < NumOfSteps(); }

    std::vector<TutorialStep> m_tutorialSteps;
};

}
