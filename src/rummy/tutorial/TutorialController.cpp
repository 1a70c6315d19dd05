/*
 * Chooses a scripted lesson that suits the deal and drives it from the events of the table.
 * StartFor picks and checks the script, then Start attaches the controller to the overlay and
 * subscribes it. The event handlers compare what happened with currentStep and call
 * ExecuteNextStep when the awaited move is done. Execute then sets the hint, the mask and the
 * input blocking, after a start delay if the step has one. Running out of steps, a wrong move or a
 * step that cannot be completed leads to SkipTutorial.
 */
#include "rummy/tutorial/TutorialController.h"

#include "cardGames/services/ServerPlayerStateController.h"
#include "common/services/BackgroundController.h"
#include "engine/ui/ElementList.h"
#include "rummy/match/MatchServices.h"
#include "rummy/rules/GinMelds.h"
#include "rummy/rules/Rummy51Melds.h"
#include "rummy/table/TableViews.h"
#include "rummy/table/gin/PassKnockButtonView.h"
#include "rummy/table/hand/HandArranger.h"
#include "rummy/table/rummy51/Rummy51SelectedCardController.h"
#include "rummy/tutorial/TutorialOverlay.h"
#include "rummy/tutorial/TutorialScripts.h"

namespace rummy {

using State = RummyGameState;
using Visibility = TutorialOverlay::TableVisibility;

namespace {

// The snapshot that follows a return to the game ends the lesson, in the middle of which the hand may be
// unsorted. So this does not belong to the lesson.
Routine SortHandSoon()
{
    co_await RealSeconds(1);
    // Looked up after the wait, because the table may have closed in that second.
    const auto hand = TableViews::Hand();
    if (!hand || hand->NumOfCardsInHand() == 0)
        co_return;
    // Has to come before the press, as CheckIfNeedToAddASortStep may have left detection off.
    hand->AllowMeldDetection(true);
    TutorialOverlay::PressSortButton();
}

// Returns nullopt for the kinds that keep the mask of the step before.
std::optional<Visibility> MaskFor(TableStates kind)
{
    switch (kind) {
    case TableStates::PickUp:
    case TableStates::Discard:
        return Visibility::PickUpAndDiscard;
    case TableStates::Draw:
        return Visibility::Draw;
    case TableStates::Sort:
        return Visibility::BestSort;
    case TableStates::PassKnock:
        return Visibility::PassKnock;
    case TableStates::Delay:
        return Visibility::Delay;
    case TableStates::Select:
    case TableStates::DrawOrPickup:
        return Visibility::All;
    default:
        return std::nullopt;
    }
}

// The pile is appended after the hand, so its last card ends the list. AreCardsFor relies on that
// order when it takes cards.back() for the open card.
CardsList CardsInSight()
{
    const RummyTable& table = *Models().GetTable();
    CardsList seen = table.GetPlayer(GameController::client)->hand;
    seen += table.discardPile;
    return seen;
}

FTUEType LessonOf(GameType game, int number)
{
    return game == GameType::Gin ? RummyGinTutorial::GetTutorialType(number, Game().experimentFTUE)
                                 : Rummy51Tutorial::GetTutorialType(number);
}

std::vector<TutorialStep> StepsOf(GameType game, FTUEType type)
{
    return game == GameType::Gin ? RummyGinTutorial::GetGinTutorialSteps(type)
                                 : Rummy51Tutorial::GetContractTutorialSteps(type);
}

// A server that deals exactly the cards of a lesson may have an order of its own. Otherwise the number of
// the game tells which lesson is due.
FTUEType NextLesson(GameType game)
{
    constexpr int lessons = 3;
    // The first lesson whose cards cover everything in sight wins, so a deal that fits two lessons
    // gets the lower number.
    for (int lesson = 1; lesson <= lessons; ++lesson) {
        const FTUEType type = LessonOf(game, lesson);
        if (TutorialController::IsDealt(game == GameType::Gin ? RummyGinTutorial::GetCards(type)
                                                              : Rummy51Tutorial::GetCards(type)))
            return type;
    }
    // Without a matching deal the count decides. In a second game, played is 2: Contract gets no
    // lesson, while Gin asks for lesson 2.
    const int played = Models().GetUser()->GetGamesPlayedInThisApp(game); // with this one
    if (game == GameType::Contract && played != 1)
        return FTUEType::None;
    return LessonOf(game, played);
}

// A lesson that begins with the open card is for the player who opens the round, and the card must complete a
// meld. The cards to discard must be there, and belong to no meld.
bool AreCardsFor(const std::vector<TutorialStep>& steps, GameType game)
{
    const RummyTable& table = *Models().GetTable();
    const bool takesOpenCard = steps.front().TakesFromPile();
    if (takesOpenCard != (table.currentPlayer == GameController::client))
        return false;
    // The open card counts only if the lesson takes it, since otherwise it will not join the hand
    // and can complete no meld there.
    const CardsList cards = takesOpenCard ? CardsInSight() : table.GetPlayer(GameController::client)->hand;
    const auto melds =
        game == GameType::Gin ? GinMelds::GetAllMeldsInHand(cards) : Rummy51Melds::GetAllMeldsInHand(cards);
    const auto isInMeld = [&](Card card) {
        return std::ranges::any_of(melds, [card](const Meld& meld) { return meld.Contains(card); });
    };
    // Say the hand holds the five and six of spades and the open card is the seven. The pickup
    // passes, but a Discard step that points at the six fails, because the six now belongs to a
    // meld.
    return (!takesOpenCard || isInMeld(cards.back())) &&
           std::ranges::all_of(steps, [&](const TutorialStep& step) {
               // Steps of other kinds yield a blank card, which IsNone lets through. A Discard
               // step has to point at one card at least, because front() is read.
               const Card card = step.Is(TableStates::Discard) ? step.pointedCards.front() : Card();
               return card.IsNone() || (cards.Contains(card) && !isInMeld(card));
           });
}

}

REGISTER_COMPONENT(TutorialController)

// --- starting and ending

bool TutorialController::IsDealt(const CardsList& cardsOfLesson)
{
    // Checks one direction only: the lesson may list more cards than are in sight, such as those
    // still to be drawn.
    return std::ranges::all_of(CardsInSight(), [&](Card card) { return cardsOfLesson.Contains(card); });
}

Ref<TutorialController> TutorialController::StartFor(GameType game)
{
    const FTUEType type = NextLesson(game);
    auto steps = StepsOf(game, type);
    // Tested before the overlay opens, so an unsuitable deal leaves the table as it was. The test
    // for an empty script comes first, because AreCardsFor reads the first step.
    if (steps.empty() || !AreCardsFor(steps, game))
        return nullptr;
    const auto overlay = ShowTutorialOverlay(type, game).As<TutorialOverlay>();
    if (!overlay)
        return nullptr;
    // Recorded only once the overlay is there, so a lesson that did not open is not marked as
    // shown.
    if (type == FTUEType::Knocking)
        ServerPlayerStateController::Instance()->Set("FTUE_ThirdGame_Shown", 1);
    return Start(std::move(steps), overlay, true);
}

Ref<TutorialController> TutorialController::Start(std::vector<TutorialStep> tutorialSteps,
                                                  const Ref<TutorialOverlay>& overlay, bool showSkipTutorial)
{
    const auto controller = overlay->Object()->Add<TutorialController>();
    controller->m_table = Models().GetTable();
    controller->m_overlay = overlay;
    auto& script = controller->tutorialTable = rummy::TutorialTable(std::move(tutorialSteps));
    // The last index is NumOfSteps() - 1, so the script must have at least one step.
    if (script.GetStep(script.NumOfSteps() - 1).Is(TableStates::PassKnock))
        script.AddActionToLastStep([overlay] { overlay->HideSkipButton(); });
    overlay->Init(controller, showSkipTutorial);
    controller->ListenToTableEvents();
    return controller;
}

// Subscribes once for the whole script. The short lambdas name the kind of step that their event
// completes, and AdvanceFrom ignores the event at other steps, so nothing is unsubscribed between
// steps.
void TutorialController::ListenToTableEvents()
{
    m_table->OnStateEnter.Add(this, &TutorialController::OnStateEnter);
    m_table->OnStateExit.Add(this, &TutorialController::OnStateExit);
    m_table->GetPlayer(GameController::client)
        ->OnCardAddedToHand.Add(this, &TutorialController::OnCardAddedToHand);
    HandArranger::Instance()->OnHandSorted.Add(this, [this] { AdvanceFrom(TableStates::Sort); });
    Game().FTUEOnOpponent.Add(this, &TutorialController::OnOpponent);

    const auto view = TableViews::Animation();
    view->OnMeldAdded.Add(this, [this] { AdvanceFrom(TableStates::AddMeld); });
    view->OnPlayerSwitch.Add(this, [this] { AdvanceFrom(TableStates::Switch); });
    view->OnCardAdd.Add(this, [this] { AdvanceFrom(TableStates::AddCard); });
    if (const auto selection = Rummy51SelectedCardController::Instance())
        selection->OnCardsSelected.Add(this, &TutorialController::OnCardsSelected);

    GameServer().SocketDisconnectedEvent.Add(this, [this] { SkipTutorial(); });
    BackgroundController::Instance()->OnBackFromBackground.Add(this, &TutorialController::EmergencySortHand);
}

void TutorialController::SkipTutorial()
{
    const auto hand = TableViews::Hand();
    // Depends on the order of the enum: the hand is released in the states from WaitingForAck to
    // OppoTurnDiscard, both included.
    if (hand && m_table->State() >= State::WaitingForAck && m_table->State() <= State::OppoTurnDiscard) {
        hand->AllowMeldDetection(true);
        hand->UnlockHand();
    }
    Game().KillTutorial();
    // Comes last, because this controller is a component of the overlay's object and may end with
    // it.
    m_overlay->HideThis();
}

// The overlay swallows all input, so it must never wait for a move that cannot be made. Rummy 51 has no
// knock button, so its scripts end here.
bool TutorialController::IsStuck() const
{
    const auto view = TableViews::Animation();
    if (m_table->State() == State::PlayerPass)
        return IsAt(TableStates::Draw); // The opponent was to take the open card.
    // During a start delay the finished step is still current, and a drag is a move under way, so
    // neither counts as stuck.
    if (m_table->State() != State::PlayerTurnDiscard || m_delay.IsRunning() || view->draggedCard)
        return false;
    if (IsAt(TableStates::PassKnock))
        return !view->passKnockView || !view->passKnockView->IsShown();
    // If the step points at the nine of hearts and the hand does not hold it, the discard can
    // never happen, and OnFrame ends the lesson.
    return IsAt(TableStates::Discard) &&
           !view->handView->GetCardsInHand(false).Contains(currentStep->pointedCards.front());
}

void TutorialController::EmergencySortHand()
{
    // The routine is not stored in m_delay, as it has to outlast the lesson.
    SortHandSoon();
}

void TutorialController::OnFrame()
{
    // The table is tested first, because IsStuck relies on the animation view being there.
    if (!TableViews::Animation() || IsStuck()) // The game leaves the table to sign in anew.
        SkipTutorial();
}

// --- steps

void TutorialController::ExecuteNextStep()
{
    const TutorialStep* step = tutorialTable.LoadNextStep();
    // A finished script takes the same way out as a skipped one, which also unlocks the hand.
    if (!step)
        return SkipTutorial();
    // Kept so that AdvanceFrom and IsStuck can tell whether a delay is under way.
    m_delay = Execute(*step);
}

void TutorialController::ExecuteStep(int step)
{
    if (step >= tutorialTable.NumOfSteps())
        return;
    m_delay = Execute(tutorialTable.GetStep(step));
}

void TutorialController::RefreshState()
{
    // A negative index is raised to 0, so a refresh before the first step runs that step.
    ExecuteStep(std::max(tutorialTable.GetCurrentStep(), 0));
}

// The step is taken by value, because the coroutine goes on after its caller has returned, and
// CheckIfNeedToAddASortStep passes a temporary.
Routine TutorialController::Execute(TutorialStep step)
{
    // Precedes the start delay, so the old hint vanishes at once although its step stays current
    // during the wait.
    m_overlay->StopCurrentAnimation();
    if (step.startDelay > 0) {
        Log(Format("delaying step by {0} sec", step.startDelay));
        co_await RealSeconds(step.startDelay);
    }
    // Set only after the start delay; from here on, input and events are judged by the new step.
    currentStep = step;
    m_overlay->PlayAnimation(step.stepId);
    Log("executing: " + step.ToString());
    // Set at each step, so the one after a WaitForTurnState blocks the input again.
    m_overlay->PassRaycast(step.Is(TableStates::WaitForTurnState));
    if (step.Is(TableStates::Initial))
        OppoTurn();
    else if (const auto mask = MaskFor(step.tutorialPhase))
        m_overlay->SwitchMask(*mask);
    if (step.onStepEnter)
        step.onStepEnter();
    if (step.Is(TableStates::Delay)) {
        // Taken after the start delay, which therefore does not count. With a startDelay of 1 and
        // a minTime of 2, TapToSkip heeds a tap from 3 seconds after Execute began.
        m_delayStartTime = Clock::RealNow();
        co_await RealSeconds(step.stepDelay);
        ExecuteNextStep();
    }
}

void TutorialController::AdvanceFrom(TableStates kind)
{
    // During a start delay the step before is still current, but has been completed.
    if (IsAt(kind) && !m_delay.IsRunning())
        ExecuteNextStep();
}

void TutorialController::OppoTurn()
{
    m_overlay->LiftMask();
}

void TutorialController::TapToSkip()
{
    if (IsAt(TableStates::Delay) && Clock::RealNow() - m_delayStartTime >= currentStep->minTime)
        ExecuteNextStep();
}

// Passes over elements that belong to no card and decides at the first one that does. If the step
// does not allow that card, the result is null even when a pointed card lies beneath it.
Ref<CardView> TutorialController::GetPointedCard(Vector2 screen) const
{
    if (!currentStep)
        return nullptr;
    // Only the topmost card counts, because the pointed one reaches far under its neighbours.
    for (const auto& element : ui::ElementsUnder(screen))
        if (const auto card = element->Object()->GetAbove<CardView>())
            return currentStep->canArrangeHand || currentStep->pointedCards.Contains(card->cardModel)
                       ? card
                       : nullptr;
    return nullptr;
}

// --- following the table

void TutorialController::OnStateEnter(State state)
{
    // The order of the tests matters: a step that waits for OppoTurnDraw must advance on it, and
    // not merely have its mask lifted.
    if (state == State::EndRound || state == State::EndGame)
        SkipTutorial();
    else if (IsAt(TableStates::WaitForTurnState) && state == currentStep->turnState)
        ExecuteNextStep();
    else if (state == State::OppoPass || state == State::OppoTurnDraw)
        OppoTurn();
    else if (state == State::PlayerTurnDraw) // an opponent who draws and discards at once skips a state
        AdvanceFrom(TableStates::Discard);
}

void TutorialController::OnStateExit(State state)
{
    // Leaving the deal or the opponent's discard moves the script on whatever the current step is.
    // Leaving the player's discard does so only if the script waits for the opponent next.
    const TutorialStep* next = tutorialTable.GetNextStep();
    if (state == State::Deal || state == State::OppoTurnDiscard ||
        (state == State::PlayerTurnDiscard && next && next->Is(TableStates::WaitForOpponent)))
        ExecuteNextStep();
}

void TutorialController::OnCardAddedToHand(Card card, bool fromDeck)
{
    // The overlay lets input through during such a step, so the player may take a card without
    // breaking the script.
    if (IsAt(TableStates::WaitForTurnState))
        return;
    // The source of the card picks the test: a card from the deck at a step that takes only from
    // the pile ends the lesson, as the hand no longer matches the script.
    if (!currentStep || !(fromDeck ? currentStep->TakesFromStock() : currentStep->TakesFromPile())) {
        LogError("The lesson expects another move");
        return SkipTutorial();
    }
    // An index of -1 means that the script expects the card in no particular place, so no sorting
    // is suggested.
    if (currentStep->insertIndex == -1)
        ExecuteNextStep();
    else
        CheckIfNeedToAddASortStep(card);
}

// Every meld detection reports a sorted hand. It is therefore off until the sort button has been pressed.
void TutorialController::CheckIfNeedToAddASortStep(Card card)
{
    const auto hand = TableViews::Hand();
    const TutorialStep* next = tutorialTable.GetNextStep();
    if (next && next->Is(TableStates::Sort)) {
        hand->AllowMeldDetection(false);
        return ExecuteNextStep();
    }
    const CardsList cards = hand->GetCardsInHand(false);
    const auto index = size_t(currentStep->insertIndex);
    // With an insertIndex of 3 the card must be the fourth of the hand. An index past the end
    // counts as out of place and is not read.
    const bool isInPlace = index < cards.size() && cards[index] == card;
    const int sortStep = tutorialTable.sortStep;
    // No sorting is suggested if the script ends here, if the card is in place, or if neither the
    // script nor the overlay has a hint for it.
    if (!next || isInPlace || (sortStep == 0 && !m_overlay->HasExternalSortStep()))
        return ExecuteNextStep();
    hand->AllowMeldDetection(false);
    // This step is not loaded from the script, so once the hand is sorted, ExecuteNextStep goes on
    // with the step that was due anyway.
    Execute({.tutorialPhase = TableStates::Sort,
             .stepId = sortStep != 0 ? sortStep : TutorialStep::separateSortHint});
}

void TutorialController::OnCardsSelected(const CardViews& selected)
{
    const auto isSelected = [&](Card card) {
        return std::ranges::any_of(selected, [card](const auto& view) { return view->cardModel == card; });
    };
    // Extra cards do no harm: if the step points at the four and five, selecting four, five and
    // nine advances too. A step without pointed cards accepts any selection.
    if (currentStep && std::ranges::all_of(currentStep->pointedCards, isSelected))
        AdvanceFrom(TableStates::Select);
}

void TutorialController::OnOpponent(GameController::OpponentStages stage)
{
    if (currentStep && currentStep->opponentStage == stage)
        AdvanceFrom(TableStates::WaitForOpponent);
}

}
