#include "engine/device/Machine.h"

#include "engine/net/Address.h"

#include <SDL.h>
#include <fstream>
#include <strings.h>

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
    if (!CanOpen(address) || !m_opener(net::EscapeAddress(address)))
        return false;
    m_hasOpenedAddress = true;
    return true;
}

bool Machine::OpenWithSystem(const std::string& address)
{
    return SDL_OpenURL(address.c_str()) == 0; // starts the handler directly, without a shell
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
