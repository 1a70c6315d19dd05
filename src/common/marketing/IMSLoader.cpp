#include "common/marketing/IMSLoader.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(IMSLoader, m_stillLoadingText)

void IMSLoader::OnCreated()
{
    if (m_stillLoadingText)
        m_stillLoadingText->SetActive(false);
}

void IMSLoader::ShowStillLoadingText()
{
    if (m_stillLoadingText)
        m_stillLoadingText->SetActive(true);
}

}
