#pragma once

#include "common/decks/CardDeckModel.h"
#include "common/popups/PopupManager.h"
#include "foundation/Waiting.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace engine::content {
class Bundle;
}

namespace cardGames {

// Knows the card decks that the player owns, and brings the art of the chosen one to the table.
class DeckController : public Component,
                       public SingleInstance<DeckController, engine::InstancePolicy::FirstStays> {
    COMPONENT(DeckController)

public:
    using Deck = std::shared_ptr<CardDeckModel>;
    using CardImages = std::map<std::string, SpritePointer>; // by their names in a deck's bundle

    static constexpr const char* defaultDeckId = "0";
    static constexpr int numberOfCardsInDeck = 52;

    // Makes the deck the active one and applies its art. The completion gets the deck's id, or an empty one
    // after a failure. It does not come if the deck is applied already, or if another is chosen meanwhile.
    using DeckLoaded = std::function<void(const std::string& deckId)>;
    void LoadDeck(const Deck& deck, DeckLoaded completed = {});
    // Loads the deck that the player has picked, and tells the server once that has worked.
    void ChooseDeck(const Deck& deck);
    void LoadDeckCompleted(const std::string& deckId);
    void LoadDefaultDeckFromLocal(); // leaves the active deck as it is
    void RefreshDeckOnSessionTimeout();
    Event<> OnDeckChanged; // after every attempt

    // Opens the popup in which the player chooses a deck, with the new one highlighted.
    virtual void ShowSelection(PopupManager::AddMode mode, const Deck& newDeck = {});

    // Replaces the player's list of decks once all their images have answered.
    void RequestOwnedDecks();
    void NewDeckAwarded(const Deck& deck, bool showAwardPopupImmediately);
    // The deck's image for a list of goods. It shows a spinner until the image has arrived.
    Ref<SceneObject> CreateDeckGoodObject(const CardDeckModel& deck, const Ref<SceneObject>& parent);

    virtual CardImages DefaultCards() const = 0;
    const std::vector<SpritePointer>& LoadedCards() const { return m_loadedCards; }
    const CardImages& NameToCard() const { return m_nameToCard; }
    const SpritePointer& BasicDeckInventory() const { return m_basicDeckInventory; }
    const SpritePointer& BasicDeckTitle() const { return m_basicDeckTitle; }
    void ShowLoadedCards() const; // lays the faces out on the screen, for deck artists

protected:
    void OnFirstFrame() override;
    // Installs the images at the table. Returns false, and changes nothing, if one is missing.
    virtual bool SetManagerViewSprites(const CardImages& images) = 0;

    std::vector<SpritePointer> m_loadedCards; // the 52 faces
    CardImages m_nameToCard;

private:
    void ShowNewDeck(const Deck& deck, PopupManager::AddMode mode);
    Routine DecodeAndApply(int serial, Deck deck, std::shared_ptr<const engine::content::Bundle> bundle,
                           DeckLoaded completed);
    void Apply(const Deck& deck, const std::string& id, const CardImages& images,
               const DeckLoaded& completed);
    Task<> LoadOwnedDecks(std::vector<Deck> decks);
    Completion<SpritePointer> FetchImage(const std::string& address, const std::string& failure);

    TemplatePointer m_goodsItemPrefab;
    SpritePointer m_basicDeckInventory;
    SpritePointer m_basicDeckTitle; // without it, views show the deck's name

    std::string m_lastLoadedDeckID = defaultDeckId;
    int m_loadSerial = 0;
    bool m_isMatchRunning = false; // A new deck would cover the cards.
    Waiting m_waiting;             // for the images of the deck that the player has picked
    std::optional<Task<>> m_ownedDecksLoad;
};

}
