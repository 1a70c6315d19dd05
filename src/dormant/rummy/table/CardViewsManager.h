#pragma once

#include "cardGames/cards/CardsList.h"

namespace rummy {

// Looks up the sprites of a sheet of cards by their codes. The sheet has one row for each suit.
class CardViewsManager final : public Component,
                               public SingleInstance<CardViewsManager, engine::InstancePolicy::FirstStays> {
    COMPONENT(CardViewsManager)

public:
    enum class SheetLayout { AceFirst, AceLast };
    enum class JokersPositions { None, Last };

    void LoadCardsDictionaryAuto();
    // Keeps what it had if the order of the suits is not legal, or if the sheet is too small for the layout.
    void LoadCardsDictionaryManual(SheetLayout sheetLayout, JokersPositions jokersPositions,
                                   const std::string& suitsOrder);
    static bool IsLegalSuitOrderString(const std::string& suitOrder);

    SpritePointer GetSpriteByName(const std::string& name) const; // or null
    SpritePointer GetSpriteByName(Card card) const { return GetSpriteByName(card.ToString()); }

    SheetLayout loadedSheetLayout = SheetLayout::AceLast;
    JokersPositions loadedJokersPositions = JokersPositions::None;

protected:
    void OnFirstFrame() override;

private:
    // In reading order. They are the built-in faces unless the template lists others.
    std::vector<SpritePointer> m_sheet;
    std::string m_suitsOrder = "DCHS";
    std::map<std::string, SpritePointer> m_cardsSprites;
};

}
