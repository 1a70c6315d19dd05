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
    int64_t GetCoins() const { return m_coins_balance; }
    void SetCoins(int64_t coins);
    void Add_Coins(int64_t value) { SetCoins(m_coins_balance + value); } // the value may be negative

    int64_t GetGemBalance() const { return m_gems_balance; }
    void SetGemsBalance(int64_t gems);

    int32_t GetLevel() const { return m_level; }
    int64_t GetXPInLevel() const { return m_xp_in_level; }
    int64_t GetLevelTotalXP() const { return m_total_xp_in_level; } // what completes the level
    void SetLevel(int32_t level, int64_t total_xp_in_level, int64_t xp_in_level, bool updateView);
    void SetXPInLevel(int64_t xp, bool updateView);
    bool NeverPlayed() const { return m_xp_in_level == 0 && m_level == 1; }

    std::string GetReferralCode() const; // in lower case
    void SetReferralCode(std::string code) { m_referral_code = std::move(code); }

    Event<> OnXPChange;
    Event<> OnBalanceChange;
    Event<int64_t> OnGemBalanceChange; // the new balance

    int32_t m_user_id = 0;
    std::string m_country;
    bool m_send_match_history = false;
    AccountStatus m_account_status{};
    AppleUser m_apple_data;

    // The server's classification of the player, which offer conditions and reports use.
    UserType m_user_type{};
    int32_t m_uvs_level = 0;
    int32_t m_activity_level = 0;
    int32_t m_days_from_reg = 0;
    int32_t m_days_from_last_login = 0;
    float m_total_deposits = 0;
    float averagePurchases = 0;
    int32_t numberofPurchases = 0;
    int32_t activityDays = 0;

private:
    int64_t m_coins_balance = 0;
    int64_t m_gems_balance = 0;
    int64_t m_xp_in_level = 0;
    int32_t m_level = 0;
    int64_t m_total_xp_in_level = 0;
    std::string m_referral_code;
};

}
