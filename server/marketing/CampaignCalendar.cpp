#include "server/marketing/CampaignCalendar.h"

#include "server/Files.h"

#include <algorithm>
#include <array>
#include <functional>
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

void CampaignCalendar::Limit(Json& events, Json& zones, const Interruptions& all, int64_t now,
                             int gamesPlayed) const
{
    const Json& limits = m_data["interruptions"];
    const auto wasShownWithin = [&](const Interruption& zone, int64_t span) {
        return now < zone.lastShown + span;
    };
    const auto isRepeated = [&](const Interruption& zone) {
        return wasShownWithin(zone, limits["hoursUntilRepeated"].Long() * hour);
    };
    int today = 0, todayOfFeatures = 0;
    bool isPauseOfGifts = false, isPauseOfNews = gamesPlayed < limits["newsAfterGames"].Int();
    for (const auto& [id, zone] : all) {
        const bool isOver = !wasShownWithin(zone, limits["minutesBetweenAny"].Long() * minute);
        const bool isSameOver = !wasShownWithin(zone, limits["minutesBetweenTheSame"].Long() * minute);
        isPauseOfGifts |= !(zone.isGift ? isSameOver : isOver);
        isPauseOfNews |= !(zone.isGift ? isOver : isSameOver);
        today += isRepeated(zone) && !zone.isGift;
        todayOfFeatures += isRepeated(zone) && !zone.isGift && zone.isOfFeature;
    }
    const auto mayCome = [&](const Interruption& zone) {
        const bool hasRoom = today < limits["perDay"].Int() &&
                             (!zone.isOfFeature || todayOfFeatures < limits["perDayOfFeatures"].Int());
        return !isRepeated(zone) && (zone.isGift ? !isPauseOfGifts : !isPauseOfNews && hasRoom);
    };
    // Returns the zone that was shown longest ago, with its decision.
    struct Choice {
        const Interruption* interruption = nullptr;
        Json decision{};
    };
    const auto choose = [&](const Json& event, const std::function<bool(const Interruption&)>& isAllowed) {
        Choice best;
        for (const Json& decision : events[event.Text()]["des"])
            for (const Json& zone : decision["iZs"]) {
                const auto found = all.find(zone.Text());
                if (found != all.end() && mayCome(found->second) && isAllowed(found->second) &&
                    (!best.interruption || found->second.lastShown < best.interruption->lastShown))
                    best = {&found->second, Json(decision).Set("iZs", Json::Array({zone}))};
            }
        return best;
    };
    // A sitting has room for one gift and one piece of news. What comes at its beginning must not take the
    // turn of what can only come after a match.
    std::array<const Interruption*, 2> nextOfKind{};
    for (const Json& event : limits["eventsOfEachSitting"])
        for (const bool isGift : {false, true}) {
            const auto isOfKind = [=](const Interruption& zone) { return zone.isGift == isGift; };
            const Interruption* oldest = choose(event, isOfKind).interruption;
            if (const Interruption*& next = nextOfKind[isGift];
                oldest && (!next || oldest->lastShown < next->lastShown))
                next = oldest;
        }

    std::set<std::string> chosen;
    for (const Json& event : limits["events"]) {
        if (!events.Has(event.Text()))
            continue;
        const bool isOfEachSitting = std::ranges::any_of(
            limits["eventsOfEachSitting"], [&](const Json& each) { return each.Text() == event.Text(); });
        const Choice next = choose(event, [&](const Interruption& zone) {
            return !isOfEachSitting || nextOfKind[zone.isGift] == &zone;
        });
        Json kept = Json::Array();
        for (const Json& decision : events[event.Text()]["des"])
            if (decision["iZs"].IsEmpty())
                kept.Add(decision); // an order of the server, and no offer
        if (next.interruption) {
            chosen.insert(next.decision["iZs"][0].Text());
            kept.Add(next.decision);
        }
        events.Set(event.Text(), EventOf(kept));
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
