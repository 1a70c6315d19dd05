#pragma once

#include "engine/core/Console.h"

#include <filesystem>
#include <fstream>

namespace app {

// While it lives, the console writes to "log.txt" in a folder, and the terminal shows only what is at least
// as severe as `shownFrom`. Another thread writes the file. It holds several runs, and each begins with the
// date and the time zone. When it is full, it becomes "log.old.txt". Each line has the form of the client
// log.
class LogFile {
public:
    using Level = engine::console::Level;

    LogFile(const std::filesystem::path& folder, std::ostream& terminal, Level shownFrom,
            std::streamoff sizeLimit = 8 << 20);
    ~LogFile();

private:
    void Write(Level level, const std::string& text);
    void Append(const std::string& line);
    void Open(std::ios::openmode mode);

    std::filesystem::path m_folder;
    std::ostream& m_terminal;
    Level m_shownFrom;
    std::streamoff m_sizeLimit;
    std::ofstream m_file;
};

}
