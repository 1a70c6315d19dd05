#pragma once

#include "common/comm/Command.h"

namespace cardGames::comm {

// The game server's answer to a player who wants to sit down at a table. What follows is up to the match.
class ConnectToTableCommand : public common::comm::Command {
public:
    enum class ConnectToTableAnswers : int32_t {
        OK,
        GameNotFound,
        AlreadyConnected,
        AlreadyInMatchMaking,
        InsufficientFunds,
    };

    void Execute(const common::comm::MMessage& message) override;
    common::comm::QueueTypes QueueType() const override { return common::comm::QueueTypes::Other; }

protected:
    virtual void HandleStoreBotAvatars() {} // the seat is taken: the match begins
    virtual void HandleGameNotFound() {}
    virtual void HandleAlreadyInGame() {} // the model hub knows in which
    virtual void HandleAlreadyInMatchMaking() {}

private:
    void Handle(const common::comm::MMessage& message);
};

ENUM_NAMES(ConnectToTableCommand::ConnectToTableAnswers, OK, GameNotFound, AlreadyConnected,
           AlreadyInMatchMaking, InsufficientFunds)

}
