#include "app/LogFile.h"

#include "engine/data/LateWrites.h"

namespace app {

namespace {

constexpr const char* currentName = "log.txt";
constexpr const char* previousName = "log.old.txt";

}

LogFile::LogFile(const std::filesystem::path& folder, std::ostream& terminal, Level shownFrom,
                 std::streamoff sizeLimit)
    : m_folder(folder), m_terminal(terminal), m_shownFrom(shownFrom), m_sizeLimit(sizeLimit)
{
    BeginFile();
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
    if (m_file.tellp() >= m_sizeLimit)
        BeginFile();
    m_file << line << std::flush; // the last lines before a crash matter most
}

void LogFile::BeginFile()
{
    m_file.close();
    std::error_code ignored; // the first run has no earlier file
    std::filesystem::rename(m_folder / currentName, m_folder / previousName, ignored);
    m_file.open(m_folder / currentName);
    if (!m_file)
        m_terminal << "warning: cannot write " << (m_folder / currentName).string() << "\n";
}

}
