#include "app/LogFile.h"

#include "engine/data/LateWrites.h"
#include "engine/device/Reports.h"

#include <ctime>
#include <iomanip>

namespace app {

using engine::device::logFile;
using engine::device::previousLogFile;

LogFile::LogFile(const std::filesystem::path& folder, std::ostream& terminal, Level shownFrom,
                 std::streamoff sizeLimit)
    : m_folder(folder), m_terminal(terminal), m_shownFrom(shownFrom), m_sizeLimit(sizeLimit)
{
    Open(std::ios::app | std::ios::ate);
    engine::console::SetSink([this](Level level, const std::string& text) { Write(level, text); });
}

LogFile::~LogFile()
{
    engine::console::SetSink({});
    engine::data::FinishWrites();
}

void LogFile::Write(Level level, const std::string& text)
{
    static constexpr const char* prefixes[] = {"note: ", "warning: ", "error: "};
    const std::string line = prefixes[int(level)] + text + "\n";
    if (level >= m_shownFrom)
        m_terminal << line;
    engine::data::WriteLater([this, line] { Append(line); });
}

void LogFile::Append(const std::string& line)
{
    m_file.clear(); // The disk may have been full.
    if (m_file.tellp() >= m_sizeLimit) {
        m_file.close();
        std::error_code ignored;
        std::filesystem::rename(m_folder / logFile, m_folder / previousLogFile, ignored);
        Open(std::ios::trunc);
    }
    m_file << line << std::flush; // the last lines before a crash matter most
}

void LogFile::Open(std::ios::openmode mode)
{
    m_file.open(m_folder / logFile, mode);
    if (!m_file)
        m_terminal << "warning: cannot write " << (m_folder / logFile).string() << "\n";
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    m_file << std::put_time(localtime_r(&now, &local), "Begun on %F at %T %z. The times below are UTC.\n")
           << std::flush;
}

}
