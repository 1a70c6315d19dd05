#include "qa/admin/QAAdminPanelPopup.h"

#include "engine/scene/Members.h"

namespace qa {

REGISTER_COMPONENT(QAAdminPanelPopup, m_panels, OpenPanel)

void QAAdminPanelPopup::OpenPanel(int index)
{
    for (int i = 0; i < int(m_panels.size()); ++i)
        m_panels[size_t(i)]->SetActive(i == index);
}

}
