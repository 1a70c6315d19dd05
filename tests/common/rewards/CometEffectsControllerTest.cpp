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
    Ref<SceneObject> _container() const override { return Object(); }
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
        sky->prefab = Make("<object name='Coin'><CometTrail prefabName='gold' coinAmount='3' unitDelay='0.1' "
                           "duration='1' "
                           "waypoints='100 0 0; 100 50 0' startSize='10 10' coinEndScale='2'/></object>")
                          ->Get<CometTrail>();
    }
    std::function<void()> Note(std::string line)
    {
        return [this, line] { told += data::Format("{0}@{1:0.#} ", line, Clock::Now()); };
    }
    int Flying() const
    {
        return int(
            std::ranges::count_if(sky->Object()->Children(), [](auto& unit) { return unit->IsShown(); }));
    }

    Ref<Sky> sky = SceneObject::Make("Sky")->Add<Sky>();
    CometEffectsController effects{sky};
    std::string told;
};

TEST_F(CometsTest, FlyOneAfterAnotherAndAgain)
{
    effects.CreateTrail("coins", {}, {}, 0, Note("all"), Note("one"));
    world.Run(0.15);
    EXPECT_EQ(Flying(), 2);
    world.Run(0.84);
    const auto first = sky->Object()->Child(0);
    EXPECT_NEAR(first->Position().y, 50, 3);
    EXPECT_NEAR(first->LocalScale().x, 2, 0.1);
    world.Run(1);
    EXPECT_EQ(told, "one@1 one@1.1 one@1.2 all@1.2 ");
    EXPECT_EQ(Flying(), 0);

    effects.CreateTrail("coins", {-500, 0}, {300, 0}, 5);
    EXPECT_LT(sky->Object()->Child(2)->Position().x, -489);
    world.Run(0.45);
    EXPECT_EQ(Flying(), 5);
    EXPECT_EQ(sky->Object()->ChildCount(), 5) << "three of them have flown before";
    EXPECT_EQ(sky->asked, 1);
}

TEST_F(CometsTest, EndAtOnceAndOnlyOnce)
{
    effects.CreateTrail("coins", {}, {}, 0, Note("all"), Note("one"));
    world.Run(0.05);
    const auto unit = sky->Object()->Child(0);
    effects.DesroyAllEffects();
    effects.DespawnCoin(unit);
    EXPECT_EQ(Flying(), 0);
    world.Run(2);
    EXPECT_EQ(told, "");
    EXPECT_NE(effects.Spawn(sky->prefab), effects.Spawn(sky->prefab));

    effects.CreateTrail("stars");
    EXPECT_TRUE(Logged("There is no config file for coin trails by the name of stars."));
    console.clear();
}

}
