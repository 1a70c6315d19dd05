/*
 * Writes each notice to the log as a warning, for a program that has no popups. Current looks for
 * a registered implementation on each call, so one that appears later replaces the log from then
 * on.
 */
#include "common/comm/ServerNotices.h"

#include "common/base/Log.h"
#include "engine/core/Jobs.h"

namespace common {

namespace {

class LoggedNotices final : public ServerNotices {
    static void Warn(const std::string& text) { LogWarning(text, Module::Comm); }

    void ShowDisconnected(Command::Reason reason) override { Warn(Format("disconnected: {0}", reason)); }
    void ShowBanned() override { Warn("the player is banned"); }
    void ShowGameServerError(const std::string& code) override
    {
        Warn("the game server answers with " + code);
    }
    void ShowInsufficientFunds(int64_t missingCoins) override
    {
        Warn(Format("{0} coins are missing for the table", missingCoins));
    }
    void ShowNetworkError(std::function<void()> buttonAction, const std::string& text,
                          const std::string&) override
    {
        Warn(text);
        // Nobody can press a button here, so the action runs without one. Posting it keeps it out
        // of the call that reports the error.
        if (buttonAction)
            engine::Post(std::move(buttonAction));
    }
};

}

ServerNotices& ServerNotices::Current()
{
    static LoggedNotices fallback;
    if (const auto notices = Instance())
        return *notices;
    return fallback;
}

}
