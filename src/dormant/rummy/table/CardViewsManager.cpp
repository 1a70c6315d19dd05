/*
 * Cuts a list of card sprites into a dictionary from card codes to sprites. On the first frame it
 * takes the built-in faces if the template gave none, then works out from their number whether
 * there are jokers. The manual loader checks the order of the suits and the size before it
 * replaces the dictionary, and GetSpriteByName reads from it.
 */
#include "dormant/rummy/table/CardViewsManager.h"

#include "engine/core/Console.h"
#include "engine/ui/Theme.h"
#include "rummy/table/TableGraphicsLoader.h"

namespace rummy {

namespace {

// Only the set of letters matters here, not their order.
constexpr std::string_view suitLetters = "CDHS";
constexpr size_t cardsWithoutJokers = 52;

}

REGISTER_COMPONENT(CardViewsManager, m_sheet, m_suitsOrder)

void CardViewsManager::OnFirstFrame()
{
    if (m_sheet.empty())
        m_sheet = TableGraphicsLoader::BuiltInFaces("card");
    LoadCardsDictionaryAuto();
}

void CardViewsManager::LoadCardsDictionaryAuto()
{
    // More than 52 sprites mean that every suit's row ends with a joker, so the sheet then needs 4
    // * 14 = 56.
    const auto jokers = m_sheet.size() > cardsWithoutJokers ? JokersPositions::Last : JokersPositions::None;
    LoadCardsDictionaryManual(SheetLayout::AceLast, jokers, m_suitsOrder);
}

void CardViewsManager::LoadCardsDictionaryManual(SheetLayout sheetLayout, JokersPositions jokersPositions,
                                                 const std::string& suitsOrder)
{
    loadedSheetLayout = sheetLayout;
    loadedJokersPositions = jokersPositions;
    std::string ranks = sheetLayout == SheetLayout::AceFirst ? "A234567890JQK" : "234567890JQKA";
    if (jokersPositions == JokersPositions::Last)
        ranks += '*';
    // This check also keeps the sprite iterator below from running past the end of the sheet.
    if (!IsLegalSuitOrderString(suitsOrder) || m_sheet.size() < ranks.size() * suitsOrder.size())
        return;
    m_cardsSprites.clear();
    auto sprite = m_sheet.begin();
    for (const char suit : suitsOrder)
        for (const char rank : ranks)
            m_cardsSprites[{rank, suit}] = *sprite++;
}

bool CardViewsManager::IsLegalSuitOrderString(const std::string& suitOrder)
{
    // A permutation rules out missing, repeated, lower-case and foreign letters at once.
    if (std::ranges::is_permutation(suitOrder, suitLetters))
        return true;
    engine::console::Error(
        suitOrder.size() != suitLetters.size()
            ? "suit string order doesn't contain 4 suits. has instead " + std::to_string(suitOrder.size())
            : "suit string order doesn't contain 4 suits chars in uppercase or has letters other than "
              "'C D H S'. has instead: " +
                  suitOrder);
    return false;
}

SpritePointer CardViewsManager::GetSpriteByName(const std::string& name) const
{
    const auto found = m_cardsSprites.find(name);
    return found == m_cardsSprites.end() ? nullptr : found->second;
}

}
