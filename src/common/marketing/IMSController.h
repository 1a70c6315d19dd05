#pragma once

#include "common/marketing/MarketingData.h"
#include "common/popups/PopupManager.h"

namespace common {

struct Cashier;
struct CashierItem;

// Keeps the marketing data that the server sends, raises marketing events and reports impressions and clicks.
// The derived layers decide what a decision or an action does on the screen (docs/marketing.md).
//
//     IMSController::Instance()->TriggerWhenFree(IMSController::BackToLobby, false);
class IMSController : public Component,
                      public MarketingData,
                      public SingleInstance<IMSController, engine::InstancePolicy::FirstStays> {
    COMPONENT(IMSController)

public:
    using AddMode = PopupManager::AddMode;
    using Code = const char*;

    static constexpr Code imsRafflePoTemplate = "RF";
    static constexpr Code imsMgapTemplate = "MG";
    static constexpr Code imsBonusTemplate = "BO";
    static constexpr Code imsChallengeTemplate = "CH";
    static constexpr Code imsOpenTableTemplate = "OT";
    static constexpr Code imsPoTemplate = "PO";
    static constexpr Code imsOpenCashierTemplate = "OC";
    static constexpr Code imsCashierTemplate = "CR";
    static constexpr Code imsQuestTemplate = "QU";
    static constexpr Code imsQuestOpenTableTemplate = "QT";
    static constexpr Code imsBestPrizeContestTemplate = "CO";
    static constexpr Code imsLeaderBoardContestTemplate = "CLB";
    static constexpr Code imsVideoTemplate = "MV";
    static constexpr Code imsInterstitialTemplate = "IA";
    static constexpr Code topicalOpenTableTemplate = "TT";
    static constexpr Code imsPoMinigameTemplate = "POG";

    using enum marketing::Event;

    static constexpr Code optionalParamInitialRoom = "initialRoom";
    static constexpr Code optionalParamPromoLocation = "promoLocation";
    static constexpr Code insufficientCoinsMsg = "You have too few coins for this table.";

    Event<> IMSEventDataChanged; // banner views must look at their location again
    Event<> NoIMSPopupsShown;    // an event has run without showing a popup
    Event<> OnParseFeaturesData; // Features() has changed

    // --- receiving data
    virtual void ParseIMSData(const Json& imsJson, bool fireChangeEvent);
    // Takes the member "ims" of a reply, if there is a controller.
    static void SimpleImsParse(bool success, const Json& reply);
    void ClearEvents(); // and all else that belongs to a player, before a login brings it anew
    void ClearEvent(marketing::Event eventId) { events.erase(eventId); }
    void RemoveBannerByLocations(const std::vector<std::string>& locations); // raises no event
    void RemoveAllBanners();                                                 // leaves empty lists
    void TestRemove(const Json& imsJson); // a debugging aid: applies "rIZs" and raises no event
    void POGDuplicationRemover();         // of several gem stores, drops the oldest

    // --- events and actions
    // Runs every decision of the event, in the server's order.
    virtual void TriggerEvent(marketing::Event eventId, bool deleteAfterTriggering);
    // The same for an event that interrupts the player. It waits until the lobby is free and all other news
    // have been told. Once is enough for all that has led to it meanwhile.
    void TriggerWhenFree(marketing::Event eventId, bool deleteAfterTriggering);
    // Offers what brings the missing coins. Returns false if marketing has nothing of that kind, and the
    // caller has to tell the player.
    virtual bool HandleInsufficientFunds(int64_t missingCoins);
    // The index selects one of the action's values, and the entry of the content that belongs to it.
    virtual void ExecuteAction(const ZonePointer& iZone, int actionParamIndex) = 0;
    virtual void ExecuteDirectBuyAction(const ZonePointer& iZone, int actionParamIndex,
                                        bool showPurchasePopup) = 0;

    // --- queries
    bool HasEvent(marketing::Event eventId) const { return events.contains(eventId); }
    bool HasEvents() const { return !events.empty(); }
    // Whether the event does anything. Its popups may have expired, and only those that help count.
    bool HasEffect(marketing::Event eventId,
                   const std::function<bool(const IMSInteractionZone&)>& helps = {}) const;
    const Json& Features() const { return m_features; } // the plans of features, such as the gift calendar
    ZonePointer GetQuestZone(const std::string& rewardId) const;
    ZonePointer GetTopicalZone() const { return FindIZoneByTemplateId(topicalOpenTableTemplate); }
    ZonePointer GetMiniGamePoZone() const { return FindIZoneByTemplateId(imsPoMinigameTemplate); }
    ZonePointer GetGemStore(int index) const;
    const std::vector<ZonePointer>* GetBannersZoneListByLocation(const std::string& location) const;
    ZonePointer GetFirstIZoneByLocationIfExists(const std::string& location) const;
    bool HasBannerByLocation(const std::string& location) const
    {
        return bannersByLocations.contains(location);
    }
    bool DoesLoginDataHavePopups() const;
    bool DoesEventHaveTemplateID(marketing::Event eventId, std::string_view templateID) const;
    static bool IsIZoneExpired(const IMSInteractionZone& iZone);
    bool ForcedUpdateActive() const;

    // --- tracking; a post is never repeated
    void FireImpressionTracking(IMSInteractionZone& iZone);
    // `actionParamIndex` tells which of the action's values ran, and is sent as "aId".
    void FireClickTracking(IMSInteractionZone& iZone, int actionParamIndex);
    void FireImpressionTracking(Cashier& cashier);
    void FireClickTracking(Cashier& cashier, const CashierItem& item);

    // Counts buyPageTime down in real time, and calls back once it is negative.
    Routine RunTimer(Callback<> timerDone);
    TimeSpan buyPageTime;

protected:
    void OnFirstFrame() override;

    virtual void ExecuteDecision(const IMSDecision& decision) = 0;
    virtual std::string GetImpressionsTrackingURL() const = 0;
    virtual std::string GetClicksTrackingURL() const = 0;
    virtual void SendImpressionTrackingToServer(const std::string& /*metadata*/) {}
    // Whether an event shows the zone's popup to this player.
    virtual bool MayBeOffered(const IMSInteractionZone& /*zone*/) const { return true; }

    ZonePointer FindUnexpiredZone(const std::string& id) const;

    bool m_popupsShown = false; // by the event that is running

private:
    const std::vector<IMSDecision>& DecisionsOf(marketing::Event eventId) const;
    Routine RemoveExpiredBanners();

    Json m_features;
    std::map<marketing::Event, std::unique_ptr<Owner>> m_waitingEvents;
};

}
