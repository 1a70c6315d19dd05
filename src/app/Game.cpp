#include "app/Game.h"

#include "app/FolderLock.h"
#include "app/Pacer.h"
#include "app/Services.h"
#include "app/SlowFrames.h"
#include "app/driver/ViewStage.h"
#include "common/base/Log.h"
#include "common/platform/signIn/FacebookController.h"
#include "engine/content/Assets.h"
#include "engine/core/Background.h"
#include "engine/core/Clock.h"
#include "engine/data/Format.h"
#include "engine/data/Preferences.h"
#include "engine/scene/SceneLoader.h"
#include "engine/sound/Mixer.h"
#include "rummy/match/MatchGate.h"

#include <algorithm>
#include <ctime>
#include <sys/utsname.h>

namespace app {

using engine::Clock;
using engine::data::Preferences;
using engine::render::WindowEvent;
using engine::sound::Mixer;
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
constexpr const char* monitorKey = "Monitor";

constexpr double longestFrame = 10; // After more than this, the machine has slept.
constexpr double shortestSleep = 1; // After more than this, it may have.
constexpr double unseenFrame = 0.2; // A hidden window runs the steps of this time at once.

// The window opens as the player left it.
engine::render::WindowOptions WindowFor(const Options& options, bool isDriven)
{
    engine::render::WindowOptions window{"Marrowfell", options.width, options.height};
    window.vsync = window.fitsScreen = !isDriven;
    if (isDriven)
        return window;
    const Preferences& last = Preferences::Instance();
    window.fillsScreen = last.Int(fullScreenKey) != 0;
    window.monitor = std::max(last.Int(monitorKey), 0);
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
    next.Set(monitorKey, window.Monitor());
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
        Clock::EnterNewZone();
        engine::StartBackground();
    }
    engine::SceneLoader::SetNames({"Loader", "Lobby", "Gin", "Rummy51", "Transition"});
    if (options.testAccounts)
        common::FacebookController::UseCannedData();
    m_platform.machine.NotOpened.Add(&m_platform.machine,
                                     [this](const std::string&) { m_window.LeaveWithFocus(false); });
    CreateServices();
    LogMachine();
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

// Support asks for these first.
void Game::LogMachine() const
{
    utsname system{};
    uname(&system);
    common::Log(engine::data::Format("Marrowfell {0} on {1} {2}, {3}, {4} x {5} pixels",
                                     m_platform.machine.Info().appVersion, system.sysname, system.release,
                                     m_window.Description(), m_window.Width(), m_window.Height()));
}

void Game::Notify(Kind kind)
{
    WindowEvent notice;
    notice.kind = kind;
    m_input.Take({&notice, 1});
}

void Game::Take(std::span<const WindowEvent> events)
{
    for (const WindowEvent& event : events) {
        switch (event.kind) {
        case Kind::Minimised:
            m_isMinimised = true;
            Notify(Kind::PointersLost);
            break;
        case Kind::Restored:
            m_isMinimised = false;
            if (std::exchange(m_isInBackground, false)) {
                Mixer::GoOn();
                Notify(Kind::Restored);
            }
            break;
        case Kind::Quit: // The last frame runs in any case.
            m_isMinimised = m_isInBackground = false;
            [[fallthrough]];
        default:
            m_input.Take({&event, 1});
        }
    }
}

void Game::Step(double realSeconds)
{
    const bool goesToBackground = m_isMinimised && rummy::MayRest();
    if (goesToBackground)
        Notify(Kind::Minimised);
    m_world.Step(realSeconds);
    m_allocator.TouchNewMemory();
    Preferences::Instance().SaveIfDue(Clock::RealNow());
    Mixer::RecoverIfDue(Clock::RealNow());
    if (goesToBackground) {
        m_isInBackground = true; // and runs no more frames
        Preferences::Instance().Save();
        Mixer::Rest();
    }
}

void Game::PassSleep()
{
    Notify(Kind::Minimised);
    Step(0);
    Notify(Kind::Restored);
}

void Game::FollowSystemDate()
{
    if (Clock::IsSystemSetAnew())
        Clock::FollowSystem();
}

void Game::Run()
{
    Pacer pacer;
    SlowFrames slowFrames;
    double before = SecondsNow();
    double wait = 0;
    bool isMoving = false; // The last step has changed the picture.
    while (!m_world.IsQuitting()) {
        if (m_platform.machine.TakeOpenedAddress())
            m_window.LeaveWithFocus();
        if (m_platform.machine.TakeCallOfPlayer())
            m_window.AskForAttention();
        if (const auto links = FolderLock::TakeCalls()) {
            m_window.BringToFront();
            for (const std::string& link : *links)
                m_platform.FollowLink(link);
        }
        const bool wasInBackground = m_isInBackground;
        const auto events = m_window.Poll(wasInBackground ? 1 : wait);
        Take(events);
        if (m_isMinimised && std::ranges::count(events, Kind::CloseRequested, &WindowEvent::kind) > 0)
            m_window.BringToFront(); // for the question
        // In the background, the only frame that runs is the one that reports going there.
        if (m_isInBackground && wasInBackground)
            continue;

        const double now = SecondsNow();
        const double passed = now - std::exchange(before, now);
        // The game's time stands still in the background and while the machine sleeps.
        const bool hasSlept = !wasInBackground && passed > longestFrame;
        if (hasSlept)
            PassSleep();
        // The date is read with the time, because the machine may also sleep during the steps.
        Clock::PassReal(passed);
        const auto hasFrames = [this] { return !m_isInBackground && !m_world.IsQuitting(); };
        const bool hasPaused = wasInBackground || hasSlept;
        if (!hasPaused) // The step after a pause measures how long it was, and a new date would count, too.
            FollowSystemDate();
        if (passed > shortestSleep)
            m_window.LoseFrame();
        if (hasPaused || m_window.IsHidden())
            slowFrames.BeginAnew();
        else if (const auto rate = slowFrames.EndingAt(now, passed))
            common::LogWarning(engine::data::Format("Only {0} frames a second in the last {1} seconds", *rate,
                                                    SlowFrames::stretch));
        const int due = hasPaused ? 1 : pacer.StepsAfter(passed);
        for (int steps = due; steps > 0 && hasFrames(); --steps)
            Step(0);
        // Presenting a frame waits for the display. If nothing was drawn, sleep until the next step.
        const bool isHidden = m_window.IsHidden();
        const bool isDrawn = !isHidden && pacer.MayDraw(now, m_window.HasAttention()) && m_painter.Draw();
        if (due > 0)
            isMoving = isDrawn;
        wait = isDrawn ? 0 : isHidden ? unseenFrame : pacer.UntilNext(isMoving);
        if (!isDrawn) // Whatever moves is drawn in every frame.
            m_allocator.GiveBackUnused(now);
    }
    Remember(m_window);
}

}
