/*
 * Lays out one player's unmelded cards in a frame, flies them into their slots and keeps the
 * points up to date. Init sizes the frame, puts a shadow in each slot and takes the cards over as
 * children; a coroutine then moves them and reports when they have landed. The points are counted
 * from the children, so a card that is moved elsewhere drops out by itself. When the table folds
 * its cards, everything is destroyed and the frame hidden.
 */
#include "rummy/table/gin/DeadwoodView.h"

#include "engine/ui/Canvas.h"
#include "rummy/rules/CardValue.h"
#include "rummy/services/RummySoundsController.h"
#include "rummy/table/TableView.h"

namespace rummy {

namespace {

constexpr float frameEndMargin = 30;
constexpr double playerCardTime = 0.25;
constexpr double opponentCardTime = 0.3;
constexpr double frameFadeTime = 0.2;

}

REGISTER_COMPONENT(DeadwoodView, m_frame, m_shadows, m_deadwoodText, m_shadowTemplate)

void DeadwoodView::OnCreated()
{
    if (const auto screen = TableView::Instance())
        screen->OnCardsFolded.Add(this, &DeadwoodView::ResetDeadwood);
}

// The points go down as cards leave for the knocker's melds.
void DeadwoodView::OnFrame()
{
    // The exchange stores the new version and returns the old one, so the points are counted again
    // only after the children have changed.
    if (std::exchange(m_countedVersion, Object()->ChildrenVersion()) == Object()->ChildrenVersion())
        return;
    CardsList cards;
    for (const auto& card : Cards())
        cards.push_back(card->cardModel);
    m_deadwoodText->SetText(Format(m_deadwoodText->Pattern(), CalcDeadwood(cards, GameType::Gin)));
}

Vector3 DeadwoodView::SlotOf(int index) const
{
    // Slots are measured from the frame's left edge, so the frame must have its size first. The
    // first centre lies (25 + 30 + 168) / 2 = 111.5 from that edge. Three cards need a frame of 25
    // + 3 * 168 + 30 = 559; the last centre is at 447.5, again 111.5 from the right edge.
    const float left = m_frame->LocalPosition().x + m_frame->Rectangle().x;
    const float first = left + (frameWidthMargin + frameEndMargin + spaceBetweenDeadwoodCards) / 2;
    return {first + spaceBetweenDeadwoodCards * float(index), 0, 0};
}

void DeadwoodView::Init(const CardViews& deadwoodGroup, double delay, bool oppoMeld, Action animDone)
{
    const int count = int(deadwoodGroup.size());
    m_frame->SetSize(
        {frameWidthMargin + spaceBetweenDeadwoodCards * float(count) + frameEndMargin, frameHeight});
    if (count == 0)
        return animDone();

    // The shadows stay hidden until the cards have landed, or the faces would show in the slots
    // ahead of the cards.
    m_shadows->SetActive(false);
    for (int i = 0; i < count; ++i) {
        const auto& card = deadwoodGroup[size_t(i)];
        const auto shadow = m_shadowTemplate->Make(m_shadows);
        shadow->SetName(Format("Card_Shadow_{0}", i));
        shadow->SetLocalPosition(SlotOf(i));
        shadow->Get<ui::Image>()->SetSprite(card->GetImage()->Sprite());
        // Motions left from the hand or the melds would pull against the flight to the slot.
        motion::StopAllOf(card->Object());
        card->Object()->SetParent(Object());
        card->EnableRaycasting(false);
    }
    m_frame->SetActive(true);
    motion::Fade(m_frame->Get<ui::CanvasGroup>(), 1, frameFadeTime).From(0.).Delay(delay);
    FlyCards(deadwoodGroup, delay, oppoMeld, std::move(animDone));
}

// One card starts in each frame: the opponent's from the left, the player's from the right.
Routine DeadwoodView::FlyCards(CardViews cards, double delay, bool oppoMeld, Action animDone)
{
    co_await Seconds(delay);
    const auto sounds = RummySoundsController::Instance();
    sounds->playDeadwoodPickAndPut();
    const int count = int(cards.size());
    const double time = oppoMeld ? opponentCardTime : playerCardTime;
    const auto ease = oppoMeld ? motion::Ease::OutSine : motion::Ease::OutQuad;
    // With three cards the opponent's start in the order 0, 1, 2 and the player's in the order 2,
    // 1, 0. The full flight time is waited after the last start, so every card has had time to
    // land before animDone.
    for (int started = 0; started < count; ++started) {
        const int index = oppoMeld ? started : count - 1 - started;
        const Ref card = cards[size_t(index)]->Object();
        motion::Move(card, SlotOf(index), time).Ease(ease);
        motion::Rotate(card, 0, time).Ease(ease);
        motion::Scale(card, 1, time).Ease(ease);
        co_await NextFrame();
    }
    co_await Seconds(time);
    sounds->playDeadwoodPut();
    m_shadows->SetActive(true);
    animDone();
}

void DeadwoodView::SetSortingOrder(int order)
{
    Get<ui::Canvas>()->SetOrder(order);
}

void DeadwoodView::ResetDeadwood()
{
    // The flight is stopped before its cards are destroyed, since it would go on to move them. Its
    // animDone then does not come.
    StopAllRoutines();
    for (const auto& card : Cards())
        card->Object()->Destroy();
    for (const auto& shadow : m_shadows->Children())
        shadow->Destroy();
    m_frame->SetActive(false);
}

}
