/*
 * Shows one card and keeps its picture and mark in step with the side that is up. ShowFace and
 * ShowBack set m_isFaceUp, which decides what a change of deck redraws and whether a mark may
 * appear. TurnOver narrows the body, changes the side through ShowSide while it has no width, and
 * widens it again, so the card needs its value before the turn is halfway.
 */
#include "rummy/table/CardView.h"

#include "cardGames/decks/DeckController.h"
#include "cardGames/table/MarkedCards.h"
#include "common/base/Log.h"
#include "engine/ui/Canvas.h"
#include "rummy/match/GameController.h"
#include "rummy/services/RummySoundsController.h"
#include "rummy/table/BaseTableAnimationView.h"
#include "rummy/table/DrawOrder.h"
#include "rummy/table/RummyGTFactory.h"
#include "rummy/table/TableGraphicsLoader.h"

namespace rummy {

namespace {

// In seconds.
constexpr double highlightLingers = 2.5;

}

REGISTER_COMPONENT(CardView, m_body, m_shadowImage, m_cardImage, m_cardMeldIndication, m_mark)

CardViews CardsUnder(const SceneObject& holder)
{
    CardViews cards;
    // Children without a CardView are skipped, so a position in the result need not be the child's
    // index.
    for (const auto& child : holder.ChildList())
        if (auto card = child->Get<CardView>())
            cards.push_back(std::move(card));
    return cards;
}

void CardView::OnCreated()
{
    // The back shows until SetCard brings a value.
    ShowBack();
    if (const auto decks = DeckController::Instance())
        decks->OnDeckChanged.Add(this, &CardView::UpdateCardDeck);
}

// --- the two sides

void CardView::SetCard(Card card, Options options)
{
    cardModel = card;
    if (card.IsNone())
        return LogError("A card without a value shows its back");
    if (options.showFace)
        ShowFace();
    // The old mark goes first, because CheckMonopolyIndication only adds a mark and returns early
    // for a card that has none.
    HideMonopolyIndication();
    // A card still face down gets no mark from this. ShowSide adds it once the card has been
    // turned up.
    if (options.showMark)
        CheckMonopolyIndication(!options.animateMark);
    if (options.changeName)
        Object()->SetName("Card " + card.ToString());
}

void CardView::SetSprite(SpritePointer sprite)
{
    if (sprite)
        return m_cardImage->SetSprite(std::move(sprite));
    ShowBack();
    LogWarning("A card without a sprite shows its back");
}

void CardView::ShowFace()
{
    // Without a value there is no face to look up, so the card falls back to its back.
    if (cardModel.IsNone()) {
        LogError("A card without a value can't show its face");
        return ShowBack();
    }
    m_isFaceUp = true;
    m_cardImage->SetSprite(TableGraphicsLoader::Instance()->CardModelToSprite(cardModel));
}

void CardView::ShowBack()
{
    m_isFaceUp = false;
    m_cardImage->SetSprite(TableGraphicsLoader::Instance()->CardBack());
    HideMonopolyIndication();
}

void CardView::ShowSide(bool faceUp)
{
    if (!faceUp)
        return ShowBack();
    ShowFace();
    // ShowFace leaves the mark alone, so a turned card has to ask for it here.
    CheckMonopolyIndication(true);
}

void CardView::UpdateCardDeck()
{
    m_isFaceUp ? ShowFace() : ShowBack();
}

void CardView::FlipImage(bool x, bool flip)
{
    (x ? m_mirrorX : m_mirrorY) = flip;
    // The image takes both directions together, so each is remembered: mirroring in x must not
    // undo an earlier mirroring in y.
    m_cardImage->SetMirrored(m_mirrorX, m_mirrorY);
}

// --- motion

void CardView::TurnOver(bool faceUp, double seconds)
{
    // Two turns at once would both scale the body. The new one starts from whatever width the old
    // one left.
    m_turning.Stop();
    m_turning = motion::Sequence(this);
    // With 0.4 s, the body shrinks to nothing in 0.2 s, changes its side unseen, and grows back in
    // another 0.2 s.
    m_turning.Append(motion::Scale(m_body, motion::Axis::X, 0, seconds / 2).Ease(motion::Ease::InSine))
        .Call(this, &CardView::ShowSide, faceUp)
        .Append(motion::Scale(m_body, motion::Axis::X, 1, seconds / 2).Ease(motion::Ease::OutSine))
        .Play();
}

void CardView::SetHeld(bool held)
{
    Get<motion::Animator>()->SetFlag("held", held);
}

void CardView::SetTint(Colour tint)
{
    m_cardImage->SetColour(tint);
    m_cardMeldIndication->SetColour(tint);
}

void CardView::SetInFlight(bool inFlight)
{
    auto canvas = Get<ui::Canvas>();
    // Without a canvas of its own the card falls back into the table's normal drawing order.
    if (!inFlight)
        return engine::Destroy(Ref<Component>(canvas));
    // Repeated calls reuse the canvas that is already there.
    if (!canvas)
        canvas = Object()->Add<ui::Canvas>();
    canvas->SetOrder(DrawOrder::cardInFlight);
    canvas->SetOverrides(true);
}

void CardView::FadeCard(double duration, double delay, motion::Ease ease, bool andDestroy,
                        std::function<void()> onDone)
{
    // Only the card's image fades, so shadow, highlight and mark must go first or they would stay
    // behind at full strength.
    m_shadowImage->Object()->SetActive(false);
    ShowBackgroundIndication(false);
    HideMonopolyIndication();
    motion::Fade(m_cardImage, 0, duration).Delay(delay).Ease(ease).Then(this, [=, this] {
        // The callback runs before the object is destroyed, so it can still use the card.
        if (onDone)
            onDone();
        if (andDestroy)
            Object()->Destroy();
    });
}

// --- highlight and mark

void CardView::ShowMeldIndication(bool show, const SpritePointer& highlight)
{
    ShowBackgroundIndication(show, highlight);
    CheckMonopolyIndication(true);
}

void CardView::ShowBackgroundIndication(bool show, const SpritePointer& highlight)
{
    // Without a new sprite the last one stays, so a highlight can be switched off and on again
    // without naming it.
    if (highlight)
        m_cardMeldIndication->SetSprite(highlight);
    m_cardMeldIndication->Object()->SetActive(show);
}

SpritePointer CardView::MeldIndication() const
{
    return m_cardMeldIndication->Object()->IsActive() ? m_cardMeldIndication->Sprite() : nullptr;
}

Routine CardView::DisableMeldIndication()
{
    co_await Seconds(highlightLingers);
    ShowBackgroundIndication(false);
}

void CardView::CheckMonopolyIndication(bool withoutAnimation)
{
    // A card lying face down counts as having no mark, so its back never shows one.
    const SpritePointer mark = m_isFaceUp ? MarkedCards::MarkOf(cardModel) : nullptr;
    if (!mark)
        return;
    m_mark->SetSprite(mark);
    m_mark->Object()->SetActive(true);
    if (!withoutAnimation)
        Get<motion::Animator>()->Play("Item_Appeared");
}

void CardView::HideMonopolyIndication()
{
    m_mark->Object()->SetActive(false);
}

void CardView::RefreshMark()
{
    HideMonopolyIndication();
    CheckMonopolyIndication(true);
}

void CardView::PlayMarkUsed()
{
    Get<motion::Animator>()->SetTrigger("Disappear");
    RummySoundsController::Instance()->playMonopolyDisappearFromCard();
}

// --- the pointer

void CardView::EnableRaycasting(bool raycastable)
{
    Get<ui::Image>()->SetTakesHits(raycastable);
    // A card that no longer takes hits may miss the pointer's exit, and would stay raised if it
    // weren't lowered here.
    if (!raycastable)
        Get<motion::Animator>()->SetFlag("raised", false);
}

void CardView::OnPointerEnter(const ui::PointerEventPointer& event)
{
    // The card doesn't rise for a pointer that is dragging something across it.
    Get<motion::Animator>()->SetFlag("raised", !event->dragging);
}

void CardView::OnPointerExit(const ui::PointerEventPointer&)
{
    Get<motion::Animator>()->SetFlag("raised", false);
}

// Only a card outside the table's own pointer handling gets clicks, such as one that a tutorial forwards to.
void CardView::OnPointerClick(const ui::PointerEventPointer& event)
{
    // It takes a double click, and only while the client may discard.
    if (event->clickCount < 2 || !GameController::Instance()->CanClientDiscard())
        return;
    // Hits are switched off before the throw, so that further clicks can't throw the same card
    // again.
    EnableRaycasting(false);
    RummyGTFactory::Instance()->GetAnimationView()->ThrowCard(this, true);
}

}
