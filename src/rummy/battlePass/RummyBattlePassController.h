#pragma once

#include "common/goods/IMSGoodsList.h"
#include "common/store/StorePackage.h"
#include "features/battlePass/BattlePassController.h"

namespace rummy {

// The battle pass in this game: it counts crowns, sells the season's pass and has a place among the offers.
// It exists from the feature's level on.
class RummyBattlePassController final : public Owner, public SingleInstance<RummyBattlePassController> {
public:
    using AddMode = features::TollgrovePopupAddMode;
    using Offer = features::battlePass::BattlePassOffer;

    RummyBattlePassController();

    void Initialize(); // asks the server for the season and the player's progress
    Ref<features::battlePass::BattlePassModel> Model() { return m_pass.Model(); }
    bool IsActive() { return Model()->HasActivePlan(); }

    Event<> OnData; // the answer of a function above may have changed

    Task<> OpenBattlePass(AddMode addMode, bool showUnlock = false);

    // Marketing wants the pass or one of its offers. This waits for the season's data, but not beyond the
    // last popup that is open now.
    void ShowPopupFromMarketing(std::optional<Offer> offer, AddMode addMode);

private:
    void ReadSettings();
    void OnPlanChanged();
    Task<> UpdateBattlePassProgress(); // the player has won crowns
    void SellPass();
    void OnPurchaseCompleted(const StorePackage& package, const GoodsPointer& goods);
    Task<> CelebratePurchase(GoodsPointer goods);

    features::battlePass::BattlePassController m_pass;
    std::function<void()> m_wanted; // by marketing, as soon as the data is there
};

}
