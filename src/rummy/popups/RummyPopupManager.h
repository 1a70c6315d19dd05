#pragma once

#include "cardGames/popups/CardGamesPopupManager.h"
#include "common/comm/Command.h"

namespace cardGames {
enum class SignInProvider;
}
namespace rummy {

struct MissionPrize;
class RummySitAndGoMatch;
class RummyUser;

// The popups of the rummy table and its lobby, and those that report a lost session.
class RummyPopupManager final : public CardGamesPopupManager {
    COMPONENT(RummyPopupManager)

public:
    using Reason = Command::Reason;

    static Ref<RummyPopupManager> Instance() { return PopupManager::Instance().As<RummyPopupManager>(); }

    // --- the match
    void ShowGinSearchingForPlayers();
    void ShowStarsQuitPopup(Mode mode, int64_t totalLoss, Action stay, Action quit);
    void ShowHowToPlayPopup();
    void ShowGameRules(Mode mode);

    // --- players
    void ShowPlayerProfile(Mode mode, bool editable);
    void ShowOpponentProfile(const std::shared_ptr<RummyUser>& user);
    // It is not shown where it would interrupt a match, unless there is a new deck.
    void ShowCardDeckSelectionPopup(Mode mode, const Deck& newDeck = {}) override;
    bool CanChangeDeck() const;
    void ShowDeleteAccountPopup(Mode mode);
    void ShowReconnectToPlatformsPopup(SignInProvider provider);

    // --- the lobby
    void ShowTableUnlockedOverlay(const std::vector<std::shared_ptr<RummySitAndGoMatch>>& tables,
                                  Closed closed);
    void ShowDailyPopup(Mode mode, Closed closed);
    void ShowRummyRedeemCodeBonusPopup(const Award& award, Mode mode, Closed closed);
    void ShowQuestStageRewardPopup(const Goods& main, const Goods& secondary, Mode mode, Closed closed,
                                   const BalanceHold& won) override;
    // --- missions
    void ShowDailyMissionsPopup(Mode mode); // or a message if they are locked, or if there is none
    void ShowMissionsCollectPopup(const MissionPrize& prize, Closed closed);
    void ShowDailyMissionsCollectPopup(const MissionPrize& prize, Closed closed);

    void ShowRummyGiftCalendar(int planId);
    void ShowRummyAppsPopup();
    void ShowSuccessfulDeposit(int64_t coins);

    // --- for buttons and clips, which pass no arguments
    using CardGamesPopupManager::ShowCashierIMSPopup;
    void ShowCashierIMSPopup() { ShowCashierIMSPopup(AddMode::ShowAndKeep, false, false, OpenType::OTHER); }
    void ShowCashierIMSPopup_Gems()
    {
        ShowCashierIMSPopup(AddMode::ShowAndKeep, true, false, OpenType::OTHER);
    }
    void ShowAvatarSelectionPopup() { ShowMavatarCreationPopup(AddMode::ShowAndRemove); }
    void ShowSocialPopup_ForDefaultBanner() { ShowSocialPopup(AddMode::ShowAndRemove, SocialTab::Invite); }
    void ShowDailyPopupFromCm() { ShowDailyPopup(AddMode::DontShowIfPopupShown, {}); }
    void TestShowForceDisconnectedPopup() { ShowForceDisconnectedPopup(Reason::SocketDisconnected); }

    // --- lost sessions
    void ShowForceDisconnectedPopup(Reason reason);
    void ShowConnectedOnAnotherDevicePopup();
    void OnLogin(); // leaves only what the player may have opened meanwhile

    // The player's choices in those popups. The lobby subscribes to them.
    Event<> OnLoginAgain; // from a table too

private:
    void ShowLostSession(Reason reason, Action wayBack);
    void Reconnect();
    void LeaveForAnotherDevice();

    std::optional<Reason> m_lostSession; // why the last of those popups was shown
};

}
