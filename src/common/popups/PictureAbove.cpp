/*
 * Centres the picture in the room above the panel's text, or hides it and moves the text to the
 * middle when that room is too small.
 */
#include "common/popups/PictureAbove.h"

#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"

namespace common {

using engine::text::Vertical;

REGISTER_COMPONENT(PictureAbove)

void PictureAbove::Describe(Members<PictureAbove>& members)
{
    members.Field("picture", &PictureAbove::m_picture);
}

void PictureAbove::Arrange()
{
    constexpr float gap = 20;
    const auto label = Get<ui::LabelBase>();
    const float room = Object()->Height() - label->PreferredHeight();
    const bool fits = room >= m_picture->Height() + gap;
    // With 200 of room and a picture of 120, the inset is (200 - 20 - 120) / 2 = 30.
    m_picture->SetInset(engine::Edge::Top, (room - gap - m_picture->Height()) / 2, m_picture->Height());
    if (fits == m_picture->IsActive())
        return;
    m_picture->SetActive(fits);
    label->SetAlignment(engine::text::Horizontal::Centre, fits ? Vertical::Bottom : Vertical::Middle);
}

}
