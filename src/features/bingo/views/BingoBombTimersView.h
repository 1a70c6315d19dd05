#pragma once

#include "features/bingo/views/BingoLoungeModuleBase.h"
#include "features/bingo/views/PlayState.h"

#include <map>

namespace features::bingo {

// Counts down to the end of a bomb, and ticks in its last seconds.
class BombTimerView final : public Component {
    COMPONENT(BombTimerView)

public:
    Event<> OnTimerEnd;

    void Init(const Ref<BaseBingoController>& controller, const BombedTile& bomb);
    Task<> Leave(bool hasExploded); // destroys it

private:
    void UpdateTimerText(int64_t remainingSeconds);
    Routine PlayTimerSound();

    Ref<ui::Label> m_timerTxt;
    Ref<ui::Image> m_icon;
    Ref<motion::Animator> m_anim;

    Ref<BaseBingoController> m_bingo;
    FeatureTimer m_timer;
    Routine m_timerTickSound;
    bool m_isReadyToExplode = false;
};

// The countdowns of all bombs on the cards.
class BingoBombTimersView final : public BingoLoungeModuleBase {
    COMPONENT(BingoBombTimersView)

protected:
    void OnSetModel() override;
    void OnPlanChanged() override;

private:
    using Place = std::pair<int, int>; // the card and the tile

    void UpdateItems();
    void CreateItem(const BombedTile& bomb);
    void OnBombExplode(int tierIndex, int tileIndex) { Retire({tierIndex, tileIndex}, true); }
    void Retire(Place place, bool hasExploded);

    TemplatePointer m_timerTemplate;
    Ref<SceneObject> m_itemsContainer;
    std::map<Place, Ref<BombTimerView>> m_objects;
};

}
