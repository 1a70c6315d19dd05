#pragma once

#include "common/popups/PopupBase.h"
#include "common/rewards/Bonus.h"

namespace cardGames {

// The base of the popups that show a bonus and send its coins to the coin box.
class BonusPopup : public PopupBase {
    COMPONENT(BonusPopup)

public:
    static constexpr double bonusOpenDelay = 0.7; // before a bonus collects itself

    void Show(PopupManager* manager) override;
    void OnClose() override {} // It closes when its bonus has been collected.

protected:
    using BonusTypes = Bonus::BonusTypes;
    using Award = std::shared_ptr<BonusAwarded>;

    static void PlaySoundFor(const IMSGoodsList& goods);
    // Disables the button, and shows its child "Working" in place of its caption.
    static void ShowWorking(const Ref<ui::Button>& button);
    // For a bonus that collects itself: removes the place of the button.
    void RemoveFooter();

    // Ends the popup's part in a claim; the award is null if that has failed. OnCoinsLanded follows an award
    // with coins, and otherwise the popup closes.
    void OnBonusClaimed(Award awarded);
    virtual void OnCoinsLanded() { HideWhenRead(); }
    virtual void OnCollectedWithoutCoins() { HideWhenRead(); }
    // A bonus that collects itself stays long enough to be read, also where no coins can fly, as at a table.
    Routine HideWhenRead();

    Ref<SceneObject> m_coinsEmitter;
    Ref<SceneObject> m_footer; // with the button

private:
    double m_shownSince = 0; // in real time
};

}
