/*
 * Shapes the generator's plain random numbers into other distributions, keeping no state besides
 * the generator passed in.
 */
#include "dormant/common/base/RandomExtensions.h"

#include <cmath>
#include <numbers>

namespace common {

double RandomExtensions::NextGaussian(Random& random, double mean, double sigma)
{
    // Two separate statements fix the order of the draws, which C++ would leave open within one
    // expression. The formula is the Box-Muller transform.
    const double distance = random.Fraction();
    const double angle = random.Fraction();
    return mean + std::sqrt(-2 * std::log(distance)) * std::sin(2 * std::numbers::pi * angle) * sigma;
}

double RandomExtensions::NextTriangular(Random& random, double a, double b, double c)
{
    // Drawn before the checks, so even a call that throws uses up one number.
    const double u = random.Fraction();
    if (!(a < b))
        throw ArgumentError("In Triangular Distribution 'a' MUST be less than 'b'");
    if (!(a <= c && c <= b))
        throw ArgumentError(
            "In Triangular Distribution 'c' MUST be greater or equal to 'a' and less or equal to 'b'");
    // Inverts the distribution function on either side of the mode. With a = 0, b = 10, c = 5 and
    // u = 0.08, the first branch gives sqrt(5 * 10 * 0.08) = 2.
    return u < (c - a) / (b - a) ? a + std::sqrt((c - a) * (b - a) * u)
                                 : b - std::sqrt((b - c) * (b - a) * (1 - u));
}

bool RandomExtensions::NextBoolean(Random& random, float trueProb)
{
    if (trueProb < 0 || trueProb > 1)
        throw ArgumentError("trueProb must be in range [0.0,1.0]");
    return random.Fraction() < trueProb;
}

bool RandomExtensions::CheckProbability(Random& random, float p)
{
    // With p = 0.25, the draws 0 to 249 out of 1000 give true.
    return p * 1000 > float(random.Next(1000));
}

}
