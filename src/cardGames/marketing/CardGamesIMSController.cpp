// Decisions and popups. The actions are in MarketingActions.cpp.
#include "cardGames/marketing/CardGamesIMSController.h"

#include "cardGames/account/SettingsPopup.h"
#include "cardGames/avatars/editor/AvatarCreationPopup.h"
#include "cardGames/lobby/Openers.h"
#include "cardGames/lobby/VariantRoomPopup.h"
#include "cardGames/marketing/offers/IMSBonusPopup.h"
#include "cardGames/marketing/offers/IMSPOPopup.h"
#include "cardGames/marketing/offers/IMSTemplatePopup.h"
#include "cardGames/marketing/offers/OfferPopup.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/platform/ads/AppLovinAdController.h"
#include "cardGames/platform/review/RateUsPopup.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/social/SocialPopup.h"
#include "cardGames/store/PurchaseController.h"
#include "common/base/Deployment.h"
#include "common/base/OrLeaveOut.h"
#include "common/marketing/MESBase.h"
#include "common/models/ModelParser.h"
#include "common/platform/notifications/OneSignalNotificator.h"
#include "common/services/LocalDataController.h"

namespace cardGames {

REGISTER_COMPONENT(CardGamesIMSController)

namespace {

using AddMode = PopupManager::AddMode;

// The offers of these events open over a feature's screen without hiding it.
AddMode ModeOfEvent(marketing::Event eventId)
{
    const bool isOverFeature = eventId == IMSController::EVENT_INSUFFICIANT_PICKERS_PICKER ||
                               eventId == IMSController::EVENT_INSUFFICIANT_DICE_MONOPOLY;
    return isOverFeature ? AddMode::ShowAndKeepVisible : AddMode::DontShowIfPopupShown;
}

bool IsTemplateOfFeature(const std::string& templateId)
{
    // ShowPopup asks this only after no opener was found for the template. The answer makes it log
    // the miss instead of treating the zone as an ordinary offer.
    return templateId == IMSController::IMS_QUEST_TEMPLATE ||
           templateId == IMSController::IMS_QUEST_OPEN_TABLE_TEMPLATE ||
           templateId == IMSController::IMS_CHALLENGE_TEMPLATE ||
           templateId == IMSController::IMS_BEST_PRIZE_CONTEST_TEMPLATE ||
           templateId == IMSController::IMS_LEADER_BOARD_CONTEST_TEMPLATE;
}

// Other screens fetch these zones and show them as a part of themselves.
bool IsTemplateOfOtherScreen(const std::string& templateId)
{
    // The second template is compared by its beginning, so all ids that start with it are left to
    // other screens.
    return templateId == IMSController::TOPCAL_OPEN_TABLE_TEMPLATE ||
           templateId.starts_with(IMSController::IMS_PO_MINIGAME_TEMPLATE);
}

bool ShowsVideo(const IMSAction& action)
{
    return action.id == MESBase::ACTION_SHOW_REWARDED_VIDEO ||
           action.id == MESBase::ACTION_SHOW_DAILY_REWARDED_VIDEO ||
           action.id == MESBase::ACTION_SHOW_HOURLY_REWARDED_VIDEO ||
           action.id == MESBase::ACTION_SHOW_LEVELUP_REWARDED_VIDEO;
}

bool Contains(const std::vector<std::string>& ids, const std::string& id)
{
    return std::ranges::find(ids, id) != ids.end();
}

}

void CardGamesIMSController::OnFirstFrame()
{
    IMSController::OnFirstFrame();
    ListenToIMSEventOnLogin();
}

void CardGamesIMSController::ParseIMSData(const Json& imsJson, bool fireChangeEvent)
{
    // The store comes first, because banners show its packages.
    if (imsJson.Has("bPe"))
        OrLeaveOut("store",
                   [&] { ModelManager::Instance()->SetCashier(ModelParser::ParseCashier(imsJson["bPe"])); });
    // A copy taken before the base class parses the reply, so that the ids can be compared
    // afterwards. The purchaser is updated only when they differ, not on each reply.
    const auto knownPackages = packageIds;
    IMSController::ParseIMSData(imsJson, fireChangeEvent);
    // Any reply may bring a new offer, which cannot be bought until its package is registered.
    if (const auto purchases = PurchaseController::Instance(); purchases && packageIds != knownPackages)
        purchases->UpdatePurchaser();
}

std::string CardGamesIMSController::GetImpressionsTrackingURL() const
{
    return LocalDataController::Instance()->GetSetting("IMS.TrackingUrl.Impressions",
                                                       Deployment::Current().impressionsUrl);
}

std::string CardGamesIMSController::GetClicksTrackingURL() const
{
    return LocalDataController::Instance()->GetSetting("IMS.TrackingUrl.Clicks",
                                                       Deployment::Current().clicksUrl);
}

// --- decisions

void CardGamesIMSController::ExecuteDecision(const IMSDecision& decision)
{
    // The mode for most popups that a decision opens directly. Popups of zones get theirs from
    // ModeOfEvent instead, since it depends on the event that led to them.
    constexpr AddMode mode = AddMode::DontShowIfPopupShown;
    const auto popups = CardGamesPopupManager::Instance();
    // The popups and banners of zones report themselves.
    if (decision.id != MESBase::DECISION_SHOW_POPUPS && decision.id != MESBase::DECISION_SHOW_BANNERS)
        ReportImpressions(decision);
    switch (decision.id) {
    case MESBase::DECISION_SHOW_POPUPS:
        return ShowPopups(decision);
    case MESBase::DECISION_SHOW_BANNERS:
        return ShowBanners(decision);
    case MESBase::DECISION_OPEN_INVITE:
        return ShowSocialPopup(mode, SocialTab::Invite);
    case MESBase::DECISION_OPEN_SEND_GIFT:
        return ShowSocialPopup(mode, SocialTab::Send);
    case MESBase::DECISION_OPEN_INBOX:
        return ShowSocialPopup(mode, SocialTab::App_requests);
    case MESBase::DECISION_OPEN_CASHIER:
        return popups->ShowCashierIMSPopup(mode, false, false, OpenType::OTHER);
    case MESBase::SHOW_GEMS_STORE:
        return popups->ShowGemStore();
    case MESBase::DECISION_OPEN_DAILY_BONUS:
        return ShowDailyBonus(mode);
    case MESBase::DECISION_SHOW_PROFILE:
        return ShowProfile(mode);
    case MESBase::DECISION_SHOW_AVATAR:
        return popups->Show<AvatarCreationPopup>(AddMode::ShowAndRemove);
    case MESBase::DECISION_SHOW_SETTING:
        return popups->Show<SettingsPopup>(mode);
    case MESBase::DECISION_SHOW_TROPHY:
        return ShowTrophy(mode);
    case MESBase::DECISION_SHOW_RATE_US:
        return RateUsPopup::AskIfEntitled();
    case MESBase::DECISION_SHOW_REDEEM_BONUS:
        return ShowRedeemBonus();
    case MESBase::DECISION_VARIANT_ROOM:
        return VariantRoomPopup::Open(mode);
    case MESBase::DECISION_SHOW_DECK_SELECTION_POPUP:
        return popups->ShowCardDeckSelectionPopup(mode);
    default:
        // Decisions without a case above belong to features, which register a handler for the id.
        // A new feature therefore needs no change to this switch.
        if (!Openers::Decisions.Call(decision.id, decision))
            LogWarning(Format("Nothing is registered for marketing decision {0}", int(decision.id)),
                       Module::IMS);
    }
}

void CardGamesIMSController::ReportImpressions(const IMSDecision& decision)
{
    // Ids without a zone are skipped. The event is stored on the zone before tracking fires, so
    // that the zone already carries it when the impression is reported.
    for (const std::string& id : decision.interactionZoneIds)
        if (const ZonePointer zone = FindIZoneById(id)) {
            zone->openingEvent = decision.imsEvent;
            FireImpressionTracking(*zone);
        }
}

void CardGamesIMSController::ShowPopups(const IMSDecision& decision)
{
    for (const std::string& id : decision.interactionZoneIds) {
        // Expired zones are passed over, and the others are opened in the order of the decision.
        // The flag is set as soon as one unexpired zone is found, even if ShowPopup then decides
        // to open nothing, as it does for notification settings that are already permitted.
        if (const ZonePointer zone = FindUnexpiredZone(id)) {
            m_popupsShown = true;
            zone->openingEvent = decision.imsEvent;
            ShowPopup(zone, ModeOfEvent(decision.imsEvent), OpenType::OTHER);
        }
    }
}

void CardGamesIMSController::ShowBanners(const IMSDecision& decision)
{
    for (const std::string& id : decision.interactionZoneIds) {
        // Only zones for the four header locations become lobby banners. A zone for another
        // location is passed over silently, whereas an id without a zone is logged as an error.
        const ZonePointer zone = FindIZoneById(id);
        if (!zone)
            LogError("ShowBanners decision isId not found: " + id);
        else if (Contains({BANNER_HEADER_BUY, BANNER_HEADER_RIGHT_BUTTON, BANNER_HEADER_LEFT_BUTTON,
                           BANNER_HEADER_END_GAME_OFFER},
                          zone->location))
            SetLobbyIMSBanner(zone);
    }
}

// --- popups

void CardGamesIMSController::ShowPopup(const ZonePointer& iZone, AddMode addMode, OpenType openType)
{
    const auto popups = CardGamesPopupManager::Instance();
    // Open popups are removed before the zone is routed, so this holds for whichever popup the
    // template leads to.
    if (iZone->action.id == MESBase::ACTION_OPEN_APP_STORE && iZone->closeBtnType == "N")
        popups->RemoveAllPopups();
    // Done before the popup is chosen, so that the ads are already being set up while the player
    // looks at the offer, whichever way it opens.
    if (ShowsVideo(iZone->action))
        AppLovinAdController::Instance()->Initialize();

    const std::string& kind = iZone->templateId;
    // The order of the lookups matters. A registered opener wins over everything else, and
    // templates of other screens end here without a popup or a warning. Next come the feature
    // templates, which are only logged, then the openers of offers. What nobody has claimed is
    // shown according to its action.
    if (Openers::Templates.Call(kind, iZone, addMode) || IsTemplateOfOtherScreen(kind))
        return;
    if (IsTemplateOfFeature(kind))
        LogWarning("Nothing is registered for marketing template " + kind, Module::IMS);
    else if (!OfferOpener::Call(kind, {iZone, addMode, openType}))
        ShowPopupByAction(iZone, addMode);
}

void CardGamesIMSController::ShowPopupByAction(const ZonePointer& iZone, AddMode addMode)
{
    const auto popups = CardGamesPopupManager::Instance();
    // A player who already permits notifications has no use for an offer that leads to their
    // settings, so nothing opens.
    if (iZone->action.id == ACTION_OPEN_NOTIFICATIONS_SETTINGS &&
        OneSignalNotificator::Instance()->IsPermitted())
        return;
    // The exchange is tested before the bundle flag, so an exchange zone opens in IMSPOPopup even
    // if it is an asset bundle too.
    if (iZone->action.id == ACTION_EXCHANGE_ITEM)
        popups->Show<IMSPOPopup>(addMode, {}, iZone);
    else if (iZone->isAssetBundle)
        popups->Show<IMSBundlePopup>(addMode, {}, iZone);
    else
        popups->Show<IMSTemplatePopup>(addMode, {}, iZone);
}

bool CardGamesIMSController::ShouldShowForceUpdate()
{
    // This also protects the lookup with events.at further down, which needs the login event to
    // exist.
    if (!HasEvent(EVENT_LOGIN)) {
        Log("Marketing has nothing for the login", Module::IMS);
        return false;
    }
    const auto opensAppStore = [this](const std::string& id) {
        const ZonePointer zone = FindIZoneById(id);
        // An id without a zone counts as not opening the store, so the search goes on with the
        // decision's other ids.
        return zone && zone->action.id == MESBase::ACTION_OPEN_APP_STORE;
    };
    // Holding the event by its own pointer keeps the decisions alive during the loop, even if
    // executing one causes the events to be replaced.
    const auto event = events.at(EVENT_LOGIN);
    for (const IMSDecision& decision : event->decisions) {
        // The first decision with a store zone is executed as a whole and ends the search. If the
        // second of three decisions lists a store zone and another zone, both are handled, and the
        // first and third decisions are not executed here.
        if (std::ranges::any_of(decision.interactionZoneIds, opensAppStore)) {
            ExecuteDecision(decision);
            return true;
        }
    }
    return false;
}

std::shared_ptr<IMSEvent> CardGamesIMSController::GetEventByIZone(const IMSInteractionZone& iZone) const
{
    // Decisions may list a parent zone while the player sees one of its children. If zone c is a
    // child of p, the search below looks for p and finds the event whose decision lists p. Only
    // the direct parent is considered; a zone without one is looked up by its own id.
    std::string shown = iZone.id;
    for (const ZonePointer& parent : InteractionZones())
        if (Contains(parent->childIds, iZone.id))
            shown = parent->id;
    // The first event that lists the zone is returned, in the order of the container. The result
    // is null if no decision lists it, so callers have to check.
    for (const auto& [id, event] : events)
        for (const IMSDecision& decision : event->decisions)
            if (Contains(decision.interactionZoneIds, shown))
                return event;
    return nullptr;
}

}
