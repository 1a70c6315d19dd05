/*
 * Derives each computer player from its number and the lists in bots.json, and draws careless
 * moves, delays and chat replies at random. Numbers are dealt round the rooms and round the name
 * lists, so a number alone gives back the same villager without anything being stored.
 * Personality's own random source is shared by moves, delays and replies, so the order of those
 * calls shapes the results. AvatarOf stays apart from it and seeds a source with the villager's
 * number.
 */
#include "server/bots/Personality.h"

#include <algorithm>
#include <cstdlib>

namespace server {

using engine::data::Random;

namespace {

constexpr int anyNumber = 1 << 20; // far more than a hand has cards, so that each is as likely

const Json& Data()
{
    // Read once, on the first call, and kept until the process ends.
    static const Json data = ReadData("bots.json");
    return data;
}

size_t VillagerCount()
{
    const Json& genders = Data()["villagers"];
    return genders.Count() * genders[0]["names"].Count();
}

// Deals the numbers out to the lists in turn: with two lists, 0 and 2 take the first two names of
// the first list, 1 and 3 those of the second.
std::string NameOf(size_t number)
{
    const Json& genders = Data()["villagers"];
    const Json& names = genders[number % genders.Count()]["names"];
    return names[number / genders.Count() % names.Count()].Text(); // One of the lists may be shorter.
}

}

// With three rooms, number 7 belongs to room 1 and is at place 2 there. Levels rise with the
// place: among 60 villagers and levels 1 to 10, place 0 gets 1 and place 19 gets 1 + 19 * 10 / 21
// = 10. The 1 added to the divisor keeps it above the last place, so the highest level is not
// exceeded. The number must be from 0 to below VillagerCount().
Villager Villager::Number(int number)
{
    const Json& rooms = Data()["rooms"];
    const Json& knocks = Data()["safeKnocks"];
    const size_t place = size_t(number) / rooms.Count(); // among the villagers of the room
    const Json& room = rooms[size_t(number) % rooms.Count()];
    const int lowest = room["levels"][0].Int();
    const int levels = room["levels"][1].Int() - lowest + 1;
    return {.number = number,
            .avatar = Personality::AvatarOf(number),
            .level = lowest + int(place) * levels / int(VillagerCount() / rooms.Count() + 1),
            .attention = room["attention"].Double(),
            .safeKnock = knocks[place % knocks.Count()].Int(),
            .waitsForGin = true};
}

Villager Villager::Named(const std::string& name)
{
    for (size_t number = 0; number < VillagerCount(); ++number)
        if (NameOf(number) == name)
            return Number(int(number));
    return {}; // thinks about each discard
}

// A room past the last one counts as the last. Stepping by the number of rooms stays within one
// room, as Number() deals them out.
Villager Villager::In(size_t room, Random& random, const std::string& toAvoid)
{
    const size_t rooms = Data()["rooms"].Count();
    const size_t first = std::min(room, rooms - 1);
    std::vector<int> candidates;
    for (size_t number = first; number < VillagerCount(); number += rooms)
        if (NameOf(number) != toAvoid)
            candidates.push_back(int(number));
    if (candidates.empty()) // The room has no other one.
        candidates.push_back(int(first));
    return Number(candidates[size_t(random.Next(int(candidates.size())))]);
}

Manner Personality::MannerOf(const Villager& villager)
{
    // With an attention of 0.9, about one move in ten is careless. Such a move also leaves
    // waitsForGin off.
    if (m_random.Fraction() >= villager.attention)
        return {.carelessDiscard = size_t(m_random.Next(anyNumber)), .safeKnock = villager.safeKnock};
    return {.safeKnock = villager.safeKnock, .waitsForGin = villager.waitsForGin};
}

Duration Personality::ThinkingTime(const Move& move)
{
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

Json Personality::AvatarOf(int botId)
{
    // Widened before abs, because the lowest int has no positive counterpart.
    const size_t number = size_t(std::abs(int64_t(botId))) % VillagerCount();
    const Json& genders = Data()["villagers"];
    const Json& villagers = genders[number % genders.Count()];
    Random random(number);
    const auto any = [&](const char* kind) {
        const Json& items = villagers[kind];
        return items[size_t(random.Next(int(items.Count())))].Text();
    };
    const int headShape = random.Next(3);
    const int skinColour = random.Next(4);
    const std::string figure = villagers["gender"].Text() + '|' + std::to_string(headShape) + '|' +
                               std::to_string(skinColour) + '|' + villagers["body"].Text();
    // Hair and face are drawn in statements of their own, since C++ does not fix the order in
    // which operands of + are evaluated, and another order would change the looks.
    const std::string hair = any("hair");
    const std::string face = any("face");
    return Json::Object({{"n", NameOf(number)},
                         {"me", 1},
                         {"d", figure + '|' + hair + '|' + face + '|' + any("outfit") + "|||"}});
}

Duration Personality::Between(int shortest, int longest)
{
    return std::chrono::milliseconds(m_random.Next(shortest, longest));
}

}
