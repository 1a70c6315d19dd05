#pragma once

#include "cardGames/cards/CardsList.h"
#include "engine/ui/Receivers.h"

namespace rummy {

// One card on the table: its face or the back of the active deck, the highlight of its meld, and the mark of
// a feature. Others move its object; lifting and turning over happen inside it.
class CardView final : public Component, public ui::HoverReceiver, public ui::ClickReceiver {
    COMPONENT(CardView)

public:
    struct Options {
        bool changeName = true; // the object is named after the card
        bool showFace = true;
        bool showMark = true;
        bool animateMark = false;
    };
    void SetCard(Card card, Options options);
    void SetCard(Card card) { SetCard(card, Options()); }
    void SetSprite(SpritePointer sprite); // null shows the back
    void ShowFace();
    void ShowBack();
    bool IsFaceUp() const { return m_isFaceUp; }
    void UpdateCardDeck();
    void FlipImage(bool x, bool flip);

    // Turns the card about its long axis. The other side shows from halfway on.
    void TurnOver(bool faceUp, double seconds);
    void SetHeld(bool held);
    void SetTint(Colour tint); // of the face and of its meld's highlight
    // Draws the card above the rest of the table, as long as it flies.
    void SetInFlight(bool inFlight);
    void EnableRaycasting(bool raycastable);
    void FadeCard(double duration, double delay, motion::Ease ease, bool andDestroy,
                  std::function<void()> onDone = {});

    // --- highlight and mark
    void ShowMeldIndication(bool show, const SpritePointer& highlight = nullptr);
    void ShowBackgroundIndication(bool show, const SpritePointer& highlight = nullptr);
    SpritePointer MeldIndication() const; // null while there is none
    Routine DisableMeldIndication();      // after a while
    // Shows the mark that a feature has for this card, whichever feature that is.
    void CheckMonopolyIndication(bool withoutAnimation);
    void HideMonopolyIndication();
    void RefreshMark(); // after a feature has chosen other cards
    void PlayMarkUsed();

    const Ref<ui::Image>& GetImage() const { return m_cardImage; }
    const Ref<ui::Image>& GetShadow() const { return m_shadowImage; }

    void OnPointerEnter(const ui::PointerEventPointer& event) override;
    void OnPointerExit(const ui::PointerEventPointer& event) override;
    void OnPointerClick(const ui::PointerEventPointer& event) override;

    Card cardModel; // none while the card is unknown
    bool isSelected = false;
    motion::Tween placing; // takes the card to its slot in the fan

protected:
    void OnCreated() override;

private:
    void ShowSide(bool faceUp);

    Ref<SceneObject> m_body;
    Ref<ui::Image> m_shadowImage;
    Ref<ui::Image> m_cardImage;
    Ref<ui::Image> m_cardMeldIndication;
    Ref<ui::Image> m_mark;
    motion::Sequence m_turning;
    bool m_isFaceUp = false;
    bool m_mirrorX = false;
    bool m_mirrorY = false;
};

using CardViews = std::vector<Ref<CardView>>;

// The cards among the direct children of an object, in their order.
CardViews CardsUnder(const SceneObject& holder);

}
