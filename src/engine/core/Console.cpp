/*
 * Passes each message to the sink, or to standard error if there is none, and errors to the
 * listener first. One mutex keeps messages of several threads apart. It stays locked during both
 * calls and isn't recursive, so a sink or listener that logs or replaces itself would deadlock.
 */
#include "engine/core/Console.h"

#include <cstdio>
#include <mutex>

namespace engine::console {

namespace {

std::mutex consoleMutex;
Sink currentSink;
std::function<void(const std::string&)> errorListener;

}

void Write(Level level, std::string_view text)
{
    // Indexed by Level, so the order must match the enum.
    static constexpr const char* names[] = {"note", "warning", "error"};
    std::lock_guard lock(consoleMutex);
    if (level == Level::Error && errorListener)
        errorListener(std::string(text));
    if (currentSink)
        currentSink(level, std::string(text));
    else
        std::fprintf(stderr, "%s: %.*s\n", names[int(level)], int(text.size()), text.data());
}

void Note(std::string_view text)
{
    Write(Level::Note, text);
}
void Warn(std::string_view text)
{
    Write(Level::Warning, text);
}
void Error(std::string_view text)
{
    Write(Level::Error, text);
}

void SetSink(Sink sink)
{
    std::lock_guard lock(consoleMutex);
    currentSink = std::move(sink);
}

void SetErrorListener(std::function<void(const std::string&)> listener)
{
    std::lock_guard lock(consoleMutex);
    errorListener = std::move(listener);
}

}
