/*
 * Packs a number, vector or colour into up to four doubles, so that the same arithmetic can blend
 * them all; the implicit constructors pack and As unpacks.
 */
#pragma once

#include "engine/core/Geometry.h"

#include <type_traits>

namespace engine::motion {

// An animated value: a number, a position, a size, a rotation or a colour. It uses doubles so that amounts
// of coins count exactly.
struct Value {
    double x = 0;
    double y = 0;
    double z = 0;
    double w = 0;

    Value() = default;
    // Components that a source lacks stay 0, so sums and differences leave them at 0.
    Value(double x) : x(x) {}
    Value(double x, double y, double z = 0, double w = 0) : x(x), y(y), z(z), w(w) {}
    Value(Vector2 v) : x(v.x), y(v.y) {}
    Value(Vector3 v) : x(v.x), y(v.y), z(v.z) {}
    Value(Colour c) : x(c.r), y(c.g), z(c.b), w(c.a) {}

    // Narrows to float for vectors and colours and drops the components that the type lacks. For
    // any other type T only x is converted, so As<int>() of 2.9 gives 2.
    template <class T>
    T As() const
    {
        if constexpr (std::is_same_v<T, Vector2>)
            return {float(x), float(y)};
        else if constexpr (std::is_same_v<T, Vector3>)
            return {float(x), float(y), float(z)};
        else if constexpr (std::is_same_v<T, Colour>)
            return {float(x), float(y), float(z), float(w)};
        else
            return T(x);
    }

    friend Value operator+(Value a, Value b) { return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w}; }
    friend Value operator-(Value a, Value b) { return {a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w}; }
    friend Value operator*(Value a, double f) { return {a.x * f, a.y * f, a.z * f, a.w * f}; }
    friend bool operator==(const Value&, const Value&) = default;
};

}
