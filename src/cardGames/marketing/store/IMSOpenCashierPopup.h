#pragma once

#include "cardGames/marketing/offers/IMSPopup.h"

namespace cardGames {

// Advertises the store with its best bonus, and opens it.
class IMSOpenCashierPopup final : public IMSPopup {
    COMPONENT(IMSOpenCashierPopup)

private:
    void InstantiatePrefab() override;
};

}
