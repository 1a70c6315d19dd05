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

    // --- card decks that were awarded and not seen yet
    int GetNumberOfNewDecks() const { return IntOfPlayer("newDecks"); }
    void SetNumberOfNewDecks(int count) { SetOfPlayer("newDecks", count); }
    void ClearNumberOfNewDecks() { Store().Delete(OfPlayer("newDecks")); }

    // --- friends
    std::string LoadSendGiftsJson() const { return TextOfPlayer("User_sent_gifts", "{}"); }
    void SaveSendGiftsJson(const Json& gifts) { SetOfPlayer("User_sent_gifts", gifts.Write()); }

    // --- notifications
    std::string GetPushToken() const { return TextOfPlayer("Push_Token"); }
    void SetPushToken(const std::string& token) { SetOfPlayer("Push_Token", token); }
    DateTime GetLastLocalNotificationTime() const; // a day ago if there was none
    void SetLastLocalNotificationTime(DateTime now);
    int GetLocalPushDailyCount(); // begins anew each day
    void ChangeLocalPushCount(int value) { SetOfPlayer("_localPushDate_Count", value); }

    // --- raw values, which their users interpret
    std::string GetUserDetails() const { return TextOfPlayer("UserDetails"); }
    void SetUserDetails(const std::string& details) { SetOfPlayer("UserDetails", details); }
    bool GetShouldShowGameCenterLogin() const { return IntOfPlayer("GC_Login") == 1; }
    void SetDontShowGameCenterLogin(bool value) { SetOfPlayer("GC_Login", value); }

    // --- unlocked by a level and not shown yet. This and all that follows is stored on the server.
    int GetLastLevelBeforePopups() const { return IntOnServer("Table_Unlock"); }
    void SaveCurrentLevelForTableUnlock(int level) { SetOnServer("Table_Unlock", level); }

    // By name; each feature reads and writes its own.
    static int IntOnServer(const std::string& key);
    static bool IsDue(const std::string& key) { return IntOnServer(key) != 0; }
    static void SetOnServer(const std::string& key, const Json& value);
    static void ClearOnServer(const std::string& key);
};

}
