/*
 * Takes one purchase at a time from the click to the receipt. BuyPackage notes the request in
 * m_last, locks the store and hands over to the PurchaseController, whose answer arrives in
 * OnPurchaseCompleted; that ends the wait, shows goods or a failure, and raises PurchaseCompleted
 * or PurchaseCanceled. m_isAwaitingAnswer ends with the answer, while m_purchaseLocked lasts until
 * a second later or until the answer's popup closes. Recovered purchases take the same path at any
 * time, and must leave the request under way untouched.
 */
#include "cardGames/store/CashierController.h"

#include "cardGames/account/BanUserPopup.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/rewards/Balances.h"
#include "cardGames/rewards/GoodsReceivedPopup.h"
#include "cardGames/services/WebExternalController.h"
#include "cardGames/store/MiniGameOffer.h"
#include "cardGames/store/PurchaseController.h"
#include "cardGames/store/PurchaseFailedPopup.h"
#include "common/base/Log.h"
#include "common/marketing/IMSController.h"
#include "common/platform/analytics/TrackingManager.h"
#include "common/popups/MessagePopup.h"
#include "common/popups/QuestionPopup.h"

namespace cardGames {

REGISTER_COMPONENT(CashierController, m_defaultCashier)

namespace {

constexpr double longestCover = 30;          // The store's own dialog covers the screen as long as necessary.
constexpr double longestWaitForFeature = 60; // Later it may sell the same package anew.
constexpr int failuresUntilFinalForm = 3;
constexpr int restorePurchaseSubject = 2; // of the support form

bool IsBannedFromPurchases(const CommonUser& user)
{
    return user.accountStatus == CommonUser::AccountStatus::BanFromPurchase ||
           user.accountStatus == CommonUser::AccountStatus::BanFromVideoAndPurchase;
}

// A failed recovery says nothing about other purchases of its package, so it goes by its transaction.
const std::string& IdOfFailure(const PurchaseResult& result)
{
    return result.transaction.empty() ? result.package.id : result.transaction;
}

}

void CashierController::OnCreated()
{
    const auto purchases = PurchaseController::Instance();
    purchases->OnPurchaseCompletedCallback.Add(this, &CashierController::OnPurchaseCompleted);
    purchases->PaymentMade.Add(this, &CashierController::OnPaid);
    purchases->LatePaymentFailed.Add(this, [this](PurchaseFailReason reason) {
        CloseNotices(false);
        ExplainFailure(m_last.place, reason, false);
    });
    Waiting::Left.Add(this, [this] {
        // Left is raised for other waits too; only leaving the purchase's own one matters here.
        if (!m_waiting.IsLeft())
            return;
        m_waiting = {}; // The player may leave another wait before the answer comes.
        TellThatPurchaseIsComing();
    });
}

void CashierController::OnFirstFrame()
{
    // Whoever leaves during a long wait leaves the view that meant to show the goods, too.
    PopupManager::Instance()->OnLastPopupClosed.Add(this, [this] {
        if (m_isAwaitingAnswer)
            ShowGoodsOfPendingPurchase();
    });
}

void CashierController::BuyPackage(const StorePackage& package,
                                   const PurchaseTrackingData& purchaseTrackingData, bool showPurchasePopup,
                                   AddMode purchasePopupAddMode)
{
    Log(Format("Buying the package {0}. Its popup: {1}", package.id, purchasePopupAddMode), Module::IAP);
    // Both refusals raise PurchaseCanceled, so whoever listens isn't left waiting. They come
    // before m_last is written, which a pending purchase still needs.
    if (IsBannedFromPurchases(*ModelManager::Instance()->user)) {
        PopupManager::Instance()->Show<BanUserPopup>(AddMode::ShowAndRemove, {},
                                                     CommonUser::AccountStatus::BanFromPurchase);
        return PurchaseCanceled.Raise(package.id);
    }
    if (m_purchaseLocked) {
        // In the second after an answer the store can be locked with nothing on its way, so the
        // click is refused without a notice.
        if (m_isAwaitingAnswer)
            TellThatPurchaseIsComing();
        return PurchaseCanceled.Raise(package.id);
    }

    m_last = {package, purchaseTrackingData, showPurchasePopup, purchasePopupAddMode,
              PlaceOfClick(PopupManager::Instance()->PlaceOfPlayer())};
    m_purchaseLocked = m_isAwaitingAnswer = true;
    // Closing the last answer's popup can unlock the store before UnlockSoon has run out. Unlocked
    // at 0.3 seconds and clicked at 0.5, this purchase would lose its lock at 1.0 if the old
    // routine went on.
    m_unlock.Stop();
    m_waiting = Waiting::Begin(longestCover);
    const std::string& metadata = purchaseTrackingData.imsMetaData;
    AnalyticsController::Instance()->LogEvent(
        "Purchase_start",
        {{"PackageID", package.id}, {"ImsMetadata", metadata.empty() ? "No metadata found." : metadata}});
    // Comes last, so that an answer given inside the call finds the state complete.
    PurchaseController::Instance()->MakePurchase(package, purchaseTrackingData);
}

Routine CashierController::BuyPackageAgain(double delay)
{
    // Copied before the delay, during which another purchase may overwrite m_last. BuyPackage then
    // checks ban and lock as for a new click.
    const Request last = m_last;
    co_await RealSeconds(delay);
    BuyPackage(last.package, last.trackingData, last.showPurchasePopup, last.addMode);
}

void CashierController::ShowGoodsOfPendingPurchase()
{
    // Takes effect only while the answer is pending, because OnPurchaseCompleted copies m_last
    // when it arrives.
    m_last.showPurchasePopup = true;
    m_last.addMode = AddMode::ShowAndKeep; // over a feature's screen, which may stay open for long
}

void CashierController::OnPaid()
{
    m_waiting = Waiting::ForServer(true, "Your purchase is on its way…");
}

// The receipt takes the place of this notice.
void CashierController::TellThatPurchaseIsComing()
{
    ShowGoodsOfPendingPurchase();
    ShowLateNotice("Your purchase is on its way.\nYou will see it as soon as it is here.", {});
}

void CashierController::ShowLateNotice(const std::string& message, const PopupClosedDelegate& closed,
                                       AddMode mode)
{
    const auto fill = [=, this](MessagePopup& popup) {
        popup.SetMessage(message);
        m_notices.emplace_back(&popup);
    };
    PopupManager::Instance()->AddPopupToQueue<MessagePopup>("MessagePopup", mode, closed, fill);
}

void CashierController::OfferSupport(const std::string& transaction)
{
    if (!PurchaseController::Instance()->IsUncredited(transaction)) // It has arrived meanwhile.
        return;
    const auto askSupport = [transaction] {
        WebExternalController::OpenSupportPage(restorePurchaseSubject,
                                               "Restore purchase issue, transaction number: " + transaction);
    };
    const auto fill = [=, this](QuestionPopup& popup) {
        popup.SetTexts({},
                       "An earlier purchase has not arrived yet.\nIf it doesn't come, support will need this "
                       "number:\n" +
                           transaction,
                       "OK", "Ask support");
        popup.noAction = Unowned(askSupport);
        m_notices.emplace_back(&popup);
    };
    PopupManager::Instance()->AddPopupToQueue<QuestionPopup>("QuestionPopup", AddMode::ShowAndKeep, {}, fill);
}

// --- the answer

// The notices about purchases are out of date, and would come back after the receipt. A recovered purchase
// had been paid, so it says nothing about one whose payment has failed.
void CashierController::CloseNotices(bool isRecovery)
{
    const auto popups = PopupManager::Instance();
    // The member is emptied before the loop, so whatever a withdrawal sets off can't change the
    // list being walked.
    for (const auto& notice : std::exchange(m_notices, {}))
        popups->Withdraw(notice);
    const bool wasPaid = m_lastFailReason == PurchaseFailReason::SignatureInvalid ||
                         m_lastFailReason == PurchaseFailReason::ExistingPurchasePending;
    // A purchase's own answer withdraws the failure popup in any case. A recovery does so only if
    // the last reason was SignatureInvalid or ExistingPurchasePending, since it may be that very
    // purchase.
    if (!isRecovery || wasPaid)
        popups->Withdraw(popups->Object()->GetBelow<PurchaseFailedPopup>());
}

void CashierController::OnPurchaseCompleted(const PurchaseResult& result)
{
    Log(result.success ? "The purchase has succeeded" : "The purchase has failed", Module::IAP);
    // Runs before the handlers, because it judges by m_lastFailReason, which they change, and
    // because it would withdraw the popups they open.
    CloseNotices(result.recovery);
    // A recovered purchase may arrive while another one is under way, and must not end that.
    if (!result.recovery) {
        m_isAwaitingAnswer = false;
        m_unlock = UnlockSoon();
        m_waiting = {};
    }
    // A copy, as a handler may start the next purchase and overwrite m_last. A recovery gets an
    // empty request, since m_last belongs to another purchase.
    const Request request = result.recovery ? Request() : m_last;
    // Clears m_isRecovering on all ways out of this method. CloseWhenRecovered reads the flag
    // while PurchaseCompleted is being raised.
    const struct Recovery {
        bool& isOn;
        ~Recovery() { isOn = false; }
    } recovery{m_isRecovering = result.recovery};
    if (result.success)
        return OnSuccess(result, request);
    OnFailure(result, request);
    // An answer can lack success and yet be credited, as with a late payment; listeners then hear
    // of a completed purchase. OnSuccess raises that event itself.
    if (result.isCredited)
        Complete(result);
    else
        PurchaseCanceled.Raise(IdOfFailure(result));
}

void CashierController::OnSuccess(const PurchaseResult& result, const Request& request)
{
    IMSController::Instance()->POGDuplicationRemover();
    // HoldBack is an argument of Credit, so it has run before Credit begins. The hold then goes
    // along to the receipt.
    const BalanceHold credited =
        Balances::Credit(*result.goods, {.coins = result.newCoinsBalance}, Balances::HoldBack(*result.goods));

    CommonUser& user = *ModelManager::Instance()->user;
    // Only the step from NonPaying to Paying reports a first deposit, so later purchases don't
    // repeat it.
    if (user.userType == CommonUser::UserType::NonPaying) {
        user.userType = CommonUser::UserType::Paying;
        TrackingManager::Instance()->AppsFlyerTrackEvent("First_deposit");
    }

    const auto tell = [=, this] {
        if (request.showPurchasePopup)
            ShowGoods(result, request.addMode, credited);
        if (result.goods->CoinsValue() > 0)
            IMSController::Instance()->TriggerEvent(IMSController::SuccessDeposit, true);
    };
    request.place.Answer({this, tell}, credited);

    m_lastFailReason.reset();
    m_numOfLastFailure = 0;
    Complete(result);
}

void CashierController::Complete(const PurchaseResult& result)
{
    // Noted before the event, so that a listener can already call TakeRecovered; a feature that
    // isn't open yet can ask later.
    if (result.recovery)
        m_recovered.push_back({result.package});
    PurchaseCompleted.Raise(result.package, result.goods);
}

bool CashierController::TakeRecovered(const StorePackage& package)
{
    // Matches are removed as they are found, so a recovery is reported once. Package and player
    // have to be the same, and the age below the limit: 59 passes, 60 doesn't.
    return std::erase_if(m_recovered, [&](const Recovered& purchase) {
               return purchase.package.IsSameAs(package) && purchase.payer.IsOfPresentPlayer() &&
                      Clock::RealNow() - purchase.time < longestWaitForFeature;
           }) > 0;
}

void CashierController::CloseWhenRecovered(PopupBase& offer, std::vector<StorePackage> packages)
{
    // An ordinary purchase leaves the offer open; only during a recovery does a match with one of
    // its packages withdraw it.
    PurchaseCompleted.Add(&offer, [=, this, &offer](const StorePackage& bought, const auto&) {
        const auto isBought = [&](const StorePackage& package) { return package.IsSameAs(bought); };
        if (m_isRecovering && std::ranges::any_of(packages, isBought))
            PopupManager::Instance()->Withdraw(&offer);
    });
}

void CashierController::ShowGoods(const PurchaseResult& result, AddMode mode, const BalanceHold& credited)
{
    const auto popups = CardGamesPopupManager::Instance();
    if (result.goods->IsEmpty()) // a season's pass, for example
        return popups->ShowMessagePopup("Your purchase is here.\nYou'll find it where you bought it.", mode,
                                        true, {this, &CashierController::PurchaseAnswerPopupClosed});
    PurchaseController::Instance()->lastGoodsList.push_back(result.goods);
    GoodsReceivedPopup::Open(mode, credited, result.goods, result.recovery,
                             {this, &CashierController::PurchaseAnswerPopupClosed});
    if (GoodsReceivedPopup::IsShownByMiniGame(*result.goods))
        ShowGoodsUnlessMiniGameOpens(result.goods, credited);
}

// The offer of the mini game may fail to load or be dropped from the queue. The player must still see the
// goods.
Routine CashierController::ShowGoodsUnlessMiniGameOpens(GoodsPointer goods, BalanceHold credited)
{
    const auto popups = PopupManager::Instance();
    const foundation::SignIn payer;
    // Waits a frame before the first look. It ends without a receipt once the offer is shown or
    // another player is signed in, and goes on while other popups are up. With no popup left and
    // no offer seen, the goods still have to be shown.
    do {
        co_await NextFrame();
        if (MiniGameOffer::IsShown() || !payer.IsOfPresentPlayer())
            co_return;
    } while (popups->ActivePopupCount() > 0);
    const auto withoutFlags = std::make_shared<const IMSGoodsList>(*goods);
    GoodsReceivedPopup::Open(AddMode::DontShowIfPopupShown, credited, withoutFlags);
}

void CashierController::OnFailure(const PurchaseResult& result, const Request& request)
{
    // Nothing is shown, logged or counted for a failure already reported, though
    // OnPurchaseCompleted still raises its event.
    if (result.isReported)
        return;
    if (result.latePayment) {
        const std::string message = Format("Your purchase is {0}.\nYou will see it as soon as it is here.",
                                           result.isCredited ? "on its way" : "not complete yet");
        const PopupClosedDelegate closed(this, &CashierController::PurchaseAnswerPopupClosed);
        // The goods come with a login, which waits until the store has closed.
        const AddMode mode = result.isCredited ? AddMode::ShowAndRemove : AddMode::ShowAndKeep;
        return request.place.Answer({this, [=, this] { ShowLateNotice(message, closed, mode); }});
    }

    // Counts failures in a row with the same reason, and so must precede the line that overwrites
    // the last one. Reasons A, A, B give 1, 2, 1; A three times gives 3, which makes the popup
    // final.
    m_numOfLastFailure = result.failReason == m_lastFailReason ? m_numOfLastFailure + 1 : 1;
    m_lastFailReason = result.failReason;
    const std::string reason = result.failReason ? Format("{0}", *result.failReason) : "";
    AnalyticsController::Instance()->LogEvent(
        "Purchase_Failed",
        {{"PackageID", IdOfFailure(result)},
         {"Details", result.recovery ? "Failed to recover last purchase, " + reason : reason}});
    // OfferSupport checks the transaction when its turn comes, so a purchase that has arrived by
    // then needs no popup.
    if (result.recovery)
        return PopupManager::Instance()->Tell(
            AddMode::Prize, {this, [this, transaction = result.transaction] { OfferSupport(transaction); }});
    // For a request without a receipt popup, the first failure is final already.
    const bool isFinal = m_numOfLastFailure >= failuresUntilFinalForm || !request.showPurchasePopup;
    ExplainFailure(request.place, result.failReason, isFinal);
}

void CashierController::ExplainFailure(const PlaceOfClick& place, std::optional<PurchaseFailReason> reason,
                                       bool isFinal)
{
    const PopupClosedDelegate closed(this, &CashierController::PurchaseAnswerPopupClosed);
    place.Answer({this, [=] {
                      PopupManager::Instance()->Show<PurchaseFailedPopup>(AddMode::ShowAndKeep, closed,
                                                                          reason, isFinal);
                  }});
}

// --- the lock

Routine CashierController::UnlockSoon()
{
    // Unlocks even if the answer's popup stays open or none was shown. BuyPackage stops this
    // routine when the next purchase begins sooner.
    co_await RealSeconds(1);
    Log("The store takes the next purchase", Module::IAP);
    m_purchaseLocked = false;
}

void CashierController::PurchaseAnswerPopupClosed()
{
    // The popup may belong to an earlier purchase and close while a newer one is under way, whose
    // lock has to stay.
    if (m_isAwaitingAnswer)
        return;
    Log("The store takes the next purchase", Module::IAP);
    m_purchaseLocked = false;
}

}
