/*
 * Switches the loader from its loading object to its missing one by toggling both.
 */
#include "common/marketing/IMSLoader.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(IMSLoader, m_loading, m_missing, m_closeButton)

const Ref<ui::Button>& IMSLoader::ShowMissing()
{
    m_loading->SetActive(false);
    m_missing->SetActive(true);
    return m_closeButton;
}

}
