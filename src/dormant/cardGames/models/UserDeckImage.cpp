/*
 * Keeps a deck's image and index together: a download changes both only when its sprite arrives,
 * and a failed one changes neither.
 */
#include "dormant/cardGames/models/UserDeckImage.h"

#include "common/content/RemoteAssetManager.h"

namespace cardGames {

void UserDeckImage::LoadUserDeckImage(const std::string& imageURL, int32_t deckIndex)
{
    const auto arrived = [this, deckIndex](const SpritePointer& sprite, bool) {
        if (sprite)
            SetDeckSpriteAndIndex(sprite, deckIndex);
    };
    if (const auto assets = RemoteAssetManager::Instance())
        assets->GetImage(assets->CdnBase(), imageURL, this, arrived);
}

void UserDeckImage::SetDeckSpriteAndIndex(SpritePointer deckIconImage, int32_t deckIndex)
{
    m_playingDeckIndex = deckIndex;
    m_playingDeck3CardsImage = std::move(deckIconImage);
    // A null sprite still sets the index and clears the image, but raises no event.
    if (m_playingDeck3CardsImage)
        DeckIconImageLoaded.Raise();
}

}
