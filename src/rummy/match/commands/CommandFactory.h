#pragma once

#include "rummy/match/commands/EndRoundCommand.h"
#include "rummy/match/commands/PlayCommand.h"
#include "rummy/match/commands/ReconnectCommand.h"
#include "rummy/models/RummyModelManager.h"

namespace rummy {

// Chooses between the gin and the Rummy 51 form of a handler, by the game at the table. The handlers keep
// no state, so one of each serves the whole run.
struct CommandFactory {
    static const BasePlayCommand& GetPlayCommand()
    {
        return Choose<BasePlayCommand, PlayCommand, Rummy51PlayCommand>();
    }
    static const BaseEndCommand& GetEndCommand()
    {
        return Choose<BaseEndCommand, EndRoundCommand, Rummy51EndRoundCommand>();
    }
    static const BaseReconnectCommand& GetReconnectCommand()
    {
        return Choose<BaseReconnectCommand, ReconnectCommand, Rummy51ReconnectCommand>();
    }

private:
    template <class Base, class Gin, class Rummy51>
    static const Base& Choose()
    {
        static const Gin gin;
        static const Rummy51 rummy51;
        if (RummyModelManager::Instance()->CurrentGameType() == GameType::Contract)
            return rummy51;
        return gin;
    }
};

}
