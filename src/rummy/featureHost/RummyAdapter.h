/*
 * Declares the one object through which features reach the game, covering popups, player data,
 * sounds, goods and offers. Most methods override the framework's interface and forward to a
 * service of the game; the overloads with an activity or with circumstances are extras for the
 * game's own code. The state kept here is small: the offers helper, and the count and callbacks of
 * the loadings in progress. Goods pass through CreditGoods and then FlyGoods, which OnGoodsClaimed
 * joins into one call.
 */
#pragma once

#include "common/popups/PopupManager.h"
#include "features/framework/host/GameAdapter.h"
#include "features/framework/views/TollgroveGoodView.h"
#include "foundation/Query.h"
#include "rummy/featureHost/FeatureOffers.h"

namespace rummy {

// The game as the features see it.
class RummyAdapter final : public features::GameAdapter, public features::IGoodsViewGameAdapter {
    COMPONENT(RummyAdapter)

public:
    // Casts the framework's instance to this class, for callers that need the members which the
    // interface lacks.
    static Ref<RummyAdapter> Instance() { return GameAdapter::Instance().As<RummyAdapter>(); }
    static PopupManager::AddMode AddModeFromTollgrovePopupAddMode(features::TollgrovePopupAddMode addMode);

    // --- popups
    Task<Ref<features::ITollgrovePopupRef>> ShowOverlay(TemplatePointer content,
                                                        features::TollgrovePopupAddMode addMode) override;
    // The same for a feature whose opening is reported under its own name.
    Task<Ref<features::ITollgrovePopupRef>>
    ShowOverlay(TemplatePointer content, features::TollgrovePopupAddMode addMode, std::string activity);
    // Call CloseLoading once for each call of this, also after `cancelled` has run; the popup
    // closes with the last one.
    void ShowLoading(const Callback<>& cancelled) override;
    void CloseLoading() override;
    void ShowMessagePopup(const std::string& message) override;

    // --- the player and the servers
    Event<int64_t> GemsChanged; // the new balance of the player who is signed in
    std::string GetLoginToken() override;
    std::string GetSigningKey() override;
    std::string GetCdnBasePath() override;
    features::TollgroveFeatureUserData GetUserData() override;
    int GetAppStoreID() override { return 1; }
    void Relogin() override;
    void InitializePlayerAvatar(const Ref<SceneObject>& playerAvatarObject) override;
    // Features may report events, but this host drops them.
    void ReportEvent(const std::string&, const Json&, std::optional<int>) override {}
    void OnCommsError(const std::string& error) override;
    void OnSessionTakenOver() override;

    // --- sounds
    void PlayAudioClip(const engine::sound::ClipPointer& audioClip, bool loop) override;
    void StopAudioClip(const engine::sound::ClipPointer& audioClip) override;

    // --- goods
    void PopulateGoods(const features::TollgroveGoodsList& goods, const Ref<SceneObject>& container,
                       const CellsCreated& callback, const std::string& location) override;
    // Credits the goods at once. With `playAnimation` the task ends when they have landed,
    // otherwise right after the credit.
    Task<> OnGoodsClaimed(features::TollgroveGoodsList goods, Ref<SceneObject> parent,
                          bool playAnimation) override;
    // The goods belong to the player when this returns. Pass the hold on to FlyGoods to show them
    // arriving.
    BalanceHold CreditGoods(const features::TollgroveGoodsList& goods) override;
    // A null `parent` is allowed: the goods are then told of in a popup.
    Task<> FlyGoods(BalanceHold credited, Ref<SceneObject> parent) override;
    void ShowAvatarItem(int itemID, const Ref<SceneObject>& parent) override;
    void GetFakeGoodSprite(int goodID, SpriteArrived callback) override;
    // The callback gets null if the image cannot be found.
    void GetCardDeckSkinSprite(const std::string& cardDeckSkinPath, SpriteArrived callback) override;

    // --- marketing
    void TriggerIMSEvent(marketing::Event eventID, bool deleteAfterTriggering) override;
    bool HasEvent(marketing::Event eventID) override;
    void ExecuteActionByLocation(const std::string& iZoneLocation) override;
    // Ends when the server has answered or the request has failed; the result does not tell which.
    Task<> PullIMSEvent(marketing::Event eventID, int64_t missingAmount) override;
    // The same with more for the server to choose the offers by.
    Task<> PullIMSEvent(marketing::Event eventID, int64_t missingAmount, Json circumstances);
    // Features get the same answer for any placement, so they must manage without rewarded videos
    // here.
    bool IsRewardedVideoAdAvailable(const std::string&) override { return false; }

    // Finds the view that is called like the class.
    Task<Ref<features::TollgroveContentContainerBase>>
    FindContentContainer(const engine::ClassInfo& type) override;

protected:
    void OnCreated() override;

private:
    // Handles the cancel of the shared popup, so it cancels the loadings of all features together.
    void CancelLoadings();

    FeatureOffers m_offers;
    // The popup opens when this leaves 0 and closes when it is back there.
    int m_loadings = 0; // features that load something
    // Emptied on cancel and when the last loading closes, so no callback outlives the popup it was
    // given for.
    std::vector<Callback<>> m_cancelLoadings;
};

}
