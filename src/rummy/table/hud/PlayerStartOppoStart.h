#pragma once

#include "engine/scene/Component.h"

namespace rummy {

class RummyTable;

// The banner that names the round and tells who starts it, while the cards are dealt.
class PlayerStartOppoStart final : public Component {
    COMPONENT(PlayerStartOppoStart)

public:
    // Calls the action when the banner has gone; at once in later Rummy 51 rounds, which have no banner.
    void InitPlayerStartOppoStartAnim(const RummyTable& table, std::function<void()> action);
    void Cancel(); // hides the banner and drops the action

    // Called by clips.
    void PlayPlayerOppoStartSound();
    void OnPlayerOppoStartAnimDone();

private:
    void NameRound(const RummyTable& table);

    Ref<ui::LabelBase> m_roundsText;
    Ref<SceneObject> m_finalRoundGlitters;
    Ref<ui::Image> m_playerOppBG;
    std::function<void()> m_onAnimDone;
};

}
