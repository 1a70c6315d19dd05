/*
 * Builds a transform from place, angles and scale, inverts it, and reads scale and angles back
 * from its axes. Inverse and Degrees first replace axes of length 0, so that a scale of 0 still
 * leaves three usable directions. Mirroring is put down to the x axis alone: Scale gives x the
 * minus sign and Degrees flips that same axis, so the two results belong together.
 */
#include "engine/scene/Matrix.h"

#include <algorithm>
#include <numbers>

namespace engine {

namespace {

constexpr float radian = std::numbers::pi_v<float> / 180;

float Dot(Vector3 a, Vector3 b)
{
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
Vector3 Cross(Vector3 a, Vector3 b)
{
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
Vector3 Unit(Vector3 v)
{
    const float length = v.Length();
    return length > 0 ? v * (1 / length) : v;
}

// Normalises three axes. An axis of length 0 is replaced by one that is perpendicular to the others.
void Upright(Vector3& x, Vector3& y, Vector3& z)
{
    const auto flat = [](const Vector3& v) { return v.Length() < 1e-12f; };
    if (flat(x) && flat(y) && flat(z))
        x = {1, 0, 0}, y = {0, 1, 0}, z = {0, 0, 1};
    // With two flat axes the cross products are 0 in the first pass, so the last branches set one
    // axis and the second pass finds the other. The 0.9 tests pick a helper that is not nearly
    // parallel to the remaining axis. Axes that are not flat keep their length.
    for (int pass = 0; pass < 2; ++pass) {
        if (flat(x))
            x = Unit(Cross(y, z));
        if (flat(y))
            y = Unit(Cross(z, x));
        if (flat(z))
            z = Unit(Cross(x, y));
        if (flat(x) && flat(y))
            x = Unit(Cross(std::abs(z.y) < 0.9f * z.Length() ? Vector3(0, 1, 0) : Vector3(1, 0, 0), z));
        else if (flat(y) && flat(z))
            y = Unit(Cross(std::abs(x.z) < 0.9f * x.Length() ? Vector3(0, 0, 1) : Vector3(0, 1, 0), x));
        else if (flat(x) && flat(z))
            x = Unit(Cross(y, std::abs(y.z) < 0.9f * y.Length() ? Vector3(0, 0, 1) : Vector3(1, 0, 0)));
    }
}

}

Matrix Matrix::Make(Vector3 place, Vector3 degrees, Vector3 scale)
{
    if (degrees == Vector3())
        return {{scale.x, 0, 0}, {0, scale.y, 0}, {0, 0, scale.z}, place};
    const float sx = std::sin(degrees.x * radian), cx = std::cos(degrees.x * radian);
    const float sy = std::sin(degrees.y * radian), cy = std::cos(degrees.y * radian);
    const float sz = std::sin(degrees.z * radian), cz = std::cos(degrees.z * radian);
    return {
        Vector3(cy * cz + sy * sx * sz, cx * sz, -sy * cz + cy * sx * sz) * scale.x,
        Vector3(-cy * sz + sy * sx * cz, cx * cz, sy * sz + cy * sx * cz) * scale.y,
        Vector3(sy * cx, -sx, cy * cx) * scale.z,
        place,
    };
}

Matrix Matrix::Inverse() const
{
    Vector3 a = x, b = y, c = z;
    Upright(a, b, c);
    const float determinant = Dot(a, Cross(b, c));
    const float factor = determinant != 0 ? 1 / determinant : 0;
    // Each row gives 1 with its own axis and 0 with the other two. Scale (2, 1, 1) at place (4, 0,
    // 0) yields rowX (0.5, 0, 0) and an inverse place of -2 in x.
    const Vector3 rowX = Cross(b, c) * factor, rowY = Cross(c, a) * factor, rowZ = Cross(a, b) * factor;
    Matrix inverse{{rowX.x, rowY.x, rowZ.x}, {rowX.y, rowY.y, rowZ.y}, {rowX.z, rowY.z, rowZ.z}, {}};
    inverse.place = inverse.Turn(place) * -1;
    return inverse;
}

Vector3 Matrix::Scale() const
{
    const float mirrored = Dot(x, Cross(y, z)) < 0 ? -1.f : 1.f;
    return {x.Length() * mirrored, y.Length(), z.Length()};
}

Vector3 Matrix::Degrees() const
{
    Vector3 a = x, b = y, c = z;
    Upright(a, b, c);
    a = Unit(a), b = Unit(b), c = Unit(c);
    if (Dot(a, Cross(b, c)) < 0)
        a = a * -1;
    // Rounding can push the sine just past 1, where asin gives NaN. Beyond 0.99999, about 89.7
    // degrees, y and z turn about the same line, so y takes the whole turn and z is 0.
    const float sx = std::clamp(-c.y, -1.f, 1.f);
    if (std::abs(sx) > 0.99999f)
        return {std::asin(sx) / radian, std::atan2(-a.z, a.x) / radian, 0};
    return {std::asin(sx) / radian, std::atan2(c.x, c.z) / radian, std::atan2(a.y, b.y) / radian};
}

}
