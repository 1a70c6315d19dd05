/*
 * Answers the messages of the game socket and remembers who is behind each line. OnFrame parses a
 * payload and asks Troubles whether to delay, replace or drop the normal treatment; otherwise
 * Handle picks the answer by the code, and Join seats a player at a table. A guest exists from the
 * first frame of a line until the line closes. The socket's callbacks and the delayed actions take
 * the world's mutex themselves, whereas SendTo relies on its caller to hold it.
 */
#include "server/Tables.h"

#include "server/Troubles.h"
#include "server/World.h"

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

Tables::Tables(World& world, Troubles& troubles)
    : m_world(world),
      m_troubles(troubles),
      m_socket({
          [this](Line line, std::string_view payload) { OnFrame(line, payload); },
          [this](Line line) {
              const std::lock_guard lock(m_world.mutex);
              m_guests.erase(line);
          },
      })
{
}

void Tables::SendTo(int player, const Message& message)
{
    // A player may have several lines, and each gets the message. Lines that haven't shown their
    // player have 0 and are passed over for any real id.
    for (const auto& [line, guest] : m_guests)
        if (guest.player == player)
            Send(line, message);
}

void Tables::OnFrame(Line line, std::string_view payload)
{
    const std::lock_guard lock(m_world.mutex);
    // Comes before the parsing, so that a line with an unreadable first message has a guest too. A
    // guest that is already there keeps its player and table.
    m_guests.try_emplace(line);
    const auto message = Message::Read(payload);
    if (!message)
        return Send(line, {"E2"});
    const auto trouble = m_troubles.Next(message->code);
    if (!trouble)
        return Handle(line, *message);
    // Runs later, so it takes the lock anew and holds its own copy of the message. A cut wins over
    // a reply; without either, the message is handled as usual, only later. An empty reply sends
    // nothing.
    m_socket.After(trouble->delay, [this, line, trouble, message] {
        const std::lock_guard lock(m_world.mutex);
        if (trouble->cut)
            m_socket.Close(line);
        else if (!trouble->reply)
            Handle(line, *message);
        else if (!trouble->reply->empty())
            m_socket.Send(line, *trouble->reply);
    });
}

void Tables::Handle(Line line, const Message& message)
{
    const auto guest = m_guests.find(line);
    if (guest == m_guests.end()) // gone while the answer waited
        return;
    // C7 and CI send this first field back. The codes in matchCodes are accepted in silence, and
    // only a code that is unknown altogether gets E4.
    const std::string game = message.fields.empty() ? "" : message.fields[0].text;
    if (message.code == "XX")
        Send(line, {"XX", {""}});
    else if (message.code == "C1")
        Send(line, Join(guest->second, message));
    else if (message.code == "C7")
        Send(line, {"C7", {game, 2}}); // no such match
    else if (message.code == "C8")
        Send(line, {"C8", {1}}); // nothing to come back to
    else if (message.code == "CI")
        Send(line, {"CI", {game, 1}}); // no statistics
    else if (std::ranges::find(matchCodes, message.code) == std::end(matchCodes))
        Send(line, {"E4"});
}

// C1{player, login token, table, with a voucher, {bots}}
Message Tables::Join(Guest& guest, const Message& message)
{
    const Message::List& fields = message.fields;
    // Checks the whole shape first, because the table's number is dereferenced below without
    // another look.
    if (fields.size() != 5 || !fields[0].Number() || !fields[2].Number() || !fields[3].Number() ||
        !fields[4].isList)
        return {"E3"};
    const auto* session = m_world.players.FindSession(fields[1].text);
    const Player* player = session ? m_world.players.Find(session->player) : nullptr;
    // The token has to belong to the player named in the message, and that player must not have
    // signed in on another device since.
    if (!player || player->id != fields[0].Number() || player->device != session->device)
        return {"E5"};
    if (player->isBanned)
        return {"E8"};
    // Looks through all lines, not just this one, so a second connection can't get the same player
    // a second seat.
    const bool isSeated = std::ranges::any_of(
        m_guests, [&](const auto& entry) { return entry.second.player == player->id && entry.second.table; });
    if (isSeated)
        return {"C1", {alreadySearching}};

    // Set before the table is checked, so SendTo reaches this line even if the seat is refused.
    guest.player = player->id;
    const int id = *fields[2].Number();
    const Json& table = m_world.FindTable(id);
    if (!table || player->level < table["mLl"].Int())
        return {"C1", {noSuchTable}};
    // With a "bICns" of 500 and 300 coins the answer is C1{4,200}. Having exactly 500 is enough,
    // and nothing is deducted here.
    if (const int64_t missing = table["bICns"].Long() - player->coins; missing > 0)
        return {"C1", {tooFewCoins, missing}};
    guest.table = id;
    // From here on the player waits for an opponent: matches begin here.
    return {"C1", {seated}};
}

}
