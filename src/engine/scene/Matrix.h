#pragma once

#include "engine/core/Geometry.h"

namespace engine {

// An affine transform: three basis vectors and a translation.
struct Matrix {
    Vector3 x{1, 0, 0};
    Vector3 y{0, 1, 0};
    Vector3 z{0, 0, 1};
    Vector3 place;

    // Degrees about the three axes: first z, then x, then y.
    static Matrix Make(Vector3 place, Vector3 degrees, Vector3 scale);

    Vector3 Turn(Vector3 v) const { return x * v.x + y * v.y + z * v.z; }
    Vector3 operator*(Vector3 point) const { return Turn(point) + place; }
    Matrix operator*(const Matrix& inner) const
    {
        return {Turn(inner.x), Turn(inner.y), Turn(inner.z), *this * inner.place};
    }

    // An axis of length 0 is treated as if it had length 1, so that the inverse always exists.
    Matrix Inverse() const;
    Vector3 Scale() const;
    Vector3 Degrees() const;
};

}
