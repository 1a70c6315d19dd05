#include "rummy/comm/RummyCommManager.h"

#include "rummy/parsers/LoginResponseParsed.h"

#include "common/comm/StartWatch.h"
#include "common/controllers/LoaderController.h"
#include "common/controllers/StateController.h"
#include "engine/scene/Members.h"

namespace rummy::comm {

using common::controllers::LoaderController;
using common::controllers::StateController;
using engine::data::Json;
using parsers::LoginResponseParsed;

REGISTER_COMPONENT(RummyCommManager)

void RummyCommManager::Describe(engine::Members<RummyCommManager>&) {}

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
    if (const auto watch = common::comm::StartWatch::Instance())
        watch->LoginEnded();
    return login;
}

}

void RummyCommManager::Login(const common::comm::LoginRequest& login, LoginCompleted completed)
{
    LoaderController::TrackLoaderEvent(13);
    const auto answer = common::comm::Reading<LoginResponseParsed>("login", TakeLogin, std::move(completed));
    CardGamesCommManager::Login(login, [answer](bool success, const Json& reply) {
        LoaderController::TrackLoaderEvent(14);
        answer(success, reply);
    });
}

}
