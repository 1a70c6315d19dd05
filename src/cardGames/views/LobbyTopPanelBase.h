#pragma once

#include "engine/scene/Component.h"

namespace common::models {
class MAvatarModel;
}
namespace cardGames::models {
struct LastProgress;
}

namespace cardGames::views {

class IProgressView;

// The header of the lobby, which the end of a match shows as well.
class LobbyTopPanelBase : public engine::Component {
    COMPONENT(LobbyTopPanelBase)

public:
    virtual engine::Ref<IProgressView> ProgressBar() const = 0;
    virtual void LoadProgress(const models::LastProgress& lastProgress,
                              const common::models::MAvatarModel& clientAvatarModel) = 0;
    virtual void ShowTop(bool show, bool animate, bool show_dots, bool isEndOfMatch, bool interactable,
                         bool isSkip) = 0;
};

}
