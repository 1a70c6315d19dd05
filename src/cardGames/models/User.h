#pragma once

#include "cardGames/models/UserStats.h"

#include "common/avatars/MAvatarModel.h"
#include "common/decks/CardDeckModel.h"
#include "common/models/CommonUser.h"

namespace engine::render {
class Sprite;
}

namespace cardGames {

// A player of the card games: with an avatar, card decks and statistics.
class User : public CommonUser {
public:
    using SpritePointer = std::shared_ptr<engine::render::Sprite>;

    struct DeckData {
        std::shared_ptr<CardDeckModel> cardDeckModel;
        SpritePointer title;
        SpritePointer view;
    };

    // Returns whether the player is still learning the game, and is therefore not shown the features around
    // it.
    virtual bool IsBeginner() const { return false; }
    // A new player is shown no bots with social-network photos.
    virtual bool MeetsOnlyDrawnBots() const { return false; }
    std::string Nickname() const override { return m_mavatarModel ? m_mavatarModel->nickName : ""; }
    const std::shared_ptr<MAvatarModel>& GetMAvatar() const { return m_mavatarModel; }
    void SetMAvatar(std::shared_ptr<MAvatarModel> model);

    std::vector<std::string> DeckIDs() const;
    const DeckData* FindDeck(const std::string& id) const; // null if the player does not own it

    std::shared_ptr<UserStats> stats;
    PWFFriendsStats pwfFriendsStats;
    std::vector<DeckData> deckIDtoData;       // the default deck, then the others in the server's order
    std::shared_ptr<CardDeckModel> deckModel; // the selected one

private:
    std::shared_ptr<MAvatarModel> m_mavatarModel;
};

}
