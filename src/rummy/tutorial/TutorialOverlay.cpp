/*
 * Stands between the player and the table during a lesson. It shows the mask and the hint that the
 * controller asks for, and checks presses, releases and drags against the current step before it
 * hands them to the table's view. That view carries out the move, and its events reach the
 * controller, which then sets the next mask and hint. Since a move can thus replace the step or
 * end the lesson in the middle of a gesture, the handlers fetch the step anew for each event.
 */
#include "rummy/tutorial/TutorialOverlay.h"

#include "cardGames/popups/OverlaysManager.h"
#include "common/base/Log.h"
#include "common/services/SoundsController.h"
#include "common/services/StateController.h"
#include "common/widgets/AnimationCallback.h"
#include "engine/scene/Screen.h"
#include "rummy/match/MatchServices.h"
#include "rummy/table/SortButtonView.h"
#include "rummy/table/TableViews.h"
#include "rummy/table/rummy51/Rummy51MeldManager.h"
#include "rummy/table/rummy51/Rummy51MeldView.h"
#include "rummy/table/rummy51/TableAnimationsViewRummy51.h"
#include "rummy/tutorial/TutorialController.h"

namespace rummy {

using Visibility = TutorialOverlay::TableVisibility;

namespace {

Spot SpotOf(Visibility visibility)
{
    switch (visibility) {
    case Visibility::PickUpAndDiscard:
        return Spot::Pile;
    case Visibility::BestSort:
        return Spot::Sort;
    case Visibility::Draw:
        return Spot::Stock;
    case Visibility::PassKnock:
        return Spot::PassKnock;
    default:
        // For None the opening moves off the screen, so the table is dimmed except for the
        // deadwood count.
        return Spot::None;
    }
}

}

bool OverRect(const ui::PointerEventPointer& event, const Ref<SceneObject>& area)
{
    // A null area counts as not hit, so the result of ObjectAt can be passed on directly.
    return area && engine::Screen::BoundsOf(*area).Contains(event->position);
}

REGISTER_COMPONENT(TutorialOverlay, m_obscuringAlpha, m_fadeTime, m_spotlight, m_animationSteps,
                   m_sortStepAnimation, m_skipTutorialButton, m_muteButton, OnSkipTutorial, Mute)

void TutorialOverlay::Init(const Ref<TutorialController>& controller, bool showSkipTutorial)
{
    m_tutorialController = controller;
    m_skipTutorialButton->SetActive(showSkipTutorial);
}

// --- mask and hints

void TutorialOverlay::SwitchMask(Visibility visibility)
{
    Log(Format("set visibility {0}", visibility));
    // The exchange stores the new mask and returns the old one, so asking twice for the same mask
    // starts no second fade.
    if (std::exchange(m_currentMask, visibility) == visibility)
        return;
    // For All the last opening is kept, so it does not jump while the dimming fades out.
    if (visibility != Visibility::All)
        m_spotlight->Focus({SpotOf(visibility)});
    const float alpha = visibility == Visibility::All    ? 0
                        : visibility == Visibility::None ? m_obscuringAlpha
                                                         : 1;
    motion::Fade(m_spotlight, alpha, m_fadeTime);
}

void TutorialOverlay::PlayAnimation(int stepId)
{
    if (stepId == -1)
        return;
    // An id is an index into the children: with 5 of them, 4 is the last valid one. A step past
    // the end is logged and runs without a hint.
    if (stepId >= m_animationSteps->ChildCount())
        return LogError(Format("The lesson has no hint for step {0}", stepId));
    // The separate hint serves the sort step that CheckIfNeedToAddASortStep inserts when the
    // script has none of its own.
    m_currentHint =
        stepId == TutorialStep::separateSortHint ? m_sortStepAnimation : m_animationSteps->Child(stepId);
    m_currentHint->SetActive(true);
    m_currentHint->Get<motion::Animator>()->SetTrigger("Mobile");
    // The end of the clip completes a WaitForAnimation step; at other steps the controller ignores
    // it.
    if (const auto callback = m_currentHint->Get<AnimationCallback>())
        callback->Init(WhileAlive(this, [this] { m_tutorialController->OnAnimationDone(); }));
}

void TutorialOverlay::StopCurrentAnimation()
{
    if (const auto hint = std::exchange(m_currentHint, nullptr))
        hint->SetActive(false);
}

void TutorialOverlay::LiftMask()
{
    SwitchMask(Visibility::All);
    StopCurrentAnimation();
}

void TutorialOverlay::PassRaycast(bool isPass)
{
    isPass ? m_manager->PassRayCasting() : m_manager->BlockRayCasting();
}

// --- its buttons

void TutorialOverlay::OnSkipTutorial()
{
    m_tutorialController->SkipTutorial();
    // Shown here and not in SkipTutorial, because that also runs when a script simply comes to its
    // end.
    TableViews::Header()->ShowHowToPlayButton();
}

void TutorialOverlay::Mute()
{
    const auto state = StateController::Instance();
    // The effects setting alone decides the direction. Effects at 80 and music at 50 are
    // remembered and set to 0, and the next press restores both.
    if (state->GetSFXSetting() != 0) {
        *m_sfxBeforeMute = state->GetSFXSetting();
        *m_musicBeforeMute = state->GetMusicSetting();
        state->SaveSFX(0);
        state->SaveMusic(0);
    } else {
        state->SaveSFX(*m_sfxBeforeMute);
        // If no music level was remembered, the present one stays.
        state->SaveMusic(m_musicBeforeMute->value_or(state->GetMusicSetting()));
    }
    SoundsController::Instance()->AdjustMusicAndSFX();
    ShowMuteFace();
}

void TutorialOverlay::ShowMuteFace()
{
    const auto state = StateController::Instance();
    m_muteButton->SetSprite(state && state->GetSFXSetting() == 0 ? "sign/sound-off" : "sign/sound");
}

// --- filtering the input

const TutorialStep* TutorialOverlay::CurrentStep() const
{
    const bool hasStep = m_tutorialController && m_tutorialController->currentStep;
    // Points into the controller's optional, so after a change of step it shows the new one. It
    // must not be kept beyond the event.
    return hasStep ? &*m_tutorialController->currentStep : nullptr;
}

bool TutorialOverlay::IsOverSource(const TutorialStep& step, const Pointer& event)
{
    const auto table = TableViews::Animation();
    return (step.TakesFromPile() && table->OverPileArea(event)) ||
           (step.TakesFromStock() && table->OverDeckArea(event));
}

// Narrows the target by kind of step: AddMeld accepts the whole meld area, Switch only the lit
// joker of a meld, and AddCard only a meld made up of pointed cards.
bool TutorialOverlay::IsOverMeldTarget(const TutorialStep& step, const Pointer& event)
{
    const auto table = TableAnimationsViewRummy51::Instance();
    if (!table || !table->OverMeldArea(event))
        return false;
    if (step.Is(TableStates::AddMeld))
        return true;
    const std::string id = table->GetCurrentMeldOver(event);
    const auto meld = id.empty() ? nullptr : Rummy51MeldManager::Instance()->GetMeldViewByMeldId(id);
    if (!meld)
        return false;
    if (step.Is(TableStates::Switch))
        return meld->jokerHighlight->IsOn() && OverRect(event, meld->jokerHighlight->Object());
    const auto isPointed = [&](const auto& card) { return step.pointedCards.Contains(card->cardModel); };
    // Tests the cards of the meld and not those of the step. If the step points at five, six,
    // seven and eight, a meld of five, six and seven qualifies although the eight is still in the
    // hand.
    return step.Is(TableStates::AddCard) && std::ranges::all_of(meld->Cards(), isPointed);
}

TutorialOverlay::Pointer TutorialOverlay::OnPointedCard(const Pointer& event) const
{
    const auto card = m_tutorialController->GetPointedCard(event->position);
    if (!card || !TableViews::Animation()->OverHandArea(event))
        return nullptr;
    // Works on a copy, so the original event keeps its own hit. The overlay receives the input in
    // place of the hand, so the card has to be named as the target here.
    const auto onCard = std::make_shared<ui::PointerEvent>(*event);
    onCard->hit = card->Object();
    return onCard;
}

void TutorialOverlay::PressSortButton()
{
    ObjectAt(Spot::Sort)->GetBelow<SortButtonView>(true)->OnOptimalClick();
}

void TutorialOverlay::OnPointerDown(const Pointer& event)
{
    const TutorialStep* step = CurrentStep();
    if (!step)
        return;
    const auto table = TableViews::Animation();
    table->ForgetGesture();
    if (step->Is(TableStates::Delay)) {
        m_tutorialController->TapToSkip();
    } else if (step->Is(TableStates::Sort) && OverRect(event, ObjectAt(Spot::Sort))) {
        // Detection is off while the sort step waits. It must be on again before the press,
        // because the report of a sorted hand is what completes the step.
        table->handView->AllowMeldDetection(true);
        PressSortButton();
    } else if (step->Is(TableStates::PassKnock) && OverRect(event, ObjectAt(Spot::PassKnock))) {
        // Lifted before the press, as the knock may end the lesson and the overlay with it.
        LiftMask();
        table->PressKnockFromTutorial(ObjectAt(Spot::PassKnock));
    } else if (IsOverSource(*step, event) || IsOverMeldTarget(*step, event)) {
        table->HandlePress(event);
    } else if (const Pointer onCard = OnPointedCard(event)) {
        table->HandlePress(onCard);
        // Holding a card stays possible only where a step selects several cards at once; at other
        // steps it is switched off after the press.
        const bool selectsByHolding = step->Is(TableStates::Select) && !step->selectOneByOne;
        if (const auto rummy51 = TableAnimationsViewRummy51::Instance(); rummy51 && !selectsByHolding)
            rummy51->SetTapAndHoldOff();
    }
}

void TutorialOverlay::OnPointerUp(const Pointer& event)
{
    const TutorialStep* step = CurrentStep();
    if (!step || !step->canClick || event->dragging)
        return;
    const auto table = TableViews::Animation();
    // Held in a local, because the release may end the lesson and this overlay with it. Below, it
    // is tested again before the overlay is touched.
    const Ref<TutorialController> controller = m_tutorialController;
    const int index = controller->tutorialTable.GetCurrentStep();
    // A second tap on a card discards it, which only a Discard step may allow.
    const auto release = std::make_shared<ui::PointerEvent>(*event);
    if (!step->Is(TableStates::Discard))
        release->clickCount = 1;
    // A tap on a card of the hand is a move only at these steps. Elsewhere it just ends the hold
    // that the press began.
    const bool takesCardTap = step->Is(TableStates::Discard) || step->selectOneByOne;
    if (IsOverSource(*step, event) || IsOverMeldTarget(*step, event) ||
        (takesCardTap && OnPointedCard(event)))
        table->HandleRelease(release);
    else if (const auto rummy51 = TableAnimationsViewRummy51::Instance())
        rummy51->SetTapAndHoldOff();
    // The move may have ended the tutorial, or begun the next step.
    if (controller && controller->tutorialTable.GetCurrentStep() == index && table->cardInTransit)
        LiftMask();
}

bool TutorialOverlay::WantsDrag(const ui::PointerEvent& event) const
{
    // A quick drag has left its card by now, so it is judged by its press.
    const auto press = std::make_shared<ui::PointerEvent>(event);
    press->position = event.pressPosition;
    const TutorialStep* step = CurrentStep();
    if (!step || !step->canDrag || !TableViews::Animation()->WantsDrag(event))
        return false;
    // The stock and the pile depend on where the step takes its card from. A card of the hand may
    // be dragged only to discard it or to arrange the hand.
    return IsOverSource(*step, press) ||
           ((step->Is(TableStates::Discard) || step->canArrangeHand) && OnPointedCard(press));
}

void TutorialOverlay::OnBeginDrag(const Pointer& event)
{
    TableViews::Animation()->HandleDragStart(event);
}

void TutorialOverlay::OnDrag(const Pointer& event)
{
    if (!CurrentStep())
        return;
    const auto table = TableViews::Animation();
    table->HandleDrag(event);
    // Drag events keep coming, so the test of the mask lets the first one with a card lift it and
    // spares the later ones.
    if (table->draggedCard && m_currentMask != Visibility::All)
        LiftMask();
}

void TutorialOverlay::OnEndDrag(const Pointer& event)
{
    const TutorialStep* step = CurrentStep();
    if (!step || !step->canDrag)
        return;
    const auto table = TableViews::Animation();
    // Wherever the card is let go, the player has shown the will to discard it.
    if (const auto card = table->draggedCard; card && step->Is(TableStates::Discard)) {
        // The card is kept in a local, because ending the drag may clear draggedCard before the
        // throw needs it.
        table->StopActiveDragging(false);
        table->CancelAllDragging();
        table->ThrowCardFromAnywhere(card, false);
    } else {
        // A drag that was interrupted gives the card back. A popup has done so already.
        const bool isCardBack = !event->hit || !table->draggedCard;
        // Has to precede the end of the drag, so that letting go over the pile does not discard at
        // a step that asks for something else.
        table->BlockDiscard();
        table->HandleDragEnd(event);
        // The drag lifted the mask and the hint, so the step is executed again to bring them back.
        if (isCardBack)
            m_tutorialController->RefreshState();
    }
    table->ForgetGesture();
}

}
