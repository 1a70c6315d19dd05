/*
 * Loads the settings as one JSON file through RemoteAssetManager, keeps them in m_settings and
 * answers look-ups from there as text. The constructor routes the loader's error messages, with
 * their retry, to the connection error handler. A look-up converts a plain value directly, and for
 * an array it tests the conditions of the pairs in order.
 */
#include "dormant/common/services/JsonSettingsFileDataSource.h"

#include "common/base/Log.h"
#include "common/content/RemoteAssetManager.h"
#include "common/popups/ConnectionErrorHandler.h"
#include "engine/data/Text.h"

namespace common {

namespace {

// Text is returned as it stands; other values, such as numbers and objects, are returned as
// written JSON.
std::string TextOf(const Json& value)
{
    return value.IsText() ? value.Text() : value.Write();
}

}

JsonSettingsFileDataSource::JsonSettingsFileDataSource(int appVersion) : m_appVersion(appVersion)
{
    RemoteAssetManager::Instance()->ShowErrorMessageFromLoader.Add(
        this, [this](bool, const std::function<void()>& retry) {
            ConnectionErrorHandler::ShowInternetConnectionErrorMessage({this, retry});
        });
}

void JsonSettingsFileDataSource::LoadRemoteConfig(LoadCompleteCallback onLoadCompleteCallback)
{
    Log("LocalDataController loading remote settings");
    const auto loaded = [this, done = std::move(onLoadCompleteCallback)](bool success, const Json& file) {
        if (!success)
            return LoadRemoteConfig(done);
        m_settings = file;
        if (done)
            done(true);
    };
    RemoteAssetManager::Instance()->LoadJSON(
        "client_config.json", RemoteAssetManager::CacheRefreshInterval::EveryHour, this, loaded);
}

std::optional<std::string> JsonSettingsFileDataSource::TryGetConfigValue(const std::string& key,
                                                                         bool getExplicit) const
{
    const Json& setting = m_settings[key];
    if (!setting)
        return std::nullopt;
    // The explicit form gives the whole setting as JSON, with its conditions unevaluated.
    if (getExplicit)
        return setting.Write();
    if (!setting.IsArray())
        return TextOf(setting);
    // In the header's example, version 1002000 gets 5, while 1001999 fails the first pair and gets
    // 3 from "default". A pair without a second element is skipped. If no pair fits, the result is
    // the same as for a missing key.
    for (const Json& pair : setting) {
        if (pair[1] && SettingsCheckCondition(pair[0].Text()))
            return TextOf(pair[1]);
    }
    return std::nullopt;
}

// Every term must hold. A number is the lowest version, and the game counts as the platform "and".
bool JsonSettingsFileDataSource::SettingsCheckCondition(const std::string& condition) const
{
    // Words other than "web" and "ios" hold, which is why "default" fits everywhere. It must stand
    // last, or the pairs after it are never reached.
    return std::ranges::all_of(engine::data::Split(condition, "|"), [this](const auto& term) {
        if (const auto version = engine::data::ParseNumber<int>(term))
            return m_appVersion >= *version;
        return term != "web" && term != "ios";
    });
}

}
