// The cells of the avatar editor. Each offers one choice for the working copy.
#pragma once

#include "common/avatars/MAvatarModel.h"

namespace cardGames {

class MAvatarCostumeView;
class MAvatarHairView;
class MAvatarItemView;
class MAvatarView;

class ACItem : public Component, public MAvatarTypes {
    COMPONENT(ACItem)

public:
    virtual void OnSelectItem() = 0;
    // Marks the cell if the avatar has made its choice.
    virtual void UpdateIndication(const MAvatarModel& avatar) = 0;

protected:
    void SetActiveIndication(bool show) { m_activeIndication->SetActive(show); }

private:
    Ref<SceneObject> m_activeIndication;
};

class ACGenderItem final : public ACItem {
    COMPONENT(ACGenderItem)

public:
    GenderType Gender() const { return m_isMale ? GenderType::Male : GenderType::Female; }
    void OnSelectItem() override;
    void UpdateIndication(const MAvatarModel& avatar) override
    {
        SetActiveIndication(avatar.gender == Gender());
    }

private:
    bool m_isMale = false;
};

class ACSkinToneItem final : public ACItem {
    COMPONENT(ACSkinToneItem)

public:
    void OnSelectItem() override;
    void UpdateIndication(const MAvatarModel& avatar) override
    {
        SetActiveIndication(avatar.skinColor == m_skinColorType);
    }

private:
    SkinColorType m_skinColorType = SkinColorType::Light;
};

// Offers an item of the catalogue, unless the player's level is too low for it.
class ACCatalogueItem : public ACItem {
    COMPONENT(ACCatalogueItem)

public:
    // An item without an id stands for wearing nothing of its type.
    virtual void SetData(const MavatarItem& item, bool isNew);
    const MavatarItem& Item() const { return m_item; }
    void OnSelectItem() override;
    void UpdateIndication(const MAvatarModel& avatar) override;

protected:
    bool IsLocked() const;

private:
    Ref<SceneObject> m_animatedIcon;
    Ref<SceneObject> m_minLevelContainer;
    Ref<ui::LabelBase> m_minLevel;
    Ref<SceneObject> m_notification;
    MavatarItem m_item;
};

// Shows a face, or a head shape, on a copy of the avatar.
class ACFaceItem final : public ACCatalogueItem {
    COMPONENT(ACFaceItem)

public:
    void SetData(const MavatarItem& item, bool isNew) override;
    void SetShapeData(HeadShapeType shape);
    void OnSelectItem() override;
    void UpdateIndication(const MAvatarModel& avatar) override;

private:
    void Show();

    Ref<MAvatarView> m_mavatarView;
    std::optional<HeadShapeType> m_shape; // in a cell that offers a shape
};

// Shows an item on a plain figure.
class ACManikinItem final : public ACCatalogueItem {
    COMPONENT(ACManikinItem)

public:
    void SetData(const MavatarItem& item, bool isNew) override;

private:
    void HandleManikinSprites(GenderType gender);

    Ref<SceneObject> m_noneIndication;
    Ref<SceneObject> m_figure;
    Ref<ui::Image> m_head;
    Ref<ui::Image> m_body;
    Ref<MAvatarHairView> m_hairView;
    Ref<MAvatarItemView> m_accessoryView;
    Ref<MAvatarItemView> m_outfitView;
    Ref<MAvatarItemView> m_trophyView;
    Ref<MAvatarCostumeView> m_costumeView;
};

}
