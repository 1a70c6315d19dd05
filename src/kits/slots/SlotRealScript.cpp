/*
 * Turns one reel and brings its result to a stop. StartSlotMove runs MoveSlots, which winds up,
 * accelerates and then scrolls the fillers until someone stops it. StopSlots replaces that motion
 * with StoppingSlots, which settles the answer strip and then calls StopSlots on the next reel, or
 * SlotStopped on the machine after the last one. SetSlotsAnswer has to come before StopSlots,
 * because the answer strip is filled from m_answer at that moment. A single routine, m_motion,
 * moves the strips at a time.
 */
#include "kits/slots/SlotRealScript.h"

#include "engine/data/Random.h"
#include "engine/sound/AudioSource.h"
#include "kits/slots/SlotGameManager.h"
#include "kits/slots/SlotItemScript.h"

namespace kits {

using engine::data::Random;

REGISTER_COMPONENT(SlotRealScript, m_allReels, m_answerReel, m_nextSlot, m_myIndex)

namespace {

constexpr float frameTime = float(Clock::step);

constexpr size_t itemsOfFiller = 6;
constexpr float firstItem = -100; // from the strip's upper edge
constexpr float stepOfThreeReels = -270;
constexpr float stepOfFiveReels = -198;

constexpr int windUpFrames = 12;
constexpr float windUp = -1000; // units per second squared, as the next one
constexpr float acceleration = 18'000;
constexpr float fullSpeed = 5000;
constexpr float settlingSpeed = 750;

constexpr float hidden = 800; // positions of the answer strip
constexpr float stopOfFiveReels = -102;
constexpr float stopOnSymbol = -30;
constexpr float stopBetweenSymbols = -170;
constexpr float swing = 50; // it comes from above and sinks this far below its stop
constexpr float lowestFiller = -1200;
constexpr float fillerAtRest = -55;

float HeightOf(const Ref<SceneObject>& strip)
{
    return strip->AnchoredPosition().y;
}

void SetHeight(const Ref<SceneObject>& strip, float height)
{
    strip->SetAnchoredPosition({strip->AnchoredPosition().x, height});
}

void Clear(const Ref<SceneObject>& strip)
{
    for (const auto& item : strip->Children())
        item->Destroy();
}

}

Ref<SlotGameManager> SlotRealScript::Machine() const
{
    return Object()->GetAbove<SlotGameManager>();
}

bool SlotRealScript::HasThreeReels() const
{
    return Machine()->gameEnum == GameEnum::Slots3;
}

// --- symbols

void SlotRealScript::PutOnStrip(const Ref<SceneObject>& strip, const std::vector<std::string>& symbols)
{
    Clear(strip);
    const float step = HasThreeReels() ? stepOfThreeReels : stepOfFiveReels;
    for (size_t i = 0; i < symbols.size(); ++i) {
        const auto item = Machine()->ItemTemplate()->Make<SlotItemScript>(strip);
        // Items hang downwards from the strip's upper edge: with three reels they stand at -100,
        // -370 and -640.
        item->Object()->SetAnchoredPosition({0, firstItem + float(i) * step});
        item->SetSlotItemImage(symbols[i]);
    }
}

void SlotRealScript::MakeItems()
{
    for (const auto& strip : m_allReels) {
        std::vector<std::string> symbols = Machine()->allImagesName;
        Random::Shared().Shuffle(symbols);
        // A filler shows at most six different symbols; a machine with fewer names gets a shorter
        // set, not repeated ones.
        symbols.resize(std::min(symbols.size(), itemsOfFiller));
        PutOnStrip(strip, symbols);
    }
}

// The first and the last name never stand beside a result.
std::string SlotRealScript::AnySymbol() const
{
    const auto& names = Machine()->allImagesName;
    return names.at(size_t(Random::Shared().Next(1, int(names.size()) - 1)));
}

void SlotRealScript::SetSlotsAnswer(const SlotStructureClass::RealValueClass& valueClass)
{
    const std::vector<std::string>& symbols = valueClass.reelValues;
    // A real symbol in the middle means a stop on it, with random neighbours. Otherwise the top
    // and bottom symbols become items 0 and 1, and the strip stops at -170 instead of -30. These
    // 140 units are about half the step of 270, so the two symbols stand on either side of the
    // middle line.
    m_isAMiddleStop = HasThreeReels() && symbols[1] != SlotGameManager::noSymbol;
    if (m_isAMiddleStop)
        m_answer = {AnySymbol(), symbols[1], AnySymbol()};
    else if (HasThreeReels())
        m_answer = {symbols[0], symbols[2], AnySymbol()};
    else
        m_answer = symbols;
}

void SlotRealScript::ShowWinItemAnimation(int lineNumber, int itemIndex)
{
    // Lines 1 and 2 of three reels run between the middle stops, and 3 and 4 cross the middle reel only.
    const bool isMiddleReel = m_myIndex == 1;
    const bool isOnLine = !HasThreeReels() || (lineNumber == 0 && m_isAMiddleStop) ||
                          ((lineNumber == 1 || lineNumber == 2) && !m_isAMiddleStop) ||
                          ((lineNumber == 3 || lineNumber == 4) && m_isAMiddleStop == isMiddleReel);
    if (const auto item = isOnLine ? m_answerReel->Child(itemIndex) : nullptr)
        item->Get<SlotItemScript>()->PlayWinAnimation();
}

// --- motion

void SlotRealScript::StackAbove(const Ref<SceneObject>& strip)
{
    // Positions are those of the strips' centres, so half of both heights lies between neighbours.
    // A strip of 800 and a filler of 1600 are 1200 apart.
    SetHeight(m_allReels[0], HeightOf(strip) + (strip->Height() + m_allReels[0]->Height()) / 2);
    SetHeight(m_allReels[1], HeightOf(m_allReels[0]) + m_allReels[0]->Height());
}

void SlotRealScript::Move(bool withAnswer)
{
    // The speed counts downwards, so the negative speed of the wind-up lifts the strips.
    const float way = m_moveSpeed * frameTime;
    for (const auto& strip : m_allReels)
        SetHeight(strip, HeightOf(strip) - way);
    if (withAnswer)
        SetHeight(m_answerReel, HeightOf(m_answerReel) - way);
}

void SlotRealScript::OnFrame()
{
    if (!m_isReelMoving)
        return;
    // A filler that has sunk below the limit goes on top of the other one. The index 1 - i
    // requires exactly two fillers, and both must be as high as the first.
    for (size_t i = 0; i < m_allReels.size(); ++i)
        if (HeightOf(m_allReels[i]) < lowestFiller)
            SetHeight(m_allReels[i], HeightOf(m_allReels[1 - i]) + m_allReels[0]->Height());
}

void SlotRealScript::StartSlotMove()
{
    if (!Machine()->isSpinning)
        return;
    // After an earlier result the answer strip is still in the window, so the fillers queue above
    // it and all three move off together. On the first spin the fillers themselves are in the
    // window.
    if (m_notFirstSpin)
        StackAbove(m_answerReel);
    m_isReelMoving = true;
    m_moveSpeed = 0;
    m_motion = MoveSlots();
}

Routine SlotRealScript::MoveSlots()
{
    // With a step of 1/60 second, the wind-up ends at -200 units per second, and the next loop
    // passes 5000 after 18 frames of 300 each.
    for (int frame = 0; frame < windUpFrames; ++frame) {
        m_moveSpeed += windUp * frameTime;
        Move(m_notFirstSpin);
        co_await NextFrame();
    }
    while (m_moveSpeed < fullSpeed) {
        m_moveSpeed += acceleration * frameTime;
        Move(m_notFirstSpin);
        co_await NextFrame();
    }
    // From here the fillers scroll alone, so the old symbols are destroyed and their strip is
    // parked until the next stop.
    if (m_notFirstSpin) {
        SetHeight(m_answerReel, hidden);
        Clear(m_answerReel);
        m_moveSpeed = fullSpeed;
    }
    // Only the last reel reports full speed, so the machine hears once per spin that the reels may
    // stop.
    if (!m_nextSlot)
        Machine()->StopSlots();
    // This never ends by itself; StopSlots or StopRealError has to stop the routine.
    for (;;) {
        Move(false);
        co_await NextFrame();
    }
}

void SlotRealScript::StopSlots()
{
    // The scrolling must end first, or it would go on pulling down the fillers that StoppingSlots
    // places.
    m_motion.Stop();
    PutOnStrip(m_answerReel, m_answer);
    m_motion = StoppingSlots();
}

Routine SlotRealScript::StoppingSlots()
{
    const float stop = !HasThreeReels()  ? stopOfFiveReels
                       : m_isAMiddleStop ? stopOnSymbol
                                         : stopBetweenSymbols;
    const float way = settlingSpeed * frameTime;
    const auto moveTo = [this](float height) {
        SetHeight(m_answerReel, height);
        StackAbove(m_answerReel);
    };
    // The strip jumps to just below its stop, sinks as far again and rises back. For a stop at -30
    // it starts at -80, turns at about -130 and ends at -30; the minimum keeps the last step from
    // overshooting. The fillers are stacked anew at each step, so no gap opens above the result.
    moveTo(stop - swing);
    while (HeightOf(m_answerReel) > stop - 2 * swing) {
        moveTo(HeightOf(m_answerReel) - way);
        co_await NextFrame();
    }
    while (HeightOf(m_answerReel) < stop) {
        moveTo(std::min(stop, HeightOf(m_answerReel) + way));
        co_await NextFrame();
    }
    m_notFirstSpin = true;
    m_moveSpeed = 0;

    const auto sound = Get<engine::sound::AudioSource>();
    sound->SetClip(Machine()->spinEndSound);
    sound->Play();
    if (!m_nextSlot)
        Machine()->PlayRunSound(false);
    // The last reel waits as well, so SlotStopped comes this long after its sound has started.
    co_await Seconds(Machine()->defaultWaitTime);
    if (m_nextSlot)
        m_nextSlot->StopSlots();
    else
        Machine()->SlotStopped();
}

void SlotRealScript::StopRealError()
{
    // Stopping the motion also breaks the chain: neither the next reel nor SlotStopped is called,
    // so the caller has to reset each reel itself.
    m_motion.Stop();
    m_moveSpeed = 0;
    m_notFirstSpin = false; // the answer strip is away, as before the first spin
    SetHeight(m_allReels[0], fillerAtRest);
    SetHeight(m_allReels[1], fillerAtRest + m_allReels[0]->Height());
    SetHeight(m_answerReel, hidden);
    Clear(m_answerReel);
}

void SlotRealScript::SetVolume(float volume)
{
    Get<engine::sound::AudioSource>()->SetVolume(volume);
}

}
