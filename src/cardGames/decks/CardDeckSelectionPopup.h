#pragma once

#include "common/decks/CardDeckModel.h"
#include "common/popups/PopupBase.h"

#include <memory>
#include <vector>

namespace engine::ui {
class PageDots;
}

namespace cardGames {

class CardDeckSelectionItem;

// Shows the player's decks, three to a page. The one that is highlighted when it closes, or when the program
// does, becomes the active deck.
class CardDeckSelectionPopup final : public PopupBase {
    COMPONENT(CardDeckSelectionPopup)

public:
    using Deck = std::shared_ptr<CardDeckModel>;
    static constexpr int decksPerPage = 3;

    // With a new deck it opens on that deck's page and highlights it.
    void Init(const Deck& newDeck);
    void OnNextPage() { TurnTo(m_currentPage + 1); }
    void OnPreviousPage() { TurnTo(m_currentPage - 1); }
    void TurnTo(int page);
    void ClosePopup();
    void OnClose() override { ClosePopup(); }

protected:
    void OnFirstFrame() override;

private:
    void Fill(std::vector<Deck> decks, const Deck& newDeck);
    Ref<CardDeckSelectionItem> MakeItem(const Deck& deck);
    void ShowPage(int page);
    void UpdateVisualActiveDeckCallback(CardDeckSelectionItem* item);
    void DeckInventoryItemSetDataCompleted();
    void Fail(const std::string& message);
    void OnQuit();

    TemplatePointer m_itemPrefab;
    Ref<SceneObject> m_container; // its children are the items, in order
    Ref<SceneObject> m_comingSoonDeck;
    Ref<SceneObject> m_list; // hidden until every item has loaded
    Ref<SceneObject> m_loader;
    Ref<SceneObject> m_btnLeft;
    Ref<SceneObject> m_btnRight;
    Ref<ui::PageDots> m_pageDots;

    std::vector<Ref<CardDeckSelectionItem>> m_deckItems;
    Ref<CardDeckSelectionItem> m_activeDeckItem;
    int m_currentPage = 0;
    int m_itemsLoading = 0;
};

}
