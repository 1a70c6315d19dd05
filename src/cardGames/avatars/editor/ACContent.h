// The content area of the avatar editor, and its three kinds of page.
#pragma once

#include "common/avatars/MAvatarModel.h"

#include <map>

namespace cardGames {

class ACCategorySection;
class AvatarCreationPopup;

class ACPage : public Component, public MAvatarTypes {
    COMPONENT(ACPage)

public:
    // Builds the page anew for the working copy.
    virtual void SetData(ItemType type) = 0;
};

// Gender, skin tone and head shape.
class ACBodyContent final : public ACPage {
    COMPONENT(ACBodyContent)

public:
    void SetData(ItemType type) override;

private:
    Ref<ACCategorySection> m_shapeSection;
};

// The items of one type: those the player can wear, and those that a higher level unlocks. Prizes that the
// player has not won are in neither list.
class ACCategoryContent final : public ACPage {
    COMPONENT(ACCategoryContent)

public:
    void SetData(ItemType type) override;

private:
    Ref<ACCategorySection> m_categorySectionOwned;
    Ref<ACCategorySection> m_categorySectionLocked;
    Ref<SceneObject> m_emptyCategoryText;
};

// The featured items of all types that the player can wear.
class ACFeaturedContent final : public ACPage {
    COMPONENT(ACFeaturedContent)

public:
    void SetData(ItemType type) override;

private:
    Ref<ACCategorySection> m_categorySection;
    Ref<SceneObject> m_banner;
    Ref<SceneObject> m_emptyCategoryText;
};

// Shows the page of the chosen category. Each page is made once, when it is first needed.
class ACContent final : public Component, public MAvatarTypes {
    COMPONENT(ACContent)

public:
    void SetData(const Ref<AvatarCreationPopup>& popup, ItemType type);
    void SelectCategoryToShow(ItemType type);
    ItemType CurrentCategory() const { return m_selectedItem; }

private:
    TemplatePointer PrefabOf(ItemType type) const;
    void OnModelChanged(MAvatarModel& avatar, bool fullChange);
    void UpdateCheckMarks();

    TemplatePointer m_featuredPrefab;
    TemplatePointer m_bodyPrefab;
    TemplatePointer m_categoryPrefab;
    Ref<SceneObject> m_loader;

    Ref<AvatarCreationPopup> m_avatarCreation;
    std::map<TemplatePointer, Ref<ACPage>> m_pages;
    Ref<ACPage> m_page;
    ItemType m_selectedItem = ItemType::None;
};

}
