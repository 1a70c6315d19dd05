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
int ErrorCount(); // so far

// Where a class of the engine writes to, when its users have a log of their own.
using Channel = void (*)(Level, std::string_view);

// Takes the lines until it is replaced; null gives them back to standard error.
using Sink = std::function<void(Level, const std::string&)>;
void SetSink(Sink sink);
// Hears of errors as well, on the thread on which they happen. It must not write here itself.
void SetErrorListener(std::function<void(const std::string&)> listener);

}
