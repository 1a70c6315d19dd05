#pragma once

#include "engine/motion/Curve.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace common {

// The parameters of a flight of small objects.
struct TrailData {
    Vector2 startCorner; // each starts at a random point in this area, in world space
    Vector2 startSize;
    float unitDelay = 0; // seconds between two of them
    float duration = 0;  // of each flight
    int32_t coinAmount = 0;
    motion::Course pathType{};
    motion::Curve ease;
    std::vector<Vector3> waypoints; // after the start
    motion::Curve coinScaleEase;    // from the start scale to the end scale
    float coinStartScale = 1;
    float coinMidScale = 1;
    float coinEndScale = 1;
    std::function<void()> onUnitReached;
    std::function<void()> onTrailComplete;
};

// The component on the flying object.
class CometTrail final : public Component, public TrailData {
    COMPONENT(CometTrail)

public:
    // Returns a copy for one flight, so that changing it does not affect others.
    TrailData GetTrailData() const { return *this; }

    std::string prefabName; // of the pool that its copies go to
};

}
