#pragma once

#include "dormant/rummy/topicals/older/TopicalPopup.h"

namespace rummy {

// Builds the older popup into a layout that the event has brought along. The layout's placeholders say where
// the parts go. In its second version, the layout has art of its own for them.
class TopicalPopupInjector {
public:
    struct Parts {
        TemplatePointer activeChest;
        TemplatePointer wheel; // a TopicalChestWheelView
        TemplatePointer progressBar;
    };

    TopicalPopupInjector(const Ref<TopicalPopup>& popup, Parts parts);

    void Inject();
    // The event may bring images for the popup's explanation.
    void SetSpritesForInfoPage(std::vector<SpritePointer> dynamicSprites);

private:
    Ref<SceneObject> Place(const TemplatePointer& part, std::string_view placeholder) const;
    void InitActiveChest() const;
    Ref<TopicalChestWheelView> InitWheel() const;
    Ref<SceneObject> InitLoungeProgressBar() const;
    void SetButton(std::string_view name, void (TopicalPopup::*action)()) const;

    Ref<TopicalPopup> m_topicalPopup;
    Parts m_parts;
    Ref<SceneObject> m_layout;
    bool m_isVersion2 = false;
};

}
