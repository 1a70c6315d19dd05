#pragma once

#include "engine/motion/Curve.h"
#include "engine/scene/Component.h"

#include <vector>

namespace engine::motion {

// Throws particles while its object is shown. What it throws is data of its template.
class Emitter final : public Component {
    COMPONENT(Emitter)

public:
    struct Particle {
        Vector2 place; // in the object's own units
        Vector2 speed;
        float turn = 0; // degrees
        float turnSpeed = 0;
        float size = 0;
        Colour colour;
        float age = 0;  // 0 to 1
        float life = 0; // seconds
    };

    void Play();  // begins anew
    void Stop();  // the living ones finish
    void Clear(); // they go at once
    bool IsEmitting() const { return m_emitting; }
    const std::vector<Particle>& Particles() const { return m_particles; }

    float rate = 10;           // a second
    int burst = 0;             // at once, when it begins
    float duration = 0;        // of the emission in seconds; 0 is endless
    Vector2 life{1, 1};        // seconds, from and to
    Vector2 speed{100, 100};   // units a second
    Vector2 direction{0, 360}; // degrees, 0 is right and 90 up
    Vector2 area;              // they begin anywhere in it
    Vector2 pull;              // units a second, each second
    Vector2 size{16, 16};
    Vector2 turning; // degrees a second
    Colour startColour;
    Colour endColour{1, 1, 1, 0};
    Curve sizeOverLife; // times the size; without keys it stays

private:
    bool m_emitting = false;
    std::vector<Particle> m_particles;
};

}
