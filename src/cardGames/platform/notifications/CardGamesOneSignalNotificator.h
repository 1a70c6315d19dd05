#pragma once

#include "common/platform/notifications/OneSignalNotificator.h"

namespace cardGames {

class User;

// Sends the push tags that describe the player, and saves the device's push token at the main backend.
class CardGamesOneSignalNotificator final : public OneSignalNotificator {
    COMPONENT(CardGamesOneSignalNotificator)

public:
    static Ref<CardGamesOneSignalNotificator> Instance()
    {
        return OneSignalNotificator::Instance().As<CardGamesOneSignalNotificator>();
    }

    void SetUserTags(const User& user);
    void SetUserNameTag(const std::string& userName) { SendTags({{"Name", userName}}); }
    void SetUserInventoryTags();
    void SetDailyTags();

    // Waits up to 30 s for the token, and sends it unless the server has it already.
    void SavePushToken();

protected:
    void OnCreated() override;

private:
    void OnSignedIn();
    void OnQuit();
    Routine SendPushToken();

    DateTime m_sessionStart;
    Routine m_tokenSaving;
};

}
