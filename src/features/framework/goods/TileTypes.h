#pragma once

#include "features/framework/goods/TollgroveGoodsList.h"

namespace features::framework {

// The types of a board game's tiles. A tile's goods tell its type: a special tile carries a fake good, whose
// ID stands for the type.
class TileTypes {
public:
    static constexpr std::string_view realGood = "realGood";
    static constexpr std::string_view goodChest = "chest";
    static constexpr std::string_view randomPack = "randomPack";
    static constexpr std::string_view bossAttack = "bossAttack";
    static constexpr std::string_view banana = "banana";
    static constexpr std::string_view teleport = "teleport";
    static constexpr std::string_view doublePrize = "doublePrize";
    static constexpr std::string_view prison = "prison";
    static constexpr std::string_view spin = "spin";
    static constexpr std::string_view goTile = "goTile";
    static constexpr std::string_view goItem = "goItem";
    static constexpr std::string_view empty = "empty";
    static constexpr std::string_view snake = "snake";
    static constexpr std::string_view ladder = "ladder";
    static constexpr std::string_view diceMania = "diceMania";
    static constexpr std::string_view exclusiveStage = "exclusive";
    static constexpr std::string_view jumper = "jumper";
    static constexpr std::string_view randomGood = "randomGoodChest";
    static constexpr std::string_view start = "start";
    static constexpr std::string_view end = "end";
    static constexpr std::string_view oneWayTeleport = "oneWayTeleport";

    static constexpr std::string_view regularMovement = "regular";

    // Only the first good counts.
    static std::string GetTileType(const TollgroveGoodsList& goodList);
    // How a character leaves a tile of this type.
    static std::string_view GetMovementType(std::string_view tileType);
    static std::string_view OfFakeGood(int id); // empty if the ID stands for no type
};

}
