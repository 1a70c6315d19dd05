#pragma once

#include "common/views/popups/PopupBase.h"

namespace engine::ui {
class LabelBase;
}

namespace common::views::popups {

// Covers a download, with a bar where the progress is known and a spinner where it isn't. It comes and
// goes at once.
class LoadingAssetPopup final : public PopupBase {
    COMPONENT(LoadingAssetPopup)

public:
    void Show(PopupManager* manager) override;
    void UpdateProgress(float progress_value); // 0 to 1
    void Button_Cancel_Clicked();
    void ClosePopup() { HideWhenInFront(); }
    void PlayCloseAnimation() override { OnExitAnimDone(); }

    std::function<void()> cancel_delegate;
    bool showProgress = false;

private:
    engine::Routine ShowCancelButton();

    engine::Ref<engine::SceneObject> Progress;
    engine::Ref<engine::SceneObject> Spinner;
    engine::Ref<engine::SceneObject> closeButton;
    float Loader_len = 726;
    engine::Ref<engine::SceneObject> progress_image;
    engine::Ref<engine::ui::LabelBase> m_progress_text;
    engine::Routine m_patience;
};

}
