#pragma once

#include "features/battlePass/BattlePassModel.h"
#include "features/framework/screen/FeatureController.h"
#include "foundation/PaidPlan.h"

namespace features::battlePass {

// The popups that sell the season's pass: plainly, with what the reached steps would bring, or after a
// collected prize.
enum class BattlePassOffer { Activate, Completed, Rewards };

// Asks the server for the season and the player's progress, opens the ladder and the offers of the pass, and
// collects prizes.
class BattlePassController final : public FeatureController, public SingleInstance<BattlePassController> {
public:
    BattlePassController(const GameAdapters& host, std::string battlePassHost);

    Ref<BattlePassModel> Model() { return &m_model; }

    Event<> OnPlanChanged; // also when it has ended
    // The server has paid them. The host credits them, and calls OpenPassEndedPopup when the player has time.
    Event<const BattlePassLeftovers&> OnLeftoversPaid;
    Event<const Ref<SceneObject>&> OnLeftoversTaken; // The player has taken them from this place.
    Event<> OnPrizesCollected;
    Event<> OnVaultSeen; // Its coins are no news any more.

    Task<> SendBattlePassGetActivePlansCommand();
    Task<bool> SendBattlePassGetUserPlanProgressCommand(); // false after a failure

    // --- the ladder
    struct Opening {
        bool showFTUE = false;     // leads the player to the first prize
        bool showUnlocked = false; // celebrates the pass that was just bought
    };
    Task<bool> OpenBattlePassPopup(Opening opening, TollgrovePopupAddMode addMode);
    void ClosePopup(); // The player leaves, and may get an offer.
    // The next prize can be collected while the goods of this one fly.
    Task<> CollectStep(Tier tier, int index, Ref<SceneObject> from);
    void StoreVault(); // The player has seen the vault's coins.
    // Whether the ladder shows the season's pass as the player's. Its locks open after the celebration.
    bool IsPassUnlocked() const { return m_model.HasEligiblePaidPlan() && !m_opening.showUnlocked; }
    void EndCelebration();

    // --- the season's pass
    bool IsPopupEligibleToOpen() const; // The pass is for sale, and the player has none.
    // Does nothing while another offer is open or waits. An open ladder makes room, and comes back
    // afterwards. From the fifth step on, the plain offer shows what the steps would bring.
    void ShowOffer(BattlePassOffer offer, TollgrovePopupAddMode addMode);
    // Returns false for an offer that still waits behind other popups.
    bool IsOffering() const { return m_isOffering && m_offer; }
    void Activate(); // The player asks for the pass.
    std::string PassPrice() const;
    void PurchasePass();
    struct Sale {
        int season;
        BattlePassProductModel pass;
    };
    // What the player has begun to pay for last. Its season may be over when the payment arrives.
    const std::optional<Sale>& LastSale() const { return m_sale; }
    void CloseOffer(); // returns to the ladder if that was left for the offer
    void SetPassPaid();
    // The player has paid, and the server has yet to unlock the pass.
    bool IsPassOnItsWay() const
    {
        return m_model.HasActivePlan() && !m_model.HasEligiblePaidPlan() && m_paidSeason.Is(m_model.planID);
    }
    Task<> AwaitPass();                                                           // while it is on its way
    const TollgroveGoodsList& CollectedPrize() const { return m_collectedPrize; } // the last one

    Task<> OpenPassEndedPopup(BattlePassLeftovers leftovers);
    const BattlePassLeftovers& Leftovers() const { return m_leftovers; } // that the popup shows
    void CollectLeftovers(const Ref<SceneObject>& from);

    // For testers.
    enum class Pass { NotOwned, Owned };
    void SendPurgePlanCheat();
    void SendSetBalanceCheat(int balance); // is added to the present crowns
    void SendSetStepCheat(int step);
    void SendSetTierCheat(Pass pass);

protected:
    Task<> Refresh() override { return SendBattlePassGetActivePlansCommand(); }
    void ForgetPlan() override;
    std::string ClosedMessage() const override;
    Task<bool> PrepareScreen() override;
    Task<TemplatePointer> FindScreen() override;
    void FillScreen(const Ref<SceneObject>& content) override;
    void OnBack() override { ClosePopup(); }

private:
    Task<SpritePointer> LoadPicture(std::string path);
    Task<> LoadPictures(); // those that are missing

    void LoadOldValues();
    void StoreOldValues();

    Task<> OfferPass(BattlePassOffer offer, TollgrovePopupAddMode addMode);

    Task<> Cheat(Query<bool> cheat);

    BattlePassModel m_model;
    TollgroveRemoteAssetManager m_content;

    Opening m_opening;
    TollgroveGoodsList m_collectedPrize;
    int m_deliveries = 0; // of prizes that still fly
    Ref<ITollgrovePopupRef> m_offer;
    bool m_isOffering = false;      // The offer may wait behind other popups.
    bool m_returnsToLadder = false; // after the offer
    std::optional<Sale> m_sale;
    foundation::PaidPlan m_paidSeason;

    BattlePassLeftovers m_leftovers;
    Ref<ITollgrovePopupRef> m_passEndedPopup;
};

ENUM_NAMES(BattlePassController::Pass, NotOwned, Owned)

}
