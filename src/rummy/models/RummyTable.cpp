/*
 * Keeps the live state of a two-seat table: who sits where, whose turn it is, the piles and the
 * clocks. Setters store the new value first and raise their event afterwards, so a listener that
 * reads the table sees the change already made.
 */
#include "rummy/models/RummyTable.h"

#include "rummy/models/RummyPlayer.h"

#include "common/base/Log.h"

#include "engine/data/Format.h"

namespace rummy {

RummyTable::RummyTable(std::int32_t seats) : m_players(seats) {}

std::int32_t RummyTable::LocalToServerPos(std::int32_t localPosition) const
{
    // serverToLocalPos is the shift between the two numberings, and the mask wraps it to two
    // seats. With a shift of 1, local 0 is server 1, and local 1 gives 2 & 1 = 0.
    return (localPosition + serverToLocalPos) & 1;
}

std::int32_t RummyTable::ServerToLocalPos(std::int32_t serverPosition) const
{
    // The mask also handles a negative difference: server 0 with a shift of 1 gives -1 & 1 = 1.
    return (serverPosition - serverToLocalPos) & 1;
}

std::shared_ptr<RummyPlayer> RummyTable::GetPlayer(std::int32_t position) const
{
    return position >= 0 && position < std::int32_t(m_players.size()) ? m_players[position] : nullptr;
}

void RummyTable::SetPlayer(std::int32_t index, std::shared_ptr<RummyPlayer> player)
{
    // A bad index throws here, whereas GetPlayer answers it with null.
    m_players.at(index) = std::move(player);
}

std::shared_ptr<User> RummyTable::GetUser(std::int32_t index) const
{
    const auto player = GetPlayer(index);
    return player ? player->user : nullptr;
}

std::int32_t RummyTable::GetScore(std::int32_t index) const
{
    const auto player = GetPlayer(index);
    return player ? player->score : 0;
}

void RummyTable::SetState(RummyGameState newState)
{
    // After a wait, the state before it counts as the old one. PlayerTurnDraw, WaitingForAck,
    // PlayerTurnDiscard raises one exit from PlayerTurnDraw and one entry to PlayerTurnDiscard.
    RummyGameState oldState = std::exchange(m_state, newState);
    if (oldState == RummyGameState::WaitingForAck)
        oldState = m_prevState;
    else
        m_prevState = oldState;
    if (newState == oldState)
        return;
    Log(Format("rummy table state changed from {0} to {1}", m_prevState, newState));
    if (newState == RummyGameState::WaitingForAck)
        return;
    OnStateExit.Raise(oldState);
    OnStateEnter.Raise(newState);
}

bool RummyTable::IsPlayerTurn() const
{
    using enum RummyGameState;
    return m_state == PlayerPass || m_state == PlayerTurnDraw || m_state == PlayerTurnDrawToDiscard ||
           m_state == PlayerTurnDiscard;
}

bool RummyTable::IsOpponentTurn() const
{
    using enum RummyGameState;
    return m_state == OppoPass || m_state == OppoTurnDraw || m_state == OppoTurnDiscard;
}

void RummyTable::RemoveTopCardFromDeck(std::int32_t cardsRemaining)
{
    cardsRemainingInDeck = cardsRemaining;
    OnCardDrawnFromDeck.Raise(cardsRemaining);
}

void RummyTable::RemoveTopCardFromPile()
{
    if (discardPile.empty())
        throw Error("Tried to remove a card from an empty pile");
    discardPile.pop_back();
    OnDiscardPileChanged.Raise();
}

void RummyTable::SetGlobalTimer(std::int32_t seconds)
{
    globalTimerInitialValue = seconds;
    // -1 leaves the old list in place, since UpdateGlobalTimers then returns before touching it.
    // Any other value sizes the list that it indexes.
    if (seconds != -1)
        globalTimers.assign(m_players.size(), float(seconds));
}

void RummyTable::UpdateGlobalTimers(const std::vector<float>& remaining)
{
    if (globalTimerInitialValue == -1 || remaining.empty())
        return;
    // A short list changes no clock at all; surplus values in a longer one are ignored.
    if (remaining.size() < m_players.size()) {
        LogError("the server sent game timers for only some of the players");
        return;
    }
    // With an initial value of 300, a reported 305 becomes 300 and -2 becomes 0.
    for (size_t seat = 0; seat < m_players.size(); ++seat)
        globalTimers.at(seat) = std::clamp(remaining[seat], 0.0F, float(globalTimerInitialValue));
}

void RummyTable::SetMaximumDeadwood(std::int32_t limit)
{
    if (limit < 0)
        throw Error("negative deadwood: " + std::to_string(limit));
    maximumDeadwood = limit;
    Log("max allowed deadwood = " + std::to_string(limit));
}

}
