/*
 * Reads the game server's answer to joining a table and calls the matching virtual handler, which
 * does nothing unless a subclass overrides it. Lack of funds goes to the common notices instead.
 */
#include "cardGames/comm/ConnectToTableCommand.h"

#include "cardGames/models/ModelManager.h"
#include "common/Log.h"
#include "common/comm/CommandsManager.h"
#include "common/comm/ServerNotices.h"
#include "engine/data/Format.h"

namespace cardGames::comm {

void ConnectToTableCommand::Execute(const common::comm::MMessage& message)
{
    // Handle has early returns; keeping it separate lets the queue be enabled after each of them.
    Handle(message);
    Manager().EnableCommandsQueue(QueueType(), "Execute");
}

void ConnectToTableCommand::Handle(const common::comm::MMessage& message)
{
    // A number outside the enum matches no case below and has no effect beyond the log.
    const auto answer = ConnectToTableAnswers(message.GetInt(0));
    common::Log(engine::data::Format("C1 returned: {0}", answer));
    switch (answer) {
    case ConnectToTableAnswers::OK:
        return HandleStoreBotAvatars();
    case ConnectToTableAnswers::GameNotFound:
        return HandleGameNotFound();
    case ConnectToTableAnswers::AlreadyConnected:
        // The answer code, table id and game id must all be there. The ids are stored first, for
        // the handler to find.
        if (message.Params.size() != 3)
            return;
        models::ModelManager::Instance()->m_lastTableID = message.GetString(1);
        models::ModelManager::Instance()->m_lastGameID = message.GetString(2);
        return HandleAlreadyInGame();
    case ConnectToTableAnswers::AlreadyInMatchMaking:
        return HandleAlreadyInMatchMaking();
    case ConnectToTableAnswers::InsufficientFunds:
        return common::comm::Notices.ShowInsufficientFunds(message.GetLong(1));
    }
}

}
