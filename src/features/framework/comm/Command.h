#pragma once

#include "features/framework/comm/MMessage.h"

namespace features::framework {

// Handles one kind of message that the game server sends to a feature.
class Command : public Owner {
public:
    virtual std::string Code() const = 0;
    virtual void Execute(const MMessage& message) = 0;
    virtual QueueTypes QueueType() const = 0;
};

}
