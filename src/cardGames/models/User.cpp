/*
 * Manages a player's avatar and looks through the owned decks, each of which must have a model.
 */
#include "cardGames/models/User.h"

#include "common/base/Log.h"

namespace cardGames {

void User::SetMAvatar(std::shared_ptr<MAvatarModel> model)
{
    // A second avatar is logged but still replaces the first.
    if (m_mavatarModel)
        LogError("The avatar of a player is set twice");
    m_mavatarModel = std::move(model);
}

std::vector<std::string> User::DeckIDs() const
{
    std::vector<std::string> ids;
    for (const auto& deck : deckIDtoData)
        ids.push_back(deck.cardDeckModel->id);
    return ids;
}

const User::DeckData* User::FindDeck(const std::string& id) const
{
    const auto found =
        std::ranges::find(deckIDtoData, id, [](const DeckData& deck) { return deck.cardDeckModel->id; });
    // Points into deckIDtoData, so it is valid only until that list changes.
    return found == deckIDtoData.end() ? nullptr : &*found;
}

}
