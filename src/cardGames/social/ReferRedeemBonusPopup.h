#pragma once

#include "cardGames/rewards/BonusPopup.h"

namespace common {
class GoodsListPanelsView;
}

namespace cardGames {

// Shows the two bonuses that come from friends: the one for entering a friend's code, which is already
// granted, and the one for friends who have joined, which it claims.
class ReferRedeemBonusPopup final : public BonusPopup {
    COMPONENT(ReferRedeemBonusPopup)

public:
    void Init();                                        // for friends who have joined
    void Init(const Award& paid, bool isInvitedByLink); // for a friend's code
    void Show(PopupManager* manager) override;

    void OnCollect() { Collect(m_collectButton); }
    void OnInvite() { Collect(m_inviteButton); }
    void ExitPopup() { HideThis(); }
    void OnClose() override;

private:
    void Collect(const Ref<ui::Button>& clicked);
    void OnCoinsLanded() override;

    Ref<ui::Button> m_collectButton;
    Ref<ui::Button> m_inviteButton;
    Ref<ui::Button> m_closeButton;
    Ref<GoodsListPanelsView> m_goods;
    Ref<ui::LabelBase> m_titleText;
    Ref<ui::LabelBase> m_descriptionText;
    Ref<ui::LabelBase> m_goodsSubtext; // a pattern for the most friends that count
    Ref<SceneObject> m_descriptionPerFriendsText;

    Award m_shown = std::make_shared<BonusAwarded>();
    bool m_isUnclaimed = false;
    Ref<ui::Button> m_clicked;
};

}
