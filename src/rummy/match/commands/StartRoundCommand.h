#pragma once

#include "common/comm/GameCommand.h"

namespace rummy {

// "C3", the deal. It fills the table's model, loads the table's scene if the player is still in the lobby,
// and starts the deal animation. The start of play releases the queue.
class StartRoundCommand final : public GameCommand {
public:
    int SecretField(const MMessage& message) const override; // the top of the stock

private:
    void Apply(const MMessage& message, QueueLock lock) override;
};

}
