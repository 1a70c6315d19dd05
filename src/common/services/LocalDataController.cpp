/*
 * Passes each read of a setting to the data source that it owns and tells listeners when a load
 * has ended. The reads do not check whether settings have arrived; the source falls back to the
 * caller's default for a key without a value.
 */
#include "common/services/LocalDataController.h"

#include "common/services/RemoteSettingsDataSource.h"

#include "engine/scene/Members.h"
#include "engine/ui/Theme.h"

namespace common {

REGISTER_COMPONENT(LocalDataController, m_showMessageDebug)

LocalDataController::LocalDataController() : m_dataSource(std::make_unique<RemoteSettingsDataSource>()) {}

void LocalDataController::OnFirstFrame()
{
    m_dataSource->Init();
}

void LocalDataController::LoadRemoteConfig(const std::function<void(bool success)>& loadCompleted)
{
    // Until this load reports back, a new listener is only registered and waits for the event.
    m_isSettingsLoaded = false;
    m_dataSource->LoadRemoteConfig([this, loadCompleted](bool success) {
        // Set before the event, so that a listener added during it sees the new state. The
        // caller's own callback comes last, when the listeners have been told of the result.
        m_isSettingsLoaded = success;
        m_settingsLoaded.Raise();
        if (loadCompleted)
            loadCompleted(success);
    });
}

std::string LocalDataController::GetSetting(const std::string& key, std::string_view defaultValue) const
{
    return m_dataSource->GetString(key, defaultValue);
}

int LocalDataController::GetSettingAsInt(const std::string& key, int defaultValue) const
{
    return m_dataSource->GetInt(key, defaultValue);
}

bool LocalDataController::GetSettingAsBool(const std::string& key, bool defaultValue) const
{
    return m_dataSource->GetBool(key, defaultValue);
}

double LocalDataController::GetDouble(const std::string& key, double defaultValue) const
{
    return m_dataSource->GetDouble(key, defaultValue);
}

Json LocalDataController::GetSerializedObject(const std::string& key) const
{
    return m_dataSource->GetSerializedObject(key);
}

SpritePointer LocalDataController::GetCountryFlagByCode(const std::string& code)
{
    // The code is used as it is given: "us" looks for "flag/us".
    return ui::Theme::Sprites().Find("flag/" + code);
}

}
