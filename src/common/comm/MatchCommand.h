#pragma once

#include "common/comm/CommandsManager.h"

namespace common {

// The handlers of a match's messages.
class MatchCommands {
public:
    static void Register(CommandsManager& commands)
    {
        for (const auto& add : List())
            add(commands);
    }

protected:
    static std::vector<std::function<void(CommandsManager& commands)>>& List()
    {
        static std::vector<std::function<void(CommandsManager & commands)>> list;
        return list;
    }
};

// Registers a handler in the file that implements it, so that no list names them all:
//
//     const MatchCommand<PlayerStatusCommand> playerStatus("C6");
template <class Handler>
struct MatchCommand : MatchCommands {
    explicit MatchCommand(const char* code)
    {
        List().push_back([code](CommandsManager& commands) {
            commands.RegisterCommand(code, std::make_shared<Handler>());
        });
    }
};

}
