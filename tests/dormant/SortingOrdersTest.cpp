/*
 * Runs the sorting-order tools on a small view and compares the orders of its canvases and
 * particles with the expected ones. The view mixes nested canvases, a hidden one, objects of the
 * same name and an emitter without an order. Since the tools write into the view, each test makes
 * its own, and the table of cases makes one per case.
 */
#include "engine/ui/UiTest.h"

#include "dormant/common/base/SortingOrders.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Emitter.h"

using namespace engine;
using common::SortingOrders;

namespace sortingOrdersTest {

class SortingOrdersTest : public UiTest {
protected:
    // The orders of all canvases, then those of the particles.
    std::vector<int> Orders() const
    {
        std::vector<int> orders;
        for (const auto& canvas : m_view->GetAllBelow<ui::Canvas>(true))
            orders.push_back(canvas->Order());
        // An emitter without an order of its own reads as −1, so the expected lists show that it
        // stays without one.
        for (const auto& emitter : m_view->GetAllBelow<ui::Emitter>(true))
            orders.push_back(emitter->order.value_or(-1));
        return orders;
    }
    void MakeView()
    {
        m_view = Make(R"(<object name="View"><Canvas order="150"/>
            <object name="Hat"><Canvas order="150"/><object name="Hat"><Canvas order="20"/></object></object>
            <object name="Hidden" active="false"><Canvas order="2"/></object>
            <emitter name="Hat" order="7"/><emitter name="Free"/></object>)");
    }

    Ref<SceneObject> m_view;
};

TEST_F(SortingOrdersTest, ShiftsTheOrdersOfAView)
{
    struct Case {
        std::function<void(SceneObject&)> change;
        std::vector<int> expected;
    };
    // The minimum looks at what is shown: the hidden 2 doesn't count, so the least order is the
    // emitter's 7, and whatever has an order moves by 5 − 7 = −2, the hidden canvas to 0. The
    // maximum moves them by 100 − 150 = −50 in the same way.
    const std::vector<Case> cases{
        {[](auto& view) { SortingOrders::SetSortingOffset(view, 10, false); }, {160, 150, 30, 12, 17, -1}},
        {[](auto& view) { SortingOrders::SetSortingOffset(view, 10, true); }, {150, 150, 30, 12, 17, -1}},
        {[](auto& view) { SortingOrders::SetMinimumSortingOrder(view, 5); }, {148, 148, 18, 0, 5, -1}},
        {[](auto& view) { SortingOrders::SetMaximumSortingOrder(view, 100); }, {100, 100, -30, -48, -43, -1}},
        {[](auto& view) { SortingOrders::ResetSortingOrderToOriginal(view, "Hat", 50); },
         {150, 50, 50, 2, 57, -1}},
        {[](auto& view) { SortingOrders::SetExactSortingOffset(view, 3); }, {3, 3, 3, 3, 3, -1}},
        {[](auto& view) { SortingOrders::RaiseAllSortingLayersByAmount(view, 1, false); },
         {151, 151, 21, 2, 8, -1}},
    };
    for (size_t i = 0; i < cases.size(); ++i) {
        MakeView();
        cases[i].change(*m_view);
        EXPECT_EQ(Orders(), cases[i].expected) << "case " << i;
    }
}

TEST_F(SortingOrdersTest, NothingThatIsShownNothingToShift)
{
    MakeView();
    m_view->SetActive(false);
    const auto before = Orders();
    // With the whole view hidden there is no least order to measure from, so nothing moves.
    SortingOrders::SetMinimumSortingOrder(*m_view, 5);
    EXPECT_EQ(Orders(), before);
}

TEST_F(SortingOrdersTest, OrdersEndAt32767)
{
    MakeView();
    SortingOrders::RaiseAllSortingLayersByAmount(*m_view, 32700, true);
    // 150 + 32700 = 32850 is beyond the limit and becomes 32767, while 20, 2 and 7 stay below it
    // and get the full amount.
    EXPECT_EQ(Orders(), std::vector<int>({32767, 32767, 32720, 32702, 32707, -1}));
    EXPECT_TRUE(Logged("tried to set sorting order for Hat to 32850"));
    m_console.clear();
}

TEST_F(SortingOrdersTest, APathNamesAllParents)
{
    MakeView();
    EXPECT_EQ(SortingOrders::GetGameObjectPath(*m_view->Find("Hat/Hat")), "/View/Hat/Hat");
}

}
