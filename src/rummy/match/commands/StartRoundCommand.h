#pragma once

#include "common/comm/Command.h"

namespace rummy {

// "C3", the deal. It fills the table's model, loads the table's scene if the player is still in the lobby,
// and starts the deal animation. The start of play releases the queue.
class StartRoundCommand final : public Command {
public:
    void Execute(const MMessage& message) override;
    QueueTypes QueueType() const override { return QueueTypes::Game; }
};

}
