/*
 * Has the base popup create its content first, then fills in the zone's tables and passes each
 * button's entry number to OnClick.
 */
#include "rummy/marketing/RummyIMSOpenTablePopup.h"

namespace rummy {

REGISTER_COMPONENT(RummyIMSOpenTablePopup)

void RummyIMSOpenTablePopup::InstantiatePrefab()
{
    IMSPopup::InstantiatePrefab();
    FillOfferedTables(m_prefabInstance, *m_iZone, LayoutVersion().value_or(0), false,
                      [this](const Ref<SceneObject>& button, int entry) {
                          WireButton(button, [this, entry] { OnClick(entry); });
                      });
}

}
