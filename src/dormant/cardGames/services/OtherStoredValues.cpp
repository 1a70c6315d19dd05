/*
 * Reads and writes small values under fixed names, in three places. Most go through the helpers
 * below, which keep them apart for each player. Some use Preferences directly and are shared by
 * whoever plays on the device, and the unlock flags go through the server state. A getter and its
 * setter must agree on both the name and the place.
 */
#include "dormant/cardGames/services/OtherStoredValues.h"

#include "cardGames/services/CardGamesStateController.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "common/base/Log.h"
#include "dormant/common/base/StringExtensions.h"
#include "engine/data/Collections.h"
#include "engine/data/Text.h"

namespace cardGames {

using engine::data::Preferences;
using State = CardGamesStateController;

namespace {

// One record for each player, which holds the leaderboard's id and the bot's id together.
constexpr const char* assignedBot = "AssignedBotId";

// The fallback is the value for a name that has not been stored yet.
int IntOf(std::string_view name, int otherwise = 0)
{
    return StateController::Instance()->IntOfPlayer(name, otherwise);
}

std::string TextOf(std::string_view name, std::string_view otherwise = {})
{
    return StateController::Instance()->TextOfPlayer(name, otherwise);
}

template <class Value>
void Set(std::string_view name, const Value& value)
{
    StateController::Instance()->SetOfPlayer(name, value);
}

// Preferences knows only full keys, so the name is first turned into the player's own key.
void Delete(std::string_view name)
{
    Preferences::Instance().Delete(StateController::Instance()->OfPlayer(name));
}

// The type "x" gives "_xtable_chat". The emoji favorites add "_emoji" to that, so the two lists do
// not overwrite each other.
std::string Chat(std::string_view type)
{
    return "_" + std::string(type) + "table_chat";
}

// The id 7 gives "_SystemNotifications_7", so each notification has its own list.
std::string SystemNotifications(int id)
{
    return "_SystemNotifications_" + std::to_string(id);
}

}

// --- the avatar editor

int OtherStoredValues::GetAvatarScreenPanelIndex()
{
    return IntOf("AvatarScreenPanelIndex");
}

void OtherStoredValues::SetAvatarScreenPanelIndex(int index)
{
    Set("AvatarScreenPanelIndex", index);
}

int OtherStoredValues::GetAvatarScreenItemTypeIndex()
{
    return IntOf("AvatarScreenItemTypeIndex");
}

void OtherStoredValues::SetAvatarScreenItemTypeIndex(int index)
{
    Set("AvatarScreenItemTypeIndex", index);
}

// --- leaderboards and levels

void OtherStoredValues::SetAssignedBotId(int leaderboardId, int botId)
{
    // The id -1 stands for no leaderboard: nothing is stored for it, and the getter answers 0.
    if (leaderboardId == -1)
        return;
    // Leaderboard 12 and bot 5 become "12:5". This replaces the record of any other leaderboard,
    // because there is only one name for all of them.
    Set(assignedBot, std::to_string(leaderboardId) + ":" + std::to_string(botId));
    Log("Setting assign bot id: " + std::to_string(botId));
}

int OtherStoredValues::GetAssignedBotId(int leaderboardId)
{
    if (leaderboardId == -1)
        return 0;
    int botId = 0;
    const auto parts = engine::data::Split(TextOf(assignedBot), ":");
    // With "12:5" stored, leaderboard 12 gets 5. Asking for 13 gives 0 and also deletes the
    // record, so a later question about 12 gives 0 too. Text that does not split into two parts
    // gives 0 and stays stored.
    if (parts.size() == 2 && parts[0] == std::to_string(leaderboardId))
        botId = StringExtensions::ToIntOrDefault(parts[1], 0);
    else if (parts.size() == 2)
        Delete(assignedBot);
    Log("Getting assign bot: " + std::to_string(botId));
    return botId;
}

int OtherStoredValues::GetLastOpenItemLevel()
{
    return IntOf("Last_Open_Item_Level");
}

void OtherStoredValues::SetLastOpenItemLevel(int level)
{
    Set("Last_Open_Item_Level", level);
}

int64_t OtherStoredValues::LoadLeaderboardFriendsUpdatedTime()
{
    // The time has 64 bits and IntOf returns an int, so it is stored as text. The fallback "0"
    // makes a missing time read as zero.
    return StringExtensions::ToLong(TextOf("LB_Friends_Updated_Time", "0"));
}

void OtherStoredValues::SaveLeaderboardFriendsUpdatedTime(int64_t time)
{
    Set("LB_Friends_Updated_Time", std::to_string(time));
}

int OtherStoredValues::LoadLeaderboardFriendsNum()
{
    return IntOf("LB_Friends_Num");
}

void OtherStoredValues::SaveLeaderboardFriendsNum(int count)
{
    Set("LB_Friends_Num", count);
}

std::string OtherStoredValues::LoadUserStatsJson()
{
    return TextOf("User_Stats");
}

void OtherStoredValues::SaveUserStatsJson(const std::string& stats)
{
    Set("User_Stats", stats);
}

// --- table chat

std::string OtherStoredValues::GetTableChatTextFavorites(std::string_view type)
{
    return TextOf(Chat(type));
}

void OtherStoredValues::SetTableChatTextFavorites(std::string_view type, const std::string& favorites)
{
    Set(Chat(type), favorites);
}

std::string OtherStoredValues::GetTableChatEmojiFavorites(std::string_view type)
{
    return TextOf(Chat(type) + "_emoji");
}

void OtherStoredValues::SetTableChatEmojiFavorites(std::string_view type, const std::string& favorites)
{
    Set(Chat(type) + "_emoji", favorites);
}

// --- what the player posts to the social network

bool OtherStoredValues::IsFBShare(const std::string& key)
{
    // The fallback is 1, so a share counts as switched on until the player turns it off.
    return IntOf("FB_Share_" + key, 1) == 1;
}

void OtherStoredValues::SetFBShare(const std::string& key, bool due)
{
    Set("FB_Share_" + key, due);
}

// --- settings

void OtherStoredValues::SaveSettings(int musicPercent, int sfxPercent, bool notifications)
{
    Set("Music", musicPercent);
    Set("SFX", sfxPercent);
    // The notification choice is left to the state controller, which stores it in its own way.
    StateController::Instance()->SaveNotifications(notifications);
}

bool OtherStoredValues::GetFakeMultiSetting()
{
    // A value of the device, not of the player. It counts as on when nothing is stored.
    return Preferences::Instance().Int("FakeMulti", 1) == 1;
}

bool OtherStoredValues::GetLocalServerSetting()
{
    // Kept for each player, and off when nothing is stored.
    return IntOf("UseLocalServer") == 1;
}

std::string OtherStoredValues::GetLastUsedCardFaces()
{
    // Shared by all players of the device, as the setter also bypasses the player's key.
    return Preferences::Instance().Text("cardsStyleName");
}

void OtherStoredValues::SetLastUsedCardFaces(const std::string& cardsStyleName)
{
    Preferences::Instance().Set("cardsStyleName", cardsStyleName);
}

bool OtherStoredValues::GetVideoTermsAccepted()
{
    return IntOf("VideoTermsAccepted") == 1;
}

void OtherStoredValues::SetVideoTermsAccepted(bool accepted)
{
    Set("VideoTermsAccepted", accepted);
}

std::string OtherStoredValues::GetVideoGameState()
{
    return Preferences::Instance().Text("VideoGameState");
}

void OtherStoredValues::SetVideoGameState(const std::string& state)
{
    Preferences::Instance().Set("VideoGameState", state);
}

// --- notifications

void OtherStoredValues::SetNewUserNotificationSettings()
{
    Preferences::Instance().Set("NewUserScheduler", ToText(DateTime::LocalNow()));
}

bool OtherStoredValues::IsNewUserNotificationSet()
{
    // Tests only whether the key exists, not whether its text can be read as a time.
    return Preferences::Instance().Has("NewUserScheduler");
}

TimeSpan OtherStoredValues::GetNewUserNotificationSettings()
{
    const DateTime now = DateTime::LocalNow();
    // Missing or unreadable text falls back to the same moment that is subtracted, so the result
    // is then exactly zero.
    return DateTime::Parse(Preferences::Instance().Text("NewUserScheduler")).value_or(now) - now;
}

void OtherStoredValues::AddSystemNotificationsId(int id, int systemNotifId)
{
    // The list is read, extended and written back as a whole. With "41,42" stored, adding 43
    // writes "41,42,43". An id that is already there is added again.
    auto ids = GetSystemNotificationsIds(id);
    ids.push_back(systemNotifId);
    Set(SystemNotifications(id), engine::data::Join(ids, ","));
}

std::vector<int> OtherStoredValues::GetSystemNotificationsIds(int id)
{
    const std::string ids = TextOf(SystemNotifications(id));
    // An empty text means no ids, and is kept away from the parser.
    return ids.empty() ? std::vector<int>()
                       : StringExtensions::ToParsedArray(ids, ',', StringExtensions::ToInt);
}

void OtherStoredValues::DeleteSystemNotificationsIds(int id)
{
    Delete(SystemNotifications(id));
}

// --- unlocked by a level and not shown yet

void OtherStoredValues::SaveLevelUnlocked(const std::string& matchKey, const std::string& worldKey)
{
    // The two keys belong together: RemoveLevelUnlocked clears both, while GetLevelUnlockedItemKey
    // reads only the match item.
    State::SetOnServer("World_Unlock_Key", worldKey);
    State::SetOnServer("Match_Item_Unlock_Key", matchKey);
}

std::string OtherStoredValues::GetLevelUnlockedItemKey()
{
    const auto values = ServerPlayerStateController::Instance();
    // Without a controller the answer is the same as when nothing was unlocked.
    return values ? values->GetString("Match_Item_Unlock_Key", "") : "";
}

void OtherStoredValues::RemoveLevelUnlocked()
{
    State::ClearOnServer("World_Unlock_Key");
    State::ClearOnServer("Match_Item_Unlock_Key");
}

bool OtherStoredValues::GetShouldShowLeaderboardsUnlocked()
{
    return State::IsDue("Should_Show_Leaderboards_Unlocked");
}

void OtherStoredValues::SetShouldShowLeaderboardsUnlocked()
{
    State::SetOnServer("Should_Show_Leaderboards_Unlocked", 1);
}

bool OtherStoredValues::WasPartyUnlockedShown()
{
    // Only the value 1 counts as shown, which is what SetPartyUnlockedShown writes.
    return State::IntOnServer("partyUnlockedShown") == 1;
}

void OtherStoredValues::SetPartyUnlockedShown()
{
    State::SetOnServer("partyUnlockedShown", 1);
}

void OtherStoredValues::ClearPartyUnlockedKeyShown()
{
    State::ClearOnServer("partyUnlockedShown");
}

bool OtherStoredValues::GetShouldShowMissionUnlockedOverlay()
{
    return State::IsDue("ShouldShowMissionUnlockOverlay");
}

void OtherStoredValues::SetShouldShowMissionUnlockOverlay(bool due)
{
    // The flag is stored as 1 or 0, so unlike the setters that always write 1, this one can also
    // withdraw it.
    State::SetOnServer("ShouldShowMissionUnlockOverlay", int(due));
}

bool OtherStoredValues::GetShouldShowTopicalUnlocked()
{
    return State::IsDue("topicalsUnlocked");
}

void OtherStoredValues::SetShouldShowTopicalUnlocked()
{
    State::SetOnServer("topicalsUnlocked", 1);
}

void OtherStoredValues::ClearShouldShowTopicalUnlocked()
{
    State::ClearOnServer("topicalsUnlocked");
}

// --- missions

std::string OtherStoredValues::GetLastSeenMissionId()
{
    return TextOf("_mission_id");
}

void OtherStoredValues::SetLastSeenMissionId(const std::string& id)
{
    Set("_mission_id", id);
}

}
