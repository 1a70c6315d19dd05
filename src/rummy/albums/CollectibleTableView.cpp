#include "rummy/albums/CollectibleTableView.h"

#include "cardGames/albums/CollectibleCardView.h"
#include "engine/ui/LineGroup.h"
#include "foundation/Wording.h"

namespace rummy {

REGISTER_COMPONENT(CollectibleTableView)

void CollectibleTableView::UpdateDisplay(const CollectiblesConfigModelDefilterEdition& configuration)
{
    // A table with more kinds than there is space for shows the best ones.
    const auto cards = Object()->GetAllBelow<CollectibleCardView>(true);
    const auto& rarities = configuration.rarity;
    const size_t first = rarities.size() > cards.size() ? rarities.size() - cards.size() : 0;
    for (size_t i = 0; i < cards.size(); ++i) {
        cards[i]->Object()->SetActive(first + i < rarities.size());
        if (first + i < rarities.size())
            cards[i]->Init(rarities[first + i]);
    }
    const int sure = configuration.numberOfGuaranteedPacks;
    Need<ui::LabelBase>("Chance")->SetText(sure > 0 ? wording::Times(sure) : "?");

    Need("CardBoom")->SetActive(configuration.hasCardsBonus);
    Need("RarityMania")->SetActive(configuration.rarityMania > 0);
    Need("Boost")->SetActive(configuration.hasStarsBoost || configuration.hasWildBoost);
    const int stars = configuration.rarityBoostType;
    Need<ui::Image>("Boost")->SetSprite(configuration.hasWildBoost ? "goods/wild-boost"
                                        : stars == 4               ? "goods/four-stars-boost"
                                        : stars == 5               ? "goods/five-stars-boost"
                                                                   : "goods/ace-boost");
    Object()->SetWidth(Get<ui::LineGroup>()->PreferredSize().x);
}

}
