#pragma once

#include "common/popups/PlaceOfClick.h"
#include "common/popups/PopupManager.h"
#include "common/store/PurchaseTrackingData.h"
#include "common/store/StorePackage.h"
#include "foundation/SignIn.h"

namespace common {
enum class PurchaseFailReason : int32_t;
}

namespace cardGames {

struct PurchaseResult;

// The buy flow. It allows one purchase at a time, applies what was bought and tells the player how it ended.
//
//     CashierController::Instance()->BuyPackage(id, {.imsMetaData = zone->metadata}, true,
//     AddMode::ShowAndRemove);
class CashierController final : public Component, public SingleInstance<CashierController> {
    COMPONENT(CashierController)

public:
    using AddMode = PopupManager::AddMode;

    // Every BuyPackage ends in exactly one of these two events, and recovered purchases raise them too.
    // A view knows its own purchase by StorePackage::IsSameAs. The goods are null if only the next login
    // tells them, because the answer to the payment was lost.
    Event<StorePackage, GoodsPointer> PurchaseCompleted;
    // This carries the package id, or after a failed recovery the transaction id.
    Event<std::string> PurchaseCanceled;
    // Whether the event is about an earlier purchase, whose goods already have their receipt.
    bool IsRecovering() const { return m_isRecovering; }
    // Whether the event's goods have a receipt. Otherwise it is up to the listener that has bought them.
    bool HasReceipt() const { return m_isRecovering || m_last.showPurchasePopup; }
    // Such a purchase may complete before its feature knows what it sells. The feature then takes it here,
    // once.
    bool TakeRecovered(const StorePackage& package);
    // For a popup that sells these packages. It would sell one again whose purchase had seemed to fail, or
    // was made in an earlier run.
    void CloseWhenRecovered(PopupBase& offer, std::vector<StorePackage> packages);

    // The flag and the mode say whether and how the goods are shown afterwards.
    void BuyPackage(const StorePackage& package, const PurchaseTrackingData& purchaseTrackingData,
                    bool showPurchasePopup, AddMode purchasePopupAddMode);
    // Repeats the last purchase that was started, after a delay in real time.
    Routine BuyPackageAgain(double delay = 0);
    // For a view that meant to show the goods of its purchase itself, and has gone before the answer.
    void ShowGoodsOfPendingPurchase();
    bool IsPurchaseLocked() const { return m_purchaseLocked; }

    // The content of the store if the cashier names no bundle.
    const TemplatePointer& DefaultCashierPrefab() const { return m_defaultCashier; }

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    struct Request {
        StorePackage package{};
        PurchaseTrackingData trackingData{};
        bool showPurchasePopup = true;
        AddMode addMode = AddMode::ShowAndKeep;
        PlaceOfClick place{PopupManager::lobby}; // where the player is told how it ended
    };

    struct Recovered {
        StorePackage package;
        foundation::SignIn payer{};
        double time = Clock::RealNow();
    };

    void OnPaid();
    void TellThatPurchaseIsComing();
    void ShowLateNotice(const std::string& message, const PopupClosedDelegate& closed,
                        AddMode mode = AddMode::ShowAndKeep);
    void OfferSupport(const std::string& transaction);
    void OnPurchaseCompleted(const PurchaseResult& result);
    void OnSuccess(const PurchaseResult& result, const Request& request);
    void Complete(const PurchaseResult& result);
    void OnFailure(const PurchaseResult& result, const Request& request);
    void ExplainFailure(const PlaceOfClick& place, std::optional<PurchaseFailReason> reason, bool isFinal);
    void ShowGoods(const PurchaseResult& result, AddMode mode, const BalanceHold& credited);
    void CloseNotices(bool isRecovery);
    Routine ShowGoodsUnlessMiniGameOpens(GoodsPointer goods, BalanceHold credited);
    Routine UnlockSoon();
    void PurchaseAnswerPopupClosed();

    TemplatePointer m_defaultCashier;

    bool m_isRecovering = false;
    std::vector<Recovered> m_recovered; // that no feature has taken
    bool m_purchaseLocked = false;
    bool m_isAwaitingAnswer = false; // nothing releases the lock meanwhile
    Routine m_unlock;
    Waiting m_waiting; // for the store, and then for the server
    Request m_last;
    std::vector<Ref<PopupBase>> m_notices; // about purchases that take time
    std::optional<PurchaseFailReason> m_lastFailReason;
    int m_numOfLastFailure = 0; // in a row, with that reason
};

}
