#pragma once

#include "rummy/models/RummyGameState.h"

namespace rummy {

class RummyTable;

// Base of the views that follow the state of the live table. A rematch or a reconnect may replace that table.
class TableFollower : public Component {
    COMPONENT(TableFollower)

public:
    // Does nothing while the view already listens, or without a table.
    virtual void StartListeningToTableEvents();
    virtual void StopListeningToTableEvents();

    const std::shared_ptr<RummyTable>& GetTableModel() const { return m_table; }
    bool IsIn(RummyGameState state) const;
    bool IsRoundInPlay() const; // in either player's turn
    bool IsRoundOver() const;

protected:
    void OnEnabled() override;

    // Leaves the table that was followed so far and listens to the model's.
    void FollowLiveTable();
    // Called when listening begins and ends, for subscriptions beyond the two state events.
    virtual void Subscribe() {}
    virtual void Unsubscribe() {}
    virtual void TableStateEnter(RummyGameState) {}
    virtual void TableStateExit(RummyGameState) {}

    std::shared_ptr<RummyTable> m_table;

private:
    void Detach();

    bool m_isListening = false;
};

}
