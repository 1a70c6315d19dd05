#include "engine/device/Machine.h"

#include "engine/core/Clock.h"
#include "engine/net/Address.h"

#include <SDL.h>
#include <fstream>
#include <spawn.h>
#include <strings.h>
#include <sys/wait.h>
#include <unistd.h>

namespace engine::device {

MachineInfo MachineInfo::OfThisMachine()
{
    MachineInfo info;
    info.platform = SDL_GetPlatform();
    std::ifstream productName("/sys/class/dmi/id/product_name");
    if (!std::getline(productName, info.model))
        info.model = info.platform;
    const std::unique_ptr<SDL_Locale, decltype(&SDL_free)> locales(SDL_GetPreferredLocales(), SDL_free);
    if (locales && locales->language)
        info.language = locales->language;
    return info;
}

Machine::Machine(MachineInfo info, Opener opener) : m_info(std::move(info)), m_opener(std::move(opener))
{
    ClaimInstance();
}

bool Machine::CanOpen(const std::string& address)
{
    constexpr std::string_view schemes[] = {"https://", "http://", "mailto:"};
    return std::ranges::any_of(schemes, [&](std::string_view scheme) {
        return strncasecmp(address.c_str(), scheme.data(), scheme.size()) == 0;
    });
}

bool Machine::OpenAddress(const std::string& address)
{
    if (!CanOpen(address))
        return false;
    constexpr double slowDoubleClick = 0.9;
    const std::string escaped = net::EscapeAddress(address);
    if (escaped == m_lastOpened && Clock::RealNow() - m_lastOpenedAt < slowDoubleClick)
        return true;
    m_hasOpenedAddress = m_opener(escaped);
    m_lastOpened = m_hasOpenedAddress ? escaped : "";
    m_lastOpenedAt = Clock::RealNow();
    if (!m_hasOpenedAddress)
        NotOpened.Raise(escaped);
    return m_hasOpenedAddress;
}

// SDL_OpenURL would report success even on a machine without the desktop's opener.
bool Machine::OpenWithSystem(const std::string& address)
{
    std::string name = "xdg-open";
    std::string argument = address;
    char* const words[] = {name.data(), argument.data(), nullptr};
    // A browser that starts now may outlive the game. It must not hold the game's files and pipes open, and a
    // Ctrl+C in the game's terminal is not meant for it.
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addclosefrom_np(&actions, STDERR_FILENO + 1);
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);
    pid_t program = 0;
    const int error = posix_spawnp(&program, words[0], &actions, &attributes, words, environ);
    posix_spawnattr_destroy(&attributes);
    posix_spawn_file_actions_destroy(&actions);
    if (error == 0 && Instance())
        Instance()->Follow(program, address);
    return error == 0;
}

// The opener fails within moments, for example if there is no browser. Some desktops keep it running for as
// long as the browser, whose own end is no failure.
Task<> Machine::Follow(int program, std::string address)
{
    constexpr double longestFailure = 10;
    int status = 0;
    const auto hasEnded = [&] { return waitpid(program, &status, WNOHANG) != 0; };
    co_await Until(hasEnded, longestFailure);
    if (status != 0)
        NotOpened.Raise(address);
    co_await Until(hasEnded);
}

std::string Machine::ShareText(const std::string& text)
{
    SetClipboard(text);
    return "Copied to the clipboard";
}

std::string Machine::Clipboard()
{
    const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

void Machine::SetClipboard(const std::string& text)
{
    SDL_SetClipboardText(text.c_str());
}

}
