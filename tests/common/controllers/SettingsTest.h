#pragma once

#include "TemporaryFolder.h"
#include "common/controllers/LocalDataController.h"
#include "engine/WorldTest.h"
#include "engine/device/RemoteSettings.h"

#include <fstream>

// A world with the settings service and its facade.
class SettingsTest : public WorldTest {
protected:
    using Settings = common::controllers::LocalDataController;

    // The fetch begins with the next frame.
    void Offer(const engine::data::Json& values) { std::ofstream(m_file) << values.Write(); }

    // Fetches and loads them, as the start of the game does.
    void Load(const engine::data::Json& values)
    {
        Offer(values);
        Settings::Instance();
        world.Run(0.1);
        Settings::Instance()->LoadRemoteConfig({});
    }

private:
    TemporaryFolder m_folder;
    std::string m_file = m_folder.path + "/settings.json";
    engine::device::LocalRemoteSettings m_service{m_file};
};
