#pragma once

#include "engine/scene/Instance.h"

namespace cardGames {

// The base of a game's controller for the boosters in the model hub. Rummy has none.
class BoostersController : public Component,
                           public SingleInstance<BoostersController, engine::InstancePolicy::FirstStays> {
public:
    virtual void BoostersDataArrived() = 0;

    // Puts the booster that expires first in front, and of several the one with the highest priority.
    static void SortBoostersList();

    Event<> OnBoosterDataUpdated;
};

}
