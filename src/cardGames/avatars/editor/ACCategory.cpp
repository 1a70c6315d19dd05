/*
 * Runs the tabs of the avatar editor. ACCategory gives each tab the popup and the number of its
 * new items, and a tab that is chosen passes its type to the popup. The tabs do not know one
 * another: each returns to its plain look when the controller raises OnCategoryItemSelected.
 */
#include "cardGames/avatars/editor/ACCategory.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/avatars/editor/AvatarCreationPopup.h"
#include "engine/ui/Badge.h"

namespace cardGames {

REGISTER_COMPONENT(ACCategoryItem, m_itemType, m_startsSelected, m_notification, m_selectedBackground, m_icon,
                   m_title, OnSelectItem)

void ACCategoryItem::OnFirstFrame()
{
    SetLook(m_startsSelected);
    if (const auto controller = MAvatarController::Instance())
        controller->OnCategoryItemSelected.Add(this, &ACCategoryItem::ResetCategoryItem);
}

void ACCategoryItem::SetData(const Ref<AvatarCreationPopup>& popup, int notifications)
{
    m_avatarCreator = popup;
    m_notification->SetCount(notifications);
}

void ACCategoryItem::OnSelectItem()
{
    if (!m_avatarCreator)
        return;
    // The popup is told first. If that raises OnCategoryItemSelected, this tab is reset along with
    // the others, and only a later SetLook leaves it marked.
    m_avatarCreator->OnSelectCategory(m_itemType);
    SetLook(true);
}

void ACCategoryItem::SetLook(bool isSelected)
{
    const Colour colour = ui::Theme::GetColour(isSelected ? "ink" : "sand");
    m_selectedBackground->SetActive(isSelected);
    m_icon->SetColour(colour);
    m_title->SetColour(colour);
}

REGISTER_COMPONENT(ACCategory)

void ACCategory::SetData(const Ref<AvatarCreationPopup>& popup)
{
    // The marks are collected once and shared by all tabs.
    const auto marks = MAvatarController::Instance()->GetNewAvatarItemIds();
    for (const auto& tab : Object()->GetAllBelow<ACCategoryItem>(true))
        tab->SetData(popup,
                     int(MAvatarController::GetNewAvatarItemIdsForCategory(tab->Type(), marks).size()));
}

}
