#include "cardGames/models/User.h"

#include "common/Log.h"

namespace cardGames::models {

void User::SetMAvatar(std::shared_ptr<common::models::MAvatarModel> model)
{
    if (m_mavatarModel)
        common::LogError("AvatarModel cannot be set twice for User");
    m_mavatarModel = std::move(model);
}

std::vector<std::string> User::DeckIDs() const
{
    std::vector<std::string> ids;
    for (const auto& [id, deck] : deckIDtoData)
        ids.push_back(id);
    return ids;
}

}
