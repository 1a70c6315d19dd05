/*
 * Checks each listed view and its wiring, with one test per name, so that a failure points to the
 * view.
 */
#include "support/ClipWiring.h"
#include "support/EveryView.h"

TEST_P(EveryView, IsSoundAndReadable)
{
    Check();
    const auto view = engine::Template::Find(GetParam());
    EXPECT_EQ(engine::Wiring(view->Draft()).problems, std::vector<std::string>());
}

INSTANTIATE_TEST_SUITE_P(, EveryView, testing::ValuesIn(EveryView::Names(true)), TestName);
