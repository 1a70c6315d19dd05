#include "rummy/comm/RummyCommManager.h"

#include "rummy/models/LoginResponseParsed.h"

#include "common/services/StateController.h"
#include "common/startup/Milestone.h"
#include "common/startup/StartWatch.h"
#include "engine/scene/Members.h"

namespace rummy {

REGISTER_COMPONENT(RummyCommManager, fakeStarsData, maxPages)

namespace {

LoginResponseParsed TakeLogin(const Json& reply)
{
    auto login = LoginResponseParsed::ParseResponse(reply);
    if (login.maintenanceMode)
        return login;
    login.FillModels();
    if (const auto state = StateController::Instance())
        state->SetUser_id(login.user->m_user_id);
    Reach(Milestone::PlayerStored);
    Reach(Milestone::ContestsInformed);
    if (const auto watch = StartWatch::Instance())
        watch->LoginEnded();
    return login;
}

}

void RummyCommManager::Login(const LoginRequest& login, const Owner* owner, LoginCompleted completed)
{
    Reach(Milestone::LoginSent);
    CardGamesCommManager::Login(login, owner, [completed = std::move(completed)](const Response& response) {
        Reach(Milestone::LoginAnswered);
        std::optional<LoginResponseParsed> parsed;
        if (response.Succeeded())
            engine::Guarded(nullptr, "reply to login", [&] { parsed = TakeLogin(response.reply); });
        completed(parsed, response.isReported);
    });
}

}
