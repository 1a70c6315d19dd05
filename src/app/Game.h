#pragma once

#include "app/Allocator.h"
#include "app/Options.h"
#include "app/Platform.h"
#include "app/ReadyViews.h"
#include "engine/render/Window.h"
#include "engine/scene/World.h"
#include "engine/ui/Input.h"
#include "engine/ui/ScenePainter.h"

namespace app {

// The running program: its window, its world, and the loop that joins them.
class Game {
public:
    // What differs when a Driver steps the frames.
    struct Driven {
        int64_t unixMilliseconds;
        std::string artCache;
        engine::device::Machine::Opener opener;
    };

    explicit Game(const Options& options, const std::optional<Driven>& driven = {});
    ~Game();

    void Run();
    void Take(std::span<const engine::render::WindowEvent> events);
    void Step(double realSeconds); // one frame, which is not drawn
    // A minimised game is in the background, where no frames run and no sounds play. But it goes there only
    // when the player can't miss a match or its signals meanwhile.
    bool IsInBackground() const { return m_isInBackground; }
    // The player finds the game as after a stay in the background. The next frame passes the sleep.
    void PassSleep();
    engine::render::Pixels Screenshot() { return m_painter.Read(); }

private:
    void Notify(engine::render::WindowEvent::Kind kind);
    void FollowSystemDate();
    void LogMachine() const;

    Allocator m_allocator;
    engine::render::Window m_window;
    engine::World m_world;
    Platform m_platform;
    engine::ui::Input m_input;
    engine::ui::ScenePainter m_painter;
    std::optional<ReadyViews> m_readyViews;
    bool m_isMinimised = false;
    bool m_isInBackground = false;
};

}
