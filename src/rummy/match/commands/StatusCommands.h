#pragma once

#include "common/comm/GameCommand.h"

// The messages that are no moves but change the course of a match. They are the same in both games.
namespace rummy {

// "C7", the answer to the player's quitting.
class QuitGameCommand final : public Command {
public:
    void Execute(const MMessage& message) override;
    QueueTypes QueueType() const override { return QueueTypes::None; }
};

// "CF": the server ends the connection, or announces maintenance.
class DisconnectCommand final : public Command {
public:
    void Execute(const MMessage& message) override;
    QueueTypes QueueType() const override { return QueueTypes::None; }
};

// "RH": the player has signed in on another device.
class ReloginHybridCommand final : public Command {
public:
    void Execute(const MMessage& message) override;
    QueueTypes QueueType() const override { return QueueTypes::None; }
};

// "C6", the state of a player's connection.
class PlayerStatusCommand final : public Command {
public:
    void Execute(const MMessage& message) override;
    QueueTypes QueueType() const override { return QueueTypes::Other; }
};

// "CM", the seconds left in the bank of the player to move.
class GlobalTimerStatusCommand final : public Command {
public:
    void Execute(const MMessage& message) override;
    QueueTypes QueueType() const override { return QueueTypes::Other; }
};

// "CA", a chat line of either player.
class RummyChatCommand final : public Command {
public:
    void Execute(const MMessage& message) override;
    QueueTypes QueueType() const override { return QueueTypes::Other; }
};

// "CD": the opponent has left.
class AutoWinCommand final : public GameCommand {
    void Apply(const MMessage& message, QueueLock lock) override;
};

}
