#pragma once

namespace cardGames {

class IMSBannerViewV2;

// Holds the marketing banner "E2" beside the results. It waits outside the screen until the player gets
// control.
class EndGameBannerView final : public Component {
    COMPONENT(EndGameBannerView)

public:
    void OpenBanner();
    void CloseBanner();
    bool IsOpen() const { return m_isOpen; }

    static inline Event<> OnShowBanner; // it has slid in, so what it shows may begin to move

protected:
    void OnCreated() override;

private:
    void ShowBanner();

    Ref<IMSBannerViewV2> m_banner;
    Ref<SceneObject> m_closeButton;
    Vector2 m_finalPosition;
    bool m_isOpen = false;
};

}
