/*
 * Queues a player's album boosters in the "albums" record and finds the one that is running. Add
 * keeps the list in order of end times, and Running relies on that when it takes the first that
 * has not ended.
 */
#include "server/features/AlbumBoosters.h"

namespace server {

void AlbumBoosters::Add(Player& player, const Json& entry) const
{
    Json boosters = Json::Array();
    int64_t start = m_world.scheduler.Seconds();
    for (const Json& booster : player.records["albums"]["boosters"]) {
        if (booster["end"].Long() <= m_world.scheduler.Seconds())
            continue;
        boosters.Add(booster);
        start = booster["end"].Long();
    }
    // If the last booster has 10 minutes left, a new one with "quy" 30 ends in 40 minutes.
    boosters.Add(Json::Object({{"id", entry["id"]}, {"end", start + entry["quy"].Long() * 60}}));
    player.records["albums"].Set("boosters", boosters);
}

Json AlbumBoosters::Running(const Player& player) const
{
    const auto record = player.records.find("albums");
    if (record != player.records.end())
        for (const Json& booster : record->second["boosters"])
            if (booster["end"].Long() > m_world.scheduler.Seconds())
                return booster;
    return {};
}

bool AlbumBoosters::IsOn(const Player& player, const std::string& name) const
{
    return m_data["boosters"][Running(player)["id"].Text()].Text() == name;
}

}
