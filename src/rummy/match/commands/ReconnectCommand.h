#pragma once

#include "common/comm/Command.h"

namespace rummy {

class RummyTable;

// "C8", the whole state of the running match. It replaces the table's model and rebuilds the views, whenever
// it comes and whatever they were doing.
class BaseReconnectCommand : public Command {
public:
    void Execute(const MMessage& message) override;
    QueueTypes QueueType() const override { return QueueTypes::None; }
    void ProcessReconnectCommand(const MMessage& message) const;

protected:
    // Reads the fields that belong to one game. Returns whether the player has drawn in this turn.
    virtual bool ReadGameFields(const MMessage&, RummyTable&) const { return false; }
    virtual void RefreshGameViews(const MMessage&) const {}

private:
    bool ReadSnapshot(const MMessage& message, bool isRematch) const;
    void HandleRefreshView(const MMessage& message, bool hasDrawn) const;
};

class ReconnectCommand final : public BaseReconnectCommand {
    bool ReadGameFields(const MMessage& message, RummyTable& table) const override;
};

class Rummy51ReconnectCommand final : public BaseReconnectCommand {
    bool ReadGameFields(const MMessage& message, RummyTable& table) const override;
    void RefreshGameViews(const MMessage& message) const override;
};

}
