#pragma once

#include "cardGames/campaigns/CardGamesIMSController.h"

namespace rummy {

// What the server may need to know to choose the offers of an event. Only what is given is sent.
struct IMSPullContext {
    std::optional<int> missingRevives{};
    std::optional<int> questPlanID{};
    std::optional<int> albumID{};
    std::optional<std::vector<int>> albumSetOrderID{};
    std::optional<int> bingoBoosterID{};
    std::optional<int> tableID{};
    std::optional<bool> isLevelUp{};
    std::optional<std::string> imsMetadata{};
    Json imsActionValue{};
};

// The game's marketing controller. It fetches single events, joins the tables of offers, sends exchanges and
// opens rummy's own screens.
class RummyIMSController final : public CardGamesIMSController {
    COMPONENT(RummyIMSController)

public:
    static Ref<RummyIMSController> Instance() { return IMSController::Instance().As<RummyIMSController>(); }

    // Fetches the event unless it is known, and does not raise it. A known event answers inside the call.
    void IMSPullEvents(marketing::Event eventID, Callback<bool> responseDelegate, bool forcePull,
                       const IMSPullContext& context = {});
    void IMSPullEvents(marketing::Event eventID, Callback<bool> responseDelegate, bool forcePull,
                       Json additionalData);

    void ExecuteExchangeAction(const ZonePointer& iZone, int actionParamIndex,
                               ExchangeCallbacks callbacks) override;
    // Returns "G" for each gem price that the player cannot pay, after an "Error" for each other kind of
    // price.
    static std::vector<std::string> ValidateExchangeGoodsBalance(const Json& costGoods);

    void HandleOpenTable(const Json& node) override;

private:
    void RunAction(const ZonePointer& iZone, int actionParamIndex) override;

    void ShowSocialPopup(AddMode addMode, SocialTab startingTab) override;
    void ShowProfile(AddMode addMode) override;
    void ShowDailyBonus(AddMode addMode) override;
    void LobbyFBLogin() override;

    // Rummy has none of these.
    void ShowRedeemBonus() override {}
    void ShowTrophy(AddMode) override {}
    void GoToRoom(int) override {}
    void SetLobbyIMSBanner(const ZonePointer& iZone) override;
    void HandleBuyUserInventoryItem(const std::string& imsActionValue, const std::string& iZoneMetadata,
                                    int cost) override;

    double m_tableClicksBlockedUntil = 0; // in real time
};

}
