/*
 * Shows the stock as a pile that sinks while it empties, and turns a tap on it into a draw.
 * Entering PlayerTurnDraw opens it to the player; leaving that state or a tap closes it. If the
 * top card is known, a card object is made and handed to the animation view together with the
 * sending of the move; if not, the move is sent at once. The number on view passes through
 * ShowCount, whether it comes from the table or from a card just taken.
 */
#include "rummy/table/DrawFromDeckButtonView.h"

#include "cardGames/decks/DeckController.h"
#include "common/base/Log.h"
#include "rummy/match/GameController.h"
#include "rummy/match/PlayerMoves.h"
#include "rummy/models/RummyTable.h"
#include "rummy/rules/IRummyRules.h"
#include "rummy/services/RummySoundsController.h"
#include "rummy/table/BaseTableAnimationView.h"
#include "rummy/table/RummyGTFactory.h"
#include "rummy/table/TableGraphicsLoader.h"

namespace rummy {

REGISTER_COMPONENT(DrawFromDeckButtonView, m_cardTemplate, m_deckGraphics, m_cards, m_deckImage,
                   m_topCardHolder, m_shakenObject, m_deckCountText, m_deckInitialHeight)

void DrawFromDeckButtonView::OnCreated()
{
    ShowDeckArt();
    if (const auto decks = DeckController::Instance())
        decks->OnDeckChanged.Add(this, &DrawFromDeckButtonView::ShowDeckArt);
}

void DrawFromDeckButtonView::ShowDeckArt()
{
    m_deckImage->SetSprite(TableGraphicsLoader::Instance()->CardFullDeck());
}

// --- following the table

void DrawFromDeckButtonView::Subscribe()
{
    m_table->OnCardDrawnFromDeck.Add(this, &DrawFromDeckButtonView::UpdateCardsInDeck);
}

void DrawFromDeckButtonView::Unsubscribe()
{
    m_table->OnCardDrawnFromDeck.RemoveAllOf(this);
}

void DrawFromDeckButtonView::TableStateEnter(RummyGameState state)
{
    if (state == RummyGameState::PlayerTurnDraw)
        m_interactable = true;
}

void DrawFromDeckButtonView::TableStateExit(RummyGameState state)
{
    if (state == RummyGameState::PlayerTurnDraw)
        m_interactable = false;
}

void DrawFromDeckButtonView::Refresh()
{
    FollowLiveTable();
    // Read from the state, because a refresh may come after PlayerTurnDraw was entered.
    m_interactable = IsIn(RummyGameState::PlayerTurnDraw);
    ShowCount(m_table->cardsRemainingInDeck);
}

// --- taking a card

Ref<SceneObject> DrawFromDeckButtonView::HandleClick()
{
    // Testing and clearing in one step keeps a second tap from drawing twice.
    if (!std::exchange(m_interactable, false))
        return nullptr;
    // With the top card unknown there is no face to turn up, so no card is made, and null tells
    // the caller so.
    if (m_table->topDeckCard.IsNone()) {
        GameController::Instance()->WaitForCommand();
        PlayerMoves::Instance()->SendDrawCardFromDeck();
        return nullptr;
    }
    const auto card = InstantiateCard(m_table->topDeckCard, true);
    RummyGTFactory::Instance()->GetAnimationView()->MoveCardToHand(
        card, [] { PlayerMoves::Instance()->SendDrawCardFromDeck(); });
    return card;
}

Ref<SceneObject> DrawFromDeckButtonView::InstantiateCard(Card card, bool doFlip)
{
    RummySoundsController::Instance()->playDrawingCardFromDeck();
    // The count drops as soon as the card leaves: from 20 it shows 19 while the card is still on
    // its way.
    const auto object = InstantiateCardForOpponent(m_count - 1);
    const auto view = object->Get<CardView>();
    // The value is set while the back still shows, because TurnOver needs it halfway through.
    view->SetCard(card, {.showFace = false});
    if (doFlip)
        view->TurnOver(true, BaseTableAnimationView::translationTime);
    return object;
}

Ref<SceneObject> DrawFromDeckButtonView::InstantiateCardForOpponent(int numOfCards)
{
    StopShakeAnimation();
    ShowCount(numOfCards);
    return m_cardTemplate->Make(m_topCardHolder);
}

void DrawFromDeckButtonView::ShakeCard()
{
    // CanShake is asked before the object is switched on. If Shake alone refused, its callback
    // would never come and the object would stay visible.
    if (!CanShake() || m_table->cardsRemainingInDeck == 0)
        return;
    m_shakenObject->SetActive(true);
    m_shaker = Shake(m_shakenObject, [this] { StopShakeAnimation(); });
}

void DrawFromDeckButtonView::StopShakeAnimation()
{
    m_shaker.Stop();
    // A shake that is cut short leaves the object tilted, so it is straightened for the next one.
    m_shakenObject->SetLocalRotation({});
    m_shakenObject->SetActive(false);
}

// --- what is seen of it

void DrawFromDeckButtonView::ShowCount(int count)
{
    // Taking a card from a count of 0 passes in -1, which becomes 0.
    m_count = std::max(count, 0);
    m_deckCountText->SetText(std::to_string(m_count));
    m_cards->SetActive(m_count > 0);

    const int full = GameController::Instance()->rummyRules->InitialDeckSize();
    // With 40 cards at first and 30 left, the top sinks by 10/40, a quarter of the initial height;
    // at 0 it sinks by all of it. A count above the full deck doesn't raise it. The rules' deck
    // size must not be 0, as it is the divisor.
    const float lowered = m_deckInitialHeight * float(std::max(full - m_count, 0)) / float(full);
    for (const Ref<SceneObject>& top : {Ref(m_deckImage->Object()), m_topCardHolder})
        top->SetAnchoredPosition({0, -lowered});
}

void DrawFromDeckButtonView::ShowDeckGraphics(bool show)
{
    m_deckGraphics->SetActive(show);
}

void DrawFromDeckButtonView::FadeDeckGraphics(float fadeTime, bool fadeOut)
{
    motion::Fade(Get<ui::CanvasGroup>(), fadeOut ? 0 : 1, fadeTime);
}

}
