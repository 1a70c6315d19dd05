#pragma once

#include "features/framework/goods/TableFilterData.h"
#include "features/framework/goods/TollgroveGoodsList.h"

namespace features::framework {

using GoodAdsRemoval = GoodKind<"AR", "adsRemoval">;
using GoodAvatarItem = GoodKind<"I", "avatarItem">;
using GoodBingoItem = GoodKind<"BI", "bingoItem">;
using GoodBooster = GoodKind<"BX", "booster">;
using GoodBoosterAlt = GoodKind<"BR", "booster", GoodBooster>;
using GoodCollectiblesBooster = GoodKind<"CB", "collectiblesBooster">;
using GoodCraftingShields = GoodKind<"CS", "shield">;
using GoodCraftingSpins = GoodKind<"CP", "crafting_spins">;
using GoodCrown = GoodKind<"PP", "Crown">;
using GoodDice = GoodKind<"D", "dice">;
using GoodGameItem = GoodKind<"GI", "In-Game Item">;
using GoodGem = GoodKind<"G", "gems">;
using GoodGemAlt = GoodKind<"E", "gems", GoodGem>;
using GoodMGAP = GoodKind<"BM", "MGAP">;
using GoodMonopolyPrisonBreak = GoodKind<"PB", "PrisonBreak">;
using GoodMonopolyRoll = GoodKind<"MR", "dice">;
using GoodPicker = GoodKind<"PR", "picker">;
using GoodPiggyCoins = GoodKind<"PC", "piggyCoins">;
using GoodSnLRegularRoll = GoodKind<"SD", "snlRegularRoll">;
using GoodTicket = GoodKind<"T", "ticket">;
using GoodTopicalHeart = GoodKind<"PH", "topical_heart">;

// Coins that are added to the main amount, such as an overflow.
class GoodAdditionalCoins final : public GoodKind<"AC", "additionalCoins"> {
public:
    using GoodKind::GoodKind;
    void ParseFromJson(const Json& good) override;
};

class GoodBag final : public GoodKind<"CT", "bag"> {
public:
    int rarity = 0;

    using GoodKind::GoodKind;
    bool Equals(const TollgroveGood& other) const override;
    Entry EntryIntoList() const override { return Entry::Stacked; }
    void ParseFromJson(const Json& good) override;
    void ParseFromParam(const CompositeParam& good) override;
};

class GoodBingoBooster final : public GoodKind<"BB", "booster_"> {
public:
    static constexpr int boosterBlockBreakerId = 1;
    static constexpr int boosterMagnetId = 2;
    static constexpr int boosterJokerId = 3;

    using GoodKind::GoodKind;
    std::string GoodName() const override; // empty for an unknown booster
};

class GoodBoard final : public GoodKind<"B", "board"> {
public:
    using GoodKind::GoodKind;
    std::string GoodName() const override { return Format("{0}_icon_{1}", goodsName, id); }
};

// A design for the backs of the player's cards.
class GoodCardDeckSkin final : public GoodKind<"CD", "cardDeckSkin"> {
public:
    std::string name;
    std::string bundleAddress;
    std::string inventoryViewAddr;
    std::string goodsViewAddr;
    std::string inventoryTitleAddr;
    std::string backPlayerCards;
    bool isSelected = false;

    using GoodKind::GoodKind;
    Entry EntryIntoList() const override { return Entry::KeptOnce; }
    void ParseFromJson(const Json& good) override;
    void ParseFromParam(const CompositeParam& good) override; // always throws
};

class GoodCoins final : public GoodKind<"C", "coins"> {
public:
    int64_t crossedQuantity = 0; // the former amount, shown crossed out beside an offer
    float factor = 1;

    using GoodKind::GoodKind;
    void ParseFromJson(const Json& good) override;
};

// A pack of album cards.
class GoodCollectiblePack final : public GoodKind<"K", "pack"> {
public:
    static constexpr std::string_view nameJoker = "packJoker";

    int numCardInPack = 0;
    int maxRarity = 0;
    int maxRarityNumCards = 0;
    int albumId = 0;
    int packId = 0;
    int numberOfBonusCards = 0;
    int rarityManiaBonus = 0;
    bool isJoker = false;
    bool isBingo = false;

    using GoodKind::GoodKind;
    std::string GoodName() const override;
    bool Equals(const TollgroveGood& other) const override;
    Entry EntryIntoList() const override { return Entry::Stacked; }
    void ParseFromJson(const Json& good) override;
    void ParseFromParam(const CompositeParam& good) override;
};

class GoodCraftingTokens final : public GoodKind<"CK", "crafting_tokens"> {
public:
    using GoodKind::GoodKind;
    std::string GoodName() const override;
};

// Marks a special tile of a board game, or another prize that is shown but not owned.
class GoodFake final : public GoodKind<"BF", "fake"> {
public:
    using GoodKind::GoodKind;
    std::string GoodName() const override; // the tile type that its ID stands for, or empty
};

// The common part of goods that fill a bar with levels.
class LevelGood : public TollgroveGood {
public:
    bool isLevelUp = false;
    int newBalance = 0;

    using TollgroveGood::TollgroveGood;
    void ParseFromJson(const Json& good) override;
    void ParseFromParam(const CompositeParam& good) override; // always throws
};
using GoodEnergy = GoodKind<"EG", "energy", LevelGood>;
using GoodXP = GoodKind<"X", "Experience Points", LevelGood>;

class GoodLootBox final : public GoodKind<"LB", "lootbox"> {
public:
    TollgroveGoodsList possibleRewards; // not sent by any server

    using GoodKind::GoodKind;
    void ParseFromJson(const Json& good) override;
};

// Pays the entry to tables that match a filter.
class GoodVoucher final : public GoodKind<"V", "voucher"> {
public:
    static constexpr int paramEntryCost = 3;

    int64_t entryCost = 0;
    std::string voucherType = "C";
    DateTime expiryDateTime; // local; a hundred years ahead if the voucher has no end
    framework::TableFilterData tableFilterData;

    using GoodKind::GoodKind;
    bool Equals(const TollgroveGood& other) const override;
    Entry EntryIntoList() const override { return Entry::Stacked; }
    void ParseFromJson(const Json& good) override;
    void ParseFromParam(const CompositeParam& good) override;
};

}
