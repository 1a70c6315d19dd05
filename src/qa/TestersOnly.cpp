/*
 * Switches its object on and off with the testers' tools. The event must reach Update on an
 * inactive object too, or it would stay hidden.
 */
#include "qa/TestersOnly.h"

#include "foundation/TestTools.h"

namespace qa {

REGISTER_COMPONENT(TestersOnly)

void TestersOnly::OnCreated()
{
    TestTools::Changed.Add(this, &TestersOnly::Update);
    Update();
}

void TestersOnly::Update()
{
    Object()->SetActive(TestTools::AreAvailable());
}

}
