/*
 * Shows one tile and the content on it. The named children are looked up once on creation, and
 * Init then gives the tile its index and its first content. A refresh replaces only the content,
 * so the frame, its animator and the place for the character stay. Landing plays in two parts:
 * first the tile's own animation, then that of its content.
 */
#include "kits/boardKit/BaseTileView.h"

#include "common/base/FindDeepChild.h"
#include "engine/core/ErrorBoundary.h"
#include "features/framework/views/AnimatorExtensions.h"

namespace kits {

using features::AnimatorExtensions;

REGISTER_COMPONENT(BaseTileView)

void BaseTileView::OnCreated()
{
    // The names must match those in the tile's prefab.
    m_tileIcon = FindDeepChild(Object(), "NC_Icon");
    m_characterPosition = FindDeepChild(Object(), "NC_CharacterPosition");
    m_contentContainer = FindDeepChild(Object(), "NC_ContentContainer");
    m_cullingContainer = FindDeepChild(Object(), "NC_CULLING");
}

void BaseTileView::Init(int index)
{
    m_index = index;
    RefreshTileGoodsPrefab();
}

void BaseTileView::RefreshTileGoodsPrefab()
{
    // The old content goes first, so that a refresh doesn't leave two in the container.
    engine::Destroy(m_contentInstance);
    // The other tiles don't depend on this one.
    engine::Guarded(&typeid(*this), "GenerateTileContent", [this] {
        m_contentInstance = GetTileContentPrefab()->Make(m_contentContainer);
        OnTileContentGenerated(m_contentInstance);
    });
}

Ref<motion::Animator> BaseTileView::ContentAnimator() const
{
    // Looked up anew with each call, because a refresh replaces the content and its animator.
    return m_contentInstance ? m_contentInstance->GetBelow<motion::Animator>(true) : nullptr;
}

void BaseTileView::PlayPassedAnimation()
{
    TileAnimator()->Play("passed", 0);
}

Task<> BaseTileView::PlayLandAnimation()
{
    return AnimatorExtensions::PlaySingleState(TileAnimator(), "land");
}

Task<> BaseTileView::PlayTileGoodsAnimation(bool wasAwardedGoods)
{
    // Only content with two animations can show a landing that wins nothing; any other plays
    // "land" in both cases.
    const bool isInVain = HasDualTileGoodsAnimation() && !wasAwardedGoods;
    return AnimatorExtensions::PlaySingleState(ContentAnimator(), isInVain ? "land_no_goods" : "land");
}

}
