/*
 * Keeps the files of one driven game in a temporary folder of its own. Configure writes the
 * shipped deployment and settings there with the caller's values laid over them. The data folder
 * beside them can be set aside during a call, and its files can be dated by a given clock, for
 * which the object remembers the last date it gave to each path.
 */
#include "app/driver/Installation.h"

#include "engine/content/Assets.h"

#include <csignal>
#include <fstream>

namespace app {

using engine::data::Json;
namespace fs = std::filesystem;

namespace {

Json ReadShipped(const std::string& path)
{
    const auto text = engine::content::ReadAsset(path);
    if (!text)
        throw engine::Error("no file " + (engine::content::AssetsFolder() / path).string());
    return Json::Parse(*text);
}

constexpr std::string_view nameStart = "marrowfell-script-"; // The id of the process follows.

// A process that was interrupted has left its folder.
void RemoveFoldersOfEndedProcesses()
{
    std::error_code ignored; // The folder may be another user's.
    for (const auto& entry : fs::directory_iterator(fs::temp_directory_path(), ignored)) {
        const std::string name = entry.path().filename();
        // atoi stops at the dash after the id, so "marrowfell-script-4711-a1B2c3" gives 4711.
        // Names with another start give 0 and are passed over.
        const int owner = name.starts_with(nameStart) ? std::atoi(name.c_str() + nameStart.size()) : 0;
        // Signal 0 only asks whether the process exists. ESRCH means that it does not; a running
        // process of another user gives EPERM, and its folder stays.
        if (owner > 0 && kill(owner, 0) != 0 && errno == ESRCH)
            fs::remove_all(entry.path(), ignored);
    }
}

}

Installation::Installation()
{
    RemoveFoldersOfEndedProcesses();
    std::string pattern =
        fs::temp_directory_path() / (std::string(nameStart) + std::to_string(getpid()) + "-XXXXXX");
    if (!mkdtemp(pattern.data()))
        throw engine::Error("cannot make the folder " + pattern);
    m_root = pattern;
}

Installation::~Installation()
{
    std::error_code ignored;
    fs::remove_all(m_root, ignored);
}

std::string Installation::Configure(const Json& addresses, const std::map<std::string, Json>& settings) const
{
    Json configuration = ReadShipped("config/deployment.json");
    for (const auto& [key, value] : addresses.Members())
        configuration.Set(key, value);

    // Has to come before "settings" is pointed at the new file, because until then it names the
    // shipped one.
    Json allSettings = ReadShipped(configuration["settings"].Text());
    for (const auto& [key, value] : settings)
        allSettings.Set(key, value);
    std::ofstream(m_root / "settings.json") << allSettings.Write();
    configuration.Set("settings", (m_root / "settings.json").string());

    std::ofstream(m_root / "deployment.json") << configuration.Write();
    return m_root / "deployment.json";
}

void Installation::DiscardWritesOf(const std::function<void()>& function) const
{
    fs::rename(DataFolder(), m_root / "kept");
    function();
    fs::remove_all(DataFolder());
    fs::rename(m_root / "kept", DataFolder());
}

void Installation::DateNewFiles(int64_t unixSeconds)
{
    using namespace std::chrono;
    const fs::file_time_type now = file_clock::from_sys(sys_seconds(seconds(unixSeconds)));
    // A path that the map does not know yet gets a default date there, which differs from that of
    // a fresh file, so new files are dated as well as changed ones.
    for (const auto& entry : fs::recursive_directory_iterator(DataFolder()))
        if (entry.last_write_time() != m_dates[entry.path()])
            fs::last_write_time(entry.path(), m_dates[entry.path()] = now);
}

}
