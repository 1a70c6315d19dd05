#pragma once

#include "cardGames/marketing/offers/IMSPopup.h"

namespace cardGames {

// The base of offers that sell one package whose prize the server draws. It buys the package, tells its
// outcome from that of any other purchase, and asks before the player leaves. The content's animator shows
// the prize, so no popup of received goods is opened for it.
class PrizeDrawPopup : public IMSPopup {
    COMPONENT(PrizeDrawPopup)

public:
    void OnBack() override;

protected:
    // Places the content and reads the offer into m_dynamicContentPO.
    void InstantiatePrefab() override;
    void OnDestroyed() override;

    // Ends in exactly one of the two calls below. It does nothing while a purchase is under way.
    void Buy();
    bool IsBuying() const { return m_isBuying; }
    virtual void PurchaseCompleted(const GoodsPointer& goodsList) = 0;
    virtual void PurchaseCanceled(const std::string& packageId) = 0;

    void AskBeforeLeaving(const std::string& question, const GoodsPointer& topPrize, Callback<> leave);
    void ChangeCloseAlpha(float alpha); // the button can be used only at 1

    std::string Price() const;
    bool HasTrigger(const std::string& name) const;
    bool Fire(const std::string& trigger); // returns false if the content lacks it
    void PlayAppearance();

private:
    StorePackage Package() const;
    void HideQuestion();

    Ref<motion::Animator> m_anim;
    bool m_isBuying = false;
    bool m_quitIsShown = false;
};

}
