/*
 * Reports the start and end of a button's click protection, and listens for a return from the
 * background while it lasts.
 */
#include "common/widgets/ButtonsOverViewRummy.h"

#include "common/services/BackgroundController.h"
#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(ButtonsOverViewRummy, SetClickable, InteractableAction)

void ButtonsOverViewRummy::OnProtection(bool begins)
{
    if (auto background = BackgroundController::Instance()) {
        // Removing first keeps a single registration if protection begins twice.
        background->OnBackFromBackground.Remove(this, &ButtonsOverViewRummy::BackFromBackground);
        if (begins)
            background->OnBackFromBackground.Add(this, &ButtonsOverViewRummy::BackFromBackground);
    }
    InteractableAction.Raise(!begins);
}

}
