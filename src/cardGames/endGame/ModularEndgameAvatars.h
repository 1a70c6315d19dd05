#pragma once

#include "common/avatars/MAvatarModel.h"

namespace engine::render {
class Sprite;
}

namespace cardGames {

enum class ModularEndgameAvatarPositions : int32_t {
    Undefined = -1,
    Leftmost,
    Left,
    Center,
    Right,
    Rightmost
};

struct ModularEndgameAvatarData {
    std::shared_ptr<MAvatarModel> AvatarModel;
    float score = 0;
    bool IsPlayer = false;
    std::shared_ptr<engine::render::Sprite> PlaceIcon{};
    bool IsSecondPlace = false;
};

// The positions of the avatars at the end of a match.
struct ModularEndgameAvatars {
    int32_t AvatarsCount() const
    {
        return int32_t(std::ranges::count_if(
            Avatars, [](const auto& place) { return place.first != Position::Undefined && place.second; }));
    }
    bool DoesAvatarDataExist(ModularEndgameAvatarPositions pos) const
    {
        const auto found = Avatars.find(pos);
        return found != Avatars.end() && found->second;
    }

    using Position = ModularEndgameAvatarPositions;
    std::map<Position, std::shared_ptr<ModularEndgameAvatarData>> Avatars;
};

}
