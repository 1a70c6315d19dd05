#include "server/marketing/Campaigns.h"

#include "engine/core/Error.h"
#include "server/Files.h"

#include <filesystem>

namespace server {

Campaigns::Campaigns()
{
    for (const auto& file : std::filesystem::directory_iterator(ServerFolder() + "/data/campaigns"))
        if (file.path().extension() == ".json")
            m_all[file.path().stem()] = ReadData("campaigns/" + file.path().filename().string());
}

void Campaigns::Run(const std::vector<std::string>& names)
{
    std::set<std::string> running;
    for (const std::string& wanted : names) {
        std::string known = "everyday, all, none";
        for (const auto& [name, campaign] : m_all) {
            known += ", " + name;
            if (wanted == name || wanted == "all" || (wanted == "everyday" && campaign["everyday"].Bool()))
                running.insert(name);
        }
        if (!m_all.contains(wanted) && wanted != "everyday" && wanted != "all" && wanted != "none")
            throw engine::Error("There is no campaign \"" + wanted + "\". Choose from: " + known);
    }
    m_running = std::move(running);
}

void Campaigns::Add(const std::string& name, Json campaign)
{
    m_all[name] = std::move(campaign);
    m_running.insert(name);
}

}
