/*
 * Writes each message with time and caller to the console and then raises an event with its raw
 * text. Log in the header has already dropped what is below the minimum level. That level is a
 * single static, loaded from a JSON file at its first use; SetMinLoggingLevel changes only this
 * static, and SetPersistentLoggingLevel only the file.
 */
#include "features/framework/util/TollgroveLogger.h"

#include "engine/core/Console.h"
#include "engine/core/Enum.h"
#include "engine/data/Files.h"

namespace features::framework {

namespace console = engine::console;

namespace {

constexpr const char* storedLevel = "TollgroveLoggerConfig.json";

LoggingLevel& Level()
{
    // Loaded by whichever call comes first. GetPersistentLoggingLevel must not log anything,
    // because that would enter this initialization again while it runs.
    static LoggingLevel level = TollgroveLoggerPersistence::GetPersistentLoggingLevel();
    return level;
}

// Returns "Lounge:Open" for the compiler's "void features::bingo::Lounge::Open(int)", also for a lambda in
// there.
std::string CallerName(std::string_view function)
{
    constexpr std::string_view letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_~";
    const auto lastWord = [&](std::string_view text) {
        // If the whole text consists of letters, the search returns npos, and adding 1 wraps to 0,
        // which keeps all of it.
        return text.substr(text.find_last_not_of(letters) + 1);
    };
    // Tries each parenthesis until one follows a qualified name. In "(anonymous namespace)::Open("
    // the first has no name before it and is skipped; the second yields "Open", with an empty type
    // and so without a colon.
    for (size_t open = function.find('('); open != function.npos; open = function.find('(', open + 1)) {
        const auto name = function.substr(0, open);
        const auto method = lastWord(name);
        const auto before = name.substr(0, name.size() - method.size());
        if (method.empty() || !before.ends_with("::"))
            continue;
        const auto type = lastWord(before.substr(0, before.size() - 2));
        return std::string(type) + (type.empty() ? "" : ":") + std::string(method);
    }
    // A function outside any scope, such as main, is shown with its full signature.
    return std::string(function);
}

}

LoggingLevel TollgroveLogger::MinLogLevel()
{
    return Level();
}

void TollgroveLogger::SetMinLoggingLevel(LoggingLevel level)
{
    Level() = level;
}

Event<const std::string&, LoggingLevel>& TollgroveLogger::OnLog()
{
    static Event<const std::string&, LoggingLevel> event;
    return event;
}

void TollgroveLogger::Write(const LogText& message, std::string_view text, LoggingLevel level)
{
    const std::string line = Format("[{0}] {1} {2}", engine::data::ToText(DateTime::LocalNow(), "HH:mm:ss"),
                                    CallerName(message.caller.function_name()), text);
    console::Write(level >= LoggingLevel::Error  ? console::Level::Error
                   : level == LoggingLevel::Warn ? console::Level::Warning
                                                 : console::Level::Note,
                   line);
    OnLog().Raise(std::string(message.text), level);
}

LoggingLevel TollgroveLoggerPersistence::GetPersistentLoggingLevel()
{
    const Json stored = Json::TryParse(engine::data::ReadFile(storedLevel).value_or(""));
    const int level = stored["LoggingLevel"].Int(int(LoggingLevel::Info));
    // The number comes from a file, so it is checked before the cast: -1 or 7 falls back to Info.
    return level >= 0 && level <= int(LoggingLevel::Off) ? LoggingLevel(level) : LoggingLevel::Info;
}

void TollgroveLoggerPersistence::SetPersistentLoggingLevel(LoggingLevel loggingLevel)
{
    engine::data::WriteFile(storedLevel, Json::Object({{"LoggingLevel", int(loggingLevel)}}).Write());
}

}
