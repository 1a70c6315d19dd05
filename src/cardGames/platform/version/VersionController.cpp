/*
 * Compares version codes and then either continues at once or queues the popup, which takes over
 * the callback and calls it if the player declines. With a forced update the callback is not
 * called.
 */
#include "cardGames/platform/version/VersionController.h"

#include "cardGames/platform/version/NewVersionPopup.h"
#include "cardGames/services/WebExternalController.h"
#include "common/base/Deployment.h"
#include "common/base/FormatUtils.h"
#include "common/popups/PopupManager.h"
#include "engine/device/Machine.h"
#include "engine/net/Address.h"

namespace cardGames {

using engine::device::Machine;

int VersionController::GetCurrentVersionCode()
{
    return FormatUtils::VersionToVersionCode(Machine::Instance()->Info().appVersion);
}

void VersionController::CheckVersion(const VersionData& versionData, int currentVersion,
                                     const Action& onNoNewVersion)
{
    // Equal codes are up to date. Version 1.2.3 against 1.3.0 compares 1,002,003 with 1,003,000
    // and brings up the popup.
    if (currentVersion < versionData.version)
        PopupManager::Instance()->AddPopupToQueue<NewVersionPopup>(
            "NewVersionPopup", PopupManager::AddMode::ShowAndKeepVisible, {},
            [=](NewVersionPopup& popup) { popup.BuildPopup(versionData, currentVersion, onNoNewVersion); });
    else
        onNoNewVersion();
}

void VersionController::OpenAppStore()
{
    const std::string id = engine::net::EscapeValue(Machine::Instance()->Info().applicationId);
    WebExternalController::OpenUrl(Deployment::Current().storeUrl + "?id=" + id);
}

}
