/*
 * Deletes the player's account on the server and uploads log text for the logger. A deletion runs
 * from DeleteUserAccount, by way of a fresh Apple login if the account has one, to
 * OnDeletionAnswered, which either clears the stored state and quits or tells the player that the
 * account remains or may remain. The deletion-sent flag in StateController is set before the
 * request goes out and stays set after a failure if the server may still have acted.
 */
#include "cardGames/comm/CardGamesCommManager.h"

#include "cardGames/comm/CardGamesCommands.h"
#include "cardGames/models/ModelManager.h"
#include "common/base/FormatUtils.h"
#include "common/base/Log.h"

#include "common/platform/notifications/NotificationController.h"
#include "common/platform/signIn/AppleController.h"
#include "common/popups/PopupManager.h"
#include "common/services/LoggerController.h"
#include "common/services/StateController.h"
#include "engine/device/Machine.h"
#include "engine/scene/Members.h"
#include "engine/scene/World.h"

namespace cardGames {

using AddMode = PopupManager::AddMode;

namespace {

Routine QuitWhenRead(CardGamesCommManager&)
{
    // Gives the player three seconds with the farewell message before the game closes.
    co_await RealSeconds(3);
    engine::World::Current().Quit();
}

}

REGISTER_COMPONENT(CardGamesCommManager)

void CardGamesCommManager::OnCreated()
{
    LoggerController::SendLoggingData.Add(this, &CardGamesCommManager::SendLoggingData);
}

void CardGamesCommManager::DeleteUserAccount()
{
    // Both paths below share these steps. The flag is set before sending, so it is already there
    // if the game ends before the answer.
    const auto send = [this](RequestSignature request) {
        StateController::Instance()->SetDeletionSent(true);
        if (const auto reminders = NotificationController::Instance())
            reminders->CancelPendingNotifications(); // No answer may come.
        request.onResponse = foundation::OwnedBy(this, &CardGamesCommManager::OnDeletionAnswered);
        SendRequest(std::move(request));
    };
    const auto apple = AppleController::Instance();
    // Without Apple data or a stored Apple user id there is no sign-in to revoke, so the request
    // goes out without tokens.
    if (!apple->AppleData() ||
        StateController::Instance()->GetAppleUserValue(AppleController::appleUserIdKey).empty())
        return send(CardGamesCommands::DeleteUserAccount());
    // The server needs fresh tokens to revoke the sign-in.
    apple->ForceLogin(this, [this, send](const std::optional<AppleData>& data) {
        if (data->signedIn)
            send(CardGamesCommands::DeleteUserAccount(data->authorizationCode, data->identityToken));
        else
            OnDeletionAnswered({});
    });
}

void CardGamesCommManager::OnDeletionAnswered(const Response& deletion)
{
    // The session ends with the account, so a repetition may be answered like one from another device.
    const bool isDeleted = deletion.Succeeded() || serverError::WasDoneBefore(deletion.Reason()) ||
                           (deletion.end == RequestEnd::TakenOver && !deletion.isReported);
    const auto popups = PopupManager::Instance();
    const auto tell = [&](const char* message) {
        popups->RemoveAllPopups();
        popups->ShowMessagePopup(message, AddMode::ShowAndRemove);
    };
    if (!isDeleted) {
        Log("Failed to delete user");
        StateController::Instance()->SetDeletionSent(deletion.mayBeDone);
        // Reminders were cancelled before sending. They come back only if the account surely
        // remains.
        if (const auto reminders = NotificationController::Instance(); reminders && !deletion.mayBeDone)
            reminders->PlanAgain();
        // A failure that was already reported gets no second popup, but the flag and the reminders
        // above must be put right first.
        if (deletion.isReported)
            return;
        return tell(
            deletion.mayBeDone
                ? "The server did not answer.\nWhen you next start the game and sign in, you will see "
                  "whether your account is deleted."
                : "Your account is still there, because the server did not delete it. Please try again.");
    }
    Log("successfully deleted user");
    SetLoginToken(foundation::duringLogin); // Nothing that is still asked can end the session again.
    tell("Your account is deleted. Thank you for playing.");
    // IsGuest is evaluated before DeleteAll starts, so it still sees the state that is about to be
    // cleared.
    StateController::Instance()->DeleteAll(!StateController::Instance()->IsGuest());
    QuitWhenRead(*this);
}

void CardGamesCommManager::SendLoggingData(const std::string& logType, const std::string& log,
                                           const Callback<bool>& uploaded)
{
    const int version =
        FormatUtils::VersionToVersionCode(engine::device::Machine::Instance()->Info().appVersion);
    const auto models = ModelManager::Instance();
    // Logs can be sent before a user is known; the id is then JSON null, not 0.
    const Json userId = models && models->user ? Json(models->user->userId) : Json(nullptr);
    SendRequest(
        CardGamesCommands::SendLoggingData(version, StateController::GetPlatformCode(), userId, logType, log)
            .Then(this, [uploaded](bool success, const Json&) { uploaded(success); }));
}

}
