#pragma once

#include "common/avatars/MAvatarModel.h"

namespace engine::ui {
class Badge;
}

namespace cardGames {

class AvatarCreationPopup;

// One tab of the avatar editor, with the number of its new items.
class ACCategoryItem final : public Component, public MAvatarTypes {
    COMPONENT(ACCategoryItem)

public:
    ItemType Type() const { return m_itemType; }
    void SetData(const Ref<AvatarCreationPopup>& popup, int notifications);
    void OnSelectItem();
    void ResetCategoryItem() { SetLook(false); }

protected:
    void OnFirstFrame() override;

private:
    void SetLook(bool isSelected);

    ItemType m_itemType = ItemType::None;
    bool m_startsSelected = false;
    Ref<ui::Badge> m_notification;
    Ref<SceneObject> m_selectedBackground;
    Ref<ui::Image> m_icon;
    Ref<ui::LabelBase> m_title;
    Ref<AvatarCreationPopup> m_avatarCreator;
};

// The strip of tabs, which are its children.
class ACCategory final : public Component {
    COMPONENT(ACCategory)

public:
    // Also counts the new items again.
    void SetData(const Ref<AvatarCreationPopup>& popup);
};

}
