/*
 * Carries a choice from a cell of the editor to the avatar controller, and shows in the cell
 * whether an avatar has made that choice. Selecting does not mark the cell itself; the mark comes
 * from UpdateIndication, which compares the cell with the model it is given. Cells for catalogue
 * items must get their data first, because the lock, the choice and the mark are all worked out
 * from the stored item.
 */
#include "cardGames/avatars/editor/ACItem.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/avatars/MAvatarPartViews.h"
#include "cardGames/avatars/MAvatarView.h"
#include "cardGames/models/ModelManager.h"
#include "common/base/PrefabUtils.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(ACItem, m_activeIndication, OnSelectItem)

// --- gender and skin

REGISTER_COMPONENT(ACGenderItem, m_isMale)

void ACGenderItem::OnSelectItem()
{
    MAvatarController::Instance()->SelectGender(m_isMale);
}

REGISTER_COMPONENT(ACSkinToneItem, m_skinColorType)

void ACSkinToneItem::OnSelectItem()
{
    MAvatarController::Instance()->SelectSkinTone(m_skinColorType);
}

// --- items of the catalogue

REGISTER_COMPONENT(ACCatalogueItem, m_animatedIcon, m_minLevelContainer, m_minLevel, m_notification)

void ACCatalogueItem::SetData(const MavatarItem& item, bool isNew)
{
    // Stored before anything else, because IsLocked below reads it.
    m_item = item;
    Object()->SetName(item.id.empty() ? "None" : item.id);
    m_animatedIcon->SetActive(item.animated);
    m_minLevel->SetText(wording::Level(item.minLevel));
    m_minLevelContainer->SetActive(IsLocked());
    m_notification->SetActive(isNew);
}

// Compares with the player's level at the time of the call. After a level-up an existing cell can
// be selected at once, though its level badge stays until the next SetData.
bool ACCatalogueItem::IsLocked() const
{
    return m_item.minLevel > ModelManager::Instance()->avatarData.PlayerLevel();
}

void ACCatalogueItem::OnSelectItem()
{
    if (!IsLocked())
        MAvatarController::Instance()->SelectItem(m_item);
}

void ACCatalogueItem::UpdateIndication(const MAvatarModel& avatar)
{
    // The slot may be null. A cell with an empty id matches an empty slot, which is how the choice
    // of wearing nothing gets its mark.
    const MavatarItem* slot = avatar.Slot(m_item.itemType);
    SetActiveIndication(slot && slot->id == m_item.id);
}

// --- faces and head shapes

REGISTER_COMPONENT(ACFaceItem, m_mavatarView)

void ACFaceItem::SetData(const MavatarItem& item, bool isNew)
{
    ACCatalogueItem::SetData(item, isNew);
    Show();
}

void ACFaceItem::SetShapeData(HeadShapeType shape)
{
    m_shape = shape;
    Object()->SetName(engine::NameOf(shape));
    Show();
}

// Works on a copy, so the changes for this picture never reach the avatar being edited. The copy
// is set to the drawn avatar, since the working copy may be in a picture mode, and loses its
// accessory, trophy and costume.
void ACFaceItem::Show()
{
    const auto avatar = std::make_shared<MAvatarModel>(*MAvatarController::Instance()->TempAvatarModel());
    if (m_shape)
        avatar->headShape = *m_shape;
    else
        avatar->face = Item();
    avatar->mode = MAvatarModel::MAvatarMode::Avatar;
    for (const ItemType type : {ItemType::Accessory, ItemType::Trophy, ItemType::Costume})
        avatar->Slot(type)->id.clear();
    m_mavatarView->SetAvatarModel(avatar);
    PrefabUtils::DisableAnimations(*Object());
}

void ACFaceItem::OnSelectItem()
{
    // A shape has no level, so it goes to the controller without the lock check that catalogue
    // items pass through.
    if (m_shape)
        MAvatarController::Instance()->SelectHeadShape(*m_shape);
    else
        ACCatalogueItem::OnSelectItem();
}

void ACFaceItem::UpdateIndication(const MAvatarModel& avatar)
{
    if (!m_shape)
        return ACCatalogueItem::UpdateIndication(avatar);
    SetActiveIndication(avatar.headShape == *m_shape);
    Show(); // Gender and skin are chosen on the same page.
}

// --- items on a figure

REGISTER_COMPONENT(ACManikinItem, m_noneIndication, m_figure, m_head, m_body, m_hairView, m_accessoryView,
                   m_outfitView, m_trophyView, m_costumeView)

void ACManikinItem::SetData(const MavatarItem& item, bool isNew)
{
    using enum ItemType;
    ACCatalogueItem::SetData(item, isNew);
    // An empty id turns the type into None, so the figure is hidden and no view below matches. For
    // a hair item the figure is shown, and the last argument is false for the hair view and true
    // for the other four.
    const ItemType type = item.id.empty() ? None : item.itemType;
    const GenderType gender = MAvatarController::Instance()->TempAvatarModel()->gender;
    m_noneIndication->SetActive(type == None);
    m_figure->SetActive(type == Hair || type == Outfit || type == Accessory);
    HandleManikinSprites(gender);
    m_hairView->SetData(item, gender, type != Hair);
    m_outfitView->SetData(item, gender, type != Outfit);
    m_accessoryView->SetData(item, gender, type != Accessory);
    m_trophyView->SetData(item, gender, type != Trophy);
    m_costumeView->SetData(item, gender, type != Costume);
    PrefabUtils::DisableAnimations(*Object());
}

void ACManikinItem::HandleManikinSprites(GenderType gender)
{
    // The lock is read from the stored item, so SetData of the base class has to run first. An
    // unlocked item for a male avatar gives "avatars/manikin-male-owned-head" and the matching
    // body.
    const std::string name = Format("avatars/manikin-{0}-{1}", gender == GenderType::Male ? "male" : "female",
                                    IsLocked() ? "locked" : "owned");
    m_head->SetSprite(name + "-head");
    m_body->SetSprite(name + "-body");
}

}
