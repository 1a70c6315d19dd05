/*
 * Moves the lobby from room to room and tells listeners which neighbours exist. InitSwipe has to
 * supply the rooms first. An arrow goes through OnSideArrowsClick and ShiftTo to Enter, which
 * makes the new room current. A touch goes from OnTouched to TrackFinger, which notes each frame
 * where the finger rests, and then to OnDrag, which turns a long and quick enough movement into an
 * arrow click. The shared m_gesture exists only while a touch may still become a swipe.
 */
#include "rummy/lobby/rooms/StepSwipe.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/popups/OverlaysManager.h"
#include "common/popups/PopupManager.h"
#include "common/services/LocalDataController.h"
#include "engine/scene/Screen.h"
#include "engine/ui/Input.h"
#include "engine/ui/PageDots.h"
#include "rummy/lobby/rooms/PageView.h"
#include "rummy/lobby/rooms/WorldView.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/services/RummySoundsController.h"

namespace rummy {

REGISTER_COMPONENT(StepSwipe, m_indicationPoints, OnSideArrowsClick)

namespace {

constexpr double defaultMinSwipeDist = 15;
constexpr double maxSwipeTime = 0.5;
constexpr float screenPadding = 100; // No gesture starts this close to the top or the bottom.
constexpr float restingMotion = 0.1F;
constexpr double restingTime = 0.1; // Between two reports of a moving finger, several frames may pass.

double MinSwipeDistance()
{
    return LocalDataController::Instance()->GetDouble("LobbyMinSwipeDistance", defaultMinSwipeDist);
}

float Distance(Vector2 from, Vector2 to)
{
    return std::hypot(to.x - from.x, to.y - from.y);
}

}

// --- Moving between rooms

void StepSwipe::InitSwipe(std::vector<Ref<WorldView>> worlds, int firstWorld)
{
    m_worlds = std::move(worlds);
    m_indicationPoints->SetCount(int(m_worlds.size()));
    if (m_worlds.empty())
        OnReachLimit.Raise(false, false);
    else
        Enter(firstWorld, "EntranceRight");
}

// Ignored while busy and at either end: in room 0 a click to the left gives -1 and nothing moves.
void StepSwipe::OnSideArrowsClick(bool left)
{
    ReportActivity("SideArrowsPressed");
    const int next = m_currentWorld + (left ? -1 : 1);
    if (IsBusy() || next < 0 || next >= int(m_worlds.size()))
        return;
    RummySoundsController::Instance()->playSwish();
    ShiftTo(next);
}

// Does not ask IsBusy, so a direct caller can cut into a running entrance. Only this path records
// worldIndexForLastMatch; the first room from InitSwipe does not.
void StepSwipe::ShiftTo(int world)
{
    if (m_worlds.empty() || world == m_currentWorld)
        return;
    const bool left = world < m_currentWorld;
    m_worlds[m_currentWorld]->Get<motion::Animator>()->SetTrigger(left ? "ExitLeft" : "ExitRight");
    Enter(world, left ? "EntranceRight" : "EntranceLeft");
    RummyModelManager::Instance()->worldIndexForLastMatch = m_worlds[world]->GetWorld()->index;
}

// Throws for a position outside the rooms. m_currentWorld must be set before OnReachLimit is
// raised, because RoomScenery reads it in its handler. With three rooms, position 0 raises (false,
// true) and position 2 raises (true, false).
void StepSwipe::Enter(int world, const std::string& entrance)
{
    const auto animator = m_worlds.at(world)->Get<motion::Animator>();
    animator->SetTrigger(entrance);
    m_currentWorld = world;
    m_worldSwitch = WaitForEntrance(animator);
    m_indicationPoints->SetSilently(world);
    OnReachLimit.Raise(world > 0, world + 1 < int(m_worlds.size()));
}

Routine StepSwipe::WaitForEntrance(Ref<motion::Animator> animator)
{
    // Without this pause, Time() could still belong to the previous state and end the wait too
    // early.
    co_await Seconds(0.2); // The animator takes up the trigger meanwhile.
    // The animator is checked again each frame, since the room may be destroyed during the wait.
    while (animator && animator->Time() < 1)
        co_await NextFrame();
}

bool StepSwipe::IsBusy() const
{
    return m_worldSwitch.IsRunning() || PageView::InTransitionAnimation() ||
           PopupManager::Instance()->IsPopupShown() || OverlaysManager::Instance()->IsOverlayShown();
}

// --- Gestures

void StepSwipe::OnTouched(const ui::PointerEventPointer& event)
{
    // Cleared before the check below, so that a press near the edge also drops an older gesture.
    // On a screen 1000 high, presses from 100 to 900 count.
    m_gesture.reset();
    const Vector2 start = event->position;
    if (start.y < screenPadding || start.y > engine::Screen::Size().y - screenPadding)
        return;
    // The press counts as the first rest, so a flick without any pause is measured from there.
    m_gesture = Gesture{start, Clock::Now(), start, Clock::Now()};
    m_tracking = TrackFinger();
}

// Moves the start of the swipe along while the finger stands still. If it is held for 2 seconds
// and then flicked, time and length count from the end of the hold, not from the press. Only
// sideways motion is compared, so a purely vertical one passes for rest. Lifting the finger drops
// the gesture.
Routine StepSwipe::TrackFinger()
{
    while (m_gesture && ui::Input::Instance()->TouchCount() > 0) {
        const Vector2 finger = ui::Input::Instance()->FirstTouch();
        if (std::abs(finger.x - m_gesture->latest.x) >= restingMotion) {
            m_gesture->latest = finger;
            m_gesture->moveTime = Clock::Now();
        } else if (Clock::Now() - m_gesture->moveTime > restingTime) {
            m_gesture->lastRest = finger;
            m_gesture->restTime = Clock::Now();
        }
        co_await NextFrame();
    }
    m_gesture.reset();
}

void StepSwipe::OnDrag(const ui::PointerEventPointer& event)
{
    // A drag begins before it is long enough for a swipe, so the first event cannot decide.
    const Vector2 end = event->position;
    if (!m_gesture || Distance(m_gesture->lastRest, end) <= MinSwipeDistance())
        return;
    // Taking the gesture out lets one touch move at most one room. This comes before the busy
    // check, so a swipe made during a transition is used up and not carried out later.
    const Gesture gesture = *std::exchange(m_gesture, std::nullopt);
    if (IsBusy())
        return;
    ReportActivity("LobbySwipe");
    const int before = m_currentWorld;
    // Ending to the right of the press passes true and brings in the room on the left. A swipe of
    // half a second or more moves nothing.
    if (Clock::Now() - gesture.restTime < maxSwipeTime)
        OnSideArrowsClick(end.x > event->pressPosition.x);
    if (m_currentWorld != before)
        RummySoundsController::Instance()->playSwish(); // once more than for an arrow
}

}
