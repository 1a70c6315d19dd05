/*
 * Times a step of the world under four loads: tweens that keep running, tweens that have just been
 * started, animators and particle emitters. Each benchmark declares its own world first, because
 * the objects are then made without naming one. The making stays outside the timed loop, except
 * for the starting of tweens, which is itself the thing measured.
 */
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/scene/World.h"
#include "engine/ui/Emitter.h"

#include <benchmark/benchmark.h>

using namespace engine;

// What a frame costs with so many of each.

static void RunningTweens(benchmark::State& state)
{
    World world;
    // The huge duration keeps the tweens from ending while the loop runs.
    for (int i = 0; i < state.range(); ++i)
        motion::Move(SceneObject::Make("card"), {100, 100}, 1e6).Ease(motion::Ease::InOutSine);
    for (auto _ : state)
        world.Step();
}
// With 0 it times the step of an empty world, to be subtracted from the figure for 10,000.
BENCHMARK(RunningTweens)->Arg(0)->Arg(10'000)->Unit(benchmark::kMicrosecond);

static void StartingTweens(benchmark::State& state)
{
    World world;
    const auto card = SceneObject::Make("card");
    for (auto _ : state) {
        // One iteration is a thousand starts on the same card plus one step. The duration is tiny
        // so that tweens do not pile up over the iterations.
        for (int i = 0; i < 1000; ++i)
            motion::Move(card, {100, 100}, 0.001);
        world.Step();
    }
}
BENCHMARK(StartingTweens)->Unit(benchmark::kMicrosecond);

static void Animators(benchmark::State& state, const char* played)
{
    World world;
    // All animators share this clip, so it is made once. `idle` has no curves. `glow` loops,
    // because otherwise its work would end after its length of 1.
    const auto clip = std::make_shared<const motion::Clip>(
        "bench", "<clip><state name='idle'/><state name='glow' length='1' loop='true'>"
                 "<scale>0: 1; 0.5: 1.1 in-out-sine; 1: 1 in-out-sine</scale><turn>0: 0; 1: "
                 "360</turn></state></clip>");
    for (int i = 0; i < 1750; ++i) {
        const auto animator = SceneObject::Make("tile")->Add<motion::Animator>();
        animator->SetClip(clip);
        animator->Play(played);
    }
    for (auto _ : state)
        world.Step();
}
BENCHMARK_CAPTURE(Animators, idle, "idle")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Animators, glowing, "glow")->Unit(benchmark::kMicrosecond);

static void Particles(benchmark::State& state)
{
    World world;
    for (int i = 0; i < 10; ++i) {
        const auto emitter = SceneObject::Make("sparks")->Add<ui::Emitter>();
        emitter->rate = 1e6;
        emitter->life = {1, 2};
    }
    for (auto _ : state)
        world.Step();
}
BENCHMARK(Particles)->Unit(benchmark::kMicrosecond);

BENCHMARK_MAIN();
