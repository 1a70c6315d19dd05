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
    void UpdateProgress(float progressValue); // 0 to 1
    void OnClose() override;                  // can end the wait as soon as the cancel button does
    void OnCancel();
    void ClosePopup() { HideWhenInFront(); }
    void PlayCloseAnimation() override { OnExitAnimDone(); }

    Callback<> cancelDelegate;
    bool showProgress = false;

private:
    Routine ShowCancelButton();

    Ref<SceneObject> m_progress;
    Ref<SceneObject> m_spinner;
    Ref<SceneObject> m_closeButton;
    float m_loaderLen = 726;
    Ref<SceneObject> m_progressImage;
    Ref<ui::LabelBase> m_progressText;
    Routine m_patience;
};

}
