/*
 * Builds the addresses of the support and help pages, with what identifies the player in their
 * query, and has the device open them. Both pages go through OpenUrl, which logs a failure instead
 * of reporting it to the caller.
 */
#include "cardGames/controllers/WebExternalController.h"

#include "cardGames/models/ModelManager.h"

#include "common/Log.h"
#include "common/comm/Deployment.h"
#include "common/controllers/LocalDataController.h"
#include "common/controllers/StateController.h"

#include "engine/data/Format.h"
#include "engine/device/Machine.h"
#include "engine/net/Address.h"

namespace cardGames::controllers {

using common::comm::Deployment;
using common::controllers::StateController;
using engine::data::Format;
using engine::net::EscapeValue;

namespace {

std::shared_ptr<models::User> Player()
{
    // The model manager's instance isn't touched before a user id is set.
    return models::ModelManager::IsUserIDSet() ? models::ModelManager::Instance()->m_user : nullptr;
}

std::string WhoAsks()
{
    const auto player = Player();
    return Format("did=&uid={0}&email={1}&plt={2}&lang=en", player ? std::to_string(player->m_user_id) : "",
                  EscapeValue(WebExternalController::GetSocialEmail()), StateController::GetPlatformCode());
}

}

// A replaceable hook, so this class needn't know where the email comes from.
std::function<std::string()> WebExternalController::GetSocialEmail = [] { return ""; };

void WebExternalController::OpenUrl(const std::string& url)
{
    const auto machine = engine::device::Machine::Instance();
    // No machine counts as a failure too. An address without '?' is logged whole, as find then
    // gives npos.
    if (!machine || !machine->OpenAddress(url))
        common::LogWarning("Can't open " + url.substr(0, url.find('?'))); // the rest tells who the player is
}

void WebExternalController::OpenSupportPage(int subject, const std::string& message)
{
    const auto settings = common::controllers::LocalDataController::Instance();
    // The page setting has to contain a '?' already, as its default does, because the parameters
    // are joined on with '&'.
    const std::string page = Deployment::Current().supportUrl + "/" +
                             settings->GetSetting("supportHtml", "support.html?v=1") + "&";
    if (const auto player = Player())
        OpenUrl(page + Format("{0}&name={1}&subject={2}&message={3}", WhoAsks(),
                              EscapeValue(player->Nickname()), subject, EscapeValue(message)));
    else
        OpenUrl(page + Format("plt={0}", StateController::GetPlatformCode()));
}

void WebExternalController::OpenHelpPage(const std::string& rootHelpPageUrl)
{
    // Here the '?' is added, so rootHelpPageUrl must come without a query.
    OpenUrl(rootHelpPageUrl + "?" + WhoAsks());
}

}
