#pragma once

#include "engine/data/Random.h"
#include "server/Files.h"
#include "server/bots/Bot.h"
#include "server/net/Clock.h"
#include "server/rules/Round.h"

namespace server {

// One of the villagers who play against people and stand in leaderboards. Everything about them follows from
// their number, so players meet them again as they know them. See data/bots.json.
struct Villager {
    int number = 0;
    Json avatar{}; // with the name
    int level = 1;
    double attention = 1; // the share of moves that are thought through
    int safeKnock = 5;
    bool waitsForGin = false; // when it thinks

    static Villager Number(int number);
    static Villager Named(const std::string& name);
    // Returns a villager who plays in that room of the lobby, and does not have the name to avoid.
    static Villager In(size_t room, engine::data::Random& random, const std::string& toAvoid = "");
};

// What makes a bot seem human: how it plays, how long it takes and what it says.
class Personality {
public:
    explicit Personality(uint64_t seed) : m_random(seed) {}

    Manner MannerOf(const Villager& villager);

    Duration ThinkingTime(const Move& move);
    Duration ReplyTime();
    // Returns a chat id such as "T3", or nullopt if the bot stays silent.
    std::optional<std::string> ReplyTo(const std::string& chatId);

    // Returns the name and the appearance of a villager. Sixty ids in a row give different ones.
    static Json AvatarOf(int botId);

private:
    Duration Between(int shortest, int longest); // in milliseconds

    engine::data::Random m_random;
};

}
