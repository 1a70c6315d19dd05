#pragma once

#include "features/bingo/BingoModel.h"
#include "features/bingo/views/PlayState.h"

#include "engine/ui/Receivers.h"

namespace features::bingo {

class BaseBingoController;

// A tile of a card, with its number and whatever lies on it.
class BingoTileView final : public Component, public ui::ClickReceiver {
    COMPONENT(BingoTileView)

public:
    // How a tile was reached by a draw.
    enum class TileHitType { Normal, Magnet, Bomb, BombPattern };

    Event<> OnClick;

    void Init(const Ref<BaseBingoController>& controller, int number);
    void OnPointerClick(const ui::PointerEventPointer&) override { OnClick.Raise(); }

    // --- what lies on it
    void SetMark(bool isMarked);
    void SetCrateGoods(const TollgroveGoodsList& goods);
    void SetNewCrateGoods(const TollgroveGoodsList& goods); // it has just landed
    void SetMagnet(Colour colour);
    void SetBomb(int id);
    void DisableBomb() { Remove(m_bomb); } // it has run out
    void SetIce();
    void SetStar();

    // --- what happens to it
    Task<> MarkTile(TileHitType hitType);
    void BreakIce();
    Task<> MeltIce();
    Task<> Magnetize(Colour colour);
    void PulseMagnet();
    void StartBingoAnimation(); // it belongs to a new line
    Task<> Charge();
    void StartBlastAnimation();

    // --- while the player chooses a tile for a booster
    void SetSelectable(bool isSelectable);
    void Highlight(bool isChosen);

    void PlaySound(std::string sound); // for clips

    bool IsMarked() const { return m_isMarked; }

private:
    using Thing = Ref<motion::Animator>;

    Thing Put(Thing& thing, const TemplatePointer& view, const char* state);
    void Remove(Thing& thing);
    Task<> PlayAndRemove(Thing& thing, const char* state);
    void UpdateNumber();
    Task<> RemoveStar();

    Ref<ui::Label> m_numberText;
    Ref<motion::Animator> m_anim;
    Ref<SceneObject> m_things;
    Colour m_lightNumber; // on dark things
    TemplatePointer m_crateTemplate;
    TemplatePointer m_magnetTemplate;
    TemplatePointer m_bombTemplate;
    TemplatePointer m_iceTemplate;
    TemplatePointer m_starTemplate;

    Ref<BaseBingoController> m_bingo;
    bool m_isMarked = false;
    Colour m_darkNumber;
    Thing m_crate;
    Thing m_magnet;
    Thing m_bomb;
    Thing m_ice;
    Thing m_star;
};

}
