#pragma once

#include "common/base/Log.h"

#include "engine/core/Instance.h"
#include "engine/core/Routine.h"
#include "engine/scene/Component.h"

#include <deque>
#include <set>

namespace common {

// Keeps what the game writes through common/base/Log.h: the newest lines in memory, and those of the present
// round in a file, from which the next start learns of a crash. When something goes wrong they are sent
// to the makers.
class LoggerController final : public Component,
                               public SingleInstance<LoggerController, engine::InstancePolicy::FirstStays> {
    COMPONENT(LoggerController)

public:
    static constexpr size_t MAX_LINES = 1000;
    static constexpr size_t MAX_CHUNK_LONG_STRING_SPLIT = 8000;

    void AddToLog(std::string_view data, LogLevel logLevel, Module module);
    void LogErrorOnce(const std::string& message); // however often it happens in this run
    std::string GetListLog() const;

    // Sends the lines in memory, if the settings want this type of report. The reason becomes a line of
    // its own, unless `LogLocal` is off.
    void SendLogDataToServer(const std::string& logType, const std::string& send_data_reason,
                             bool LogLocal = true);

    void SendLogButtonClick(); // of the players' own accord

    // Raised with a report's type and text. The main backend uploads them.
    static Event<const std::string&, const std::string&> SendLoggingData;

    // --- a match
    void CheckGameCrashLog(); // once in a run, as soon as the player has agreed to reports
    void StartGameLogging();  // at the start of each round
    void GameLoggingReset();  // the player has moved: nothing is stalled
    void StopGameLogging();

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    void ApplySettings();
    bool IsWanted(const std::string& logType) const;
    void OnLowMemory();

    void WriteToFile(const std::string& line);
    void ClearFile();
    void NoteInFile(const std::string& what);
    void GameClosed();
    Routine WatchForStall();

    std::deque<std::string> m_log_lines;
    std::set<std::string> m_clientLogTypesToSend; // beginnings of types; none before the settings came
    std::set<std::string> logsThatWereLogedOnce;
    size_t m_maxLineSize = std::string::npos;
    int timeuntilstall = 30; // seconds

    bool ActivateLogFile = false;
    bool LogInGame = false;
    double m_stallsAt = 0;
    Routine m_watch;
};

}
