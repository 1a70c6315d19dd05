/*
 * Turns numbers, times and dates into the text that players read. Most functions end in Amount,
 * which groups the digits and sets the minus sign, so a change there shows in counts, coins,
 * progress and durations alike. Amount and ShortAmount call each other, but for separate ranges:
 * the long form hands over from ten billion on, the short one below 10,000, so neither call comes
 * back.
 */
#include "foundation/Wording.h"

#include "engine/data/Format.h"

#include <algorithm>
#include <cmath>

namespace foundation::wording {

using engine::data::Format;
using engine::data::TimeSpan;
using engine::data::ToText;

namespace {

constexpr int64_t leastShortened = 10'000;
constexpr std::string_view coin = "<sprite=coin>";

struct Scale {
    int64_t unit;
    std::string_view letter;
};
// From the largest to the smallest, because ShortAmount takes the first unit that fits.
constexpr Scale scales[] = {{1'000'000'000, "B"}, {1'000'000, "M"}, {1'000, "K"}};

// Sets all digits after the first three to zero.
int64_t CutToThreeDigits(int64_t amount)
{
    // The unit grows until at most three digits are left. For 12,345 it ends at 100, and 123 * 100
    // gives 12,300. Division drops the fraction towards zero, so -12,345 becomes -12,300.
    int64_t unit = 1;
    while (amount / unit >= 1000 || amount / unit <= -1000)
        unit *= 10;
    return amount / unit * unit;
}

// Writes a minus sign, which is as wide as a plus, in place of the hyphen.
std::string WithMinus(std::string number)
{
    return number.starts_with('-') ? "−" + number.substr(1) : number;
}

std::string DayAndMonth(engine::data::DateTime date)
{
    constexpr std::string_view months[] = {"January",   "February", "March",    "April",
                                           "May",       "June",     "July",     "August",
                                           "September", "October",  "November", "December"};
    // The text is 01 to 12, while the names are counted from 0.
    const int month = *engine::data::ParseNumber<int>(ToText(date, "MM"));
    return ToText(date, "d ") + std::string(months[month - 1]);
}

}

std::string Amount(int64_t amount)
{
    constexpr int64_t leastWithoutRoom = 10'000'000'000;
    if (std::abs(amount) >= leastWithoutRoom)
        return ShortAmount(amount);
    return WithMinus(ToText(amount, "#,##0"));
}

std::string ShortAmount(int64_t amount)
{
    if (amount > -leastShortened && amount < leastShortened)
        return Amount(amount);
    // Cutting comes before scaling, so that formatting can't round up: 999,999 becomes 999,000 and
    // then 999K, not 1,000K.
    const int64_t cut = CutToThreeDigits(amount);
    // A unit fits if the amount holds it at least once. Amounts below 10,000 have returned above,
    // so at least K is found. 1,234,567 is cut to 1,230,000, skips B and gives 1.23M.
    const auto scale =
        std::ranges::find_if(scales, [cut](const Scale& known) { return std::abs(cut / known.unit) > 0; });
    return WithMinus(ToText(double(cut) / double(scale->unit), "#,##0.##")) + std::string(scale->letter);
}

std::string Coins(int64_t amount)
{
    return std::string(coin) + Amount(amount);
}

std::string ShortCoins(int64_t amount)
{
    return std::string(coin) + ShortAmount(amount);
}

std::string Times(double factor)
{
    return "×" + ToText(factor, "#,##0.##");
}

std::string Count(int64_t count, std::string_view thing, std::string_view things)
{
    const std::string number = Amount(count) + " ";
    // Only exactly 1 is singular; 0 takes the plural, as in "0 points".
    if (count == 1)
        return number + std::string(thing);
    return number + (things.empty() ? std::string(thing) + "s" : std::string(things));
}

std::string Percent(double percent)
{
    return ToText(percent, "#,##0") + "%";
}

std::string Share(double share)
{
    constexpr double margin = 0.001; // In a float, 59% is a little less.
    // Rounds down, so that 0.995 still reads 99%. The margin lifts a value such as 58.999998 over
    // 59 before the floor. Shares outside 0 to 1 are clamped first.
    return Percent(std::floor(std::clamp(share, 0.0, 1.0) * 100 + margin));
}

std::string Progress(int64_t done, int64_t of)
{
    return Amount(done) + "/" + Amount(of);
}

std::string Level(int level)
{
    return "Level " + ToText(level);
}

std::string Place(int place)
{
    constexpr std::string_view names[] = {"first", "second",  "third",  "fourth", "fifth",
                                          "sixth", "seventh", "eighth", "ninth",  "tenth"};
    if (place >= 1 && place <= int(std::size(names)))
        return std::string(names[place - 1]);
    // The tens digit decides first: 11, 12, 13 and also 111 get "th", as 111 / 10 % 10 is 1. For
    // 21 it is 2, so the last digit gives "21st".
    const bool isTeen = place / 10 % 10 == 1;
    const int last = isTeen ? 0 : place % 10;
    return ToText(place) + (last == 1 ? "st" : last == 2 ? "nd" : last == 3 ? "rd" : "th");
}

std::string TimeLeft(TimeSpan left)
{
    // A time that has already passed reads 00:00:00 instead of going negative.
    left = std::max(left, TimeSpan());
    // The hours are the total and don't wrap after a day, so exactly two days still read 48:00:00.
    if (left.TotalHours() <= 48)
        return Format("{0:00}:{1:00}:{2:00}", int(left.TotalHours()), left.Minutes(), left.Seconds());
    // Whoever comes back within the days that this names must not be late. A week that has just begun has 7.
    return Count((left + TimeSpan::FromHours(1)).Days(), "day");
}

std::string TimeLeft(int64_t seconds)
{
    return TimeLeft(TimeSpan::FromSeconds(double(seconds)));
}

std::string Duration(int64_t seconds)
{
    const TimeSpan span = TimeSpan::FromSeconds(double(seconds));
    const std::pair<int, std::string_view> units[] = {
        {span.Days(), "day"}, {span.Hours(), "hour"}, {span.Minutes(), "minute"}, {span.Seconds(), "second"}};
    // Begins at the largest unit that isn't zero: 5,400 seconds have no days, so the text starts
    // with "1 hour".
    const auto first = std::ranges::find_if(units, [](const auto& unit) { return unit.first > 0; });
    if (first == std::end(units))
        return Count(0, "second");
    const std::string text = Count(first->first, first->second);
    // Only the unit right below the first may follow. 5,400 seconds give "1 hour 30 minutes", but
    // 7 days and 5 minutes give "7 days", because the hours between them are zero.
    const auto second = std::next(first);
    return second == std::end(units) || second->first == 0
               ? text
               : text + " " + Count(second->first, second->second);
}

std::string ShortDuration(int64_t minutes)
{
    constexpr int64_t hour = 60;
    // Hours appear only when they come out even: 1,440 gives "24 h", but 90 stays "90 min".
    return minutes < hour || minutes % hour ? Amount(minutes) + " min" : Amount(minutes / hour) + " h";
}

std::string DateAndTime(engine::data::DateTime date)
{
    return DayAndMonth(date) + ToText(date, ", HH:mm");
}

std::string WithWaitingPrizes(std::string_view news, std::string_view prizes)
{
    return Format("{0}\n{1} that still wait come with your next visit.", news, prizes);
}

}
