#include "rummy/models/RummyTable.h"

#include "rummy/models/RummyPlayer.h"

#include "common/base/Log.h"

#include "engine/data/Format.h"

namespace rummy {

RummyTable::RummyTable(std::int32_t seats, std::shared_ptr<RummySitAndGoMatch> match)
    : RummyMatch(std::move(match)), players(seats)
{
}

std::int32_t RummyTable::LocalToServerPos(std::int32_t local_position) const
{
    return (local_position + m_server_to_local_pos) & 1;
}

std::int32_t RummyTable::ServerToLocalPos(std::int32_t server_position) const
{
    return (server_position - m_server_to_local_pos) & 1;
}

std::shared_ptr<RummyPlayer> RummyTable::GetPlayer(std::int32_t position) const
{
    return position >= 0 && position < std::int32_t(players.size()) ? players[position] : nullptr;
}

void RummyTable::SetPlayer(std::int32_t index, std::shared_ptr<RummyPlayer> player)
{
    players.at(index) = std::move(player);
}

std::shared_ptr<User> RummyTable::GetUser(std::int32_t index) const
{
    const auto player = GetPlayer(index);
    return player ? player->m_user : nullptr;
}

std::int32_t RummyTable::GetScore(std::int32_t index) const
{
    const auto player = GetPlayer(index);
    return player ? player->Score : 0;
}

void RummyTable::SetState(RummyGameState newState)
{
    RummyGameState oldState = std::exchange(state, newState);
    if (oldState == RummyGameState::WaitingForAck)
        oldState = prevState;
    else
        prevState = oldState;
    if (newState == oldState)
        return;
    Log(Format("rummy table state changed from {0} to {1}", prevState, newState));
    if (newState == RummyGameState::WaitingForAck)
        return;
    OnStateExit(oldState);
    OnStateEnter(newState);
}

bool RummyTable::IsPlayerTurn() const
{
    using enum RummyGameState;
    return state == PlayerPass || state == PlayerTurnDraw || state == PlayerTurnDrawToDiscard ||
           state == PlayerTurnDiscard;
}

bool RummyTable::IsOpponentTurn() const
{
    using enum RummyGameState;
    return state == OppoPass || state == OppoTurnDraw || state == OppoTurnDiscard;
}

void RummyTable::RemoveTopCardFromDeck(std::int32_t cardsRemaining)
{
    CardsRemainingInDeck = cardsRemaining;
    OnCardDrawnFromDeck(cardsRemaining);
}

void RummyTable::RemoveTopCardFromPile()
{
    if (DiscardPile.empty())
        throw Error("Tried to remove a card from an empty pile");
    DiscardPile.pop_back();
    OnDiscardPileChanged();
}

void RummyTable::SetGlobalTimer(std::int32_t seconds)
{
    GlobalTimerInitialValue = seconds;
    if (seconds != -1)
        GlobalTimers.assign(players.size(), float(seconds));
}

void RummyTable::UpdateGlobalTimers(const std::vector<float>& remaining)
{
    if (GlobalTimerInitialValue == -1 || remaining.empty())
        return;
    if (remaining.size() < players.size()) {
        LogError("the server sent game timers for only some of the players");
        return;
    }
    GlobalTimers.assign(remaining.begin(), remaining.begin() + players.size());
}

void RummyTable::SetMaximumDeadwood(std::int32_t limit)
{
    if (limit < 0)
        throw Error("negative deadwood: " + std::to_string(limit));
    MaximumDeadwood = limit;
    Log("max allowed deadwood = " + std::to_string(limit));
}

}
