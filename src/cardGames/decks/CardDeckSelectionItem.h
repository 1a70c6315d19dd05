#pragma once

#include "common/decks/CardDeckModel.h"
#include "foundation/Callback.h"

#include <memory>

namespace cardGames {

// One deck on a page of the deck selection popup.
class CardDeckSelectionItem final : public Component {
    COMPONENT(CardDeckSelectionItem)

public:
    // `loaded` comes once, when the deck's images have arrived or are known to be missing.
    void SetData(const std::shared_ptr<CardDeckModel>& deck, Callback<CardDeckSelectionItem*> picked,
                 Callback<> loaded);
    const std::shared_ptr<CardDeckModel>& DeckModel() const { return m_deck; }
    void SetSelected(bool isSelected);
    void OnSelectDeck();

private:
    struct Title {
        std::string deck; // its id
        SpritePointer sprite;

        static const engine::MemberLists& Members();
    };

    void LoadImage(const std::string& address, const Ref<ui::Image>& image, const std::string& failure,
                   Callback<bool> next);
    void LoadTitle();
    void ShowTitle(bool hasArrived);

    std::vector<Title> m_builtInTitles;
    Ref<ui::Image> m_deckInventoryImage;
    Ref<ui::Image> m_deckTitle;
    Ref<ui::LabelBase> m_deckName;
    Ref<SceneObject> m_activeGlow;
    Ref<SceneObject> m_activeButton;
    Ref<SceneObject> m_selectButton;

    std::shared_ptr<CardDeckModel> m_deck;
    Callback<CardDeckSelectionItem*> m_picked;
    Callback<> m_loaded;
};

}
