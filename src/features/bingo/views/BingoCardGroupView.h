#pragma once

#include "features/bingo/views/BingoCardView.h"
#include "features/bingo/views/BingoLoungeModuleBase.h"
#include "features/framework/views/world/BaseFeatureSwipeArea.h"

namespace features::bingo {

// All cards, two to a page. The pages form a ring.
class BingoCardGroupView final : public BingoLoungeModuleBase {
    COMPONENT(BingoCardGroupView)

public:
    Ref<BingoCardView> Card(int tierIndex) const { return m_cards[size_t(tierIndex)]; }
    Ref<BingoTileView> Tile(int tierIndex, int tile) const { return Card(tierIndex)->Tile(tile); }

    const Ref<SceneObject>& Arrows() const { return m_arrows; }

    Task<> CenterTier(int tierIndex); // turns to its page
    Task<> TurnPages(int change);
    void SetBoosterSelectionState(bool isSelecting);

    // --- for the arrows
    void OnNextPage() { ChangePage(1); }
    void OnPreviousPage() { ChangePage(-1); }
    void ChangePage(int change); // unless something else happens on the screen

protected:
    void OnPlanChanged() override;

private:
    int PageCount() const;
    Task<> SetPageAsync(int page);

    Ref<SceneObject> m_cardsContainer;
    TemplatePointer m_cardTemplate;
    Ref<SceneObject> m_arrows;

    std::vector<Ref<BingoCardView>> m_cards;
    int m_currentPage = 0;
};

// Turns the pages with swipes.
class BingoCardPageSwiper final : public BaseFeatureSwipeArea {
    COMPONENT(BingoCardPageSwiper)

protected:
    void ChangePage(int change, bool isAnimate, bool forceChange) override;
    void DragPage(float) override {} // the cards don't follow the finger

private:
    Ref<BingoCardGroupView> m_cards;
};

}
