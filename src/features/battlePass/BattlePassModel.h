#pragma once

#include "engine/core/Event.h"
#include "features/framework/goods/TollgroveGoodsList.h"

namespace features::battlePass {

using namespace framework;

// The rows of prizes, as the server numbers them.
enum class Tier { Free = 1, Premium1 };

struct BattlePassStepModel {
    int id = 0;        // the number that the player sees
    int threshold = 0; // in crowns
    std::string status;
    TollgroveGoodsList prize;

    bool IsCollectable() const;
};

struct BattlePassTierModel {
    bool eligible = false; // the player owns it
    std::vector<BattlePassStepModel> steps{};
};

struct BattlePassProductModel {
    std::string price;
    std::string productID;
    std::string externalProductID; // in the store
};

// What the server says of the present season.
struct BattlePassPlan {
    int planID = -1;
    int64_t startDate = 0; // in Unix seconds
    int64_t endDate = 0;
    std::vector<BattlePassProductModel> products{};
    std::string backgroundPath;
    std::string logoPath;
};

// What the server says of the player's progress.
struct BattlePassProgress {
    int currentProgress = -1; // crowns
    int currentStage = 0;     // the number of steps reached
    std::string vaultState;
    int vaultCompletedBulk = 0; // how often the crowns after the last step have filled the vault's bar
    int vaultBulkThreshold = 0; // the crowns that fill it once
    int64_t vaultBulkCoinsPrize = 0;
    int64_t maxVaultStep = -1; // how often it can be filled; -1 if there is no limit
    std::vector<BattlePassTierModel> tiers{};
};

// What the player had not collected when a season ended. The server has paid it.
struct BattlePassLeftovers {
    TollgroveGoodsList oldGoods;
    int64_t awardedVault = 0;
    std::string logoPath;

    bool IsEmpty() const { return oldGoods.IsEmpty() && awardedVault == 0; }
    TollgroveGoodsList All() const;
};

// A bar with crowns.
struct BattlePassBar {
    int value = 0;
    int full = 0;

    float Fill() const { return full > 0 ? std::clamp(float(value) / float(full), 0.F, 1.F) : 1; }
    std::string Text() const { return Format("{0}/{1}", value, full); }
};

// A season's ladder of steps, which the player climbs with crowns. Each step has a prize for everybody and
// one for the owners of the season's pass.
class BattlePassModel : public Owner, public BattlePassPlan, public BattlePassProgress {
public:
    static constexpr const char* battlePassStateLocked = "L";
    static constexpr const char* battlePassStatePending = "P";
    static constexpr const char* battlePassStateInProgress = "I";
    static constexpr const char* battlePassStateCompleted = "C";
    static constexpr const char* battlePassStateAwarded = "A";

    bool hasMaxReached = true; // whether the vault's limit holds
    SpritePointer popupBackground;
    SpritePointer popupLogo;

    // What the player has seen when the screen was last open. It shows the way from there.
    int oldStage = -1;
    int oldProgress = -1;
    int oldVaultBulk = 0;

    Event<> OnRefreshModel;
    Event<> OnUnlockedAnimationDone; // the celebration of the bought pass has ended

    bool IsInitialized() const { return planID != -1 && currentProgress != -1; }
    bool IsExpired() const;
    bool HasActivePlan() const { return IsInitialized() && planID != 0 && !IsExpired(); }
    bool HasEligiblePaidPlan() const; // the player owns the season's pass
    // Returns null if the pass is not for sale.
    const BattlePassProductModel* PaidProduct() const;
    // Whether the player has the season's pass or can still buy it. Otherwise the road shows nothing that the
    // pass brings.
    bool IsPassInReach() const { return HasEligiblePaidPlan() || PaidProduct(); }

    // Returns an empty list if there is no such row.
    const std::vector<BattlePassStepModel>& StepsOf(Tier tier) const;
    int StepCount() const { return int(StepsOf(Tier::Free).size()); }
    int StepInProgress() const { return std::min(currentStage + 1, StepCount()); }
    int UncollectedSteps() const; // counts the prizes that wait for the player
    // Marks a prize as collected until the server tells the progress.
    void SetCollected(Tier tier, int index);
    // How much waits for the player on the screen, new coins in the vault included.
    int Notifications() const;
    int64_t LargestCoinsPrize() const; // of all steps
    // Where so many crowns lead on the ladder: 0 is the first step and 1.5 half way from the second to the
    // third.
    float PositionOf(int progress) const;

    bool IsVaultLocked() const { return vaultState == battlePassStateLocked; }
    bool HasVault() const { return vaultBulkThreshold > 0 && IsPassInReach(); }
    bool FillsVault() const { return !IsVaultLocked() && HasVault(); }
    bool IsMaxReached() const { return HasMaxReached() && vaultCompletedBulk >= maxVaultStep; }
    bool HasMaxReached() const { return hasMaxReached && maxVaultStep != -1; }
    int64_t MaxCoins() const { return HasMaxReached() ? maxVaultStep * vaultBulkCoinsPrize : 0; }
    int64_t VaultCoins() const { return vaultCompletedBulk * vaultBulkCoinsPrize; }

    // Returns the way to the next step, or after the last one to the vault's next filling.
    BattlePassBar Bar() const;
};

}
