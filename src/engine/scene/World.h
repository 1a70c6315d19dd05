#pragma once

#include "engine/core/Event.h"

#include <functional>
#include <memory>

namespace engine {

// The phases of a frame in which the engine's modules do their work, in order. Between them the world runs
// posted jobs, hooks and routines; docs/engine.md lists the whole order.
enum class Phase { Input, Tweens, Animators, Particles, Layout };

// Owns all objects and routines, and runs the frames. Only one world exists at a time; each test creates
// its own.
class World {
public:
    World();
    ~World();
    World(const World&) = delete;
    World& operator=(const World&) = delete;

    static World& Current();
    static bool Exists();

    // Runs one frame. Real time may advance by more than the frame's fixed step of game time.
    void Step(double realSeconds);
    void Step();
    void Run(double seconds); // as many frames as fit into this time

    void AddSystem(Phase phase, std::function<void()> run);

    // The window or a test raises these in the input phase.
    Event<> OnBackground; // minimised
    Event<> OnReturn;
    Event<> OnFocusGained; // the player is back from another program
    Event<> OnLowMemory;
    Event<> OnQuit;
    void Quit();
    bool IsQuitting() const { return m_quitting; }

    // Counts the changes that may affect what is drawn. An unchanged frame is not drawn again.
    void MarkChanged()
    {
        ++m_changes;
        ++m_listChanges;
    }
    // For movements and redrawn graphics, which leave the list of the visible graphics as it is.
    void MarkMoved() { ++m_changes; }
    uint64_t Changes() const { return m_changes; }
    uint64_t ListChanges() const { return m_listChanges; } // those by MarkChanged

    struct Parts;
    Parts& GetParts(); // for the engine itself: scene/WorldParts.h

private:
    void Close();

    std::unique_ptr<Parts> m_parts;
    uint64_t m_changes = 0;
    uint64_t m_listChanges = 0;
    bool m_quitting = false;
};

}
