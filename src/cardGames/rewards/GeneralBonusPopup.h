#pragma once

#include "cardGames/rewards/BonusController.h"
#include "cardGames/rewards/BonusPopup.h"

namespace common {
class GoodsListPanelsView;
}

namespace cardGames {

// Shows a bonus and lets the player collect it. One that the server has already awarded needs no button.
class GeneralBonusPopup final : public BonusPopup {
    COMPONENT(GeneralBonusPopup)

public:
    struct Offer {
        BonusTypes type = BonusTypes::GeneralBonus;
        Award awarded{}; // without one, the player's bonus of that type is shown
        bool autoClose = false;
        double openDelay = bonusOpenDelay; // in seconds, before an awarded bonus collects itself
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
    void OnBack() override;
    void OnCollect();

private:
    std::shared_ptr<const IMSGoodsList> OfferedGoods() const;
    void Describe(BonusTypes type);
    Routine CollectByItself();

    Ref<GoodsListPanelsView> m_goods;
    Ref<ui::LabelBase> m_descriptionText;
    Ref<SceneObject> m_headerImage;
    std::vector<Ref<SceneObject>> m_coins; // decorations
    Ref<ui::Button> m_collectButton;

    Offer m_offer;
    std::shared_ptr<GeneralBonus> m_bonus;
    bool m_isCollected = false;
};

}
