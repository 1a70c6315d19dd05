#pragma once

#include "common/base/SingletonBehaviour.h"
#include "common/services/ISettingsDataSource.h"

#include "engine/core/Event.h"
#include "engine/data/Json.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Component.h"

namespace common {

// Provides the remote settings: every level gate, time-out, switch and text that can change without a new
// version. Each read names a default, which applies until the settings have arrived, and for the whole run if
// they don't.
class LocalDataController final : public Component, public SingletonBehaviour<LocalDataController> {
    COMPONENT(LocalDataController)

public:
    LocalDataController();

    std::string GetSetting(const std::string& key, std::string_view defaultValue) const;
    int GetSettingAsInt(const std::string& key, int defaultValue) const; // 2.5 reads as 2, 3.5 as 4
    bool GetSettingAsBool(const std::string& key, bool defaultValue) const;
    double GetDouble(const std::string& key, double defaultValue) const;
    // Returns a missing value if the setting is absent or is not JSON.
    Json GetSerializedObject(const std::string& key) const;

    // This starts no fetch, because the settings are fetched from the first frame on. It reports their state
    // to all listeners and to the caller.
    void LoadRemoteConfig(const std::function<void(bool success)>& loadCompleted);

    // The listener is called after each load, successful or not. One that is added after a successful load is
    // also called at once.
    template <class Object, class Class>
    void AddRemoteSettingsLoadedListener(Object* owner, void (Class::*listener)())
    {
        m_settingsLoaded.Add(owner, listener);
        if (m_isSettingsLoaded)
            (owner->*listener)();
    }
    template <class Object, class Class>
    void RemoveRemoteSettingsLoadedListener(Object* owner, void (Class::*listener)())
    {
        m_settingsLoaded.Remove(owner, listener);
    }

    // The names and explanations of goods. GoodsText fetches them when they are first needed.
    Json goodsTexts;

    static SpritePointer GetCountryFlagByCode(const std::string& code); // or null

    bool ShowMessageDebug() const { return m_showMessageDebug; }

protected:
    void OnFirstFrame() override;

private:
    std::unique_ptr<ISettingsDataSource> m_dataSource;
    bool m_showMessageDebug = true; // whether messages of the game server are logged
    bool m_isSettingsLoaded = false;
    Event<> m_settingsLoaded;
};

}
