#pragma once

#include "engine/scene/Component.h"

namespace common {
class MAvatarModel;
}
namespace cardGames {

struct LastProgress;

class IProgressView;

// The header of the lobby, which the end of a match shows as well.
class LobbyTopPanelBase : public Component {
    COMPONENT(LobbyTopPanelBase)

public:
    virtual Ref<IProgressView> ProgressBar() const = 0;
    virtual void LoadProgress(const LastProgress& lastProgress, const MAvatarModel& clientAvatarModel) = 0;
    virtual void ShowTop(bool show, bool isSkip) = 0;
    // Removes the marketing banner for good, because a feature needs its room.
    virtual void RemoveBanner() {}
};

}
