#pragma once

#include "common/marketing/MarketingData.h"
#include "common/popups/PopupBase.h"

namespace cardGames {

// Shows a zone that consists of one downloaded image. Its view carries blocks of texts and buttons, named
// after template ids, and the one that suits the zone's action is filled and laid over the image.
class IMSTemplatePopup final : public PopupBase {
    COMPONENT(IMSTemplatePopup)

public:
    void Init(MarketingData::ZonePointer iZone); // starts the download
    void Show(PopupManager* manager) override;
    void OnBack() override { OnCloseClick(); }

    void OnClick() { OnDirectBuy(0); }
    void OnDirectBuy(int index);
    void OnCloseClick(); // does nothing while no close control is shown

private:
    Routine AbortLoading(int seconds);
    void OnGraphicLoaded(const SpritePointer& picture);
    void ShowGraphic();
    // These return false if there is no block for the zone.
    bool FillTemplate(const std::string& templateId);
    bool FillOffers(const std::string& templateId);

    std::vector<Ref<SceneObject>> m_offerTemplateParents; // for one offer, for two, and so on
    Ref<SceneObject> m_bonusTemplateParent;
    Ref<SceneObject> m_buyItemTemplateParent;
    Ref<ui::Image> m_popupImage;
    Ref<SceneObject> m_closeImage;
    Ref<SceneObject> m_noThanksBtn;
    Ref<SceneObject> m_noTemplateButton;
    Ref<SceneObject> m_loader;

    MarketingData::ZonePointer m_iZone;
    SpritePointer m_picture;
    Routine m_timeout;
    bool m_shown = false;
};

}
