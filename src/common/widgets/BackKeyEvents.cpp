/*
 * Captures the back key on enabling, passes it on as the OnBack event and releases it on
 * disabling.
 */
#include "common/widgets/BackKeyEvents.h"

#include "common/services/AndroidBackButtonListener.h"
#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(BackKeyEvents, OnBack)

void BackKeyEvents::OnEnabled()
{
    // Without a listener there is nothing to capture.
    if (const auto backKey = AndroidBackButtonListener::Instance())
        backKey->Capture(this, [this] { OnBack.Raise(); });
}

void BackKeyEvents::OnDisabled()
{
    if (const auto backKey = AndroidBackButtonListener::Instance())
        backKey->Release(this);
}

}
