#pragma once

#include "common/albums/CollectiblesAlbumModel.h"

namespace engine::motion {
class Animator;
}
namespace engine::ui {
class LabelBase;
}

namespace cardGames {

// An earlier album that the player can fill once more.
class AlbumReactivationItem final : public Component {
    COMPONENT(AlbumReactivationItem)

public:
    void SetData(const std::shared_ptr<CollectiblesAlbumModel>& album);
    void OnSelectAlbum();

private:
    int m_albumId = 0;
};

// Lies over the book when the player has completed the album before its time is over.
class CardGamesAlbumsReactivationPopup final : public Component {
    COMPONENT(CardGamesAlbumsReactivationPopup)

public:
    bool Init(); // returns whether there is something to offer
    void Choose(int albumId);
    void ClosePopup() { Object()->SetActive(false); }
    void PlayIntroSfx();

protected:
    void OnEnabled() override;

private:
    Routine Open(int albumId);

    Ref<ui::LabelBase> m_timer;
    Ref<motion::Animator> m_animator;
    Routine m_opening;
    Routine m_timerRoutine;
};

}
