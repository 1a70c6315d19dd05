/*
 * Shows the popup and the overlay of the startup through the managers' typed Show, and passes on
 * the provider and the delegate for closing.
 */
#include "rummy/popups/RummyOverlaysManager.h"
#include "rummy/popups/RummyPopupManager.h"
#include "rummy/startup/PlatformsReconnectPopup.h"
#include "rummy/startup/WelcomeOverlay.h"

namespace rummy {

void RummyPopupManager::ShowReconnectToPlatformsPopup(SignInProvider provider)
{
    Show<PlatformsReconnectPopup>(AddMode::ShowAndKeep, {}, provider);
}

Ref<WelcomeOverlay> RummyOverlaysManager::ShowWelcomeOverlay(OverlayClosedDelegate closed)
{
    return Show<WelcomeOverlay>(false, std::move(closed));
}

}
