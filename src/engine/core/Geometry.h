/*
 * Small value types for positions, boxes and colours, with arithmetic by component. Equality
 * compares the floats exactly, so results of different calculations may differ in the last bit.
 */
#pragma once

#include <cmath>
#include <cstdint>

namespace engine {

struct Vector2 {
    float x = 0;
    float y = 0;

    friend Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
    friend Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
    friend Vector2 operator*(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }
    friend Vector2 operator*(Vector2 a, float factor) { return {a.x * factor, a.y * factor}; }
    friend bool operator==(const Vector2&, const Vector2&) = default;
    float Length() const { return std::hypot(x, y); }
};

struct Vector3 {
    float x = 0;
    float y = 0;
    float z = 0;

    Vector3() = default;
    Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    // Explicit, so a Vector2 never turns into a Vector3 unnoticed; Flat is the way back and drops
    // z.
    explicit Vector3(Vector2 flat, float z = 0) : x(flat.x), y(flat.y), z(z) {}

    friend Vector3 operator+(Vector3 a, Vector3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend Vector3 operator-(Vector3 a, Vector3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend Vector3 operator*(Vector3 a, float factor) { return {a.x * factor, a.y * factor, a.z * factor}; }
    friend bool operator==(const Vector3&, const Vector3&) = default;
    float Length() const { return std::sqrt(x * x + y * y + z * z); }
    Vector2 Flat() const { return {x, y}; }
};

// Left, bottom, width and height: y is up.
struct Rect {
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;

    float Right() const { return x + width; }
    float Top() const { return y + height; }
    Vector2 Centre() const { return {x + width / 2, y + height / 2}; }
    Vector2 Size() const { return {width, height}; }
    bool Contains(Vector2 point) const
    {
        // The left and bottom edges belong to the rectangle, the right and top ones do not, so of
        // two that share an edge only one contains a point on it. With x = 10 and width = 5, 10 is
        // inside and 15 is outside. A rectangle of zero width or height contains nothing.
        return point.x >= x && point.x < Right() && point.y >= y && point.y < Top();
    }
    friend bool operator==(const Rect&, const Rect&) = default;
};

// Channels range from 0 to 1. Alpha is not premultiplied.
struct Colour {
    float r = 1;
    float g = 1;
    float b = 1;
    float a = 1;

    // Tints one colour by another. The default, opaque white, changes nothing; alphas of 0.5 and
    // 0.5 give 0.25.
    friend Colour operator*(Colour p, Colour q) { return {p.r * q.r, p.g * q.g, p.b * q.b, p.a * q.a}; }
    friend bool operator==(const Colour&, const Colour&) = default;
};

}
