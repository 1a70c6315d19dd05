#include "rummy/albums/CollectibleTableView.h"

#include "cardGames/albums/CollectibleCardView.h"
#include "engine/ui/LineGroup.h"

namespace rummy {

REGISTER_COMPONENT(CollectibleTableView)

void CollectibleTableView::UpdateDisplay(const CollectiblesConfigModelDefliterEdition& configuration)
{
    // A table with more kinds than there is space for shows the best ones.
    const auto cards = Object()->GetAllBelow<CollectibleCardView>(true);
    const auto& rarities = configuration.m_rarity;
    const size_t first = rarities.size() > cards.size() ? rarities.size() - cards.size() : 0;
    for (size_t i = 0; i < cards.size(); ++i) {
        cards[i]->Object()->SetActive(first + i < rarities.size());
        if (first + i < rarities.size())
            cards[i]->Init(rarities[first + i]);
    }
    const int sure = configuration.m_numberOfGuaranteedPacks;
    Need<ui::LabelBase>("Chance")->SetText(sure > 0 ? Format("x{0}", sure) : "?");

    const auto boost = Need<ui::Image>("Boost");
    const char* icon = configuration.m_hasCardsBonus          ? "goods/card-boom"
                       : configuration.m_rarityMania > 0      ? "goods/rarity"
                       : configuration.m_hasWildBoost         ? "goods/wild-boost"
                       : configuration.m_rarityBoostType == 6 ? "goods/ace-boost"
                                                              : nullptr;
    boost->Object()->SetActive(icon != nullptr);
    if (icon)
        boost->SetSprite(icon);
    Object()->SetWidth(Get<ui::LineGroup>()->PreferredSize().x);
}

}
