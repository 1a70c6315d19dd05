#pragma once

#include <functional>
#include <string>
#include <string_view>

// The engine's own log, for developers: it never enters the game's client log.
namespace engine::console {

enum class Level { Note, Warning, Error };

void Write(Level level, std::string_view text);
void Note(std::string_view text);
void Warn(std::string_view text);
void Error(std::string_view text);

// A log function that an engine class can be given when its users have a log of their own.
using Channel = void (*)(Level, std::string_view);

// The sink receives all messages until it is replaced. Null restores standard error.
using Sink = std::function<void(Level, const std::string&)>;
void SetSink(Sink sink);
// The listener is also told of errors, on the thread that logs them. It must not log here itself.
void SetErrorListener(std::function<void(const std::string&)> listener);

}
