// What a click on a marketing zone does.
#include "cardGames/account/SettingsPopup.h"
#include "cardGames/avatars/editor/AvatarCreationPopup.h"
#include "cardGames/campaigns/CardGamesIMSController.h"
#include "cardGames/decks/DeckController.h"
#include "cardGames/marketing/VariantRoomPopup.h"

#include "cardGames/lobby/Feature.h"
#include "cardGames/lobby/Openers.h"
#include "cardGames/marketing/offers/IMSOpenTablePopup.h"
#include "cardGames/marketing/offers/IMSPopup.h"
#include "cardGames/marketing/store/IMSCashierPopup.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/platform/ads/AppLovinAdController.h"
#include "cardGames/platform/version/VersionController.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/rewards/Balances.h"
#include "cardGames/rewards/BonusController.h"
#include "cardGames/rewards/GeneralBonusPopup.h"
#include "cardGames/rewards/GoodsReceivedPopup.h"
#include "cardGames/rewards/RateUsPopup.h"
#include "cardGames/services/WebExternalController.h"
#include "cardGames/social/SocialController.h"
#include "cardGames/social/SocialPopup.h"
#include "cardGames/store/CashierController.h"
#include "common/platform/notifications/OneSignalNotificator.h"
#include "common/popups/PlaceOfClick.h"
#include "common/services/LocalDataController.h"
#include "common/services/LoggerController.h"
#include "engine/net/Address.h"

namespace cardGames {

namespace {

using AddMode = PopupManager::AddMode;

constexpr AddMode baseMode = AddMode::ShowAndRemove;
// ClaimBonus compares a zone's location with this text. A bonus claimed there leads on to the
// mini-game's popup.
constexpr std::string_view miniGameIntroLocation = "EB1";

void ShowVideo(Bonus::BonusTypes bonus, const IMSController::ZonePointer& zone)
{
    // The source text tells where the video was asked for. ClaimRewardedVideo gives the zone's
    // location, so a zone at "H2" yields "IMS - Location:H2". The other actions give only their
    // own number.
    const std::string source = zone->action.id == marketing::Action::ClaimRewardedVideo
                                   ? "IMS - Location:" + zone->location
                                   : Format("IMS:{0}", int(zone->action.id));
    AppLovinAdController::Instance()->ShowRewardVideo(source, bonus, {}, {}, zone, AddMode::ShowAndKeep);
}

// Hands the action to the function that a feature has registered for it. Without a registration
// the click ends in a warning, not in an error, and ExecuteAction still goes on to its tracking.
void CallOpener(marketing::Action action, const IMSController::ZonePointer& zone, int index)
{
    if (!Openers::actions.Call(action, zone, index))
        LogWarning(Format("Nothing is registered for marketing action {0}", int(action)), Module::IMS);
}

}

void CardGamesIMSController::ExecuteAction(const ZonePointer& iZone, int actionParamIndex)
{
    const ZonePointer zone = iZone; // The action may destroy the view that holds the argument.
    RunAction(zone, actionParamIndex);
    // The tracking reads the zone after the action has run, so it must use the copy and not the
    // argument. Zones other than banners are tracked regardless of the setting. A banner's click
    // counts only if the setting is on, and a missing setting means off.
    if (!zone->isBanner ||
        LocalDataController::Instance()->GetSettingAsBool("BannersImpressionTracking", false))
        FireClickTracking(*zone, actionParamIndex);
}

// Carries out the actions that have a case here and leaves the rest to Openers through the
// default. An action that belongs to a feature therefore needs a registration and no case: a case
// added here would keep the click from the registered function.
void CardGamesIMSController::RunAction(const ZonePointer& iZone, int index)
{
    const auto popups = CardGamesPopupManager::Instance();
    switch (iZone->action.id) {
    case marketing::Action::OpenCashier:
        return IMSCashierPopup::Open(baseMode, false, false, OpenType::Action);
    case marketing::Action::OpenGemStore:
        return IMSCashierPopup::OpenGems();
    case marketing::Action::DirectBuy:
        return ExecuteDirectBuyAction(iZone, index, true);
    case marketing::Action::BuyItem:
        return ExecuteBuyItemAction(*iZone);
    case marketing::Action::ExchangeItem:
        return Exchange(iZone, index);
    case marketing::Action::ClaimBonus:
    case marketing::Action::ClaimDynamicBonus:
        return ClaimBonus(*iZone, index);
    case marketing::Action::OpenDailyBonus:
        return ShowDailyBonus(baseMode);
    case marketing::Action::OpenRedeemBonus:
        return ShowRedeemBonus();

    // Both actions ask for the same bonus. They differ only in the source text that ShowVideo
    // builds from the action.
    case marketing::Action::ShowRewardedVideo:
    case marketing::Action::ClaimRewardedVideo:
        return ShowVideo(Bonus::BonusTypes::RewardedVideoBonus, iZone);
    case marketing::Action::ShowDailyRewardedVideo:
        return ShowVideo(Bonus::BonusTypes::RewardedSlotVideoBonus, iZone);
    case marketing::Action::ShowHourlyRewardedVideo:
        return ShowVideo(Bonus::BonusTypes::RewardedHourlyVideoBonus, iZone);
    case marketing::Action::ShowLevelUpRewardedVideo:
        return ShowVideo(Bonus::BonusTypes::RewardedVideoLevelUp, iZone);
    case marketing::Action::ShowLoseInRowRewardedVideo:
        return ShowVideo(Bonus::BonusTypes::RewardedVideoLoseInARow, iZone);

    case marketing::Action::OpenPopup:
        return OpenChildPopup(*iZone);
    case marketing::Action::CloseContinue:
        return popups->HidePopup();
    case marketing::Action::OpenExternalUrl:
        return OpenExternalLink(*iZone);
    case marketing::Action::OpenAppStore:
        // The popup of a forced update stays open, so a player who returns from the store without
        // updating still faces it. Other zones close theirs before the store opens.
        if (!iZone->IsForcedUpdate())
            popups->HidePopup();
        return VersionController::OpenAppStore();

    case marketing::Action::OpenTable:
        return OpenTable(*iZone, index);
    case marketing::Action::GotoRoom:
        // Rooms count from 1, so 0 names none in particular. The zone's action values are not read
        // here.
        return GoToRoom(0);
    case marketing::Action::GotoPromoRoom:
        return GoToPromoRoom(*iZone, index);
    case marketing::Action::OpenVariantRoom:
        return VariantRoomPopup::Open(baseMode);
    case marketing::Action::VariantTab:
        if (const ZonePointer child = FirstChildOf(*iZone))
            IMSOpenTablePopup::OpenInVariantRoom(child);
        return;

    case marketing::Action::OpenNativeInviteFriends:
        return SocialController::Instance()->ShowNativeInviteWithDefaults();
    case marketing::Action::OpenFbInviteFriends:
    case marketing::Action::OpenInvite:
        return ShowSocialPopup(baseMode, SocialTab::Invite);
    case marketing::Action::OpenSendGift:
        return ShowSocialPopup(baseMode, SocialTab::Send);
    case marketing::Action::FbConnect:
        // The login follows in a routine of its own after a short delay. RunAction returns without
        // waiting for it, so ExecuteAction reaches its tracking before the login begins.
        DelayedFBConnect();
        return;
    case marketing::Action::ShowProfile:
        return ShowProfile(baseMode);
    case marketing::Action::ShowAvatar:
        return popups->Show<AvatarCreationPopup>(baseMode);
    case marketing::Action::ShowDecksInventoryPopup:
        return DeckController::Instance()->ShowSelection(baseMode);
    case marketing::Action::ShowSetting:
        return popups->Show<SettingsPopup>(baseMode);
    case marketing::Action::OpenNotificationsSettings:
        return OneSignalNotificator::Instance()->PromptForPermission();
    case marketing::Action::ShowIdfaAuthorization:
        return; // This platform has no such permission.
    case marketing::Action::OpenRateUs:
        popups->HidePopup(); // The question waits for the open popups.
        return RateUsPopup::AskIfEntitled();

    case marketing::Action::ShowTrophy:
        return LogWarning("Marketing opens the trophy room, which this game does not have");
    case marketing::Action::OpenArena:
        return LogWarning("Marketing opens an arena, which this game does not have");

    default:
        CallOpener(iZone->action.id, iZone, index);
    }
}

std::shared_ptr<IMSActionValue> CardGamesIMSController::ActionValueAt(const IMSInteractionZone& iZone,
                                                                      int index)
{
    // A negative index needs no test of its own: as a size_t, -1 becomes the largest number and
    // fails like an index past the end. With two values, 0 and 1 succeed, while 2 logs the error
    // and gives null. Callers must therefore test the result.
    if (size_t(index) < iZone.action.values.size())
        return iZone.action.values[size_t(index)];
    LogError(Format("Marketing zone {0} has no action value {1}", iZone.id, index), Module::IMS);
    return nullptr;
}

// --- opening

IMSController::ZonePointer CardGamesIMSController::FirstChildOf(const IMSInteractionZone& iZone) const
{
    // Null covers two cases: the zone lists no children, or its first id leads to no zone. Both
    // are logged below, so a caller only has to stop. Further child ids are ignored.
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
    // The child takes over the metadata of the zone that led to it, and ExecuteDirectBuyAction
    // later sends this along with the child's own. It is overwritten at each opening, so a child
    // that several zones can open carries the metadata of the latest one.
    child->originMetadata = iZone.metadata;
    // The order of the tests matters: where a feature offers items, ShowAndKeepVisible wins even
    // if the zone has addModeRemove set.
    const AddMode mode = Feature::OffersItemsAt(iZone.location) ? AddMode::ShowAndKeepVisible
                         : iZone.addModeRemove                  ? AddMode::ShowAndRemove
                                                                : AddMode::ShowAndKeep;
    ShowPopup(child, mode, OpenType::Action);
}

void CardGamesIMSController::OpenExternalLink(const IMSInteractionZone& iZone)
{
    // The link is kept in escaped form and must be unescaped before it is opened. The popup closes
    // even if the zone has no link.
    if (const auto value = ActionValueAt(iZone, 0))
        WebExternalController::OpenUrl(engine::net::Unescape(value->value));
    PopupManager::Instance()->HidePopup();
}

void CardGamesIMSController::OpenTable(IMSInteractionZone& iZone, int index)
{
    // Tables come from the dynamic content and not from the action's values, so ActionValueAt
    // cannot check this index. The cast rejects negative numbers here too.
    if (size_t(index) >= iZone.dynamicContent.content.size())
        return LogError(Format("Marketing zone {0} has no table {1}", iZone.id, index), Module::IMS);
    HandleOpenTable(iZone.dynamicContent.content[size_t(index)]);
    // This changes the zone itself, which is why the method takes it without const. Whoever reads
    // the zone after the click finds the link empty.
    iZone.questTableGraphicLink.clear();
}

void CardGamesIMSController::GoToPromoRoom(const IMSInteractionZone& iZone, int index)
{
    const auto value = ActionValueAt(iZone, index);
    // A missing value has been logged by ActionValueAt, but a value other than "1" or "2" ends the
    // click silently.
    if (!value || (value->value != "1" && value->value != "2"))
        return;
    const auto& worlds = ModelManager::Instance()->worlds;
    int room = 0; // Rooms count from 1. "1" asks for the first promotional room and "2" for the last.
    // If the second and fourth worlds are promotional, "1" keeps room 2, because room is no longer
    // 0 when the fourth comes up, while "2" overwrites it with 4. With a single promotional world
    // both values lead to it. With none, room stays 0, which is also what GotoRoom asks for.
    for (size_t i = 0; i < worlds.size(); ++i)
        if (worlds[i]->worldType == World::WorldTypes::Promo && (room == 0 || value->value == "2"))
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
    const auto value = ActionValueAt(*iZone, actionParamIndex);
    if (!value) // The offer's popup waits for one of the two events of a purchase.
        return CashierController::Instance()->PurchaseCanceled.Raise("");
    // The purchase carries both the zone's own metadata and that of the zone from which
    // OpenChildPopup opened it.
    CashierController::Instance()->BuyPackage(
        value->Package(),
        {.imsMetaData = iZone->metadata,
         .imsOriginMetaData = iZone->originMetadata,
         .imsActionValue = value,
         .popupIndex = iZone->popupIndex},
        showPurchasePopup, iZone->isBanner ? AddMode::ShowAndKeep : AddMode::ShowAndRemove);
}

void CardGamesIMSController::ExecuteBuyItemAction(const IMSInteractionZone& iZone)
{
    const auto& content = iZone.dynamicContent.content;
    // The item is read from the first value, whichever index was clicked. Its cost comes from the
    // first entry of the dynamic content, and is 0 if there is no entry.
    if (const auto value = ActionValueAt(iZone, 0))
        HandleBuyUserInventoryItem(value->value, iZone.metadata,
                                   content.empty() ? 0 : content[0]["cot"].Int());
}

void CardGamesIMSController::ClaimBonus(const IMSInteractionZone& iZone, int index)
{
    PopupClosedDelegate closed;
    // The delegate stays empty except at the mini-game's location. There it must hold a zone
    // pointer of its own, since it runs after this method has returned and the argument is a mere
    // reference. The zone is looked up now, before the claim, and not when the popup closes.
    if (iZone.location == miniGameIntroLocation)
        closed = {this, [zone = FindIZoneById(iZone.id), index] {
                      CallOpener(marketing::Action::MinigameShowPopup, zone, index);
                  }};
    BonusController::Instance()->ClaimIMSBonus(
        iZone, GeneralBonusPopup::ShowWhenPaid(baseMode, closed, {.autoClose = true}), index);
}

// --- exchanging gems for goods

void CardGamesIMSController::Exchange(const ZonePointer& iZone, int index)
{
    // The player's place is noted before the request, so that the answer can be tied to where the
    // exchange was asked for, even if the player has moved on by then.
    const PlaceOfClick place(PopupManager::Instance()->PlaceOfPlayer());
    // The lambda copies the zone pointer and the place, because the answer arrives after this
    // method has returned.
    const auto done = [=, this](const auto& exchange) { OnExchangeActionDone(exchange, place, *iZone); };
    ExecuteExchangeAction(iZone, index,
                          {.onComplete = {this, done},
                           .onInsufficient = {this, &CardGamesIMSController::OnInsufficientGems},
                           .onExchangeStart = {this, [this] { m_exchange = Waiting::ForServer(); }}});
}

void CardGamesIMSController::OnExchangeActionDone(const Outcome<MarketingCommands::Exchange>& exchange,
                                                  const PlaceOfClick& place, const IMSInteractionZone& zone)
{
    // The wait ends before any of the early returns below, so no outcome can leave it running.
    m_exchange = {};
    const auto popups = CardGamesPopupManager::Instance();
    // The player may have left the offer, and opened it anew or something else.
    if (const auto open = popups->GetOpenPopup().As<IMSPopup>();
        open && open->Zone() && open->Zone()->id == zone.id)
        popups->HidePopup();
    // An outcome that has been reported needs no second message. The balances stay as they are and
    // the completion event is not raised.
    if (exchange.isReported)
        return;
    // This test comes before the one for failure, so that a repeated exchange is not answered with
    // the message that it did not go through.
    if (exchange.WasDoneBefore()) // A login brings what the lost answer has not told.
        return place.Answer({this, [popups] {
                                 popups->ShowNotice("Your exchange has gone through.\nThe goods are yours.",
                                                    AddMode::ShowAndRemove);
                             }});
    if (!exchange) {
        // The message leads back to the feature that lacks the goods. But if they may have been paid, only a
        // login tells, which needs the lobby.
        const AddMode mode = exchange.mayBeDone ? AddMode::ShowAndRemove : AddMode::ShowAndKeepVisible;
        // The lambda copies the outcome, which is only a reference here, so the message can still
        // be shown after this method has returned.
        place.Answer({this, [=] {
                          popups->ShowFailure(
                              exchange, "The exchange did not go through. Please try again later.", mode);
                      }});
        LogError("Failed to perform exchange goods action.");
        LoggerController::Instance()->SendLogDataToServer("FailedExchange", "FailedExchange");
        return;
    }

    // The gems among the charged goods are the new balance, not the price.
    Balances::Set({.gems = exchange->chargedGoods->AllGems()});

    const GoodsPointer received = exchange->receivedGoods;
    // The credit must follow the setting of the gems above. In the reverse order, the new balance
    // would overwrite any gems among the received goods.
    const BalanceHold credited = Balances::Credit(*received);
    // The receipt comes before what has waited for the offer.
    if (!received->IsEmpty())
        place.Answer({this, [=] { GoodsReceivedPopup::Open(AddMode::ShowAndKeep, credited, received); }},
                     credited);
    // The event is raised for each successful exchange, even one that brought no goods and so
    // shows no receipt.
    OnExchangeActionCompleted.Raise(received);
}

// Sends the player from the offer to the gem store. The event is raised first, so its listeners
// run while the offer is still open. The check for an open popup comes after them and sees what
// they have changed.
void CardGamesIMSController::OnInsufficientGems()
{
    const auto popups = PopupManager::Instance();
    InsufficientGems.Raise();
    if (!popups->IsPopupShown())
        return OpenGemStore();
    // Removing the earlier subscription keeps a second shortage from opening the store twice. The
    // new one is added before HidePopup, so the popup's destruction cannot be missed.
    popups->OnPopupDestroyed.RemoveAllOf(this);
    popups->OnPopupDestroyed.Add(this, [this](int) { OpenGemStore(); });
    popups->HidePopup();
}

void CardGamesIMSController::OpenGemStore()
{
    const auto popups = PopupManager::Instance();
    // The subscription serves once. If it stayed, the store would open again whenever a later
    // popup is destroyed, including the store's own.
    popups->OnPopupDestroyed.RemoveAllOf(this);
    IMSCashierPopup::Open(AddMode::ShowAndRemove, true);
}

}
