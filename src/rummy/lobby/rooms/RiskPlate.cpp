/*
 * Switches a tile's risk plate on or off by whether the offer's risk text is empty.
 */
#include "rummy/lobby/rooms/RiskPlate.h"

#include "common/base/FindDeepChild.h"
#include "rummy/models/TableTexts.h"

namespace rummy {

void ShowRisk(const Ref<SceneObject>& tile, const RummySitAndGoMatch& offer)
{
    const std::string risk = RiskText(offer);
    SetDeepActive(tile, "Risk", !risk.empty());
    SetDeepText(tile, {"RiskText"}, risk);
}

}
