#pragma once

#include "engine/core/Console.h"

#include <filesystem>
#include <fstream>

namespace app {

// While it lives, the console writes to "log.txt" in a folder, and the terminal shows only what is at least
// as severe as `shownFrom`. The first line has the date and the time zone. Another thread writes the file. At
// the start, and whenever the file is full, it becomes "log.old.txt".
class LogFile {
public:
    using Level = engine::console::Level;

    LogFile(const std::filesystem::path& folder, std::ostream& terminal, Level shownFrom,
            std::streamoff sizeLimit = 8 << 20);
    ~LogFile();

private:
    void Write(Level level, const std::string& text);
    void Append(const std::string& line);
    void BeginFile();

    std::filesystem::path m_folder;
    std::ostream& m_terminal;
    Level m_shownFrom;
    std::streamoff m_sizeLimit;
    std::ofstream m_file;
};

}
