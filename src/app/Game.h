#pragma once

#include "app/Options.h"
#include "app/Platform.h"
#include "engine/core/World.h"
#include "engine/render/Window.h"
#include "engine/ui/Input.h"
#include "engine/ui/ScenePainter.h"

namespace app {

// The running program: its window, its world, and the loop that joins them.
class Game {
public:
    explicit Game(const Options& options);
    ~Game();

    void Run();
    // Plays the script as fast as the machine can, and saves the pictures it asks for.
    void Play(const std::string& script);

private:
    void Step(double realSeconds);

    const Options& m_options;
    engine::render::Window m_window;
    engine::World m_world;
    Platform m_platform;
    engine::ui::Input m_input;
    engine::ui::ScenePainter m_painter;
};

}
