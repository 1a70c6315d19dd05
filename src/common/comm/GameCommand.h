#pragma once

#include "common/comm/CommandsManager.h"

namespace common {

// A handler of the Game queue. The next message runs when `Apply` has returned and the lock is gone.
class GameCommand : public Command {
public:
    void Execute(const MMessage& message) final { Apply(message, Manager().Lock(QueueTypes::Game)); }
    QueueTypes QueueType() const final { return QueueTypes::Game; }

protected:
    virtual void Apply(const MMessage& message, QueueLock lock) = 0;
};

}
