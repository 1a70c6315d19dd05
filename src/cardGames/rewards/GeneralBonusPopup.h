#pragma once

#include "cardGames/rewards/BonusController.h"
#include "cardGames/rewards/BonusPopup.h"

namespace common {
class GoodsListPanelsView;
}

namespace cardGames {

// Shows a bonus that the server has awarded. The coins fly when the player collects it, or by themselves.
class GeneralBonusPopup final : public BonusPopup {
    COMPONENT(GeneralBonusPopup)

public:
    struct Offer {
        BonusTypes type = BonusTypes::GeneralBonus;
        Award awarded{};
        bool autoClose = false;            // It needs no button.
        double openDelay = bonusOpenDelay; // in seconds, before the bonus collects itself
    };

    // For a bonus that the player has earned just now. It is claimed before the popup opens, so that a player
    // who quits keeps it.
    static void PayAndShow(const BonusController::Claim& claim, PopupManager::AddMode mode,
                           PopupClosedDelegate closed = {});
    // For a claim that the player has just made. The result takes the answer, and shows what was awarded
    // where the player is waiting for it, or else as news.
    static BonusClaimedDelegate ShowWhenPaid(PopupManager::AddMode mode, PopupClosedDelegate closed,
                                             Offer offer);

    void Init(const Offer& offer);
    void Show(PopupManager* manager) override;
    void OnBack() override { OnCollect(); }
    void OnCollect();

private:
    void Describe();
    Routine CollectByItself();

    Ref<GoodsListPanelsView> m_goods;
    Ref<ui::LabelBase> m_descriptionText;
    Ref<SceneObject> m_headerImage;
    std::vector<Ref<SceneObject>> m_coins; // decorations
    Ref<ui::Button> m_collectButton;

    Offer m_offer;
    bool m_isCollected = false;
};

}
