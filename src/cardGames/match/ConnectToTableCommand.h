#pragma once

#include "common/comm/Command.h"

namespace cardGames {

// The game server's answer to a player who wants to sit down at a table. What follows is up to the match.
class ConnectToTableCommand : public Command {
public:
    enum class ConnectToTableAnswers : int32_t {
        OK,
        GameNotFound,
        AlreadyConnected,
        AlreadyInMatchMaking,
        InsufficientFunds,
    };

    void Execute(const MMessage& message) override;
    QueueTypes QueueType() const override { return QueueTypes::Other; }

protected:
    virtual void HandleStoreBotAvatars() {} // the seat is taken: the match begins
    virtual void HandleGameNotFound() {}
    virtual void HandleAlreadyInGame() {} // the model hub knows in which
    virtual void HandleAlreadyInMatchMaking() {}
    virtual void HandleInsufficientFunds() {} // before the player is told

private:
    void Handle(const MMessage& message);
};

ENUM_NAMES(ConnectToTableCommand::ConnectToTableAnswers, OK, GameNotFound, AlreadyConnected,
           AlreadyInMatchMaking, InsufficientFunds)

}
