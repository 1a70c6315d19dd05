#pragma once

#include "engine/motion/Curve.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Theme.h"

#include <optional>
#include <vector>

namespace engine::ui {

// Emits particles while its object is shown. Templates set the public fields; a pair is the minimum and the
// maximum of a range.
class Emitter final : public Graphic {
    COMPONENT(Emitter)

public:
    Emitter() : Graphic(false) {}

    struct Particle {
        Vector2 place; // in the object's own units
        Vector2 speed;
        float turn;
        float turning;
        float startSize;
        float life; // seconds
        float age = 0;
        // The current size.
        float size = 0;
        Colour colour{};

        Rect Extent() const; // in the object's own units
    };
    static constexpr size_t most = 500; // at a time

    void Play();  // restarts, with the burst
    void Stop();  // existing particles finish
    void Clear(); // removes all particles at once
    bool IsEmitting() const { return m_emitting; }
    const std::vector<Particle>& Particles() const { return m_particles; }

    render::SpritePointer sprite; // a plain square without one
    float rate = 10;              // particles per second
    int burst = 0;                // at once, at the start
    float duration = 0;           // seconds; 0 is endless
    Vector2 life{1, 1};           // seconds
    Vector2 speed{100, 100};      // units per second
    Vector2 angle{0, 360};        // degrees; 0 is to the right, 90 is up
    Vector2 pull;                 // acceleration, in units per second squared
    Vector2 area;                 // particles start anywhere in it
    Vector2 particleSize{16, 16}; // of the longer side
    Vector2 startTurn;            // degrees
    Vector2 turning;              // degrees per second
    motion::Curve sizeOverLife;   // factor; without keys the size stays
    Colour startColour;           // both are multiplied by the emitter's own colour
    Colour endColour{1, 1, 1, 0};
    bool trails = false;      // particles stay behind when the object moves, unless its sorting group moves
    std::optional<int> order; // a screen-wide draw order; by default they are drawn with the object
    Layer layer = Layer::Default;

    std::optional<GroupOrder> OwnOrder() const override;

    // AwakeList calls these.
    void Step();
    bool StaysAwake() { return m_listed = m_emitting || !m_particles.empty(); }

protected:
    void OnEnabled() override { Play(); }
    void OnDisabled() override;

private:
    void Draw(Sketch& sketch) const override;
    Rect Extent() const override;
    void Emit(int count);
    Vector2 Trail();

    std::vector<Particle> m_particles;
    double m_clock = 0;
    double m_passed = 0; // since the start
    double m_due = 0;    // particles to emit, including a fraction
    Vector3 m_origin;    // where the object was in the previous step
    bool m_begins = false;
    bool m_emitting = false;
    bool m_listed = false;
};

}
