/*
 * Three components share the gift page. A box passes its click up to the page, the page asks the
 * controller for the gift and tells the boxes what to show, and the overlay is opened by the page
 * when the level has risen. The state of a choice lies in the page, so a box can be redrawn
 * through UpdateState at the start of each round.
 */
#pragma once

#include "cardGames/albums/CardGamesCollectiblesController.h"

namespace common {
class GoodsListPanelsView;
}
namespace engine::motion {
class Animator;
}
namespace engine::ui {
class Button;
class LabelBase;
}

namespace cardGames {

class CollectiblesView;

// One of the boxes among which the player chooses.
class CollectiblesGiftItemView final : public Component {
    COMPONENT(CollectiblesGiftItemView)

public:
    void UpdateState(int giftLevel, bool isLocked);
    void OpenGift();
    void DisableButton();
    void PlayOpenAnimation();
    void ShowPrize(const std::shared_ptr<IMSGoodsList>& goods, bool isWin);

private:
    int m_index = 0; // from 0
    Ref<motion::Animator> m_animator;
    Ref<GoodsListPanelsView> m_goods;
    Ref<motion::Animator> m_goodsAnimator;
};

// Covers the gift's page when its level has risen.
class CollectiblesGiftLevelUpOverlay final : public Component {
    COMPONENT(CollectiblesGiftLevelUpOverlay)

public:
    void InitAndPlay(int giftLevel);
    void Close();

private:
    Ref<motion::Animator> m_animator;
};

// The gift that the player earns with duplicate cards. One of three boxes is theirs, and afterwards all show
// what they held.
class CollectiblesGiftView final : public Component {
    COMPONENT(CollectiblesGiftView)

public:
    void UpdateView();
    void SelectGift(const Ref<CollectiblesGiftItemView>& box);
    void OnCollect();

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    using OpenedGift = CardGamesCollectiblesController::OpenedGift;

    void ShowOpenGift(std::shared_ptr<OpenedGift> opened);
    Routine Reveal(std::shared_ptr<OpenedGift> opened);
    Routine Collect();
    void ShowLevel(int level, float progress);
    std::vector<Ref<CollectiblesGiftItemView>> Boxes() const;
    CollectiblesView& View() const;

    Ref<ui::LabelBase> m_title;
    Ref<ui::LabelBase> m_timerText;
    Ref<ui::LabelBase> m_collectText;
    Ref<SceneObject> m_winUpTo;
    Ref<ui::LabelBase> m_balanceTxt;
    Ref<GoodsListPanelsView> m_maxGoodsPrize;
    Ref<ui::Button> m_collectBtn;
    Ref<ui::Button> m_backButton;
    Ref<CollectiblesGiftLevelUpOverlay> m_giftLevelUpOverlay;
    Ref<SceneObject> m_level;
    Ref<ui::Image> m_fill;
    Ref<ui::LabelBase> m_levelTitle;
    Ref<ui::LabelBase> m_levelText;
    Ref<ui::Image> m_currGift;
    Ref<ui::Image> m_nextGift;

    // Set by SelectGift before the request is sent; Reveal and Collect rely on it.
    Ref<CollectiblesGiftItemView> m_selectedGift;
    std::shared_ptr<OpenedGift> m_opened; // until it is collected
    // Stays set when the page is disabled, so a player who comes back before the reply cannot send
    // a second request.
    bool m_isRequested = false;
    // Kept so that UpdateView can stop a running countdown before it starts another.
    Routine m_timerRoutine;
};

}
