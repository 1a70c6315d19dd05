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

void RummyCommManager::Login(const LoginRequest& login, LoginCompleted completed)
{
    LoaderController::TrackLoaderEvent(13);
    const auto answer = Reading<LoginResponseParsed>("login", TakeLogin, std::move(completed));
    CardGamesCommManager::Login(login, [answer](bool success, const Json& reply) {
        LoaderController::TrackLoaderEvent(14);
        answer(success, reply);
    });
}

}
