#pragma once

#include "engine/scene/Routine.h"

namespace cardGames {

// The interface of the player's experience bar, for headers and the end of a match.
class IProgressView {
public:
    virtual ~IProgressView() = default;
    virtual void ShowInitialData() = 0; // the player's current progress
    // Animates the experience gained since the match began.
    virtual void StartProgressAnimation() = 0;
    virtual Routine StartProgressAnimation(double delay) = 0;
};

}
