#pragma once

#include "engine/core/Event.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"
#include "foundation/Callback.h"

#include <memory>
#include <optional>

namespace cardGames {

// How the panels beside the results of a match keep out of each other's way, and out of the result's.
struct BesideResults {
    // A panel needs the left side, or no longer does. The player's portrait makes room for it.
    static inline Event<bool> LeftSideNeeded;
    // What features tell comes one after the other: each begins when it is quiet, and holds its voice while
    // it speaks. `close` ends that when the players have something to say.
    using Voice = std::shared_ptr<void>;
    static Voice Speak(Callback<> close);
    // The players speak about a rematch. That closes what a feature tells, and none begins meanwhile.
    static Voice SpeakOfRematch();
    static bool IsQuiet();
};

// Puts the player's portrait into the corner while a panel needs its place.
class StepsAside final : public Component {
    COMPONENT(StepsAside)

protected:
    void OnCreated() override;

private:
    void MakeRoom(bool isNeeded);
    Vector2 Corner() const;

    bool m_isAside = false;
    motion::Tween m_move;
    std::optional<Vector2> m_place; // once a panel has needed it
};

// Hides its object while the melds of a knock need the place, until the results or the next round.
class HidesFromMelds final : public Component {
    COMPONENT(HidesFromMelds)

protected:
    void OnCreated() override;

private:
    void Show(bool isShown);
};

}
