#pragma once

#include "cardGames/marketing/offers/IMSPopup.h"

namespace cardGames {

// The base of a game's popup that offers tables to play at, one for each entry of the zone.
class IMSOpenTablePopup : public IMSPopup {
    COMPONENT(IMSOpenTablePopup)

public:
    // Shows the offer as a part of the variant room, if that is open.
    static void OpenInVariantRoom(const ZonePointer& zone);

protected:
    void OnClick(int index); // joins that entry's table
};

}
