#include "common/widgets/Ambience.h"

#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(Ambience, m_clip)

void Ambience::OnEnabled()
{
    if (const auto sounds = SoundsController::Instance())
        sounds->PlayClip(m_clip, true, 1);
}

void Ambience::OnDisabled()
{
    if (const auto sounds = SoundsController::Instance())
        sounds->StopSfxClip(m_clip);
}

}
