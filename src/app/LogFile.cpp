/*
 * Takes over the console's sink and turns each message into one line for the terminal and one for
 * a file of limited size. Write runs on the thread that logs and only queues the file's line;
 * Append runs later, and starts a new file when the old one is full. The destructor undoes this in
 * order.
 */
#include "app/LogFile.h"

#include "engine/core/Clock.h"
#include "engine/data/DateTime.h"
#include "engine/data/Format.h"
#include "engine/data/LateWrites.h"
#include "engine/device/Reports.h"

#include <chrono>
#include <ctime>
#include <iomanip>

namespace app {

using engine::data::DateTime;
using engine::data::Format;
using engine::data::TimeSpan;
using engine::device::logFile;
using engine::device::previousLogFile;

namespace {

// Other threads log too, and the clock of the frames belongs to the main thread.
DateTime Now()
{
    using namespace std::chrono;
    // Milliseconds become ticks below, and the offset keeps these times in step with the game's
    // clock.
    const auto system = duration_cast<milliseconds>(system_clock::now().time_since_epoch());
    return DateTime::FromUnixSeconds(engine::Clock::AheadOfSystem()) +
           TimeSpan(system.count() * (TimeSpan::ticksPerSecond / 1000));
}

// The game's client log writes its lines as "14:03:07.125 - Warning - General - Low Memory Warning".
bool HasHead(const std::string& line)
{
    // The length is tested first, because the indexes and substr rely on it. The time fills
    // positions 0 to 11, and the dash follows at 12.
    return line.size() > 15 && line[2] == ':' && line[5] == ':' && line[8] == '.' &&
           line.substr(12, 3) == " - ";
}

}

LogFile::LogFile(const std::filesystem::path& folder, std::ostream& terminal, Level shownFrom,
                 std::streamoff sizeLimit)
    : m_folder(folder), m_terminal(terminal), m_shownFrom(shownFrom), m_sizeLimit(sizeLimit)
{
    Open(std::ios::app | std::ios::ate);
    engine::console::SetSink([this](Level level, const std::string& text) { Write(level, text); });
}

LogFile::~LogFile()
{
    // Queued lines hold a pointer to this object, so the sink goes first and no new ones join
    // while the rest finish.
    engine::console::SetSink({});
    engine::data::FinishWrites();
}

void LogFile::Write(Level level, const std::string& text)
{
    struct Names {
        const char* inFile;
        const char* onTerminal;
    };
    static constexpr Names names[] = {{"Log", "note: "}, {"Warning", "warning: "}, {"Error", "error: "}};
    // The level is the index, so the table must keep the order of the enumeration.
    const auto& [levelInFile, levelOnTerminal] = names[int(level)];
    const bool isOfGame = HasHead(text);
    if (level >= m_shownFrom)
        m_terminal << (isOfGame ? "" : levelOnTerminal) << text << "\n";
    const std::string line =
        isOfGame ? text + "\n" : Format("{0:HH:mm:ss.fff} - {1} - Engine - {2}\n", Now(), levelInFile, text);
    // The line is copied and already has its time, so a late write doesn't change it.
    engine::data::WriteLater([this, line] { Append(line); });
}

void LogFile::Append(const std::string& line)
{
    m_file.clear(); // The disk may have been full.
    // The size is tested before writing, so the last line may pass the limit. A file that isn't
    // open gives -1 here and is never renamed.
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
