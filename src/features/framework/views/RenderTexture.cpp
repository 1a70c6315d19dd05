/*
 * Stores a picture and a world; each setter calls Join, which does nothing until it has both.
 */
#include "features/framework/views/RenderTexture.h"

namespace features::framework {

void RenderTexture::ShowIn(const Ref<SceneObject>& picture)
{
    m_picture = picture;
    Join();
}

void RenderTexture::Render(const Ref<SceneObject>& world)
{
    m_world = world;
    Join();
}

void RenderTexture::Join() const
{
    if (m_picture && m_world)
        m_world->SetParent(m_picture, engine::Keep::Nothing);
}

}
