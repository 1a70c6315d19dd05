#pragma once

#include "common/marketing/MarketingData.h"
#include "common/popups/PopupBase.h"

namespace cardGames {

// Plays a streamed marketing video, and closes when it ends. A click on the video runs the zone's action.
class IMSVideoPopup final : public PopupBase {
    COMPONENT(IMSVideoPopup)

public:
    // An empty address means the zone's parameter "videoUrl". The zone may be null.
    void Init(std::string videoUrl, MarketingData::ZonePointer iZone);
    void Show(PopupManager* manager) override;
    void OnEnterAnimDone() override;
    void Close() override;
    void OnVideoClick();

private:
    void OnFirstFrame() override;
    void ShowVideo(bool hasStarted);
    void OnBackground();
    void OnForeground(bool sessionTimeout, TimeSpan pauseInterval);

    std::string m_accessToken; // of the video service; a deployment sets it in the view
    Ref<SceneObject> m_loader;
    Ref<ui::CanvasGroup> m_videoContent;
    std::string m_videoUrl;
    MarketingData::ZonePointer m_iZone;
    bool m_isPlaying = false; // apart from pauses in the background
};

}
