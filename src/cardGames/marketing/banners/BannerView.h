#pragma once

#include "common/marketing/MarketingData.h"
#include "foundation/GrowingPause.h"

namespace cardGames {

// What both generations of banner views share. A banner shows the zone that marketing holds for its location
// and index: it downloads the zone's image or bundle, and follows later changes of the data.
class BannerView : public Component {
    COMPONENT(BannerView)

public:
    using ZonePointer = MarketingData::ZonePointer;

    BannerView();
    ~BannerView() override;

    // Takes the location's zone and shows it, or reports that there is none.
    void UpdateModel();
    const ZonePointer& Model() const { return m_model; } // null while there is no banner
    bool HasGraphic() const { return m_hasGraphic; }
    bool HasFailed() const { return m_model && m_hasFailed; }

    // Registers the audio source of the graphic's node "SFX" in place of an earlier one.
    void SetSoundsObject(const Ref<SceneObject>& sounds);
    // Counts the zone's remaining time down in the label, also while the banner is hidden.
    void StartCountdown(const Ref<SceneObject>& timerBg, const Ref<SceneObject>& timerText);

    std::string location;
    int index = 0;
    Ref<ui::Button> linkedButton; // takes the click in place of the image
    bool destroyOnTimerExpired = false;
    bool isRotatingBanner = false; // its strip follows the data for it

    // Each carries the index.
    Event<int> OnNoBanner; // There is none, or its graphic is missing.
    Event<int> OnBannerDataArrived;
    Event<int> OnTimerExpired;

protected:
    void OnDestroyed() override;

    void Attach();
    virtual bool IsShowing(const IMSInteractionZone&) const { return false; } // so that it needs no reload
    virtual void OnZoneRenewed() {}                                           // while its graphic stays
    virtual void OnZoneTaken() {}                                             // Its graphic comes next.
    virtual void ClearGraphic();
    // The image is null if the banner has a linked button.
    virtual void OnGraphicPlaced(const Ref<SceneObject>& image) = 0;
    virtual void OnTemplatePlaced(const Ref<SceneObject>& root) = 0;
    virtual void OnGraphicFailed() {}
    virtual void OnBundleFailed(const std::string& /*error*/) {}

    void ExecuteAction();
    void ReportImpression(); // once for each zone that the banner takes

private:
    class Download;
    class Countdown;

    void UpdateView();
    void NoModelAction();
    void SetParentInteractable(bool isInteractable);
    void OnGraphicLoaded(const SpritePointer& bannerSprite);
    void OnAssetBundleLoaded(const TemplatePointer& loadedObj, const std::string& error);
    void StartAgainLater();
    void TakeGraphic();
    void OnCountdownEnded();

    Ref<SceneObject> m_loader;
    ZonePointer m_model;
    std::unique_ptr<Download> m_download;
    std::unique_ptr<Countdown> m_countdown;
    Ref<SceneObject> m_graphic;
    Ref<SceneObject> m_soundsObject;
    bool m_hasGraphic = false;
    bool m_isImpressionReported = false;
    bool m_hasFailed = false;                  // until the graphic has come, or the data has changed
    foundation::GrowingPause m_pause{10, 600}; // before the next attempt to load the graphic
};

}
