#pragma once

#include "cardGames/marketing/banners/BannerView.h"

namespace cardGames {

// The first generation of banner views. It needs no injector: it fills in a direct offer and a countdown, and
// a click runs the zone's action.
class IMSBannerView final : public BannerView {
    COMPONENT(IMSBannerView)

private:
    void OnEnabled() override;
    void OnGraphicPlaced(const Ref<SceneObject>& image) override;
    void OnTemplatePlaced(const Ref<SceneObject>& root) override;

    bool m_loaded = false;
};

}
