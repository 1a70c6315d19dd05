#pragma once

#include "engine/core/Routine.h"

namespace cardGames {

// A bar of the player's experience, as headers and the end of a match know it.
class IProgressView {
public:
    virtual ~IProgressView() = default;
    virtual void ShowInitialData() = 0; // what the player has now
    // What the player has won since the match began.
    virtual void StartProgressAnimation() = 0;
    virtual Routine StartProgressAnimation(double delay) = 0;
};

}
