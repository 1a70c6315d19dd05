#pragma once

#include "cardGames/platform/signIn/SignInProvider.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "common/comm/Command.h"
#include "rummy/models/RummyTable.h"

namespace rummy {

// The popups of the rummy table and its lobby, and those that tell of a lost session.
class RummyPopupManager final : public CardGamesPopupManager {
    COMPONENT(RummyPopupManager)

public:
    using Reason = Command::Reason;

    static Ref<RummyPopupManager> Instance() { return PopupManager::Instance().As<RummyPopupManager>(); }

    // --- the match
    void ShowGinSearchingForPlayers();
    struct RoundEnd {
        bool client_win;
        int clientDeadwood;
        int opDeadwood;
        bool isGin;
        bool isUndercut;
        bool releaseQueue;
        Action OnEndRoundAnimationCompleted;
    };
    void ShowGinEndRound(const RoundEnd& round); // not over a lost connection
    void ShowStarsQuitPopup(Mode mode, int64_t totalLoss, Action stay, Action quit);
    void ShowHowToPlayPopup();
    void ShowGameRules(Mode mode);

    // --- players
    void ShowPlayerProfile(Mode mode, bool editable);
    void ShowOpponentProfile(const std::shared_ptr<RummyUser>& user);
    // Not while it would be in the way of a match, unless there is a new deck.
    void ShowCardDeckSelectionPopup(Mode mode, const Deck& newDeck = {}) override;
    bool CanChangeDeck() const;
    void ShowDeleteAccountPopup(Mode mode);
    void ShowReconnectToPlatformsPopup(SignInProvider provider);

    // --- the lobby
    void ShowTableUnlockedOverlay(const std::vector<std::shared_ptr<RummySitAndGoMatch>>& tables,
                                  Closed closed);
    void ShowDailyPopup(Mode mode, Closed closed);
    void ShowRummyRedeemCodeBonusPopup(const Award& award, Mode mode, Closed closed);
    void ShowQuestStageRewardPopup(const Goods& main, const Goods& secondary, Mode mode,
                                   Closed closed) override;
    void ShowRummyGiftCalendar(int planId);
    void ShowRummyAppsPopup();

    // --- lost sessions
    void ShowForceDisconnectedPopup(Reason reason);
    void ShowConnectedOnAnotherDevicePopup();
    void OnLogin(); // leaves only what the player may have opened meanwhile

    // What the player asks for there. The lobby and the match listen.
    Event<> OnLoginAgain;                           // from a table too
    Event<std::string> OnReturnToGame;              // its scene stands, and this is its id
    Event<> OnTableLost;                            // its views stop listening to it
    std::function<bool()> IsSessionEstablished;     // with the game server, once more
    std::function<bool()> IsHandArrangementAllowed; // none: there is no hand

private:
    static bool IsBadTableState(const std::shared_ptr<RummyTable>& table);
    void ShowLostSession(Reason reason, Action wayBack);
    void Reconnect();
    void LeaveForAnotherDevice();
};

}
