#pragma once

#include <csignal>
#include <exception>
#include <string>
#include <system_error>

// What the game and its server do about the limits that the system can set for them, and that `ulimit` shows.
namespace engine {

// From now on, a write beyond the largest size of files fails, as on a full disk. It would end the program.
inline void OutliveFileSizeLimit()
{
    std::signal(SIGXFSZ, SIG_IGN);
}

// Returns the exception's text, or what is missing if no thread could be started: the library only says that
// some resource is unavailable.
inline std::string Explain(const std::exception& error)
{
    const auto* refusal = dynamic_cast<const std::system_error*>(&error);
    if (refusal && refusal->code() == std::errc::resource_unavailable_try_again)
        return "The system allows no more threads. Close other programs, or raise the limits for processes "
               "and memory (ulimit -u and ulimit -v).";
    return error.what();
}

}
