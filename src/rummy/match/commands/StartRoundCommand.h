#pragma once

#include "common/comm/GameCommand.h"

#include <optional>
#include <string>

namespace rummy {

class RummySitAndGoMatch;

// "C3", the deal. It fills the table's model, loads the table's scene if the player is still in the lobby,
// and starts the deal animation. The start of play releases the queue.
class StartRoundCommand final : public GameCommand {
public:
    // Takes note of a match that has begun, and uses up the voucher that has paid for the seat.
    static void CountMatch(const RummySitAndGoMatch& match, const std::optional<std::string>& voucher);

private:
    void Apply(const MMessage& message, QueueLock lock) override;
};

}
