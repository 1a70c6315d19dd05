#pragma once

#include "engine/core/Geometry.h"

namespace engine::motion {

// What moves: a number, a place, a size, degrees or a colour. Doubles, so that amounts of coins
// count exactly too.
struct Value {
    double x = 0;
    double y = 0;
    double z = 0;
    double w = 0;

    Value() = default;
    Value(double x) : x(x) {}
    Value(double x, double y, double z = 0, double w = 0) : x(x), y(y), z(z), w(w) {}
    Value(Vector2 v) : x(v.x), y(v.y) {}
    Value(Vector3 v) : x(v.x), y(v.y), z(v.z) {}
    Value(Colour c) : x(c.r), y(c.g), z(c.b), w(c.a) {}

    float AsFloat() const { return float(x); }
    Vector2 AsVector2() const { return {float(x), float(y)}; }
    Vector3 AsVector3() const { return {float(x), float(y), float(z)}; }
    Colour AsColour() const { return {float(x), float(y), float(z), float(w)}; }

    friend Value operator+(Value a, Value b) { return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w}; }
    friend Value operator-(Value a, Value b) { return {a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w}; }
    friend Value operator*(Value a, double f) { return {a.x * f, a.y * f, a.z * f, a.w * f}; }
    friend bool operator==(const Value&, const Value&) = default;
};

}
