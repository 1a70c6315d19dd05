#include "cardGames/models/User.h"

#include "common/base/Log.h"

namespace cardGames {

decltype(User::LoadImage) User::LoadImage = [](const std::string&, auto) {};

void User::SetMAvatar(std::shared_ptr<MAvatarModel> model)
{
    if (m_mavatarModel)
        LogError("AvatarModel cannot be set twice for User");
    m_mavatarModel = std::move(model);
}

std::vector<std::string> User::DeckIDs() const
{
    std::vector<std::string> ids;
    for (const auto& [id, deck] : deckIDtoData)
        ids.push_back(id);
    return ids;
}

void User::LoadUserDeckImage(const std::string& imageURL, int32_t deckIndex)
{
    LoadImage(imageURL, [user = Ref(this), deckIndex](SpritePointer sprite) {
        if (user)
            user->SetDeckSpriteAndIndex(std::move(sprite), deckIndex);
    });
}

void User::SetDeckSpriteAndIndex(SpritePointer deckIconImage, int32_t deckIndex)
{
    m_playingDeckIndex = deckIndex;
    m_playingDeck3CardsImage = std::move(deckIconImage);
    if (m_playingDeck3CardsImage)
        DeckIconImageLoaded();
}

}
