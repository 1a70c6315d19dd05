#pragma once

#include "features/framework/content/FeatureModels.h"
#include "features/framework/goods/TollgroveGoodsList.h"
#include "foundation/BalanceHold.h"

#include <array>
#include <map>
#include <optional>

// What the server says of the player's bingo. It decides every outcome; the controller keeps these records up
// to date with its replies. A card is called a tier, and counts from 0. Its tiles count from 0 as well, row
// by row.
namespace features::bingo {

constexpr int cardSide = 5;
constexpr int noTile = -1;

// The states of the season and of its cards, as the server sends them.
constexpr std::string_view inPlay = "I";
constexpr std::string_view completed = "C"; // its prize can be collected
constexpr std::string_view collected = "A"; // only a card
constexpr std::string_view playingOn = "R"; // the season's prize is collected, and cards still pay

struct BombedTile {
    int index = 0;
    int tierIndex = 0;
    int id = 0;                 // its kind, which has an image of its own
    std::vector<int> pattern{}; // the tiles that it reaches
    int64_t endDate = 0;        // in Unix seconds

    bool IsActive() const;
};

// A card. Every list of tiles is as long as `numberedTiles`.
struct BingoTierModel {
    std::string state{};
    int currentBingos = 0;
    int requiredBingos = 0;
    std::vector<int> numberedTiles{};
    std::vector<bool> markedTiles{};
    std::vector<bool> starTiles{};
    std::vector<bool> blockedTiles{};   // under ice
    std::vector<int> magnetizedTiles{}; // the index of the partner, or noTile
    std::vector<TollgroveGoodsList> cratedTiles{};
    std::vector<std::optional<BombedTile>> bombedTiles{};
    TollgroveGoodsList jackpot{};

    bool HasTile(int tile) const { return tile >= 0 && size_t(tile) < numberedTiles.size(); }
};

// A small card whose prize is a booster.
struct BingoMiniTierModel {
    std::vector<int> numberedTiles{};
    std::vector<bool> markedTiles{};
    TollgroveGoodsList jackpot{};
};

// What was in a crate. The player owns it from the answer on, and then sees it fly.
struct OpenedCrate {
    TollgroveGoodsList goods{};
    foundation::BalanceHold credited{};
};

// What a draw or a booster changes on one card.
struct TierUpdateDataModel {
    int tierIndex = 0;
    std::string state{};
    int currentBingos = 0;
    std::vector<int> daubedTiles{};
    std::vector<int> meltedTiles{};      // may be among the daubed ones too
    std::vector<BombedTile> bombTiles{}; // that are new
    std::vector<BombedTile> explodedBombs{};
    std::map<int, TollgroveGoodsList> crateTiles{}; // that are new
    std::map<int, OpenedCrate> openedCrates{};      // on daubed tiles; the controller adds them

    // Drops, with a log message, what lies on no tile of the card.
    void KeepOnly(const BingoTierModel& tier);
    void ApplyTo(BingoTierModel& tier) const;
};

// The bar that fills with numbers that were marked already, and pays a booster.
struct DuplicationBarModel {
    int points = 0;
    int threshold = 0;
    std::string currentBooster{};
    int currentBoosterQuantity = 0;
    std::string nextBooster{};

    float Progression() const { return threshold < 1 ? 0 : float(points) / float(threshold); }
};

using BoostersInventory = std::map<std::string, int, std::less<>>; // by the name of the booster

struct BingoProgressModel {
    std::string planState{};
    int64_t gemsBalance = 0;
    int bingoItemsBalance = 0;
    int singleBallDrawCost = 0;
    int multipleBallsDrawCost = 0;
    int currentNumberOfTiers = 0; // collected so far
    std::vector<BingoTierModel> tiers{};
    std::map<int, BingoMiniTierModel> miniTiers{}; // by position; some may be empty
    DuplicationBarModel duplicationBar{};
    BoostersInventory boostersInventory{};
    bool completedFtue = true;
    int ftueAwardedBingoItems = 0;

    std::optional<int> NextCompletedTierIndex() const;
    bool HasPrize() const { return planState == completed || NextCompletedTierIndex(); }
};

// A season.
struct BingoPlanModel {
    int planId = 0;
    FeatureDates dates{};
    AssetsPaths assetPaths{};
    int totalTiersRequired = 0;
    int multiBallAmount = 0;
    TollgroveGoodsList planJackpot{};

    bool IsActive() const { return dates.AreRunning(); }
};

struct BingoDrawBallModel {
    int bingoItemsBalance = 0;
    std::vector<int> drawnBingoBalls{};
    std::vector<TierUpdateDataModel> tierUpdates{};
    std::vector<std::vector<int>> miniTierUpdates{};  // the daubed tiles of each mini tier
    std::map<int, BingoMiniTierModel> newMiniTiers{}; // replace completed ones
    int duplicationBarPointsEarned = 0;
    DuplicationBarModel duplicationBar{};
    std::optional<BoostersInventory> boostersInventory{};
};

struct BingoCollectionModel {
    int tierIndex = noTile; // of a collected card
    TollgroveGoodsList goods{};
};

struct BingoUseJokerBoosterModel {
    int tileIndex = 0;
    TierUpdateDataModel tierUpdateData{};
    int balance = 0;
};

struct BingoUseMagnetBoosterModel {
    int tierIndex = 0;
    std::array<int, 2> tileIndexes{};
    int balance = 0;
};

struct BingoUseBlockBreakerBoosterModel {
    int tierIndex = 0;
    int tileIndex = 0;
    int balance = 0;
};

// The names of boosters, which the images of the skin and the inventory use too.
struct BingoGoodsExtension {
    static constexpr std::string_view blockBreaker = "blockBreaker";
    static constexpr std::string_view magnet = "magnet";
    static constexpr std::string_view joker = "joker";
    static constexpr std::string_view crate = "crate";

    // Returns an empty name for anything that is no booster.
    static std::string ResolveBooster(std::string_view type, int id);
    static std::string ResolveBooster(const TollgroveGoodsList& goods); // the first of them
    // Returns 0 if there is no such booster.
    static int ResolveBoosterData(std::string_view name);
    // Returns the name of the skin's image for the first of the goods.
    static std::string ResolveGoodsAssetKey(const TollgroveGoodsList& goods);
};

}
