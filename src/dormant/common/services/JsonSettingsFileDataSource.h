#pragma once

#include "common/services/ISettingsDataSource.h"

namespace common {

// A source of settings that reads one JSON file of the content server. A value can depend on the platform and
// the version; the first pair whose condition holds counts:
//
//     { "MinLevel": [["and|1002000", 5], ["default", 3]], "Greeting": "Hello" }
class JsonSettingsFileDataSource final : public ISettingsDataSource {
public:
    explicit JsonSettingsFileDataSource(int appVersion);

    // Tries until the file arrives, so the callback only ever gets true.
    void LoadRemoteConfig(LoadCompleteCallback onLoadCompleteCallback) override;

private:
    std::optional<std::string> TryGetConfigValue(const std::string& key, bool getExplicit) const override;
    bool SettingsCheckCondition(const std::string& condition) const;

    int m_appVersion;
    Json m_settings;
};

}
