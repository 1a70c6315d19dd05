#pragma once

#include "engine/data/Json.h"
#include "server/marketing/CampaignCalendar.h"

#include <map>
#include <set>
#include <string>
#include <vector>

namespace server {

using engine::data::Json;

// The marketing campaigns, one for each file of data/campaigns/, and which of them run. None runs at first.
// docs/marketing.md describes the files.
class Campaigns {
public:
    Campaigns();

    // Replaces the running campaigns. "everyday" stands for those that ordinary players get, by the calendar;
    // "all" and "none" for what they say. An unknown name throws an Error that lists the known ones.
    void Run(const std::vector<std::string>& names);
    // A campaign that belongs to a feature runs as long as that does, whichever campaigns are chosen.
    void RunThoseOf(std::set<std::string> features) { m_features = std::move(features); }
    // Adds or replaces a campaign, and runs it.
    void Add(const std::string& name, Json campaign);

    const std::map<std::string, Json>& All() const { return m_all; }
    const Json& Need(const std::string& name) const; // Throws an Error that names the missing file.
    bool IsRunning(const std::string& name, int64_t now) const;
    bool TakeGems(int64_t now) const; // A running one exchanges them for something.
    // The calendar that the server follows, or null while it runs only the campaigns that were asked for.
    const CampaignCalendar* Calendar() const { return m_followsCalendar ? &m_calendar : nullptr; }

private:
    const CampaignCalendar m_calendar;
    bool m_followsCalendar = false;
    std::map<std::string, Json> m_all;
    std::set<std::string> m_running;
    std::set<std::string> m_features;
};

}
