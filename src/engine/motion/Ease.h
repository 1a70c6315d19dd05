#pragma once

#include "engine/core/Enum.h"
#include "engine/motion/Curve.h"

#include <memory>

namespace engine::motion {

enum class Ease {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InBack,
    OutBack,
    InOutBack,
    InBounce,
    OutBounce,
    InOutBounce
};
ENUM_NAMES(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic,
           InOutCubic, InQuart, OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo,
           InOutExpo, InCirc, OutCirc, InOutCirc, InBack, OutBack, InOutBack, InBounce, OutBounce,
           InOutBounce)

// Files write them as "in-out-sine"; the name in code is understood too.
std::optional<Ease> FindEase(std::string_view name);

// How far a change has come at a part of its time: exactly 0 at 0 and 1 at 1.
double At(Ease ease, double time);

// A named ease or a curve of one's own.
class Easing {
public:
    Easing(Ease ease = Ease::Linear) : m_ease(ease) {}
    Easing(const Curve& curve) : m_curve(std::make_shared<Curve>(curve)) {}

    double operator()(double time) const { return m_curve ? m_curve->At(time) : motion::At(m_ease, time); }

private:
    Ease m_ease = Ease::Linear;
    std::shared_ptr<const Curve> m_curve;
};

}

template <>
struct engine::FieldKind<engine::motion::Ease> {
    static engine::motion::Ease Read(const FieldSource& source);
};
