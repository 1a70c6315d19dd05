#pragma once

#include "cardGames/marketing/offers/IMSOpenTablePopup.h"
#include "rummy/marketing/OfferedTable.h"

namespace rummy {

// Fills "Item_n" and "Button_n" of the content with rummy tables, their vouchers and the marks of features.
class RummyIMSOpenTablePopup : public IMSOpenTablePopup {
    COMPONENT(RummyIMSOpenTablePopup)

protected:
    void InstantiatePrefab() override;
};

}
