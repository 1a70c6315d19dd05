/*
 * Describes who stands at which place in the results, and tells which places are filled.
 */
#pragma once

#include "common/avatars/MAvatarModel.h"

namespace engine::render {
class Sprite;
}

namespace cardGames {

// From Leftmost = 0 to Rightmost = 4 the values index the overlay's list of avatars, so their
// order must match it.
enum class ModularEndgameAvatarPositions : int32_t {
    Undefined = -1,
    Leftmost,
    Left,
    Center,
    Right,
    Rightmost
};

struct ModularEndgameAvatarData {
    std::shared_ptr<MAvatarModel> avatarModel;
    float score = 0;
    bool isPlayer = false;
    std::shared_ptr<engine::render::Sprite> placeIcon{};
    bool isSecondPlace = false;
};

// The positions of the avatars at the end of a match.
struct ModularEndgameAvatars {
    int32_t AvatarsCount() const
    {
        // With Left and Right filled and Center null, the count is 2.
        return int32_t(std::ranges::count_if(
            avatars, [](const auto& place) { return place.first != Position::Undefined && place.second; }));
    }
    bool DoesAvatarDataExist(ModularEndgameAvatarPositions pos) const
    {
        const auto found = avatars.find(pos);
        return found != avatars.end() && found->second;
    }

    using Position = ModularEndgameAvatarPositions;
    std::map<Position, std::shared_ptr<ModularEndgameAvatarData>> avatars;
};

}
