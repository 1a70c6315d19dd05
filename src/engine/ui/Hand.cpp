/*
 * Judges from the place and time of presses whether one was meant for the object that would
 * receive it. Find and Renew record what lies under the pointer and since when. Press asks Means
 * first, because that compares with the previous press, and then stores place and time whatever
 * the answer, but the thing and the rhythm only for a press that was meant.
 */
#include "engine/ui/Hand.h"

#include "engine/core/Clock.h"
#include "engine/scene/Members.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ElementList.h"
#include "engine/ui/Receivers.h"

#include <algorithm>

namespace engine::ui {

REGISTER_COMPONENT(SpendsAtOnce, m_readingTime)
REGISTER_COMPONENT(Toggles)

namespace {

constexpr double reaction = 0.25; // the least time in which anybody can see a thing and click on it
constexpr double pause = 0.5;
constexpr double slowDoubleClick = 0.9;
constexpr double longestPause = 1.2;
constexpr double pauseInRhythm = 1.5; // as a multiple of the time between two clicks
constexpr double patience = 4;        // Whoever clicks for longer means what is there.
constexpr float spread = 50;          // of clicks in one place, in canvas units

}

Hand::Thing::Thing(Ref<SceneObject> object)
{
    // The path runs up to and including the canvas: "Ok" in "Box" on the canvas "Shop" gives
    // Ok/Box/Shop/.
    for (; object && !canvas; object = object->Parent()) {
        path += object->Name() + "/";
        if (object->Get<Canvas>())
            canvas = object;
    }
}

bool Hand::Means(const Ref<SceneObject>& receiver, Vector2 place, double time, double screenSince) const
{
    if (!receiver)
        return true;
    if (time - screenSince < reaction)
        return false;
    const Thing thing(receiver);
    const bool isHere = (place - m_place).Length() < spread;
    const bool isSecondClick = isHere && time - m_meantAt < slowDoubleClick;
    const bool isOfOther = isSecondClick && thing != m_clicked; // that has been pressed there
    const auto price = receiver->Get<SpendsAtOnce>();
    const bool needsPause = price && price->HasToBeRead() && isHere;
    if (price && (!price->IsRead(time) || isOfOther || (needsPause && !HasPaused(time))))
        return false;
    // m_meantAt stays at the last press that was meant: of clicks on a toggle at 0, 0.3 and 1.0
    // seconds, the second is refused and the third passes, being 1.0 after the first.
    if (isHere && thing == m_clicked)
        return !isSecondClick || !receiver->Get<Toggles>();
    const double canvasSince = thing.canvas ? thing.canvas->Get<Canvas>()->InReachSince() : always;
    if (time - std::max(canvasSince, thing == m_under ? m_underSince : always) < reaction)
        return false;
    if (thing == m_under && time - m_foundAt >= patience)
        return true;
    // What was pressed last may lie where it was: then the hand has moved on to a neighbour.
    if (!isHere || (place != m_place && Thing(PressReceiverOf(TopmostAt(m_place))) == m_pressed))
        return true;
    // This canvas has been in reach since before the last press, which went to another one, so it
    // may have lain behind a popup that has closed.
    const bool isUncovered = m_pressed && m_pressed->canvas != thing.canvas && canvasSince < m_time;
    return HasPaused(time) && !(isUncovered && isSecondClick);
}

bool Hand::HasPaused(double time) const
{
    // Clicks 0.4 seconds apart ask for a pause of 0.6; at 0.2 the lower limit of 0.5 holds, at 1.0
    // the upper one of 1.2.
    return time - m_time >= std::clamp(pauseInRhythm * m_rhythm, pause, longestPause);
}

bool Hand::Press(const Ref<SceneObject>& receiver, Vector2 place, double time, double screenSince)
{
    const bool isMeant = Means(receiver, place, time, screenSince);
    if (isMeant) {
        const Thing thing(receiver);
        const double sinceLast = time - m_time;
        const bool isRepeated = (place - m_place).Length() < spread && thing == m_pressed;
        m_rhythm = isRepeated && sinceLast < longestPause ? sinceLast : 0;
        m_pressed = thing;
        m_meantAt = time;
        if (receiver)
            m_clicked = thing;
    }
    m_place = place;
    m_time = time;
    return isMeant;
}

void Hand::Find(const Ref<SceneObject>& receiver, double since)
{
    // A copy of the same thing keeps the old times, so rebuilding a list doesn't start the waits
    // again.
    if (const Thing thing(receiver); thing != m_under) {
        m_under = thing;
        m_underSince = since;
        m_foundAt = Clock::RealNow();
    }
}

void Hand::Renew(double time)
{
    m_clicked.reset();
    m_pressed.reset();
    m_underSince = m_foundAt = time;
}

void SpendsAtOnce::OnEnabled()
{
    m_inSightSince = Clock::RealNow();
}

bool SpendsAtOnce::IsRead(double time) const
{
    return time - m_inSightSince >= m_readingTime - Clock::slack;
}

Ref<SceneObject> PressReceiverOf(const Ref<SceneObject>& hit)
{
    // A press receiver further up wins over a nearer click receiver.
    const auto receiver = NearestWith<PressReceiver>(hit);
    return receiver ? receiver : NearestWith<ClickReceiver>(hit);
}

}
