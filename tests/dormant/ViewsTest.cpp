#include "support/EveryView.h"

TEST_P(EveryView, IsSoundAndReadable)
{
    Check();
}

INSTANTIATE_TEST_SUITE_P(, EveryView, testing::ValuesIn(EveryView::Names(true)), TestName);
