#pragma once

#include "cardGames/table/TableBannerView.h"

namespace qa {

// A sample feature panel for the strip beside the game.
class KitPanel final : public Component, public MetaPanel {
    COMPONENT(KitPanel)

public:
    void SetLive(bool live) { m_isLive = live; }
    void Tap(); // opens its tooltip, or closes it

    bool IsLive() const override { return m_isLive; }

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void CloseTooltip();

    Ref<SceneObject> m_tooltip;
    bool m_isLive = true;
};

}
