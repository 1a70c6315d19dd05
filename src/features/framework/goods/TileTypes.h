#pragma once

#include "features/framework/goods/TollgroveGoodsList.h"

namespace features::framework {

// The types of a board game's tiles. A tile's goods tell its type: a special tile carries a fake good, whose
// ID stands for the type.
class TileTypes {
public:
    static constexpr std::string_view REAL_GOOD = "realGood";
    static constexpr std::string_view GOOD_CHEST = "chest";
    static constexpr std::string_view RANDOM_PACK = "randomPack";
    static constexpr std::string_view BOSS_ATTACK = "bossAttack";
    static constexpr std::string_view BANANA = "banana";
    static constexpr std::string_view TELEPORT = "teleport";
    static constexpr std::string_view DOUBLE_PRIZE = "doublePrize";
    static constexpr std::string_view PRISON = "prison";
    static constexpr std::string_view SPIN = "spin";
    static constexpr std::string_view GO_TILE = "goTile";
    static constexpr std::string_view GO_ITEM = "goItem";
    static constexpr std::string_view EMPTY = "empty";
    static constexpr std::string_view SNAKE = "snake";
    static constexpr std::string_view LADDER = "ladder";
    static constexpr std::string_view DICE_MANIA = "diceMania";
    static constexpr std::string_view EXCLUSIVE_STAGE = "exclusive";
    static constexpr std::string_view JUMPER = "jumper";
    static constexpr std::string_view RANDOM_GOOD = "randomGoodChest";
    static constexpr std::string_view START = "start";
    static constexpr std::string_view END = "end";
    static constexpr std::string_view ONE_WAY_TELEPORT = "oneWayTeleport";

    static constexpr std::string_view REGULAR_MOVEMENT = "regular";

    // Only the first good counts.
    static std::string GetTileType(const TollgroveGoodsList& goodList);
    // How a character leaves a tile of this type.
    static std::string_view GetMovementType(std::string_view tileType);
    static std::string_view OfFakeGood(int id); // empty if the ID stands for no type
};

}
