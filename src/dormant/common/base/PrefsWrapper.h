/*
 * Keeps flags in the preferences and reads them back as integers, so a stored 2 counts as false.
 */
#pragma once

#include "engine/data/Preferences.h"

namespace common {

// Boolean preferences, in which only 1 is true.
class PrefsWrapper {
public:
    static bool GetBool(const std::string& key)
    {
        return engine::data::Preferences::Instance().Int(key) == 1;
    }
    static void SetBool(const std::string& key, bool value)
    {
        engine::data::Preferences::Instance().Set(key, value);
    }
};

}
