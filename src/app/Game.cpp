#include "app/Game.h"

#include "app/FolderLock.h"
#include "app/Pacer.h"
#include "app/Services.h"
#include "app/driver/ViewStage.h"
#include "common/platform/signIn/FacebookController.h"
#include "engine/content/Assets.h"
#include "engine/core/Background.h"
#include "engine/core/Clock.h"
#include "engine/data/Preferences.h"
#include "engine/scene/SceneLoader.h"
#include "engine/sound/Mixer.h"

#include <ctime>

namespace app {

using engine::Clock;
using engine::data::Preferences;
using engine::render::WindowEvent;
using Kind = WindowEvent::Kind;

namespace {

// This clock keeps running while the machine sleeps, unlike std::chrono::steady_clock.
double SecondsNow()
{
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

constexpr const char* widthKey = "WindowWidth";
constexpr const char* heightKey = "WindowHeight";
constexpr const char* maximisedKey = "Maximised";
constexpr const char* fullScreenKey = "FullScreen";

constexpr double longestFrame = 10;     // After more than this, the machine has slept.
constexpr int64_t smallCorrection = 60; // in seconds; time servers make such ones

// The window opens as the player left it.
engine::render::WindowOptions WindowFor(const Options& options, bool isDriven)
{
    engine::render::WindowOptions window{"Marrowfell", options.width, options.height};
    window.vsync = window.fitsScreen = !isDriven;
    if (isDriven)
        return window;
    const Preferences& last = Preferences::Instance();
    window.fillsScreen = last.Int(fullScreenKey) != 0;
    if (!options.isSized) {
        window.growsWithScreen = !last.Has(widthKey);
        window.width = last.Int(widthKey, window.width);
        window.height = last.Int(heightKey, window.height);
        window.isMaximised = last.Int(maximisedKey) != 0;
    }
    if (const auto icon = engine::content::ReadAsset("icon.svg"))
        window.icon = engine::render::DrawArt(*icon, 128, 128);
    return window;
}

void Remember(const engine::render::Window& window)
{
    Preferences& next = Preferences::Instance();
    next.Set(fullScreenKey, window.IsFullScreen());
    next.Set(maximisedKey, window.IsMaximised());
    if (const auto size = window.ChosenSize()) {
        next.Set(widthKey, size->first);
        next.Set(heightKey, size->second);
    }
}

}

Game::Game(const Options& options, const std::optional<Driven>& driven)
    : m_window(WindowFor(options, driven.has_value())),
      m_platform(options, driven ? driven->opener : engine::device::Machine::OpenWithSystem),
      m_input(m_world, &m_window),
      m_painter(m_window, driven ? driven->artCache : options.data + "/art")
{
    if (driven) {
        Clock::SetWall(driven->unixMilliseconds);
    } else {
        Clock::FollowSystem();
        engine::StartBackground();
    }
    engine::SceneLoader::SetNames({"Loader", "Lobby", "Gin", "Rummy51", "Transition"});
    if (options.testAccounts)
        common::FacebookController::UseCannedData();
    CreateServices();
    if (!options.view.empty())
        ViewStage::Open(options.view);
    else if (!options.scene.empty())
        engine::SceneLoader::Load(options.scene);
    if (engine::IsBackgroundStarted())
        m_readyViews.emplace();
}

Game::~Game()
{
    Preferences::Instance().Save();
}

void Game::Step(double realSeconds)
{
    m_world.Step(realSeconds);
    m_allocator.TouchNewMemory();
    Preferences::Instance().SaveIfDue(Clock::RealNow());
    engine::sound::Mixer::RecoverIfDue(Clock::RealNow());
}

// The player finds the game as after a stay in the background. The sleep is passed in the frame that follows.
void Game::PassSleep()
{
    WindowEvent notice;
    notice.kind = Kind::Minimised;
    m_input.Take({&notice, 1});
    Step(0);
    notice.kind = Kind::Restored;
    m_input.Take({&notice, 1});
}

void Game::FollowSystemDate()
{
    if (!Clock::IsSystemSetAnew())
        return;
    const int64_t before = Clock::UnixSeconds();
    const int64_t offset = Clock::LocalOffset();
    Clock::FollowSystem();
    if (std::abs(Clock::UnixSeconds() - before) > smallCorrection || Clock::LocalOffset() != offset)
        m_world.OnDateCorrected.Raise();
}

void Game::Run()
{
    Pacer pacer;
    double before = SecondsNow();
    double wait = 0;
    bool away = false;
    while (!m_world.IsQuitting()) {
        if (m_platform.machine.TakeOpenedAddress())
            m_window.LeaveWithFocus();
        if (FolderLock::TakeCall())
            m_window.BringToFront();
        const auto events = m_window.Poll(away ? 1 : wait);
        m_input.Take(events);
        const bool wasAway = away;
        for (const WindowEvent& event : events) {
            if (event.kind == Kind::CloseRequested && away)
                m_window.BringToFront(); // for the question
            away = event.kind == Kind::Minimised ||
                   (away && event.kind != Kind::Restored && event.kind != Kind::Quit);
        }
        // In the background, the only frame that runs is the one that reports going there.
        if (away && wasAway)
            continue;

        const double now = SecondsNow();
        double passed = now - std::exchange(before, now);
        // The game's time stands still in the background and while the machine sleeps.
        const bool hasSlept = !wasAway && passed > longestFrame;
        if (hasSlept)
            PassSleep();
        const bool hasPaused = away || wasAway || hasSlept;
        for (int steps = hasPaused ? 1 : pacer.StepsAfter(passed); steps > 0 && !m_world.IsQuitting();
             --steps)
            Step(std::exchange(passed, 0));
        Clock::PassReal(passed);
        FollowSystemDate();
        if (away)
            Preferences::Instance().Save();
        // Presenting a frame waits for the display. If nothing was drawn, sleep until the next step.
        const bool isDrawn = pacer.MayDraw(now, m_window.HasAttention()) && m_painter.Draw();
        wait = isDrawn ? 0 : pacer.UntilNext();
        if (!isDrawn) // Whatever moves is drawn in every frame.
            m_allocator.GiveBackUnused(now);
    }
    Remember(m_window);
}

}
