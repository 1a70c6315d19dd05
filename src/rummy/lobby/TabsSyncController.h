#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

#include <string>

namespace rummy {

// Stands above the tab bars of the lobby, so that all of them are on one page, and the next start begins
// there.
class TabsSyncController final : public Component {
    COMPONENT(TabsSyncController)

public:
    void AttemptToSyncAllTabs(const std::string& pageTitle);

    Event<std::string> OnPageChanged;
};

}
