#pragma once

#include "common/services/LocalDataController.h"
#include "engine/data/Numbers.h"

namespace common {

struct LongSettings {
    // Reads a remote setting that is too large for an int.
    static int64_t GetLong(const std::string& key, int64_t defaultValue)
    {
        const std::string text = LocalDataController::Instance()->GetSetting(key, "");
        return engine::data::ParseNumber<int64_t>(text).value_or(defaultValue);
    }
};

}
