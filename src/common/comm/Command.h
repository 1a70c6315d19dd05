/*
 * Defines what CommandsManager needs from a handler: it asks for the queue first, then calls
 * Execute if the message may run. The reasons for a lost session stand here with their names.
 */
#pragma once

#include "common/comm/Codec.h"
#include "engine/core/Enum.h"

#include <functional>

namespace common {

class CommandsManager;

using features::framework::QueueTypes;

// Handles the messages of one code.
class Command {
public:
    // Why the game has lost its session.
    enum class Reason : int32_t {
        ConnectedFromAnotherDevice,
        SGDFullMaintenance,
        SGDPartialMaintenance,
        SessionTimeOut,
        SocketDisconnected,
        SocketDisconnectedWhileSearchingGame,
        S2SErrorDisconnected,
    };

    virtual ~Command() = default;

    virtual void Execute(const MMessage& message) = 0;
    // With None a message runs on arrival, whatever other queues are locked.
    virtual QueueTypes QueueType() const = 0;

protected:
    // Valid only once RegisterCommand has set the pointer, so not in a constructor.
    CommandsManager& Manager() const { return *m_commandsManager; }

private:
    friend class CommandsManager;

    CommandsManager* m_commandsManager = nullptr;
};

ENUM_NAMES(Command::Reason, ConnectedFromAnotherDevice, SGDFullMaintenance, SGDPartialMaintenance,
           SessionTimeOut, SocketDisconnected, SocketDisconnectedWhileSearchingGame, S2SErrorDisconnected)

}
