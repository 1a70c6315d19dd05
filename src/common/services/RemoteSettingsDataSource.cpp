/*
 * Init starts a fetch from the platform's service and activates what it brings, while the other
 * methods only look at the state reached so far. They share m_dataFetched: until the fetch has
 * ended, TryGetConfigValue finds no value.
 */
#include "common/services/RemoteSettingsDataSource.h"

#include "common/base/Log.h"

#include "engine/device/RemoteSettings.h"

namespace common {

using engine::device::RemoteSettings;

void RemoteSettingsDataSource::Init()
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
        // This is set after a failure too, so that LoadRemoteConfig can report the end.
        // TryGetConfigValue therefore also checks the service's last status.
        m_dataFetched = true;
        if (error.empty())
            service->Activate(activated);
        else
            LogWarning("Fetching the remote settings failed: " + error);
    };
    service->Fetch(WhileAlive(this, fetched));
}

void RemoteSettingsDataSource::LoadRemoteConfig(LoadCompleteCallback onLoadCompleteCallback)
{
    if (onLoadCompleteCallback)
        onLoadCompleteCallback(m_dataFetched);
}

std::optional<std::string> RemoteSettingsDataSource::TryGetConfigValue(const std::string& key, bool) const
{
    std::string cleaned = key;
    // Only ASCII letters, digits and underscores stay in the key, so "shop.price-2" is looked up
    // as "shopprice2".
    std::erase_if(cleaned, [](unsigned char letter) {
        return letter >= 0x80 || !(std::isalnum(letter) || letter == '_');
    });
    const auto service = RemoteSettings::Instance();
    if (!service || !m_dataFetched || service->LastStatus() != RemoteSettings::Status::Success)
        return std::nullopt;
    // An operator who empties a setting brings the game's own value back.
    const auto text = service->Text(cleaned);
    return text && !text->empty() ? text : std::nullopt;
}

}
