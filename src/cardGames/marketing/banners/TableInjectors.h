// The banners in the strip beside the game. Each is a small button that opens a tooltip with the details.
#pragma once

#include "cardGames/marketing/banners/OfferInjectors.h"
#include "cardGames/table/TableBannerView.h"

namespace cardGames {

// The node "btn_tooltip" opens and closes the tooltip, through the triggers "Anim_In" and "Anim_Out".
class IMSTableInjector : public OfferRowInjector {
public:
    void OnBannerDisable() override { HideTooltip(); }
    void OnBannerDestroy() override { HideTooltip(); }

protected:
    void WireTooltip();
    void HideTooltip();
    bool FitsSmallPanel(const IMSGoodsList& goods, const Ref<SceneObject>& item) const override;

private:
    void OnTooltipClick();
    void SetTooltipOpen(bool isOpen);

    bool m_isTooltipOpen = false;
};

// Only a tooltip.
class IMSNoneBannerInjector final : public IMSTableInjector {
    void BannerInject() override { WireTooltip(); }
};

// One set of goods, behind the button "actionBtn".
class IMSTableBonusInjector final : public IMSTableInjector {
    void BannerInject() override;
    void OnClick(int index) override;
};

// A row of offers.
class IMSTablePOInjector final : public IMSTableInjector {
    void BannerInject() override;
    void OnClick(int index) override;
};

// Tells the strip whether the banner view beside it has something to show.
class BannerMetaPanel final : public Component, public MetaPanel {
    COMPONENT(BannerMetaPanel)

public:
    bool IsLive() const override;
    void OnRound(bool isFromLoseFocus) override;
    void OnResults() override;
};

}
