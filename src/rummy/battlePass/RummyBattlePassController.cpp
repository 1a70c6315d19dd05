/*
 * Runs the season's pass in rummy: it loads the plans, follows the progress, opens the road and
 * completes a purchase. The requests and popups are those of m_pass, whose events become credits,
 * messages and OnData here. A changed plan first puts its product on sale, then informs the
 * listeners and last runs an opening that marketing requested too early, kept in m_wanted.
 * Purchases from the cashier and those recovered from an earlier run both end in
 * CelebratePurchase. Its steps and those of the openings wait for the server, so they check the
 * state again afterwards.
 */
#include "rummy/battlePass/RummyBattlePassController.h"

#include "cardGames/comm/CommManagerJava.h"
#include "cardGames/goods/ReceivedGoods.h"
#include "cardGames/rewards/Balances.h"
#include "cardGames/rewards/GoodsReceivedPopup.h"
#include "cardGames/rewards/PrizeFlight.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "cardGames/store/CashierController.h"
#include "cardGames/store/PurchaseController.h"
#include "common/base/Log.h"
#include "common/goods/GoodsText.h"
#include "common/popups/PopupManager.h"
#include "common/services/LocalDataController.h"
#include "common/services/LoggerController.h"
#include "rummy/featureHost/FeatureAdapter.h"
#include "rummy/featureHost/GoodsConversion.h"
#include "rummy/lobby/FtueManager.h"

namespace rummy {

namespace {

constexpr const char* guideFlag = "GamePass_FTUE_Shown";
// Limits the last wait of CelebratePurchase, so that a road that doesn't open can't hold the
// routine forever.
constexpr double longestOpening = 10;

}

RummyBattlePassController::RummyBattlePassController()
    : m_pass(BattlePassRummyAdapter::Instance()->All(),
             CommManagerJava::Instance()->GetRestClient().APIServerUrl())
{
    ClaimInstance();
    m_pass.OnPlanChanged.Add(this, &RummyBattlePassController::OnPlanChanged);
    Model()->OnRefreshModel.Add(this, [this] { OnData.Raise(); });
    m_pass.OnVaultSeen.Add(this, [this] { OnData.Raise(); });
    m_pass.OnLeftoversPaid.Add(this, [this](const features::battlePass::BattlePassLeftovers& left) {
        // The goods are credited before the popup is queued, so they don't depend on the player
        // seeing it. The popup gets its own copy of the leftovers, since it may open much later.
        Balances::Credit(GetImsGoodsFromTollgrove(left.All()));
        PopupManager::Instance()->Tell(PopupManager::AddMode::Prize,
                                       {this, [this, left] { m_pass.OpenPassEndedPopup(left); }});
    });
    m_pass.OnLeftoversTaken.Add(this, [this](const Ref<SceneObject>& from) {
        PrizeFlight::standard.Fly(from,
                                  Balances::HoldBack(GetImsGoodsFromTollgrove(m_pass.Leftovers().All())));
    });
    ReceivedGoods::Added.Add(this, [this](const IMSGoodsList& goods) {
        // Goods without crowns don't move the pass, so they cause no request.
        if (!goods.crowns.empty())
            UpdateBattlePassProgress();
    });
    CashierController::Instance()->PurchaseCompleted.Add(this,
                                                         &RummyBattlePassController::OnPurchaseCompleted);
    // Once the player has closed the last popup, a waiting request is dropped, so that the road
    // doesn't open unexpectedly when the plans arrive.
    PopupManager::Instance()->OnLastPopupClosed.Add(this, [this] { m_wanted = nullptr; });
    LocalDataController::Instance()->AddRemoteSettingsLoadedListener(
        this, &RummyBattlePassController::ReadSettings);
}

void RummyBattlePassController::ReadSettings()
{
    Model()->hasMaxReached =
        LocalDataController::Instance()->GetSettingAsBool("IsBattlePassMaxReachedActive", true);
}

void RummyBattlePassController::Initialize()
{
    m_pass.SendBattlePassGetActivePlansCommand();
}

void RummyBattlePassController::OnPlanChanged()
{
    // The product is registered before the waiting request runs, as the screen that it opens may
    // offer the pass for sale.
    SellPass();
    OnData.Raise();
    // The exchange empties m_wanted before the call, so a request runs once even if showing it
    // leads to another change.
    if (const auto show = std::exchange(m_wanted, nullptr))
        show();
}

Task<> RummyBattlePassController::UpdateBattlePassProgress()
{
    if (!IsActive())
        co_return;
    co_await m_pass.SendBattlePassGetUserPlanProgressCommand();
    BattlePassRummyAdapter::Instance()->IMSPullEvents();
    const auto showNewStep = [this] {
        if (Model()->oldStage < Model()->currentStage) // The player has not opened the road meanwhile.
            OpenBattlePass(AddMode::AddToQueueEnd);
    };
    const bool cameWithPopup = PopupManager::Instance()->IsPopupShown(); // such as that of a mission
    // No news is queued if the road is already open or oldStage is -1. The stages are compared
    // again when the news gets its turn: 4 before and 5 now opens the road, while 5 and 5 does
    // nothing.
    if (cameWithPopup && !m_pass.IsOpen() && Model()->oldStage != -1)
        PopupManager::Instance()->Tell(PopupManager::AddMode::News, {this, showNewStep});
}

// --- the screen

Task<> RummyBattlePassController::OpenBattlePass(AddMode addMode, bool showUnlock)
{
    if (!IsActive())
        co_return;
    // The loading popup waits behind a popup that was clicked. A purchase has a wait of its own.
    const bool isClicked = addMode == AddMode::ShowImmediatelyAndRemoveOther && !showUnlock;
    const Owner wait;
    Waiting waiting;
    if (isClicked && PopupManager::Instance()->IsPopupShown()) {
        waiting = Waiting::ForServer();
        // The listener belongs to an owner local to this call and not to the controller, because
        // it concerns this one opening.
        Waiting::Left.Add(&wait, [this] { m_pass.CancelOpening(); });
    }
    const auto flags = ServerPlayerStateController::Instance();
    // A missing flag counts as 1, so the guide is shown only to players for whom 0 was stored.
    const bool isFirstTime = flags->GetInt(guideFlag, 1) == 0;
    const bool isShown =
        co_await m_pass.OpenBattlePassPopup({.showFTUE = isFirstTime, .showUnlocked = showUnlock}, addMode);
    // An opening that failed or was cancelled leaves the flag at 0, so the guide gets another
    // chance next time.
    if (!isShown)
        co_return;
    FtueManager::Instance()->SkipFtue("BattlePass");
    if (isFirstTime)
        flags->Set(guideFlag, 1);
}

void RummyBattlePassController::ShowPopupFromMarketing(std::optional<Offer> offer, AddMode addMode)
{
    const auto show = [this, offer, addMode] {
        const bool isClicked = addMode == AddMode::ShowImmediatelyAndRemoveOther;
        if (!offer)
            OpenBattlePass(addMode);
        else if (isClicked || Model()->UncollectedSteps() == 0) // It doesn't interrupt a player who collects.
            m_pass.ShowOffer(*offer, addMode);
    };
    // Before the plans have arrived there is nothing to show, so the request waits for
    // OnPlanChanged. Only one is kept, and a newer one replaces it.
    if (IsActive())
        show();
    else
        m_wanted = show;
}

// --- the season's pass

void RummyBattlePassController::SellPass()
{
    const auto* pass = Model()->PaidProduct();
    if (!pass)
        return;
    PurchaseController::Instance()->AddExternalPackage(pass->productID, pass->externalProductID);
    PurchaseController::Instance()->UpdatePurchaser();
    // The goods of a recovered purchase aren't known here. Passing null means that none are
    // announced, and that the road is queued as a prize instead of opening at once.
    if (CashierController::Instance()->TakeRecovered({pass->productID, pass->externalProductID}))
        CelebratePurchase(nullptr);
}

// It may also have been bought in an earlier run.
void RummyBattlePassController::OnPurchaseCompleted(const StorePackage& package, const GoodsPointer& goods)
{
    const auto isBought = [&](const features::battlePass::BattlePassProductModel& pass) {
        return package.IsSameAs({pass.productID, pass.externalProductID});
    };
    // Compares with both the pass on sale now and the one sold last, because a new plan may have
    // replaced the product during the payment.
    const auto* pass = Model()->PaidProduct();
    const auto& sale = m_pass.LastSale();
    if (!(pass && isBought(*pass)) && !(sale && isBought(sale->pass)))
        return;
    // Takes the purchase off the recovered ones, so that SellPass doesn't celebrate it again at
    // the next change of plan.
    CashierController::Instance()->TakeRecovered(package);
    CelebratePurchase(goods);
}

Task<> RummyBattlePassController::CelebratePurchase(GoodsPointer goods)
{
    const auto logger = LoggerController::Instance();
    // A copy, because the last sale may change during the waits below. If there is none,
    // PaidProduct must not be null, which both callers have made sure of.
    const auto sale = m_pass.LastSale();
    const std::string purchase =
        "Pass purchase completed | " + (sale ? sale->pass : *Model()->PaidProduct()).productID;
    Log(purchase);
    // The season may have ended while the player was paying. Then the payment brings other goods, or the next
    // season's pass.
    const auto hasEnded = [&] { return Model()->IsExpired() || (sale && sale->season != Model()->planID); };
    const std::string goodsText = goods ? GoodsText::Everything(*goods) : "";
    // The pass is left unpaid only if the season has ended and the payment brought goods in its
    // place.
    if (!hasEnded() || goodsText.empty())
        m_pass.SetPassPaid();
    // Remembers who has paid, since somebody else may be signed in when the long wait for the pass
    // is over.
    const foundation::SignIn payer;
    const bool areGoodsTold = !goods || CashierController::Instance()->HasReceipt();
    // Until the road is open, an open offer would sell the pass again.
    Waiting waiting = m_pass.IsOffering() ? Waiting::ForServer() : Waiting();
    co_await m_pass.SendBattlePassGetUserPlanProgressCommand();
    // A popup would end a search for an opponent, and cover the cards.
    const bool hasGoneOn = PopupManager::Instance()->PlaceOfPlayer() != PopupManager::lobby &&
                           !m_pass.IsOffering() && !m_pass.IsOpen();
    // Decides how the rest is told: a player who has moved on gets it queued as a prize, one who
    // is still waiting sees it at once.
    bool isElsewhere = hasGoneOn || waiting.IsLeft();
    const auto messageMode =
        isElsewhere ? PopupManager::AddMode::Prize : PopupManager::AddMode::ShowAndRemove;
    if (hasEnded()) {
        PopupManager::Instance()->ShowMessagePopup(
            goodsText.empty()
                ? "The season has ended.\nYour pass is for the next one."
                : Format("The Season's Road has closed.\nYou get {0} for your payment.", goodsText),
            messageMode);
        co_return co_await m_pass.AwaitPass();
    }
    // The goods can't be null here, because areGoodsTold is true when there are none.
    if (!areGoodsTold) // which have come with the pass
        GoodsReceivedPopup::Tell(Balances::HoldBack(*goods));
    Log(Format("The pass is unlocked: {0}", Model()->HasEligiblePaidPlan()));
    logger->SendLogDataToServer("BattlePassPurchase", "A pass was bought");
    if (!Model()->HasEligiblePaidPlan()) {
        LogWarning("The server has not unlocked the bought pass yet");
        logger->SendLogDataToServer("BattlePassPurchaseDuplicateError", purchase);
        m_pass.CloseOffer(); // The player must not pay twice.
        // Ends the wait for the server, as the message now takes its place.
        waiting = {};
        PopupManager::Instance()->ShowMessagePopup(
            "Thank you! Your pass is paid.\nThe Season's Road shows it in a moment.", messageMode);
        co_await m_pass.AwaitPass();
        const bool isUnlocked = payer.IsOfPresentPlayer() && Model()->HasEligiblePaidPlan();
        if (!isUnlocked || m_pass.IsOpen()) // An open road has unlocked itself.
            co_return;
        // The pass may have taken long to arrive and the player may be busy elsewhere, so the road
        // is queued and not opened directly.
        isElsewhere = true;
    }
    BattlePassRummyAdapter::Instance()->IMSPullEvents();
    const auto open = [this] { OpenBattlePass(AddMode::ShowImmediatelyAndRemoveOther, true); };
    if (isElsewhere || !goods) { // Without goods, the cashier says first that it is coming.
        PopupManager::Instance()->Tell(PopupManager::AddMode::Prize, {this, open});
        co_return;
    }
    open();
    const auto hasOpened = [this] { return !m_pass.IsOffering(); };
    // The waiting object lives until this routine ends. Staying here keeps it in place until the
    // offer has gone or the time limit is reached.
    co_await Until(hasOpened, longestOpening);
}

}
