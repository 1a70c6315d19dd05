#pragma once

#include "engine/core/Error.h"
#include "engine/data/Random.h"

namespace common {

// Further random distributions. Each consumes random numbers in a fixed order, so that a seed gives the same
// result.
class RandomExtensions {
public:
    using Random = engine::data::Random;

    static double NextGaussian(Random& random, double mean = 0, double sigma = 1);
    // Returns a number from a to b, in a triangular distribution with its mode at c.
    static double NextTriangular(Random& random, double a, double b, double c);
    static bool NextBoolean(Random& random) { return random.Next(2) > 0; }
    static bool NextBoolean(Random& random, float trueProb);
    static bool CheckProbability(Random& random, float p); // in steps of 0.001

    template <class List>
    static void Shuffle(Random& random, List& list)
    {
        random.Shuffle(list);
    }
    template <class List>
    static const auto& RandomFromList(Random& random, const List& items)
    {
        if (std::empty(items))
            throw ArgumentError("the list is empty");
        return items[size_t(random.Next(int(std::size(items))))];
    }
};

}
