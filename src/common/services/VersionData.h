#pragma once

#include "engine/data/Format.h"

namespace common {

// What the server says about the version of this program.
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
