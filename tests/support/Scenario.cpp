#include "support/Scenario.h"

#include "common/base/Deployment.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Screen.h"
#include "support/Environment.h"

#include <iostream>

namespace {

app::Driver::Options Complete(app::Driver::Options options)
{
    // The choices of whoever runs the tests stay.
    setenv("SDL_VIDEODRIVER", "dummy", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    if (const char* seed = std::getenv("SCENARIO_SEED"))
        options.seed = std::strtoull(seed, nullptr, 10);

    const auto build = std::filesystem::path(MadeAssetsFolder).parent_path();
    const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
    std::string name = std::string(test.test_suite_name()) + "." + test.name();
    std::ranges::replace(name, '/', '.');
    options.screenshots = build / "screenshots" / name;
    options.artCache = build / "art";
    std::filesystem::remove_all(options.screenshots);
    return options;
}

}

Scenario::Scenario(app::Driver::Options options) : game(Complete(std::move(options))) {}

void Scenario::TearDown()
{
    if (game.IsRunning())
        engine::Screen::SetWindow(1600, 900);
    game.Stop();
    for (const std::string& problem : game.TakeProblems())
        ADD_FAILURE() << problem;
    if (std::getenv("SCENARIO_LOG"))
        std::cout << game.Log();

    // Unit tests may follow in the same program.
    UseProgramDataFolder();
    engine::data::Preferences::Instance().DeleteAll();
    common::Deployment::Current() = {};
}
