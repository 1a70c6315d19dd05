#pragma once

#include "engine/core/Enum.h"

#include <cstdint>
#include <string>
#include <string_view>

// The functions through which game code writes to the client log.
namespace common {

enum class LogLevel : int32_t { Log, Warning, Error };
ENUM_NAMES(LogLevel, Log, Warning, Error)

enum class Module : int32_t { General, Game, Comm, AI, Contest, ChattingBrain, Anim, IMS, IAP };
ENUM_NAMES(Module, General, Game, Comm, AI, Contest, ChattingBrain, Anim, IMS, IAP)

void Log(std::string_view text, Module module = Module::General);
void LogWarning(std::string_view text, Module module = Module::General);
void LogError(std::string_view text, Module module = Module::General);

// Writes to the console, bypassing the logger. The functions above also do so while there is no logger.
void LogToConsole(LogLevel level, const std::string& text);

// Sets a value that every later crash report carries, such as the player's balance.
void SetCrashValue(std::string_view key, const std::string& value);

}
