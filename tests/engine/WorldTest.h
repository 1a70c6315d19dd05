#pragma once

#include "engine/core/Clock.h"
#include "engine/core/Console.h"
#include "engine/scene/Members.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

// A fresh world for each test, on a manual clock. The console's messages are recorded.
class WorldTest : public testing::Test {
protected:
    WorldTest()
    {
        engine::console::SetSink([this](auto, const std::string& line) { m_console.push_back(line); });
    }
    ~WorldTest() override { engine::console::SetSink({}); }

    bool Logged(std::string_view part) const
    {
        return std::ranges::any_of(m_console, [&](const auto& line) { return line.find(part) != line.npos; });
    }

    std::vector<std::string> m_console;
    engine::World m_world;
};
