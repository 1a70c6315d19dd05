#pragma once

#include "engine/core/Event.h"

#include <cstdint>
#include <memory>
#include <string>

namespace engine::render {
class Sprite;
}

namespace cardGames {

// The image of the deck with which a player plays.
class UserDeckImage : public Owner {
public:
    using SpritePointer = std::shared_ptr<engine::render::Sprite>;

    // Downloads the image. The old one stays until it has arrived.
    void LoadUserDeckImage(const std::string& imageURL, int32_t deckIndex);
    void SetDeckSpriteAndIndex(SpritePointer deckIconImage, int32_t deckIndex);
    const SpritePointer& PlayingDeck3CardsImage() const { return m_playingDeck3CardsImage; }
    int32_t PlayingDeckIndex() const { return m_playingDeckIndex; }
    Event<> DeckIconImageLoaded;

private:
    int32_t m_playingDeckIndex = 0;
    SpritePointer m_playingDeck3CardsImage;
};

}
