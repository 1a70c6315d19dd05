#include "common/comm/ServerNotices.h"

#include "common/base/Log.h"
#include "common/popups/ViewManager.h"
#include "engine/data/Format.h"

namespace common {

ServerNotices Notices = {
    [](Command::Reason reason) { LogWarning(Format("disconnected: {0}", reason), Module::Comm); },
    [] { LogWarning("the player is banned", Module::Comm); },
    [](const std::string& code) { LogWarning("the game server answers with " + code, Module::Comm); },
    [](int64_t missing) { LogWarning(Format("{0} coins are missing for the table", missing), Module::Comm); },
    [](std::function<void()> buttonAction, const std::string& text, const std::string& button) {
        if (const auto views = ViewManager::Instance())
            views->ShowNetworkError(std::move(buttonAction), text, button);
        else
            LogWarning(text, Module::Comm);
    },
};

}
