/*
 * Keeps two flags for the run and grants the tools only while both are set. SwitchOn only ever
 * sets its flag, whereas Confirm can also take its own back.
 */
#include "foundation/TestTools.h"

#include "engine/scene/PerRun.h"

namespace foundation {

namespace {

struct State {
    bool isSwitchedOn = false;
    bool isConfirmed = false;
};
engine::PerRun<State> testTools;

}

bool TestTools::AreAvailable()
{
    return testTools->isSwitchedOn && testTools->isConfirmed;
}

void TestTools::SwitchOn()
{
    testTools->isSwitchedOn = true;
}

bool TestTools::AreSwitchedOn()
{
    return testTools->isSwitchedOn;
}

void TestTools::Confirm(bool isTester)
{
    // The exchange stores the new value and yields the old one, so a repeated answer raises
    // nothing. Without the switch the tools stay unavailable either way.
    if (std::exchange(testTools->isConfirmed, isTester) != isTester && AreSwitchedOn())
        Changed.Raise();
}

}
