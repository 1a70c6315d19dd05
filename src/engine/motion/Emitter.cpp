/*
 * Simulates particles in the object's own units. Play resets the timing, throws the burst and
 * enters the emitter in a list once; Step then moves the living particles, removes the expired,
 * throws new ones and refreshes size and colour. Emit creates particles for both, with random
 * values from the template's ranges. Stop only ends the throwing, so Step carries on with the
 * particles still alive.
 */
#include "engine/motion/Emitter.h"

#include "engine/core/Clock.h"
#include "engine/data/Random.h"
#include "engine/motion/AwakeList.h"
#include "engine/scene/Members.h"

#include <numbers>

namespace engine::motion {

REGISTER_COMPONENT(Emitter)

void Emitter::Describe(Members<Emitter>& members)
{
    members.Field("rate", &Emitter::rate)
        .Field("burst", &Emitter::burst)
        .Field("duration", &Emitter::duration)
        .Field("life", &Emitter::life)
        .Field("speed", &Emitter::speed)
        .Field("angle", &Emitter::angle)
        .Field("pull", &Emitter::pull)
        .Field("area", &Emitter::area)
        .Field("particleSize", &Emitter::particleSize)
        .Field("turn", &Emitter::turn)
        .Field("turning", &Emitter::turning)
        .Field("sizeOverLife", &Emitter::sizeOverLife)
        .Field("startColour", &Emitter::startColour)
        .Field("endColour", &Emitter::endColour)
        .Field("trails", &Emitter::trails)
        .Operation("Play", &Emitter::Play)
        .Operation("Stop", &Emitter::Stop)
        .Operation("Clear", &Emitter::Clear);
}

void Emitter::Play()
{
    if (!IsRunning())
        return;
    m_emitting = true;
    m_clock = Clock::Now();
    // Particles from an earlier run stay; only the emission starts over.
    m_passed = m_due = 0;
    m_origin = Object()->Position();
    Emit(burst);
    // The flag stays set, so playing again doesn't add the emitter a second time.
    if (!std::exchange(m_listed, true))
        AwakeList<Emitter, Phase::Particles>::Add(this);
}

void Emitter::Stop()
{
    m_emitting = false;
}

void Emitter::Clear()
{
    m_particles.clear();
    Object()->MarkChanged();
}

void Emitter::OnDisabled()
{
    Stop();
    Clear();
}

void Emitter::Step()
{
    const double now = Clock::Now();
    const double seconds = now - std::exchange(m_clock, now);
    // This is where the previous position now lies in local units, so it must be taken before
    // m_origin is updated. Adding it to a particle leaves the particle behind as the object moves.
    const Vector2 left = Object()->ToLocal(m_origin).Flat();
    m_origin = Object()->Position();

    const float step = float(seconds);
    for (Particle& particle : m_particles) {
        particle.age += step;
        // The speed changes first, so the new speed already counts for this step's movement.
        particle.speed = particle.speed + pull * step;
        particle.place = particle.place + particle.speed * step;
        if (trails)
            particle.place = particle.place + left;
        particle.turn += particle.turning * step;
    }
    // Removing the expired before emitting frees their places under the limit in Emit, and keeps
    // the age below the life in the last loop.
    std::erase_if(m_particles, [](const Particle& particle) { return particle.age >= particle.life; });

    if (m_emitting) {
        // What falls out of the duration isn't thrown, however long the step is.
        const double time = duration > 0 ? std::min(seconds, duration - m_passed) : seconds;
        m_passed += seconds;
        m_due += time * std::max(rate, 0.f);
        Emit(int(m_due + Clock::Slack));
        // The fraction carries over to later steps. At a rate of 10 and steps of 0.04, m_due goes
        // 0.4, 0.8, 1.2; the third step throws one and keeps 0.2. Particles refused by the limit
        // are not made up for.
        m_due -= int(m_due + Clock::Slack);
        m_emitting = duration <= 0 || m_passed < duration - Clock::Slack;
    }

    // This runs after Emit so that new particles, at age 0, also get the curve's first size.
    for (Particle& particle : m_particles) {
        const float part = particle.age / particle.life;
        particle.size = particle.startSize * (sizeOverLife.IsEmpty() ? 1 : float(sizeOverLife.At(part)));
        const auto between = [part](float from, float to) { return from + (to - from) * part; };
        particle.colour = {between(startColour.r, endColour.r), between(startColour.g, endColour.g),
                           between(startColour.b, endColour.b), between(startColour.a, endColour.a)};
    }
    Object()->MarkChanged();
}

void Emitter::Emit(int count)
{
    auto& random = data::Random::Shared();
    const auto pick = [&](Vector2 range) { return random.Between(range.x, range.y); };
    for (; count > 0 && m_particles.size() < most; --count) {
        const float direction = pick(angle) * std::numbers::pi_v<float> / 180;
        const float pace = pick(speed);
        Particle particle{};
        particle.place = {pick({-area.x / 2, area.x / 2}), pick({-area.y / 2, area.y / 2})};
        particle.speed = {std::cos(direction) * pace, std::sin(direction) * pace};
        particle.turn = pick(turn);
        particle.turning = pick(turning);
        particle.startSize = pick(particleSize);
        // The minimum keeps the life above zero, since Step divides by it.
        particle.life = std::max(pick(life), float(Clock::Step));
        particle.size = particle.startSize;
        particle.colour = startColour;
        m_particles.push_back(particle);
    }
}

}
