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

// Accepts both the spelling of asset files, "in-out-sine", and that of the code.
std::optional<Ease> FindEase(std::string_view name);

// Returns the eased progress for a time from 0 to 1. It is exactly 0 at 0 and 1 at 1.
double At(Ease ease, double time);

// A named ease or a custom curve.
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
