/*
 * Checks the trails of coins that fly along waypoints one after another. Sky plays the host: it
 * gives the controller a container and one template, and counts how often it is asked. The times
 * in the tests follow from that template: 3 coins start 0.1 seconds apart and fly for 1 second.
 */
#include "engine/ui/UiTest.h"

#include "common/rewards/CometEffectsController.h"
#include "engine/data/Format.h"

using namespace engine;
using common::CometEffectsController;
using common::CometTrail;
using common::IEffectsController;

namespace cometsTest {

class Sky final : public Component, public IEffectsController {
    COMPONENT(Sky)

public:
    Ref<SceneObject> Container() const override { return Object(); }
    Ref<CometTrail> GetPrefab(const std::string& name) override
    {
        ++asked;
        return name == "coins" ? prefab : nullptr;
    }

    Ref<CometTrail> prefab;
    int asked = 0;
};
REGISTER_COMPONENT(Sky)

class CometsTest : public UiTest {
protected:
    CometsTest()
    {
        m_sky->prefab =
            Make("<object name='Coin'><CometTrail prefabName='gold' coinAmount='3' unitDelay='0.1' "
                 "duration='1' "
                 "waypoints='100 0 0; 100 50 0' startSize='10 10' coinEndScale='2'/></object>")
                ->Get<CometTrail>();
    }
    std::function<void()> Note(std::string line)
    {
        return [this, line] { m_told += data::Format("{0}@{1:0.#} ", line, Clock::Now()); };
    }
    // Landed coins stay in the container, hidden, to be used again, so children are counted by
    // whether they are shown.
    int Flying() const
    {
        return int(
            std::ranges::count_if(m_sky->Object()->Children(), [](auto& unit) { return unit->IsShown(); }));
    }

    Ref<Sky> m_sky = SceneObject::Make("Sky")->Add<Sky>();
    CometEffectsController m_effects{m_sky};
    std::string m_told;
};

TEST_F(CometsTest, FlyOneAfterAnotherAndAgain)
{
    m_effects.CreateTrail("coins", {}, {}, 0, Note("all"), Note("one"));
    // The coins start at 0, 0.1 and 0.2 seconds, so two are on their way.
    m_world.Run(0.15);
    EXPECT_EQ(Flying(), 2);
    m_world.Run(0.84);
    const auto first = m_sky->Object()->Child(0);
    EXPECT_NEAR(first->Position().y, 50, 3);
    EXPECT_NEAR(first->LocalScale().x, 2, 0.1);
    m_world.Run(1);
    EXPECT_EQ(m_told, "one@1 one@1.1 one@1.2 all@1.2 ");
    EXPECT_EQ(Flying(), 0);

    m_effects.CreateTrail("coins", {-500, 0}, {300, 0}, 5);
    EXPECT_LT(m_sky->Object()->Child(2)->Position().x, -489);
    // Five coins start from 0 to 0.4 seconds after the call, and none has landed yet.
    m_world.Run(0.45);
    EXPECT_EQ(Flying(), 5);
    EXPECT_EQ(m_sky->Object()->ChildCount(), 5) << "three of them have flown before";
    EXPECT_EQ(m_sky->asked, 1);
}

TEST_F(CometsTest, EndAtOnceAndOnlyOnce)
{
    m_effects.CreateTrail("coins", {}, {}, 0, Note("all"), Note("one"));
    m_world.Run(0.05);
    const auto unit = m_sky->Object()->Child(0);
    m_effects.DestroyAllEffects();
    // The unit has already been put back. A second return must not store it twice, or the two
    // spawns below would hand out the same coin.
    m_effects.DespawnCoin(unit);
    EXPECT_EQ(Flying(), 0);
    m_world.Run(2);
    EXPECT_EQ(m_told, "");
    EXPECT_NE(m_effects.Spawn(m_sky->prefab), m_effects.Spawn(m_sky->prefab));

    m_effects.CreateTrail("stars");
    EXPECT_TRUE(Logged("The host has no template for the coin trail stars"));
    m_console.clear();
}

}
