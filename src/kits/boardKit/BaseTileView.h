#pragma once

#include "features/framework/goods/TileTypes.h"
#include "features/framework/host/TollgroveBaseFeature.h"

namespace kits {

using features::TileTypes;
using features::TollgroveBaseFeature;
using features::TollgroveGoodsList;

// A tile of a board, with the content that its game puts on it. Its template has these nodes, at any depth:
// - NC_Icon, with NC_IconTop and NC_IconBottom at the ends of ladders and snakes;
// - NC_CharacterPosition and NC_ContentContainer;
// - NC_CULLING, which is hidden while the tile is outside the camera's view.
class BaseTileView : public Component {
    COMPONENT(BaseTileView)

public:
    void Init(int index);
    // Replaces the content after the goods of the tile have changed.
    void RefreshTileGoodsPrefab();
    virtual void OnBoardFinishGenerating() {} // all tiles exist

    void PlayPassedAnimation();
    Task<> PlayLandAnimation();
    Task<> PlayTileGoodsAnimation(bool wasAwardedGoods);
    void SetCullingState(bool isCulled) { m_cullingContainer->SetActive(!isCulled); }

    int Index() const { return m_index; }
    std::string TileType() const { return TileTypes::GetTileType(TileGood()); }
    std::string_view MovementType() const { return TileTypes::GetMovementType(TileType()); }
    virtual TollgroveGoodsList TileGood() const = 0;

    // Both are null if the template has none.
    Ref<motion::Animator> TileAnimator() const { return Get<motion::Animator>(); }
    Ref<motion::Animator> ContentAnimator() const;

    const Ref<SceneObject>& TileIcon() const { return m_tileIcon; }
    Ref<SceneObject> TopIcon() const { return m_tileIcon->Need("NC_IconTop"); }
    Ref<SceneObject> BottomIcon() const { return m_tileIcon->Need("NC_IconBottom"); }
    const Ref<SceneObject>& CharacterPositionTransform() const { return m_characterPosition; }

protected:
    void OnCreated() override;

    virtual TemplatePointer GetTileContentPrefab() const = 0;
    // Fills the new content.
    virtual void OnTileContentGenerated(const Ref<SceneObject>& contentInstance) = 0;
    // Returns whether the content has an animation of its own for a landing that brings nothing.
    virtual bool HasDualTileGoodsAnimation() const { return false; }

private:
    int m_index = -1;
    Ref<SceneObject> m_tileIcon;
    Ref<SceneObject> m_characterPosition;
    Ref<SceneObject> m_contentContainer;
    Ref<SceneObject> m_cullingContainer;
    Ref<SceneObject> m_contentInstance;
};

}
