#pragma once

#include "common/comm/ServerNotices.h"

namespace rummy {

// Shows the servers' notices as popups.
class RummyServerNotices final : public Component, public ServerNotices {
    COMPONENT(RummyServerNotices)

public:
    static constexpr const char* cannotSave =
        "The server can't save your game at the moment, perhaps because its disk is full.\n"
        "Nothing has been taken or paid. Please try again later.";

    void ShowDisconnected(Command::Reason reason) override;
    void ShowBanned() override;
    void ShowCannotSave() override;
    void ShowGameServerError(const std::string& code) override;
    void ShowInsufficientFunds(int64_t missingCoins) override;
    void ShowNetworkError(std::function<void()> buttonAction, const std::string& text,
                          const std::string& button) override;

protected:
    void OnCreated() override;

private:
    void ShowInsufficientFundsPopup();

    double m_nextSaveNotice = 0;
    int64_t m_missingCoins = 0;
};

}
