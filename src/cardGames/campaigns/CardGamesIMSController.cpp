// Decisions and popups. The actions are in MarketingActions.cpp.
#include "cardGames/campaigns/CardGamesIMSController.h"

#include "cardGames/account/SettingsPopup.h"
#include "cardGames/avatars/editor/AvatarCreationPopup.h"
#include "cardGames/decks/DeckController.h"
#include "cardGames/lobby/Feature.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/lobby/Openers.h"
#include "cardGames/marketing/VariantRoomPopup.h"
#include "cardGames/marketing/offers/IMSBonusPopup.h"
#include "cardGames/marketing/offers/IMSPOPopup.h"
#include "cardGames/marketing/offers/IMSTemplatePopup.h"
#include "cardGames/marketing/offers/OfferPopup.h"
#include "cardGames/marketing/store/IMSCashierPopup.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/platform/ads/AppLovinAdController.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/rewards/RateUsPopup.h"
#include "cardGames/social/SocialPopup.h"
#include "cardGames/store/PurchaseController.h"
#include "common/base/Deployment.h"
#include "common/base/OrLeaveOut.h"
#include "common/comm/CommManager.h"
#include "common/marketing/OfferParser.h"
#include "common/models/ModelParser.h"
#include "common/platform/notifications/OneSignalNotificator.h"
#include "common/services/LocalDataController.h"

namespace cardGames {

REGISTER_COMPONENT(CardGamesIMSController)

namespace {

using AddMode = PopupManager::AddMode;

// An event whose offer stays on the screen may add its popup to those already shown. An event
// without an offer, or with one that leaves the screen, gives way to an open popup.
AddMode ModeOfEvent(marketing::Event event)
{
    const auto* offer = Feature::OfferOf(event);
    return offer && !offer->leavesScreen ? AddMode::ShowAndKeepVisible : AddMode::DontShowIfPopupShown;
}

// ShowPopup asks this only after the registered openers have declined. A match then means that the
// feature is not registered, which is logged instead of showing a general popup in its place.
bool IsTemplateOfFeature(const std::string& templateId)
{
    return templateId == IMSController::imsQuestTemplate ||
           templateId == IMSController::imsQuestOpenTableTemplate ||
           templateId == IMSController::imsChallengeTemplate ||
           templateId == IMSController::imsBestPrizeContestTemplate ||
           templateId == IMSController::imsLeaderBoardContestTemplate;
}

// Other screens fetch these zones and show them as a part of themselves.
bool IsTemplateOfOtherScreen(const std::string& templateId)
{
    // The minigame template is matched by its beginning, so ids that add something to it count as
    // well.
    return templateId == IMSController::topicalOpenTableTemplate ||
           templateId.starts_with(IMSController::imsPoMinigameTemplate);
}

// Used both to hold back offers that may not lead to a video and to start the ads before such a
// popup is shown.
bool ShowsVideo(const IMSAction& action)
{
    return action.id == marketing::Action::ShowRewardedVideo ||
           action.id == marketing::Action::ShowDailyRewardedVideo ||
           action.id == marketing::Action::ShowHourlyRewardedVideo ||
           action.id == marketing::Action::ShowLevelUpRewardedVideo ||
           action.id == marketing::Action::ShowLoseInRowRewardedVideo ||
           action.id == marketing::Action::ClaimRewardedVideo;
}

bool Contains(const std::vector<std::string>& ids, const std::string& id)
{
    return std::ranges::find(ids, id) != ids.end();
}

}

void CardGamesIMSController::OnFirstFrame()
{
    IMSController::OnFirstFrame();
    LobbyLife::SignedIn.Add(this, [this] { IMSEventDataChanged.Raise(); });
}

void CardGamesIMSController::ParseIMSData(const Json& imsJson, bool fireChangeEvent)
{
    // The store comes first, because banners show its packages.
    std::shared_ptr<Cashier> store;
    // The store stays null unless the parser delivers one, and the null is handed to the model
    // manager too.
    OrLeaveOut("store", [&] { store = OfferParser::ParseCashier(imsJson["bPe"]); });
    ModelManager::Instance()->SetCashier(store);
    // A copy taken before the base class reads the reply, which may change the list. If it grows
    // from one package to two, the purchaser is updated even when the reply had no store.
    const auto knownPackages = packageIds;
    IMSController::ParseIMSData(imsJson, fireChangeEvent);
    // Any reply may bring new packages, which cannot be bought until they are registered.
    if (const auto purchases = PurchaseController::Instance();
        purchases && (store || packageIds != knownPackages))
        purchases->UpdatePurchaser(store);
}

std::string CardGamesIMSController::GetImpressionsTrackingURL() const
{
    // The deployment's address is the fallback for when the local setting is absent.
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
    // The mode for most decisions: their popup does not come up over another one. The avatar
    // editor below is opened with a mode of its own.
    constexpr AddMode mode = AddMode::DontShowIfPopupShown;
    const auto popups = CardGamesPopupManager::Instance();
    // The popups and banners of zones report themselves.
    if (decision.id != marketing::Decision::ShowPopups && decision.id != marketing::Decision::ShowBanners)
        ReportImpressions(decision);
    switch (decision.id) {
    case marketing::Decision::ShowPopups:
        return ShowPopups(decision);
    case marketing::Decision::ShowBanners:
        return ShowBanners(decision);
    case marketing::Decision::OpenInvite:
        return ShowSocialPopup(mode, SocialTab::Invite);
    case marketing::Decision::OpenSendGift:
        return ShowSocialPopup(mode, SocialTab::Send);
    case marketing::Decision::OpenInbox:
        return ShowSocialPopup(mode, SocialTab::AppRequests);
    case marketing::Decision::OpenCashier:
        return IMSCashierPopup::Open(mode);
    case marketing::Decision::ShowGemsStore:
        return IMSCashierPopup::OpenGems();
    case marketing::Decision::OpenDailyBonus:
        return ShowDailyBonus(mode);
    case marketing::Decision::ShowProfile:
        return ShowProfile(mode);
    case marketing::Decision::ShowAvatar:
        return popups->Show<AvatarCreationPopup>(AddMode::ShowAndRemove);
    case marketing::Decision::ShowSetting:
        return popups->Show<SettingsPopup>(mode);
    case marketing::Decision::ShowTrophy:
        return ShowTrophy(mode);
    case marketing::Decision::ShowRateUs:
        return RateUsPopup::AskIfEntitled();
    case marketing::Decision::ShowRedeemBonus:
        return ShowRedeemBonus();
    case marketing::Decision::VariantRoom:
        return VariantRoomPopup::Open(mode);
    case marketing::Decision::ShowDeckSelectionPopup:
        return DeckController::Instance()->ShowSelection(mode);
    default:
        // Features can handle further decisions by registering an opener, without a new case here.
        // A decision that has a case above never gets to the openers.
        if (!Openers::decisions.Call(decision.id, decision))
            LogWarning(Format("Nothing is registered for marketing decision {0}", int(decision.id)),
                       Module::IMS);
    }
}

void CardGamesIMSController::ReportImpressions(const IMSDecision& decision)
{
    // Ids without a zone are skipped. The event is stored in the zone first, so that the zone
    // handed to the tracking already carries it.
    for (const std::string& id : decision.interactionZoneIds)
        if (const ZonePointer zone = FindIZoneById(id)) {
            zone->openingEvent = decision.imsEvent;
            FireImpressionTracking(*zone);
        }
}

bool CardGamesIMSController::MayBeOffered(const IMSInteractionZone& zone) const
{
    // Without the player's consent, no video can follow the offer.
    const bool isForbidden = ShowsVideo(zone.action) && !AppLovinAdController::MayShowAds();
    // Both conditions apply only to popups that a decision brings up. ShowPopup itself does not
    // ask for consent, so a caller that goes there directly has to consider it.
    return !isForbidden && !IsTemplateOfOtherScreen(zone.templateId);
}

void CardGamesIMSController::ShowPopups(const IMSDecision& decision)
{
    // The loop does not stop at the first popup. Each zone that has not expired and may be offered
    // is passed on, and the mode of the event settles whether a later one can join an earlier one.
    for (const std::string& id : decision.interactionZoneIds) {
        if (const ZonePointer zone = FindUnexpiredZone(id); zone && MayBeOffered(*zone)) {
            // Records that a zone got this far, not that a popup is visible: ShowPopup can still
            // end without showing one.
            m_popupsShown = true;
            zone->openingEvent = decision.imsEvent;
            ShowPopup(zone, ModeOfEvent(decision.imsEvent), OpenType::Other);
        }
    }
}

void CardGamesIMSController::ShowBanners(const IMSDecision& decision)
{
    // Only the four header locations are served here, and a zone for another place is passed over
    // silently. An unknown id is logged as an error, whereas ShowPopups just skips it.
    for (const std::string& id : decision.interactionZoneIds) {
        const ZonePointer zone = FindIZoneById(id);
        if (!zone)
            LogError("A decision shows the banner of a zone that does not exist: " + id);
        else if (Contains({bannerHeaderBuy, bannerHeaderRightButton, bannerHeaderLeftButton,
                           bannerHeaderEndGameOffer},
                          zone->location))
            SetLobbyIMSBanner(zone);
    }
}

// --- popups

void CardGamesIMSController::ShowPopup(const ZonePointer& iZone, AddMode addMode, OpenType openType)
{
    const auto popups = CardGamesPopupManager::Instance();
    // Clears the screen first, since a mode that gives way to open popups could otherwise keep
    // this one from showing.
    if (iZone->action.id == marketing::Action::OpenAppStore && iZone->closeBtnType == "N")
        popups->RemoveAllPopups();
    // The ads are started before the popup is opened, so that loading can begin while the player
    // is still reading the offer.
    if (ShowsVideo(iZone->action))
        AppLovinAdController::Instance()->Initialize();

    const std::string& kind = iZone->templateId;
    // The order matters from here on. Registered template openers come first, and templates of
    // other screens end here even if no opener took them. Next come the feature templates, then
    // the offer openers by template, and only what is left over is shown according to its action.
    if (Openers::templates.Call(kind, iZone, addMode) || IsTemplateOfOtherScreen(kind))
        return;
    if (IsTemplateOfFeature(kind))
        LogWarning("Nothing is registered for marketing template " + kind, Module::IMS);
    else if (!OfferOpener::Call(kind, {iZone, addMode, openType}))
        ShowPopupByAction(iZone, addMode);
}

void CardGamesIMSController::ShowPopupByAction(const ZonePointer& iZone, AddMode addMode)
{
    const auto popups = CardGamesPopupManager::Instance();
    // There is nothing to ask for if notifications are already permitted.
    if (iZone->action.id == marketing::Action::OpenNotificationsSettings &&
        OneSignalNotificator::Instance()->IsPermitted())
        return;
    // The action is checked before the asset bundle, so an exchange offer uses its own popup even
    // if the zone is marked as a bundle.
    if (iZone->action.id == marketing::Action::ExchangeItem)
        popups->Show<IMSPOPopup>(addMode, {}, iZone);
    else if (iZone->isAssetBundle)
        popups->Show<IMSBundlePopup>(addMode, {}, iZone);
    else
        popups->Show<IMSTemplatePopup>(addMode, {}, iZone);
}

// Does more than answer: when it returns true, the decision has already been carried out, so the
// caller must not execute it again.
bool CardGamesIMSController::ShouldShowForceUpdate()
{
    // This check also protects the lookup with at() below, which throws for a missing key.
    if (!HasEvent(Login)) {
        Log("Marketing has nothing for the login", Module::IMS);
        return false;
    }
    const auto opensAppStore = [this](const std::string& id) {
        const ZonePointer zone = FindIZoneById(id);
        return zone && zone->action.id == marketing::Action::OpenAppStore;
    };
    const auto event = events.at(Login);
    for (const IMSDecision& decision : event->decisions) {
        // One zone that opens the app store is enough to have the whole decision executed, with
        // its other zones. The search ends there, so later decisions for the login are not run by
        // this method.
        if (std::ranges::any_of(decision.interactionZoneIds, opensAppStore)) {
            ExecuteDecision(decision);
            return true;
        }
    }
    return false;
}

marketing::Event CardGamesIMSController::GetEventByIZone(const IMSInteractionZone& iZone) const
{
    // A zone belongs to the event recorded for it or for its parent. If zone P was recorded for
    // the login and lists C among its children, asking for C gives the login. The recorded zone
    // may no longer be found, in which case only its own id can match.
    for (const auto& [id, event] : eventsOfZones) {
        const ZonePointer shown = FindIZoneById(id);
        if (id == iZone.id || (shown && Contains(shown->childIds, iZone.id)))
            return event;
    }
    // Without a match the result is the zero value of the event type, so callers have to expect
    // it.
    return {};
}

}
