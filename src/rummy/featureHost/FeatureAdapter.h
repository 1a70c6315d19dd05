#pragma once

#include "features/framework/host/GameAdapters.h"

namespace rummy {

// The base of the hosts of the battle pass and the mini game, whose goods look and arrive differently. All
// else goes to the RummyAdapter.
class FeatureAdapter : public Component,
                       public features::IPopupGameAdapter,
                       public features::IContentContainerGameAdapter,
                       public features::IGoodsGameAdapter,
                       public features::IIMSGameAdapter {
    COMPONENT(FeatureAdapter)

public:
    features::GameAdapters All(); // with the RummyAdapter in the other roles

    Task<Ref<features::ITollgrovePopupRef>> ShowOverlay(TemplatePointer content,
                                                        features::TollgrovePopupAddMode addMode) override;
    void ShowLoading(const Callback<>& cancelled) override;
    void CloseLoading() override;
    void ShowMessagePopup(const std::string& message) override;

    // Shows the goods in the feature's own style (TollgroveGoodView), in any container or none.
    void PopulateGoods(const features::TollgroveGoodsList& goods, const Ref<SceneObject>& container,
                       const CellsCreated& callback, const std::string& location) override;
    Task<> OnGoodsClaimed(features::TollgroveGoodsList goods, Ref<SceneObject> parent,
                          bool playAnimation) override;
    BalanceHold CreditGoods(const features::TollgroveGoodsList& goods) override;
    Task<> FlyGoods(BalanceHold credited, Ref<SceneObject> parent) override;

    void TriggerIMSEvent(marketing::Event eventID, bool deleteAfterTriggering) override;
    bool HasEvent(marketing::Event eventID) override;
    void ExecuteActionByLocation(const std::string& iZoneLocation) override;
    Task<> PullIMSEvent(marketing::Event eventID, int64_t missingAmount) override;

protected:
    Task<Ref<features::TollgroveContentContainerBase>>
    FindContentContainer(const engine::ClassInfo& type) override;

private:
    virtual std::string OpenedActivity() const = 0; // the name under which an opening is reported
};

class BattlePassRummyAdapter final : public FeatureAdapter, public SingleInstance<BattlePassRummyAdapter> {
    COMPONENT(BattlePassRummyAdapter)

public:
    void BuyPackage(const std::string& packageId) override;
    std::string PriceOf(const std::string& packageId, const std::string& dollars) override;
    void IMSPullEvents(); // fetches the offers of the pass anew

private:
    std::string OpenedActivity() const override { return "BattlePassOpened"; }
};

class MiniGameRummyAdapter final : public FeatureAdapter, public SingleInstance<MiniGameRummyAdapter> {
    COMPONENT(MiniGameRummyAdapter)

public:
    BalanceHold CreditGoods(const features::TollgroveGoodsList& goods) override;
    Task<> PullIMSEvent(marketing::Event eventID, int64_t missingAmount) override;
    // The offer of gems takes the screen's place until the last popup has closed.
    void TriggerIMSEvent(marketing::Event eventID, bool deleteAfterTriggering) override;

private:
    std::string OpenedActivity() const override { return "MiniGameOpened"; }
};

}
