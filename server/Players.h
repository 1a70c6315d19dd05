#pragma once

#include "engine/data/Json.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace server {

using engine::data::Json;

int64_t Now(); // seconds since 1970

constexpr int XpOfLevel(int level)
{
    return 100 * level;
}

// What the server knows of a player.
struct Player {
    int id = 0;
    std::vector<std::string> names{}; // what signs this player in: "dId:...", "eUy:..."
    std::string device{};             // the one signed in last; sessions of others have ended
    bool isTester = false;
    bool isBanned = false;
    int64_t coins = 25'000;
    int64_t gems = 50;
    int level = 1;
    int xp = 0;
    int ginGames = 0;
    int contractGames = 0;
    int64_t firstLogin = 0;
    int64_t lastLogin = 0;
    int64_t nextHourlyBonus = 0;
    int64_t nextDailyBonus = 0;
    int dailyStep = 1; // the day of the streak that comes next
    Json avatar{};
    Json flags = Json::Object(); // what the client has put aside

    // The same list reads and writes the file.
    template <class Self, class Visit>
    static void Describe(Self& player, Visit visit)
    {
        visit("id", player.id);
        visit("names", player.names);
        visit("device", player.device);
        visit("isTester", player.isTester);
        visit("isBanned", player.isBanned);
        visit("coins", player.coins);
        visit("gems", player.gems);
        visit("level", player.level);
        visit("xp", player.xp);
        visit("ginGames", player.ginGames);
        visit("contractGames", player.contractGames);
        visit("firstLogin", player.firstLogin);
        visit("lastLogin", player.lastLogin);
        visit("nextHourlyBonus", player.nextHourlyBonus);
        visit("nextDailyBonus", player.nextDailyBonus);
        visit("dailyStep", player.dailyStep);
        visit("avatar", player.avatar);
        visit("flags", player.flags);
    }
};

// The accounts and who is signed in, kept in memory and, if there is one, in a file.
class Players {
public:
    explicit Players(std::string file);

    // The player whom the first known name belongs to, or a new one. Names that were free go to that player.
    Player& Recognise(const std::vector<std::string>& names);
    Player* Find(int id);
    const std::map<int, Player>& All() const { return m_players; }

    struct Session {
        int player;
        std::string device;
    };
    std::string OpenSession(const Player& player);
    const Session* FindSession(const std::string& token) const;
    void EndSessions() { m_sessions.clear(); }

    // Writes the file if anything has changed.
    void Save();

private:
    std::string m_file;
    std::string m_saved;
    std::map<int, Player> m_players;
    std::map<std::string, Session> m_sessions;
};

}
