#pragma once

#include "engine/data/Format.h"

namespace common {

// The server's information about the available versions of this program.
struct VersionData {
    std::string ToString() const
    {
        return Format("[VersionData: version={0}, forceUpdate={1}]", m_version, m_force_update);
    }

    int32_t m_version = 0; // the latest
    bool m_force_update = false;
    bool m_show_age_verification = false;
};

}
