#include "qa/TestersMenu.h"

#include "common/popups/PopupManager.h"
#include "engine/scene/Members.h"

namespace qa {

REGISTER_COMPONENT(TestersMenu, m_list, Toggle, OpenPopup)

void TestersMenu::Toggle()
{
    m_list->SetActive(!m_list->IsActive());
}

void TestersMenu::OpenPopup(const std::string& view)
{
    m_list->SetActive(false);
    PopupManager::Instance()->AddPopupToQueue(view, PopupManager::AddMode::ShowAndRemove);
}

}
