/*
 * Opens the support form and the privacy page through WebExternalController, and looks up links by
 * name in the current deployment, whose help address is also the base of the privacy page.
 */
#include "rummy/lobby/menu/SupportLinks.h"

#include "cardGames/services/WebExternalController.h"
#include "common/base/Deployment.h"
#include "engine/data/Collections.h"

namespace rummy {

void OpenSupportForm()
{
    constexpr int generalSubject = 1;
    WebExternalController::OpenSupportPage(generalSubject, "");
}

void OpenPrivacyPolicy()
{
    WebExternalController::OpenHelpPage(Deployment::Current().helpUrl + "/privacy");
}

std::string DeployedLink(const std::string& name)
{
    return engine::data::GetOrDefault(Deployment::Current().links, name);
}

}
