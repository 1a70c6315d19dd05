#pragma once

#include "engine/core/Event.h"

#include <functional>
#include <memory>

namespace engine {

// The parts of a frame at which the engine's rooms do their work, in their order. Between them the
// world runs posted jobs, hooks and routines: docs/engine.md has the whole order.
enum class Phase { Input, Tweens, Animators, Particles, Layout };

// All that lives while the program runs: objects, routines, and the order of a frame.
// There is one at a time; each test makes its own.
class World {
public:
    World();
    ~World();
    World(const World&) = delete;
    World& operator=(const World&) = delete;

    static World& Current();
    static bool Exists();

    // One frame. Real time may have moved on by more than the frame's one step of game time.
    void Step(double realSeconds);
    void Step();
    void Run(double seconds); // as many frames as fit into this time

    void AddSystem(Phase phase, std::function<void()> run);

    // Raised in the first part of a frame: by the window, or by tests.
    Event<> OnBackground; // minimised
    Event<> OnReturn;
    Event<> OnLowMemory;
    Event<> OnQuit;
    void Quit();
    bool IsQuitting() const { return m_quitting; }

    // Counts everything that may change the picture: a still frame is not drawn again.
    void MarkChanged() { ++m_changes; }
    uint64_t Changes() const { return m_changes; }

    struct Parts;
    Parts& GetParts(); // for the engine itself: core/WorldParts.h

private:
    std::unique_ptr<Parts> m_parts;
    uint64_t m_changes = 0;
    bool m_quitting = false;
};

}
