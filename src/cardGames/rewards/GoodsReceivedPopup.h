#pragma once

#include "cardGames/rewards/BonusPopup.h"
#include "common/popups/PopupManager.h"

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

    // Flies the coins or gems that were credited. What is new is seen once, so `credited` is empty for goods
    // that the player has had for a while. While the session is lost, it is news.
    static void Open(std::optional<PopupManager::AddMode> mode, const BalanceHold& credited,
                     const Goods& goods, bool isRecovery = false, const PopupClosedDelegate& closed = {},
                     const Title& title = {});
    // For a prize that arrives when the player has left the screen that would have shown it.
    static void Tell(BalanceHold credited);
    static inline Event<> Shown; // The player sees what the last purchases have brought.

    // Returns whether a mini game's offer shows these purchased goods instead.
    static bool IsShownByMiniGame(const IMSGoodsList& goods);

    void Init(const BalanceHold& credited, const Goods& goods, bool isRecovery, const Title& title);

    void OnEnterAnimDone() override;
    void Close() override;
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
