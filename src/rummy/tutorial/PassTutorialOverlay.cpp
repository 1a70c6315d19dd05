#include "rummy/tutorial/PassTutorialOverlay.h"

#include "cardGames/popups/OverlaysManager.h"
#include "common/services/BackgroundController.h"
#include "rummy/match/MatchServices.h"
#include "rummy/table/TableViews.h"
#include "rummy/tutorial/TutorialOverlay.h"
#include "rummy/tutorial/TutorialScripts.h"

namespace rummy {

REGISTER_COMPONENT(PassTutorialOverlay, m_fadeTime, m_spotlight, m_popup)

void PassTutorialOverlay::Present()
{
    if (const auto open = OverlaysManager::Instance()->GetActiveOverlay<PassTutorialOverlay>())
        return open->AnimateMaskIn();
    const bool isNew = Game().experimentFTUE >= firstNewTutorialGroup;
    ShowTutorialOverlay(isNew ? FTUEType::PassNew : FTUEType::Pass, GameType::Gin);
}

// --- coming and going

void PassTutorialOverlay::Show(OverlaysManager* manager, OverlayClosedDelegate closed)
{
    OverlayBase::Show(manager, std::move(closed));
    const auto background = BackgroundController::Instance();
    background->OnGoingToBackground.Add(this, &PassTutorialOverlay::HideOnGoingToBackground);
    background->OnBackFromBackground.Add(this, [this] { m_isInBackground = false; });
    m_spotlight->Focus({Spot::PassKnock, Spot::Pile});
    AnimateMaskIn();
}

void PassTutorialOverlay::AnimateMaskIn()
{
    if (std::exchange(m_isShown, true))
        return;
    motion::Scale(m_popup, 1, 2 * m_fadeTime).From(0).Ease(motion::Ease::OutBack);
    motion::Fade(this, 1, m_fadeTime).From(0);
}

void PassTutorialOverlay::HideOnGoingToBackground()
{
    m_isInBackground = true;
    m_isShown = false;
    Get<ui::CanvasGroup>()->SetAlpha(0);
}

motion::TweenPlan PassTutorialOverlay::FadeOut()
{
    motion::Scale(m_popup, 0, m_fadeTime);
    return motion::Fade(this, 0, m_fadeTime);
}

void PassTutorialOverlay::Close()
{
    m_isClosing = true;
    m_isShown = false;
    FadeOut().Then(this, [this] { OverlayBase::Close(); });
}

// The decision is also over when the server has passed for the player, or the match has ended.
void PassTutorialOverlay::OnFrame()
{
    if (m_isClosing || !m_manager)
        return;
    const auto table = TableViews::Animation() ? Models().GetTable() : nullptr;
    const bool isReconnecting = Game().IsInReconnect();
    if (!table || (table->State() != RummyGameState::PlayerPass && !isReconnecting))
        HideThis();
    else if (!isReconnecting && !m_isInBackground)
        AnimateMaskIn(); // again, when the table has been rebuilt after a stay in the background
}

// --- filtering the input

void PassTutorialOverlay::OnPointerDown(const Pointer& event)
{
    const auto table = TableViews::Animation();
    if (!m_isShown || !table)
        return;
    table->ForgetGesture();
    if (OverRect(event, ObjectAt(Spot::PassKnock)))
        table->PressKnockFromTutorial(ObjectAt(Spot::PassKnock));
    else if (table->OverPileArea(event))
        table->HandlePress(event);
}

void PassTutorialOverlay::OnPointerUp(const Pointer& event)
{
    if (const auto table = TableViews::Animation(); m_isShown && table && table->OverPileArea(event))
        table->HandleRelease(event);
}

// Only a press on the pile has reached the table, so no other drag can begin there.
bool PassTutorialOverlay::WantsDrag(const ui::PointerEvent& event) const
{
    const auto table = TableViews::Animation();
    return m_isShown && table && table->WantsDrag(event);
}

void PassTutorialOverlay::OnBeginDrag(const Pointer& event)
{
    TableViews::Animation()->HandleDragStart(event);
    FadeOut(); // It lies above the dragged card.
}

void PassTutorialOverlay::OnDrag(const Pointer& event)
{
    if (const auto table = TableViews::Animation())
        table->HandleDrag(event);
}

void PassTutorialOverlay::OnEndDrag(const Pointer& event)
{
    if (const auto table = TableViews::Animation()) {
        table->HandleDragEnd(event);
        table->ForgetGesture();
    }
    HideThis(); // also if the card has gone back to the pile
}

}
