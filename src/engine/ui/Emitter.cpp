/*
 * Simulates particles and draws them as one mesh of small quads. Play sets the burst as due and
 * enters the emitter in the awake list; Step then ages and moves the particles, drops the expired,
 * emits new ones and finally derives size and colour from age. Places are in the object's own
 * units. Stop only ends the emission and lets living particles run out, whereas Clear removes them
 * at once, and disabling does both.
 */
#include "engine/ui/Emitter.h"

#include "engine/core/Clock.h"
#include "engine/data/Random.h"
#include "engine/motion/AwakeList.h"
#include "engine/render/Shapes.h"
#include "engine/scene/Members.h"
#include "engine/scene/NodeDraft.h"
#include "engine/ui/Sketch.h"
#include "engine/ui/SortingGroup.h"

#include <numbers>

namespace engine::ui {

REGISTER_COMPONENT(Emitter, sprite, rate, burst, duration, life, speed, angle, pull, area, particleSize,
                   startTurn, turning, sizeOverLife, startColour, endColour, trails, order, layer, Play, Stop,
                   Clear)

static const NodeKind emitter("emitter", "Emitter");

void Emitter::Play()
{
    if (!IsRunning())
        return;
    m_emitting = true;
    m_clock = Clock::Now();
    m_passed = 0;
    // The burst is emitted in the first step, after the caller has positioned the object.
    m_due = burst;
    m_begins = true;
    // Playing again while still listed must not add the emitter a second time.
    if (!std::exchange(m_listed, true))
        motion::AwakeList<Emitter, Phase::Particles>::Add(this);
}

void Emitter::Stop()
{
    m_emitting = false;
}

void Emitter::Clear()
{
    m_particles.clear();
    Redraw();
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
    // Called even without trails, because it also records the place that the next step compares
    // with.
    const Vector2 left = Trail();
    const float step = float(seconds);
    for (Particle& particle : m_particles) {
        particle.age += step;
        particle.speed = particle.speed + pull * step;
        particle.place = particle.place + particle.speed * step;
        // Adding the way back to the object's previous place leaves the particle behind: if the
        // object moved 10 to the right, the particle shifts 10 to the left within it.
        if (trails)
            particle.place = particle.place + left;
        particle.turn += particle.turning * step;
    }
    // Done before emitting, so that expired particles make room under the limit.
    std::erase_if(m_particles, [](const Particle& particle) { return particle.age >= particle.life; });

    if (m_emitting) {
        // Emit nothing for the part of the step that lies beyond the duration.
        const double time = duration > 0 ? std::min(seconds, duration - m_passed) : seconds;
        m_passed += seconds;
        // Fractions carry over: at a rate of 30, a step of 0.05 seconds makes 1.5 due, emits one
        // and keeps 0.5. The slack counts a particle that rounding left just short of whole, and
        // the limit keeps a long step from piling up a backlog.
        m_due = std::min(m_due + time * std::max(rate, 0.f), double(most));
        Emit(int(m_due + Clock::slack));
        m_due -= int(m_due + Clock::slack);
        // A duration of zero or less emits until Stop is called.
        m_emitting = duration <= 0 || m_passed < duration - Clock::slack;
    }

    // Runs after the emission, so that new particles also get their size and colour for age 0
    // before they are drawn.
    for (Particle& particle : m_particles) {
        const float part = particle.age / particle.life;
        particle.size = particle.startSize * (sizeOverLife.IsEmpty() ? 1 : float(sizeOverLife.At(part)));
        const auto between = [part](float from, float to) { return from + (to - from) * part; };
        particle.colour = {between(startColour.r, endColour.r), between(startColour.g, endColour.g),
                           between(startColour.b, endColour.b), between(startColour.a, endColour.a)};
    }
    Redraw();
}

// Returns where the object was in the previous step, in its own units. A sorting group can be a whole world
// that a camera moves, and the particles in it move along.
Vector2 Emitter::Trail()
{
    // Inside a sorting group, the place is measured in the group's units, so a movement of the
    // group itself does not count as one of the emitter.
    const auto group = Object()->GetAbove<SortingGroup>();
    const Vector3 place = group ? group->Object()->ToLocal(Object()->Position()) : Object()->Position();
    const Vector3 before = std::exchange(m_origin, place);
    // The first step after Play has no previous place to compare with, so a jump made before it
    // leaves no trail.
    if (std::exchange(m_begins, false))
        return {};
    return Object()->ToLocal(group ? group->Object()->ToWorld(before) : before).Flat();
}

void Emitter::Emit(int count)
{
    auto& random = data::Random::Shared();
    const auto pick = [&](Vector2 range) { return random.Between(range.x, range.y); };
    // What exceeds the limit is dropped, not postponed.
    for (; count > 0 && m_particles.size() < most; --count) {
        const float direction = pick(angle) * std::numbers::pi_v<float> / 180;
        const float speedNow = pick(speed);
        Particle particle{};
        particle.place = {pick({-area.x / 2, area.x / 2}), pick({-area.y / 2, area.y / 2})};
        particle.speed = {std::cos(direction) * speedNow, std::sin(direction) * speedNow};
        particle.turn = pick(startTurn);
        particle.turning = pick(turning);
        particle.startSize = pick(particleSize);
        // At least one clock step long, which also keeps Step from dividing by zero when it takes
        // the age as a part of the life.
        particle.life = std::max(pick(life), float(Clock::step));
        particle.size = particle.startSize;
        particle.colour = startColour;
        m_particles.push_back(particle);
    }
}

// The layer counts only together with an order; without one, the emitter is drawn in the order of
// its surroundings.
std::optional<GroupOrder> Emitter::OwnOrder() const
{
    return order ? std::optional(GroupOrder{layer, *order}) : std::nullopt;
}

// The size is the longer side, so half the diagonal is at most 0.71 of it, and 0.75 covers any
// turn.
Rect Emitter::Particle::Extent() const
{
    const float reach = size * 0.75F; // Rotated particles reach further than half their size.
    return {place.x - reach, place.y - reach, 2 * reach, 2 * reach};
}

Rect Emitter::Extent() const
{
    Vector2 low, high;
    for (const Particle& particle : m_particles) {
        const Rect extent = particle.Extent();
        low = {std::min(low.x, extent.x), std::min(low.y, extent.y)};
        high = {std::max(high.x, extent.Right()), std::max(high.y, extent.Top())};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void Emitter::Draw(Sketch& sketch) const
{
    // All particles share one texture region, whatever their size.
    const Vector2 native = sprite ? sprite->Size() : Vector2{1, 1};
    // Scales the longer side to 1 and keeps the proportions: a 200 by 100 sprite becomes 1 by 0.5,
    // so a particle of size 40 measures 40 by 20.
    const Vector2 shape = native * (1 / std::max(native.x, native.y));
    const render::TextureRegion plain = sketch.Plain();
    // Looked up for the upper end of the size range, so one region serves all particles.
    const render::TextureRegion* region = sprite ? sketch.Find(sprite, shape * particleSize.y) : &plain;
    if (!region)
        return;
    render::Mesh& mesh = sketch.AddMesh(region->texture);
    for (const Particle& particle : m_particles) {
        const size_t first = mesh.vertices.size();
        const Vector2 size = shape * particle.size;
        const Rect rect{-size.x / 2, -size.y / 2, size.x, size.y};
        const Colour own = GetColour();
        const render::Tint tint = render::ToTint(particle.colour * Colour{own.r, own.g, own.b, 1});
        if (sprite)
            render::AddSprite(mesh, *sprite, *region, rect, tint);
        else
            render::AddPlain(mesh, plain, rect, tint);
        const float turned = particle.turn * std::numbers::pi_v<float> / 180;
        const Vector2 x{std::cos(turned), std::sin(turned)};
        // Turns only the vertices just added. The rectangle is centred on zero, so they rotate
        // about the particle's middle before being moved to its place.
        for (size_t i = first; i < mesh.vertices.size(); ++i) {
            const Vector2 corner = mesh.vertices[i].position;
            mesh.vertices[i].position = particle.place + x * corner.x + Vector2{-x.y, x.x} * corner.y;
        }
    }
}

}
