#pragma once

#include "cardGames/marketing/offers/IMSGoodsViewPopup.h"
#include "common/popups/PlaceOfClick.h"
#include "common/store/Cashier.h"

namespace cardGames {

// The store: a page of coin packages and, if the marketing data has a zone "POG", a page of gems. Its content
// is the built-in template or the bundle that the cashier names. docs/store.md lists the nodes.
class IMSCashierPopup final : public IMSGoodsViewPopup {
    COMPONENT(IMSCashierPopup)

public:
    static void Open(std::optional<PopupManager::AddMode> mode, bool openGemsStore = false,
                     bool openGemsStoreFromMiniGame = false, OpenType openType = OpenType::Other);
    static bool SellsGems();
    static void OpenGems(); // a mini game that is open comes back afterwards

    void Init(std::shared_ptr<Cashier> cashier, bool openGemsStore, bool openGemsStoreFromMiniGame,
              OpenType openType);
    void LoadCoinStore() { SwitchTo(CurrentStore::Coins); }
    void LoadGemStore() { SwitchTo(CurrentStore::Gems); }

    void ReopenPopup();

    void Close() override;
    void OnClose() override;

private:
    Task<> Refresh(); // by opening it anew, as soon as it is in front and nothing is being paid

    enum class CurrentStore { Coins, Gems };
    using Package = std::shared_ptr<CashierItem>;

    TemplatePointer BuiltInContent() const override;
    void InstantiatePrefab() override;
    void OnDestroyed() override;
    void LinkBanners();
    void SetUpPageButtons();
    Routine SetUpCloseButton();
    Routine ShowTimeUntilUpdate(Ref<SceneObject> timer);

    void SwitchTo(CurrentStore page);
    void BuildPage();
    // Shows as many items as there are offers, and returns them. A missing one is null.
    std::vector<Ref<SceneObject>> ShowItems(size_t count) const;
    void BuildCoinPage();
    void BuildGemPage();
    void FillOldPackage(const Package& package, const Ref<SceneObject>& item);
    void FillOldVouchers(const IMSGoodsList& goods, const Ref<SceneObject>& panel);

    void Buy(const Package& package);
    Routine LockCloseButton();

    std::shared_ptr<Cashier> m_cashier;
    Ref<SceneObject> m_container;
    CurrentStore m_currentStore = CurrentStore::Coins;
    bool m_openGemsStore = false;
    bool m_wasOpenedFromMiniGame = false;
    bool m_isLeft = true; // when it closes, so that an offer may follow
    bool m_isOutdated = false;
    std::optional<PlaceOfClick> m_place;
    bool m_mayClose = true;
    Routine m_closeLock;
};

}
