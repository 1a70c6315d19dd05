/*
 * Turns a list of stops into samples that each know their distance from the start, so that a
 * fraction of the length can be turned into a place. The constructor samples every section and Add
 * sums up the distances. At searches the samples by distance and interpolates between two
 * neighbours; it needs a path that is not empty.
 */
#include "engine/motion/Path.h"

namespace engine::motion {

Path::Path(Vector3 start, const std::vector<Vector3>& points, Course course)
{
    Add(start);
    std::vector<Vector3> stops{start};
    stops.insert(stops.end(), points.begin(), points.end());
    // A Bezier section takes two control points and an end point, so four stops make one section
    // and seven make two.
    const size_t step = course == Course::Bezier ? 3 : 1;
    for (size_t i = 0; i + step < stops.size(); i += step) {
        const Vector3 from = stops[i];
        const Vector3 to = stops[i + step];
        Vector3 leaving = from;
        Vector3 arriving = to;
        if (course == Course::Bezier) {
            leaving = stops[i + 1];
            arriving = stops[i + 2];
        } else if (course == Course::Smooth) {
            // The tangent at each point is parallel to the line between its neighbours.
            leaving = from + (to - stops[i > 0 ? i - 1 : 0]) * (1 / 6.f);
            arriving = to - (stops[std::min(i + 2, stops.size() - 1)] - from) * (1 / 6.f);
        }
        constexpr int samples = 10;
        for (int sample = 1; sample < samples && course != Course::Straight; ++sample) {
            const float t = float(sample) / samples;
            const float s = 1 - t;
            Add(from * (s * s * s) + leaving * (3 * s * s * t) + arriving * (3 * s * t * t) +
                to * (t * t * t));
        }
        Add(to);
    }
}

void Path::Add(Vector3 place)
{
    const double distance =
        m_samples.empty() ? 0 : m_samples.back().distance + (place - m_samples.back().place).Length();
    m_samples.push_back({place, distance});
}

Vector3 Path::At(double part) const
{
    const double distance = part * m_samples.back().distance;
    // This finds the first sample strictly further on, so the divisor below is above 0 even where
    // points coincide. With samples at 0, 10 and 30, a part of 0.5 looks for 15, a quarter of the
    // way from 10 to 30.
    const auto next = std::ranges::upper_bound(m_samples, distance, {}, &Sample::distance);
    if (next == m_samples.end() || part >= 1)
        return m_samples.back().place;
    if (next == m_samples.begin())
        return m_samples.front().place;
    const Sample& before = *(next - 1);
    return before.place + (next->place - before.place) *
                              float((distance - before.distance) / (next->distance - before.distance));
}

}
