#include "rummy/comm/RummyCommManager.h"

#include "rummy/models/LoginResponseParsed.h"

#include "common/services/StateController.h"
#include "common/startup/LoaderController.h"
#include "common/startup/StartWatch.h"
#include "engine/scene/Members.h"

namespace rummy {

REGISTER_COMPONENT(RummyCommManager)

void RummyCommManager::Describe(Members<RummyCommManager>&) {}

namespace {

LoginResponseParsed TakeLogin(const Json& reply)
{
    auto login = LoginResponseParsed::ParseResponse(reply);
    if (login.maintenanceMode)
        return login;
    login.FillModels();
    if (const auto state = StateController::Instance())
        state->SetUser_id(login.user->m_user_id);
    for (const int step : {15, 16})
        LoaderController::TrackLoaderEvent(step);
    if (const auto watch = StartWatch::Instance())
        watch->LoginEnded();
    return login;
}

}

void RummyCommManager::Login(const LoginRequest& login, const Owner* owner, LoginCompleted completed)
{
    LoaderController::TrackLoaderEvent(13);
    CardGamesCommManager::Login(login, owner, [completed = std::move(completed)](const Response& response) {
        LoaderController::TrackLoaderEvent(14);
        std::optional<LoginResponseParsed> parsed;
        if (response.Succeeded())
            engine::Guarded(nullptr, "reply to login", [&] { parsed = TakeLogin(response.reply); });
        completed(parsed, response.isReported);
    });
}

}
