#pragma once

#include "features/framework/host/TollgroveFeatureCommand.h"
#include "features/miniGame/MiniGameCommands.h"

#include <map>

namespace features::miniGame {

// Reaches the mini game over the connection to the game server, for a host that carries its features' traffic
// there. The card game uses the MiniGameCommands instead. Every operation throws an Error if the server
// refuses, or doesn't answer in time, or still owes an answer of the same kind.
class MiniGameSocketImpl final : public Owner {
public:
    explicit MiniGameSocketImpl(const Ref<ICommsGameAdapter>& comms);

    Task<MiniGamePlan> GetActivePlans();
    Task<MiniGameProgress> GetUserPlanProgress(PlanType planType);
    Task<MiniGameActionModel> UserPlay(PlanType planType, UserAction userAction);
    Task<bool> Cheat(MiniGameCheat cheat, PlanType planType, int amount);

    int requestTimeoutLength = 5; // seconds

private:
    class AnswerCommand;
    struct Answer {
        MMessage message;
        std::shared_ptr<CommandQueueLock> queue; // other messages wait until this one has been applied
    };

    Task<Answer> Request(MMessage message);
    void OnCommandReceived(const MMessage& message);

    Ref<ICommsGameAdapter> m_comms;
    std::map<std::string, Completion<Answer>> m_awaitingCommandResponse; // by code
};

}
