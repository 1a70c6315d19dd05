// What hangs in the window and stands on the sill of the album's screen.
#pragma once

#include "common/albums/CollectiblesAlbumModel.h"

namespace engine::motion {
class Animator;
}
namespace engine::ui {
class Badge;
class LabelBase;
}

namespace cardGames {

class CollectiblesView;

class CollectiblesButton : public Component {
    COMPONENT(CollectiblesButton)

public:
    virtual void UpdateView() {}

protected:
    CollectiblesView& View() const;
};

// The sign with the prize of the album, or of the set whose page is open.
class CollectiblesPrizesView final : public CollectiblesButton {
    COMPONENT(CollectiblesPrizesView)

public:
    void UpdateView() override;
};

// The packs to open.
class CollectiblesPacksBtnView final : public CollectiblesButton {
    COMPONENT(CollectiblesPacksBtnView)

public:
    void UpdateView() override;
    void SetToolTip(); // for an album without cards
    void OnHideTooltip();
};

// The gift, with the stars that the player has for it or the time until the next one.
class CollectiblesGiftsBtnView final : public CollectiblesButton {
    COMPONENT(CollectiblesGiftsBtnView)

public:
    void UpdateView() override;
    void ShowTooltip(int newStars); // after a wild card has become stars
    void OnTooltipClick();

private:
    Routine m_timer;
};

// The wild cards, with the time until the first of them expires.
class WildCardBtnView final : public CollectiblesButton {
    COMPONENT(WildCardBtnView)

public:
    void UpdateView() override;

private:
    Routine m_timer;
};

}
