#include "rummy/tutorial/TutorialController.h"

#include "cardGames/services/ServerPlayerStateController.h"
#include "engine/ui/ElementList.h"
#include "rummy/match/MatchServices.h"
#include "rummy/rules/GinMelds.h"
#include "rummy/services/RummyStateController.h"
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

// Skipping a lesson of gin says nothing about Rummy 51. The server reads both flags, too.
const char* LessonsSkippedFlag()
{
    return Models().CurrentGameType() == GameType::Gin ? "LessonsSkipped" : "Rummy51LessonsSkipped";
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

// Also true later in the lesson, when the player has come back to it.
bool IsDealt(const CardsList& cardsOfLesson)
{
    const RummyTable& table = *Models().GetTable();
    CardsList seen = table.GetPlayer(GameController::client)->hand;
    seen += table.discardPile;
    return std::ranges::all_of(seen, [&](Card card) { return cardsOfLesson.Contains(card); });
}

bool IsInMeld(const CardsList& orderedHand, Card card)
{
    const GinHand hand = GinMelds::GetMeldsInOrderedHand(orderedHand, true);
    return std::ranges::any_of(hand.melds, [card](const Meld& meld) { return meld.Contains(card); });
}

}

REGISTER_COMPONENT(TutorialController)

// --- starting and ending

Ref<TutorialController> TutorialController::StartFor(GameType game, int lesson)
{
    const bool isGin = game == GameType::Gin;
    const FTUEType type = isGin ? RummyGinTutorial::GetTutorialType(lesson, Game().experimentFTUE)
                                : Rummy51Tutorial::GetTutorialType(lesson);
    if (!IsDealt(isGin ? RummyGinTutorial::GetCards(type) : Rummy51Tutorial::GetCards(type)))
        return nullptr;
    auto steps =
        isGin ? RummyGinTutorial::GetGinTutorialSteps(type) : Rummy51Tutorial::GetContractTutorialSteps(type);
    const auto overlay = ShowTutorialOverlay(type, game).As<TutorialOverlay>();
    if (!overlay)
        return nullptr;
    const auto controller = Start(std::move(steps), overlay, true);
    if (controller->m_table->State() != State::Deal)
        controller->GoOn();
    return controller;
}

Ref<TutorialController> TutorialController::Start(std::vector<TutorialStep> tutorialSteps,
                                                  const Ref<TutorialOverlay>& overlay, bool showSkipTutorial)
{
    const auto controller = overlay->Object()->Add<TutorialController>();
    controller->m_table = Models().GetTable();
    controller->m_overlay = overlay;
    auto& script = controller->tutorialTable = rummy::TutorialTable(std::move(tutorialSteps));
    if (script.GetStep(script.NumOfSteps() - 1).Is(TableStates::PassKnock))
        script.AddActionToLastStep([overlay] { overlay->HideSkipButton(); });
    overlay->Init(controller, showSkipTutorial);
    controller->ListenToTableEvents();
    return controller;
}

bool TutorialController::AreLessonsWanted(const RummyTable& table)
{
    const auto opponent = table.GetPlayer(GameController::opponent);
    return opponent && opponent->playerState == PlayerState::Bot &&
           ServerPlayerStateController::Instance()->GetInt(LessonsSkippedFlag(), 0) == 0;
}

void TutorialController::SkipFurtherLessons()
{
    ServerPlayerStateController::Instance()->Set(LessonsSkippedFlag(), 1);
}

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

    GameServer().SocketDisconnectedEvent.Add(this, [this] { Leave(); });
}

// A snapshot brings the hand in any order.
void TutorialController::GoOn()
{
    constexpr double untilSorted = 1;
    const bool hasDrawn = m_table->State() == State::PlayerTurnDiscard;
    const int turn = tutorialTable.FirstStepOfTurn(m_table->GetPlayer(GameController::client)->hand);
    tutorialTable.SetNextStep(hasDrawn ? turn + 1 : turn);
    if (tutorialTable.GetNextStep()->Is(TableStates::Sort))
        TableViews::Hand()->AllowMeldDetection(false);
    else
        TutorialOverlay::PressSortButton();
    if (m_table->currentPlayer == GameController::client) {
        TutorialStep step = *tutorialTable.LoadNextStep();
        currentStep = step; // The table may complete an interrupted draw meanwhile.
        step.startDelay = untilSorted;
        m_delay = Execute(step);
    } else if (turn > 0) {
        currentStep = tutorialTable.GetStep(turn - 1);
    }
}

void TutorialController::SkipTutorial()
{
    RummyStateController::Instance()->SetLessonOver(m_table->gameId);
    Leave();
}

void TutorialController::Leave()
{
    const auto hand = TableViews::Hand();
    if (hand && m_table->State() >= State::WaitingForAck && m_table->State() <= State::OppoTurnDiscard) {
        hand->AllowMeldDetection(true);
        hand->UnlockHand();
    }
    Game().KillTutorial();
    m_overlay->HideThis();
}

// The overlay swallows all input, so it must never wait for a move that cannot be made. Rummy 51 has no
// knock button, so its scripts end here.
bool TutorialController::IsStuck() const
{
    const auto view = TableViews::Animation();
    if (m_table->State() == State::PlayerPass)
        return IsAt(TableStates::Draw); // The opponent was to open.
    if (m_table->State() != State::PlayerTurnDiscard || m_delay.IsRunning() || view->draggedCard)
        return false;
    if (IsAt(TableStates::PassKnock))
        return !view->passKnockView || !view->passKnockView->IsShown();
    return IsAt(TableStates::Discard) &&
           !view->handView->GetCardsInHand(false).Contains(currentStep->pointedCards.front());
}

void TutorialController::OnFrame()
{
    if (!TableViews::Animation()) // The game has left the table to sign in anew.
        return Leave();
    if (!IsStuck())
        return;
    if (IsAt(TableStates::PassKnock))
        m_overlay->LeavePartingTip();
    SkipTutorial();
}

// --- steps

void TutorialController::ExecuteNextStep()
{
    const TutorialStep* step = tutorialTable.LoadNextStep();
    if (!step)
        return SkipTutorial();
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
    ExecuteStep(std::max(tutorialTable.GetCurrentStep(), 0));
}

Routine TutorialController::Execute(TutorialStep step)
{
    m_overlay->StopCurrentAnimation();
    if (step.startDelay > 0) {
        Log(Format("delaying step by {0} sec", step.startDelay));
        co_await RealSeconds(step.startDelay);
    }
    currentStep = step;
    m_overlay->PlayAnimation(step.stepId);
    Log("executing: " + step.ToString());
    m_overlay->PassRaycast(step.Is(TableStates::WaitForTurnState));
    if (step.Is(TableStates::Initial))
        OppoTurn();
    else if (const auto mask = MaskFor(step.tutorialPhase))
        m_overlay->SwitchMask(*mask);
    if (step.onStepEnter)
        step.onStepEnter();
    if (step.Is(TableStates::Delay)) {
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
    const TutorialStep* next = tutorialTable.GetNextStep();
    if (state == State::Deal || state == State::OppoTurnDiscard ||
        (state == State::PlayerTurnDiscard && next && next->Is(TableStates::WaitForOpponent)))
        ExecuteNextStep();
}

void TutorialController::OnCardAddedToHand(Card card, bool fromDeck)
{
    if (IsAt(TableStates::WaitForTurnState))
        return;
    if (!currentStep || !(fromDeck ? currentStep->TakesFromStock() : currentStep->TakesFromPile())) {
        LogError("wrong operation of adding card to hand");
        return SkipTutorial();
    }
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
    const bool isInPlace = (index < cards.size() && cards[index] == card) ||
                           (Models().CurrentGameType() == GameType::Gin && IsInMeld(cards, card));
    const int sortStep = tutorialTable.sortStep;
    if (!next || isInPlace || (sortStep == 0 && !m_overlay->HasExternalSortStep()))
        return ExecuteNextStep();
    hand->AllowMeldDetection(false);
    Execute({.tutorialPhase = TableStates::Sort,
             .stepId = sortStep != 0 ? sortStep : TutorialStep::separateSortHint});
}

void TutorialController::OnCardsSelected(const CardViews& selected)
{
    const auto isSelected = [&](Card card) {
        return std::ranges::any_of(selected, [card](const auto& view) { return view->cardModel == card; });
    };
    if (currentStep && std::ranges::all_of(currentStep->pointedCards, isSelected))
        AdvanceFrom(TableStates::Select);
}

void TutorialController::OnOpponent(GameController::OpponentStages stage)
{
    if (currentStep && currentStep->opponentStage == stage)
        AdvanceFrom(TableStates::WaitForOpponent);
}

}
