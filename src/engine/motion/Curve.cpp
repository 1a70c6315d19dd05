/*
 * Builds a piecewise cubic curve from keys and evaluates it. The constructor sorts the keys and
 * works out one slope for each, and At blends the two keys around a time with their slopes. The
 * template reader turns each item into a key, x being the time and y the value.
 */
#include "engine/motion/Curve.h"

namespace engine::motion {

Curve::Curve(std::vector<Key> keys) : m_keys(std::move(keys)), m_slopes(m_keys.size())
{
    std::ranges::stable_sort(m_keys, {}, &Key::time);
    const auto steepness = [&](size_t i) {
        const double time = m_keys[i + 1].time - m_keys[i].time;
        // Keys at the same time count as flat, which avoids a division by zero.
        return time > 0 ? (m_keys[i + 1].value - m_keys[i].value) / time : 0;
    };
    // The slope is zero at a turning point, and otherwise the harmonic mean, which never overshoots a key.
    for (size_t i = 0; i + 1 < m_keys.size(); ++i) {
        const double after = steepness(i);
        const double before = i > 0 ? steepness(i - 1) : after;
        // A positive product means both sides run the same way, and it also keeps the divisor from
        // being zero. Slopes of 1 and 3 give 1.5.
        m_slopes[i] = before * after > 0 ? 2 * before * after / (before + after) : 0;
    }
    if (m_keys.size() > 1)
        m_slopes.back() = steepness(m_keys.size() - 2);
}

double Curve::At(double time) const
{
    if (m_keys.empty())
        return std::clamp(time, 0.0, 1.0);
    // The next key is strictly later than the time, so width is above zero even among keys with
    // equal times.
    const auto next = std::ranges::upper_bound(m_keys, time, {}, &Key::time);
    if (next == m_keys.begin())
        return next->value;
    if (next == m_keys.end())
        return m_keys.back().value;
    const size_t i = size_t(next - m_keys.begin()) - 1;
    const double width = next->time - m_keys[i].time;
    const double t = (time - m_keys[i].time) / width;
    const double s = 1 - t;
    // With keys "0 0; 0.4 1.2; 1 1" the slopes are 3, 0 and -1/3, so at 0.2 the value is 0.15 +
    // 0.6 = 0.75.
    return s * s * ((1 + 2 * t) * m_keys[i].value + t * width * m_slopes[i]) +
           t * t * ((1 + 2 * s) * next->value - s * width * m_slopes[i + 1]);
}

}

engine::motion::Curve engine::FieldKind<engine::motion::Curve>::Read(const FieldSource& source)
{
    std::vector<motion::Curve::Key> keys;
    for (const FieldSource& item : ItemsOf(source)) {
        const Vector2 key = FieldKind<Vector2>::Read(item);
        keys.push_back({key.x, key.y});
    }
    return motion::Curve(std::move(keys));
}
