#pragma once

#include "engine/data/Json.h"

#include <cstdint>
#include <map>
#include <set>
#include <string>

namespace server {

using engine::data::Json;

// Decides what the game says by itself, and when. Each day has one or two campaigns of its own, and they
// return when all others have had their turn. Some events open popups without a click. Such popups interrupt
// a player only a few times a day, and none does so twice on one day. A gift and a piece of news fit into one
// sitting, with a match between them. server/data/campaignCalendar.json has the days and these limits.
class CampaignCalendar {
public:
    CampaignCalendar();

    // Returns the campaigns of that day, with those that always run.
    std::set<std::string> CampaignsAt(int64_t now) const;
    size_t Days() const { return m_data["days"].Count(); }

    bool Interrupts(const std::string& event) const;
    // A zone that an interrupting event names.
    struct Interruption {
        int64_t lastShown = 0;    // to the player, in seconds since 1970
        bool isGift = false;      // is welcome, and so keeps only the pause after another gift
        bool isOfFeature = false; // leaves room for the campaigns of the day
    };
    using Interruptions = std::map<std::string, Interruption>; // by the zone's id
    // Leaves each interrupting event at most one zone, the one that was shown longest ago, and removes the
    // others from `zones`. New players get only gifts.
    void Limit(Json& events, Json& zones, const Interruptions& all, int64_t now, int gamesPlayed) const;
    // Returns the interrupting events without any popup.
    Json Silence() const;

private:
    const Json m_data;
};

}
