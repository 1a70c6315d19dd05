/*
 * Sends log lines to the keeper or the console. The three level functions meet in Write, and crash
 * values take a separate path.
 */
#include "common/base/Log.h"

#include "common/base/LogKeeper.h"
#include "engine/core/Console.h"
#include "engine/device/CrashReports.h"

namespace common {

namespace {

void Write(LogLevel level, Module module, std::string_view text)
{
    // Looked up for each line, so logging works before a keeper exists. The console line does not
    // carry the module.
    if (const auto keeper = LogKeeper::Instance())
        keeper->AddToLog(text, level, module);
    else
        LogToConsole(level, std::string(text));
}

}

void Log(std::string_view text, Module module)
{
    Write(LogLevel::Log, module, text);
}

void LogWarning(std::string_view text, Module module)
{
    Write(LogLevel::Warning, module, text);
}

void LogError(std::string_view text, Module module)
{
    Write(LogLevel::Error, module, text);
}

void LogToConsole(LogLevel level, const std::string& text)
{
    if (level == LogLevel::Error)
        engine::console::Error(text);
    else if (level == LogLevel::Warning)
        engine::console::Warn(text);
    else
        engine::console::Note(text);
}

void SetCrashValue(std::string_view key, const std::string& value)
{
    // Without an instance the value is dropped, not stored for later.
    if (const auto reports = engine::device::CrashReports::Instance())
        reports->SetValue(std::string(key), value);
}

}
