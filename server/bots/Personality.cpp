#include "server/bots/Personality.h"

#include <cstdlib>

namespace server {

namespace {

const Json& Data()
{
    static const Json data = ReadData("bots.json");
    return data;
}

}

Duration Personality::ThinkingTime(const Round& round, const Move& move)
{
    // The client shows its animation for going out during this pause, as it does for its own player.
    if (round.turn.hasDrawn && round.hands[round.toMove].size() == 1)
        return std::chrono::seconds(5);
    switch (move.kind) {
    case MoveKind::Discard:
    case MoveKind::Knock:
        return Between(1200, 2400);
    case MoveKind::Meld:
    case MoveKind::Add:
    case MoveKind::Switch:
        return Between(1100, 1600);
    default:
        return Between(900, 1700);
    }
}

Duration Personality::ReplyTime()
{
    return Between(1200, 2500);
}

std::optional<std::string> Personality::ReplyTo(const std::string& chatId)
{
    const Json& replies = Data()["replies"][chatId];
    if (replies.IsEmpty() || m_random.Fraction() >= Data()["replyChance"].Double())
        return std::nullopt;
    return replies[size_t(m_random.Next(int(replies.Count())))].Text();
}

Json Personality::DefaultAvatar(int botId)
{
    const Json& names = Data()["names"];
    return Json::Object({{"n", names[size_t(std::abs(botId)) % names.Count()]}});
}

Duration Personality::Between(int shortest, int longest)
{
    return std::chrono::milliseconds(m_random.Next(shortest, longest));
}

}
