/*
 * Gives the engine the names of the courses and the fields of CometTrail, without the two
 * callbacks.
 */
#include "common/rewards/CometTrail.h"

#include "engine/scene/Members.h"

namespace engine::motion {

ENUM_NAMES(Course, Straight, Smooth, Bezier)

}

namespace common {

REGISTER_COMPONENT(CometTrail, prefabName, startCorner, startSize, unitDelay, duration, coinAmount, pathType,
                   ease, waypoints, coinScaleEase, coinStartScale, coinMidScale, coinEndScale)

}
