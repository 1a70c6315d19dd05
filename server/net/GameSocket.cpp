/*
 * Cuts the TCP input into frames for onFrame and writes payloads back with the same two-byte
 * length. Frames and closes go through Travel, which delays them by the connection's way, so their
 * order holds. Send applies at most one fault per payload: a delay parks it in m_held with what
 * follows, and an overtaken one waits in m_overtaken until another has been written.
 */
#include "server/net/GameSocket.h"

#include "server/net/Faults.h"
#include "server/net/Scheduler.h"

namespace server {

namespace {

constexpr size_t headerSize = 2;
constexpr size_t longestPayload = 0xFFFF;
constexpr size_t mostUnsent = 1 << 20;

}

GameSocket::GameSocket(Scheduler& scheduler, Faults& faults, int port, Handlers handlers)
    : m_scheduler(scheduler),
      m_faults(faults),
      m_handlers(std::move(handlers)),
      m_tcp(port, 2 * longestPayload,
            {[this](ConnectionId id, std::string_view input) { return ReadFrame(id, input); },
             [this](ConnectionId id) {
                 m_traffic.erase(id);
                 m_overtaken.erase(id);
                 // Travel reads the delay from m_ways, so the entry is erased only after this
                 // call.
                 Travel(id, [=, this] { m_handlers.onClosed(id); });
                 m_ways.erase(id);
             }})
{
}

// Everything on a connection travels equally long, so nothing overtakes what was sent before.
void GameSocket::Travel(ConnectionId id, std::function<void()> arrive)
{
    if (const auto found = m_ways.find(id); found != m_ways.end() && found->second.count() > 0)
        m_scheduler.After(found->second, std::move(arrive));
    else
        arrive();
}

void GameSocket::Close(ConnectionId id)
{
    Travel(id, [=, this] { m_tcp.Close(id); });
}

void GameSocket::Send(ConnectionId id, std::string_view payload)
{
    // While a delayed payload is held, later ones queue behind it without taking a fault, so just
    // one timer runs per held list.
    if (const auto held = m_held.find(id); held != m_held.end()) {
        held->second.emplace_back(payload);
        return;
    }
    const Fault fault = m_faults.Take(">" + std::string(payload.substr(0, 2)), payload).value_or(Fault());
    std::string sent = fault.reply.value_or(std::string(payload));
    if (fault.change)
        sent = fault.change(sent);
    if (fault.delay != Duration()) {
        m_held[id].push_back(sent);
        m_scheduler.After(fault.delay, [this, id] { SendHeldFrames(id); });
    } else if (fault.isOvertaken) {
        m_overtaken[id].push_back(sent);
    } else if (!fault.cut) {
        for (int copy = 0; copy < fault.copies; ++copy)
            WriteFrame(id, sent);
        // Follows the frame just written, also if copies is 0 and that one was lost.
        const auto overtaken = m_overtaken.extract(id);
        for (const std::string& late : overtaken ? overtaken.mapped() : std::vector<std::string>())
            WriteFrame(id, late);
    }
    if (fault.cut || fault.cutAfter)
        Close(id);
}

void GameSocket::SendHeldFrames(ConnectionId id)
{
    const auto held = m_held.extract(id);
    for (const std::string& payload : held.mapped())
        WriteFrame(id, payload);
}

void GameSocket::WriteFrame(ConnectionId id, std::string_view payload)
{
    if (payload.size() > longestPayload || m_tcp.UnsentBytes(id) > mostUnsent)
        return m_tcp.Drop(id);
    // A payload of 300 bytes gets the header bytes 1 and 44, which ReadFrame puts together as 1 *
    // 256 + 44.
    const char header[headerSize] = {char(payload.size() >> 8), char(payload.size() & 0xFF)};
    Travel(id, [this, id, frame = std::string(header, headerSize).append(payload)] {
        if (m_tcp.Send(id, frame))
            ++m_traffic[id].framesSent;
    });
}

std::vector<GameSocket::Traffic> GameSocket::TrafficOfConnections() const
{
    std::vector<Traffic> list;
    for (const ConnectionId id : m_tcp.Connections()) {
        const auto found = m_traffic.find(id);
        list.push_back(found == m_traffic.end() ? Traffic() : found->second);
        list.back().peerPort = m_tcp.PeerPort(id);
    }
    return list;
}

// Returns the number of bytes used, or 0 while the frame is incomplete.
size_t GameSocket::ReadFrame(ConnectionId id, std::string_view input)
{
    if (input.size() < headerSize)
        return 0;
    const size_t size = size_t(uint8_t(input[0])) << 8 | uint8_t(input[1]);
    if (input.size() < headerSize + size)
        return 0;
    ++m_traffic[id].framesReceived;
    // Keeps the first value, so that a later change of the distances cannot let frames overtake
    // each other. Before its first message, a connection has no way and nothing is delayed.
    m_ways.try_emplace(id, m_faults.distances.game / 2);
    Travel(id, [this, id, payload = std::string(input.substr(headerSize, size))] {
        m_handlers.onFrame(id, payload);
    });
    return headerSize + size;
}

}
