#pragma once

#include "engine/data/Json.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace server {

using engine::data::Json;

// In seconds, for all features.
constexpr int64_t hour = 3600;
constexpr int64_t day = 24 * hour;

// One run of a feature. All times are in seconds since 1970.
struct Season {
    int id = 0; // is higher than that of every earlier season, however long they were
    int64_t start = 0;
    int64_t end = 0;
    Json plan{}; // what the feature's data says of this season

    bool IsRunning(int64_t now) const { return start <= now && now < end; }
    int64_t Middle() const { return start + (end - start) / 2; }
};

// Returns what suits the time of the year. Each entry holds from its "fromMonth" (1 to 12) until that of the
// next one, and the last one over the turn of the year.
const Json& LookAt(const Json& looks, int64_t time);

// The seasons of a feature, which follow from the clock alone and never run out. The feature's data describes
// them; its plans take turns:
//
//     {"hours": 312, "pauseHours": 24, "plans": [{"theme": "harvest"}, {"theme": "fair"}]}
//
// A season of whole weeks begins on a Monday at midnight UTC, or "startHour" hours later.
class Seasons {
public:
    explicit Seasons(const Json& data);

    // Returns the season that is running, or else the next one.
    Season At(int64_t now) const;
    bool IsRunning(int64_t now) const { return At(now).IsRunning(now); }
    // Returns the season that comes so many seasons later, or earlier.
    Season After(const Season& season, int64_t seasons) const;
    Season WithId(int64_t id) const;

    struct Rules {
        // Marks everything that the player has won in the record's season as collected, and returns these
        // goods. It grants nothing by itself.
        std::function<Json(Json& record)> collect;
        // The members that belong to the player and not to a season. They go on to the next record.
        std::vector<std::string> lasting{};
    };
    struct Entry {
        Season season; // is the same as from At
        Json owed{};   // by the season that the record has left
    };
    // Makes the record one of the present season. Services call Service::EnterSeason, which also keeps what
    // is owed.
    //
    // The machine's date may be wrong for a while, so the record keeps the former season, and a player who
    // comes back to that one goes on there.
    [[nodiscard]] Entry Enter(Json& record, int64_t now, const Rules& rules) const;

private:
    Season BegunAt(int64_t start) const;

    int64_t m_first;
    int64_t m_length;
    int64_t m_distance; // from the start of one to that of the next
    Json m_plans;
};

}
