#pragma once

#include "engine/core/Enum.h"

#include <cstdint>
#include <memory>
#include <string>

namespace engine::render {
class Sprite;
}

// The entries of a goods list: one small record for each kind of goods that needs more than an amount.
namespace common {

class IMSGoodsList;

// Goods that are only counted. The id tells the sorts of a kind apart.
struct CountedGoods {
    int32_t id = 0;
    int64_t amount = 0;
};
using BingoBooster = CountedGoods;
using BingoItem = CountedGoods;
using MiniGameGem = CountedGoods;
using MiniGameTicket = CountedGoods;
using PassCrown = CountedGoods;   // progress in the battle pass
using TopicalItem = CountedGoods; // points of the topical event

// Speeds up an album for a time.
struct CollectiblesBooster {
    int32_t id = 0;
    int64_t duration = 0;
};

// Dice for the property-board game.
struct MonopolyRoll {
    int64_t amount = 0;
};

struct Picker {
    int64_t amount = 0;
};

struct LootBox {
    int32_t id = 0;
    std::string bundleAddr;
    std::shared_ptr<IMSGoodsList> possibleRewards;
    std::string boxImageAddr;
    int32_t chestAssetId = 0;
};

// Goods that are only displayed, and never credited.
struct FakeGoods {
    std::string id;
    int32_t quantity = 0;
    std::shared_ptr<engine::render::Sprite> icon;
    std::string header;
    std::string body;
};

// Card packs of an album.
struct PackModel {
    // Orders packs by value: a joker pack ranks above all others.
    int32_t Rank() const { return maxRarity + (isJoker ? 100 : 0); }
    // Returns whether both hold the same cards. Their quantity and pack id are ignored.
    bool Equals(const PackModel& other) const;

    int32_t quantity = 0;
    int32_t numCardInPack = 0;
    int32_t maxRarity = 0;
    int32_t maxRarityNumCards = 0;
    int32_t albumId = 0;
    int32_t packId = 0;
    int32_t numberOfBonusCards = 0;
    int32_t rarityManiaBonus = 0;
    bool isJoker = false;
};

// Coins that are earned as a percentage of the winnings of the last games.
struct AdditionalCoins {
    enum class ACType : int32_t { None, Max, Sum }; // of the best game, or of all together

    AdditionalCoins() = default;
    // An unknown type reads as None.
    AdditionalCoins(int32_t type, int32_t percentage, int32_t nGames, int64_t value);
    AdditionalCoins(ACType type, int32_t percentage, int32_t nGames, int64_t value);

    // The flag stays false while the value is 0.
    void SetIsValueSet(bool isSet) { isValueSet = isSet && value != 0; }
    std::string ToString() const;

    int64_t value = 0; // in coins, once it is known
    int32_t percentage = 0;
    int32_t nGames = 0;
    ACType type = ACType::None;
    bool isValueSet = false;
};
ENUM_NAMES(AdditionalCoins::ACType, None, Max, Sum)

// The values are not added: those of `a` are kept, and `b` supplies the ones that `a` lacks.
AdditionalCoins operator+(const AdditionalCoins& a, const AdditionalCoins& b);

struct RemoveAds {
    static constexpr int32_t permanentDuration = -1;

    std::string ToString() const;
    std::string DurationText() const; // formatted for display

    int32_t duration = 0; // in minutes
};

RemoveAds operator+(RemoveAds a, RemoveAds b);

}
