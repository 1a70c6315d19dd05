#pragma once

#include "common/goods/IMSGoodsList.h"
#include "common/store/StorePackage.h"

#include "engine/core/Event.h"

namespace cardGames {

enum class PiggyState : int32_t { Accumulating, Full, Cooldown };

// The effect of a match on the piggy bank.
struct EndGamePiggyData {
    int64_t piggyCoinsDelta = 0;
    int32_t piggyPlanID = 0;
    cardGames::PiggyState piggyState{};
    int64_t piggyTotalCoins = 0;
};

// The goods that the piggy bank holds at a fill between two percentages.
struct PiggyGoodsRange {
    float rangeMin = 0;
    float rangeMax = 100;
    std::shared_ptr<IMSGoodsList> goods;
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
    bool IsEmpty() const { return coinsBalance <= 0 && GetGoods()->CountOfGoods() == 0; }
    // A copy of those goods, with all saved coins.
    std::shared_ptr<IMSGoodsList> GoodsWithCoins(float factor) const;
    StorePackage Package() const { return {packageID, externalPackageID}; }
    bool ShowCapacityReminder() const;
    // Returns whether it has just become full.
    bool UpdateAfterMatch(const EndGamePiggyData& endGame);
    // Puts it into the cooldown state until the server has sent the next state.
    void OverrideToCooldownStateWhileRefreshing();

    Event<int64_t> OnPiggyUpdated; // the coins that the last match added

    std::vector<PiggyGoodsRange> goodsRanges;
    int64_t coinsBalance = 0;
    float coinsMultiplier = 0;         // of what is freed, during a boost
    DateTime coinsMultiplierStartDate; // local, as are the others
    DateTime coinsMultiplierEndDate;
    float cost = 0;
    std::vector<std::vector<int32_t>> capReminderList; // percentages; the first of the last list counts
    int64_t cap = 0;
    DateTime endDate;              // of the current state
    int32_t endDateInterval = 0;   // below 1 there is no countdown
    int64_t initialCoins = 0;      // the balance that counts as empty
    std::string externalPackageID; // the platform store's
    std::string packageID;
    std::string packageMetaData;
    int32_t piggyPlanID = 0;
    cardGames::PiggyState piggyState{};
    cardGames::PiggyState prevState{};
};

}
