#pragma once

#include "dormant/common/marketing/MESBase.h"

namespace cardGames {

// Presents an offer of the older marketing format as a zone with coins and prices, so that the blocks of an
// IMSTemplatePopup can show it.
//
//     block->PopulateTemplate(ZoneOfOlderOffer(material), click);
IMSInteractionZoneMESWrapper ZoneOfOlderOffer(const MESMaterial& material);

}
