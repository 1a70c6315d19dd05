/*
 * Stores small values for each player, some on the device and some through
 * ServerPlayerStateController. New avatar items are kept as one text of ids with commas between
 * them, which each change reads, edits as a set and writes back. The count of local notifications
 * belongs to a stored date and starts again when that date is no longer today. The server's values
 * fall back to 0 if the controller isn't there.
 */
#include "cardGames/services/CardGamesStateController.h"

#include "cardGames/models/ModelManager.h"
#include "cardGames/services/ServerPlayerStateController.h"

#include "engine/data/Collections.h"
#include "engine/data/Text.h"
#include "engine/scene/Members.h"

namespace cardGames {

using engine::data::Join;
using engine::data::Split;

namespace {

constexpr const char* newAvatarItems = "AvatarNewItemIds";

// The letters are part of the stored ids, so changing one would orphan what players have saved.
// Types without a case share 'A', and equal ids among them count as the same item.
char LetterOf(CardGamesStateController::ItemType type)
{
    using enum CardGamesStateController::ItemType;
    switch (type) {
    case Face:
        return 'F';
    case Hair:
        return 'H';
    case Outfit:
        return 'O';
    case Trophy:
        return 'B';
    case Costume:
        return 'C';
    default:
        return 'A';
    }
}

int PlayerLevel()
{
    const auto models = ModelManager::Instance();
    return models && models->user ? models->user->GetLevel() : 0;
}

}

REGISTER_COMPONENT(CardGamesStateController)

std::set<std::string> CardGamesStateController::GetNewAvatarItemIdsWithPrefix() const
{
    const std::string text = TextOfPlayer(newAvatarItems);
    // Without this test, an empty id could get into the set, depending on how Split treats empty
    // text.
    if (text.empty())
        return {};
    const auto ids = Split(text, ",");
    return {ids.begin(), ids.end()};
}

bool CardGamesStateController::AddNewAvatarItemId(const std::string& id, ItemType itemType)
{
    auto ids = GetNewAvatarItemIdsWithPrefix();
    // Hair with the id 12 is stored as "H12", so an outfit with the same id, "O12", doesn't clash
    // with it. An id must not contain a comma, which would split it on the next read.
    if (!ids.insert(LetterOf(itemType) + id).second)
        return false;
    SetOfPlayer(newAvatarItems, Join(ids, ","));
    return true;
}

void CardGamesStateController::RemoveNewAvatarItemIds(const std::vector<std::string>& idsToRemove,
                                                      ItemType itemType)
{
    auto ids = GetNewAvatarItemIdsWithPrefix();
    // Ids that aren't in the set are ignored, and the text is written back in either case.
    for (const std::string& id : idsToRemove)
        ids.erase(LetterOf(itemType) + id);
    SetOfPlayer(newAvatarItems, Join(ids, ","));
}

int CardGamesStateController::GetLastLevelInAvatarCreatorPopup() const
{
    // Until a level is saved, the fallback follows the player's present level, so a comparison of
    // the two shows no rise. It is 0 while no user is loaded.
    return IntOfPlayer("LastLevelInAvatar", PlayerLevel());
}

void CardGamesStateController::SaveLastLevelInAvatarCreatorPopup()
{
    SetOfPlayer("LastLevelInAvatar", PlayerLevel());
}

DateTime CardGamesStateController::GetLastLocalNotificationTime() const
{
    // A text that can't be parsed counts like a missing one.
    return DateTime::Parse(TextOfPlayer("_localPushTime"))
        .value_or(DateTime::LocalNow() - TimeSpan::FromDays(1));
}

void CardGamesStateController::SetLastLocalNotificationTime(DateTime now)
{
    SetOfPlayer("_localPushTime", ToText(now));
}

int CardGamesStateController::GetLocalPushDailyCount()
{
    const std::string today = ToText(DateTime::LocalNow().Date());
    // Reading also resets. With yesterday's date and a count of 3 stored, the first call today
    // stores today's date and 0, and returns 0. ChangeLocalPushCount leaves the date alone, so
    // call this first on a new day, or the next read discards the new count.
    if (TextOfPlayer("_localPushDate") != today) {
        SetOfPlayer("_localPushDate", today);
        ChangeLocalPushCount(0);
    }
    return IntOfPlayer("_localPushDate_Count");
}

int CardGamesStateController::IntOnServer(const std::string& key)
{
    const auto values = ServerPlayerStateController::Instance();
    // A missing key and a stored 0 look the same to the caller, and IsDue is false for both.
    return values ? values->GetInt(key, 0) : 0;
}

void CardGamesStateController::SetOnServer(const std::string& key, const Json& value)
{
    // Without the controller the value is dropped, not kept for later.
    if (const auto values = ServerPlayerStateController::Instance())
        values->Set(key, value);
}

void CardGamesStateController::ClearOnServer(const std::string& key)
{
    if (const auto values = ServerPlayerStateController::Instance())
        values->DeleteKey(key);
}

}
