#include "cardGames/popups/CardGamesPopupManager.h"

#include "cardGames/account/BanUserPopup.h"
#include "cardGames/account/DisconnectedPopup.h"
#include "cardGames/account/RummyCensorshipPopupView.h"
#include "cardGames/account/SettingsPopup.h"
#include "cardGames/avatars/editor/AvatarCreationPopup.h"
#include "cardGames/decks/CardDeckSelectionPopup.h"
#include "cardGames/decks/DeckController.h"
#include "cardGames/decks/NewDeckOpeningPopup.h"
#include "cardGames/lobby/VariantRoomPopup.h"
#include "cardGames/marketing/offers/IMSAPOPopup.h"
#include "cardGames/marketing/offers/IMSBonusPopup.h"
#include "cardGames/marketing/offers/IMSInterstitialPopup.h"
#include "cardGames/marketing/offers/IMSMGAPPopup.h"
#include "cardGames/marketing/offers/IMSOpenTablePopup.h"
#include "cardGames/marketing/offers/IMSPOPopup.h"
#include "cardGames/marketing/offers/IMSTemplatePopup.h"
#include "cardGames/marketing/offers/RafflePOPopup.h"
#include "cardGames/match/C4PQuitPopup.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/platform/review/RateUsPopup.h"
#include "cardGames/popups/NewVersionPopup.h"
#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/quests/Quest.h"
#include "cardGames/rewards/ActiveBoostersPopup.h"
#include "cardGames/rewards/GeneralBonusPopup.h"
#include "cardGames/rewards/GoodsReceivedPopup.h"
#include "cardGames/rewards/RedeemCodePopup.h"
#include "cardGames/rewards/ReferRedeemBonusPopup.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "cardGames/services/CardGamesStateController.h"
#include "cardGames/services/MiniGameHost.h"
#include "cardGames/services/WebExternalController.h"
#include "cardGames/social/SocialPopup.h"
#include "cardGames/store/IMSCashierPopup.h"
#include "cardGames/store/IMSOpenCashierPopup.h"
#include "cardGames/store/InsufficientFundsPopup.h"
#include "cardGames/store/ItemPurchaseConfirmationPopup.h"
#include "cardGames/store/PurchaseFailedPopup.h"
#include "common/base/FindDeepChild.h"
#include "common/base/Log.h"
#include "common/content/RemoteAssetManager.h"
#include "common/marketing/IMSController.h"
#include "common/popups/ErrorMessagePopup.h"
#include "common/popups/GameServerGeneralErrorPopup.h"
#include "common/popups/GenericMessagePopup.h"
#include "common/popups/LoadingAssetPopup.h"
#include "common/popups/QuestionPopup.h"
#include "common/popups/QuestionWithGoodsPopup.h"
#include "common/popups/SimplePopups.h"
#include "common/services/AndroidBackButtonListener.h"
#include "common/services/LocalDataController.h"
#include "common/services/VersionData.h"
#include "common/store/Cashier.h"
#include "engine/core/Console.h"
#include "engine/data/Format.h"
#include "engine/scene/Members.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/LabelBase.h"

namespace cardGames {

using engine::content::BundlePointer;
using engine::content::BundleVersion;

REGISTER_COMPONENT(CardGamesPopupManager, m_waiting_indication, m_error_message, m_coins_trails_prefab)

void CardGamesPopupManager::OnFirstFrame()
{
    PopupManager::OnFirstFrame();
    OnPopupShown.Add(this, [](bool shown) {
        if (const auto sounds = CardGamesSoundsController::Instance())
            sounds->PopupSound(shown);
    });
}

namespace {

// Returns a fill function that plays the given sound.
CardGamesPopupManager::Fill Sounding(CardGamesSoundsController::Cue CardGamesSoundsController::*cue)
{
    return [cue](const Ref<SceneObject>&) {
        if (const auto sounds = CardGamesSoundsController::Instance())
            (sounds.Get()->*cue)();
    };
}

}

std::shared_ptr<CommonUser> CardGamesPopupManager::Player()
{
    return ModelManager::Instance()->m_user;
}

// --- questions and messages

void CardGamesPopupManager::ShowQuestionPopup(std::optional<AddMode> mode, const Text& title,
                                              const std::string& question, const std::string& yes,
                                              const std::string& no, Action yesAction, Action noAction)
{
    AddPopupToQueue<QuestionPopup>("QuestionPopup", mode, {}, [=](QuestionPopup& popup) {
        popup.SetTexts(title, question, yes, no);
        popup.yes_action = yesAction;
        popup.no_action = noAction;
    });
}

void CardGamesPopupManager::ShowGenericPopup(std::optional<AddMode> mode, const Text& title,
                                             const std::string& message, const Text& subtitle,
                                             const std::string& regular, Action regularAction,
                                             const std::string& cta, Action ctaAction,
                                             const std::string& quit, Action quitAction)
{
    AddPopupToQueue<GenericMessagePopup>("GenericMessagePopup", mode, {}, [=](GenericMessagePopup& popup) {
        popup.m_regular_action = regularAction;
        popup.m_CTA_action = ctaAction;
        popup.m_quit_action = quitAction;
        popup.SetTexts(title, message, regular, subtitle, cta, quit);
    });
}

// Returns null if there is no such template.
template <class Popup>
Popup* CardGamesPopupManager::MakeOverPopups(std::string_view name, Action yesAction, Action noAction,
                                             int sortingLayer)
{
    HideQuestionOverPopups(); // the previous question could not be closed otherwise
    const auto prefab = PopupPrefab(name);
    if (!prefab)
        return nullptr;
    m_isQuestionPopupOn = true;
    m_questionOverPopupsInstance = Template::Make("popups/parts/OverPopups", Object());
    m_questionOverPopupsInstance->Get<ui::Canvas>()->SetOrder(sortingLayer);
    const Ref<Popup> popup = prefab->Make(m_questionOverPopupsInstance.Get())->template Get<Popup>();
    popup->yes_action = std::move(yesAction);
    popup->no_action = std::move(noAction);
    popup->m_isOverPopups = true;
    // The answers belong to the popup that asks, so the question closes when that popup goes away.
    if (const auto asker = GetOpenPopup())
        OnPopupShown.Add(popup.Get(), [this, asker] {
            if (!asker || (asker != GetOpenPopup() && asker != GetBasePopup()))
                HideQuestionOverPopups();
        });
    if (const auto backKey = AndroidBackButtonListener::Instance())
        backKey->Capture(popup.Get(), [this, popup] {
            // The caller of a question with goods waits for an answer, and yes is the harmless one.
            if constexpr (std::is_same_v<Popup, QuestionWithGoodsPopup>)
                popup->YesButtonClicked();
            if (popup)
                HideQuestionOverPopups();
        });
    return popup.Get();
}

void CardGamesPopupManager::ShowQuestionOverPopups(const Text& title, const std::string& question,
                                                   const std::string& yes, const std::string& no,
                                                   Action yesAction, Action noAction, int sortingLayer)
{
    if (auto* popup = MakeOverPopups<QuestionPopup>("QuestionPopup", std::move(yesAction),
                                                    std::move(noAction), sortingLayer))
        popup->SetTexts(title, question, yes, no);
}

void CardGamesPopupManager::ShowQuestionWithGoodsOverPopups(const Text& title, const std::string& question,
                                                            const std::string& yes, const std::string& no,
                                                            Action yesAction, Action noAction,
                                                            const GoodsPointer& goods, int sortingLayer)
{
    if (auto* popup = MakeOverPopups<QuestionWithGoodsPopup>("QuestionWithGoodsPopup", std::move(yesAction),
                                                             std::move(noAction), sortingLayer))
        popup->SetGoods(goods, title, question, yes, no);
}

void CardGamesPopupManager::HideQuestionOverPopups()
{
    m_isQuestionPopupOn = false;
    engine::Destroy(m_questionOverPopupsInstance);
}

void CardGamesPopupManager::ShowC4P_QuitPopup(Mode mode, int64_t buyIn, int64_t penalty, Action stay,
                                              Action quit)
{
    Show<C4PQuitPopup>(mode, {}, buyIn, penalty, stay, quit);
}

void CardGamesPopupManager::ShowRateQuestionPopup()
{
    const auto bonus = ModelManager::Instance()->FindBonus(BonusTypes::RateUs, 0);
    if (!bonus)
        return Log("You are not entitled to rate us bonus so its not shown");
    Log(std::string("bonus.IsEntitled ") + (bonus->isEntitled ? "True" : "False"));
    if (bonus->isEntitled)
        Show<RateUsPopup>(AddMode::DontShowIfPopupShown);
}

// --- waiting

void CardGamesPopupManager::ShowWaitingIndication(bool show, double autoHideDelay)
{
    m_waiting_indication->SetActive(show);
    if (autoHideDelay > 0)
        HideWaitingIndication(autoHideDelay);
}

bool CardGamesPopupManager::IsWaitingIndicationOn() const
{
    return m_waiting_indication && m_waiting_indication->IsShown();
}

Routine CardGamesPopupManager::HideWaitingIndication(double delay)
{
    co_await Seconds(delay);
    ShowWaitingIndication(false, 0);
}

void CardGamesPopupManager::ShowLoadingAssetPopup(Action cancel, std::optional<AddMode> mode, Action opened,
                                                  std::function<void(LoadingAssetPopup&)> progress)
{
    AddPopupToQueue<LoadingAssetPopup>("LoadingAssetPopup", mode, {}, [=](LoadingAssetPopup& popup) {
        if (opened)
            opened();
        popup.cancel_delegate = cancel;
        popup.showProgress = bool(progress);
        if (progress)
            progress(popup);
    });
}

// --- errors, and states that block play

void CardGamesPopupManager::ShowDisconnectedPopup(Action buttonAction, Closed closed)
{
    Show<DisconnectedPopup>(AddMode::ShowAndRemove, closed, buttonAction);
}

void CardGamesPopupManager::ShowGameServerGeneralErrorPopup(const std::string& errorCode)
{
    AddPopupToQueue(
        "GameServerGeneralErrorPopup", AddMode::ShowAndRemove, {}, false, [=](const Ref<SceneObject>& popup) {
            if (errorCode.empty())
                return;
            const auto text =
                FindDeepChild(popup, GameServerGeneralErrorPopup::messageName)->Get<ui::LabelBase>();
            text->SetText(text->Text() + Format("\n(Error code: {0})", errorCode));
        });
}

void CardGamesPopupManager::OpenSupportPage(int subject, const std::string& message)
{
    WebExternalController::OpenSupportPage(subject, message);
}

void CardGamesPopupManager::ShowMaintenancePopup()
{
    Show<MaintenancePopup>(AddMode::ShowAndRemove);
}

void CardGamesPopupManager::ShowErrorMessagePopup(const std::string& error, const std::string& stack)
{
    m_error_message->SetError_message(error);
    m_error_message->SetStack_error_message(stack);
    m_error_message->Object()->SetActive(true);
}

void CardGamesPopupManager::ShowNewVersionPopup(const VersionData& version, int current, Action noNewVersion)
{
    AddPopupToQueue<NewVersionPopup>("NewVersionPopup", std::nullopt, {}, [=](NewVersionPopup& popup) {
        popup.buildPopup(version, current, noNewVersion);
    });
}

void CardGamesPopupManager::ShowBanUserPopup(Mode mode, CommonUser::AccountStatus status)
{
    Show<BanUserPopup>(mode, {}, status);
}

// --- coins and goods

void CardGamesPopupManager::ShowinsufficientFundsPopup(int64_t missing, Mode mode, Closed closed,
                                                       Action cancelled)
{
    Show<InsufficientFundsPopup>(mode, closed, missing, cancelled);
}

namespace {

int64_t GemsIn(const IMSGoodsList& goods)
{
    int64_t sum = 0;
    for (const auto& gems : goods.m_gems)
        sum += gems.Amount;
    return sum;
}

}

// The popup also gets what flies to the header: new coins, or gems if there are no coins. Without a balance
// from the server the player's balance is unchanged, and no coins fly.
void CardGamesPopupManager::ShowGoodsReceivedPopup(Mode mode, int64_t newBalance, const Goods& goods,
                                                   bool isRecovery, Closed closed, bool setCoins,
                                                   const Text& title)
{
    if (goods->m_mgap && !isRecovery) {
        // The mini game shows what was bought.
        if (IsShownByMiniGame(*goods))
            return;
        LogError("MGAP purchase found but no IMS MGAP popup exists!");
    }
    // The caller may set the balance before the popup gets its turn.
    const bool areNew = newBalance >= 0 && Player()->GetCoins() != newBalance;
    AddPopupToQueue<GoodsReceivedPopup>("GoodsReceivedPopup", mode, closed, [=](GoodsReceivedPopup& popup) {
        if (goods->m_coins.empty())
            return popup.InitGoodsReceived(GemsIn(*goods), goods, isRecovery, title);
        popup.InitGoodsWithCoinsReceived(areNew, goods, isRecovery, title);
        if (areNew && setCoins)
            Player()->SetCoins(newBalance);
    });
}

// Only a purchase of coins raises the marketing event that opens the offer.
bool CardGamesPopupManager::IsShownByMiniGame(const IMSGoodsList& goods) const
{
    const auto marketing = IMSController::Instance();
    return goods.m_mgap && goods.CoinsValue() > 0 && marketing &&
           marketing->FindIZoneByTemplateId(IMSController::IMS_MGAP_TEMPLATE);
}

void CardGamesPopupManager::ShowPurchaseFailedPopup(std::optional<PurchaseFailReason> reason,
                                                    bool thirdAttempt, Closed closed)
{
    Show<PurchaseFailedPopup>(AddMode::ShowAndKeep, closed, reason, thirdAttempt);
}

void CardGamesPopupManager::ShowFreeCoinsPopup(Mode mode, Closed closed)
{
    ShowView<SimplePopup>("FreeCoinsPopup", mode, closed);
}

void CardGamesPopupManager::ShowItemConfirmationPopup(Mode mode, bool autoAccept, Action accept,
                                                      Closed closed)
{
    Show<ItemPurchaseConfirmationPopup>(mode, closed, autoAccept, accept);
}

// --- bonuses

void CardGamesPopupManager::ShowGeneralBonusPopup(BonusTypes type, Mode mode, Closed closed, bool autoClose,
                                                  const Award& award, const Zone& origin, int originAction,
                                                  double openDelay)
{
    Show<GeneralBonusPopup>(
        mode, closed, GeneralBonusPopup::Offer{type, award, autoClose, origin, originAction, openDelay});
}

void CardGamesPopupManager::ShowReferRedeemBonusPopup(BonusTypes type, Mode mode, Closed closed,
                                                      bool hasExitButton, bool isInvitedByLink)
{
    Show<ReferRedeemBonusPopup>(mode, closed, type, hasExitButton, isInvitedByLink);
}

void CardGamesPopupManager::ShowInviteBonusPopup(Closed closed)
{
    ShowReferRedeemBonusPopup(BonusTypes::Invite, AddMode::DontShowIfPopupShown, closed, true, false);
}

void CardGamesPopupManager::ShowRedeemCodePopup(Mode mode, Closed closed)
{
    Show<RedeemCodePopup>(mode, closed);
}

void CardGamesPopupManager::ShowActiveBoostersPopup(Mode mode)
{
    ShowLarge<ActiveBoostersPopup>(mode);
}

void CardGamesPopupManager::ShowActiveBoostersInfoPopup(Mode mode)
{
    ShowView<SimplePopup>("ActiveBoostersInfoPopup", mode);
}

// --- the player, friends, decks of cards

void CardGamesPopupManager::ShowSocialPopup(Mode mode, SocialTab tab)
{
    ShowLarge<SocialPopup>(mode, {}, tab);
}

void CardGamesPopupManager::ShowMavatarCreationPopup(Mode mode, Closed closed)
{
    ShowLarge<AvatarCreationPopup>(mode, closed);
}

void CardGamesPopupManager::ShowSettingsPopup(Mode mode, bool disableSocialNetwork)
{
    Show<SettingsPopup>(mode, {}, disableSocialNetwork);
}

void CardGamesPopupManager::ShowCardDeckSelectionPopup(Mode mode, const Deck& newDeck)
{
    Show<CardDeckSelectionPopup>(mode, {}, newDeck);
}

void CardGamesPopupManager::ShowNewCardDeckClaimPopup(const Deck& deck, Mode mode)
{
    ShowWaitingIndication(true, 0);
    const auto loaded = [this, deck, mode](const BundlePointer& bundle, const std::string&) {
        ShowWaitingIndication(false, 0);
        if (bundle)
            Show<NewDeckOpeningPopup>(mode, {}, deck, bundle);
        else
            ShowCardDeckSelectionPopup(AddMode::ShowAndRemove);
    };
    const auto assets = RemoteAssetManager::Instance();
    assets->LoadAssetBundle(assets->CdnBase(), deck->BundleAddress, BundleVersion("-1"), this, loaded);
    if (const auto decks = DeckController::Instance())
        decks->RequestOwnedDecks();
}

// --- the store and marketing offers

void CardGamesPopupManager::ShowCashierIMSPopup(Mode mode, bool openGemStore, bool openGemStoreFromMiniGame,
                                                OpenType openType)
{
    Show<IMSCashierPopup>(mode, {}, ModelManager::Instance()->m_cashier, openGemStore,
                          openGemStoreFromMiniGame, openType);
}

void CardGamesPopupManager::ShowGemStore()
{
    const auto miniGame = MiniGameHost::Instance();
    const bool isInMiniGame = miniGame && miniGame->IsOpen();
    if (isInMiniGame)
        miniGame->ReopenAfterPopups();
    ShowCashierIMSPopup(AddMode::ShowAndRemove, true, isInMiniGame, OpenType::OTHER);
}

void CardGamesPopupManager::ShowBonusIMSPopup(Mode mode, const Zone& zone, Closed closed)
{
    Show<IMSBonusPopup>(mode, closed, zone);
}

void CardGamesPopupManager::ShowIMSBundlePopup(Mode mode, const Zone& zone, Closed closed)
{
    Show<IMSBundlePopup>(mode, closed, zone);
}

void CardGamesPopupManager::ShowIMSTemplatePopup(Mode mode, const Zone& zone, Closed closed)
{
    Show<IMSTemplatePopup>(mode, closed, zone);
}

void CardGamesPopupManager::ShowRafflePOPopup(Mode mode, const Zone& zone, Closed closed)
{
    AddPopupToQueue<RafflePOPopup>("RafflePOPopup", mode, closed, [zone](RafflePOPopup& popup) {
        popup.Init(zone);
        popup.OnPrizeAwarded.Add(&popup, [&popup](int64_t amount) {
            OverlaysManager::Instance()->FlyStandardCoinsComet(popup.CometTriggerStartPoint(), amount);
        });
    });
}

void CardGamesPopupManager::ShowIMSMGAPPopup(const Zone& zone, Closed closed)
{
    Show<IMSMGAPPopup>(AddMode::ShowAndRemove, closed, zone);
}

void CardGamesPopupManager::ShowIMSOpenTablePopup(Mode mode, const Zone& zone, Closed closed)
{
    Show<IMSOpenTablePopup>(mode, closed, zone);
}

Ref<PopupBase> CardGamesPopupManager::ShowIMSOpenTableInVariantRoom(const Zone& zone)
{
    const auto placeholder = FindDeepChild(Object(), "OT_Placeholder");
    if (!placeholder)
        return nullptr;
    const auto popup = PopupPrefab("IMSOpenTablePopup")->Make<IMSOpenTablePopup>(placeholder);
    popup->Init(zone, OpenType::OTHER, true);
    return popup;
}

void CardGamesPopupManager::ShowIMSChallengePopup(Mode mode, const Zone& zone, Closed closed)
{
    const auto mission = ModelManager::Instance()->GetMission(MissionTypes::Standard);
    if (mission && mission->GetActiveChallenge())
        Show("IMSChallengesPopup", mode, closed, zone);
}

void CardGamesPopupManager::ShowIMSOpenCashierPopup(Mode mode, const Zone& zone, Closed closed)
{
    Show<IMSOpenCashierPopup>(mode, closed, zone);
}

void CardGamesPopupManager::ShowIMSAPOPopup(Mode mode, const Zone& zone, Closed closed)
{
    Show<IMSAPOPopup>(mode, closed, zone);
}

void CardGamesPopupManager::ShowIMSPOPopup(Mode mode, const Zone& zone, Closed closed, OpenType openType)
{
    Show<IMSPOPopup>(mode, closed, zone, openType);
}

void CardGamesPopupManager::ShowImsInterstitialPopup(Mode mode, const Zone& zone, Closed closed)
{
    Show<IMSInterstitialPopup>(mode, closed, zone);
}

void CardGamesPopupManager::ShowIMSBestPrizeContestPopup(Mode mode, const Zone& zone, Closed closed)
{
    Show("IMSBestPrizeContestPopup", mode, closed, zone, Player());
}

void CardGamesPopupManager::ShowIMSLeaderBoardContestPopup(Mode mode, const Zone& zone, Closed closed)
{
    Show("IMSContestLeaderBoardPopup", mode, closed, zone, Player());
}

void CardGamesPopupManager::ShowVariantRoom(Mode mode, Closed closed)
{
    if (const auto marketing = IMSController::Instance(); marketing && marketing->HasBannerByLocation("M1"))
        Show<VariantRoomPopup>(mode, closed);
    else
        ShowAutoMessagePopup("Come back later! New games will be available shortly.", 4,
                             AddMode::ShowAndRemove);
}

// --- quests and events

void CardGamesPopupManager::ShowQuestIMSPopup(Mode mode, const Zone& zone, const Quest& quest)
{
    Show("QuestPopup", mode, {}, zone, Player(), quest);
}

void CardGamesPopupManager::ShowQuestOpenTableIMSPopup(Mode mode, const Zone& zone, const Quest& quest,
                                                       Closed closed)
{
    Show("IMSQuestOpenTablePopup", mode, closed, zone, Player(), quest);
}

void CardGamesPopupManager::ShowQuestStageRewardPopup(const Goods& main, const Goods& secondary, Mode mode,
                                                      Closed closed)
{
    Show("QuestStageRewardPopup", mode, closed, main, secondary);
}

void CardGamesPopupManager::ShowQuestRewardPopup(Mode mode, Closed closed, bool isBoost)
{
    const bool hasOwn = isBoost && HasPopup("QuestBoostCompletedPopup");
    ShowLarge(hasOwn ? "QuestBoostCompletedPopup" : "QuestRewardPopup", mode, closed);
}

void CardGamesPopupManager::ShowQuestSummaryRewardPopup(Mode mode, const Goods& goods, Closed closed)
{
    if (HasPopup("QuestBoostRewardSummaryPopup"))
        Show("QuestBoostRewardSummaryPopup", mode, closed, goods);
    else
        ShowQuestRewardPopup(mode, closed, false);
}

void CardGamesPopupManager::ShowQuestInfoPopup(bool isBoost, Closed closed)
{
    ShowLarge(isBoost ? "QuestBoostInfoPopup" : "QuestInfoPopup", AddMode::ShowAndKeep, closed);
}

void CardGamesPopupManager::ShowQuestUnlockedPopup(Mode mode, Closed closed)
{
    ShowView<PopupBase>("QuestUnlockedPopup", mode, closed);
}

void CardGamesPopupManager::ShowTopicalPopup(Mode mode)
{
    ShowLarge("TopicalPopup", mode);
}

void CardGamesPopupManager::ShowTopicalInfoPopup(Mode mode, Closed closed, const Picture& page1,
                                                 const Picture& page2)
{
    if (page1 && page2)
        Show("TopicalInfoPopup", mode, closed, page1, page2);
    else
        Show("TopicalInfoPopup", mode, closed);
}

// --- contests and missions

void CardGamesPopupManager::ShowContestsPopup(Mode mode, Closed closed, bool openInfoPage)
{
    ShowLarge("ContestsPopup", mode, closed, openInfoPage);
}

void CardGamesPopupManager::ShowContestsWinPopup()
{
    ShowLarge("ContestWinPopup", AddMode::DontShowIfPopupShown);
}

void CardGamesPopupManager::ShowContestsUnlockPopup()
{
    ShowLarge("ContestsUnlockPopup", AddMode::ShowAndRemove);
}

void CardGamesPopupManager::ShowDailyMissionsPopup(Mode mode)
{
    const int level = LocalDataController::Instance()->GetSettingAsInt("MinDailyMissionsLevel", 6);
    if (Player()->GetLevel() < level)
        ShowMessagePopup(
            Format("CONTENT LOCKED\nThis feature will unlock as soon as you reach Level {0}!", level),
            AddMode::ShowAndRemove);
    else if (!ModelManager::Instance()->DailyMissionExist())
        ShowMessagePopup("Stay tuned!\nNew missions coming soon!", AddMode::ShowAndRemove);
    else
        ShowLarge("DailyMissionPopup", mode);
}

void CardGamesPopupManager::ShowMissionsCollectPopup(MissionTypes type, int missionId, int challengeOrder,
                                                     int numChallenges, const Goods& goods, Closed closed)
{
    Show("AdHocMissionClaimPopup", AddMode::DontShowIfPopupShown, closed, missionId, challengeOrder,
         numChallenges, goods, type);
}

void CardGamesPopupManager::ShowDailyMissionsCollectPopup(MissionTypes type, int missionId,
                                                          int challengeOrder, int numChallenges,
                                                          const Goods& goods, Closed closed)
{
    Show("AdHocMissionClaimPopup", AddMode::ShowAndKeep, closed, missionId, challengeOrder, numChallenges,
         goods, type);
}

// --- albums

void CardGamesPopupManager::ShowCollectiblesUnlockedPopup(Mode mode, Closed closed)
{
    AddPopupToQueue("CollectiblesUnlockedPopup", mode, closed, true,
                    Sounding(&CardGamesSoundsController::UnlockCollectibles));
}

void CardGamesPopupManager::ShowCollectiblesLobbyFTUE()
{
    OverlaysManager::Instance()->Introduce(OverlaysManager::Introduction::Album);
    CardGamesStateController::Instance()->ClearShouldShowCollectiblesUnlocked();
}

void CardGamesPopupManager::ShowAlbumsArchivePopup(Mode mode)
{
    ShowLarge("AlbumsArchivePopup", mode);
}

void CardGamesPopupManager::ShowAlbumsTimesUpPopup(Mode mode)
{
    ShowMessagePopup("Thank you for taking part in the album.\nStay tuned for a NEW album COMING SOON!", mode,
                     true, {}, "Can't wait!");
}

void CardGamesPopupManager::ShowAlbumsComingSoonPopup(Mode mode, bool showArchiveButton)
{
    if (!showArchiveButton)
        return ShowMessagePopup("Stay tuned - the new album is COMING SOON!", mode, true, {}, "ok");
    ShowQuestionPopup(mode, "Time's Up",
                      "Thank you for taking part in the album.\nStay tuned for a NEW album\nCOMING SOON!",
                      "ok", "archive", {}, {this, &CardGamesPopupManager::ShowAlbumsArchive});
}

// --- the piggy bank and forbidden words

void CardGamesPopupManager::ShowPiggyUnlockedPopup(Mode mode, Closed closed)
{
    AddPopupToQueue("PiggyUnlockedPopup", mode, closed, true,
                    Sounding(&CardGamesSoundsController::TableUnlocked));
}

void CardGamesPopupManager::ShowPiggyOfferPopup(Closed closed)
{
    ShowLarge("PiggyOfferPopup", AddMode::ShowAndRemove, closed);
}

void CardGamesPopupManager::ShowPiggyInfoPopup()
{
    ShowLarge("PiggyInfoPopup", AddMode::ShowAndKeep);
}

void CardGamesPopupManager::ShowCensorshipPopup(Mode mode, Closed closed)
{
    ShowLarge<RummyCensorshipPopupView>(mode, closed);
}

// --- for testers

void CardGamesPopupManager::ShowQA_AdminPanel()
{
    Show("QAAdminPanelPopup", AddMode::ShowAndRemove);
}

void CardGamesPopupManager::ShowFakeGoogleConnect(std::function<void(const std::string&)> chosen)
{
    Show("FakeGoogleConnectPopup", AddMode::ShowAndRemove, {}, chosen);
}

void CardGamesPopupManager::ShowCheatPopup()
{
    Show("CheatMenuPopup", {});
}

// --- the header of the lobby

void CardGamesPopupManager::SetCoinBox(const Ref<SceneObject>& coinBox)
{
    if (!coinBox)
        return;
    std::erase(m_coinBoxes, nullptr);
    std::erase(m_coinBoxes, coinBox);
    m_coinBoxes.push_back(coinBox);
    m_lobby_flight_target = nullptr;
    const auto text = FindDeepChild(coinBox, "CoinsText");
    if (!text)
        return engine::console::Warn(
            "lobby coins box not found but is expected to be here. null exceptions may "
            "occure.");
    m_lobby_coins_balance = text->Get<BalanceCoinTextbox>();
    m_lobby_coins_animator = coinBox->Get<motion::Animator>();
    m_lobby_flight_target = FindDeepChild(coinBox, "CoinsIconDummy");
}

void CardGamesPopupManager::RevertCoinBox(const Ref<SceneObject>& coinBox)
{
    std::erase_if(m_coinBoxes, [&](const auto& box) { return !box || box == coinBox; });
    if (!m_coinBoxes.empty())
        SetCoinBox(Ref(m_coinBoxes.back()));
}

namespace {

void SetOnTop(const Ref<SceneObject>& part, bool onTop, const char* name)
{
    const auto canvas = part ? part->Get<ui::Canvas>() : nullptr;
    if (!canvas)
        return LogWarning(Format("no lobby {0} canvas found, it might be an error", name));
    canvas->SetOverrides(onTop);
    if (const auto group = part->Get<ui::CanvasGroup>())
        group->SetIgnoresParents(onTop);
}

}

void CardGamesPopupManager::SetCoinBoxOnTop(bool onTop)
{
    SetOnTop(m_coinBoxes.empty() ? nullptr : m_coinBoxes.back(), onTop, "coins box");
}

void CardGamesPopupManager::SetGemOnTop(bool onTop)
{
    SetOnTop(Lobby_Gems, onTop, "Gems box");
    if (const auto button = Lobby_Gems ? Lobby_Gems->Get<ui::Button>() : nullptr)
        button->SetInteractable(!onTop);
}

void CardGamesPopupManager::SetAvatarContainerOnTop(bool onTop)
{
    SetOnTop(LobbyAvatarContainer, onTop, "AvatarContainer");
}

Vector3 CardGamesPopupManager::GetGemBoxPosition() const
{
    if (Lobby_Gems)
        return Lobby_Gems->Position();
    LogWarning("no lobby Gems box canvas found, it might be an error");
    return {};
}

}
