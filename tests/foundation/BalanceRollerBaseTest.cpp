/*
 * Checks that a falling balance is shown in even steps and ends on the exact amount.
 */
#include "foundation/BalanceRollerBase.h"

#include "engine/WorldTest.h"

namespace foundation {

namespace {

class Roller final : public BalanceRollerBase {
    COMPONENT(Roller)

public:
    using BalanceRollerBase::Roll;
    std::vector<int64_t> shown;

protected:
    void Write(int64_t amount) override { shown.push_back(amount); }
};
REGISTER_COMPONENT(Roller)

}

TEST_F(WorldTest, BalancesRollDownToo)
{
    const auto object = engine::SceneObject::Make("Balance");
    object->Add<ui::RichLabel>();
    const auto roller = object->Add<Roller>();
    // The way down is 1000: three steps of 333 and a last one of 1. The amounts are beyond 32
    // bits.
    roller->Roll(3'000'000'000, 2'999'999'000, 0.05F, 0);
    m_world.Run(1);
    EXPECT_EQ(roller->shown,
              (std::vector<int64_t>{2'999'999'667, 2'999'999'334, 2'999'999'001, 2'999'999'000}));
}

}
