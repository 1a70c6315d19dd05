#pragma once

#include "engine/motion/Tween.h"

#include <vector>

namespace engine::motion {

// A path through space, sampled so that it can be followed at constant speed.
class Path {
public:
    Path() = default;
    Path(Vector3 start, const std::vector<Vector3>& points, Course course);

    bool IsEmpty() const { return m_samples.empty(); }
    Vector3 At(double part) const;

private:
    struct Sample {
        Vector3 place;
        double distance; // from the start
    };
    void Add(Vector3 place);

    std::vector<Sample> m_samples;
};

}
