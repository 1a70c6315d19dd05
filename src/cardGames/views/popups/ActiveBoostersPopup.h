/*
 * Declares a popup that keeps a holder object and a template for a booster's view. It overrides
 * the base's Show, through which a popup manager opens it, and its close button leads straight to
 * HideThis.
 */
#pragma once

#include "common/views/popups/PopupBase.h"
#include "engine/scene/Template.h"

namespace cardGames::views::popups {

// The boosters that work for the player at the moment.
class ActiveBoostersPopup final : public common::views::popups::PopupBase {
    COMPONENT(ActiveBoostersPopup)

public:
    void Show(common::controllers::PopupManager* manager) override;
    void CloseButtonClicked() override { HideThis(); }
    void BUTTON_InfoClicked();

private:
    void GenerateRandomBoosters();

    engine::Ref<engine::SceneObject> m_contentHolder;
    engine::TemplatePointer m_boosterView;
};

}
