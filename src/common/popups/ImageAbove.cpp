/*
 * Centres an illustration in the space that a text leaves above itself, and hides it if that space
 * is too small.
 */
#include "common/popups/ImageAbove.h"

#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"

namespace common {

using engine::text::Vertical;

REGISTER_COMPONENT(ImageAbove, m_image)

void ImageAbove::Arrange()
{
    constexpr float gap = 20;
    const auto label = Get<ui::LabelBase>();
    const float room = Object()->Height() - label->PreferredHeight();
    const bool fits = room >= m_image->Height() + gap;
    // With a room of 200 and an image of 100, the inset is 40, which leaves 60 between the image
    // and the text. It is set before the early return because the room can change while the image
    // stays visible.
    m_image->SetInset(engine::Edge::Top, (room - gap - m_image->Height()) / 2, m_image->Height());
    if (fits == m_image->IsActive())
        return;
    m_image->SetActive(fits);
    label->SetAlignment(engine::text::Horizontal::Centre, fits ? Vertical::Bottom : Vertical::Middle);
}

}
