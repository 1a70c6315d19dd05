#pragma once

#include "common/services/LocalDataController.h"
#include "engine/WorldTest.h"
#include "engine/device/RemoteSettings.h"
#include "support/TemporaryFolder.h"

#include <chrono>
#include <fstream>
#include <thread>

// A world with the settings service and its facade.
class SettingsTest : public WorldTest {
protected:
    using Settings = common::LocalDataController;

    // The fetch begins with the next frame.
    void Offer(const engine::data::Json& values) { std::ofstream(m_file) << values.Write(); }

    // Fetches and loads them, as the start of the game does.
    void Load(const engine::data::Json& values)
    {
        Offer(values);
        Settings::Instance();
        m_world.Run(0.1);
        Settings::Instance()->LoadRemoteConfig({});
    }

    // Steps the world until other threads have done their part, for at most ten real seconds. With a step of
    // 0, game time does not advance.
    bool RunUntil(const std::function<bool()>& test, double step = engine::Clock::step)
    {
        for (int i = 0; i < 10'000 && !test(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            m_world.Step(step);
        }
        return test();
    }

private:
    TemporaryFolder m_folder;
    std::string m_file = m_folder.path + "/settings.json";
    engine::device::LocalRemoteSettings m_service{m_file};
};
