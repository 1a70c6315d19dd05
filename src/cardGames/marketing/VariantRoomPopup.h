#pragma once

#include "common/marketing/MarketingData.h"
#include "common/popups/PopupBase.h"
#include "common/popups/PopupManager.h"

namespace engine::ui {
class ScrollView;
}

namespace cardGames {

class IMSBannerViewV2;

// One category of the variant room: the banner of a marketing zone, which selects the zone's table offer.
class VariantCategoryItem final : public Component {
    COMPONENT(VariantCategoryItem)

public:
    void SetData(MarketingData::ZonePointer iZone);
    // An item without a zone only fills the list, and cannot be selected.
    void OnSelectItem();
    bool ShowsTables() const; // and does nothing else
    void DisableItem() { m_selectedItem->SetActive(false); }

private:
    Ref<SceneObject> m_selectedItem;
    Ref<IMSBannerViewV2> m_banner;
    MarketingData::ZonePointer m_iZone;
};

// The base of the variant room, which lists the game variants that marketing offers.
class VariantRoomPopup : public PopupBase {
    COMPONENT(VariantRoomPopup)

public:
    static constexpr int maxVisibleItems = 5;
    static inline const std::string location = "M1";

    // Tells the player if marketing offers no variants.
    static void Open(PopupManager::AddMode mode);

    virtual void Init();
    // Takes the list's position, in which y is 1 at the top.
    virtual void OnScroll(Vector2 vec);

    void PlayOpenAnimation() override;

protected:
    void OnCreated() override;

    TemplatePointer m_itemTemplate;
    Ref<SceneObject> m_arrowUp;
    Ref<SceneObject> m_arrowDown;
    Ref<SceneObject> m_contentPlaceholder; // The parent of the table offers.
    Ref<ui::ScrollView> m_scrollRect;
};

}
