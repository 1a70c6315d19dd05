#pragma once

namespace rummy {

class RummySitAndGoMatch;

// Brings the lobby back in step with the server after a lost connection has left the player's coins or goods
// in doubt.
class LooseEnds final : public Component,
                        public SingleInstance<LooseEnds, engine::InstancePolicy::FirstStays> {
    COMPONENT(LooseEnds)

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
