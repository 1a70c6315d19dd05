#pragma once

#include "engine/data/Json.h"

#include <functional>
#include <optional>
#include <string>

namespace common {

// Where LocalDataController gets its settings. A source finds the text of a key; the typed reads return the
// caller's default when there is none, or when it does not convert.
class ISettingsDataSource : public Owner {
public:
    using LoadCompleteCallback = std::function<void(bool loadSuccess)>;

    // Runs once, in the first frame of the game.
    virtual void Init() {}
    virtual void LoadRemoteConfig(LoadCompleteCallback onLoadCompleteCallback) = 0;

    // With `getExplicit`, a source whose values can have conditions returns the value as it is written.
    std::string GetString(const std::string& key, std::string_view defaultValue,
                          bool getExplicit = false) const;
    int GetInt(const std::string& key, int defaultValue) const; // 2.5 reads as 2, 3.5 as 4
    bool GetBool(const std::string& key, bool defaultValue) const;
    double GetDouble(const std::string& key, double defaultValue) const;
    Json GetSerializedObject(const std::string& key) const; // missing unless the text is JSON

private:
    virtual std::optional<std::string> TryGetConfigValue(const std::string& key, bool getExplicit) const = 0;
};

}
