/*
 * Moves the image one unit to the right per frame until it reaches the position for m_curVal,
 * which the update methods set.
 */
#include "common/widgets/DynamicLoader.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(DynamicLoader, m_progressImage, UpdateImmediate, UpdateWithAnim, OnLoaderDone)

void DynamicLoader::OnCreated()
{
    m_width = Object()->Width();
    m_progressImage->SetSizeDelta({m_width, 0});
}

void DynamicLoader::OnFrame()
{
    const float x = m_progressImage->LocalPosition().x;
    if (x < ValToPos(m_curVal))
        m_progressImage->SetLocalPosition({x + 1, 0, 0});
    // The end counts as reached from 2 units before it, and m_done keeps later frames from raising
    // the event again.
    if (x >= -2 && !m_done) {
        m_done = true;
        OnLoaderDone.Raise();
    }
}

void DynamicLoader::UpdateImmediate(float val)
{
    m_curVal = val;
    m_progressImage->SetLocalPosition({ValToPos(val), 0, 0});
}

void DynamicLoader::UpdateWithAnim(float val)
{
    m_curVal = std::max(m_curVal, val);
}

}
