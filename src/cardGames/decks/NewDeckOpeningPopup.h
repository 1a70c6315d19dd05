#pragma once

#include "common/decks/CardDeckModel.h"
#include "common/popups/PopupBase.h"

#include <memory>
#include <vector>

namespace engine::content {
class Bundle;
}

namespace cardGames {

// Reveals a deck that the player has won: a tap opens its pack and spreads its finest cards, and a second
// one leads to the deck selection.
class NewDeckOpeningPopup : public PopupBase {
    COMPONENT(NewDeckOpeningPopup)

public:
    void Init(const std::shared_ptr<CardDeckModel>& deck,
              const std::shared_ptr<const engine::content::Bundle>& bundle);
    void OnOpenDeck();
    void OnContinue();
    void OnBack() override;
    float GetBGDarkness() const override { return 0.95F; } // It has no panel of its own.

protected:
    // The names, in a deck's bundle, of the back and of the faces to show.
    virtual std::string CardBackName() const = 0;
    virtual std::vector<std::string> RoyaltyCardsNames() const = 0;

private:
    Ref<ui::LabelBase> m_deckName;
    Ref<ui::Image> m_packTop;
    Ref<ui::Image> m_packLeft;
    Ref<ui::Image> m_packRight;
    Ref<ui::Image> m_packFront;
    Ref<SceneObject> m_clickToOpen;
    Ref<SceneObject> m_clickToContinue;

    std::shared_ptr<CardDeckModel> m_deck;
};

// Plays the sounds of the reveal, whose clip calls it.
class NewDeckOpeningPopupSoundPlayer final : public Component {
    COMPONENT(NewDeckOpeningPopupSoundPlayer)

public:
    void IdleBackgroundSFX();
    void OnOpenDeck();
    void OpenDeckPackSFX();
    void DeckSpreadSFX();
    void DeckRevealSFX();
    Routine ShineSFX();

protected:
    void OnDisabled() override;
};

}
