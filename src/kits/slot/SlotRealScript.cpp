/*
 * Moves one reel through a spin with two filler strips that circulate and an answer strip that
 * carries the result. StartSlotMove winds the reel up, accelerates it and keeps it running until
 * StopSlots replaces that routine with the settling one. SetSlotsAnswer has to come before
 * StopSlots, which builds the answer strip from the stored names. The reels form a chain through
 * NextSlot: a stopped reel stops its successor, and the one without a successor reports to the
 * machine. NotFirstSpin tells the routines whether the answer strip is in view.
 */
#include "kits/slot/SlotRealScript.h"

#include "engine/data/Random.h"
#include "engine/sound/AudioSource.h"
#include "kits/slot/SlotGameManager.h"
#include "kits/slot/SlotItemScript.h"

namespace kits {

using engine::data::Random;

REGISTER_COMPONENT(SlotRealScript, AllReels, AnswerReel, NextSlot, MyIndex)

namespace {

// The motion advances by the clock's fixed step in each frame, so speeds become distances through
// this constant and not through a measured time.
constexpr float frameTime = float(Clock::Step);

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
    return Machine()->gameEnum == GameEnum::Slots_3;
}

// --- symbols

void SlotRealScript::PutOnStrip(const Ref<SceneObject>& strip, const std::vector<std::string>& symbols)
{
    // The strip is emptied first, so that old symbols don't lie under the new ones. Three symbols
    // then stand at -100, -370 and -640 with three reels, and at -100, -298 and -496 with five.
    Clear(strip);
    const float step = HasThreeReels() ? stepOfThreeReels : stepOfFiveReels;
    for (size_t i = 0; i < symbols.size(); ++i) {
        const auto item = Machine()->ItemTemplate()->Make<SlotItemScript>(strip);
        item->Object()->SetAnchoredPosition({0, firstItem + float(i) * step});
        item->SetSlotItemImage(symbols[i]);
    }
}

void SlotRealScript::MakeItems()
{
    for (const auto& strip : AllReels) {
        std::vector<std::string> symbols = Machine()->AllImagesName;
        Random::Shared().Shuffle(symbols);
        // The minimum keeps resize from padding the list with empty names when the machine has
        // fewer than six.
        symbols.resize(std::min(symbols.size(), itemsOfFiller));
        PutOnStrip(strip, symbols);
    }
}

// The first and the last name never stand beside a result.
std::string SlotRealScript::AnySymbol() const
{
    // The range has to contain an index, so the machine needs at least three names.
    const auto& names = Machine()->AllImagesName;
    return names.at(size_t(Random::Shared().Next(1, int(names.size()) - 1)));
}

void SlotRealScript::SetSlotsAnswer(const SlotStructureClass::RealValueClass& ValueClass)
{
    const std::vector<std::string>& symbols = ValueClass.ReelValues;
    // With three reels the result is either a symbol in the middle or a gap there between two
    // symbols. The middle symbol becomes the second item of the strip; around a gap, the outer two
    // values become the first and second items. StoppingSlots picks the matching height from the
    // same flag.
    IsAMiddleStop = HasThreeReels() && symbols[1] != SlotGameManager::noSymbol;
    if (IsAMiddleStop)
        m_answer = {AnySymbol(), symbols[1], AnySymbol()};
    else if (HasThreeReels())
        m_answer = {symbols[0], symbols[2], AnySymbol()};
    else
        m_answer = symbols;
}

void SlotRealScript::ShowWinItemAnimation(int LineNumber, int ItemIndex)
{
    // Lines 1 and 2 of three reels run between the middle stops, and 3 and 4 cross the middle reel only.
    const bool isMiddleReel = MyIndex == 1;
    const bool isOnLine = !HasThreeReels() || (LineNumber == 0 && IsAMiddleStop) ||
                          ((LineNumber == 1 || LineNumber == 2) && !IsAMiddleStop) ||
                          ((LineNumber == 3 || LineNumber == 4) && IsAMiddleStop == isMiddleReel);
    if (const auto item = isOnLine ? AnswerReel->Child(ItemIndex) : nullptr)
        item->Get<SlotItemScript>()->PlayWinAnimation();
}

// --- motion

void SlotRealScript::StackAbove(const Ref<SceneObject>& strip)
{
    // Positions are taken as the strips' centres, hence half of both heights. Above a strip of
    // height 600 at 0, fillers of height 1200 go to 900 and 2100.
    SetHeight(AllReels[0], HeightOf(strip) + (strip->Height() + AllReels[0]->Height()) / 2);
    SetHeight(AllReels[1], HeightOf(AllReels[0]) + AllReels[0]->Height());
}

void SlotRealScript::Move(bool withAnswer)
{
    // A negative speed, as in the wind-up, moves the strips upwards.
    const float way = MoveSpeed * frameTime;
    for (const auto& strip : AllReels)
        SetHeight(strip, HeightOf(strip) - way);
    if (withAnswer)
        SetHeight(AnswerReel, HeightOf(AnswerReel) - way);
}

void SlotRealScript::OnFrame()
{
    if (!IsReelMoving)
        return;
    // This needs exactly two fillers, since 1 - i is the other one. Placing a strip relative to
    // the other, and not at a fixed height, leaves no gap however far it has overshot the limit.
    for (size_t i = 0; i < AllReels.size(); ++i)
        if (HeightOf(AllReels[i]) < lowestFiller)
            SetHeight(AllReels[i], HeightOf(AllReels[1 - i]) + AllReels[0]->Height());
}

void SlotRealScript::StartSlotMove()
{
    if (!Machine()->IsSpinning)
        return;
    // After a spin the old result is still in view, so the fillers are stacked on it and follow it
    // down.
    if (NotFirstSpin)
        StackAbove(AnswerReel);
    IsReelMoving = true;
    MoveSpeed = 0;
    m_motion = MoveSlots();
}

Routine SlotRealScript::MoveSlots()
{
    for (int frame = 0; frame < windUpFrames; ++frame) {
        MoveSpeed += windUp * frameTime;
        Move(NotFirstSpin);
        co_await NextFrame();
    }
    while (MoveSpeed < fullSpeed) {
        MoveSpeed += acceleration * frameTime;
        Move(NotFirstSpin);
        co_await NextFrame();
    }
    // The old result has left with the fillers by now. It is parked and emptied, and from here on
    // the fillers move alone.
    if (NotFirstSpin) {
        SetHeight(AnswerReel, hidden);
        Clear(AnswerReel);
        MoveSpeed = fullSpeed;
    }
    if (!NextSlot)
        Machine()->StopSlots();
    for (;;) {
        Move(false);
        co_await NextFrame();
    }
}

void SlotRealScript::StopSlots()
{
    // The running routine never ends by itself. It has to stop before the settling one starts, or
    // both would move the fillers.
    m_motion.Stop();
    PutOnStrip(AnswerReel, m_answer);
    m_motion = StoppingSlots();
}

Routine SlotRealScript::StoppingSlots()
{
    // The second symbol lies at -370 on its strip, so the stop at -30 brings it to -400. For a
    // gap, the stop at -170 brings the first two symbols to -270 and -540, on either side of that
    // height.
    const float stop = !HasThreeReels() ? stopOfFiveReels : IsAMiddleStop ? stopOnSymbol : stopBetweenSymbols;
    const float way = settlingSpeed * frameTime;
    const auto moveTo = [this](float height) {
        SetHeight(AnswerReel, height);
        StackAbove(AnswerReel);
    };
    moveTo(stop - swing);
    while (HeightOf(AnswerReel) > stop - 2 * swing) {
        moveTo(HeightOf(AnswerReel) - way);
        co_await NextFrame();
    }
    // The minimum makes the last step end exactly on the stop, which also ends the loop.
    while (HeightOf(AnswerReel) < stop) {
        moveTo(std::min(stop, HeightOf(AnswerReel) + way));
        co_await NextFrame();
    }
    NotFirstSpin = true;
    MoveSpeed = 0;

    const auto sound = Get<engine::sound::AudioSource>();
    sound->SetClip(Machine()->SpinEndSound);
    sound->Play();
    if (!NextSlot)
        Machine()->PlayRunSound(false);
    // The time is read anew by each reel, so a change during the spin affects the reels that are
    // still to stop.
    co_await Seconds(Machine()->DefaultWaitTime);
    if (NextSlot)
        NextSlot->StopSlots();
    else
        Machine()->SlotStopped();
}

void SlotRealScript::StopRealError()
{
    m_motion.Stop();
    MoveSpeed = 0;
    NotFirstSpin = false; // the answer strip is away, as before the first spin
    SetHeight(AllReels[0], fillerAtRest);
    SetHeight(AllReels[1], fillerAtRest + AllReels[0]->Height());
    SetHeight(AnswerReel, hidden);
    Clear(AnswerReel);
}

void SlotRealScript::SetVolume(float volume)
{
    Get<engine::sound::AudioSource>()->SetVolume(volume);
}

}
