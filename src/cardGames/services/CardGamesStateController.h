#pragma once

#include "common/avatars/MAvatarModel.h"
#include "common/services/StateController.h"

#include "engine/data/Json.h"

#include <set>

namespace cardGames {

// The values that card games store for a player. The flags of things that are shown only once are stored on
// the server, so that they are not shown again on another device. The values of a feature are in its folder.
class CardGamesStateController : public StateController {
    COMPONENT(CardGamesStateController)

public:
    using ItemType = MAvatarTypes::ItemType;

    static Ref<CardGamesStateController> Instance()
    {
        return StateController::Instance().As<CardGamesStateController>();
    }

    // --- avatars: items that the player has not looked at yet, each with the letter of its type
    bool AddNewAvatarItemId(const std::string& id, ItemType itemType); // false if it was there
    std::set<std::string> GetNewAvatarItemIdsWithPrefix() const;
    void RemoveNewAvatarItemIds(const std::vector<std::string>& idsToRemove, ItemType itemType);
    int GetLastLevelInAvatarCreatorPopup() const; // the present one if it was never open
    void SaveLastLevelInAvatarCreatorPopup();
    int GetAvatarScreenPanelIndex() const { return IntOfPlayer("AvatarScreenPanelIndex"); }
    void SetAvatarScreenPanelIndex(int index) { SetOfPlayer("AvatarScreenPanelIndex", index); }
    int GetAvatarScreenItemTypeIndex() const { return IntOfPlayer("AvatarScreenItemTypeIndex"); }
    void SetAvatarScreenItemTypeIndex(int index) { SetOfPlayer("AvatarScreenItemTypeIndex", index); }

    // --- card decks that were awarded and not seen yet
    int GetNumberOfNewDecks() const { return IntOfPlayer("newDecks"); }
    void SetNumberOfNewDecks(int count) { SetOfPlayer("newDecks", count); }
    void ClearNumberOfNewDecks() { Store().Delete(OfPlayer("newDecks")); }

    // --- leaderboards and levels
    // The bot that the player meets on one leaderboard, or 0.
    void SetAssignedBotId(int leaderboardId, int botId);
    int GetAssignedBotId(int leaderboardId);
    int GetLastOpenItemLevel() const { return IntOfPlayer("Last_Open_Item_Level"); }
    void SetLastOpenItemLevel(int level) { SetOfPlayer("Last_Open_Item_Level", level); }

    // --- table chat, by type of chat
    std::string GetTableChatTextFavorites(std::string_view type) const
    {
        return TextOfPlayer("_" + std::string(type) + "table_chat");
    }
    void SetTableChatTextFavorites(std::string_view type, const std::string& favorites)
    {
        SetOfPlayer("_" + std::string(type) + "table_chat", favorites);
    }
    std::string GetTableChatEmojiFavorites(std::string_view type) const
    {
        return TextOfPlayer("_" + std::string(type) + "table_chat_emoji");
    }
    void SetTableChatEmojiFavorites(std::string_view type, const std::string& favorites)
    {
        SetOfPlayer("_" + std::string(type) + "table_chat_emoji", favorites);
    }

    // --- friends
    bool IsFBShare(const std::string& key) const { return IntOfPlayer("FB_Share_" + key, 1) == 1; }
    void SetFBShare(const std::string& key, bool due) { SetOfPlayer("FB_Share_" + key, due); }
    std::string LoadSendGiftsJson() const { return TextOfPlayer("User_sent_gifts", "{}"); }
    void SaveSendGiftsJson(const Json& gifts) { SetOfPlayer("User_sent_gifts", gifts.Write()); }
    int64_t LoadLeaderboardFriendsUpdatedTime() const;
    void SaveLeaderboardFriendsUpdatedTime(int64_t time)
    {
        SetOfPlayer("LB_Friends_Updated_Time", std::to_string(time));
    }
    int LoadLeaderboardFriendsNum() const { return IntOfPlayer("LB_Friends_Num"); }
    void SaveLeaderboardFriendsNum(int count) { SetOfPlayer("LB_Friends_Num", count); }

    // --- notifications
    std::string GetPushToken() const { return TextOfPlayer("Push_Token"); }
    void SetPushToken(const std::string& token) { SetOfPlayer("Push_Token", token); }
    DateTime GetLastLocalNotificationTime() const; // a day ago if there was none
    void SetLastLocalNotificationTime(DateTime now);
    int GetLocalPushDailyCount(); // begins anew each day
    void ChangeLocalPushCount(int value) { SetOfPlayer("_localPushDate_Count", value); }

    // --- raw values, which their users interpret
    std::string LoadUserStatsJson() const { return TextOfPlayer("User_Stats"); }
    void SaveUserStatsJson(const std::string& stats) { SetOfPlayer("User_Stats", stats); }
    std::string GetUserDetails() const { return TextOfPlayer("UserDetails"); }
    void SetUserDetails(const std::string& details) { SetOfPlayer("UserDetails", details); }
    bool GetShouldShowGameCenterLogin() const { return IntOfPlayer("GC_Login") == 1; }
    void SetDontShowGameCenterLogin(bool value) { SetOfPlayer("GC_Login", value); }
    bool GetLocalServerSetting() const { return IntOfPlayer("UseLocalServer") == 1; }

    // --- unlocked by a level and not shown yet. This and all that follows is stored on the server.
    int GetLastLevelBeforePopups() const { return IntOnServer("Table_Unlock"); }
    void SaveCurrentLevelForTableUnlock(int level) { SetOnServer("Table_Unlock", level); }
    void SaveLevelUnlocked(const std::string& matchKey, const std::string& worldKey);
    std::string GetLevelUnlockedItemKey() const;
    void RemoveLevelUnlocked();

    bool GetShouldShowLeaderboardsUnlocked() const { return IsDue("Should_Show_Leaderboards_Unlocked"); }
    void SetShouldShowLeaderboardsUnlocked() { SetOnServer("Should_Show_Leaderboards_Unlocked", 1); }
    bool WasPartyUnlockedShown() const { return IntOnServer("partyUnlockedShown") == 1; }
    void SetPartyUnlockedShown() { SetOnServer("partyUnlockedShown", 1); }
    void ClearPartyUnlockedKeyShown() { ClearOnServer("partyUnlockedShown"); }

    // By name; each feature reads and writes its own.
    static int IntOnServer(const std::string& key);
    static bool IsDue(const std::string& key) { return IntOnServer(key) != 0; }
    static void SetOnServer(const std::string& key, const Json& value);
    static void ClearOnServer(const std::string& key);
};

}
