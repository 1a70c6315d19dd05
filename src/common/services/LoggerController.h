#pragma once

#include "common/base/LogKeeper.h"

#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "foundation/Callback.h"

#include <deque>
#include <set>

namespace common {

// Stores what the game logs through common/base/Log.h: the newest messages in memory, and those of the
// current round in a file, from which the next start detects a crash. The log is uploaded when something goes
// wrong.
class LoggerController final : public Component, public LogKeeper {
    COMPONENT(LoggerController)

public:
    static Ref<LoggerController> Instance() { return LogKeeper::Instance().As<LoggerController>(); }

    static constexpr size_t maxLines = 1000;
    static constexpr size_t maxChunkLongStringSplit = 8000;

    void AddToLog(std::string_view data, LogLevel logLevel, Module module) override;
    void LogErrorOnce(const std::string& message); // at most once in a run
    std::string GetListLog() const;

    // Uploads the messages in memory, if the settings enable this type of report, and returns whether they
    // do. The reason is logged too, unless `logLocal` is off.
    bool SendLogDataToServer(const std::string& logType, const std::string& sendDataReason,
                             bool logLocal = true, const Callback<bool>& uploaded = {});

    // At the player's request, who is told how it has ended.
    void OnSendLog() { SendLogOfPlayer("User log sent from button"); }
    void SendLogOfPlayer(const std::string& reason);
    enum class Upload { Done, Failed, NotWanted };
    Event<Upload> OnLogOfPlayerSent;

    // Raised with a report's type and text. The main backend uploads them, and answers whether it has.
    static Event<const std::string&, const std::string&, const Callback<bool>&> SendLoggingData;

    // --- a match
    void CheckGameCrashLog(); // once in a run, when the player has answered the question for consent
    void StartGameLogging();  // at the start of each round
    void GameLoggingReset();  // the player has moved: nothing is stalled
    void StopGameLogging();   // the match has ended, or the player has left it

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

    std::deque<std::string> m_logLines;
    std::set<std::string> m_clientLogTypesToSend; // prefixes of types; empty until the settings arrive
    std::set<std::string> m_logsThatWereLoggedOnce;
    size_t m_maxLineSize = std::string::npos;
    int m_timeUntilStall = 30; // seconds

    bool m_activateLogFile = false;
    bool m_logInGame = false;
    double m_stallsAt = 0;
    Routine m_watch;
};

}
