#pragma once

#include "engine/data/Json.h"

#include <cstdint>
#include <functional>

namespace server {

using engine::data::Json;

// In seconds, for all features.
constexpr int64_t hour = 3600;
constexpr int64_t day = 24 * hour;

// One run of a feature. All times are in seconds since 1970.
struct Season {
    int id = 0; // is higher than that of every earlier season
    int64_t start = 0;
    int64_t end = 0;
    Json plan{}; // what the feature's data says of this season

    bool IsRunning(int64_t now) const { return start <= now && now < end; }
};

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
    // Returns any season, past or future. The one after it has the next id.
    Season Number(int64_t id) const;

    // What the end of a season leaves: the goods that the player has won and not collected, and the members
    // with which the next record starts.
    struct End {
        Json owed = Json::Array();
        Json record{};
    };
    // Is given the record of the season that has ended. It grants nothing by itself.
    using Settle = std::function<End(const Season& ended, const Json& record)>;

    struct Entry {
        Season season; // is the same as from At
        Json owed;     // by the season that this call has settled, or an empty list
    };
    // Makes the record one of the present season. Services call Service::EnterSeason, which also keeps what
    // is owed.
    //
    // Only a later season settles an earlier one. While the machine's date is wrong and lies before the
    // record's season, the player goes on with the same record.
    [[nodiscard]] Entry Enter(Json& record, int64_t now, const Settle& settle) const;

private:
    int64_t m_first;
    int64_t m_length;
    int64_t m_pause;
    Json m_plans;
};

}
