#pragma once

#include "cardGames/cards/CardsList.h"
#include "engine/scene/Singleton.h"
#include "rummy/rules/Variant.h"

namespace rummy {

class RummySitAndGoMatch;

// Supplies the art of the table: the cloth of the room that is being joined, and the cards of the active
// deck.
class TableGraphicsLoader final : public Component, public engine::Singleton<TableGraphicsLoader> {
    COMPONENT(TableGraphicsLoader)

public:
    using MatchPointer = std::shared_ptr<RummySitAndGoMatch>;

    // --- the cloth
    static constexpr std::string_view tablePath = "tableGraphics/Dynamic/";

    // Raises OnGraphicsLoaded once, unless a later call replaces this one. Throws for a variant that has no
    // table.
    void LoadTableSprites(const MatchPointer& match);
    static std::string GetTableSpriteKey(const RummySitAndGoMatch& match);
    static bool GetTableHasSign(SubVariant subVariant, Variant variant, bool starsMatch);

    // False means that the download failed and the table shows its default cloth.
    Event<bool, MatchPointer> OnGraphicsLoaded;
    SpritePointer loadedTable;
    std::string overrideTableGraphic;     // a path on the content server that replaces the room's
    std::string overrideTableId;          // the table that it is for; an empty one stands for all
    std::function<void()> cancelDelegate; // Nothing sets this.

    // --- the cards
    void LoadCardsGraphics();
    void LoadCardsGraphicsToMemory();
    void SetUseAltCards(bool use) { useAltCards = use; }

    // Faces are ordered diamonds, clubs, hearts, spades, each from the Two to the Ace. Jokers have a list of
    // their own, the small one first.
    static int CardModelToImageIndex(Card card);
    static std::vector<SpritePointer> BuiltInFaces(const std::string& folder);
    SpritePointer CardModelToSprite(Card card);
    SpritePointer CardBack();
    SpritePointer CardFullDeck();

    const std::vector<SpritePointer>& DeckImages() const { return m_deckImages; }
    const std::vector<SpritePointer>& JokerImages() const { return m_jokers; }
    // An empty list or a null sprite brings the built-in art back.
    void SetDeckImages(std::vector<SpritePointer> faces) { m_deckImages = std::move(faces); }
    void SetJokerImages(std::vector<SpritePointer> jokers) { m_jokers = std::move(jokers); }
    void SetCardBack(SpritePointer back) { m_cardBack = std::move(back); }
    void SetCardFullDeck(SpritePointer stock) { m_cardFullDeck = std::move(stock); }

    bool useAltCards = false;
    bool cardsLoaded = false;

protected:
    void OnFirstFrame() override;

private:
    struct Cloth {
        std::string sprite;
        std::vector<std::string> keys;

        static const engine::MemberLists& Members();
    };

    void ForgetOverride() { overrideTableGraphic.clear(); }
    Routine GoOnWithoutCloth(std::function<void(const SpritePointer& cloth)> finish);
    std::vector<SpritePointer> ChosenBuiltInFaces() const;

    std::vector<Cloth> m_builtInCloths;
    std::string m_defaultCards = "card";
    std::string m_altCardsPath = "card-large";
    std::vector<SpritePointer> m_deckImages;
    std::vector<SpritePointer> m_jokers;
    SpritePointer m_cardBack;
    SpritePointer m_cardFullDeck;
    int m_request = 0; // only the latest request may set the cloth
    Routine m_clothLimit;
};

}
