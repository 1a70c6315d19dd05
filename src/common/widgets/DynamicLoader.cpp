#include "common/widgets/DynamicLoader.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(DynamicLoader, m_progress_image, UpdateImmediate, UpdateWithAnim, OnLoaderDone)

void DynamicLoader::OnCreated()
{
    m_width = Object()->Width();
    m_progress_image->SetSizeDelta({m_width, 0});
}

void DynamicLoader::OnFrame()
{
    const float x = m_progress_image->LocalPosition().x;
    if (x < ValToPos(m_cur_val))
        m_progress_image->SetLocalPosition({x + 1, 0, 0});
    if (x >= -2 && !m_done) {
        m_done = true;
        OnLoaderDone.Raise();
    }
}

void DynamicLoader::UpdateImmediate(float val)
{
    m_cur_val = val;
    m_progress_image->SetLocalPosition({ValToPos(val), 0, 0});
}

void DynamicLoader::UpdateWithAnim(float val)
{
    m_cur_val = std::max(m_cur_val, val);
}

}
