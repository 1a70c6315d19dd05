#pragma once

#include "engine/data/DateTime.h"

#include <cstdint>
#include <string>
#include <string_view>

// Writes the amounts, counts and times that players read, so that each kind of number looks the same
// everywhere (docs/voice.md). `wording::Count(3, "hammer")` returns "3 hammers".
namespace foundation::wording {

std::string Amount(int64_t amount);      // 12,345; from ten billion on, a short one
std::string ShortAmount(int64_t amount); // 9,999, 12.3K, 1.23M: three digits, never more than the amount
// These put the coin in front. They are for rich labels.
std::string Coins(int64_t amount);
std::string ShortCoins(int64_t amount);

std::string Times(double factor); // ×2, ×1.5: a factor, or how many of a pictured thing there are
// Returns "1 point" or "50 points". Without `things`, the plural is `thing` with an s.
std::string Count(int64_t count, std::string_view thing, std::string_view things = {});
std::string Percent(double percent); // 25%
// Writes a share of 1 in whole percent. Only what is complete has 100%.
std::string Share(double share);
std::string Progress(int64_t done, int64_t of); // 3/10
std::string Level(int level);                   // Level 14
std::string Place(int place);                   // first, second, ..., tenth, 11th

// These write the time that remains: 47:59:59, and above 48 hours 3 days.
std::string TimeLeft(engine::data::TimeSpan left);
std::string TimeLeft(int64_t seconds);
// Writes how long something lasts, in its one or two largest units: 7 days, 1 hour 30 minutes.
std::string Duration(int64_t seconds);
std::string ShortDuration(int64_t minutes);           // 30 min, 24 h
std::string DateAndTime(engine::data::DateTime date); // 2 January, 12:00

// Adds to the news that a feature has ended what becomes of prizes that the player has not collected. The
// server pays them at the next sign-in.
std::string WithWaitingPrizes(std::string_view news, std::string_view prizes = "Prizes");

}
