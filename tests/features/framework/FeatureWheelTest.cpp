/*
 * Spins a FeatureWheel of three segments and checks where it stops, when it reports the stop and
 * when it hides itself. InitWithSpinStart shows the box and returns a task that outlasts the spin:
 * OnSpinEnd comes first, and the box disappears before the task is done.
 */
#include "features/framework/views/FeatureWheel.h"

#include "engine/WorldTest.h"
#include "features/framework/TestHost.h"
#include "features/framework/goods/GoodKinds.h"
#include "support/ReadTemplate.h"

namespace features {

namespace {

TollgroveGoodsList Coins(int amount)
{
    TollgroveGoodsList goods;
    goods.AddGood(std::make_shared<GoodCoins>(amount, -1));
    return goods;
}

class FeatureWheelTest : public WorldTest {
protected:
    Ref<TestHost> m_host = SceneObject::Make("Host")->Add<TestHost>();
    TollgroveBaseFeature m_feature{m_host->All()};
    Ref<SceneObject> m_popup = ReadTemplate(R"(
        <object name="Popup">
          <FeatureWheel container="Box" wheel="Box/Wheel" double="Box/Double"
                        wheelGoodsContainers="Box/Wheel/A; Box/Wheel/B; Box/Wheel/C"/>
          <object name="Box" active="false">
            <object name="Wheel">
              <object name="A"><object name="Goods"/></object>
              <object name="B" turn="120"><object name="Goods"/></object>
              <object name="C" turn="240"><object name="Goods"/></object>
            </object>
            <object name="Double"/>
          </object>
        </object>)")
                                   ->Make();
    Ref<FeatureWheel> m_wheel = m_popup->Get<FeatureWheel>();
};

TEST_F(FeatureWheelTest, StopsAtTheWonSegment)
{
    // A won index outside the three segments is limited to the nearest one: 9 stops at C and -2 at
    // A.
    for (const auto& [won, segment] : {std::pair{0, "A"}, {1, "B"}, {2, "C"}, {9, "C"}, {-2, "A"}}) {
        float stoppedAt = -1;
        int turns = 0;
        // The handler of the previous round refers to that round's local variables, which no
        // longer exist.
        m_wheel->OnSpinEnd.Clear();
        m_wheel->OnSpinEnd.Add(&*m_wheel, [&, name = segment] {
            const auto disc = m_popup->Find("Box/Wheel");
            // The remainder lies between -180 and 180, so an angle of 359.95 counts as 0.05 away
            // from the top and not as nearly a full turn.
            stoppedAt = std::abs(std::remainder(disc->Find(name)->Rotation().z, 360.0F));
            ++turns;
        });
        const auto spin =
            m_wheel->InitWithSpinStart(&m_feature, won == 1, {Coins(1), Coins(2), Coins(3)}, won, Coins(won));
        EXPECT_TRUE(m_popup->Find("Box")->IsShown());
        EXPECT_EQ(m_popup->Find("Box/Double")->IsShown(), won == 1);
        m_world.Run(5.5);
        EXPECT_EQ(turns, 1);
        EXPECT_NEAR(stoppedAt, 0, 0.1) << won;
        EXPECT_FALSE(spin.IsDone());
        m_world.Run(1);
        EXPECT_TRUE(spin.IsDone());
        EXPECT_FALSE(m_popup->Find("Box")->IsShown());
    }
}

}

}
