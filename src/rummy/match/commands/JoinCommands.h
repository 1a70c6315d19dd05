#pragma once

#include "cardGames/match/ConnectToTableCommand.h"

namespace rummy {

// "C1", the answer to the player's request for a table.
class RummyConnectToTableCommand final : public ConnectToTableCommand {
    void HandleStoreBotAvatars() override;
    void HandleGameNotFound() override;
    void HandleAlreadyInGame() override;
    void HandleAlreadyInMatchMaking() override;
    void HandleInsufficientFunds() override;
    void HandleServerCannotSave() override;
};

// "C2": the game has been created, with one seat taken or with both.
class GameCreatedCommand final : public Command {
public:
    void Execute(const MMessage& message) override;
    QueueTypes QueueType() const override { return QueueTypes::Other; }
};

}
