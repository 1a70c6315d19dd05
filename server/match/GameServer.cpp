#include "server/match/GameServer.h"

#include "server/net/Faults.h"

#include <algorithm>

namespace server {

namespace {

// Sent by the client during a match.
constexpr std::string_view matchCodes[] = {"C4",   "CA", "CE", "CG", "CN", "SA",
                                           "C100", "X2", "X3", "X4", "X5"};

// Answers to C1.
constexpr int seated = 0;
constexpr int noSuchTable = 1;
constexpr int alreadySearching = 3;
constexpr int tooFewCoins = 4;

}

GameServer::GameServer(World& world, Faults& faults)
    : Service(world, "game"),
      m_faults(faults),
      m_socket({
          [this](ConnectionId connection, std::string_view payload) { OnFrame(connection, payload); },
          [this](ConnectionId connection) { m_guests.erase(connection); },
      })
{
}

void GameServer::OnDeviceChanged(Player& player)
{
    for (const auto& [connection, guest] : m_guests)
        if (guest.player == player.id)
            Send(connection, {"RH", {1}});
}

void GameServer::OnFrame(ConnectionId connection, std::string_view payload)
{
    m_guests.try_emplace(connection);
    const auto message = Message::Read(payload);
    if (!message)
        return Send(connection, {"E2"});
    const auto fault = m_faults.Take(message->code);
    if (!fault)
        return Handle(connection, *message);
    world.scheduler.After(fault->delay, [this, connection, fault, message] {
        if (fault->cut)
            m_socket.Tcp().Close(connection);
        else if (!fault->reply)
            Handle(connection, *message);
        else if (!fault->reply->empty())
            m_socket.Send(connection, *fault->reply);
    });
}

void GameServer::Handle(ConnectionId connection, const Message& message)
{
    const auto guest = m_guests.find(connection);
    if (guest == m_guests.end()) // gone while the answer waited
        return;
    const std::string game = message.fields.empty() ? "" : message.fields[0].text;
    if (message.code == "XX")
        Send(connection, {"XX", {""}});
    else if (message.code == "C1")
        Send(connection, Join(guest->second, message));
    else if (message.code == "C7")
        Send(connection, {"C7", {game, 2}}); // no such match
    else if (message.code == "C8")
        Send(connection, {"C8", {1}}); // nothing to come back to
    else if (message.code == "CI")
        Send(connection, {"CI", {game, 1}}); // no statistics
    else if (std::ranges::find(matchCodes, message.code) == std::end(matchCodes))
        Send(connection, {"E4"});
}

// C1{player, login token, table, with a voucher, {bots}}
Message GameServer::Join(Guest& guest, const Message& message)
{
    const Message::List& fields = message.fields;
    if (fields.size() != 5 || !fields[0].Number() || !fields[2].Number() || !fields[3].Number() ||
        !fields[4].isList)
        return {"E3"};
    const auto* session = world.players.FindSession(fields[1].text);
    const Player* player = session ? world.players.Find(session->player) : nullptr;
    if (!player || player->id != fields[0].Number() || player->device != session->device)
        return {"E5"};
    if (player->isBanned)
        return {"E8"};
    const bool isSeated = std::ranges::any_of(
        m_guests, [&](const auto& entry) { return entry.second.player == player->id && entry.second.table; });
    if (isSeated)
        return {"C1", {alreadySearching}};

    guest.player = player->id;
    const int id = *fields[2].Number();
    const TableOffer* table = world.rooms.Find(id);
    if (!table || player->level < table->minLevel)
        return {"C1", {noSuchTable}};
    if (const int64_t missing = table->buyIn - player->coins; missing > 0)
        return {"C1", {tooFewCoins, missing}};
    guest.table = id;
    // From here on the player waits for an opponent: matches begin here.
    return {"C1", {seated}};
}

}
