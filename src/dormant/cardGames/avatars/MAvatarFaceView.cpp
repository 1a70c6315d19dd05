/*
 * Loads a face item just to copy the pixels of its sprite. SetData stores the request in
 * m_waiting, and HandleSetData starts it once the object is shown; enabling the part or the
 * controller's event tries again.
 */
#include "dormant/cardGames/avatars/MAvatarFaceView.h"

#include "cardGames/avatars/MAvatarController.h"
#include "common/base/FindDeepChild.h"
#include "common/base/Log.h"

namespace cardGames {

REGISTER_COMPONENT(MAvatarFaceView)

void MAvatarFaceView::OnCreated()
{
    if (const auto controller = MAvatarController::Instance())
        controller->OnAvatarShownInHierarchy.Add(this, &MAvatarFaceView::HandleSetData);
}

void MAvatarFaceView::SetData(const MAvatarModel& avatar, GenderType gender)
{
    m_waiting = Face{avatar.face.id, gender};
    // Kept apart from the request, because ContinueSetData needs it to choose the image.
    m_isFat = avatar.headShape == HeadShapeType::Fat;
    HandleSetData();
}

void MAvatarFaceView::HandleSetData()
{
    if (!m_waiting || !Object()->IsShown())
        return;
    // Emptied before loading, so a further event doesn't load the same face twice.
    const Face face = *std::exchange(m_waiting, std::nullopt);
    Clear();
    Load(face.id, ItemType::Face, face.gender);
}

void MAvatarFaceView::ContinueSetData(SceneObject& item)
{
    const auto spriteOf = [&](std::string_view name) {
        const auto node = FindDeepChild(&item, name);
        const auto image = node ? node->Get<ui::Image>() : nullptr;
        return image ? image->Sprite() : nullptr;
    };
    // A fat head without an image of its own falls back to the main one.
    const SpritePointer fat = m_isFat ? spriteOf("SecondaryImage") : nullptr;
    if (const SpritePointer sprite = fat ? fat : spriteOf("MainImage"))
        m_texture = sprite->ReadPixels();
    else
        Log("sprite is not readable");
    // The pixels have been copied by now, so the item itself is no longer needed.
    item.Destroy();
}

}
