#pragma once

#include "engine/data/Random.h"
#include "server/Files.h"
#include "server/net/Clock.h"
#include "server/rules/Round.h"

namespace server {

// What makes a bot seem human: how long it takes and what it says. See data/bots.json.
class Personality {
public:
    explicit Personality(uint64_t seed) : m_random(seed) {}

    Duration ThinkingTime(const Round& round, const Move& move);
    Duration ReplyTime();
    // Returns a chat id such as "T3", or nullopt if the bot stays silent.
    std::optional<std::string> ReplyTo(const std::string& chatId);

    // Returns the name and the appearance that follow from the id. Sixty ids in a row give different names.
    static Json AvatarOf(int botId);

private:
    Duration Between(int shortest, int longest); // in milliseconds

    engine::data::Random m_random;
};

}
