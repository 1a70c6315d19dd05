/*
 * Builds the addresses of the support and help pages and opens them outside the game. The page
 * methods add the player's identity through WhoAsks and end in OpenUrl, which does the opening and
 * logs a failure.
 */
#include "cardGames/services/WebExternalController.h"

#include "cardGames/models/ModelManager.h"

#include "common/base/Deployment.h"
#include "common/base/Log.h"
#include "common/platform/notifications/NotificationController.h"
#include "common/services/LocalDataController.h"
#include "common/services/StateController.h"

#include "common/platform/signIn/FacebookController.h"
#include "engine/data/Format.h"
#include "engine/device/Machine.h"
#include "engine/net/Address.h"

namespace cardGames {

using engine::net::EscapeValue;

namespace {

std::shared_ptr<User> Player()
{
    return ModelManager::IsUserIDSet() ? ModelManager::Instance()->user : nullptr;
}

// Player 0 stands for nobody and leaves uid empty. The email is escaped because it may hold
// characters that would break the query.
std::string WhoAsks(int player)
{
    const auto& social = FacebookController::Instance()->UserFacebookData();
    return Format("did=&uid={0}&email={1}&plt={2}&lang=en", player != 0 ? std::to_string(player) : "",
                  EscapeValue(social ? social->email : ""), StateController::GetPlatformCode());
}

}

void WebExternalController::OpenUrl(const std::string& url)
{
    const auto machine = engine::device::Machine::Instance();
    // The trip is announced only when the address did open, as otherwise the player has not left.
    if (machine && machine->OpenAddress(url))
        NotificationController::ExpectTripOutside();
    else
        LogWarning("Can't open " + url.substr(0, url.find('?'))); // the query identifies the player
}

void WebExternalController::OpenSupportPage(int subject, const std::string& message, int refusedPlayer)
{
    const auto settings = LocalDataController::Instance();
    // The setting has to bring its own "?", since the parameters are appended after "&": the
    // default gives "support.html?v=1&did=&uid=42" and so on.
    const std::string page = Deployment::Current().supportUrl + "/" +
                             settings->GetSetting("supportHtml", "support.html?v=1") + "&";
    const auto player = Player();
    // A signed-in player takes precedence over refusedPlayer, for whom the name stays empty.
    const int id = player ? player->userId : refusedPlayer;
    if (id != 0)
        OpenUrl(page + Format("{0}&name={1}&subject={2}&message={3}", WhoAsks(id),
                              player ? EscapeValue(player->Nickname()) : "", subject, EscapeValue(message)));
    else
        OpenUrl(page + Format("plt={0}", StateController::GetPlatformCode()));
}

void WebExternalController::OpenHelpPage(const std::string& rootHelpPageUrl)
{
    const auto player = Player();
    // The root address must come without a query, because the "?" is added here.
    OpenUrl(rootHelpPageUrl + "?" + WhoAsks(player ? player->userId : 0));
}

void WebExternalController::OpenHelpHome()
{
    OpenHelpPage(
        LocalDataController::Instance()->GetSetting("supportHomeUrl", Deployment::Current().helpUrl));
}

}
