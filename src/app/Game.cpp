#include "app/Game.h"

#include "app/Script.h"
#include "engine/content/Assets.h"
#include "engine/core/Clock.h"
#include "engine/data/Preferences.h"
#include "engine/data/Random.h"
#include "engine/scene/SceneLoader.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Template.h"

#include <chrono>
#include <thread>

namespace app {

using engine::Clock;
using engine::render::WindowEvent;

namespace {

// A slow screen gets several steps for a picture; what is left beyond these is dropped.
constexpr int mostSteps = 4;

double SecondsNow()
{
    using namespace std::chrono;
    return duration<double>(steady_clock::now().time_since_epoch()).count();
}

}

Game::Game(const Options& options)
    : m_options(options),
      m_window({"Marrowfell", options.width, options.height, options.script.empty()}),
      m_platform(options),
      m_input(m_world, &m_window),
      m_painter(m_window, options.data + "/art")
{
    engine::Screen::SetWindow(m_window.Width(), m_window.Height());
    engine::Template::Make("Services")->KeepAcrossScenes();
    engine::SceneLoader::Load(options.scene);
}

Game::~Game()
{
    engine::data::Preferences::Instance().Save();
}

void Game::Step(double realSeconds)
{
    m_world.Step(realSeconds);
    engine::data::Preferences::Instance().SaveIfDue(Clock::RealNow());
}

void Game::Run()
{
    Clock::FollowSystem();
    double before = SecondsNow();
    double due = Clock::Step;
    double wait = 0;
    bool away = false;
    while (!m_world.IsQuitting()) {
        const auto events = m_window.Poll(away ? 1 : wait);
        m_input.Take(events);
        for (const WindowEvent& event : events) {
            away = event.kind == WindowEvent::Kind::Minimised ||
                   (away && event.kind != WindowEvent::Kind::Restored);
            if (event.kind == WindowEvent::Kind::Resized)
                engine::Screen::SetWindow(m_window.Width(), m_window.Height());
        }
        // In the background no frames pass but the one that tells of it.
        if (away && events.empty())
            continue;

        const double now = SecondsNow();
        const double passed = now - before;
        before = now;
        due = std::min(due + passed, mostSteps * Clock::Step);
        double real = passed;
        while (due >= Clock::Step && !m_world.IsQuitting()) {
            due -= Clock::Step;
            Step(real);
            real = 0;
        }
        Clock::PassReal(real);
        // A drawn picture waits for the display; a still one leaves the machine alone.
        wait = m_painter.Draw() ? 0 : Clock::Step - due;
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
