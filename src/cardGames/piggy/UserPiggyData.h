#pragma once

#include "common/goods/IMSGoodsList.h"

#include "engine/core/Event.h"

namespace cardGames {

enum class PiggyState : int32_t { Accumulating, Full, Cooldown };

// The effect of a match on the piggy bank.
struct EndGamePiggyData {
    int32_t PiggyCoinsDelta = 0;
    int32_t PiggyPlanID = 0;
    cardGames::PiggyState PiggyState{};
    int64_t PiggyTotalCoins = 0;
};

// The goods that the piggy bank holds at a fill between two percentages.
struct PiggyGoodsRange {
    float RangeMin = 0;
    float RangeMax = 100;
    std::shared_ptr<IMSGoodsList> Goods;
};

// The player's piggy bank: coins that matches put aside, and that a purchase releases.
class UserPiggyData {
public:
    // Converts the server's intervals, in seconds, into local dates.
    void SetDates(int32_t coinsMultiplierStartInterval, int32_t coinsMultiplierEndInterval,
                  int32_t endInterval);

    bool IsBoostActive() const;
    float GetPiggyFillPercentage() const;
    bool IsPiggyFillWithinRange(float min, float max) const;
    std::shared_ptr<IMSGoodsList> GetGoods() const; // at the current fill level
    std::shared_ptr<IMSGoodsList> GoodsWhenFull() const;
    // A copy of those goods, with all saved coins.
    std::shared_ptr<IMSGoodsList> GoodsWithCoins(float factor) const;
    bool ShowCapacityReminder() const;
    // Returns whether it has just become full.
    bool UpdateAfterMatch(const EndGamePiggyData& endGame);
    // Puts it into the cooldown state until the server has sent the next state.
    void OverrideToCooldownStateWhileRefreshing();

    Event<int32_t> OnPiggyUpdated; // the coins that the last match added

    std::vector<PiggyGoodsRange> GoodsRanges;
    int64_t CoinsBalance = 0;
    float CoinsMultiplier = 0;         // of what is freed, during a boost
    DateTime CoinsMultiplierStartDate; // local, as are the others
    DateTime CoinsMultiplierEndDate;
    float Cost = 0;
    std::vector<std::vector<int32_t>> CapReminderList; // percentages; the first of the last list counts
    int64_t Cap = 0;
    DateTime EndDate;              // of the current state
    int32_t EndDateInterval = 0;   // below 1 there is no countdown
    int64_t InitialCoins = 0;      // the balance that counts as empty
    std::string ExternalPackageID; // the platform store's
    std::string PackageID;
    std::string PackageMetaData;
    int32_t PiggyPlanID = 0;
    cardGames::PiggyState PiggyState{};
    cardGames::PiggyState PrevState{};
};

}
