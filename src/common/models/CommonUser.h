#pragma once

#include "engine/core/Event.h"

#include <cstdint>
#include <string>

namespace common {

// The player's data from a sign-in with Apple.
struct AppleUser {
    std::string userId;
    std::string email;
    std::string displayName;
    std::string identityToken;
    std::string error;
    int32_t realUserStatus = 0;
};

// A player: the signed-in one, an opponent, a bot or an inviter. Balances and level change through operations
// that raise events; all other values are plain fields that come from the server.
class CommonUser : public Owner {
public:
    enum class UserType : int32_t { NonPaying = 1, Paying };
    enum class AccountStatus : int32_t {
        BanFromLogin,
        Active,
        BanFromPurchase,
        WarnBeforeBan,
        BanFromVideo,
        BanFromVideoAndPurchase,
        BanFromVideoAndWarnBeforeBan,
    };

    virtual bool IsNeverPlayedInThisApp() const = 0;
    virtual bool IsNeverPlayedInAnyApp() const = 0;
    virtual std::string Nickname() const = 0;

    // Balances changes those of the signed-in player (docs/rewards.md).
    int64_t GetCoins() const { return m_coinsBalance; }
    void SetCoins(int64_t coins);
    void AddCoins(int64_t value) { SetCoins(m_coinsBalance + value); } // the value may be negative

    int64_t GetGemBalance() const { return m_gemsBalance; }
    void SetGemsBalance(int64_t gems);

    int32_t GetLevel() const { return m_level; }
    int64_t GetXPInLevel() const { return m_xpInLevel; }
    int64_t GetLevelTotalXP() const { return m_totalXpInLevel; } // what completes the level
    void SetLevel(int32_t level, int64_t totalXpInLevel, int64_t xpInLevel, bool updateView);
    void SetXPInLevel(int64_t xp, bool updateView);
    bool NeverPlayed() const { return m_xpInLevel == 0 && m_level == 1; }

    std::string GetReferralCode() const; // in lower case
    void SetReferralCode(std::string code) { m_referralCode = std::move(code); }

    Event<> OnXPChange;
    Event<> OnBalanceChange;
    Event<int64_t> OnGemBalanceChange; // the new balance

    int32_t userId = 0;
    std::string country;
    bool sendMatchHistory = false;
    AccountStatus accountStatus{};
    AppleUser appleData;

    // The server's classification of the player, which offer conditions and reports use.
    UserType userType{};
    int32_t uvsLevel = 0;
    int32_t activityLevel = 0;
    int32_t daysFromReg = 0;
    int32_t daysFromLastLogin = 0;
    float totalDeposits = 0;
    float averagePurchases = 0;
    int32_t numberOfPurchases = 0;
    int32_t activityDays = 0;

private:
    int64_t m_coinsBalance = 0;
    int64_t m_gemsBalance = 0;
    int64_t m_xpInLevel = 0;
    int32_t m_level = 0;
    int64_t m_totalXpInLevel = 0;
    std::string m_referralCode;
};

}
