#pragma once

#include "common/avatars/MAvatarModel.h"
#include "common/base/SingletonBehaviour.h"

#include "engine/scene/Component.h"

#include <string>
#include <vector>

namespace cardGames {

struct BotListItem {
    std::string nickname;
    MAvatarTypes::GenderType gender{};
    std::string fbID; // on the social network
};

// The shipped names and avatars for bots.
class CardGamesLocalDataController final : public Component,
                                           public SingletonBehaviour<CardGamesLocalDataController> {
    COMPONENT(CardGamesLocalDataController)

public:
    // Returns distinct bots, chosen at random. The next call may return them again.
    std::vector<BotListItem> FetchRandomBots(int count);
    const std::vector<BotListItem>& BotsList() const { return m_botsList; }

protected:
    void OnFirstFrame() override;

private:
    std::string m_avatarBotsJson; // the asset
    std::vector<BotListItem> m_botsList;
};

}
