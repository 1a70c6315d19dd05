#pragma once

#include "engine/core/Instance.h"

#include <functional>
#include <string>
#include <utility>

namespace engine::device {

// What the game tells its servers about where it runs. Ids that a machine doesn't have are empty.
struct MachineInfo {
    static MachineInfo OfThisMachine();

    std::string model;
    std::string platform;
    std::string appVersion;
    std::string applicationId;
    std::string advertisingId;
    std::string vendorId;
    std::string appSetId;
    std::string launchAddress; // the link that started the game
};

// The machine that the game runs on, and the ways out of the game into other programs.
class Machine : public Owner, public SingleInstance<Machine> {
public:
    using Opener = std::function<bool(const std::string& address)>;

    explicit Machine(MachineInfo info, Opener opener = OpenWithSystem);

    const MachineInfo& Info() const { return m_info; }

    // Shows a page or writes a mail, in the player's own program. False for any other kind of address,
    // which could start anything.
    bool OpenAddress(const std::string& address);

    // Whether an address was opened since the last call: Window::LeaveWithFocus
    bool TakeOpenedAddress() { return std::exchange(m_hasOpenedAddress, false); }

    // Hands a text to another program of the player's choice. The answer is what to tell the player, if
    // anything: without a choice of programs the text goes to the clipboard.
    std::string ShareText(const std::string& text);

    bool IsInstalled(const std::string& /*package*/) const { return false; }

    // Empty while no window is open.
    static std::string Clipboard();
    static void SetClipboard(const std::string& text);

    static bool OpenWithSystem(const std::string& address);

private:
    MachineInfo m_info;
    Opener m_opener;
    bool m_hasOpenedAddress = false;
};

}
