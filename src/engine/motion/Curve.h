#pragma once

#include "engine/scene/Fields.h"

#include <vector>

namespace engine::motion {

// A smooth curve through keys that never overshoots them. Times range from 0 to 1. Without keys it rises
// linearly from 0 to 1.
//
// In templates: curve="0 0; 0.4 1.2; 1 1".
class Curve {
public:
    struct Key {
        double time;
        double value;
    };

    Curve() = default;
    explicit Curve(std::vector<Key> keys); // in any order

    double At(double time) const;
    bool IsEmpty() const { return m_keys.empty(); }

private:
    std::vector<Key> m_keys;
    std::vector<double> m_slopes;
};

}

template <>
struct engine::FieldKind<engine::motion::Curve> {
    static engine::motion::Curve Read(const FieldSource& source);
};
