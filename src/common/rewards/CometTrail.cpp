#include "common/rewards/CometTrail.h"

#include "engine/scene/Members.h"

namespace engine::motion {

ENUM_NAMES(Course, Straight, Smooth, Bezier)

}

namespace common {

REGISTER_COMPONENT(CometTrail)

void CometTrail::Describe(Members<CometTrail>& members)
{
    members.Field("prefabName", &CometTrail::prefabName)
        .Field("startCorner", &CometTrail::startCorner)
        .Field("startSize", &CometTrail::startSize)
        .Field("unitDelay", &CometTrail::unitDelay)
        .Field("duration", &CometTrail::duration)
        .Field("coinAmount", &CometTrail::coinAmount)
        .Field("pathType", &CometTrail::pathType)
        .Field("ease", &CometTrail::ease)
        .Field("waypoints", &CometTrail::waypoints)
        .Field("coinScaleEase", &CometTrail::coinScaleEase)
        .Field("coinStartScale", &CometTrail::coinStartScale)
        .Field("coinMidScale", &CometTrail::coinMidScale)
        .Field("coinEndScale", &CometTrail::coinEndScale);
}

}
