#pragma once

#include "cardGames/models/ModelManager.h"

namespace rummy {

// Helpers for choosing the player's avatar outside the editor.
class RummyAvatarCreationController {
public:
    static void SetSelectedAvatar(std::shared_ptr<MAvatarModel> model)
    {
        ModelManager::Instance()->user->SetMAvatar(std::move(model));
    }
    static std::shared_ptr<MAvatarModel> CreateConcreteGuestData()
    {
        return std::make_shared<MAvatarModel>(MAvatarModel::MAvatarMode::Guest, "");
    }
};

}
