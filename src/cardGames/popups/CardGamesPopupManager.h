#pragma once

#include "common/models/CommonUser.h"
#include "common/popups/PopupManager.h"

namespace common {
enum class BonusTypes : int32_t;
enum class PurchaseFailReason : int32_t;
struct BonusAwarded;
struct CardDeckModel;
struct VersionData;
class ErrorMessagePopup;
class IMSInteractionZone;
class LoadingAssetPopup;
}
namespace cardGames {

struct Quest;

// The popups that all card games share. Most operations open one popup, and are defined in the folder of its
// subject; docs/popups.md explains how to add one.
class CardGamesPopupManager : public PopupManager {
    COMPONENT(CardGamesPopupManager)

public:
    using Text = std::optional<std::string>;
    using Mode = std::optional<AddMode>;
    using Closed = PopupClosedDelegate;
    using Goods = GoodsPointer;
    using Award = std::shared_ptr<BonusAwarded>;
    using Deck = std::shared_ptr<CardDeckModel>;
    using Zone = std::shared_ptr<IMSInteractionZone>;
    using Quest = std::shared_ptr<cardGames::Quest>;

    static Ref<CardGamesPopupManager> Instance()
    {
        return PopupManager::Instance().As<CardGamesPopupManager>();
    }

    // --- questions and messages
    void ShowQuestionPopup(Mode mode, const Text& title, const std::string& question, const std::string& yes,
                           const std::string& no, Action yesAction, Action noAction) override;
    void ShowGenericPopup(Mode mode, const Text& title, const std::string& message, const Text& subtitle,
                          const std::string& regular, Action regularAction, const std::string& cta,
                          Action ctaAction, const std::string& quit, Action quitAction) override;
    void ShowQuestionOverPopups(const Text& title, const std::string& question, const std::string& yes,
                                const std::string& no, Action yesAction, Action noAction,
                                int sortingLayer) override;
    void ShowQuestionWithGoodsOverPopups(const Text& title, const std::string& question,
                                         const std::string& yes, const std::string& no, Action yesAction,
                                         Action noAction, const Goods& goods, int sortingLayer) override;
    void HideQuestionOverPopups() override;
    bool IsQuestionPopupOn() const { return m_isQuestionPopupOn; }
    void ShowC4P_QuitPopup(Mode mode, int64_t buyIn, int64_t penalty, Action stay, Action quit);
    void ShowRateQuestionPopup(); // for a player who is rewarded for rating

    // --- waiting
    // Hides on its own after `autoHideDelay` seconds, if that is given.
    void ShowWaitingIndication(bool show, double autoHideDelay) override;
    bool IsWaitingIndicationOn() const;
    // With a progress callback it shows a bar, and the callback gets the popup.
    void ShowLoadingAssetPopup(Action cancel, Mode mode, Action opened = {},
                               std::function<void(LoadingAssetPopup&)> progress = {});

    // --- errors, and states that block play
    void ShowDisconnectedPopup(Action buttonAction, Closed closed);
    void OpenSupportPage(int subject, const std::string& message) override;
    void ShowMaintenancePopup();
    void ShowErrorMessagePopup(const std::string& error, const std::string& stack);
    void ShowGameServerGeneralErrorPopup(const std::string& errorCode);
    void ShowNewVersionPopup(const VersionData& version, int current, Action noNewVersion);
    void ShowBanUserPopup(Mode mode, CommonUser::AccountStatus status);

    // --- coins and goods
    void ShowinsufficientFundsPopup(int64_t missing, Mode mode, Closed closed, Action cancelled);
    void ShowGoodsReceivedPopup(Mode mode, BalanceHold credited, const Goods& goods, bool isRecovery = false,
                                Closed closed = {}, const Text& title = {}) override;
    // Returns whether a mini game's offer shows these purchased goods instead of the usual popup.
    bool IsShownByMiniGame(const IMSGoodsList& goods) const;
    void ShowPurchaseFailedPopup(std::optional<PurchaseFailReason> reason, bool thirdAttempt, Closed closed);
    void ShowFreeCoinsPopup(Mode mode, Closed closed);
    void ShowItemConfirmationPopup(Mode mode, bool autoAccept, Action accept, Closed closed);

    // --- bonuses
    void ShowGeneralBonusPopup(BonusTypes type, Mode mode, Closed closed, bool autoClose, const Award& award,
                               const Zone& origin, int originAction, double openDelay);
    void ShowReferRedeemBonusPopup(BonusTypes type, Mode mode, Closed closed, bool hasExitButton,
                                   bool isInvitedByLink, BalanceHold credited = {});
    void ShowInviteBonusPopup(Closed closed);
    void ShowRedeemCodePopup(Mode mode, Closed closed);
    void ShowActiveBoostersPopup(Mode mode);
    void ShowActiveBoostersInfoPopup(Mode mode);

    // --- the player, friends, decks of cards
    enum class SocialTab { Invite, Send, App_requests };
    void ShowSocialPopup(Mode mode, SocialTab tab);
    void ShowMavatarCreationPopup(Mode mode, Closed closed = {});
    void ShowSettingsPopup(Mode mode, bool disableSocialNetwork);
    virtual void ShowCardDeckSelectionPopup(Mode mode, const Deck& newDeck = {});
    void ShowNewCardDeckClaimPopup(const Deck& deck, Mode mode);

    // --- the store and marketing offers
    void ShowCashierIMSPopup(Mode mode, bool openGemStore, bool openGemStoreFromMiniGame,
                             OpenType openType) override;
    void ShowGemStore(); // the mini game comes back afterwards
    void ShowBonusIMSPopup(Mode mode, const Zone& zone, Closed closed);
    void ShowIMSBundlePopup(Mode mode, const Zone& zone, Closed closed);
    void ShowIMSTemplatePopup(Mode mode, const Zone& zone, Closed closed);
    void ShowRafflePOPopup(Mode mode, const Zone& zone, Closed closed);
    void ShowIMSMGAPPopup(const Zone& zone, Closed closed);
    void ShowIMSOpenTablePopup(Mode mode, const Zone& zone, Closed closed);
    // Opens inside the variant room, not in the queue. Returns null if the room is not open.
    Ref<PopupBase> ShowIMSOpenTableInVariantRoom(const Zone& zone);
    void ShowIMSOpenCashierPopup(Mode mode, const Zone& zone, Closed closed);
    void ShowIMSAPOPopup(Mode mode, const Zone& zone, Closed closed);
    void ShowIMSPOPopup(Mode mode, const Zone& zone, Closed closed, OpenType openType);
    void ShowImsInterstitialPopup(Mode mode, const Zone& zone, Closed closed);
    void ShowVariantRoom(Mode mode, Closed closed);

    // --- quests and events
    void ShowQuestIMSPopup(Mode mode, const Zone& zone, const Quest& quest);
    void ShowQuestOpenTableIMSPopup(Mode mode, const Zone& zone, const Quest& quest, Closed closed);
    virtual void ShowQuestStageRewardPopup(const Goods& main, const Goods& secondary, Mode mode,
                                           Closed closed, const BalanceHold& won);
    void ShowQuestRewardPopup(Mode mode, Closed closed, const Quest& quest);
    void ShowQuestSummaryRewardPopup(Mode mode, const Goods& goods, Closed closed);
    void ShowQuestInfoPopup(bool isBoost, Closed closed);
    void ShowQuestUnlockedPopup(Mode mode, Closed closed);
    void ShowTopicalPopup(Mode mode);
    // Unless both images are given, it keeps its default ones.
    void ShowTopicalInfoPopup(Mode mode, Closed closed, const SpritePointer& page1,
                              const SpritePointer& page2);

    // --- albums; AlbumPopupLoader opens the album itself
    void ShowCollectiblesUnlockedPopup(Mode mode, Closed closed);
    void ShowCollectiblesLobbyFTUE();
    void ShowAlbumsArchivePopup(Mode mode);
    void ShowAlbumsArchive() { ShowAlbumsArchivePopup(AddMode::ShowAndRemove); }
    void ShowAlbumsTimesUpPopup(Mode mode);
    void ShowAlbumsComingSoonPopup(Mode mode, bool showArchiveButton);

    // --- forbidden words
    void ShowCensorshipPopup(Mode mode, Closed closed);

    // --- for testers
    void ShowQA_AdminPanel();
    void ShowFakeGoogleConnect(std::function<void(const std::string& account)> chosen);

    // --- parts of the lobby that are raised above the dim layer while rewards fly to them
    // The part needs a canvas of its own. While it is on top, its buttons can't be pressed.
    static void SetOnTop(const Ref<SceneObject>& part, bool onTop, const char* name = "");
    void SetCoinBoxOnTop(bool onTop);
    void SetGemOnTop(bool onTop);
    void SetAvatarContainerOnTop(bool onTop);
    Ref<SceneObject> LobbyAvatarContainer;

protected:
    void OnFirstFrame() override;

private:
    template <class Popup>
    Popup* MakeOverPopups(std::string_view name, Action yesAction, Action noAction, int sortingLayer);
    Routine HideWaitingIndication(double delay);
    static std::shared_ptr<CommonUser> Player();

    Ref<SceneObject> m_waiting_indication;
    Routine m_waitingLimit;
    Ref<ErrorMessagePopup> m_error_message;
    Ref<SceneObject> m_questionOverPopupsInstance;
    bool m_isQuestionPopupOn = false;
};

}
