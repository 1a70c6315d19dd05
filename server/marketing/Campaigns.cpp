/*
 * Loads the campaigns, completes their zones from one another, and answers which of them run at a
 * given time. Three things decide that: the names chosen by Run or Add, the calendar if it is
 * followed, and the features that are on. A campaign with a feature listens to that alone.
 */
#include "server/marketing/Campaigns.h"

#include "engine/core/Error.h"
#include "server/Files.h"

#include <algorithm>
#include <filesystem>

namespace server {

namespace {

// Returns the zone with all that another one says and it doesn't, or the zone itself.
Json WithModel(const Json& zone, const std::map<std::string, Json>& campaigns)
{
    for (const auto& [name, campaign] : campaigns)
        if (Json whole = campaign["zones"][zone["like"].Text()]) {
            // The zone's own values are written last and win: {"like": "a", "x": 2} with a model
            // {"x": 1, "y": 3} becomes {"x": 2, "y": 3}.
            for (const auto& [key, value] : zone.Members())
                whole.Set(key, value);
            return whole.Remove("like");
        }
    return zone;
}

}

Campaigns::Campaigns()
{
    for (const auto& file : std::filesystem::directory_iterator(ServerFolder() + "/data/campaigns"))
        if (file.path().extension() == ".json")
            m_all[file.path().stem()] = ReadData("campaigns/" + file.path().filename().string());
    // Starts only when all files are loaded, because a model may be in any of them. The new zones
    // are gathered in a copy, so that the loop doesn't change what it walks through.
    for (auto& [name, campaign] : m_all) {
        Json zones = campaign["zones"];
        for (const auto& [id, zone] : campaign["zones"].Members())
            zones.Set(id, WithModel(zone, m_all));
        campaign.Set("zones", zones);
    }
}

void Campaigns::Run(const std::vector<std::string>& names)
{
    // Collected apart from m_running, so that an unknown name throws before anything has changed.
    std::set<std::string> running;
    for (const std::string& wanted : names) {
        std::string known = "everyday, all, none";
        for (const auto& [name, campaign] : m_all) {
            known += ", " + name;
            if (wanted == name || wanted == "all")
                running.insert(name);
        }
        if (!m_all.contains(wanted) && wanted != "everyday" && wanted != "all" && wanted != "none")
            throw engine::Error("There is no campaign \"" + wanted + "\". Choose from: " + known);
    }
    m_running = std::move(running);
    m_followsCalendar = std::ranges::count(names, "everyday") > 0;
}

const Json& Campaigns::Need(const std::string& name) const
{
    const auto found = m_all.find(name);
    if (found == m_all.end())
        throw engine::Error("server/data/campaigns/ has no file " + name + ".json");
    return found->second;
}

bool Campaigns::IsRunning(const std::string& name, int64_t now) const
{
    // The name must be a loaded one, or at() throws.
    if (const Json& feature = m_all.at(name)["feature"])
        return m_features.contains(feature.Text());
    return m_running.contains(name) || (m_followsCalendar && m_calendar.CampaignsAt(now).contains(name));
}

bool Campaigns::TakeGems(int64_t now) const
{
    // Looks only at the first element of an entry's "cGLt".
    const auto costsGems = [](const Json& entry) { return entry["cGLt"][0]["gTe"].Text() == "G"; };
    for (const auto& [name, campaign] : m_all)
        for (const auto& [id, zone] : campaign["zones"].Members())
            if (IsRunning(name, now) && std::ranges::any_of(zone["dCt"]["cot"], costsGems))
                return true;
    return false;
}

void Campaigns::Add(const std::string& name, Json campaign)
{
    // The campaign is stored as it comes, without the search for models that the constructor does.
    // It runs until the next call of Run, unless a feature governs it.
    m_all[name] = std::move(campaign);
    m_running.insert(name);
}

}
