/*
 * Keeps the successive versions of each calendar's data, with the time from which each counts, and
 * gives out the one in use. Read queues new data behind the season that NoteSeasons has noted.
 * BeginChange then marks the calendars whose time has come, and EndChange moves these on; in
 * between, their data carry "isEnding". A feature has to go through Read before Of is asked for
 * it, as Load fills only the calendars.
 */
#include "server/features/FeatureData.h"

#include "engine/core/Error.h"
#include "server/Files.h"
#include "server/features/Seasons.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <filesystem>
#include <limits>
#include <utility>

namespace server {

namespace {

constexpr size_t mostVersions = 4;
constexpr const char* parts = "missions"; // Each of them has seasons of its own.

bool AreSame(const Json& one, const Json& other)
{
    return one.Write() == other.Write();
}

// A newer server may ask for what earlier data don't have.
void AddMissingMembers(Json& earlier, const Json& data)
{
    // These make up the schedule. Copied into earlier data, they could change the seasons that
    // players are in, so they stay as they were.
    constexpr std::array<std::string_view, 4> ofSeasons{"hours", "pauseHours", "startHour", "plans"};
    for (const auto& [key, value] : data.Members())
        if (earlier && !earlier.Has(key) && std::ranges::count(ofSeasons, key) == 0)
            earlier.Set(key, value);
}

}

// --- one calendar

Json FeatureData::Calendar::Data() const
{
    Json data = versions[used].data;
    if (!data)
        return data;
    // With versions from 0 and from 500, the first gets only "until" 500, and the second only
    // "from" 500.
    if (versions[used].from > 0)
        data.Set("from", versions[used].from);
    if (used + 1 < versions.size())
        data.Set("until", versions[used + 1].from);
    return isEnding ? data.Set("isEnding", true) : data;
}

// The results of contests come some time after their end ("grace").
size_t FeatureData::Calendar::VersionAt(int64_t time) const
{
    const int64_t grace = versions[used].data["grace"].Long();
    // Searches from the newest version down, and the oldest one counts at any earlier time. The
    // grace delays only versions after the used one: with a start of 1000 and a grace of 50, the
    // change comes at 1050. Once in use, that version holds from 1000 on, so a time of 1020
    // doesn't lead back.
    size_t version = versions.size() - 1;
    while (version > 0 && time < versions[version].from + (version > used ? grace : 0))
        --version;
    return version;
}

bool FeatureData::Calendar::NoteSeason(int64_t now)
{
    // A season that is noted already needs no new search, and returning false keeps the file from
    // being written again.
    if (!versions[used].data || HasNoted(now))
        return false;
    const Season season = Seasons(Data()).At(now);
    if (!season.IsRunning(now))
        return false;
    start = season.start;
    end = season.end;
    return true;
}

bool FeatureData::Calendar::Read(const Json& data, int64_t now)
{
    const bool isAwaited = used + 1 < versions.size();
    // The same data are waiting already, so at most their start moves to the end of the noted
    // season. The exchange reports a change only if that differs from the old start.
    if (isAwaited && AreSame(versions.back().data, data)) {
        // The date may have been ahead when the change was found.
        return HasNoted(now) && std::exchange(versions.back().from, end) != end;
    }
    // Versions that still wait have never been in use, so newer data replace them. If the data are
    // back to those in use, nothing is queued, and only a dropped version counts as a change.
    if (!versions.empty())
        versions.erase(versions.begin() + int64_t(used) + 1, versions.end());
    if (versions.empty())
        versions.push_back({0, data});
    else if (AreSame(versions.back().data, data))
        return isAwaited;
    if (end == 0) { // No season has run by them.
        versions.back().data = data;
        return true;
    }
    // The new data start where the noted season ends, even if that is past. The version in use is
    // completed first, since it stays in use until then.
    AddMissingMembers(versions.back().data, data);
    versions.push_back({end, data});
    return true;
}

void FeatureData::Calendar::Use(size_t version)
{
    // The noted season belonged to the version that is left. If its end stayed, Read would date
    // the next data by it.
    used = version;
    isEnding = false;
    start = end = 0;
    // Only versions before the used one are dropped, and the index moves along: with five versions
    // and the last in use, one goes and used falls from 4 to 3.
    for (; used > 0 && versions.size() > mostVersions; --used)
        versions.erase(versions.begin());
}

// --- all of them

void FeatureData::Load()
{
    if (m_file.empty() || !std::filesystem::exists(m_file))
        return;
    try {
        const Json saved = Json::Parse(ReadFile(m_file));
        for (const auto& [feature, calendars] : saved.Members())
            for (const auto& [name, each] : calendars.Members()) {
                Calendar calendar{.used = size_t(each["used"].Int()),
                                  .start = each["start"].Long(),
                                  .end = each["end"].Long()};
                for (const Json& version : each["versions"]) {
                    if (version["data"])
                        Seasons{version["data"]}; // throws if it has none
                    calendar.versions.push_back({version["from"].Long(), version["data"]});
                }
                // The methods of Calendar index the versions by used without a check, so a
                // calendar with none, or with an index past them, is not taken over.
                if (calendar.used < calendar.versions.size())
                    m_calendars[feature][name] = calendar;
            }
    } catch (const engine::Error& error) {
        std::fprintf(stderr, "server: %s: %s\n", m_file.c_str(), error.what());
    }
}

void FeatureData::Save()
{
    if (m_file.empty() || !m_hasChanged)
        return;
    Json saved = Json::Object();
    for (const auto& [feature, calendars] : m_calendars) {
        Json list = Json::Object();
        for (const auto& [name, calendar] : calendars) {
            Json versions = Json::Array();
            for (const Version& version : calendar.versions)
                versions.Add(Json::Object({{"from", version.from}, {"data", version.data}}));
            list.Set(name, Json::Object({{"used", calendar.used},
                                         {"start", calendar.start},
                                         {"end", calendar.end},
                                         {"versions", versions}}));
        }
        saved.Set(feature, list);
    }
    try {
        WritePrivateFile(m_file, saved.Write());
        m_hasChanged = false;
    } catch (const engine::Error&) { // The next call tries it again.
    }
}

Json FeatureData::Of(const std::string& feature) const
{
    Json data = m_present.at(feature);
    const auto& calendars = m_calendars.at(feature);
    if (calendars.contains(""))
        return calendars.at("").Data();
    if (calendars.empty())
        return data;
    Json all = data[parts];
    // The feature opens at the lowest level among its parts: 5 and 8 give 5. Parts whose data are
    // missing don't count.
    int level = std::numeric_limits<int>::max();
    for (const auto& [name, calendar] : calendars) {
        const Json part = calendar.Data();
        all.Set(name, part);
        if (part)
            level = std::min(level, part["level"].Int());
    }
    return data.Set(parts, all).Set("level", level);
}

bool FeatureData::Read(const std::string& feature, const Json& data, int64_t now)
{
    m_present[feature] = data;
    auto& calendars = m_calendars[feature];
    std::map<std::string, Json> present;
    if (data["hours"].As<int64_t>())
        present[""] = data;
    // Each part carries the level it came with, so a season that goes on by earlier data keeps its
    // earlier level.
    for (const auto& [name, part] : data[parts].Members())
        present[name] = Json(part).Set("level", data["level"]);
    // A calendar that the new data no longer name gets missing data as its next version, so its
    // running season can still end in the regular way.
    for (const auto& [name, calendar] : calendars)
        present.try_emplace(name);
    bool isNew = false;
    for (const auto& [name, part] : present)
        isNew |= calendars[name].Read(part, now);
    m_hasChanged |= isNew;
    return isNew;
}

void FeatureData::NoteSeasons(const std::string& feature, int64_t now)
{
    for (auto& [name, calendar] : m_calendars[feature])
        m_hasChanged |= calendar.NoteSeason(now);
}

bool FeatureData::BeginChange(const std::string& feature, int64_t time)
{
    bool isAnyEnding = false;
    // Every calendar is looked at, even after one is found to be ending, because each mark is set
    // anew by this call.
    for (auto& [name, calendar] : m_calendars[feature]) {
        const size_t version = calendar.VersionAt(time);
        if (version < calendar.used) // The date was ahead, and the earlier season goes on.
            calendar.Use(version);
        calendar.isEnding = version > calendar.used;
        isAnyEnding |= calendar.isEnding;
    }
    return isAnyEnding;
}

void FeatureData::EndChange(const std::string& feature, int64_t time)
{
    // Calendars that aren't ending are left alone, as Use would clear the season they have noted.
    // The version is looked up again here, so the time should be the one given to BeginChange.
    for (auto& [name, calendar] : m_calendars[feature])
        if (calendar.isEnding)
            calendar.Use(calendar.VersionAt(time));
    m_hasChanged = true;
}

std::optional<int64_t> FeatureData::NextChange(const std::string& feature) const
{
    std::optional<int64_t> next;
    for (const auto& [name, calendar] : m_calendars.at(feature))
        if (calendar.used + 1 < calendar.versions.size()) {
            // The same sum as in VersionAt, so BeginChange finds the version due at just this
            // time. Of several calendars the earliest counts: 1050 and 900 give 900.
            const int64_t time = calendar.versions[calendar.used + 1].from +
                                 calendar.versions[calendar.used].data["grace"].Long();
            next = std::min(next.value_or(time), time);
        }
    return next;
}

}
