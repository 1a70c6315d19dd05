#pragma once

#include "engine/scene/SceneObject.h"

namespace features::framework {

// Shows a second world, such as a board, inside a picture on the screen. The world consists of ordinary
// images. The picture's view and the world's camera receive the same texture, in any order, and the world
// then hangs below the picture.
class RenderTexture {
public:
    void ShowIn(const Ref<SceneObject>& picture);
    void Render(const Ref<SceneObject>& world);

private:
    void Join() const;

    Ref<SceneObject> m_picture;
    Ref<SceneObject> m_world;
};

class IRenderTextureReceiver {
public:
    virtual ~IRenderTextureReceiver() = default;
    virtual void SetRenderTexture(const std::shared_ptr<RenderTexture>& renderTexture) = 0;
};

}
