#pragma once

namespace rummy {

class RummySitAndGoMatch;

// Fetches the player's balance, or signs in again, when a lost answer or match has left coins or goods in
// doubt.
class AccountRefresh final : public Component,
                             public SingleInstance<AccountRefresh, engine::InstancePolicy::FirstStays> {
    COMPONENT(AccountRefresh)

public:
    // For a match whose result has not come, or may be older than another change of the balance.
    void FetchBalance();
    // Only a login tells all that a match without a result has changed.
    void SignInWhenIdle();
    // The same for a match whose table could not be restored. A login leads back to it while it runs.
    void OnTableLost(const std::string& gameId);

protected:
    void OnFirstFrame() override;

private:
    Routine FetchBalanceSoon();
    void FetchBalanceFor(const RummySitAndGoMatch& match);
    void OnOutcomeUnknown(const std::string& command);
    Routine SignInAgain();

    Routine m_balance;
    Routine m_signIn;
    std::string m_lostGame;
};

}
