#pragma once

#include "server/features/Album.h"
#include "server/features/AlbumBoosters.h"

namespace server {

// The packs of the albums: which of them matches bring, and which cards they hold.
class AlbumPacks {
public:
    static constexpr int ace = 6;
    static constexpr int lowestWildCard = 4;

    AlbumPacks(World& world, const Json& data, const AlbumBoosters& boosters)
        : m_world(world), m_data(data), m_boosters(boosters)
    {
    }

    // A goods entry with all that the client shows of a pack.
    Json Completed(Json pack) const;
    Json AllCompleted(const Json& goods) const;
    void Keep(Player& player, const Json& pack) const;
    // Returns a missing value if the player has no such pack.
    Json Take(Player& player, int id, bool isWildCard) const;
    // Each part of an album, a quarter of its sets, has rarer cards than the one before, so the first sets
    // are soon complete whatever the packs hold.
    int RarityOf(const Album& album, size_t card) const;
    int RarityUpTo(int highest) const;
    int BestRarityOf(const Json& pack) const;
    // Prefers cards that the player lacks, or the last ones would take forever. If the album has no card of
    // the rarity, the next lower one comes.
    size_t Draw(const Album& album, int rarity) const;
    Json DescribeTables(const Player& player) const;
    // Each pack appears at a turn of its own.
    Json DrawMatchPacks(Player& player, int64_t buyIn) const;

private:
    bool Happens(int percent) const;
    // Returns a key of the object, whose values are the chances.
    int Choose(const Json& chances, int highest = ace) const;
    int GuaranteedPacks(const Player& player, const Json& table) const;

    World& m_world;
    const Json& m_data;
    const AlbumBoosters& m_boosters;
};

}
