#pragma once

#include "server/World.h"

namespace server {

// The boosters of a player's albums. One runs at a time.
class AlbumBoosters {
public:
    AlbumBoosters(World& world, const Json& data) : m_world(world), m_data(data) {}

    // They run one after the other.
    void Add(Player& player, const Json& entry) const;
    Json Running(const Player& player) const;
    // The name is one of the data's "boosters".
    bool IsOn(const Player& player, const std::string& name) const;

private:
    World& m_world;
    const Json& m_data;
};

}
