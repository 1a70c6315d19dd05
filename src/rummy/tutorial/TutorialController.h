#pragma once

#include "rummy/table/CardView.h"
#include "rummy/tutorial/TutorialTable.h"

namespace rummy {

class TutorialOverlay;

// Runs a script over a live match. It follows the table, decides when the script advances, and tells the
// overlay what to show. It moves no card and sends no message.
//
// It lives on the overlay's object, so its subscriptions and delays end with the overlay.
class TutorialController final : public Component, public MatchTutorial {
    COMPONENT(TutorialController)

public:
    // Whether all cards that the player sees belong to the lesson.
    static bool IsDealt(const CardsList& cardsOfLesson);
    static Ref<TutorialController> StartFor(GameType game); // null if no script suits the dealt cards
    static Ref<TutorialController> Start(std::vector<TutorialStep> tutorialSteps,
                                         const Ref<TutorialOverlay>& overlay, bool showSkipTutorial);

    void ExecuteNextStep();
    void ExecuteStep(int step); // is ignored past the end
    void RefreshState();        // executes the current step again
    void OppoTurn();
    void SkipTutorial() override;

    // --- for the overlay
    // Returns the card of the hand at this screen point, if the current step lets the player touch it.
    Ref<CardView> GetPointedCard(Vector2 screen) const;
    void TapToSkip();
    void OnAnimationDone() { AdvanceFrom(TableStates::WaitForAnimation); }

    std::optional<TutorialStep> currentStep; // empty until the deal has ended
    rummy::TutorialTable tutorialTable;

protected:
    void OnFrame() override;

private:
    void ListenToTableEvents();
    void EmergencySortHand();
    Routine Execute(TutorialStep step);
    void AdvanceFrom(TableStates kind);
    bool IsAt(TableStates kind) const { return currentStep && currentStep->Is(kind); }
    bool IsStuck() const;

    void OnStateEnter(RummyGameState state);
    void OnStateExit(RummyGameState state);
    void OnCardAddedToHand(Card card, bool fromDeck);
    void CheckIfNeedToAddASortStep(Card card);
    void OnCardsSelected(const CardViews& selected);
    void OnOpponent(GameController::OpponentStages stage);

    std::shared_ptr<RummyTable> m_table;
    Ref<TutorialOverlay> m_overlay;
    Routine m_delay; // before a step, or that of a Delay step
    double m_delayStartTime = 0;
};

}
