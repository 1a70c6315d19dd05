#pragma once

#include "cardGames/models/UserStats.h"

#include "common/models/CardDeckModel.h"
#include "common/models/CommonUser.h"
#include "common/models/MAvatarModel.h"

namespace engine::render {
class Sprite;
}

namespace cardGames::models {

// A player of the card games: with an avatar, card decks and statistics.
class User : public common::models::CommonUser {
public:
    using SpritePointer = std::shared_ptr<engine::render::Sprite>;

    struct DeckData {
        std::shared_ptr<common::models::CardDeckModel> CardDeckModel;
        SpritePointer Title;
        SpritePointer View;
    };

    // Still learning the game, and spared what surrounds it.
    virtual bool IsBeginner() const { return false; }
    std::string Nickname() const override { return m_mavatarModel ? m_mavatarModel->NickName : ""; }
    const std::shared_ptr<common::models::MAvatarModel>& GetMAvatar() const { return m_mavatarModel; }
    void SetMAvatar(std::shared_ptr<common::models::MAvatarModel> model);

    std::vector<std::string> DeckIDs() const;

    std::shared_ptr<UserStats> m_stats;
    std::map<std::string, DeckData> deckIDtoData;
    std::shared_ptr<common::models::CardDeckModel> DeckModel; // the selected one

private:
    std::shared_ptr<common::models::MAvatarModel> m_mavatarModel;
};

}
