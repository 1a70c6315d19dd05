#pragma once

#include "rummy/table/CardSource.h"
#include "rummy/table/CardView.h"

namespace rummy {

// The stock. It shows how many cards are left, gets lower with each one, and makes the card of a draw.
class DrawFromDeckButtonView final : public CardSource {
    COMPONENT(DrawFromDeckButtonView)

public:
    Ref<SceneObject> DeckArea() const { return Object(); }
    const Ref<SceneObject>& TopCardHolder() const { return m_topCardHolder; }

    // Flies the top card into the hand, and sends the draw when it lands. Returns null when it is not the
    // time, and when the server hides the card: then the draw is sent at once, and its answer shows the card.
    Ref<SceneObject> HandleClick();
    // Takes a card off the stock, face down.
    Ref<SceneObject> InstantiateCard(Card card, bool doFlip);
    Ref<SceneObject> InstantiateCardForOpponent(int numOfCards);
    void ShakeCard();
    void StopShakeAnimation();

    void Refresh(); // after a reconnect
    void UpdateCardsInDeck(int remainingCards) { ShowCount(remainingCards); }
    void ShowCount(int count);
    void ShowDeckGraphics(bool show);
    void FadeDeckGraphics(float fadeTime, bool fadeOut);

protected:
    void OnCreated() override;
    void Subscribe() override;
    void Unsubscribe() override;
    void TableStateEnter(RummyGameState state) override;
    void TableStateExit(RummyGameState state) override;

private:
    void ShowDeckArt();

    TemplatePointer m_cardTemplate;
    Ref<SceneObject> m_deckGraphics;
    Ref<SceneObject> m_cards; // hidden when the stock is empty
    Ref<ui::Image> m_deckImage;
    Ref<SceneObject> m_topCardHolder;
    Ref<SceneObject> m_shakenObject;
    Ref<ui::LabelBase> m_deckCountText;
    float m_deckInitialHeight = 43.2F; // how much lower the last card lies than the first
    int m_count = 0;
    motion::Tween m_shaker;
};

}
