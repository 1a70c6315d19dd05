#pragma once

#include "features/framework/views/RenderTexture.h"

namespace features::framework {

// The picture in a lounge that shows the second world, and clips it:
// <object anchor="fill"><RawImageRTReceiverView/></object>.
class RawImageRTReceiverView final : public Component, public IRenderTextureReceiver {
    COMPONENT(RawImageRTReceiverView)

public:
    void SetRenderTexture(const std::shared_ptr<RenderTexture>& renderTexture) override;

protected:
    void OnCreated() override;
};

}
