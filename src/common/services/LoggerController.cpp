/*
 * Messages enter through AddToLog, which cuts them into lines, keeps the newest in a deque and,
 * while a round runs, also appends them to a file by late writes. The file is emptied when a round
 * starts or stops, so text left in it comes from a round that was not stopped. CheckGameCrashLog
 * has to run before StartGameLogging, because it decides whether the file is used at all. Reports
 * leave through the SendLoggingData event once IsWanted has matched their type.
 */
#include "common/services/LoggerController.h"

#include "common/services/LocalDataController.h"

#include "engine/core/Clock.h"
#include "engine/data/Collections.h"
#include "engine/data/Files.h"
#include "engine/data/Format.h"
#include "engine/data/LateWrites.h"
#include "engine/data/Text.h"
#include "engine/scene/Members.h"
#include "engine/scene/World.h"
#include "engine/text/Utf16.h"

namespace common {

using engine::World;

namespace {

constexpr std::string_view file = "datalog.txt";
// A file that is older than this at start-up does not come from a crash that the player has just restarted
// after.
constexpr double crashAge = 120;

}

REGISTER_COMPONENT(LoggerController, OnSendLog)

Event<const std::string&, const std::string&, const Callback<bool>&> LoggerController::SendLoggingData;

void LoggerController::OnCreated()
{
    // Only the instance that LogKeeper holds subscribes, so a duplicate doesn't handle the same
    // events again.
    if (Instance() != this)
        return;
    World& world = World::Current();
    world.OnLowMemory.Add(this, &LoggerController::OnLowMemory);
    world.OnBackground.Add(this, &LoggerController::NoteInFile, std::string("Application Paused"));
    world.OnReturn.Add(this, &LoggerController::NoteInFile, std::string("Application UnPaused"));
    world.OnQuit.Add(this, &LoggerController::GameClosed);
}

void LoggerController::OnFirstFrame()
{
    if (const auto settings = LocalDataController::Instance())
        settings->AddRemoteSettingsLoadedListener(this, &LoggerController::ApplySettings);
}

void LoggerController::ApplySettings()
{
    const auto settings = LocalDataController::Instance();
    m_timeUntilStall = settings->GetSettingAsInt("TimeUntilStall", 30);
    // An empty setting gives one empty prefix, which matches every type.
    for (std::string& type : engine::data::Split(settings->GetSetting("ClientLogTypesToSend", ""), ","))
        m_clientLogTypesToSend.insert(std::move(type));
    const int size = settings->GetSettingAsInt("logMaxLineSize", -1);
    m_maxLineSize = size < 0 ? std::string::npos : size_t(size);
}

void LoggerController::AddToLog(std::string_view data, LogLevel logLevel, Module module)
{
    using engine::text::CutToUtf16;

    data = CutToUtf16(data, m_maxLineSize);
    // The cut above drops what exceeds the limit, while the cuts in this loop only divide the
    // rest. Without a limit, 20000 ASCII letters become pieces of 8000, 8000 and 4000, each with
    // its own time and level. An empty message leaves no line.
    while (!data.empty()) {
        const std::string_view piece = CutToUtf16(data, maxChunkLongStringSplit);
        data.remove_prefix(piece.size());

        const std::string line =
            Format("{0:HH:mm:ss.fff} - {1} - {2} - {3}\n", DateTime::UtcNow(), logLevel, module, piece);
        // Messages of these two modules reach the console only, so neither uploads nor the file
        // contain them.
        if (module != Module::ChattingBrain && module != Module::IMS) {
            m_logLines.push_back(line);
            if (m_logLines.size() >= maxLines)
                m_logLines.pop_front();
            if (m_logInGame)
                WriteToFile(line);
        }
        LogToConsole(logLevel, line.substr(0, line.size() - 1));
    }
}

void LoggerController::LogErrorOnce(const std::string& message)
{
    if (m_logsThatWereLoggedOnce.insert(message).second)
        LogError(message);
}

std::string LoggerController::GetListLog() const
{
    return engine::data::Join(m_logLines, "");
}

void LoggerController::OnLowMemory()
{
    LogWarning("Low Memory Warning");
}

bool LoggerController::IsWanted(const std::string& logType) const
{
    // With the setting "Crash,User", the type "CrashReport" is wanted and "GameStalled" is not.
    // Before the settings arrive, nothing is.
    return std::ranges::any_of(m_clientLogTypesToSend,
                               [&](const std::string& start) { return logType.starts_with(start); });
}

bool LoggerController::SendLogDataToServer(const std::string& logType, const std::string& sendDataReason,
                                           bool logLocal, const Callback<bool>& uploaded)
{
    // The reason is logged first, so that the text collected below can include it.
    if (logLocal)
        LogWarning(sendDataReason);
    const bool isWanted = IsWanted(logType);
    if (isWanted)
        SendLoggingData.Raise(logType, GetListLog(), uploaded);
    return isWanted;
}

void LoggerController::SendLogOfPlayer(const std::string& reason)
{
    const auto uploaded = [this](bool isDone) {
        OnLogOfPlayerSent.Raise(isDone ? Upload::Done : Upload::Failed);
    };
    if (!SendLogDataToServer("User", reason, true, {this, uploaded}))
        OnLogOfPlayerSent.Raise(Upload::NotWanted);
}

void LoggerController::CheckGameCrashLog()
{
    const auto settings = LocalDataController::Instance();
    m_activateLogFile = settings && settings->GetSettingAsBool("ActivateLogFile", false);
    if (!m_activateLogFile)
        return;
    const auto written = engine::data::WrittenAt(file);
    const std::string log = engine::data::ReadFile(file).value_or("");
    // A file without a time counts as 120 seconds old and so fails the test below. A negative age,
    // as after the clock was set back, fails it too.
    const double age = written ? (DateTime::UtcNow() - *written).TotalSeconds() : crashAge;
    if (std::ranges::count(log, '\n') >= 2 && age >= 0 && age < crashAge && IsWanted("CrashReport"))
        SendLoggingData.Raise("CrashReport", log, {});
    ClearFile();
}

void LoggerController::StartGameLogging()
{
    if (!m_activateLogFile)
        return;
    ClearFile();
    m_logInGame = true;
    // The deadline has to be set before the watch starts, which would otherwise compare with that
    // of an earlier round, or with 0, and report a stall at once.
    GameLoggingReset();
    m_watch = WatchForStall();
}

void LoggerController::GameLoggingReset()
{
    m_stallsAt = Clock::Now() + m_timeUntilStall;
}

Routine LoggerController::WatchForStall()
{
    // The condition reads m_stallsAt afresh, so each GameLoggingReset postpones the report: with
    // 30 seconds, a move at 100 sets it to 130. After one report the routine ends until the next
    // round.
    const auto stalled = [this] { return Clock::Now() >= m_stallsAt; };
    co_await Until(stalled);
    SendLogDataToServer("GameStalled", "", false);
}

void LoggerController::StopGameLogging()
{
    m_watch.Stop();
    m_logInGame = false;
    if (m_activateLogFile)
        ClearFile();
}

void LoggerController::GameClosed()
{
    // The note comes first, because NoteInFile writes only while m_logInGame is set. With both
    // flags off, a later StopGameLogging leaves the file as it is.
    NoteInFile("Application Closed");
    m_logInGame = false;
    m_activateLogFile = false;
}

void LoggerController::NoteInFile(const std::string& what)
{
    if (m_logInGame)
        WriteToFile(Format("{0} - Log  - Game - {1}\n", DateTime::LocalNow(), what));
}

void LoggerController::WriteToFile(const std::string& line)
{
    const auto failed = [this](const std::string& reason) {
        // The flag is cleared before the warning, whose own line would otherwise go to the same
        // file. Failures of lines that are already queued then stay silent.
        if (std::exchange(m_logInGame, false)) // the caller could not handle a full disk
            LogWarning(reason);
    };
    engine::data::WriteLater([line] { engine::data::AppendToFile(file, line); }, WhileAlive(this, failed));
}

void LoggerController::ClearFile()
{
    const auto failed = [this](const std::string& reason) {
        // If the file can't be emptied, later rounds don't use it.
        m_activateLogFile = false;
        LogWarning(reason);
    };
    engine::data::WriteLater([] { engine::data::WriteFile(file, ""); }, WhileAlive(this, failed));
}

}
