#pragma once

#include "common/comm/Command.h"

// The server's answers to testers who force an outcome. The outcome itself follows in ordinary messages.
namespace rummy {

class BaseCheatCommand : public Command {
public:
    void Execute(const MMessage& message) final;
    QueueTypes QueueType() const final { return QueueTypes::Other; }

protected:
    virtual void ProcessCheatCommand(int status, const MMessage& message) = 0;
};

// "X2": a gin hand that ends the round as asked.
class RummyCheatCommand final : public BaseCheatCommand {
    void ProcessCheatCommand(int status, const MMessage& message) override;
};

// "X3": the round ends with a chosen gap in points.
class EndRoundWithGapCheatCommand final : public BaseCheatCommand {
    void ProcessCheatCommand(int status, const MMessage& message) override;
};

// "X4": the Rummy 51 round is won or lost.
class Rummy51CheatCommand final : public BaseCheatCommand {
    void ProcessCheatCommand(int status, const MMessage& message) override;
};

// "X5": a Rummy 51 hand that meets the contract.
class Rummy51ContractSetRoundCommand final : public BaseCheatCommand {
    void ProcessCheatCommand(int status, const MMessage& message) override;
};

}
