#pragma once

#include "common/services/VersionData.h"
#include "foundation/Callback.h"

#include <functional>
#include <string_view>

namespace cardGames {

// Knows this program's version, whether there is a newer one, and where to get it.
class VersionController {
public:
    using Action = Callback<>;

    static int GetCurrentVersionCode(); // 1.2.3 is 1,002,003

    // Tells the player about a newer version, or continues if there is none.
    static void CheckVersion(const VersionData& versionData, int currentVersion,
                             const Action& onNoNewVersion);
    static void OpenAppStore();
};

}
