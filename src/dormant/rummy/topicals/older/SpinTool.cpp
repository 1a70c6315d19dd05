/*
 * Turns a wheel to a place that is settled before it moves. Init stores the chest and the
 * callback, frees the button and starts a wait of 15 seconds. A click or the end of that wait
 * calls OnClick, and m_isSpinAvailable lets just the first of them start Spin, which calls the
 * callback last.
 */
#include "dormant/rummy/topicals/older/SpinTool.h"

#include "dormant/rummy/services/OtherSounds.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"

namespace rummy {

REGISTER_COMPONENT(SpinTool, m_innerWheel, m_spinButton, OnClick)

namespace {

constexpr double patience = 15;
constexpr double spinTime = 3.2;
constexpr double lookTime = 1.2; // at the chest that has opened
constexpr int places = 5;
constexpr int wholeTurns = 4;

}

void SpinTool::Init(int lootBoxId, std::function<void()> onSpinDone)
{
    m_lootBoxId = lootBoxId;
    m_onSpinDone = std::move(onSpinDone);
    m_isSpinAvailable = true;
    m_innerWheel->SetRotation({});
    m_spinButton->SetInteractable(true);
    m_start = StartByItself();
}

int SpinTool::ResultAdjuster(int lootBoxId)
{
    // Indexed by the chest's id; ids outside 0 to 5 fall back to place 0.
    constexpr int placeOf[] = {0, 0, 2, 1, 4, 3};
    return lootBoxId >= 0 && lootBoxId <= places ? placeOf[lootBoxId] : 0;
}

Routine SpinTool::StartByItself()
{
    co_await Seconds(patience);
    OnClick();
}

void SpinTool::OnClick()
{
    if (!std::exchange(m_isSpinAvailable, false))
        return;
    m_spinButton->SetInteractable(false);
    m_spin = Spin();
}

Routine SpinTool::Spin()
{
    const int place = ResultAdjuster(m_lootBoxId);
    OtherSounds::playTopicalWheelStart();
    OtherSounds::PlayTopicalWheelLoop(true);
    // Chest 3 has place 1, so the wheel ends at 1440 + 72 = 1512 degrees, and the object "Index 2"
    // is animated, as those names count from 1.
    motion::Count(this, 0, 360.0 * wholeTurns + 360.0 / places * place, spinTime, [this](double degrees) {
        m_innerWheel->SetRotation({0, 0, float(degrees)});
    }).Ease(motion::Ease::OutCubic);
    co_await Seconds(spinTime);
    OtherSounds::StopTopicalWheelLoop();
    OtherSounds::playTopicalWheelStop();
    m_innerWheel->Find(Format("Index {0}", place + 1))->Get<motion::Animator>()->SetTrigger("SpinEnd");
    OtherSounds::playTopicalWheelPrize();
    co_await Seconds(lookTime);
    m_onSpinDone();
}

}
