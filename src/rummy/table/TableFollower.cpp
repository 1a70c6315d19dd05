/*
 * Keeps a view subscribed to the state events of the table that the model holds. Enabling the view
 * fetches that table and adds the handlers, unless it listens already. Detaching removes them but
 * keeps the table, so its state can still be asked for; without a table the answers are false.
 */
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
    // Must come before m_table changes, because the handlers are removed from the table it points
    // to.
    Detach();
    const auto models = RummyModelManager::Instance();
    m_table = models ? models->GetTable() : nullptr;
    // The qualified name calls this version even if a derived class overrides it.
    TableFollower::StartListeningToTableEvents();
}

void TableFollower::StartListeningToTableEvents()
{
    if (m_isListening || !m_table)
        return;
    m_isListening = true;
    m_table->OnStateEnter.Add(this, &TableFollower::TableStateEnter);
    m_table->OnStateExit.Add(this, &TableFollower::TableStateExit);
    Subscribe();
}

void TableFollower::StopListeningToTableEvents()
{
    Detach();
}

void TableFollower::Detach()
{
    // The flag is set only when there is a table, so m_table needs no check below. A second call
    // does nothing.
    if (!std::exchange(m_isListening, false))
        return;
    m_table->OnStateEnter.Remove(this, &TableFollower::TableStateEnter);
    m_table->OnStateExit.Remove(this, &TableFollower::TableStateExit);
    Unsubscribe();
}

bool TableFollower::IsIn(RummyGameState state) const
{
    return m_table && m_table->State() == state;
}

bool TableFollower::IsRoundInPlay() const
{
    return m_table && (m_table->IsPlayerTurn() || m_table->IsOpponentTurn());
}

bool TableFollower::IsRoundOver() const
{
    return IsIn(RummyGameState::EndRound) || IsIn(RummyGameState::EndGame);
}

}
