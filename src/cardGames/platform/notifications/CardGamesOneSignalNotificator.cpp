/*
 * Describes the player to the push service through tags, and registers the device's push token
 * with the game's server. Signing in subscribes to inventory changes, so those tags follow the
 * inventory, and quitting sends the session's length. The other tags are sent when their setters
 * are called. SavePushToken starts a routine that waits for the token, compares it with the stored
 * one and remembers it once the server has accepted it.
 */
#include "cardGames/platform/notifications/CardGamesOneSignalNotificator.h"

#include "cardGames/comm/CardGamesCommands.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/services/CardGamesStateController.h"
#include "common/base/FormatUtils.h"
#include "common/base/Log.h"
#include "common/comm/CommManager.h"
#include "engine/data/Collections.h"
#include "engine/device/Machine.h"
#include "engine/scene/World.h"

namespace cardGames {

namespace {

constexpr double tokenWaitSeconds = 30;

}

REGISTER_COMPONENT(CardGamesOneSignalNotificator)

void CardGamesOneSignalNotificator::OnCreated()
{
    m_sessionStart = DateTime::LocalNow();
    LobbyLife::SignedIn.Add(this, &CardGamesOneSignalNotificator::OnSignedIn);
    engine::World::Current().OnQuit.Add(this, &CardGamesOneSignalNotificator::OnQuit);
}

void CardGamesOneSignalNotificator::OnSignedIn()
{
    auto& updated = ModelManager::Instance()->inventory.OnInventoryUpdate;
    // Removing first keeps a single subscription when the player signs in again, as a second one
    // would send the tags twice for each change.
    updated.Remove(this, &CardGamesOneSignalNotificator::SetUserInventoryTags);
    updated.Add(this, &CardGamesOneSignalNotificator::SetUserInventoryTags);
    SetUserInventoryTags();
}

void CardGamesOneSignalNotificator::OnQuit()
{
    // The cast drops the fraction, so 12.9 minutes are sent as 12.
    SendTags(
        {{"session_duration", std::to_string(int((DateTime::LocalNow() - m_sessionStart).TotalMinutes()))}});
}

void CardGamesOneSignalNotificator::SetUserTags(const User& user)
{
    // If the user id can't be set, the tags are not sent either.
    if (!engine::Guarded(&typeid(*this), "SetUserTags", [&] {
            engine::device::Push::Instance()->SetExternalUserId(std::to_string(user.userId));
        }))
        return;
    const int version =
        FormatUtils::VersionToVersionCode(engine::device::Machine::Instance()->Info().appVersion);
    SendTags({{"Name", user.Nickname()},
              {"uvs_level", std::to_string(user.uvsLevel)},
              {"activity_level", std::to_string(user.activityLevel)},
              {"player_level", std::to_string(user.GetLevel())},
              {"user_id_last_digit", std::to_string(user.userId % 10)},
              {"app_version", std::to_string(version)},
              {"average_purchases", Format("{0}", user.averagePurchases)},
              {"number_of_purchases", std::to_string(user.numberOfPurchases)},
              {"activity_days", std::to_string(user.activityDays)}});
}

void CardGamesOneSignalNotificator::SetUserInventoryTags()
{
    // Items 3 and 7 become the single tag value "3,7".
    SendTags({{"inventory_ids", engine::data::Join(ModelManager::Instance()->inventory.itemIds, ",")}});
}

void CardGamesOneSignalNotificator::SetDailyTags()
{
    // The cast gives null when there is no daily bonus, and the tags then say "false" and an empty
    // step.
    const auto daily = std::dynamic_pointer_cast<DailyBonus>(
        ModelManager::Instance()->FindBonus(Bonus::BonusTypes::Daily, 0));
    SendTags({{"daily_bonus_active", daily && daily->isEntitled ? "true" : "false"},
              {"daily_bonus_collected", daily ? std::to_string(daily->nextStep) : ""}});
}

void CardGamesOneSignalNotificator::SavePushToken()
{
    m_tokenSaving = SendPushToken();
}

Routine CardGamesOneSignalNotificator::SendPushToken()
{
    const auto hasToken = [this] { return !m_pushToken.empty(); };
    // The wait also ends when the time is up, so the token can still be empty afterwards and is
    // checked below.
    co_await Until(hasToken, tokenWaitSeconds);
    const auto state = CardGamesStateController::Instance();
    // A copy, because the member may change while the answer is awaited, and the token stored must
    // be the one that was sent.
    const std::string token = m_pushToken;
    // A tester may have signed in as another player in the meantime.
    if (token.empty() || token == state->GetPushToken() || state->IsOtherPlayer())
        co_return;

    Log("Saving the push token");
    const Completion<bool> isSaved;
    const auto answered = [isSaved](bool success, const Json&) { isSaved.Set(success); };
    CommManager::Instance()->SendRequest(
        CardGamesCommands::SavePushToken(token, state->GetDeviceId()).Then(this, answered));
    // Stored after the server's confirmation, so a failed request leaves the old value and the
    // next SavePushToken sends the token again.
    if (co_await isSaved)
        state->SetPushToken(token);
}

}
