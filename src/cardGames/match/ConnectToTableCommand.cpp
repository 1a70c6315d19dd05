/*
 * Turns the server's answer to a table search into a call of one virtual handler, which the match
 * flow overrides. The code at index 0 of the message selects the handler, and the later parameters
 * depend on that code.
 */
#include "cardGames/match/ConnectToTableCommand.h"

#include "cardGames/models/ModelManager.h"
#include "common/base/Log.h"
#include "common/comm/CommandsManager.h"
#include "common/comm/ServerNotices.h"
#include "engine/data/Format.h"

namespace cardGames {

void ConnectToTableCommand::Execute(const MMessage& message)
{
    Handle(message);
    // Handle returns from several places, so the queue is enabled here, after the chosen handler
    // has returned.
    Manager().EnableCommandsQueue(QueueType(), "Execute");
}

void ConnectToTableCommand::Handle(const MMessage& message)
{
    // A number outside the enum matches no case, so it is only logged.
    const auto answer = ConnectToTableAnswers(message.GetInt(0));
    Log(Format("The server answers the search with {0}", answer));
    switch (answer) {
    case ConnectToTableAnswers::OK:
        return HandleStoreBotAvatars();
    case ConnectToTableAnswers::GameNotFound:
        return HandleGameNotFound();
    case ConnectToTableAnswers::AlreadyConnected:
        // Needs the code, the table's id and the game's id. With any other count neither id is
        // stored and no handler runs.
        if (message.params.size() != 3)
            return;
        ModelManager::Instance()->lastTableID = message.GetString(1);
        ModelManager::Instance()->lastGameID = message.GetString(2);
        return HandleAlreadyInGame();
    case ConnectToTableAnswers::AlreadyInMatchMaking:
        return HandleAlreadyInMatchMaking();
    case ConnectToTableAnswers::InsufficientFunds:
        HandleInsufficientFunds();
        return ServerNotices::Current().ShowInsufficientFunds(message.GetLong(1));
    case ConnectToTableAnswers::ServerCannotSave:
        return HandleServerCannotSave();
    }
}

}
