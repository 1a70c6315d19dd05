#pragma once

#include "engine/core/Event.h"

#include <functional>
#include <string>

namespace common::comm {

// Settings that the makers can change while the game is in the players' hands. Whoever loads them puts
// itself here, and raises OnLoaded each time; until then everybody's defaults hold.
struct ServerSettings {
    std::function<std::string(const std::string& key, const std::string& otherwise)> GetSetting;
    std::function<int(const std::string& key, int otherwise)> GetSettingAsInt;
    std::function<bool(const std::string& key, bool otherwise)> GetSettingAsBool;
    engine::Event<> OnLoaded;
};

extern ServerSettings Settings;

}
