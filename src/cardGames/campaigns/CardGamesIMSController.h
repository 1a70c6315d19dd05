#pragma once

#include "common/marketing/IMSController.h"
#include "common/marketing/MarketingCommands.h"

namespace common {
class PlaceOfClick;
}

namespace cardGames {

enum class SocialTab;

// Carries out marketing's decisions and actions: it opens popups and screens, buys, claims and exchanges.
// Those that belong to a feature go to the functions that it has registered in Openers.
class CardGamesIMSController : public IMSController {
    COMPONENT(CardGamesIMSController)

public:
    using OpenType = PopupManager::OpenType;

    static constexpr Code bannerLobbyLeft = "L1";
    static constexpr Code bannerHeaderBuy = "H1";
    static constexpr Code bannerHeaderRightButton = "H2";
    static constexpr Code bannerHeaderLeftButton = "H3";
    static constexpr Code bannerHeaderEndGameOffer = "H4";
    static constexpr Code bannerFooterSpecialRoom = "F1";
    static constexpr Code bannerEndGameUpper = "E1";
    static constexpr Code bannerEndGameSide = "E2";
    static constexpr Code imsAvatarPoTemplate = "APO";

    struct ExchangeCallbacks {
        Callback<const Outcome<MarketingCommands::Exchange>&> onComplete{};
        Callback<> onInsufficient{};
        Callback<> onExchangeStart{};
    };

    static Ref<CardGamesIMSController> Instance()
    {
        return IMSController::Instance().As<CardGamesIMSController>();
    }

    // The received goods have been credited, so a feature only flies them and refreshes its screen.
    Event<GoodsPointer> OnExchangeActionCompleted;
    Event<> InsufficientGems; // for an exchange

    void ParseIMSData(const Json& imsJson, bool fireChangeEvent) override;
    void ShowPopup(const ZonePointer& iZone, AddMode addMode, OpenType openType);
    // Shows the login's popup that leads to the app store, and returns whether there is one.
    bool ShouldShowForceUpdate();
    // Returns the last event that has named the zone or its parent. 0 stands for none.
    marketing::Event GetEventByIZone(const IMSInteractionZone& iZone) const;

    void ExecuteAction(const ZonePointer& iZone, int actionParamIndex) override;
    void ExecuteDirectBuyAction(const ZonePointer& iZone, int actionParamIndex,
                                bool showPurchasePopup) override;
    virtual void ExecuteExchangeAction(const ZonePointer& iZone, int actionParamIndex,
                                       ExchangeCallbacks callbacks) = 0;

protected:
    void OnFirstFrame() override;
    void ExecuteDecision(const IMSDecision& decision) override;
    std::string GetImpressionsTrackingURL() const override;
    std::string GetClicksTrackingURL() const override;
    bool MayBeOffered(const IMSInteractionZone& zone) const override;
    virtual void RunAction(const ZonePointer& iZone, int actionParamIndex); // without the tracking

    // Returns null and logs an error if the action has no such value.
    static std::shared_ptr<IMSActionValue> ActionValueAt(const IMSInteractionZone& iZone, int index);

    // --- what the game supplies
    virtual void ShowSocialPopup(AddMode addMode, SocialTab startingTab) = 0;
    virtual void ShowProfile(AddMode addMode) = 0;
    virtual void ShowDailyBonus(AddMode addMode) = 0;
    virtual void ShowRedeemBonus() = 0;
    virtual void ShowTrophy(AddMode addMode) = 0;
    virtual void SetLobbyIMSBanner(const ZonePointer& iZone) = 0;
    virtual void GoToRoom(int room) = 0;
    virtual void HandleOpenTable(const Json& node) = 0;
    virtual void HandleBuyUserInventoryItem(const std::string& imsActionValue,
                                            const std::string& iZoneMetadata, int cost) = 0;
    virtual void LobbyFBLogin() = 0;

private:
    void ShowPopups(const IMSDecision& decision);
    void ShowBanners(const IMSDecision& decision);
    void ReportImpressions(const IMSDecision& decision);
    void ShowPopupByAction(const ZonePointer& iZone, AddMode addMode);

    ZonePointer FirstChildOf(const IMSInteractionZone& iZone) const;
    void OpenChildPopup(const IMSInteractionZone& iZone);
    void OpenExternalLink(const IMSInteractionZone& iZone);
    void OpenTable(IMSInteractionZone& iZone, int index);
    void ClaimBonus(const IMSInteractionZone& iZone, int index);
    void GoToPromoRoom(const IMSInteractionZone& iZone, int index);
    void ExecuteBuyItemAction(const IMSInteractionZone& iZone);
    Routine DelayedFBConnect();

    void Exchange(const ZonePointer& iZone, int index);
    void OnExchangeActionDone(const Outcome<MarketingCommands::Exchange>& exchange, const PlaceOfClick& place,
                              const IMSInteractionZone& zone);
    void OnInsufficientGems();
    void OpenGemStore();

    Waiting m_exchange; // for the answer
};

}
