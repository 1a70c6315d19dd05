#include "common/base/Log.h"

#include "engine/core/Console.h"
#include "engine/device/CrashReports.h"

namespace common {

std::function<void(LogLevel, Module, const std::string&)> LogSink = [](LogLevel level, Module,
                                                                       const std::string& text) {
    if (level == LogLevel::Error)
        engine::console::Error(text);
    else if (level == LogLevel::Warning)
        engine::console::Warn(text);
    else
        engine::console::Note(text);
};

std::function<void(std::string_view, const std::string&)> SetCrashValue = [](std::string_view key,
                                                                             const std::string& value) {
    if (const auto reports = engine::device::CrashReports::Instance())
        reports->SetValue(std::string(key), value);
};

void Log(std::string_view text, Module module)
{
    LogSink(LogLevel::Log, module, std::string(text));
}

void LogWarning(std::string_view text, Module module)
{
    LogSink(LogLevel::Warning, module, std::string(text));
}

void LogError(std::string_view text, Module module)
{
    LogSink(LogLevel::Error, module, std::string(text));
}

}
