/*
 * Passes three kinds of server answer on to the controller of private tables. The handlers are
 * plain functions of a message and a controller, and registration wraps each of them in a lambda
 * that looks up the controller when a message arrives. After the handler, or after the warning if
 * there is no controller, the wrapper enables the queue again.
 */
#include "dormant/cardGames/social/PlayWithFriendsCommands.h"

#include "common/base/Log.h"
#include "common/comm/CommandsManager.h"
#include "dormant/cardGames/social/CardGamesPlayWithFriendsController.h"

namespace cardGames {

namespace {

using Controller = CardGamesPlayWithFriendsController;

void PlayWithFriendsCommand(const MMessage& message, Controller& controller)
{
    const int status = message.GetInt(0);
    controller.PlayWithFriendsAnswerArrived(status, status == 0 ? message.GetString(1) : "0");
}

void ValidateFriendInviteCommand(const MMessage& message, Controller& controller)
{
    // Any status but 0 is passed on with -1 and an empty invite, and the other fields of the
    // message are not read.
    if (const int status = message.GetInt(0); status != 0)
        return controller.ValidatePlayWithFriendsAnswerBack(status, -1, {});
    const CompositeParam& inviter = message.GetComp(2);
    Controller::InviteData invite{inviter.GetString(0), inviter.GetString(1), inviter.GetString(2), {}};
    // The user data is optional. Without it the invite keeps the empty value it was built with.
    if (inviter.ContainsComp(3))
        invite.userData = inviter.GetComp(3);
    controller.ValidatePlayWithFriendsAnswerBack(0, message.GetInt(1), invite);
}

void CancelPlayWithFriendsCommand(const MMessage& message, Controller& controller)
{
    controller.CancelPlayWithGameAnswer(message.GetInt(0));
}

}

void RegisterPlayWithFriendsCommands(CommandsManager& commands)
{
    const auto add = [&commands](const char* code, auto handler) {
        // The handler is copied into the lambda because it must outlive this call. The manager is
        // held by reference, so it must live as long as the commands can run.
        commands.RegisterCommand(code, QueueTypes::Other, [&commands, handler](const MMessage& message) {
            if (const auto controller = Controller::Instance())
                handler(message, *controller);
            else
                LogWarning("This game has no private tables, so " + message.code + " is ignored",
                           Module::Comm);
            commands.EnableCommandsQueue(QueueTypes::Other, "Execute");
        });
    };
    add("CJ", PlayWithFriendsCommand);
    add("CK", ValidateFriendInviteCommand);
    add("CL", CancelPlayWithFriendsCommand);
}

}
