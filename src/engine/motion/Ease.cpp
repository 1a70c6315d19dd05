/*
 * Computes eased progress from a handful of formulas and looks up eases by name. At splits the
 * enum value into a family and a direction, and derives each direction from In, the family's
 * accelerating form. The template reader goes through FindEase and throws on an unknown name.
 */
#include "engine/motion/Ease.h"

#include <numbers>

namespace engine::motion {

namespace {

constexpr double overshoot = 1.70158;

double Power(double time, int exponent)
{
    double result = time;
    while (--exponent > 0)
        result *= time;
    return result;
}

double Bounce(double left)
{
    // Four bounces of decreasing height, with the time counted from the end.
    double time = 1 - left;
    constexpr double strength = 7.5625;
    constexpr double width = 2.75;
    // The arcs meet at zero: at 1 / 2.75 the first gives 1 - 1, and the second 1 - (0.25 + 0.75).
    if (time < 1 / width)
        return 1 - strength * time * time;
    if (time < 2 / width)
        return 1 - (strength * Power(time - 1.5 / width, 2) + 0.75);
    if (time < 2.5 / width)
        return 1 - (strength * Power(time - 2.25 / width, 2) + 0.9375);
    return 1 - (strength * Power(time - 2.625 / width, 2) + 0.984375);
}

// Each family is defined by its "in" form. "Out" is its mirror image, and "in and out" joins the two.
double In(int family, double time)
{
    switch (family) {
    case 0:
        return 1 - std::cos(time * std::numbers::pi / 2);
    case 1:
    case 2:
    case 3:
    case 4:
        // Families 1 to 4 are the powers 2 to 5.
        return Power(time, family + 1);
    case 5:
        return std::pow(2, 10 * (time - 1));
    case 6:
        return 1 - std::sqrt(1 - time * time);
    case 7:
        return time * time * ((overshoot + 1) * time - overshoot);
    default:
        return Bounce(time);
    }
}

}

std::optional<Ease> FindEase(std::string_view name)
{
    // Dropping hyphens and case makes "in-out-sine" and "InOutSine" both "inoutsine".
    const auto plain = [](std::string_view text) {
        std::string letters;
        for (char letter : text)
            if (letter != '-')
                letters += char(std::tolower(letter));
        return letters;
    };
    for (const auto& [known, ease] : NamesOf(Ease()).Entries())
        if (plain(known) == plain(name))
            return Ease(ease);
    return std::nullopt;
}

double At(Ease ease, double time)
{
    // The ends are returned directly because a formula can miss them: family 5 gives 2 to the
    // power of -10 at 0, not 0. It also keeps the square root in family 6 from getting a negative
    // number.
    if (time <= 0)
        return 0;
    if (time >= 1)
        return 1;
    if (ease == Ease::Linear)
        return time;
    // This relies on the enum's order: after Linear, each family takes three values, as in, out,
    // in and out. InOutCubic is 9, so number is 8, family 2 and the remainder 2.
    const int number = int(ease) - int(Ease::InSine);
    const int family = number / 3;
    switch (number % 3) {
    case 0:
        return In(family, time);
    case 1:
        return 1 - In(family, 1 - time);
    default:
        // Each half runs the family at double speed and half height. For InOutCubic at 0.75 that
        // is 1 - 0.125 / 2 = 0.9375.
        return time < 0.5 ? In(family, 2 * time) / 2 : 1 - In(family, 2 - 2 * time) / 2;
    }
}

}

engine::motion::Ease engine::FieldKind<engine::motion::Ease>::Read(const FieldSource& source)
{
    if (const auto ease = motion::FindEase(source.text))
        return *ease;
    throw Error("\"" + source.text + "\" is no ease");
}
