#pragma once

namespace common {
class GoodsListView;
class IMSGoodsList;
}
namespace engine::motion {
class Animator;
}

namespace cardGames {

// Shows the two parts of a stage's prize. Its clip arranges them by a trigger for each mix:
// "item_coins_goods", "item_coins", "item_goods", "items" and "coins".
class QuestPrizeView final : public Component {
    COMPONENT(QuestPrizeView)

public:
    // Returns false if there is nothing to show. Without tooltips, the prize takes no clicks.
    bool Show(const IMSGoodsList& main, const IMSGoodsList& secondary, bool hasTooltips = true);

private:
    Ref<motion::Animator> m_animator;
    Ref<GoodsListView> m_mainPrize;
    std::vector<Ref<GoodsListView>> m_secondaryPrize;
    std::vector<Ref<ui::LabelBase>> m_secondaryPrizeCoins;
};

}
