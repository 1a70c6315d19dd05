/*
 * Implements the ServerNotices interface as a scene component, so that callers of the interface
 * need to know no popup.
 */
#pragma once

#include "common/comm/ServerNotices.h"

namespace rummy {

// Shows the servers' notices as popups.
class RummyServerNotices final : public Component, public ServerNotices {
    COMPONENT(RummyServerNotices)

public:
    void ShowDisconnected(Command::Reason reason) override;
    void ShowBanned() override;
    void ShowGameServerError(const std::string& code) override;
    void ShowInsufficientFunds(int64_t missingCoins) override;
    void ShowNetworkError(std::function<void()> buttonAction, const std::string& text,
                          const std::string& button) override;

protected:
    void OnCreated() override;

private:
    // Takes the amount from m_missingCoins, since one of its two callers has none to pass.
    void ShowInsufficientFundsPopup();

    // The amount of the latest notice, or 0 before the first one.
    int64_t m_missingCoins = 0;
};

}
