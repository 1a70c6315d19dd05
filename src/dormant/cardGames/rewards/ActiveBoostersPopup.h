#pragma once

#include "common/popups/PopupBase.h"
#include "engine/scene/Template.h"

namespace cardGames {

// The boosters that work for the player at the moment.
class ActiveBoostersPopup final : public PopupBase {
    COMPONENT(ActiveBoostersPopup)

public:
    static constexpr bool hasLargeAssets = true;

    void Show(PopupManager* manager) override;
    void OnInfoClick();

private:
    void GenerateRandomBoosters();

    Ref<SceneObject> m_contentHolder;
    TemplatePointer m_boosterView;
};

}
