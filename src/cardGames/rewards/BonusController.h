#pragma once

#include "cardGames/comm/CardGamesCommands.h"
#include "common/popups/PopupManager.h"

#include <limits>

namespace common {
class IMSInteractionZone;
}

namespace cardGames {

// Receives what was awarded, or null if the claim has failed.
using BonusClaimedDelegate = Callback<std::shared_ptr<BonusAwarded>>;
// Also receives why the claim has failed.
using BonusOutcome = Outcome<std::shared_ptr<BonusAwarded>>;
using BonusOutcomeDelegate = Callback<BonusOutcome>;

// Claims every kind of bonus from the server (docs/rewards.md).
//
//     BonusController::Instance()->ClaimBonus({.type = BonusTypes::Hourly}, {this, &Panel::OnClaimed});
class BonusController final : public Component, public SingleInstance<BonusController> {
    COMPONENT(BonusController)

public:
    using BonusTypes = Bonus::BonusTypes;

    struct Claim {
        BonusTypes type;
        int subType = 0;
        std::vector<std::string> senderIds{}; // of gifts
        int leaderboardRank = 0;
        std::string token{};
        bool isRedeem = false;     // the token is a promotion code
        std::string imsMetadata{}; // of the marketing zone that offered it
        std::string referralToken{};
    };

    // The error number for a code when the server takes no more codes for an hour.
    static constexpr int tooManyGuesses = 4;
    // Whether a code is unknown or has been paid. After any other failure it may still be worth something.
    static bool IsCodeWorthless(const foundation::Failure& failure)
    {
        return failure.IsRefused() && failure.reason != tooManyGuesses;
    }

    // Several claims may be under way at once. Each completes once, after the award has been credited.
    void ClaimBonus(const Claim& claim, BonusClaimedDelegate claimed);
    // The caller tells the player of a failure.
    void ClaimQuietly(const Claim& claim, BonusOutcomeDelegate claimed);
    void ClaimIMSBonus(const IMSInteractionZone& zone, BonusClaimedDelegate claimed, int actionParamIndex);
    void ClaimBonusForMES(const std::string& bonusToken, BonusClaimedDelegate claimed);
    // For the prizes of features. After a failure the player reads a message, which opens in that mode. A
    // claim that is overtaken by the feature's end, in Unix seconds, fails without one, because the prize
    // then comes as a leftover.
    void ClaimPrize(const Query<CardGamesCommands::Claim>& prize, PopupManager::AddMode failure,
                    BonusClaimedDelegate claimed, int64_t end = std::numeric_limits<int64_t>::max());

    Event<> BonusClaimed;
    Event<> RemoveVideoBonus; // the daily limit of videos is reached

private:
    // Sends a claim, and credits what it brings. The function runs before BonusClaimed is raised.
    void Send(const Query<CardGamesCommands::Claim>& query,
              std::function<void(const BonusOutcome&)> answered);
    // Takes the answer to a claim. It updates the model of the bonus, and goes on to the delegate.
    static std::function<void(const BonusOutcome&)> Awarding(const Claim& claim,
                                                             BonusOutcomeDelegate claimed);
    void ShowFailure(const BonusOutcome& outcome, bool isVideoLimit,
                     PopupManager::AddMode mode = PopupManager::AddMode::ShowAndRemove);

    bool m_isWatchedDailyRV = false;
};

}
