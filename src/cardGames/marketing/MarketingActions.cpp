// What a click on a marketing zone does.
#include "cardGames/account/SettingsPopup.h"
#include "cardGames/avatars/editor/AvatarCreationPopup.h"
#include "cardGames/lobby/VariantRoomPopup.h"
#include "cardGames/marketing/CardGamesIMSController.h"

#include "cardGames/endGame/EndGameController.h"
#include "cardGames/lobby/Openers.h"
#include "cardGames/marketing/offers/IMSOpenTablePopup.h"
#include "cardGames/marketing/offers/IMSPopup.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/platform/ads/AppLovinAdController.h"
#include "cardGames/platform/review/RateUsPopup.h"
#include "cardGames/platform/version/VersionController.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/rewards/Balances.h"
#include "cardGames/rewards/BonusController.h"
#include "cardGames/rewards/GeneralBonusPopup.h"
#include "cardGames/services/WebExternalController.h"
#include "cardGames/social/SocialController.h"
#include "cardGames/social/SocialPopup.h"
#include "cardGames/store/CashierController.h"
#include "common/marketing/MESBase.h"
#include "common/platform/notifications/OneSignalNotificator.h"
#include "common/services/LocalDataController.h"
#include "common/services/LoggerController.h"
#include "engine/net/Address.h"

namespace cardGames {

namespace {

using AddMode = PopupManager::AddMode;

constexpr AddMode baseMode = AddMode::ShowAndRemove;
// A bonus claimed at this location is followed by the mini-game popup once the award popup has
// closed; see ClaimBonus.
constexpr std::string_view miniGameIntroLocation = "EB1";

// Used by OpenChildPopup, where these four places override the zone's own choice of how its child
// is added.
bool IsOnBingoScreen(const std::string& location)
{
    return location == "B1" || location == "B2" || location == "B3" || location == "B4";
}

void ShowVideo(Bonus::BonusTypes bonus, const IMSController::ZonePointer& zone)
{
    // A claim is named after its place, for example "IMS - Location:B1", and the other video
    // actions after the number of their id. This keeps ACTION_SHOW_REWARDED_VIDEO and
    // ACTION_CLAIM_REWARDED_VIDEO apart, although both ask for the same bonus type.
    const std::string source = zone->action.id == MESBase::ACTION_CLAIM_REWARDED_VIDEO
                                   ? "IMS - Location:" + zone->location
                                   : Format("IMS:{0}", int(zone->action.id));
    AppLovinAdController::Instance()->ShowRewardVideo(source, bonus, {}, {}, zone, AddMode::ShowAndKeep);
}

// Hands the click to the feature that registered for the action in Openers::Actions; if there is
// none, this is only logged. The action is a parameter of its own because it can differ from the
// zone's: ClaimBonus opens the mini-game from a zone whose action is a claim.
void CallOpener(marketing::Action action, const IMSController::ZonePointer& zone, int index)
{
    if (!Openers::Actions.Call(action, zone, index))
        LogWarning(Format("Nothing is registered for marketing action {0}", int(action)), Module::IMS);
}

}

// Runs the action first and reports the click afterwards. Clicks on popups are reported in any
// case, those on banners only while the setting BannersImpressionTracking is on. A click that is
// dropped for a pending rematch is not reported either.
void CardGamesIMSController::ExecuteAction(const ZonePointer& iZone, int actionParamIndex)
{
    // A pending rematch holds back only the opening of child popups; the other actions go through.
    // Without an EndGameController nothing is held back.
    const auto endGame = EndGameController::Instance();
    if (iZone->action.id == MESBase::ACTION_OPEN_POPUP && endGame && endGame->IsRematchPending())
        return;
    const ZonePointer zone = iZone; // The action may destroy the view that holds the argument.
    RunAction(zone, actionParamIndex);
    if (!zone->isBanner ||
        LocalDataController::Instance()->GetSettingAsBool("BannersImpressionTracking", false))
        FireClickTracking(*zone, actionParamIndex);
}

// Maps the action's id to its handler, and leaves ids without a case of their own to the openers
// that features have registered. The index picks one entry of the zone's action values or content;
// handlers that have nothing to choose from ignore it.
void CardGamesIMSController::RunAction(const ZonePointer& iZone, int index)
{
    const auto popups = CardGamesPopupManager::Instance();
    switch (iZone->action.id) {
    case MESBase::ACTION_OPEN_CASHIER:
        return popups->ShowCashierIMSPopup(baseMode, false, false, OpenType::ACTION);
    case ACTION_OPEN_GEM_STORE:
        return popups->ShowGemStore();
    case MESBase::ACTION_DIRECT_BUY:
        return ExecuteDirectBuyAction(iZone, index, true);
    case ACTION_BUY_ITEM:
        return ExecuteBuyItemAction(*iZone);
    case ACTION_EXCHANGE_ITEM:
        return Exchange(iZone, index);
    case MESBase::ACTION_CLAIM_BONUS:
    case MESBase::ACTION_CLAIM_DYNAMIC_BONUS:
        return ClaimBonus(*iZone, index);
    case MESBase::ACTION_OPEN_DAILYBONUS:
        return ShowDailyBonus(baseMode);
    case MESBase::ACTION_OPEN_REDEEM_BONUS:
        return ShowRedeemBonus();

    case MESBase::ACTION_SHOW_REWARDED_VIDEO:
    // Both ids lead to the same bonus, and ShowVideo tells them apart by the source that it passes
    // on.
    case MESBase::ACTION_CLAIM_REWARDED_VIDEO:
        return ShowVideo(Bonus::BonusTypes::RewardedVideoBonus, iZone);
    case MESBase::ACTION_SHOW_DAILY_REWARDED_VIDEO:
        return ShowVideo(Bonus::BonusTypes::RewardedSlotVideoBonus, iZone);
    case MESBase::ACTION_SHOW_HOURLY_REWARDED_VIDEO:
        return ShowVideo(Bonus::BonusTypes::RewardedHourlyVideoBonus, iZone);
    case MESBase::ACTION_SHOW_LEVELUP_REWARDED_VIDEO:
        return ShowVideo(Bonus::BonusTypes::RewardedVideoLevelUp, iZone);
    case MESBase::ACTION_SHOW_LOSEINROW_REWARDED_VIDEO:
        return ShowVideo(Bonus::BonusTypes::RewardedVideoLoseInARow, iZone);

    case MESBase::ACTION_OPEN_POPUP:
        return OpenChildPopup(*iZone);
    case MESBase::ACTION_CLOSE_CONTINUE:
        return popups->HidePopup();
    case MESBase::ACTION_OPEN_EXTERNAL_URL:
        return OpenExternalLink(*iZone);
    case MESBase::ACTION_OPEN_APP_STORE:
        // Only the value "N" keeps the popup open; an empty or different type lets it close before
        // the store opens.
        if (iZone->closeBtnType != "N")
            popups->HidePopup();
        return VersionController::OpenAppStore();

    case MESBase::ACTION_OPEN_TABLE:
        return OpenTable(*iZone, index);
    case MESBase::ACTION_GOTO_ROOM:
        // 0 names no particular room, as rooms count from 1. GoToPromoRoom passes the same value
        // when it finds no promotional room.
        return GoToRoom(0);
    case MESBase::ACTION_GOTO_PROMO_ROOM:
        return GoToPromoRoom(*iZone, index);
    case MESBase::ACTION_OPEN_VARIANT_ROOM:
        return VariantRoomPopup::Open(baseMode);
    case MESBase::ACTION_VARIANT_TAB:
        // Without a child nothing opens, and FirstChildOf has logged the reason.
        if (const ZonePointer child = FirstChildOf(*iZone))
            IMSOpenTablePopup::OpenInVariantRoom(child);
        return;

    case MESBase::ACTION_OPEN_NATIVE_INVITE_FRIENDS:
        return SocialController::Instance()->ShowNativeInviteWithDefaults();
    case MESBase::ACTION_OPEN_FB_INVITE_FRIENDS:
    case MESBase::ACTION_OPEN_INVITE:
        return ShowSocialPopup(baseMode, SocialTab::Invite);
    case MESBase::ACTION_OPEN_SEND_GIFT:
        return ShowSocialPopup(baseMode, SocialTab::Send);
    case MESBase::ACTION_FB_CONNECT:
        // The routine goes on by itself after this call, so the login doesn't hold up the handling
        // of the click.
        DelayedFBConnect();
        return;
    case MESBase::ACTION_SHOW_PROFILE:
        return ShowProfile(baseMode);
    case MESBase::ACTION_SHOW_AVATAR:
        return popups->Show<AvatarCreationPopup>(baseMode);
    case MESBase::ACTION_SHOW_DECKS_INVENTORY_POPUP:
        return popups->ShowCardDeckSelectionPopup(baseMode);
    case MESBase::ACTION_SHOW_SETTING:
        return popups->Show<SettingsPopup>(baseMode);
    case ACTION_OPEN_NOTIFICATIONS_SETTINGS:
        return OneSignalNotificator::Instance()->PromptForPermission();
    case MESBase::ACTION_SHOW_IDFA_AUTHORIZATION:
        return; // This platform has no such permission.
    case MESBase::ACTION_OPEN_RATEUS:
        popups->HidePopup(); // The question waits for the open popups.
        return RateUsPopup::AskIfEntitled();

    case MESBase::ACTION_SHOW_TROPHY:
        return LogError("Trophy room deprecated");
    case MESBase::ACTION_OPEN_ARENA:
        return Log("TRIED doing open arena - but no more arenas");

    // These screens wait for the open popups, so the clicked offer makes room for them.
    case ACTION_OPEN_PICKER:
    case ACTION_OPEN_BINGO:
    case MESBase::ACTION_MINIGAME_SHOW_POPUP:
    case MESBase::ACTION_MINIGAME_SHOW_INFO:
    case MESBase::ACTION_OPEN_MONOPOLY_POPUP:
    case MESBase::ACTION_OPEN_GIFTCALENDAR:
        popups->HidePopup();
        [[fallthrough]];
    // The cases above arrive here with the clicked popup already told to hide. For other unlisted
    // ids the open popups are left as they are.
    default:
        CallOpener(iZone->action.id, iZone, index);
    }
}

// Returns null, after logging, if the zone has no value at the index, so callers have to test the
// result. The cast turns a negative index into a huge number, which lets one comparison guard both
// ends: with two values, 0 and 1 pass, while -1 and 2 are refused.
std::shared_ptr<IMSActionValue> CardGamesIMSController::ActionValueAt(const IMSInteractionZone& iZone,
                                                                      int index)
{
    if (size_t(index) < iZone.action.values.size())
        return iZone.action.values[size_t(index)];
    LogError(Format("Marketing zone {0} has no action value {1}", iZone.id, index), Module::IMS);
    return nullptr;
}

// --- opening

IMSController::ZonePointer CardGamesIMSController::FirstChildOf(const IMSInteractionZone& iZone) const
{
    // An empty list of children and an id that finds no zone end alike: in a log entry and a null
    // result.
    const ZonePointer child = iZone.childIds.empty() ? nullptr : FindIZoneById(iZone.childIds.front());
    if (!child)
        LogError("Marketing zone " + iZone.id + " has no child to open", Module::IMS);
    return child;
}

void CardGamesIMSController::OpenChildPopup(const IMSInteractionZone& iZone)
{
    const ZonePointer child = FirstChildOf(iZone);
    if (!child)
        return;
    // The child remembers the zone that led to it, and ExecuteDirectBuyAction sends this along
    // with a purchase as imsOriginMetaData. It must be set before the popup is shown. If several
    // zones open the same child, the latest one replaces the earlier metadata.
    child->originMetadata = iZone.metadata;
    // The place is tested first, so addModeRemove has no say on the bingo screens. Elsewhere it
    // chooses between removing and keeping the popup that was clicked.
    const AddMode mode = IsOnBingoScreen(iZone.location) ? AddMode::ShowAndKeepVisible
                         : iZone.addModeRemove           ? AddMode::ShowAndRemove
                                                         : AddMode::ShowAndKeep;
    ShowPopup(child, mode, OpenType::ACTION);
}

// The address is stored in escaped form and has to be unescaped before it is opened. The popup is
// hidden even if the zone has no address, so the click still closes the offer.
void CardGamesIMSController::OpenExternalLink(const IMSInteractionZone& iZone)
{
    if (const auto value = ActionValueAt(iZone, 0))
        WebExternalController::OpenUrl(engine::net::Unescape(value->value));
    PopupManager::Instance()->HidePopup();
}

void CardGamesIMSController::OpenTable(IMSInteractionZone& iZone, int index)
{
    // The index counts entries of the content here, not action values. As in ActionValueAt, the
    // cast makes a negative index fail the same test.
    if (size_t(index) >= iZone.dynamicContent.content.size())
        return LogError(Format("Marketing zone {0} has no table {1}", iZone.id, index), Module::IMS);
    HandleOpenTable(iZone.dynamicContent.content[size_t(index)]);
    // Changes the zone itself, which is why this method takes it by a reference that isn't const.
    // An index without a table returns earlier and leaves the link in place.
    iZone.questTableGraphickLink.clear();
}

void CardGamesIMSController::GoToPromoRoom(const IMSInteractionZone& iZone, int index)
{
    const auto value = ActionValueAt(iZone, index);
    // A missing value has been logged by ActionValueAt; one other than "1" or "2" is ignored
    // without a message.
    if (!value || (value->value != "1" && value->value != "2"))
        return;
    const auto& worlds = ModelManager::Instance()->m_worlds;
    int room = 0; // Rooms count from 1. "1" asks for the first promotional room and "2" for the last.
    // With promotional worlds at positions 2 and 5, "1" takes room 3 and keeps it, as room is no
    // longer 0, while "2" goes on and ends with room 6. A single promotional world answers to both
    // values, and with none the room stays 0.
    for (size_t i = 0; i < worlds.size(); ++i)
        if (worlds[i]->m_worldType == World::WorldTypes::Promo && (room == 0 || value->value == "2"))
            room = int(i) + 1;
    GoToRoom(room);
}

Routine CardGamesIMSController::DelayedFBConnect()
{
    co_await RealSeconds(0.1);
    LobbyFBLogin();
}

// --- buying and claiming

void CardGamesIMSController::ExecuteDirectBuyAction(const ZonePointer& iZone, int actionParamIndex,
                                                    bool showPurchasePopup)
{
    // A purchase needs a package, which is the action value at the index. The zone goes along as
    // metadata, together with that of the zone that opened it, if OpenChildPopup has set it.
    const auto value = ActionValueAt(*iZone, actionParamIndex);
    if (!value) // The offer's popup waits for one of the two events of a purchase.
        return CashierController::Instance()->PurchaseCanceled.Raise("");
    CashierController::Instance()->BuyPackage(
        value->value,
        {.imsMetaData = iZone->metadata,
         .imsOriginMetaData = iZone->originMetadata,
         .imsActionValue = value,
         .popupIndex = iZone->popupIndex},
        showPurchasePopup, iZone->isBanner ? AddMode::ShowAndKeep : AddMode::ShowAndRemove);
}

void CardGamesIMSController::ExecuteBuyItemAction(const IMSInteractionZone& iZone)
{
    // The item comes from the first action value. The number under "cot" in the first content
    // entry goes with it, or 0 if the zone has no content. Without an action value nothing is
    // bought.
    const auto& content = iZone.dynamicContent.content;
    if (const auto value = ActionValueAt(iZone, 0))
        HandleBuyUserInventoryItem(value->value, iZone.metadata,
                                   content.empty() ? 0 : content[0]["cot"].Int());
}

void CardGamesIMSController::ClaimBonus(const IMSInteractionZone& iZone, int index)
{
    // Stays empty except at the mini-game's intro, so elsewhere nothing follows the award popup.
    PopupClosedDelegate closed;
    // The zone is looked up again to get a pointer that the callback can keep. The parameter is
    // only a reference, which may no longer be valid when the popup closes.
    if (iZone.location == miniGameIntroLocation)
        closed = {this, [zone = FindIZoneById(iZone.id), index] {
                      CallOpener(MESBase::ACTION_MINIGAME_SHOW_POPUP, zone, index);
                  }};
    // Holds its own copy of closed, because it may run after this method has returned. A null
    // award shows no popup, and therefore the mini-game doesn't open either.
    const auto claimed = [closed](const std::shared_ptr<BonusAwarded>& award) {
        if (award)
            PopupManager::Instance()->Show<GeneralBonusPopup>(
                baseMode, closed, GeneralBonusPopup::Offer{.awarded = award, .autoClose = true});
    };
    BonusController::Instance()->ClaimIMSBonus(iZone, {this, claimed}, index);
}

// --- exchanging gems for goods

void CardGamesIMSController::Exchange(const ZonePointer& iZone, int index)
{
    // The start of the exchange shows the waiting indication, so each way in which it can end has
    // to take it away again. OnExchangeActionDone and OnInsufficientGems both do this before
    // anything else that the player sees; a further outcome would have to do the same.
    ExecuteExchangeAction(
        iZone, index,
        {.onComplete = {this, &CardGamesIMSController::OnExchangeActionDone},
         .onInsufficient = {this, &CardGamesIMSController::OnInsufficientGems},
         .onExchangeStart = {this, [] { PopupManager::Instance()->ShowWaitingIndication(true, 0); }}});
}

void CardGamesIMSController::OnExchangeActionDone(bool success, GoodsPointer chargedGoods,
                                                  GoodsPointer receivedGoods)
{
    const auto popups = CardGamesPopupManager::Instance();
    popups->ShowWaitingIndication(false, 0);
    if (popups->IsPopupOfTypeShown<IMSPopup>()) // and not the message about a lost connection
        popups->HidePopup();
    // On failure the balances and both goods pointers are left alone, and
    // OnExchangeActionCompleted isn't raised.
    if (!success) {
        LogError("Failed to perform exchange goods action.");
        LoggerController::Instance()->SendLogDataToServer("FailedExchange", "FailedExchange");
        return;
    }

    // The gems among the charged goods are the new balance, not the price.
    Log("Updating Gems - Setting Gems from Exchange");
    // Sets the balance instead of subtracting: a player with 50 gems who pays 20 gets chargedGoods
    // with 30, and 30 is what is written.
    Balances::Set({.gems = chargedGoods->AllGems()});

    // Its popup comes before those that a new deck or a feature opens.
    if (!receivedGoods->IsEmpty())
        popups->ShowGoodsReceivedPopup(AddMode::DontShowIfPopupShown, Balances::HoldBack(*receivedGoods),
                                       receivedGoods);
    Balances::Credit(*receivedGoods);
    // Raised last, so that listeners find the gems set and the received goods credited.
    OnExchangeActionCompleted.Raise(receivedGoods);
}

// Leads the player to the gem store: at once if no popup is shown, and otherwise after the current
// one has been destroyed.
void CardGamesIMSController::OnInsufficientGems()
{
    const auto popups = PopupManager::Instance();
    popups->ShowWaitingIndication(false, 0);
    InsufficientGems.Raise();
    if (!popups->IsPopupShown())
        return OpenGemStore();
    // A listener may be left from an earlier call, and a second one would open the store twice.
    // This drops all of the controller's listeners on the event, so it can't have another one
    // there for a different purpose.
    popups->OnPopupDestroyed.RemoveAllOf(this);
    // Has to be added before HidePopup, or the destruction that it waits for could pass unnoticed.
    popups->OnPopupDestroyed.Add(this, [this](int) { OpenGemStore(); });
    popups->HidePopup();
}

void CardGamesIMSController::OpenGemStore()
{
    const auto popups = PopupManager::Instance();
    // Makes the listener work only once. If it stayed, the closing of the store's own popup would
    // open the store again.
    popups->OnPopupDestroyed.RemoveAllOf(this);
    popups->ShowCashierIMSPopup(AddMode::ShowAndRemove, true, false, OpenType::OTHER);
}

}
