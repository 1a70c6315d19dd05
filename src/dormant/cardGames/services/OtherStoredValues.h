#pragma once

#include "engine/data/DateTime.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace cardGames {

// Values of the player and the device that the games of this family know, and that nothing in this one reads.
struct OtherStoredValues {
    // --- the avatar editor
    static int GetAvatarScreenPanelIndex();
    static void SetAvatarScreenPanelIndex(int index);
    static int GetAvatarScreenItemTypeIndex();
    static void SetAvatarScreenItemTypeIndex(int index);

    // --- leaderboards and levels
    // The bot that the player meets on one leaderboard, or 0.
    static void SetAssignedBotId(int leaderboardId, int botId);
    static int GetAssignedBotId(int leaderboardId);
    static int GetLastOpenItemLevel();
    static void SetLastOpenItemLevel(int level);
    static int64_t LoadLeaderboardFriendsUpdatedTime();
    static void SaveLeaderboardFriendsUpdatedTime(int64_t time);
    static int LoadLeaderboardFriendsNum();
    static void SaveLeaderboardFriendsNum(int count);
    static std::string LoadUserStatsJson();
    static void SaveUserStatsJson(const std::string& stats);

    // --- table chat, by type of chat
    static std::string GetTableChatTextFavorites(std::string_view type);
    static void SetTableChatTextFavorites(std::string_view type, const std::string& favorites);
    static std::string GetTableChatEmojiFavorites(std::string_view type);
    static void SetTableChatEmojiFavorites(std::string_view type, const std::string& favorites);

    // --- what the player posts to the social network
    static bool IsFBShare(const std::string& key);
    static void SetFBShare(const std::string& key, bool due);

    // --- settings
    static void SaveSettings(int musicPercent, int sfxPercent, bool notifications);
    static bool GetFakeMultiSetting();
    static bool GetLocalServerSetting();
    static std::string GetLastUsedCardFaces();
    static void SetLastUsedCardFaces(const std::string& cardsStyleName);
    static bool GetVideoTermsAccepted();
    static void SetVideoTermsAccepted(bool accepted);
    static std::string GetVideoGameState();
    static void SetVideoGameState(const std::string& state);

    // --- notifications
    // When new players are reminded of the game.
    static void SetNewUserNotificationSettings();
    static bool IsNewUserNotificationSet();
    static engine::data::TimeSpan GetNewUserNotificationSettings(); // from now; negative once it is over
    // The system's ids of what is scheduled for one of our notifications.
    static void AddSystemNotificationsId(int id, int systemNotifId);
    static std::vector<int> GetSystemNotificationsIds(int id);
    static void DeleteSystemNotificationsIds(int id);

    // --- unlocked by a level and not shown yet. This is stored on the server.
    static void SaveLevelUnlocked(const std::string& matchKey, const std::string& worldKey);
    static std::string GetLevelUnlockedItemKey();
    static void RemoveLevelUnlocked();
    static bool GetShouldShowLeaderboardsUnlocked();
    static void SetShouldShowLeaderboardsUnlocked();
    static bool WasPartyUnlockedShown();
    static void SetPartyUnlockedShown();
    static void ClearPartyUnlockedKeyShown();
    static bool GetShouldShowMissionUnlockedOverlay();
    static void SetShouldShowMissionUnlockOverlay(bool due);
    static bool GetShouldShowTopicalUnlocked();
    static void SetShouldShowTopicalUnlocked();
    static void ClearShouldShowTopicalUnlocked();

    // --- missions
    static std::string GetLastSeenMissionId();
    static void SetLastSeenMissionId(const std::string& id);
};

}
