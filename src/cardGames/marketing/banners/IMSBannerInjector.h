#pragma once

#include "common/marketing/MarketingData.h"

namespace cardGames {

class IMSBannerViewV2;

// Fills a banner's downloaded graphic with its zone's data and wires its click. It finds nodes by name and
// skips a step whose node is missing (docs/marketing.md). It lives as long as the banner shows that graphic.
class IMSBannerInjector : public Owner {
public:
    using ZonePointer = MarketingData::ZonePointer;

    // For a banner that is a single image. The image's object is null if the banner has a linked button.
    virtual void InjectGraphics(IMSBannerViewV2& bannerView, const Ref<SceneObject>& bannerImage,
                                const ZonePointer& iZone);
    // For a bundle: runs BannerInject, and then the steps that every bundle gets.
    virtual void Inject(IMSBannerViewV2& bannerView, const Ref<SceneObject>& loadedAsset,
                        const ZonePointer& iZone);

    // For newer data of the zone whose graphic is shown.
    virtual void SetZone(const ZonePointer& iZone);

    virtual void OnBannerEnable() {}
    virtual void OnBannerDisable() {}
    virtual void OnBannerDestroy() {}

protected:
    virtual void BannerInject() = 0;
    void AddCountdownIfMissing();
    virtual void ManageTimer();
    virtual void OnHandle();
    virtual void HandleNickname();
    virtual void ManageNotification() {}
    // Runs the zone's action with the value at this index.
    virtual void OnClick(int index);

    // Sends the node's clicks to Clicked, except those that follow another one on this banner too soon.
    void WireAction(const Ref<SceneObject>& node, int index);
    const std::vector<Json>& Content() const { return m_iZone->dynamicContent.content; }

    IMSBannerViewV2* m_bannerView = nullptr; // It owns the injector.
    ZonePointer m_iZone;
    Ref<SceneObject> m_loadedAsset; // null for a single image
    Ref<SceneObject> m_timerBg;
    Ref<SceneObject> m_timerText;
    float m_scaleFactorValue = 1; // the scale at which the bundle was designed

private:
    void HandleTimer();
    void HandleScaling();
};

// For banners that need nothing but the common steps.
class IMSEmptyBannerInjector final : public IMSBannerInjector {
    void BannerInject() override {}
};

}
