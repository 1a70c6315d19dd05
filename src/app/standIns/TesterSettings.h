#pragma once

#include "engine/core/Ref.h"
#include "engine/device/RemoteSettings.h"

namespace app {

// Lists the players of this machine in the remote settings that name testers. An id that signs in is added,
// unless the settings file has a list of its own.
class TesterSettings : public engine::Owner {
public:
    explicit TesterSettings(engine::device::LocalRemoteSettings& settings);
};

}
