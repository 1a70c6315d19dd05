#include "engine/WorldTest.h"

#include "engine/ui/Emitter.h"
#include "engine/ui/SortingGroup.h"

using namespace engine;
using ui::Emitter;

namespace emitterTest {

class EmitterTest : public WorldTest {
protected:
    EmitterTest()
    {
        emitter->rate = 20;
        emitter->life = {0.5, 0.5};
        emitter->speed = {100, 100};
        emitter->angle = {90, 90};
        emitter->Clear();
        emitter->Play();
    }
    size_t Count() const { return emitter->Particles().size(); }

    Ref<SceneObject> object = SceneObject::Make("sparks");
    Ref<Emitter> emitter = object->Add<Emitter>();
};

TEST_F(EmitterTest, EmitsAtItsRateUntilStopped)
{
    world.Run(0.25);
    EXPECT_EQ(Count(), 5u);
    world.Run(1);
    EXPECT_EQ(Count(), 10u) << "as many come as go";
    emitter->Stop();
    world.Run(0.25);
    EXPECT_EQ(Count(), 5u) << "the living finish";
    world.Run(0.3);
    EXPECT_EQ(Count(), 0u);
    const auto changes = world.Changes();
    world.Run(0.1);
    EXPECT_EQ(world.Changes(), changes) << "at rest it causes no new frame";
}

TEST_F(EmitterTest, BurstAndDuration)
{
    emitter->burst = 7;
    emitter->duration = 0.1f;
    emitter->Play();
    world.Step();
    EXPECT_EQ(Count(), 7u);
    world.Run(0.2);
    EXPECT_EQ(Count(), 9u);
    EXPECT_FALSE(emitter->IsEmitting());
    emitter->burst = 100'000;
    emitter->Play();
    world.Step();
    EXPECT_EQ(Count(), Emitter::most);
}

TEST_F(EmitterTest, FliesGrowsAndFades)
{
    emitter->rate = 0;
    emitter->burst = 1;
    emitter->pull = {60, 0};
    emitter->particleSize = {10, 10};
    emitter->sizeOverLife = motion::Curve({{0, 1}, {1, 3}});
    emitter->startColour = {1, 0, 0, 1};
    emitter->Play();
    world.Step();
    world.Run(0.25);
    ASSERT_EQ(Count(), 1u);
    const auto& particle = emitter->Particles().front();
    EXPECT_NEAR(particle.place.y, 25, 0.01);
    EXPECT_NEAR(particle.place.x, 2, 0.2);
    EXPECT_NEAR(particle.size, 20, 0.01);
    EXPECT_NEAR(particle.colour.a, 0.5, 0.01);
    emitter->trails = true;
    object->SetPosition({100, 0});
    world.Step();
    EXPECT_NEAR(object->ToWorld(Vector3(emitter->Particles().front().place)).x, 2, 0.5);

    const auto board = SceneObject::Make("Board");
    board->Add<ui::SortingGroup>();
    object->SetParent(board);
    world.Step();
    const float before = emitter->Particles().front().place.x;
    board->SetPosition({300, 0});
    world.Step();
    EXPECT_NEAR(emitter->Particles().front().place.x, before, 0.5);
}

TEST_F(EmitterTest, RunsWhileShown)
{
    world.Run(0.2);
    object->SetActive(false);
    EXPECT_EQ(Count(), 0u);
    emitter->Play();
    world.Run(0.2);
    EXPECT_EQ(Count(), 0u);
    object->SetActive(true);
    world.Run(0.2);
    EXPECT_EQ(Count(), 4u);
}

}
