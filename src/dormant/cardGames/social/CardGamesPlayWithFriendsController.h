/*
 * Declares what the lobby, the popups and the server's answers can ask of a game with private
 * tables. Requests go in through one group of methods, some with a callback for a status, and the
 * server's answers come in through another. The implementation has to connect the two. Since an
 * instance need not exist, callers test Instance() for null first, as PartyTables does.
 */
#pragma once

#include "common/comm/Codec.h"
#include "common/popups/PopupManager.h"

#include <string>

namespace cardGames {

// What a game must provide for private tables among friends. This game has none, so there is no instance.
class CardGamesPlayWithFriendsController
    : public Owner,
      public SingleInstance<CardGamesPlayWithFriendsController, engine::InstancePolicy::FirstStays> {
public:
    // Combines two choices: with or without video, and with or without friends.
    enum class TableMode { Regular, PlayWithFriends, Video, VideoPlayWithFriends };
    struct InviteData {
        std::string userID;
        std::string nickName;
        std::string facebookID;
        // Can be absent, so test it before use.
        std::optional<CompositeParam> userData;
    };
    using StatusCallback = Callback<int>;

    // --- the challenge that such games count for
    virtual void SetAlreadyShownChallengeProgress(int progress) = 0;
    virtual void SetAlreadyShownChallengeIndex(int index) = 0;
    virtual int AlreadyShownChallengeProgress() const = 0;
    virtual int AlreadyShownChallengeIndex() const = 0;
    // Takes the index of a challenge, unlike the getters above, which report what the player has
    // already been shown.
    virtual int GetProgressToChallengeStart(int index) const = 0;
    virtual void OnPWFChallengeCollect(const std::string& missionID) = 0;

    // --- what the player asks for
    virtual void ShowPlayWithFriendsPopup(bool partyMode, PopupManager::AddMode addMode) = 0;
    virtual void PlayWithFriendsTableClicked(int tableId, StatusCallback response, TableMode tableMode) = 0;
    virtual void BuildPlayWithFriendsInitiate(int tableId) = 0;
    virtual void PlayWithFriendsCodeEntered(const std::string& code, StatusCallback response) = 0;
    virtual void BuildPlayWithFriendsInvitationCode(StatusCallback response) = 0;
    // The callback takes a bool, not a status as in the other requests.
    virtual void BackClickedOnSearchingWithFriends(Callback<bool> cancelAnswer) = 0;
    virtual void OnBuyMoreVouchers() = 0;

    // --- what the game server answers
    virtual void PlayWithFriendsAnswerArrived(int pwfStatus, const std::string& invitationCode) = 0;
    virtual void ValidatePlayWithFriendsAnswerBack(int status, int tableID, const InviteData& inviteData) = 0;
    virtual void CancelPlayWithGameAnswer(int status) = 0;

protected:
    // Constructing a derived object registers it as the instance. The constructor is protected
    // because only a game's own class may do so.
    CardGamesPlayWithFriendsController() { ClaimInstance(); }
};

}
