/*
 * Enables the tab of each page that can work when the popup is created, and shows one page at a
 * time.
 */
#include "qa/admin/QAAdminPanelPopup.h"

#include "engine/scene/Members.h"
#include "qa/admin/AdminPage.h"

namespace qa {

REGISTER_COMPONENT(QAAdminPanelPopup, m_tabs, m_panels, OpenPanel)

void QAAdminPanelPopup::OnCreated()
{
    PopupBase::OnCreated();
    // Tabs and panels share their index, and each panel has to carry an AdminPage.
    for (int i = 0; i < int(m_panels.size()); ++i)
        m_tabs->Tab(i)->SetInteractable(m_panels[size_t(i)]->Get<AdminPage>()->CanWork());
}

void QAAdminPanelPopup::OpenPanel(int index)
{
    // An index outside the list hides all pages.
    for (int i = 0; i < int(m_panels.size()); ++i)
        m_panels[size_t(i)]->SetActive(i == index);
}

}
