#pragma once

#include "common/albums/CollectiblesAlbumModel.h"

namespace engine::motion {
class Animator;
}
namespace engine::ui {
class LabelBase;
}

namespace cardGames {

class CollectiblesView;

// A set as a picture that is pasted into the book, with the progress below it. A click opens the set's page.
// While the player chooses a card for a wild card, it tells whether there is one in the set.
class CollectiblesSetItemView final : public Component {
    COMPONENT(CollectiblesSetItemView)

public:
    void UpdateView(const CollectiblesSetModel& set, bool isLocked, const CollectiblesView& view);
    void OpenSetView();
    void CardHasLanded(); // in the middle of the animation of an opened pack
    int SetId() const { return m_setId; }

private:
    Routine OpenAfterClick();

    int m_setId = 0;
    Routine m_opening;
};

// The page of the album that shows all of its sets, and how much time is left for them.
class CollectiblesAlbumView final : public Component {
    COMPONENT(CollectiblesAlbumView)

public:
    void PlayOpening();
    void UpdateView();
    Ref<CollectiblesSetItemView> SetTile(int setId) const; // or null

private:
    void ShowTimeLeft();

    Ref<ui::LabelBase> m_albumTitle;
    Ref<SceneObject> m_completed;
    Ref<ui::LabelBase> m_endsInText;
    Ref<SceneObject> m_lastDays; // marks the last ten
    Ref<motion::Animator> m_animator;
    Routine m_timer;
};

}
