/*
 * Plays over one HTTP client and one socket to the same server. Each request first empties the
 * socket and the inbox, so that the message it returns came after it was sent. Further messages
 * wait in the inbox until Next or Await takes them, or the next request discards them. The state
 * of the match is read straight from the server, not gathered from messages.
 */
#include "support/WirePlayer.h"

#include "engine/data/Crypto.h"
#include "engine/data/Gzip.h"
#include "engine/data/Random.h"
#include "server/bots/Bot.h"

namespace server {

WirePlayer::WirePlayer(LocalServer& server, const AccountSetup& setup)
    : m_server(server), m_device(engine::data::NewUuid()), m_client(server), m_socket(server)
{
    // The account has to exist before SignIn sends the same device id.
    server.CreateAccount(m_device, setup);
    SignIn();
}

bool WirePlayer::IsToMove() const
{
    // False without a match, and also once the match has a winner or the round a result, when
    // toMove no longer matters.
    const auto match = m_server.MatchOf(Id());
    return match && !match->winner && !match->round.result &&
           match->seats[match->round.toMove].player == Id();
}

Json WirePlayer::SignIn()
{
    return m_client.SignIn(Json::Object({{"dId", m_device}}));
}

std::string WirePlayer::Ask(const std::string& message)
{
    // The result is dropped on purpose: these messages came before the request and would pass for
    // its answer.
    m_socket->ReadAll();
    m_inbox.clear();
    m_socket->Send(message);
    return Next();
}

std::string WirePlayer::Join(int table, bool withVoucher)
{
    const auto bots = Message::Of(Message::Of("W", R"(("n":"Finn"~"me":1))", 12));
    return Ask(Message{"C1", Message::Of(Id(), Token(), table, int(withVoucher), bots)}.Write());
}

std::string WirePlayer::Tell(const std::string& code, const std::string& values)
{
    // In match 5, "C4" with "{{0}}" becomes "C4{5,{{0}}}", and without values just "C4{5}". Needs
    // a running match, since Match throws without one.
    return Ask(code + "{" + std::to_string(Match().id) + (values.empty() ? "" : ",") + values + "}");
}

std::string WirePlayer::PlayLikeTheBot()
{
    return Play(Write(ChooseBotMove(Match().round)));
}

std::string WirePlayer::Reconnect()
{
    // Closes the old connection before it opens the new one.
    m_socket.emplace(m_server);
    return Tell("C8", std::to_string(Id()) + "," + Token());
}

void WirePlayer::Disconnect()
{
    m_socket->ReadAll();
    // Counted while the socket is still open, so a smaller number shows that the server has
    // noticed the end. Afterwards there is no socket, and Reconnect must come before any other
    // request.
    const size_t before = m_server.Traffic().sockets.size();
    m_socket.reset();
    for (int tries = 0; tries < 100'000 && m_server.Traffic().sockets.size() >= before; ++tries)
        m_server.Serve();
}

std::string WirePlayer::Next()
{
    for (std::string& message : m_socket->ReadAll())
        m_inbox.push_back(std::move(message));
    if (m_inbox.empty())
        return "silence";
    const std::string message = m_inbox.front();
    m_inbox.pop_front();
    return message;
}

std::string WirePlayer::Await(const std::string& code, Duration longest)
{
    constexpr std::chrono::milliseconds step(500);
    // Looks for messages before the first step and again after the last. Three minutes make 360
    // steps.
    for (Duration waited{};; waited += step) {
        for (std::string message = Next(); message != "silence"; message = Next())
            if (message.starts_with(code))
                return message;
        if (waited >= longest)
            return "silence";
        m_server.Advance(step);
    }
}

std::string WirePlayer::Write(const Move& move)
{
    const auto one = [](MoveKind kind, const Cards& cards, const std::string& rest = "") {
        return "{" + std::to_string(int(kind)) + (cards.empty() ? "" : ",") + ToText(cards) + rest + "}";
    };
    // A knock is several moves in one message: the knock with the deadwood, then each meld, and
    // the discard last.
    if (move.kind == MoveKind::Knock) {
        std::string moves = one(move.kind, move.deadwood);
        for (const Cards& meld : move.melds)
            moves += "," + one(MoveKind::Meld, meld);
        return "{" + moves + "," + one(MoveKind::Discard, move.cards) + "}";
    }
    std::string rest = move.meldId.empty() ? "" : "," + move.meldId;
    if (move.kind == MoveKind::Add)
        rest += move.side == Side::Left ? ",0" : ",1";
    return "{" + one(move.kind, move.cards, rest) + "}";
}

Json WirePlayer::Unpack(const Message::Field& field)
{
    return Json::Parse(engine::data::Gunzip(engine::data::FromBase64(field.text).value_or("")));
}

}
