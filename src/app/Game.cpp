#include "app/Game.h"

#include "app/Pacer.h"
#include "app/Script.h"
#include "engine/content/Assets.h"
#include "engine/core/Clock.h"
#include "engine/data/Preferences.h"
#include "engine/data/Random.h"
#include "engine/scene/SceneLoader.h"
#include "engine/scene/Template.h"

#include <chrono>
#include <ctime>
#include <thread>

namespace app {

using engine::Clock;
using engine::data::Preferences;
using engine::render::WindowEvent;
using Kind = WindowEvent::Kind;

namespace {

// Runs on while the machine sleeps, which the library's steady clock does not.
double SecondsNow()
{
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

}

Game::Game(const Options& options)
    : m_options(options),
      m_window({"Marrowfell", options.width, options.height, options.script.empty()}),
      m_platform(options),
      m_input(m_world, &m_window),
      m_painter(m_window, options.data + "/art")
{
    engine::Template::Make("Services")->KeepAcrossScenes();
    engine::SceneLoader::Load(options.scene);
}

Game::~Game()
{
    Preferences::Instance().Save();
}

void Game::Step(double realSeconds)
{
    m_world.Step(realSeconds);
    Preferences::Instance().SaveIfDue(Clock::RealNow());
}

void Game::Run()
{
    Clock::FollowSystem();
    Pacer pacer;
    double before = SecondsNow();
    double wait = 0;
    bool away = false;
    while (!m_world.IsQuitting()) {
        if (m_platform.machine.TakeOpenedAddress())
            m_window.LeaveWithFocus();
        const auto events = m_window.Poll(away ? 1 : wait);
        m_input.Take(events);
        const bool wasAway = away;
        for (const WindowEvent& event : events)
            away = event.kind == Kind::Minimised ||
                   (away && event.kind != Kind::Restored && event.kind != Kind::Quit);
        // In the background no frames pass but the one that tells of it.
        if (away && wasAway)
            continue;

        const double now = SecondsNow();
        double passed = now - std::exchange(before, now);
        for (int steps = away ? 1 : pacer.StepsAfter(passed); steps > 0 && !m_world.IsQuitting(); --steps)
            Step(std::exchange(passed, 0));
        Clock::PassReal(passed);
        if (away)
            Preferences::Instance().Save();
        // A drawn picture waits for the display; a still one leaves the machine alone.
        wait = m_painter.Draw() ? 0 : pacer.UntilNext();
    }
}

void Game::Play(const std::string& text)
{
    Script script(text);
    engine::data::Random::Shared() = engine::data::Random(1); // the same game each time
    while (!script.IsOver() && !m_world.IsQuitting()) {
        script.Act(Clock::Now(), m_input, [this](const std::string& name) {
            engine::render::SavePng(m_painter.Read(), m_options.pictures + "/" + name);
        });
        Step(Clock::Step);
        // Servers answer in their own time.
        if (script.IsWaiting())
            std::this_thread::sleep_for(std::chrono::duration<double>(Clock::Step));
    }
}

}
