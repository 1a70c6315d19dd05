#pragma once

#include "cardGames/rewards/BonusController.h"
#include "foundation/Waiting.h"

#include <string>

namespace cardGames {

// The page of the social popup that shows the invite bonus, the player's referral code and the invite
// channels.
class InviteSocialView final : public Component {
    COMPONENT(InviteSocialView)

public:
    void Init();
    void CopyReferralCodeToClipboard();

private:
    void ShowBonus();
    void WaitForChannel();

    Waiting m_waiting;
};

// The page on which a new player types a friend's referral code.
class RedeemReferralView final : public Component {
    COMPONENT(RedeemReferralView)

public:
    static constexpr size_t codeLength = 6;

    void Init();
    void OnRedeemInputFieldValueChanged(std::string text);
    void RedeemCodeEntered();

    Event<> OnRedeemed;

private:
    void AfterClaimRedeem(const BonusOutcome& outcome);
    void ShowError(const std::string& message);

    std::string m_lastValidRedeemText;
};

}
