/*
 * Checks how an emitter brings forth, moves, changes and ends its particles as the world runs. The
 * fixture's emitter sends out 20 a second, straight up at 100 units a second, each living 0.5
 * seconds; the tests change such settings and count or measure Particles().
 */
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
        m_emitter->rate = 20;
        m_emitter->life = {0.5, 0.5};
        m_emitter->speed = {100, 100};
        m_emitter->angle = {90, 90};
        m_emitter->Clear();
        m_emitter->Play();
    }
    size_t Count() const { return m_emitter->Particles().size(); }

    Ref<SceneObject> m_object = SceneObject::Make("sparks");
    // Declared after m_object, because members are initialised in order and this one needs it.
    Ref<Emitter> m_emitter = m_object->Add<Emitter>();
};

TEST_F(EmitterTest, EmitsAtItsRateUntilStopped)
{
    // 20 a second for 0.25 seconds make 5. Later, births and deaths balance at 20 * 0.5 = 10.
    m_world.Run(0.25);
    EXPECT_EQ(Count(), 5u);
    m_world.Run(1);
    EXPECT_EQ(Count(), 10u) << "as many come as go";
    m_emitter->Stop();
    m_world.Run(0.25);
    EXPECT_EQ(Count(), 5u) << "the living finish";
    m_world.Run(0.3);
    EXPECT_EQ(Count(), 0u);
    const auto changes = m_world.Changes();
    m_world.Run(0.1);
    EXPECT_EQ(m_world.Changes(), changes) << "at rest it causes no new frame";
}

TEST_F(EmitterTest, BurstAndDuration)
{
    m_emitter->burst = 7;
    m_emitter->duration = 0.1f;
    m_emitter->Play();
    m_world.Step();
    EXPECT_EQ(Count(), 7u);
    // 0.1 seconds at 20 a second add 2 to the 7, and then the duration is over.
    m_world.Run(0.2);
    EXPECT_EQ(Count(), 9u);
    EXPECT_FALSE(m_emitter->IsEmitting());
    m_emitter->burst = 100'000;
    m_emitter->Play();
    m_world.Step();
    EXPECT_EQ(Count(), Emitter::most);
}

TEST_F(EmitterTest, FliesGrowsAndFades)
{
    m_emitter->rate = 0;
    m_emitter->burst = 1;
    m_emitter->pull = {60, 0};
    m_emitter->particleSize = {10, 10};
    m_emitter->sizeOverLife = motion::Curve({{0, 1}, {1, 3}});
    m_emitter->startColour = {1, 0, 0, 1};
    m_emitter->Play();
    m_world.Step();
    m_world.Run(0.25);
    ASSERT_EQ(Count(), 1u);
    const auto& particle = m_emitter->Particles().front();
    // At age 0.25 the height is 100 * 0.25 = 25 and the pull has added 60 * 0.25 * 0.25 / 2 = 1.9.
    // Half its life is over, so the size is 10 * 2.
    EXPECT_NEAR(particle.place.y, 25, 0.01);
    EXPECT_NEAR(particle.place.x, 2, 0.2);
    EXPECT_NEAR(particle.size, 20, 0.01);
    EXPECT_NEAR(particle.colour.a, 0.5, 0.01);
    m_emitter->trails = true;
    // With trails the particle stays behind in the world, but the board below carries it along.
    m_object->SetPosition({100, 0});
    m_world.Step();
    EXPECT_NEAR(m_object->ToWorld(Vector3(m_emitter->Particles().front().place)).x, 2, 0.5);

    const auto board = SceneObject::Make("Board");
    board->Add<ui::SortingGroup>();
    m_object->SetParent(board);
    m_world.Step();
    const float before = m_emitter->Particles().front().place.x;
    board->SetPosition({300, 0});
    m_world.Step();
    EXPECT_NEAR(m_emitter->Particles().front().place.x, before, 0.5);
}

TEST_F(EmitterTest, RunsWhileShown)
{
    m_world.Run(0.2);
    // Hiding removes the particles at once, and hidden time brings forth none: 0.2 seconds after
    // showing there are 20 * 0.2 = 4.
    m_object->SetActive(false);
    EXPECT_EQ(Count(), 0u);
    m_emitter->Play();
    m_world.Run(0.2);
    EXPECT_EQ(Count(), 0u);
    m_object->SetActive(true);
    m_world.Run(0.2);
    EXPECT_EQ(Count(), 4u);
}

}
