#pragma once

#include "common/store/PlatformStore.h"

namespace common {

// The purchase service of the desktop, which charges nothing. A dialog lets the player choose how a purchase
// ends. Accepted purchases are kept in a file until they are confirmed, so they survive a crash.
class TestStore final : public Component, public PlatformStore {
    COMPONENT(TestStore)

public:
    static constexpr auto pendingFile = "test-store.json";

    void Initialize(const Definitions& products, Ref<Listener> listener) override;
    void FetchAdditionalProducts(const Definitions& products,
                                 std::function<void(std::optional<std::string>)> done) override;
    std::optional<Product> FindProduct(const std::string& id) const override;
    void StartPurchase(const std::string& id, const std::string& account) override;
    void ConfirmPendingPurchase(const Product& product) override;
    std::string PlatformName() const override { return "Desktop"; }

private:
    struct Pending {
        Product product;
        bool isDeferred = false; // the payment goes through by the next start
    };

    void Register(const Definitions& products);
    void Load();
    bool Save() const; // returns false, after logging the reason, if that is not possible
    Routine Deliver(double delay);
    Routine Fail(std::optional<Product> product, PurchaseFailReason reason);
    void ShowDialog(bool show);

    // The buttons of the dialog.
    void Buy();
    void Cancel();
    void Decline();
    void LeavePending();
    Product CloseDialog();
    std::optional<Product> Accept(bool isDeferred);

    Ref<SceneObject> m_dialog;
    Ref<SceneObject> m_coveredSpinner; // that of the waiting indication, or null
    Ref<ui::LabelBase> m_price;
    Ref<ui::LabelBase> m_productName;

    Ref<Listener> m_listener;
    std::map<std::string, Product> m_products;
    std::vector<Pending> m_pending;
    std::optional<Product> m_offered; // in the open dialog
    Routine m_delivery;
};

}
