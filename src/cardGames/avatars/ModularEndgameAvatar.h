/*
 * Groups references to the widgets that show one player's name, points, chat, avatar and place,
 * and makes them reachable by name.
 */
#pragma once

#include "cardGames/avatars/MAvatarView.h"

namespace cardGames {

// The parts of one player's place in the overlay at the end of a match.
struct ModularEndgameAvatar {
    // The strings are keys of their own, apart from the C++ names. A member added below also needs
    // a line here to be found by name.
    static void Describe(Members<ModularEndgameAvatar>& members)
    {
        members.Field("PlayerName", &ModularEndgameAvatar::PlayerName)
            .Field("PlayerPoints", &ModularEndgameAvatar::PlayerPoints)
            .Field("PlayerChatBubble", &ModularEndgameAvatar::PlayerChatBubble)
            .Field("PlayerChatText", &ModularEndgameAvatar::PlayerChatText)
            .Field("ClientAvatar", &ModularEndgameAvatar::ClientAvatar)
            .Field("PlaceIcon", &ModularEndgameAvatar::PlaceIcon);
    }

    Ref<ui::LabelBase> PlayerName;
    Ref<ui::LabelBase> PlayerPoints;
    Ref<SceneObject> PlayerChatBubble;
    Ref<ui::LabelBase> PlayerChatText;
    Ref<MAvatarView> ClientAvatar;
    Ref<ui::Image> PlaceIcon;
};

}
