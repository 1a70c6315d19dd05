/*
 * Reads which campaigns belong to a day, and thins out the popups that a player would get without
 * a click. A Chooser first works out from all known zones which pauses and daily counts hold at
 * this moment, and then names the best zone for an event. Limit asks it twice: first to find which
 * gift and which news the events of each sitting may share, then to rewrite every interrupting
 * event it was given. The second pass replaces the events that the first one reads, so their order
 * matters.
 */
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

// Knows which popups may open without a click at this moment.
class Chooser {
public:
    using Interruption = CampaignCalendar::Interruption;
    struct Choice {
        const Interruption* interruption = nullptr;
        Json decision{};
    };

    // Keeps references to the arguments, which must outlive it. A zone of the same kind imposes
    // the pause "minutesBetweenTheSame", one of the other kind "minutesBetweenAny". One recent
    // zone is enough to stop a whole kind, and too few games stop the news whatever was shown.
    Chooser(const Json& limits, const Json& events, const CampaignCalendar::Interruptions& all, int64_t now,
            int gamesPlayed)
        : m_limits(limits), m_events(events), m_all(all), m_now(now)
    {
        m_isPauseOfNews = gamesPlayed < limits["newsAfterGames"].Int();
        for (const auto& [id, zone] : all) {
            const bool isOver = !WasShownWithin(zone, limits["minutesBetweenAny"].Long() * minute);
            const bool isSameOver = !WasShownWithin(zone, limits["minutesBetweenTheSame"].Long() * minute);
            m_isPauseOfGifts |= !(zone.isGift ? isSameOver : isOver);
            m_isPauseOfNews |= !(zone.isGift ? isOver : isSameOver);
            m_newsToday += IsRepeated(zone) && !zone.isGift;
            m_newsOfFeaturesToday += IsRepeated(zone) && !zone.isGift && zone.isOfFeature;
        }
    }

    // Returns the event's zone that was shown longest ago, with its decision.
    Choice Choose(const Json& event, const std::function<bool(const Interruption&)>& isAllowed) const
    {
        // Zones that `all` doesn't know are passed over. The strict comparison lets the first of
        // equals win, such as two that were never shown and both have 0. The decision is copied
        // with its list cut down to that one zone.
        Choice best;
        for (const Json& decision : m_events[event.Text()]["des"])
            for (const Json& zone : decision["iZs"]) {
                const auto found = m_all.find(zone.Text());
                if (found != m_all.end() && MayCome(found->second) && isAllowed(found->second) &&
                    (!best.interruption || found->second.lastShown < best.interruption->lastShown))
                    best = {&found->second, Json(decision).Set("iZs", Json::Array({zone}))};
            }
        return best;
    }

private:
    bool WasShownWithin(const Interruption& zone, int64_t span) const
    {
        // The end of the span no longer counts: shown at 1000 with a span of 1800, a zone is
        // recent until 2799 and free at 2800.
        return m_now < zone.lastShown + span;
    }
    bool IsRepeated(const Interruption& zone) const
    {
        // The same span decides what counts towards the daily limits, so "today" is a sliding
        // window and not a calendar day.
        return WasShownWithin(zone, m_limits["hoursUntilRepeated"].Long() * hour);
    }
    bool MayCome(const Interruption& zone) const
    {
        if (IsRepeated(zone))
            return false;
        if (zone.isGift)
            return !m_isPauseOfGifts;
        return !m_isPauseOfNews && m_newsToday < m_limits["perDay"].Int() &&
               (!zone.isOfFeature || m_newsOfFeaturesToday < m_limits["perDayOfFeatures"].Int());
    }

    const Json& m_limits;
    const Json& m_events;
    const CampaignCalendar::Interruptions& m_all;
    int64_t m_now;
    bool m_isPauseOfGifts = false;
    bool m_isPauseOfNews = false;
    int m_newsToday = 0;
    int m_newsOfFeaturesToday = 0;
};

}

CampaignCalendar::CampaignCalendar() : m_data(ReadData("campaignCalendar.json")) {}

std::set<std::string> CampaignCalendar::CampaignsAt(int64_t now) const
{
    // Days change at midnight UTC and the list starts over after its last entry: with 14 days, the
    // 15th day after the first Monday takes entry 1. The list must not be empty, as its length is
    // the divisor.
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
    const Chooser chooser(limits, events, all, now, gamesPlayed);
    // A sitting has room for one gift and one piece of news. What comes at its beginning must not take the
    // turn of what can only come after a match.
    std::array<const Interruption*, 2> nextOfKind{};
    for (const Json& event : limits["eventsOfEachSitting"])
        for (const bool isGift : {false, true}) {
            const auto isOfKind = [=](const Interruption& zone) { return zone.isGift == isGift; };
            const Interruption* oldest = chooser.Choose(event, isOfKind).interruption;
            // Index 0 is the news and 1 the gift. If one event offers a gift shown at 100 and
            // another one shown at 50, the latter gets the turn and the former event goes without.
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
        const Chooser::Choice next = chooser.Choose(event, [&](const Interruption& zone) {
            // Compares addresses, which works because both passes point into the same map `all`.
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
    // Zones outside `all` stay, as does one that any event has chosen.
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
