#pragma once

#include <source_location>
#include <string>
#include <string_view>

namespace features::framework {

enum class LoggingLevel : int32_t { Detailed, Debug, Info, Warn, Error, Fatal, Off };
ENUM_NAMES(LoggingLevel, Detailed, Debug, Info, Warn, Error, Fatal, Off)

// A text together with the place in the code that logs it.
struct LogText {
    std::string_view text;
    std::source_location caller;

    template <std::convertible_to<std::string_view> Text>
    LogText(const Text& text, std::source_location caller = std::source_location::current())
        : text(text), caller(caller)
    {
    }
};

// The features' log. It writes to the engine's console and not to the game's client log.
//
//     TollgroveLogger::Warn("the plan has no tiers");               // [14:03:07] Lounge:Open the plan ...
//     TollgroveLogger::DebugFormat("{0} of {1} loaded", done, all); // only from a stored level of Debug on
class TollgroveLogger {
public:
    // Messages below this level are dropped. It begins with the level that the device has stored.
    static LoggingLevel MinLogLevel();
    static void SetMinLoggingLevel(LoggingLevel level);
    // Carries the text of each message, without its arguments.
    static Event<const std::string&, LoggingLevel>& OnLog();

    static void Detailed(const LogText& message) { Log(message, LoggingLevel::Detailed); }
    static void Debug(const LogText& message) { Log(message, LoggingLevel::Debug); }
    static void Info(const LogText& message) { Log(message, LoggingLevel::Info); }
    static void Warn(const LogText& message) { Log(message, LoggingLevel::Warn); }
    static void Error(const LogText& message) { Log(message, LoggingLevel::Error); }
    static void Fatal(const LogText& message) { Log(message, LoggingLevel::Fatal); }

    static void DetailedFormat(const LogText& message, const auto&... arguments)
    {
        Log(message, LoggingLevel::Detailed, arguments...);
    }
    static void DebugFormat(const LogText& message, const auto&... arguments)
    {
        Log(message, LoggingLevel::Debug, arguments...);
    }
    static void InfoFormat(const LogText& message, const auto&... arguments)
    {
        Log(message, LoggingLevel::Info, arguments...);
    }
    static void WarnFormat(const LogText& message, const auto&... arguments)
    {
        Log(message, LoggingLevel::Warn, arguments...);
    }
    static void ErrorFormat(const LogText& message, const auto&... arguments)
    {
        Log(message, LoggingLevel::Error, arguments...);
    }
    static void FatalFormat(const LogText& message, const auto&... arguments)
    {
        Log(message, LoggingLevel::Fatal, arguments...);
    }

    static void Log(const LogText& message, LoggingLevel level, const auto&... arguments)
    {
        if (level < MinLogLevel())
            return;
        if constexpr (sizeof...(arguments) > 0)
            Write(message, Format(message.text, arguments...), level);
        else
            Write(message, message.text, level);
    }

private:
    static void Write(const LogText& message, std::string_view text, LoggingLevel level);
};

// Keeps the level on the device. A change takes effect at the next start.
class TollgroveLoggerPersistence {
public:
    static LoggingLevel GetPersistentLoggingLevel();
    static void SetPersistentLoggingLevel(LoggingLevel loggingLevel);
};

}
