#pragma once

#include "common/comm/Command.h"

namespace cardGames {

// Handles the game server's answer to a request for a table. The match flow overrides what follows.
class ConnectToTableCommand : public Command {
public:
    enum class ConnectToTableAnswers : int32_t {
        OK,
        GameNotFound,
        AlreadyConnected,
        AlreadyInMatchMaking,
        InsufficientFunds,
        ServerCannotSave,
    };

    void Execute(const MMessage& message) override;
    QueueTypes QueueType() const override { return QueueTypes::Other; }

protected:
    virtual void HandleStoreBotAvatars() {} // the seat is taken: the match begins
    virtual void HandleGameNotFound() {}
    virtual void HandleAlreadyInGame() {} // the model hub has the game's id
    virtual void HandleAlreadyInMatchMaking() {}
    virtual void HandleInsufficientFunds() {} // before the player is told
    virtual void HandleServerCannotSave() {}

private:
    void Handle(const MMessage& message);
};

ENUM_NAMES(ConnectToTableCommand::ConnectToTableAnswers, OK, GameNotFound, AlreadyConnected,
           AlreadyInMatchMaking, InsufficientFunds, ServerCannotSave)

}
