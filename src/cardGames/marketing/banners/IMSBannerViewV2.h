#pragma once

#include "cardGames/marketing/banners/BannerView.h"

namespace cardGames {

class IMSBannerInjector;

// The second generation of banner views. It only loads and places the graphic, and an injector fills it.
//
//     <object name="Banner" size="420 92"><IMSBannerViewV2 location="H1"/></object>
class IMSBannerViewV2 final : public BannerView {
    COMPONENT(IMSBannerViewV2)

public:
    using InjectorPointer = std::shared_ptr<IMSBannerInjector>;

    // Creates a banner that fills its parent.
    static Ref<IMSBannerViewV2> Make(const Ref<SceneObject>& parent, std::string location);

    const InjectorPointer& Injector() const { return m_injector; } // null without a graphic
    // Returns false for a click that follows an accepted one too soon.
    bool AcceptClick();

    Event<const InjectorPointer&> OnInjectionCompleted;
    Event<int> OnBannerLoaded;

private:
    void OnFirstFrame() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

    bool IsShowing(const IMSInteractionZone& zone) const override;
    void OnZoneRenewed() override;
    void OnZoneTaken() override;
    void ClearGraphic() override;
    void OnGraphicPlaced(const Ref<SceneObject>& image) override;
    void OnTemplatePlaced(const Ref<SceneObject>& root) override;
    void OnGraphicFailed() override;
    void OnBundleFailed(const std::string& error) override;
    void CompleteInjection();
    void DropInjector();

    bool m_addModeRemove = true; // a popup that the banner opens replaces the open one
    float m_clickProtectionDelay = 1.5F;

    InjectorPointer m_injector;
    double m_clicksBlockedUntil = 0;
};

}
