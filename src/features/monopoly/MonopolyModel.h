#pragma once

#include "engine/core/Event.h"
#include "features/framework/content/FeatureModels.h"
#include "features/framework/content/TablePlanConfigModel.h"
#include "features/framework/goods/TollgroveGoodsList.h"

#include <optional>

namespace features::monopoly {

using namespace framework;

enum class TileType {
    RealGood, // gives its goods
    RandomPack,
    AttackBoss,
    Banana, // the character slides on to the next tile
    Teleport,
    DoublePrize,
    Prison,
    Wheel,
    Go,
    Empty
};
ENUM_NAMES(TileType, RealGood, RandomPack, AttackBoss, Banana, Teleport, DoublePrize, Prison, Wheel, Go,
           Empty)

// How the character reaches a tile.
enum class MoveType { Regular, Banana, Teleport };

enum class CollectionType { Tier, Plan };
ENUM_NAMES(CollectionType, Tier, Plan)

struct MonopolyTile {
    TileType type = TileType::Empty;
    TollgroveGoodsList goods{};

    // The first good tells the type: a special tile has a mark in place of goods.
    static MonopolyTile Of(const TollgroveGoodsList& goods);
};

// One of the prizes that the chest can hold.
struct ChestGoods {
    int chestRarity = 0;
    TollgroveGoodsList goods{};
};

// What the server says of the plan that runs now. All dates are in Unix seconds.
struct MonopolyPlanModel {
    int planId = 0;
    FeatureDates dates{};
    AssetsPaths assetPaths{};
    std::vector<ChestGoods> goLegend{}; // by rarity

    bool IsActive() const { return dates.AreRunning(); }
};

// What the server says of the player's walk. Tiers count from 1, and tiles from 0.
struct MonopolyProgressModel {
    // The states of a tier and of the plan.
    static constexpr const char* inProgress = "I";
    static constexpr const char* completed = "C"; // its prize waits for the player
    static constexpr const char* awarded = "A";
    static constexpr const char* playingOn = "R"; // the plan's prize is awarded, and bosses still pay

    std::string tierState{};
    std::string planState{};
    int currentTier = 0;
    int tiersAmount = 0;
    int diceAmount = 0;
    int diceOnTheirWay = 0; // of these, until the screen has shown how they were won
    int playerCurrentTile = 0;
    int bossMaxHealth = 0;
    int bossAccumulatedDamage = 0;
    std::vector<MonopolyTile> tiles{};
    TollgroveGoodsList tierPrizes{};
    TollgroveGoodsList planPrizes{};
    int64_t prisonEndDate = 0;
    int outOfPrisonPrice = 0;        // in gems
    int outOfPrisonRequiredRoll = 1; // from 1 to 6, also without a plan
    int64_t doublePrizeEndDate = 0;
    int goThreshold = 0;
    int goBalance = 0;
    std::vector<TollgroveGoodsList> spinGoods{}; // the wheel's segments
    int64_t gemBalance = 0;
    int diceAmountToBeAwarded = 0;     // for each full bar of items at the table
    std::optional<int> dicesAwarded{}; // the rolls that the guide gives, until the player has seen it

    int BossRemainingHealth() const { return std::max(0, bossMaxHealth - bossAccumulatedDamage); }
    bool HasBoss() const { return bossMaxHealth > 0; } // Some tiers may have none.
    bool IsInPrison() const;
    bool IsDoublePrizeActive() const;
    bool IsGoBarFull() const { return goThreshold > 0 && goBalance >= goThreshold; }
    bool IsTierCompleted() const { return tierState == completed; }
    bool IsPlanCompleted() const { return planState == completed && !IsTierCompleted(); }
    bool HasPrize() const { return IsTierCompleted() || IsPlanCompleted(); }
    // Whether the prize of the present tier completes the plan.
    bool IsLastTier() const
    {
        return currentTier == tiersAmount && planState != awarded && planState != playingOn;
    }
    // Clamps the index.
    const MonopolyTile& Tile(int tileId) const;
    int FindFirstTileOfType(TileType type) const; // or -1
};

// The answer to a roll of the die.
struct MonopolyRollDiceModel {
    int dice1 = 0;
    int diceBalance = 0;
    int bossAccumulatedDamage = 0;
    int newPlayerTile = 0;
    int nextNewPlayerTile = 0; // where the character ends, after a slide or a tunnel
    int64_t prisonEndDate = 0;
    int outOfPrisonPrice = 0;
    int64_t doublePrizeEndDate = 0;
    TollgroveGoodsList goods{};
    int goBalance = 0;
    int spinIndex = 0; // of the wheel's segment that was won
};

struct MonopolyGoCollectModel {
    int chestRarity = 0;
    TollgroveGoodsList awardedGoods{};
    int goBalance = 0;
};

// The player walks around a board of tiles, and fights the boss of each tier. The server decides every
// outcome; this is what the screen shows. Without a plan the progress is empty.
class MonopolyModel : public Owner, public MonopolyProgressModel {
public:
    std::optional<MonopolyPlanModel> activePlan;
    TablePlanConfigModel tableConfigs;

    Event<> OnPlanChanged; // everything may have changed
    Event<> OnTableConfigsChanged;
    Event<> OnDicesAmountChanged;
    Event<> OnGoBarFillChanged;
    Event<int64_t> OnGemBalanceChange;

    // There may be no board while a prize waits.
    bool IsOn() const { return activePlan && activePlan->IsActive() && (!tiles.empty() || HasPrize()); }

    void SetProgress(const MonopolyProgressModel& progress);
    void CompletePlan(); // The prize of the last tier is paid.
    void SetDice(int amount, int onTheirWay = 0);
    void SetGems(int64_t amount);
    void SetGoBalance(int amount);
};

}
