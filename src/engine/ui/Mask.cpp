#include "engine/ui/Mask.h"

#include "engine/scene/Members.h"

namespace engine::ui {

REGISTER_COMPONENT(Mask)

void Mask::Describe(Members<Mask>& members)
{
    members.Field("softness", &Mask::m_softness);
}

void Mask::SetSoftness(Vector2 softness)
{
    m_softness = softness;
    Object()->MarkChanged();
}

}
