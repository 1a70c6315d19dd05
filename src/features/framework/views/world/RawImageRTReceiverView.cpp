/*
 * Gives its object a mask and a canvas group on creation, and has a render texture show itself in
 * that same object.
 */
#include "features/framework/views/world/RawImageRTReceiverView.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Mask.h"

namespace features::framework {

REGISTER_COMPONENT(RawImageRTReceiverView)

void RawImageRTReceiverView::OnCreated()
{
    Object()->Add<ui::Mask>();
    Object()->Add<ui::CanvasGroup>();
}

void RawImageRTReceiverView::SetRenderTexture(const std::shared_ptr<RenderTexture>& renderTexture)
{
    renderTexture->ShowIn(Object());
}

}
