#include "rummy/table/TableFollower.h"

#include "rummy/models/RummyModelManager.h"

namespace rummy {

REGISTER_COMPONENT(TableFollower)

void TableFollower::OnEnabled()
{
    if (!m_isListening)
        FollowLiveTable();
}

void TableFollower::FollowLiveTable()
{
    Detach();
    const auto models = RummyModelManager::Instance();
    table = models ? models->GetTable() : nullptr;
    TableFollower::StartListeningToTableEvents();
}

void TableFollower::StartListeningToTableEvents()
{
    if (m_isListening || !table)
        return;
    m_isListening = true;
    table->OnStateEnter.Add(this, &TableFollower::TableStateEnter);
    table->OnStateExit.Add(this, &TableFollower::TableStateExit);
    Subscribe();
}

void TableFollower::StopListeningToTableEvents()
{
    Detach();
}

void TableFollower::Detach()
{
    if (!std::exchange(m_isListening, false))
        return;
    table->OnStateEnter.Remove(this, &TableFollower::TableStateEnter);
    table->OnStateExit.Remove(this, &TableFollower::TableStateExit);
    Unsubscribe();
}

bool TableFollower::IsIn(RummyGameState state) const
{
    return table && table->State() == state;
}

bool TableFollower::IsRoundInPlay() const
{
    return table && (table->IsPlayerTurn() || table->IsOpponentTurn());
}

bool TableFollower::IsRoundOver() const
{
    return IsIn(RummyGameState::EndRound) || IsIn(RummyGameState::EndGame);
}

}
