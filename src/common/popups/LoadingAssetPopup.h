#pragma once

#include "common/popups/PopupBase.h"

namespace engine::ui {
class LabelBase;
}

namespace common {

// Is shown during a download, with a bar if the progress is known and a spinner if it isn't. It opens and
// closes without animation.
class LoadingAssetPopup final : public PopupBase {
    COMPONENT(LoadingAssetPopup)

public:
    void Show(PopupManager* manager) override;
    void UpdateProgress(float progress_value); // 0 to 1
    void Button_Cancel_Clicked();
    void ClosePopup() { HideWhenInFront(); }
    void PlayCloseAnimation() override { OnExitAnimDone(); }

    Callback<> cancel_delegate;
    bool showProgress = false;

private:
    Routine ShowCancelButton();

    Ref<SceneObject> Progress;
    Ref<SceneObject> Spinner;
    Ref<SceneObject> closeButton;
    float Loader_len = 726;
    Ref<SceneObject> progress_image;
    Ref<ui::LabelBase> m_progress_text;
    Routine m_patience;
};

}
