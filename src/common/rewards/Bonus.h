#pragma once

#include "common/goods/IMSGoodsList.h"
#include "foundation/BalanceHold.h"

#include <set>
#include <string>

namespace common {

class CommonUser;

// The numbers are the server's.
enum class BonusTypes : int32_t {
    Hourly = 1,
    LevelUp = 3,
    FacebookConnect = 4,
    GeneralBonus = 5,
    Collectible = 6,
    Achievement = 7,
    Gift = 8,
    Invite = 10,
    RateUs = 11,
    Daily = 12,
    RewardedVideoBonus = 16,
    RewardedSlotVideoBonus = 19,
    RewardedHourlyVideoBonus = 20,
    RewardedVideoLevelUp = 23,
    RewardedVideoLoseInARow = 24,
    Redeem = 25,
    MinorRateUsBonus = 27,
    BattlePass = 999,
};

// A bonus that the player may collect now or later.
class Bonus {
public:
    using BonusTypes = common::BonusTypes;

    virtual ~Bonus() = default;
    virtual BonusTypes Type() const = 0;
    virtual int32_t SubType() const { return 0; }
    // Bonuses are equal if their class, type and sub-type are.
    bool operator==(const Bonus& other) const;

    // Whether to tell a player who has yet to earn it. Not every server lists what a bonus pays.
    bool IsPromised() const { return !isEntitled && !imsGoodsList->IsEmpty(); }

    std::shared_ptr<IMSGoodsList> imsGoodsList = std::make_shared<IMSGoodsList>();
    bool isEntitled = false;     // the player may collect it now
    bool isBeingClaimed = false; // by a player who has watched a video for it
};

// When a bonus becomes available again. The time is fixed when the server's reply is parsed, not when a view
// shows it.
class BonusInterval {
public:
    int32_t Interval() const { return m_interval; }
    void SetInterval(int32_t seconds);
    DateTime NextBonusTime() const { return m_nextBonusTime; } // local

private:
    int32_t m_interval = 0;
    DateTime m_nextBonusTime;
};

class HourlyBonus final : public Bonus, public BonusInterval {
public:
    BonusTypes Type() const override { return BonusTypes::Hourly; }
};

// Pays more with each day that the player comes back.
class DailyBonus final : public Bonus, public BonusInterval {
public:
    BonusTypes Type() const override { return BonusTypes::Daily; }

    int32_t steps = 0;
    int32_t nextStep = 0; // the day of the streak, from 1, that the next collection pays
    std::vector<int64_t> consecutiveDaysFactor; // coins for each day of the streak
    std::vector<int64_t> friendsFactor;
    std::vector<int64_t> payTable; // the prizes that the day's bag may hold; the server draws one
};

// A bonus that is claimed with a token.
class GeneralBonus : public Bonus {
public:
    BonusTypes Type() const override { return BonusTypes::GeneralBonus; }

    std::string token;
};

class FacebookBonus final : public GeneralBonus {
public:
    BonusTypes Type() const override { return BonusTypes::FacebookConnect; }
};

class RateUsBonus final : public GeneralBonus {
public:
    BonusTypes Type() const override { return BonusTypes::RateUs; }
};

class MinorRateUsBonus final : public GeneralBonus {
public:
    BonusTypes Type() const override { return BonusTypes::MinorRateUsBonus; }
};

class RedeemBonus final : public GeneralBonus {
public:
    BonusTypes Type() const override { return BonusTypes::Redeem; }
};

class RewardedVideoBonus final : public GeneralBonus {
public:
    explicit RewardedVideoBonus(BonusTypes bonusType) : bonusType(bonusType) {}
    BonusTypes Type() const override { return bonusType; }

    BonusTypes bonusType;
};

class GiftBonus final : public Bonus {
public:
    BonusTypes Type() const override { return BonusTypes::Gift; }
};

class InviteBonus final : public Bonus {
public:
    BonusTypes Type() const override { return BonusTypes::Invite; }

    std::vector<std::shared_ptr<CommonUser>> inviters;
    std::shared_ptr<IMSGoodsList> goodsList;
};

// A bonus of one world.
class CollectibleBonus final : public Bonus {
public:
    CollectibleBonus(BonusTypes type, int32_t subType) : worldId(std::to_string(subType)), type(type) {}
    BonusTypes Type() const override { return type; }
    int32_t SubType() const override;

    std::string worldId;
    BonusTypes type;
};

// The result of a claim.
struct BonusAwarded {
    Bonus::BonusTypes type{};
    std::shared_ptr<IMSGoodsList> goodsList = std::make_shared<IMSGoodsList>();
    BalanceHold credited{}; // for the flight to the header
    int32_t interval = 0;   // seconds until the bonus opens again
    int32_t nextStep = 0;
    int32_t goodsIndex = 0;
    int64_t friendsFactor = 0;
    int32_t subType = 0;
};

}
