#pragma once

#include "engine/motion/Curve.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Theme.h"

#include <optional>
#include <vector>

namespace engine::ui {

// Throws particles while its object is shown. The fields are what its template says of them; pairs
// are the ends of a range.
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
        // As it is now.
        float size = 0;
        Colour colour{};
    };
    static constexpr size_t most = 500; // at a time

    void Play();  // from the start, with its burst
    void Stop();  // the living ones finish
    void Clear(); // they go at once
    bool IsEmitting() const { return m_emitting; }
    const std::vector<Particle>& Particles() const { return m_particles; }

    render::SpritePointer sprite; // a plain square without one
    float rate = 10;              // a second
    int burst = 0;                // at once, at the start
    float duration = 0;           // seconds; 0 is without end
    Vector2 life{1, 1};           // seconds
    Vector2 speed{100, 100};      // units a second
    Vector2 angle{0, 360};        // degrees; 0 throws to the right, 90 up
    Vector2 pull;                 // units a second, more in each second
    Vector2 area;                 // they begin anywhere in it
    Vector2 particleSize{16, 16}; // of the longer side
    Vector2 startTurn;            // degrees
    Vector2 turning;              // degrees a second
    motion::Curve sizeOverLife;   // factor; without keys the size stays
    Colour startColour;           // both on top of the emitter's own colour
    Colour endColour{1, 1, 1, 0};
    bool trails = false;      // particles stay behind when the object moves
    std::optional<int> order; // over the whole screen; without it they lie where the object does
    Layer layer = Layer::Default;

    std::optional<GroupOrder> OwnOrder() const override;

    // For the list of those that are awake.
    void Step();
    bool StaysAwake() { return m_listed = m_emitting || !m_particles.empty(); }

protected:
    void OnEnabled() override { Play(); }
    void OnDisabled() override;

private:
    void Draw(Sketch& sketch) const override;
    Rect Extent() const override;
    void Emit(int count);

    std::vector<Particle> m_particles;
    double m_clock = 0;
    double m_passed = 0; // since the start
    double m_due = 0;    // particles, with the part of the next one
    Vector3 m_origin;    // on the screen, in the step before
    bool m_begins = false;
    bool m_emitting = false;
    bool m_listed = false;
};

}
