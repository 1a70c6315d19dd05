/*
 * Takes in marketing data as JSON, runs the decisions attached to its events, answers queries
 * about zones and posts impressions and clicks. ParseIMSData hands the JSON to IMSModelParser
 * together with this controller, whose events and banners the queries then search. TriggerEvent
 * walks through an event's decisions and leaves carrying them out to a derived class, while
 * TriggerWhenFree and HandleInsufficientFunds reach it by way of PopupManager. Tracking data lives
 * in the zone or cashier itself, so a click's post also carries what an earlier impression wrote
 * there. A routine started on the first frame drops expired banners.
 */
#include "common/marketing/IMSController.h"

#include "common/base/GZipCompressor.h"
#include "common/base/Log.h"
#include "common/comm/CommManager.h"
#include "common/marketing/IMSModelParser.h"
#include "common/marketing/MarketingCommands.h"
#include "common/marketing/OfferParser.h"
#include "common/services/ExperimentsManager.h"
#include "common/store/Cashier.h"
#include "engine/net/HttpClient.h"
#include "foundation/Lists.h"

namespace common {

REGISTER_COMPONENT(IMSController)

namespace {

constexpr double insufficientCoinsSeconds = 1;
constexpr int trackingTimeout = 30;

// A package can state its coins in "gds", in its goods list or in both, and the larger figure
// counts: 0 and 5000 give 5000.
int64_t CoinsOf(const Json& package)
{
    return std::max(package["gds"].Long(),
                    OfferParser::ParsePODynamicContent(package).imsGoodsList->CoinsValue());
}

bool ShowsPopups(const IMSDecision& decision)
{
    return decision.id == marketing::Decision::ShowPopups;
}

bool AreImpressionsReportedToMainServer()
{
    return ExperimentsManager::Instance()->GetValue("20") == 0;
}

void PostTrackingData(const std::string& url, const Json& trackingData)
{
    // An empty URL turns the post off. Null tracking data is still posted, as compressed empty
    // text.
    if (url.empty())
        return;
    const std::string text = trackingData ? trackingData.Write() : "";
    engine::net::HttpClient::Instance()->Send(
        {.method = engine::net::HttpRequest::Method::Post,
         .kind = engine::net::HttpRequest::Kind::Extra,
         .url = url,
         .headers = {{"Content-Type", "application/json"}, {"Cache-Control", "no-cache"}},
         .body = Json::Object({{"d", GZipCompressor::CompressString(text)}}).Write(),
         .timeout = trackingTimeout},
        [text](const engine::net::HttpResponse& response) {
            Log(Format("Tracking data sent, Data: {0}, Response code: {1}", text, response.status),
                Module::IMS);
        });
}

// Returns the seconds that the download took, -1 if none was needed, and null while it runs.
Json LoadTime(const IMSInteractionZone& zone)
{
    if (zone.loadedFromCache)
        return -1;
    // The start time must be set when this is reached. FireImpressionTracking checks it before
    // calling.
    return zone.loadingFinishTime ? Json((*zone.loadingFinishTime - *zone.loadingStartTime).TotalSeconds())
                                  : Json(nullptr);
}

}

void IMSController::OnFirstFrame()
{
    RemoveExpiredBanners();
}

// --- receiving data

void IMSController::ParseIMSData(const Json& imsJson, bool fireChangeEvent)
{
    // Empty data leaves everything received earlier in place and raises no event.
    if (imsJson.Members().empty())
        return LogToConsole(LogLevel::Log, "The server has sent no marketing");
    const bool isBannerRemoved = IMSModelParser::ParseIMSData(imsJson, *this);
    // Features are replaced as a whole, and data without any keeps the previous ones.
    if (imsJson["fes"].Count() > 0) {
        m_features = imsJson["fes"];
        OnParseFeaturesData.Raise();
    }
    // A removed banner is announced even if the caller asked for no event, since views may still
    // be showing it.
    if (fireChangeEvent || isBannerRemoved)
        IMSEventDataChanged.Raise();
}

void IMSController::SimpleImsParse(bool success, const Json& reply)
{
    if (const auto controller = Instance(); controller && success)
        controller->ParseIMSData(reply["ims"], true);
}

void IMSController::ClearEvents()
{
    MarketingData::ClearEvents();
    m_features = Json();
}

void IMSController::RemoveBannerByLocations(const std::vector<std::string>& locations)
{
    for (const std::string& location : locations)
        bannersByLocations.erase(location);
}

void IMSController::RemoveAllBanners()
{
    // The locations stay as keys, so HasBannerByLocation still returns true for them, unlike after
    // RemoveBannerByLocations.
    for (auto& [location, banners] : bannersByLocations)
        banners.clear();
    IMSEventDataChanged.Raise();
}

void IMSController::TestRemove(const Json& imsJson)
{
    for (const std::string& id : ReadValues<std::string>(imsJson["rIZs"])) {
        for (auto& [location, banners] : bannersByLocations)
            std::erase_if(banners, [&](const auto& banner) { return banner->id == id; });
    }
}

void IMSController::POGDuplicationRemover()
{
    // The count must exceed one, so a lone store is not removed.
    if (std::ranges::count(InteractionZones(), imsPoMinigameTemplate, &IMSInteractionZone::templateId) > 1)
        RemoveIZone(GetMiniGamePoZone()->id);
}

// Only banners with a countdown notice their own end, so the controller watches all of them.
Routine IMSController::RemoveExpiredBanners()
{
    while (true) {
        co_await RealSeconds(1);
        bool isRemoved = false;
        for (const ZonePointer& zone : InteractionZones())
            if (zone->isBanner && !FindUnexpiredZone(zone->id))
                isRemoved |= RemoveBanner(zone->id);
        // Raised once per pass, however many banners have expired.
        if (isRemoved)
            IMSEventDataChanged.Raise();
    }
}

// --- events

void IMSController::TriggerEvent(marketing::Event eventId, bool deleteAfterTriggering)
{
    const auto found = events.find(eventId);
    if (found == events.end())
        return Log(Format("Marketing has nothing for event {0}", int(eventId)), Module::IMS);

    // A decision may bring new data that replaces the event.
    const auto event = found->second;
    // Reset before the decisions run, so that the check after them speaks of this event alone.
    m_popupsShown = false;
    for (const IMSDecision& decision : event->decisions)
        engine::Guarded(&typeid(*this), "ExecuteDecision", [&] { ExecuteDecision(decision); });
    if (!m_popupsShown)
        NoIMSPopupsShown.Raise();
    // Compares the event itself and not its id, so an event that a decision has newly stored under
    // the same id survives.
    if (deleteAfterTriggering)
        std::erase_if(events, [&](const auto& entry) { return entry.second == event; });
}

void IMSController::TriggerWhenFree(marketing::Event eventId, bool deleteAfterTriggering)
{
    // Each event id has its own slot, so a repeated request replaces its predecessor without
    // disturbing other waiting events.
    auto& turn = m_waitingEvents[eventId];
    turn = std::make_unique<Owner>(); // withdraws an earlier one that is still waiting
    PopupManager::Instance()->Tell(AddMode::Offer,
                                   {turn.get(), [=, this] { TriggerEvent(eventId, deleteAfterTriggering); }});
}

bool IMSController::HandleInsufficientFunds(int64_t missingCoins)
{
    const auto covers = [=](const Json& package) { return CoinsOf(package) >= missingCoins; };
    // Only a direct purchase is measured against the missing coins. With 3000 missing, packages of
    // 2000 and 5000 qualify because the second suffices; a zone with another action counts as it
    // is.
    const auto helps = [&](const IMSInteractionZone& zone) {
        return zone.action.id != marketing::Action::DirectBuy ||
               std::ranges::any_of(zone.dynamicContent.content, covers);
    };
    if (!HasEffect(InsufficientBalance, helps))
        return false;
    // Passing false keeps the event for the next time the player runs short.
    const auto offer = [this] { TriggerEvent(InsufficientBalance, false); };
    PopupManager::Instance()->ShowAutoMessagePopup(insufficientCoinsMsg, insufficientCoinsSeconds,
                                                   AddMode::ShowAndRemove, {this, offer});
    return true;
}

// --- queries

const std::vector<IMSDecision>& IMSController::DecisionsOf(marketing::Event eventId) const
{
    // Lets the method return a reference for an unknown event too. For a known one, the reference
    // lasts only as long as the event's data.
    static const std::vector<IMSDecision> none;
    const auto found = events.find(eventId);
    return found == events.end() ? none : found->second->decisions;
}

bool IMSController::HasEffect(marketing::Event eventId,
                              const std::function<bool(const IMSInteractionZone&)>& helps) const
{
    const auto isOffered = [&](const std::string& id) {
        const ZonePointer zone = FindUnexpiredZone(id);
        return zone && MayBeOffered(*zone) && (!helps || helps(*zone));
    };
    // A decision that shows no popups counts as an effect by itself, while one that does needs at
    // least one zone that can be offered.
    return std::ranges::any_of(DecisionsOf(eventId), [&](const IMSDecision& decision) {
        return !ShowsPopups(decision) || std::ranges::any_of(decision.interactionZoneIds, isOffered);
    });
}

IMSController::ZonePointer IMSController::FindUnexpiredZone(const std::string& id) const
{
    const ZonePointer zone = FindIZoneById(id);
    return zone && IsIZoneExpired(*zone) ? nullptr : zone;
}

IMSController::ZonePointer IMSController::GetQuestZone(const std::string& rewardId) const
{
    for (const ZonePointer& zone : InteractionZones()) {
        const bool isOfQuest =
            zone->templateId == imsQuestTemplate || zone->templateId == imsQuestOpenTableTemplate;
        if (isOfQuest && zone->OptionalParam("diceId") == rewardId)
            return zone;
    }
    return nullptr;
}

IMSController::ZonePointer IMSController::GetGemStore(int index) const
{
    // Index 2 looks for the template "POG2", whereas GetMiniGamePoZone uses the bare "POG".
    return FindIZoneByTemplateId(imsPoMinigameTemplate + std::to_string(index));
}

const std::vector<IMSController::ZonePointer>*
IMSController::GetBannersZoneListByLocation(const std::string& location) const
{
    // Null means that the location is unknown; a known location without banners gives an empty
    // list. The pointer refers into the map, so don't keep it across changes to the banners.
    const auto found = bannersByLocations.find(location);
    return found == bannersByLocations.end() ? nullptr : &found->second;
}

IMSController::ZonePointer IMSController::GetFirstIZoneByLocationIfExists(const std::string& location) const
{
    const auto* banners = GetBannersZoneListByLocation(location);
    return banners && !banners->empty() ? banners->front() : nullptr;
}

bool IMSController::DoesLoginDataHavePopups() const
{
    return std::ranges::any_of(DecisionsOf(Login), ShowsPopups);
}

bool IMSController::DoesEventHaveTemplateID(marketing::Event eventId, std::string_view templateID) const
{
    const auto hasTemplate = [&](const std::string& id) {
        const ZonePointer zone = FindUnexpiredZone(id);
        return zone && zone->templateId == templateID;
    };
    return std::ranges::any_of(DecisionsOf(eventId), [&](const IMSDecision& decision) {
        return ShowsPopups(decision) && std::ranges::any_of(decision.interactionZoneIds, hasTemplate);
    });
}

bool IMSController::IsIZoneExpired(const IMSInteractionZone& iZone)
{
    // A zone without a view limit does not expire. The limit itself is already too late: one of
    // 100 has expired at second 100.
    return iZone.viewLimit && iZone.viewLimit->expires <= Clock::UnixSeconds();
}

bool IMSController::ForcedUpdateActive() const
{
    return std::ranges::any_of(InteractionZones(), [](const ZonePointer& zone) {
        return zone->action.id == marketing::Action::OpenAppStore && zone->closeBtnType == "N";
    });
}

// --- tracking

void IMSController::FireImpressionTracking(IMSInteractionZone& iZone)
{
    // The values are stored in the zone, and FireClickTracking later posts them again with "aId"
    // added.
    if (iZone.trackImpressions) {
        iZone.trackingData.Set("mDa", iZone.metadata)
            .Set("eId", std::to_string(int(iZone.openingEvent)))
            .Set("ts", Clock::UnixSeconds());
        if (iZone.loadingStartTime) {
            iZone.trackingData.Set("lt", LoadTime(iZone));
            Log("Seconds until the offer was loaded: " + iZone.trackingData["lt"].Write());
        }
        PostTrackingData(GetImpressionsTrackingURL(), iZone.trackingData);
    }
    // The reply can withdraw what would have followed at once.
    const auto takeEvents = [this](bool success, const Json& reply) {
        if (success && reply["ims"])
            ParseIMSData(reply["ims"], false);
    };
    // This report does not depend on trackImpressions, which governs just the post above. The
    // cashier's version checks its flag before both.
    if (AreImpressionsReportedToMainServer())
        CommManager::Instance()->SendRequest(
            MarketingCommands::TrackImpression(iZone.metadata).Then(this, takeEvents));
}

void IMSController::FireClickTracking(IMSInteractionZone& iZone, int actionParamIndex)
{
    if (iZone.trackClicks)
        PostTrackingData(GetClicksTrackingURL(), iZone.trackingData.Set("aId", actionParamIndex));
}

void IMSController::FireImpressionTracking(Cashier& cashier)
{
    if (!cashier.trackImpressions)
        return;
    // Missing tracking data stays missing, and the post then carries empty text.
    if (cashier.trackingData)
        cashier.trackingData.Set("mDa", cashier.imsMetadata);
    if (AreImpressionsReportedToMainServer())
        SendImpressionTrackingToServer(cashier.imsMetadata);
    PostTrackingData(GetImpressionsTrackingURL(), cashier.trackingData);
}

void IMSController::FireClickTracking(Cashier& cashier, const CashierItem& item)
{
    if (!cashier.trackClicks)
        return;
    if (cashier.trackingData)
        cashier.trackingData.Set("pId", item.id);
    PostTrackingData(GetClicksTrackingURL(), cashier.trackingData);
}

Routine IMSController::RunTimer(Callback<> timerDone)
{
    while (buyPageTime.TotalSeconds() >= 0) {
        const double start = Clock::RealNow();
        co_await RealSeconds(0.1);
        // Subtracts the time that really passed, as a wait can outlast 0.1 seconds. From 0.25,
        // waits of exactly 0.1 leave 0.15, 0.05 and -0.05, so the callback comes after the third.
        // The current value is read after the wait, so a change made meanwhile is kept.
        buyPageTime = buyPageTime - TimeSpan::FromSeconds(Clock::RealNow() - start);
    }
    timerDone();
}

}
