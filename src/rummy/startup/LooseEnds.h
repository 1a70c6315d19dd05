#pragma once

namespace rummy {

class RummySitAndGoMatch;

// Brings the lobby back in step with the server after a lost connection has left the player's coins or goods
// in doubt, and after the machine's date was wrong.
class LooseEnds final : public Component,
                        public SingleInstance<LooseEnds, engine::InstancePolicy::FirstStays> {
    COMPONENT(LooseEnds)

public:
    // For a match whose result has not come, or may be older than another change of the balance.
    void FetchBalance();
    // For a player who seems to have too few coins for a table. `ended` runs after a failure too.
    void FetchBalanceFor(const RummySitAndGoMatch& match, std::function<void()> ended = {});
    // Only a login tells all that a match without a result has changed.
    void SignInWhenIdle();
    // The same for a match whose table could not be restored. A login leads back to it while it runs.
    void OnTableLost(const std::string& gameId);

protected:
    void OnFirstFrame() override;

private:
    struct Balance {
        int player;
        int64_t coins;
        int64_t gems;
        bool operator==(const Balance&) const = default;
    };
    static Balance PresentBalance();

    Routine FetchBalanceSoon();
    void OnOutcomeUnknown(const std::string& command);
    Routine SignInAgain();
    void TellOfLateChanges();
    Routine SignInAfterMatch();

    Routine m_balance;
    Routine m_signIn;
    Routine m_endOfMatch;
    std::string m_lostGame;
    bool m_isOutcomeUnknown = false;
    std::optional<Balance> m_lastKnown; // before the login that settles an unknown outcome
    bool m_hasLateChanges = false;
};

}
