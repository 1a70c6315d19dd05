#include "server/marketing/CampaignCalendar.h"

#include "server/Files.h"

#include <algorithm>
#include <utility>

namespace server {

namespace {

constexpr int64_t minute = 60;
constexpr int64_t hour = 60 * minute;
constexpr int64_t day = 24 * hour;
constexpr int64_t firstMonday = 4 * day; // 5 January 1970

Json EventOf(Json decisions)
{
    return Json::Object({{"des", std::move(decisions)}});
}

}

CampaignCalendar::CampaignCalendar() : m_data(ReadData("campaignCalendar.json")) {}

std::set<std::string> CampaignCalendar::CampaignsAt(int64_t now) const
{
    const Json& today = m_data["days"][size_t((now - firstMonday) / day) % Days()];
    std::set<std::string> campaigns;
    for (const Json* list : {&m_data["always"], &today})
        for (const Json& name : *list)
            campaigns.insert(name.Text());
    return campaigns;
}

bool CampaignCalendar::Interrupts(const std::string& event) const
{
    return std::ranges::any_of(m_data["interruptions"]["events"],
                               [&](const Json& id) { return id.Text() == event; });
}

void CampaignCalendar::Limit(Json& events, Json& zones, const Interruptions& all, int64_t now) const
{
    const Json& limits = m_data["interruptions"];
    const auto wasShownWithin = [&](const Interruption& zone, int64_t span) {
        return now < zone.lastShown + span;
    };
    const auto isRepeated = [&](const Interruption& zone) {
        return wasShownWithin(zone, limits["hoursUntilRepeated"].Long() * hour);
    };
    int today = 0, todayOfFeatures = 0;
    bool isPause = false;
    for (const auto& [id, zone] : all) {
        isPause |= wasShownWithin(zone, limits["pauseMinutes"].Long() * minute);
        today += isRepeated(zone) && !zone.isGift;
        todayOfFeatures += isRepeated(zone) && !zone.isGift && zone.isOfFeature;
    }
    const auto mayCome = [&](const Interruption& zone) {
        const bool hasRoom = today < limits["perDay"].Int() &&
                             (!zone.isOfFeature || todayOfFeatures < limits["perDayOfFeatures"].Int());
        return !isPause && !isRepeated(zone) && (zone.isGift || hasRoom);
    };
    const auto priority = [](const Interruption& zone) { return std::pair(!zone.isGift, zone.lastShown); };

    std::set<std::string> chosen;
    for (const Json& id : limits["events"]) {
        if (!events.Has(id.Text()))
            continue;
        Json kept = Json::Array();
        Json next;
        const Interruption* best = nullptr;
        for (const Json& decision : events[id.Text()]["des"]) {
            if (decision["iZs"].IsEmpty())
                kept.Add(decision); // an order of the server, and no offer
            for (const Json& zone : decision["iZs"]) {
                const auto found = all.find(zone.Text());
                if (found == all.end() || !mayCome(found->second) ||
                    (best && priority(found->second) >= priority(*best)))
                    continue;
                best = &found->second;
                next = Json(decision).Set("iZs", Json::Array({zone}));
            }
        }
        if (best) {
            chosen.insert(next["iZs"][0].Text());
            kept.Add(next);
        }
        events.Set(id.Text(), EventOf(kept));
    }
    for (const auto& [id, zone] : all)
        if (!chosen.contains(id))
            zones.Remove(id);
}

Json CampaignCalendar::Silence() const
{
    Json events;
    for (const Json& id : m_data["interruptions"]["events"])
        events.Set(id.Text(), EventOf(Json::Array()));
    return events;
}

}
