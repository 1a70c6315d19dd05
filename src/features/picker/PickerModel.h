#pragma once

#include "engine/core/Event.h"
#include "features/framework/content/FeatureModels.h"
#include "features/framework/content/TablePlanConfigModel.h"
#include "features/framework/goods/TollgroveGoodsList.h"
#include "foundation/BalanceHold.h"

#include <optional>

namespace features::picker {

using namespace framework;

// Goods that the player has won and owns already. The header shows their coins and gems when they have flown
// there, or when the last copy of this is gone.
struct PickerPrize {
    TollgroveGoodsList goods{};
    foundation::BalanceHold credited{};
};

enum class PrizeType { Tier, Plan };

// Collects gems of one type. A full one pays its goods and starts again.
struct PickerMiniJackpot {
    int type = 0; // the id of its gem, 30 to 34
    int totalItems = 0;
    int currentItems = 0;
    TollgroveGoodsList goods{};
};

// Tells what a box held. The first fake good decides; a list without one holds ordinary goods.
struct PickerGoodsExtension {
    static bool IsPickerGemItem(const TollgroveGoodsList& goods) { return GetGemId(goods) >= 0; }
    static bool IsJackpotItem(const TollgroveGoodsList& goods); // wins the tier
    static bool IsDisqualifyItem(const TollgroveGoodsList& goods);
    static bool IsEmptyItem(const TollgroveGoodsList& goods);
    static int GetGemId(const TollgroveGoodsList& goods);       // the mini jackpot's type, or -1
    static int GetGemQuantity(const TollgroveGoodsList& goods); // 0 for anything but gems
    static int GetPickerQuantity(const TollgroveGoodsList& goods);
};

// What the server says of the plan that runs now. All dates are in Unix seconds.
struct PickerPlanModel {
    int id = 0;
    AssetsPaths assetPaths{};
    FeatureDates dates{};

    bool IsActive() const { return dates.AreRunning(); }
};

// What the server says of the player's progress. Tiers count from 1.
struct PickerProgressModel {
    // The states of a tier and of the plan.
    static constexpr const char* inProgress = "I";
    static constexpr const char* complete = "C"; // its prize waits for the player
    static constexpr const char* awarded = "A";
    static constexpr const char* loop = "L"; // the plan's prize is paid, and further boards follow

    std::string tierState{};
    std::string planState{};
    int currentTier = 0;
    int tiersAmount = 0;
    std::vector<int> boxesState{}; // 0 for a broken box, and else the number of its face
    std::vector<PickerMiniJackpot> miniJackpots{};
    TollgroveGoodsList tierJackpotGoods{};
    TollgroveGoodsList planJackpotGoods{};
    int pickersAmount = 0;
    int maxPickerMultiplier = 1;
    int pickerItemCollected = 0; // at the card tables, towards the next pickers
    int pickerItemThreshold = 0;
    int pickerAmountToBeAwarded = 0; // for each full bar of items

    bool IsTierComplete() const { return tierState == complete; }
    bool IsPlanComplete() const { return planState == complete && !IsTierComplete(); }
    bool HasPrize() const { return IsTierComplete() || IsPlanComplete(); }
    bool IsBoxWhole(int index) const;
};

// The answer to the opening of a box.
struct PickerActionModel {
    int totalPickers = 0; // with those that the box has brought
    std::vector<int> boxesState{};
    std::vector<PickerMiniJackpot> miniJackpots{};
    TollgroveGoodsList awardedGoods{};            // what the box held
    TollgroveGoodsList miniJackpotAwardedGoods{}; // of a mini jackpot that it has filled
};

// The player breaks boxes with pickers, which are hammers. The server decides what each holds; this is what
// the screen shows. Without a plan the progress is empty.
class PickerModel : public Owner, public PickerProgressModel {
public:
    // Stored values: the hint at the multiplier was shown, and how often the screen has opened since.
    static constexpr const char* multiplierFtueSeen = "picker multiplier ftue seen";
    static constexpr const char* multiplierFtueCount = "picker open lounge count multiplier ftue";

    std::optional<PickerPlanModel> activePlan;
    TablePlanConfigModel tableConfigs;

    Event<> OnPlanChanged; // everything may have changed; the screen enters anew
    Event<> OnTableConfigsChanged;
    Event<> OnPicksAmountChanged;
    Event<int> OnFactorChanged;

    // There may be no board while a prize waits.
    bool IsOn() const { return activePlan && activePlan->IsActive() && (!boxesState.empty() || HasPrize()); }

    void SetProgress(const PickerProgressModel& progress);

    // The pickers that the counter shows. Those that a box has brought wait until they are delivered.
    int CurrentPicksAmount() const { return std::max(0, pickersAmount - m_undelivered); }
    void SetPickers(int amount, int undelivered = 0); // these are part of the amount
    void ShowDelivered(int amount);
    void ShowAllDelivered() { ShowDelivered(m_undelivered); }

    // How many pickers the next box costs.
    int CurrentFactor() const { return m_factor; }
    int AffordableFactor() const; // the highest one that the player can pay at the moment
    void SetCurrentFactor(int factor);

private:
    int m_undelivered = 0;
    int m_factor = 1;
};

}
