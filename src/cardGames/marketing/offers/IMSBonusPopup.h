#pragma once

#include "cardGames/marketing/offers/IMSGoodsViewPopup.h"

namespace cardGames {

// Shows the goods of a marketing bonus. Its button runs the zone's action once, and once more after the popup
// has come back from behind a message. A gift that is not collected comes with the next login.
class IMSBonusPopup final : public IMSGoodsViewPopup {
    COMPONENT(IMSBonusPopup)

private:
    void InstantiatePrefab() override;
    void OnClick(int index) override;

    bool m_idempotency = false; // the button was pressed since the popup came to the front
};

// Shows any downloaded zone that has no popup of its own. Each press of "actionBtn" runs the zone's action.
class IMSBundlePopup final : public IMSGoodsViewPopup {
    COMPONENT(IMSBundlePopup)

private:
    void InstantiatePrefab() override;
    void OnClick(int index) override;
};

}
