// The loops over single samples, called by instruments.py and make.py. Python takes a hundred times as long.
#include <algorithm>
#include <cmath>
#include <cstdint>

extern "C" {

/** A sine as a recurrence: `step` and `back` weigh the last two samples. It fades in over `rise` samples. */
void Tone(double* samples, int count, double step, double back, double before, int rise)
{
    double now = 0;
    for (int n = 0; n < count; ++n) {
        samples[n] = now * std::min(1.0, double(n) / rise);
        const double next = step * now - back * before;
        before = now;
        now = next;
    }
}

/** White noise between two one-pole filters. Each keeps its share of the sample before. */
void Noise(double* samples, int count, double keepHigh, double keepLow, double shrink, int rise,
           uint64_t seed)
{
    double bright = 0;
    double dull = 0;
    double level = 1;
    for (int n = 0; n < count; ++n) {
        seed = seed * 6364136223846793005 + 1442695040888963407;
        const double white = int32_t(seed >> 32) / 2147483648.0;
        bright += (1 - keepHigh) * (white - bright);
        dull += (1 - keepLow) * (bright - dull);
        samples[n] = (bright - dull) * level * std::min(1.0, double(n) / rise);
        level *= shrink;
    }
}

/** A tone with two overtones whose angle per sample goes from `start` to `end`. */
void Slide(double* samples, int count, double start, double end)
{
    double phase = 0;
    for (int n = 0; n < count; ++n) {
        const double part = double(n) / count;
        phase += start * std::pow(end / start, part);
        samples[n] = (std::sin(phase) + 0.5 * std::sin(2 * phase) + 0.25 * std::sin(3 * phase)) *
                     std::pow(std::sin(M_PI * part), 0.6);
    }
}

void Mix(double* samples, const double* more, int count, double strength)
{
    for (int n = 0; n < count; ++n)
        samples[n] += strength * more[n];
}

/** The effective value of the loudest window. Deep tones, below a filter that keeps `keep`, count less. */
double Loudness(const double* samples, int count, int window, double keep)
{
    double bass = 0;
    double loudest = 0;
    for (int start = 0; start < count; start += window) {
        double energy = 0;
        for (int n = start; n < std::min(count, start + window); ++n) {
            bass = samples[n] + keep * (bass - samples[n]);
            energy += std::pow(samples[n] - 0.7 * bass, 2);
        }
        loudest = std::max(loudest, energy / window);
    }
    return std::sqrt(loudest);
}

void Round(int16_t* values, const double* samples, int count, double scale)
{
    for (int n = 0; n < count; ++n)
        values[n] = int16_t(std::lround(samples[n] * scale));
}
}
