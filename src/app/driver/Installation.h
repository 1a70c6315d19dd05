#pragma once

#include "engine/data/Json.h"

#include <filesystem>
#include <functional>
#include <map>
#include <string>

namespace app {

// The files of a driven game: its configuration and its data folder, in a temporary folder that goes away
// with this object, or with the next one if the process is interrupted.
class Installation {
public:
    Installation();
    ~Installation();
    Installation(const Installation&) = delete;
    Installation& operator=(const Installation&) = delete;

    std::string DataFolder() const { return m_root / "data"; }
    // Writes the shipped configuration with these addresses and remote settings, and returns its path.
    std::string Configure(const engine::data::Json& addresses,
                          const std::map<std::string, engine::data::Json>& settings) const;
    // Calls the function and discards what it writes into the data folder.
    void DiscardWritesOf(const std::function<void()>& function) const;
    // Dates the files that were written since the last call, because the game compares their age with a clock
    // that is not the machine's.
    void DateNewFiles(int64_t unixSeconds);

private:
    std::filesystem::path m_root;
    std::map<std::filesystem::path, std::filesystem::file_time_type> m_dates;
};

}
