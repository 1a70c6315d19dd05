#pragma once

#include "common/services/ISettingsDataSource.h"

namespace common {

// Reads the platform's remote-settings service, from which it fetches once in a run.
class RemoteSettingsDataSource final : public ISettingsDataSource {
public:
    void Init() override;
    // Starts nothing: it answers at once whether the fetch has ended.
    void LoadRemoteConfig(LoadCompleteCallback onLoadCompleteCallback) override;

private:
    std::optional<std::string> TryGetConfigValue(const std::string& key, bool getExplicit) const override;

    bool m_dataFetched = false; // The fetch has ended, perhaps with a failure.
};

}
