#include "common/comm/ServerNotices.h"

#include "common/Log.h"
#include "common/controllers/ViewManager.h"
#include "engine/data/Format.h"

namespace common::comm {

ServerNotices Notices = {
    [](Command::Reason reason) {
        LogWarning(engine::data::Format("disconnected: {0}", reason), Module::Comm);
    },
    [] { LogWarning("the player is banned", Module::Comm); },
    [](const std::string& code) { LogWarning("the game server answers with " + code, Module::Comm); },
    [](int64_t missing) {
        LogWarning(engine::data::Format("{0} coins are missing for the table", missing), Module::Comm);
    },
    [](std::function<void()> buttonAction, const std::string& text, const std::string& button) {
        if (const auto views = controllers::ViewManager::Instance())
            views->ShowNetworkError(std::move(buttonAction), text, button);
        else
            LogWarning(text, Module::Comm);
    },
};

}
