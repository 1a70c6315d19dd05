#pragma once

#include "engine/data/Format.h"

namespace common {

// The server's information about the available versions of this program.
struct VersionData {
    std::string ToString() const
    {
        return Format("[VersionData: version={0}, forceUpdate={1}]", version, forceUpdate);
    }

    int32_t version = 0; // the latest
    bool forceUpdate = false;
    bool showAgeVerification = false;
};

}
