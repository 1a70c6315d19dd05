#include "rummy/marketing/RummyIMSOpenTablePopup.h"

#include "common/base/FindDeepChild.h"

namespace rummy {

REGISTER_COMPONENT(RummyIMSOpenTablePopup)

void RummyIMSOpenTablePopup::InstantiatePrefab()
{
    IMSPopup::InstantiatePrefab();
    // One bundle may serve several games.
    SetDeepActive(Object(), "OT_Spades", false);
    m_openTableContainer = FindDeepChild(Object(), "OT_Rummy");
    if (m_openTableContainer)
        m_openTableContainer->SetActive(true);
    else
        m_openTableContainer = m_prefabInstance;
    FillOfferedTables(m_openTableContainer, *m_iZone, LayoutVersion().value_or(0), false,
                      [this](const Ref<SceneObject>& button, int entry) {
                          WireButton(button, [this, entry] { OnClick(entry); });
                      });
}

}
