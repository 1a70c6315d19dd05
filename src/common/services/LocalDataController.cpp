#include "common/services/LocalDataController.h"

#include "common/base/Log.h"
#include "common/base/LowerCase.h"

#include "engine/data/Format.h"
#include "engine/device/RemoteSettings.h"
#include "engine/scene/Members.h"
#include "engine/ui/Theme.h"

#include <limits>

namespace common {

using engine::data::ParseNumber;
using engine::device::RemoteSettings;

REGISTER_COMPONENT(LocalDataController)

void LocalDataController::Describe(Members<LocalDataController>& members)
{
    members.Field("m_show_message_debug", &LocalDataController::m_show_message_debug);
}

void LocalDataController::OnFirstFrame()
{
    const auto service = RemoteSettings::Instance();
    if (!service)
        return;
    Log("Fetching the remote settings");
    const auto activated = [](const std::string& error) {
        if (error.empty())
            Log("The remote settings are fetched");
        else
            LogWarning("The remote settings can't be used: " + error);
    };
    const auto fetched = [this, service, activated](const std::string& error) {
        m_dataFetched = true;
        if (error.empty())
            service->Activate(activated);
        else
            LogWarning("Fetching the remote settings failed: " + error);
    };
    service->Fetch(WhileAlive(this, fetched));
}

void LocalDataController::LoadRemoteConfig(const std::function<void(bool success)>& loadCompleted)
{
    m_isSettingsLoaded = m_dataFetched;
    m_settingsLoaded.Raise();
    if (loadCompleted)
        loadCompleted(m_isSettingsLoaded);
}

std::optional<std::string> LocalDataController::TryGetConfigValue(const std::string& key) const
{
    std::string cleaned = key;
    std::erase_if(cleaned, [](unsigned char letter) {
        return letter >= 0x80 || !(std::isalnum(letter) || letter == '_');
    });
    const auto service = RemoteSettings::Instance();
    if (!service || !m_dataFetched) {
        Log("Failed to retrieve remote config for key " + cleaned + ",\nFetch process did not finish");
        return std::nullopt;
    }
    if (service->LastStatus() != RemoteSettings::Status::Success) {
        Log(Format("Failed to retrieve remote config for key {0}, Data fetch failed\nLastFetchStatus: {1}",
                   cleaned, service->LastStatus()));
        return std::nullopt;
    }
    return service->Text(cleaned);
}

std::string LocalDataController::GetSetting(const std::string& key, std::string_view defaultValue) const
{
    return TryGetConfigValue(key).value_or(std::string(defaultValue));
}

int LocalDataController::GetSettingAsInt(const std::string& key, int defaultValue) const
{
    const double value = engine::data::RoundHalfEven(GetDouble(key, defaultValue));
    const bool fits = value >= std::numeric_limits<int>::min() && value <= std::numeric_limits<int>::max();
    return fits ? int(value) : defaultValue;
}

bool LocalDataController::GetSettingAsBool(const std::string& key, bool defaultValue) const
{
    const std::string word = LowerCase(GetSetting(key, ""));
    if (word == "1" || word == "true" || word == "yes" || word == "on")
        return true;
    if (word == "0" || word == "false" || word == "no" || word == "off")
        return false;
    return defaultValue;
}

double LocalDataController::GetDouble(const std::string& key, double defaultValue) const
{
    return ParseNumber<double>(GetSetting(key, "")).value_or(defaultValue);
}

Json LocalDataController::GetSerializedObject(const std::string& key) const
{
    return Json::TryParse(GetSetting(key, ""));
}

SpritePointer LocalDataController::GetCountryFlagByCode(const std::string& code)
{
    return ui::Theme::Sprites().Find("flags/" + code);
}

}
