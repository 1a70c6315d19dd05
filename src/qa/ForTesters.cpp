/*
 * Makes or destroys the view whenever the availability of the testers' tools changes.
 */
#include "qa/ForTesters.h"

#include "engine/scene/Members.h"
#include "foundation/TestTools.h"

namespace qa {

using foundation::TestTools;

REGISTER_COMPONENT(ForTesters, m_view)

void ForTesters::OnCreated()
{
    // The event tells only of later changes, so Update also runs once at the start.
    TestTools::Changed.Add(this, &ForTesters::Update);
    Update();
}

void ForTesters::Update()
{
    if (TestTools::AreAvailable() && !m_made)
        m_made = m_view->Make(Object());
    else if (!TestTools::AreAvailable() && m_made)
        m_made->Destroy();
}

}
