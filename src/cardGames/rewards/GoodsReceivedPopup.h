#pragma once

#include "cardGames/rewards/BonusPopup.h"

namespace common {
class GoodsListPanelsView;
}

namespace cardGames {

// Shows what a purchase has brought. It flies to where the player keeps it before OK appears.
class GoodsReceivedPopup final : public BonusPopup {
    COMPONENT(GoodsReceivedPopup)

public:
    using Goods = std::shared_ptr<const IMSGoodsList>;
    using Title = std::optional<std::string>;

    void Init(const BalanceHold& credited, const Goods& goods, bool isRecovery, const Title& title);

    void OnEnterAnimDone() override;
    void OnClick() { HideThis(); }
    void OnClose() override { HideThis(); }
    void SetDepth(int depth) { DrawAt(depth); }

private:
    void ShowOkButton() { m_okButton->SetActive(true); }

    Ref<GoodsListPanelsView> m_goods;
    Ref<ui::LabelBase> m_title;
    Ref<SceneObject> m_okButton;
    BalanceHold m_credited; // until they fly
};

}
